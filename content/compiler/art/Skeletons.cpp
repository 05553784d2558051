/*
 * Turns XML descriptions into skeleton data, an atlas and a texture. A description's name expands
 * into choices, and for each the kit writes the description out with that choice's values.
 * SkeletonBuilder walks the result twice, first for bones, slots and looks, then for animations,
 * whose keys refer to the former by index. It gathers the data, the pictures to draw and the
 * problems found on the way. The data is written and read back as a check before the build gets a
 * step that makes the three files.
 */
#include <algorithm>

#include "compiler/art/ArtStep.h"
#include "compiler/art/Choices.h"
#include "engine/base/Text.h"
#include "engine/skeleton/SkeletonFormat.h"

// Skeletons from descriptions: `content/art/README.md` tells their elements.

namespace pack {
namespace {

// Design units to texture pixels, unless a skeleton says otherwise: sharp on the largest screens.
constexpr double kPixels = 1 / 1.5;

struct Ease {
    std::string_view name;
    engine::SkeletonCurve curve;
};
using Kind = engine::SkeletonCurve::Kind;
// readKeys takes "smooth" for keys that name no ease, so that entry has to stay.
constexpr Ease kEases[] = {
    {"smooth", {Kind::Bezier, 0.42f, 0, 0.58f, 1}}, {"linear", {Kind::Linear, 0, 0, 1, 1}},
    {"step", {Kind::Stepped, 0, 0, 1, 1}},          {"out", {Kind::Bezier, 0.15f, 0.65f, 0.4f, 1}},
    {"in", {Kind::Bezier, 0.55f, 0, 0.9f, 0.5f}},   {"back", {Kind::Bezier, 0.3f, 1.5f, 0.6f, 1}},
};

// "1,2" to numbers; what is missing repeats the last one.
std::array<float, 2> readPair(std::string_view text, float otherwise = 0) {
    // Places fall back to 0 and sizes to 1. "2" gives {2, 2} and "1,2" gives {1, 2}.
    if (text.empty()) return {otherwise, otherwise};
    // Gets the whole text, and so counts on parseFloat to stop at the comma.
    const float first = engine::parseFloat(text);
    const std::size_t comma = text.find(',');
    return {first, comma == std::string_view::npos ? first : engine::parseFloat(text.substr(comma + 1))};
}

// The constructor does all the reading; afterwards the results are only read. Problems do not stop
// it, so the caller has to look at them before it uses the data.
class SkeletonBuilder {
public:
    explicit SkeletonBuilder(pugi::xml_node description) {
        // The root bone and the default skin must come first: index 0 stands for them in addBone's
        // default parent, in addSlot and in addLook.
        data_.bones.push_back({"root"});
        data_.skins.push_back({"default", {}});
        // Parts before animations, because keys look up bones and slots that must already be
        // there.
        readParts(description);
        readAnimations(description);
    }

    const engine::SkeletonData& data() const { return data_; }
    const std::vector<Drawn>& pictures() const { return pictures_; }
    const std::vector<std::string>& problems() const { return problems_; }

private:
    template <class T>
    int find(const std::vector<T>& items, std::string_view name) {
        // The first of equal names wins. An unknown name is noted and gives 0, so that reading
        // goes on; addSkeleton fails on the note later.
        const auto found = std::ranges::find(items, name, &T::name);
        if (found != items.end()) return found - items.begin();
        problems_.push_back("nothing is called " + std::string(name));
        return 0;
    }

    // Words of the kit may have wrapped the elements in groups.
    void readParts(pugi::xml_node parent) {
        // Elements are taken in their order in the description, so a parent must stand before its
        // children and a part before its looks.
        for (const pugi::xml_node node : parent.children()) {
            const std::string_view kind = node.name();
            if (kind == "g") readParts(node);
            // A part is a bone and a slot of the same name. The bone goes first, as addSlot ties
            // the slot to the last bone.
            if (kind == "bone" || kind == "part") addBone(node);
            if (kind == "part") addSlot(node);
            if (kind == "look") addLook(node);
        }
    }
    void readAnimations(pugi::xml_node parent) {
        for (const pugi::xml_node node : parent.children()) {
            const std::string_view kind = node.name();
            if (kind == "g") readAnimations(node);
            if (kind == "animation") addAnimation(node);
        }
    }

    void addBone(pugi::xml_node node) {
        const auto [x, y] = readPair(node.attribute("at").value());
        const auto [scaleX, scaleY] = readPair(node.attribute("size").value(), 1);
        // The parent is looked up before the bone is added, so a bone cannot be its own parent.
        data_.bones.push_back({node.attribute("name").value(),
                               find(data_.bones, node.attribute("parent").as_string("root")), x, y,
                               node.attribute("turn").as_float(), scaleX, scaleY});
    }

    void addSlot(pugi::xml_node node) {
        const std::string name = node.attribute("name").value();
        const float alpha = std::clamp(node.attribute("alpha").as_float(1), 0.0f, 1.0f);
        // A part without `w` has no picture of its own: its slot starts with no look, and its
        // children are not drawn.
        const bool empty = !node.attribute("w");
        // Alpha is rounded to a byte: 0.5 gives 127.5 + 0.5, which is 128.
        data_.slots.push_back({name,
                               static_cast<int>(data_.bones.size()) - 1,
                               {255, 255, 255, static_cast<uint8_t>(alpha * 255 + 0.5f)},
                               node.attribute("glow").as_bool(),
                               empty ? "" : name});
        if (!empty)
            addAttachment(node, data_.skins.front(), static_cast<int>(data_.slots.size()) - 1, name, name);
    }

    // Another picture for a part: by another name, or by the same name in a skin.
    void addLook(pugi::xml_node node) {
        const std::string part = node.attribute("part").value(), skinName = node.attribute("skin").value();
        // Without a name the look takes the part's own, and so stands in for the part's usual
        // picture in that skin.
        const std::string name = node.attribute("name").as_string(part.c_str());
        std::size_t skin = 0;
        if (!skinName.empty()) {
            const auto known = std::ranges::find(data_.skins, skinName, &engine::SkeletonSkin::name);
            // For a new skin this is the old size of the list, which is the index it gets when
            // added on the next line.
            skin = known - data_.skins.begin();
            if (known == data_.skins.end()) data_.skins.push_back({skinName, {}});
        }
        if (part.empty()) return;  // a skin that looks like the default one
        // The region's name joins part, look and skin, so it differs from the part's own: "hat",
        // "hat" and "red" give "hat/hat/red".
        addAttachment(node, data_.skins[skin], find(data_.slots, part), name,
                      part + '/' + name + '/' + skinName);
    }

    // `like` shows the picture of an earlier part again.
    void addAttachment(pugi::xml_node node, engine::SkeletonSkin& skin, int slot, const std::string& name,
                       const std::string& region) {
        const float width = node.attribute("w").as_float(), height = node.attribute("h").as_float();
        const std::string like = node.attribute("like").value();
        const auto [x, y] = readPair(node.attribute("shift").value());
        // With `like` the attachment keeps its own size and shift but points at the other region,
        // and no picture is made for it.
        skin.attachments.push_back({slot, name, like.empty() ? region : like, x, y, 0, width, height});
        if (!like.empty()) return;
        std::ostringstream art;
        // The children become the body of an SVG whose view box is the part's size, so they are
        // drawn in design units from the top left corner. Without a kept aspect ratio the art
        // fills its pixels even when rounding changes the proportions.
        for (const pugi::xml_node child : node.children()) child.print(art, "", pugi::format_raw);
        const std::string svg =
            "<svg xmlns=\"http://www.w3.org/2000/svg\" xmlns:xlink=\"http://www.w3.org/1999/xlink\" "
            "preserveAspectRatio=\"none\" viewBox=\"0 0 " +
            std::to_string(width) + ' ' + std::to_string(height) + "\">" + art.str() + "</svg>";
        pictures_.push_back({region, width, height, svg});
    }

    void addAnimation(pugi::xml_node node) {
        engine::SkeletonAnimation animation{
            node.attribute("name").value(), node.attribute("time").as_float(1), {}, {}, {}};
        readKeys(node, animation);
        // Keys for shown pictures were gathered element by element, so their times may be mixed.
        // Those with equal times keep the description's order.
        std::ranges::stable_sort(animation.attachments, {}, &engine::SkeletonAttachmentKey::time);
        data_.animations.push_back(std::move(animation));
    }

    void readKeys(pugi::xml_node parent, engine::SkeletonAnimation& animation) {
        using Track = engine::SkeletonTrack::Kind;
        for (const pugi::xml_node node : parent.children()) {
            if (std::string_view(node.name()) == "g") readKeys(node, animation);
            if (std::string_view(node.name()) != "key") continue;
            const std::string part = node.attribute("part").value();
            const std::string_view ease = node.attribute("ease").as_string("smooth");
            const auto curve = std::ranges::find(kEases, ease, &Ease::name);
            if (curve == std::end(kEases)) {
                problems_.push_back("no ease " + std::string(ease));
                continue;
            }
            // Makes one track for an attribute that is there, so a single `key` element can turn,
            // move and fade a part together. Colour belongs to the slot and the rest to the bone;
            // a part has both under one name.
            const auto add = [&](const char* attribute, Track kind, auto values) {
                const std::string_view text = node.attribute(attribute).value();
                if (text.empty()) return;
                const int target = kind == Track::Color ? find(data_.slots, part) : find(data_.bones, part);
                engine::SkeletonTrack track{kind, target, {}};
                readTimes(text, [&](float time, std::string_view value) {
                    // Times after the end are moved to it: in an animation of 1 second, "1.5:30"
                    // becomes a key at 1.
                    track.keys.push_back({std::min(time, animation.duration), values(value), curve->curve});
                });
                animation.tracks.push_back(std::move(track));
            };
            const auto pair = [](std::string_view value) {
                const auto [x, y] = readPair(value);
                // The last two numbers stay 0: "3,4" gives {3, 4, 0, 0}.
                return std::array<float, 4>{x, y};
            };
            add("turn", Track::Rotate, pair);
            add("move", Track::Translate, pair);
            add("size", Track::Scale, pair);
            // The colour stays white, so the key changes nothing but the transparency.
            add("alpha", Track::Color, [](std::string_view value) {
                return std::array<float, 4>{1, 1, 1, std::clamp(engine::parseFloat(value), 0.0f, 1.0f)};
            });
            const std::string_view shown = node.attribute("show").value();
            if (!shown.empty())
                readTimes(shown, [&](float time, std::string_view value) {
                    animation.attachments.push_back({time, find(data_.slots, part), std::string(value)});
                });
        }
    }

    // "0:a 0.5:b": every time with its value.
    template <class Use>
    static void readTimes(std::string_view text, Use use) {
        while (!text.empty()) {
            // In "0:a 0.5:b" the first space is at 3, so "0:a" is used and four characters go. No
            // space is left then, and the rest is the last key. Pieces without a colon, such as
            // those between two spaces, are passed over.
            const std::size_t end = std::min(text.find(' '), text.size());
            const std::string_view key = text.substr(0, end);
            if (const std::size_t colon = key.find(':'); colon != std::string_view::npos)
                use(engine::parseFloat(key.substr(0, colon)), key.substr(colon + 1));
            text.remove_prefix(std::min(end + 1, text.size()));
        }
    }

    engine::SkeletonData data_;
    std::vector<Drawn> pictures_;
    std::vector<std::string> problems_;
};

void addSkeleton(Build& build, Kit& kit, pugi::xml_node description, const Choice& choice) {
    pugi::xml_document whole;
    // The element around the text gives the document a single root, whose children the builder
    // reads.
    const std::string text = "<skeleton>" + kit.writeOut(description, choice.values) + "</skeleton>";
    const pugi::xml_parse_result parsed = whole.load_string(text.c_str());
    const SkeletonBuilder builder(whole.first_child());
    const std::string skeleton = engine::writeSkeleton(builder.data());
    // The problem nearest to the cause is told first: the XML, then the written skeleton, then the
    // first of the builder's notes.
    std::string problem = parsed ? "" : parsed.description();
    if (problem.empty()) engine::readSkeleton(skeleton, problem);  // the reader knows what is sound
    if (problem.empty() && !builder.problems().empty()) problem = builder.problems().front();
    if (!problem.empty()) return build.fail(choice.name + ": " + problem);

    const double scale = description.attribute("pixels").as_double(kPixels);
    const std::string atlas = choice.name + ".atlas", texture = choice.name + ".webp",
                      data = choice.name + ".skel";
    // The recipe holds the pictures, the scale and the finished skeleton, so a change in one of
    // them changes it. The step owns copies of what it needs, as the builder is gone when this
    // function returns; `build` is held by reference and must outlive the step. The skeleton is
    // written after the sheet has succeeded.
    build.add({choice.name,
               recipeOf(builder.pictures()) + std::to_string(scale) + skeleton,
               {atlas, texture, data},
               [=, &build, pictures = builder.pictures()]() -> std::string {
                   const std::string problem = writeSheet(build, pictures, scale, atlas, texture);
                   return problem.empty() ? build.write(data, skeleton) : problem;
               }});
}

}  // namespace

void addSkeletons(Build& build, Kit& kit) {
    for (const auto& file : readArt(build, "skeletons"))
        for (const pugi::xml_node description : file->child("art").children("skeleton"))
            for (const Choice& choice : expandChoices(description.attribute("name").value()))
                addSkeleton(build, kit, description, choice);
}

}  // namespace pack
