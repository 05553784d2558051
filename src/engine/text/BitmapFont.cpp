/*
 * Reads a bitmap font from its text description and lays out text with it. `named` finds a font
 * that is still in use or makes one; `init` then parses the description line by line and loads the
 * textures of the pages it names. `shape` turns code points into clusters and glyphs, with
 * advances in ems, that is, divided by the size of the font. The letters must therefore be parsed,
 * and the size checked, before anything is shaped.
 */
#include "engine/text/BitmapFont.h"

#include <cmath>

#include "engine/base/Create.h"
#include "engine/base/Log.h"
#include "engine/base/Map.h"
#include "engine/base/Text.h"
#include "engine/draw/TextureCache.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

// Page lines beyond this number are passed over.
constexpr std::size_t kMostPages = 16;

// The value of `key` in a line like `char id=48 x=2 y=2`; a quoted value may hold spaces.
std::string_view valueOf(std::string_view line, std::string_view key) {
    // A hit counts when a space stands before it and an equals sign behind it. In `char id=48
    // xoffset=1 x=2` the key `x` first hits xoffset, where an `o` follows, and the search goes on
    // to `x=2`.
    for (std::size_t at = line.find(key); at != std::string_view::npos; at = line.find(key, at + 1)) {
        const std::size_t equals = at + key.size();
        if (at == 0 || line[at - 1] != ' ' || equals >= line.size() || line[equals] != '=') continue;
        std::string_view value = line.substr(equals + 1);
        const bool quoted = value.starts_with('"');
        if (quoted) value.remove_prefix(1);
        // Without a closing quote or space the value reaches to the end of the line.
        return value.substr(0, value.find(quoted ? '"' : ' '));
    }
    return {};
}

float numberOf(std::string_view line, std::string_view key) { return parseFloat(valueOf(line, key)); }
char32_t letterOf(std::string_view line, std::string_view key) {
    return static_cast<char32_t>(parseInt(valueOf(line, key)));
}

bool isLength(float pixels) { return pixels >= 1 && pixels <= 4096; }

}  // namespace

BitmapFont* BitmapFont::named(std::string_view file) {
    // Holds no font alive: the textures belong to the screens that show them.
    static auto& known = *new std::unordered_map<std::string, BitmapFont*, KeyHash, std::equal_to<>>;
    // The map holds plain pointers, so a font takes itself out when it dies. The map itself is
    // never destroyed, so this also works for a font that goes at the end of the program.
    struct Listed : BitmapFont {
        std::string path;
        ~Listed() override { known.erase(path); }
    };
    // The full path is the key, so two names of the same file share one font.
    std::string path = Files::shared().fullPath(file);
    if (path.empty()) return nullptr;
    if (const auto found = known.find(path); found != known.end()) return found->second;
    Listed* const font = createWith<Listed>([&](Listed& made) { return made.init(path); });
    if (!font) return nullptr;
    // Set after `init` has succeeded: a font that failed has an empty path and removes nothing
    // from the map.
    font->path = path;
    return known[path] = font;
}

bool BitmapFont::init(std::string_view file) {
    const std::optional<std::string> text = Files::shared().read(file);
    if (!text || !parse(*text)) {
        logOnce("No usable bitmap font in " + std::string(file));
        return false;
    }
    // Pages are looked for beside the description. Without a slash, rfind gives npos, and adding 1
    // makes it 0: an empty folder.
    const std::string folder(file.substr(0, file.rfind('/') + 1));
    for (const std::string& page : pageFiles_) {
        Texture* const texture = TextureCache::shared().load(folder + page);
        if (!texture) return false;
        textures_.emplace_back(texture);
    }
    return true;
}

bool BitmapFont::parse(std::string_view text) {
    while (!text.empty()) {
        // The last line may lack its line feed; the two minimums keep the cut within the text.
        const std::size_t end = std::min(text.find('\n'), text.size());
        readLine(text.substr(0, end > 0 && text[end - 1] == '\r' ? end - 1 : end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    size_ = std::abs(size_);  // a negative size means that it was matched to the height of the letters
    // The size is a divisor in the metrics and in `shape`, so a missing one, which would leave 0,
    // has to fail here.
    return isLength(size_) && isLength(lineHeight_) && base_ >= 0 && base_ <= 4096 && !letters_.empty() &&
           !pageFiles_.empty();
}

void BitmapFont::readLine(std::string_view line) {
    const std::string_view kind = line.substr(0, line.find(' '));
    if (kind == "info") {
        size_ = numberOf(line, "size");
    } else if (kind == "common") {
        lineHeight_ = numberOf(line, "lineHeight");
        base_ = numberOf(line, "base");
    } else if (kind == "page" && pageFiles_.size() < kMostPages) {
        // A page gets its number from the order of these lines; the id that a line may carry is
        // not read.
        pageFiles_.emplace_back(valueOf(line, "file"));
    } else if (kind == "char") {
        // A second line for the same letter overwrites the first.
        Letter& letter = letters_[letterOf(line, "id")];
        letter.part = {numberOf(line, "x"), numberOf(line, "y"), numberOf(line, "width"),
                       numberOf(line, "height")};
        letter.offset = {numberOf(line, "xoffset"), numberOf(line, "yoffset")};
        letter.advance = numberOf(line, "xadvance");
        // A number below 0 becomes the first page. One that is too high stays, and getTexture
        // answers null for it.
        letter.page = std::max(parseInt(valueOf(line, "page")), 0);
    } else if (kind == "kerning") {
        kernings_[{letterOf(line, "first"), letterOf(line, "second")}] = numberOf(line, "amount");
    }
}

float BitmapFont::getPointSize() const {
    // From pixels of the texture to points: a size of 64 at a content scale of 2 gives 32.
    return size_ / (textures_.empty() ? 1 : textures_.front()->getContentScale());
}

const BitmapFont::Letter* BitmapFont::find(char32_t letter) const {
    const auto found = letters_.find(letter);
    return found == letters_.end() ? nullptr : &found->second;
}

void BitmapFont::shape(std::u32string_view text, LineBreaking breaking, ShapedText& result) const {
    result.clear();
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Each code point gets a cluster, even one that the font lacks, so clusters and letters
        // share their indices.
        Cluster cluster{.letter = static_cast<uint32_t>(i),
                        .firstGlyph = static_cast<uint32_t>(result.glyphs.size())};
        const Letter* const letter = find(text[i]);
        if (text[i] == '\n') cluster.kind = Cluster::Kind::LineBreak;
        else if (text[i] == ' ') cluster.kind = Cluster::Kind::Space;
        if (letter && cluster.kind != Cluster::Kind::LineBreak) {
            // The kerning with the next letter goes into the advance of this one: an advance of
            // 20, a kerning of -2 and a size of 40 give 0.45 ems.
            const auto kerning =
                i + 1 < text.size() ? kernings_.find({text[i], text[i + 1]}) : kernings_.end();
            cluster.advance = (letter->advance + (kerning == kernings_.end() ? 0 : kerning->second)) / size_;
        }
        // A space has an advance but needs no glyph; a line break gets neither.
        if (letter && cluster.kind == Cluster::Kind::Letter) {
            result.glyphs.push_back({nullptr, text[i], {}});
            cluster.glyphCount = 1;
        }
        result.clusters.push_back(cluster);
    }
    findLineBreaks(text, breaking, result);
}

}  // namespace engine
