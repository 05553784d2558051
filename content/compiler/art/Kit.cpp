/*
 * Turns descriptions in XML into SVG text, with a vocabulary of words and palettes that is read
 * once from the kit's folder. drawNode sends each element to its own method; words, loops and
 * plain elements lead back to drawChildren, so the tree is walked in depth. A Scope carries the
 * values that $ names can see, and the box as w and h. All methods append to the one string out_
 * and number their ids with lastId_, so the order of calls is the order in the SVG, and one Kit
 * can make only one drawing at a time.
 */
#include "compiler/art/Kit.h"

#include <algorithm>

#include "compiler/art/Choices.h"
#include "compiler/art/Expression.h"
#include "engine/base/Text.h"
#include "framework/localization/TDLanguageManager.h"

namespace pack {
namespace {

constexpr int kDeepestNesting = 60;  // a word that uses itself ends here

// Attributes of a call that place the word; they are no parameters of it.
constexpr std::string_view kPlacing[] = {"x", "y", "turn", "zoom", "mirror", "opacity", "if"};

bool isNameLetter(char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; }

// Answers the letters, digits and underscores at the front, which may be none.
std::string_view takeName(std::string_view text) {
    return text.substr(0,
                       static_cast<std::size_t>(std::ranges::find_if_not(text, isNameLetter) - text.begin()));
}

bool isLiteral(pugi::xml_node node) {
    return node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata;
}

}  // namespace

Kit::Kit(const Folders& folders) : icons_(folders.packages), lettering_(folders) {
    // The words come first, because nameFonts adds to the palette called font that is read here.
    readWords(folders.source / "art/kit");
    nameFonts();
}

void Kit::readWords(const std::filesystem::path& folder) {
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        auto file = std::make_unique<pugi::xml_document>();
        const pugi::xml_parse_result parsed = file->load_file(entry.path().c_str());
        if (!parsed) fail(entry.path().string() + ": " + parsed.description());
        for (const pugi::xml_node node : file->child("kit").children()) {
            const std::string_view kind = node.name();
            auto& place = kind == "palette" ? palette_ : words_;
            // Words and palettes are separate, so one of each may share a name. Of two equal names
            // the first one read stays.
            if (!place.emplace(node.attribute("name").value(), node).second)
                fail("twice in the kit: " + std::string(node.attribute("name").value()));
        }
        // The nodes in palette_ and words_ are only handles into this document, so it has to live
        // as long as the Kit.
        files_.push_back(std::move(file));
    }
}

// The game's font for each language, as `$font.Ja`.
void Kit::nameFonts() {
    using Languages = tandrel2d::TDLanguageManager;
    // A copy of the handle still changes the document itself, and pugixml copies the text it is
    // given, so the short-lived strings do no harm.
    pugi::xml_node fonts = palette_["font"];
    for (const tandrel2d::TDLanguageType language : Languages::getGameLanguages())
        fonts.append_attribute(Languages::getLanguageCode(language).c_str()) =
            Languages::getLanguageFontName(language).c_str();
}

std::string Kit::draw(pugi::xml_node art, double width, double height, const Values& values) {
    const std::string w = numberText(width), h = numberText(height);
    // Counting from the start again gives the same description the same ids and so the same text
    // each time.
    lastId_ = 0;
    out_ =
        "<svg xmlns=\"http://www.w3.org/2000/svg\" xmlns:xlink=\"http://www.w3.org/1999/xlink\" "
        "preserveAspectRatio=\"none\" viewBox=\"0 0 " +
        w + ' ' + h + "\">";
    Scope scope{values, {}, nullptr};
    // The size given here wins over a w or h among the values; writeOut does the reverse and puts
    // in 100 only where they are absent.
    scope.values["w"] = w;
    scope.values["h"] = h;
    drawChildren(art, scope);
    out_ += "</svg>";
    // out_ is a member, so only the move saves a copy. Both draw and writeOut set it anew before
    // they use it.
    return std::move(out_);
}

std::string Kit::writeOut(pugi::xml_node art, const Values& values) {
    lastId_ = 0;
    out_.clear();
    Scope scope{values, {}, nullptr};
    for (const char* side : {"w", "h"}) scope.values.emplace(side, "100");
    drawChildren(art, scope);
    return std::move(out_);
}

std::string Kit::lookUp(std::string_view name, const Values& values) {
    const auto found = values.find(std::string(name));
    return found == values.end() ? std::string() : found->second;
}

// $name is a value, $name.part a colour of the palette that the value names, $[sum] a sum.
std::string Kit::fill(std::string_view text, const Values& values) {
    // Goes from one $ to the next and copies the text between them. What is put in is not searched
    // again, so a value that holds a $ stays as it is.
    std::string result;
    while (true) {
        const std::size_t dollar = text.find('$');
        result += text.substr(0, dollar);
        if (dollar == std::string_view::npos) return result;
        text.remove_prefix(dollar + 1);
        if (text.starts_with('[')) {
            // Names inside the brackets stand without $: with w = 100, $[w / 2 - 10] becomes 40.
            // Without a closing bracket the sum runs to the end of the text, and the min below
            // keeps remove_prefix within it.
            const std::string_view sum = text.substr(1, text.find(']') - 1);
            const auto value = [&](std::string_view name) -> std::optional<double> {
                const auto found = values.find(std::string(name));
                if (found == values.end()) return std::nullopt;
                return engine::parseDouble(found->second);
            };
            const std::optional<double> number = evaluate(sum, value);
            if (!number) fail("no sum: " + std::string(sum));
            result += numberText(number.value_or(0));
            text.remove_prefix(std::min(text.size(), sum.size() + 2));
            continue;
        }
        const std::string_view name = takeName(text);
        text.remove_prefix(name.size());
        const auto found = values.find(std::string(name));
        // A name without a value stands for itself, so $font.display finds the palette font
        // directly. Without a part behind it, such a name is a fault.
        std::string value = found == values.end() ? std::string(name) : found->second;
        // A point belongs to the name only when a name or a $ follows; the point that ends a
        // sentence stays text.
        if (text.starts_with(".$") || (text.starts_with('.') && !takeName(text.substr(1)).empty())) {
            std::string part(takeName(text.substr(1)));
            text.remove_prefix(part.size() + 1);
            if (text.starts_with('$')) {  // the name may end in a value: $grade.l$level
                const std::string_view end = takeName(text.substr(1));
                text.remove_prefix(end.size() + 1);
                // With grade = rare and level = 2, $grade.l$level asks the palette rare for its
                // attribute l2.
                part += lookUp(end, values);
            }
            const auto colors = palette_.find(value);
            const pugi::xml_attribute color =
                colors == palette_.end() ? pugi::xml_attribute() : colors->second.attribute(part.c_str());
            if (!color) fail("no colour " + value + '.' + part);
            value = color.value();
        } else if (found == values.end()) {
            fail("no value for $" + std::string(name));
        }
        result += value;
    }
}

std::string Kit::attribute(pugi::xml_node node, const char* name, const Scope& scope, const char* otherwise) {
    // The default goes through fill as well, so it may be something like $font.display.
    return fill(node.attribute(name).as_string(otherwise), scope.values);
}

double Kit::number(pugi::xml_node node, const char* name, const Scope& scope, double otherwise) {
    // Sums are worked out only inside $[ ]; other text goes to parseDouble as it stands. An
    // attribute that is missing or empty gives the default.
    const std::string text = attribute(node, name, scope);
    return text.empty() ? otherwise : engine::parseDouble(text);
}

void Kit::drawChildren(pugi::xml_node parent, const Scope& scope) {
    for (const pugi::xml_node child : parent.children()) {
        if (isLiteral(child)) out_ += fill(child.value(), scope.values);
        else if (child.type() == pugi::node_element) drawNode(child, scope);
    }
}

void Kit::drawNode(pugi::xml_node node, const Scope& scope) {
    // Tested before everything else, so a node that is left out takes its children with it and
    // uses up no ids. A condition such as $[i < 3] arrives here as 1 or 0.
    if (number(node, "if", scope, 1) == 0) return;
    const std::string_view name = node.name();
    if (name == "icon") return drawIcon(node, scope);
    if (name == "letters") return drawLetters(node, scope);
    if (name == "repeat") return drawRepeat(node, scope);
    if (name == "content") return drawContent(scope);
    // The four names above win over words of the same name, which can still be reached by draw
    // with its attribute word. That attribute may hold values, so a description can choose the
    // word while drawing.
    const auto word = words_.find(name == "draw" ? attribute(node, "word", scope) : std::string(name));
    if (word != words_.end()) return drawWord(word->second, node, scope);
    if (name == "draw") return fail("no such word: " + attribute(node, "word", scope));
    // Every other name is taken for an element of SVG.
    drawPlain(node, scope);
}

// Written by the caller, so it knows his values; but it stands in the word's box.
void Kit::drawContent(const Scope& scope) {
    if (!scope.caller) return;
    // The copy keeps the caller's own caller, so a content element inside this content leads one
    // level further out and the nesting comes to an end.
    Scope outer = *scope.caller;
    for (const char* side : {"w", "h"}) outer.values[side] = lookUp(side, scope.values);
    drawChildren(scope.content, outer);
}

void Kit::drawWord(pugi::xml_node word, pugi::xml_node call, const Scope& scope) {
    // Leaving before openPlaced keeps the opened and closed groups even.
    if (depth_ >= kDeepestNesting)
        return fail("a word draws itself: " + std::string(word.attribute("name").value()));
    // A word does not see the values of its caller, only the box and what the call hands over. The
    // pointer to the scope holds because the caller's scope outlives this call.
    Scope inner{{}, call, &scope};
    for (const char* side : {"w", "h"}) inner.values[side] = lookUp(side, scope.values);
    for (const pugi::xml_attribute given : call.attributes())
        if (std::ranges::find(kPlacing, given.name()) == std::end(kPlacing))
            inner.values[given.name()] = fill(given.value(), scope.values);
    // Defaults stand in the word and may use what is known by then.
    for (const pugi::xml_attribute known : word.attributes())
        if (std::string_view(known.name()) != "name" && !call.attribute(known.name()))
            inner.values[known.name()] = fill(known.value(), inner.values);
    // Set last, so no parameter can replace it; defaults cannot use it. The word builds its own
    // ids from it, which stay apart when it is drawn twice.
    inner.values["uid"] = "i" + std::to_string(++lastId_);

    // The place is reckoned with the caller's values, the size with the word's own, after its
    // defaults.
    const Box box{number(call, "x", scope, 0), number(call, "y", scope, 0),
                  engine::parseDouble(inner.values["w"]), engine::parseDouble(inner.values["h"])};
    openPlaced(box, call, scope);
    ++depth_;
    drawChildren(word, inner);
    --depth_;
    out_ += "</g>";
}

// Turning, zooming and mirroring go about the middle of the box.
void Kit::openPlaced(const Box& box, pugi::xml_node call, const Scope& scope) {
    const double turn = number(call, "turn", scope, 0), zoom = number(call, "zoom", scope, 1);
    const bool mirror = number(call, "mirror", scope, 0) != 0;
    // The group stays open; whoever calls this has to write the closing tag.
    out_ += "<g";
    if (turn != 0 || zoom != 1 || mirror) {
        const std::string middle = numberText(box.width / 2) + ' ' + numberText(box.height / 2);
        // SVG applies the list from right to left: the middle moves to the origin, is scaled and
        // turned there, then moves back and on to x and y. Mirrored in a box 100 wide, x = 0 goes
        // to -50, 50 and then 100. The scale is written with to_string, as numberText would round
        // it to hundredths.
        out_ += " transform=\"translate(" + numberText(box.x) + ' ' + numberText(box.y) + ") translate(" +
                middle + ") rotate(" + numberText(turn) + ") scale(" + std::to_string(mirror ? -zoom : zoom) +
                ' ' + std::to_string(zoom) + ") translate(" + numberText(-box.width / 2) + ' ' +
                numberText(-box.height / 2) + ")\"";
    } else if (box.x != 0 || box.y != 0) {
        out_ += " transform=\"translate(" + numberText(box.x) + ' ' + numberText(box.y) + ")\"";
    }
    if (call.attribute("opacity")) writeAttribute("opacity", attribute(call, "opacity", scope));
    out_ += '>';
}

void Kit::writeAttribute(std::string_view name, std::string_view value) {
    (out_ += ' ').append(name) += "=\"";
    // pugixml has decoded the entities on reading, so they must be encoded again here.
    for (const char letter : value) {
        if (letter == '&') out_ += "&amp;";
        else if (letter == '<') out_ += "&lt;";
        else if (letter == '"') out_ += "&quot;";
        else out_ += letter;
    }
    out_ += '"';
}

// "#aaa|#bbb" runs from top to bottom, with "-" before it from left to right, with "o" from the middle
// outwards. Each colour may say where it stands and how dense it is: "#fff/0.5@0.3". Answers a reference to
// the gradient.
std::string Kit::paint(const std::string& value) {
    // Without a bar the colour goes back unchanged and nothing is written. Otherwise the gradient
    // is appended to out_ at once, so paint must be called before the tag that uses it is begun.
    if (value.find('|') == std::string::npos) return value;
    const bool radial = value.front() == 'o', across = value.front() == '-';
    std::vector<std::string> stops{""};
    // The condition counts as 1 or 0 and so skips the letter for the direction.
    for (const char letter : value.substr(radial || across)) {
        if (letter == '|') stops.emplace_back();
        else stops.back() += letter;
    }
    const std::string id = "g" + std::to_string(++lastId_);
    const std::string kind = radial ? "radialGradient" : "linearGradient";
    // A linear gradient of SVG runs from left to right by itself; x2 and y2 turn it downwards.
    out_ += '<' + kind + " id=\"" + id + '"' + (radial || across ? "" : " x2=\"0\" y2=\"1\"") + '>';
    for (std::size_t i = 0; i < stops.size(); ++i) {
        std::string stop = stops[i];
        // Stops are spread evenly unless they say otherwise: three colours stand at 0, 0.5 and 1.
        // The bar guarantees at least two stops, so the divisor is not zero.
        std::string offset = numberText(static_cast<double>(i) / (stops.size() - 1)), opacity;
        if (const std::size_t at = stop.find('@'); at != std::string::npos) {
            offset = stop.substr(at + 1);
            stop.resize(at);
        }
        if (const std::size_t slash = stop.find('/'); slash != std::string::npos) {
            opacity = " stop-opacity=\"" + stop.substr(slash + 1) + '"';
            stop.resize(slash);
        }
        out_ += "<stop offset=\"" + offset + "\" stop-color=\"" + stop + '"' + opacity + "/>";
    }
    out_ += "</" + kind + '>';
    return "url(#" + id + ')';
}

void Kit::drawPlain(pugi::xml_node node, const Scope& scope) {
    // Both paints are made before the tag opens, because their gradients would otherwise land in
    // the middle of it.
    std::string fillPaint, strokePaint;
    if (node.attribute("fill")) fillPaint = paint(attribute(node, "fill", scope));
    if (node.attribute("stroke")) strokePaint = paint(attribute(node, "stroke", scope));
    (out_ += '<') += node.name();
    for (const pugi::xml_attribute given : node.attributes()) {
        const std::string_view name = given.name();
        if (name == "if") continue;
        writeAttribute(name, name == "fill"     ? fillPaint
                             : name == "stroke" ? strokePaint
                                                : fill(given.value(), scope.values));
    }
    out_ += '>';
    if (node.attribute("w") && node.attribute("h")) {  // gives its children a box of their own
        Scope inner = scope;
        // Both sides are filled from the outer scope, so h may still use the outer w. The box
        // changes only the size; the origin stays where it was.
        for (const char* side : {"w", "h"}) inner.values[side] = attribute(node, side, scope);
        drawChildren(node, inner);
    } else {
        drawChildren(node, scope);
    }
    ((out_ += "</") += node.name()) += '>';
}

void Kit::drawIcon(pugi::xml_node node, const Scope& scope) {
    const std::string name = attribute(node, "name", scope);
    const std::string body = icons_.body(name, "_" + std::to_string(++lastId_));
    if (body.empty()) return fail("no icon " + name);
    const double width = engine::parseDouble(lookUp("w", scope.values));
    const double height = engine::parseDouble(lookUp("h", scope.values));
    // Without a size the icon takes the shorter side and stands in the middle: in a box of 200 x
    // 80 it is 80 large at x = 60, y = 0.
    const double size = number(node, "size", scope, std::min(width, height));
    openPlaced({number(node, "x", scope, (width - size) / 2), number(node, "y", scope, (height - size) / 2),
                size, size},
               node, scope);
    // Closes two groups, this one and that of openPlaced. The scale needs its six decimals: 50 /
    // 128 is 0.390625.
    out_ += "<g transform=\"scale(" + std::to_string(size / Icons::kSide) + ")\">" + body + "</g></g>";
}

// One line of text in the middle of its box, made smaller when it is too wide.
void Kit::drawLetters(pugi::xml_node node, const Scope& scope) {
    const std::string font = attribute(node, "font", scope, "$font.display");
    const double width = number(node, "w", scope, engine::parseDouble(lookUp("w", scope.values)));
    const double height = number(node, "h", scope, engine::parseDouble(lookUp("h", scope.values)));
    const Lettering::Line line =
        lettering_.line(attribute(node, "text", scope), font, number(node, "size", scope, 60),
                        number(node, "spacing", scope, 0), number(node, "bend", scope, 0));
    if (line.path.empty())
        return fail("no letters for \"" + attribute(node, "text", scope) + "\" in " + font);
    // Only ever shrinks: a line of 300 in a box of 240 gets 0.8, a shorter one stays at 1. The
    // outline shrinks along with the letters.
    const double fit = std::min(1.0, width / line.width);
    openPlaced({number(node, "x", scope, 0), number(node, "y", scope, 0), width, height}, node, scope);
    // Made before the path is begun, since gradients go straight to out_. The default is none
    // because SVG would fill in black.
    const std::string paints[] = {paint(attribute(node, "fill", scope, "none")),
                                  paint(attribute(node, "stroke", scope, "none"))};
    out_ += "<path transform=\"translate(" + numberText((width - line.width * fit) / 2) + ' ' +
            numberText((height + line.capHeight * fit) / 2) + ") scale(" + std::to_string(fit) + ")\"";
    writeAttribute("d", line.path);
    writeAttribute("fill", paints[0]);
    writeAttribute("stroke", paints[1]);
    writeAttribute("stroke-width", attribute(node, "stroke-width", scope, "0"));
    out_ += " stroke-linejoin=\"round\"/></g>";
}

void Kit::drawRepeat(pugi::xml_node node, const Scope& scope) {
    Scope inner = scope;
    // The reference stays good while drawing, because drawChildren takes the scope as const and
    // changes only copies.
    std::string& value = inner.values[attribute(node, "as", scope, "i")];
    const int count = static_cast<int>(number(node, "count", scope, 0));
    // A count of 0 or less draws nothing. When both are given, the numbers come first and then the
    // names of each.
    for (int i = 0; i < count; ++i) {
        value = std::to_string(i);
        drawChildren(node, inner);
    }
    if (!node.attribute("each")) return;
    // The names come from the same patterns as in the catalogue: {1-3} draws the children with 1,
    // 2 and 3.
    for (const Choice& choice : expandChoices(attribute(node, "each", scope))) {
        value = choice.name;
        drawChildren(node, inner);
    }
}

}  // namespace pack
