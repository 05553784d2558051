#include "engine/text/Shaping.h"

#include <hb.h>
#include <unicode/ubidi.h>
#include <unicode/ubrk.h>
#include <unicode/uchar.h>
#include <unicode/utf16.h>

#include <algorithm>
#include <string>

#include "engine/text/Font.h"

namespace engine {
namespace {

// Neighbours that are shaped in one go.
struct Run {
    std::size_t start = 0, end = 0;
    FontFace* face = nullptr;
    hb_script_t script = HB_SCRIPT_COMMON;
    uint8_t level = 0;
};

bool isLineBreak(char32_t letter) { return letter == '\n' || letter == 0x2028 || letter == 0x2029; }
bool isSpace(char32_t letter) { return letter == '\t' || (u_isUWhiteSpace(letter) && letter != 0xA0); }
bool isRightToLeft(char32_t letter) {
    return (letter >= 0x590 && letter < 0x900) || (letter >= 0xFB1D && letter < 0xFEFF) ||
           (letter >= 0x10800 && letter < 0x11000) || (letter >= 0x1E800 && letter < 0x1F000);
}
// Marks and joiners follow the face and script of the letter before them.
bool followsItsNeighbour(char32_t letter) {
    const int category = u_charType(static_cast<UChar32>(letter));
    return category == U_NON_SPACING_MARK || category == U_COMBINING_SPACING_MARK ||
           category == U_ENCLOSING_MARK || category == U_FORMAT_CHAR;
}

// The text as ICU wants it, with the way back to code points.
struct Utf16Text {
    std::u16string units;
    std::vector<uint32_t> starts;   // of each code point, and the end
    std::vector<uint32_t> letters;  // of each unit, and the end

    void assign(std::u32string_view text) {
        units.clear();
        starts.clear();
        letters.clear();
        for (const char32_t letter : text) {
            starts.push_back(units.size());
            if (letter < 0x10000) {
                units.push_back(static_cast<char16_t>(letter));
            } else {
                units.push_back(U16_LEAD(letter));
                units.push_back(U16_TRAIL(letter));
            }
            letters.resize(units.size(), starts.size() - 1);
        }
        starts.push_back(units.size());
        letters.push_back(text.size());
    }
};

// Level of each letter; empty when all run from left to right.
std::vector<uint8_t> findLevels(std::u32string_view text) {
    std::vector<uint8_t> levels;
    if (std::ranges::none_of(text, isRightToLeft)) return levels;
    Utf16Text utf16;
    utf16.assign(text);
    UErrorCode error = U_ZERO_ERROR;
    UBiDi* const bidi = ubidi_open();
    ubidi_setPara(bidi, utf16.units.data(), static_cast<int32_t>(utf16.units.size()), UBIDI_DEFAULT_LTR,
                  nullptr, &error);
    if (const UBiDiLevel* found = U_SUCCESS(error) ? ubidi_getLevels(bidi, &error) : nullptr)
        for (std::size_t i = 0; i < text.size(); ++i) levels.push_back(found[utf16.starts[i]]);
    ubidi_close(bidi);
    return levels;
}

hb_script_t scriptOf(char32_t letter) {
    const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), letter);
    return script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN ? HB_SCRIPT_COMMON : script;
}

// The first letter from here on that belongs to a script, or 0 in this line.
char32_t nextScriptLetter(std::u32string_view text, std::size_t start) {
    for (std::size_t i = start; i < text.size() && !isLineBreak(text[i]); ++i)
        if (scriptOf(text[i]) != HB_SCRIPT_COMMON) return text[i];
    return 0;
}

// Digits, punctuation and spaces look like the letters before them, at the start of a line like those behind.
FontFace* faceAt(std::u32string_view text, std::size_t index, FontFace* before, Font& font) {
    const char32_t letter = isSpace(text[index]) ? U' ' : text[index];
    if (scriptOf(letter) != HB_SCRIPT_COMMON) return font.faceFor(letter);
    if (before) return font.faceBeside(before, letter);
    const char32_t behind = nextScriptLetter(text, index);
    return font.faceBeside(behind ? font.faceFor(behind) : nullptr, letter);
}

// Ends a run where face, script or direction change.
Run nextRun(std::u32string_view text, std::size_t start, FontFace* before, Font& font,
            const std::vector<uint8_t>& levels) {
    const auto levelAt = [&](std::size_t i) { return levels.empty() ? uint8_t(0) : levels[i]; };
    Run run{start, start + 1, faceAt(text, start, before, font), scriptOf(text[start]), levelAt(start)};
    for (; run.end < text.size(); ++run.end) {
        const char32_t letter = text[run.end];
        if (isLineBreak(letter) || levelAt(run.end) != run.level) break;
        if (followsItsNeighbour(letter)) continue;
        const hb_script_t script = scriptOf(letter);
        if (run.script == HB_SCRIPT_COMMON) run.script = script;
        else if (script != HB_SCRIPT_COMMON && script != run.script) break;
        if (faceAt(text, run.end, run.face, font) != run.face) break;
    }
    return run;
}

// Every letter of these scripts stays a cluster of its own, so that it can be coloured and moved alone.
bool hasOptionalLigatures(hb_script_t script) {
    return script == HB_SCRIPT_LATIN || script == HB_SCRIPT_CYRILLIC || script == HB_SCRIPT_GREEK ||
           script == HB_SCRIPT_COMMON;
}

Cluster::Kind kindOf(char32_t letter) {
    return isSpace(letter) ? Cluster::Kind::Space : Cluster::Kind::Letter;
}

// A consonant melts into the next one across a virama, also where the font draws the two apart.
bool meltsIntoNext(char32_t letter) { return u_getCombiningClass(static_cast<UChar32>(letter)) == 9; }

void shapeRun(std::u32string_view text, const Run& run, hb_buffer_t* buffer, ShapedText& result) {
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text.data()), text.size(), run.start,
                        run.end - run.start);
    const bool backwards = run.level & 1;
    hb_buffer_set_direction(buffer, backwards ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer, run.script);
    hb_buffer_set_language(buffer, hb_language_get_default());
    static constexpr hb_feature_t kNoLigatures[] = {
        {HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
        {HB_TAG('c', 'l', 'i', 'g'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END}};
    hb_shape(run.face->shaper(), buffer, kNoLigatures, hasOptionalLigatures(run.script) ? 2 : 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    const float ems = 1.0f / run.face->getUnitsPerEm();
    const std::size_t firstCluster = result.clusters.size();
    for (unsigned i = 0; i < count;) {
        Cluster cluster;
        cluster.letter = infos[i].cluster;
        cluster.firstGlyph = result.glyphs.size();
        cluster.level = run.level;
        cluster.kind = kindOf(text[cluster.letter]);
        const auto belongs = [&](uint32_t letter) {
            return letter == cluster.letter || (!backwards && meltsIntoNext(text[letter - 1]));
        };
        for (uint32_t last = cluster.letter; i < count; ++i) {
            if (infos[i].cluster != last && !belongs(infos[i].cluster)) break;
            last = infos[i].cluster;
            const Vec2 offset{places[i].x_offset * ems, places[i].y_offset * ems};
            if (cluster.kind == Cluster::Kind::Letter)
                result.glyphs.push_back({run.face, infos[i].codepoint, offset + Vec2{cluster.advance, 0}});
            cluster.advance += places[i].x_advance * ems;
        }
        cluster.glyphCount = static_cast<uint16_t>(result.glyphs.size() - cluster.firstGlyph);
        result.clusters.push_back(cluster);
    }
    if (backwards) std::reverse(result.clusters.begin() + firstCluster, result.clusters.end());
}

// Punctuation that belongs to the text before it starts no line, an opening bracket ends none.
bool mayPart(char32_t before, char32_t after) {
    const auto rule = [](char32_t letter) {
        return u_getIntPropertyValue(static_cast<UChar32>(letter), UCHAR_LINE_BREAK);
    };
    switch (rule(after)) {
        case U_LB_CLOSE_PUNCTUATION:
        case U_LB_CLOSE_PARENTHESIS:
        case U_LB_EXCLAMATION:
        case U_LB_INFIX_NUMERIC:
        case U_LB_NONSTARTER:
        case U_LB_CONDITIONAL_JAPANESE_STARTER:  // small kana and the sign of a long vowel
        case U_LB_SPACE: return false;
        default: return rule(before) != U_LB_OPEN_PUNCTUATION;
    }
}

// Korean sets spaces between its words and keeps them whole, though ICU would part its syllables.
bool isInsideKoreanWord(char32_t before, char32_t after) {
    const auto isWord = [](char32_t letter) { return u_isalnum(static_cast<UChar32>(letter)); };
    return isWord(before) && isWord(after) &&
           (scriptOf(before) == HB_SCRIPT_HANGUL || scriptOf(after) == HB_SCRIPT_HANGUL);
}

// The Thai dictionary parts words that it doesn't know. But no syllable starts with a silenced consonant, and
// "ห" behind a leading vowel only gives the next consonant its tone, as in เหรอ.
bool isInsideThaiSyllable(std::u32string_view text, std::size_t at) {
    constexpr char32_t kSilencer = 0xE4C;
    constexpr std::u32string_view kLeadingVowels = U"เแโใไ", kSonorants = U"งญนมยรลว";
    if (text.substr(at, 3).find(kSilencer) != text.npos) return true;
    return at > 1 && text[at - 1] == U'ห' && kLeadingVowels.find(text[at - 2]) != text.npos &&
           kSonorants.find(text[at]) != text.npos;
}

// The Thai dictionary doesn't know these as one word, or ends them a letter too early, as in "ทุ|กออร์เดอร์".
bool isInsideThaiWord(std::u32string_view text, std::size_t at) {
    static constexpr std::u32string_view kWords[] = {U"มะเขือเทศ", U"มันฝรั่ง",  U"น้ำผึ้ง", U"สตรอว์เบอร์รี",
                                                     U"ป๊อปคอร์น",  U"ปินยาตา", U"ซีซัน",  U"ซูเปอร์",
                                                     U"เลเวล",    U"ทุก"};
    return scriptOf(text[at]) == HB_SCRIPT_THAI && std::ranges::any_of(kWords, [&](std::u32string_view word) {
               const std::size_t start = text.rfind(word, at - 1);
               return start != text.npos && start + word.size() > at;
           });
}

bool isKana(char32_t letter) { return letter >= 0x3041 && letter <= 0x30FF; }

// The dictionary parts signs from their endings, as in "使|おう", and takes others for words of their own, as
// in "しま|しょう".
bool isInsideJapaneseWord(std::u32string_view text, std::size_t at) {
    static constexpr std::u32string_view kEndings[] = {U"しょう", U"ます", U"て",   U"ちゃ", U"おう",
                                                       U"そう",   U"さい", U"しみ", U"しま", U"まりま",
                                                       U"がりま", U"ぞい", U"たん"};
    if (scriptOf(text[at]) == HB_SCRIPT_HIRAGANA && scriptOf(text[at - 1]) == HB_SCRIPT_HAN) return true;
    return isKana(text[at - 1]) && std::ranges::any_of(kEndings, [&](std::u32string_view ending) {
               return text.substr(at).starts_with(ending);
           });
}

// The dictionary leaves the polite "お" and "ご" behind, away from their word. Nouns only end like them:
// たまご, いちご, かご, りんご, 釣りざお.
bool endsWithPolitePrefix(std::u32string_view text) {
    constexpr std::u32string_view kBeforeNounEnd = U"まちかんざ";
    if (!text.ends_with(U'お') && !text.ends_with(U'ご')) return false;
    return text.size() == 1 || kBeforeNounEnd.find(text[text.size() - 2]) == kBeforeNounEnd.npos;
}

bool isInsideWord(std::u32string_view text, std::size_t at) {
    return isInsideKoreanWord(text[at - 1], text[at]) || isInsideThaiSyllable(text, at) ||
           isInsideThaiWord(text, at) || isInsideJapaneseWord(text, at);
}

// The Thai dictionary also leaves single consonants of foreign words over: "ส" begins what follows, as in
// สเต๊ก, and others end what goes before, as in ดีล.
void joinLoneThaiConsonants(std::u32string_view text, std::vector<Cluster>& clusters) {
    const auto isLetter = [&](std::size_t i) {
        return i < clusters.size() && clusters[i].kind == Cluster::Kind::Letter;
    };
    for (std::size_t i = 0; i < clusters.size(); ++i) {
        const char32_t letter = text[clusters[i].letter];
        const std::size_t end = i + 1 < clusters.size() ? clusters[i + 1].letter : text.size();
        if (letter < U'ก' || letter > U'ฮ' || end > clusters[i].letter + 1) continue;
        const bool follows = i > 0 && isLetter(i - 1), leads = isLetter(i + 1);
        if ((follows && !clusters[i].mayBreakBefore) || (leads && !clusters[i + 1].mayBreakBefore)) continue;
        if (leads && (!follows || letter == U'ส')) clusters[i + 1].mayBreakBefore = false;
        else if (follows) clusters[i].mayBreakBefore = false;
    }
}

UBreakIterator* openLineBreaks(const char* locale) {
    UErrorCode error = U_ZERO_ERROR;
    return ubrk_open(UBRK_LINE, locale, nullptr, 0, &error);
}

// Made once: opening one reads rules and dictionaries. Japanese has no spaces and is parted between its
// phrases.
UBreakIterator* lineBreaks(std::u32string_view text) {
    static UBreakIterator* const common = openLineBreaks("");
    if (std::ranges::none_of(text, isKana)) return common;
    static UBreakIterator* const japanese = openLineBreaks("ja@lb=strict;lw=phrase");
    return japanese ? japanese : common;
}

}  // namespace

void findLineBreaks(std::u32string_view text, LineBreaking breaking, ShapedText& shaped) {
    UBreakIterator* const breaks = breaking == LineBreaking::ByScript ? lineBreaks(text) : nullptr;
    if (!breaks) {
        for (Cluster& cluster : shaped.clusters)
            cluster.mayBreakBefore =
                cluster.letter > 0 && mayPart(text[cluster.letter - 1], text[cluster.letter]);
        return;
    }
    static Utf16Text utf16;
    utf16.assign(text);
    UErrorCode error = U_ZERO_ERROR;
    ubrk_setText(breaks, utf16.units.data(), static_cast<int32_t>(utf16.units.size()), &error);
    std::size_t i = 0;
    for (int32_t at = ubrk_first(breaks); at != UBRK_DONE; at = ubrk_next(breaks)) {
        uint32_t letter = utf16.letters[at];
        if (endsWithPolitePrefix(text.substr(0, letter))) --letter;
        while (i < shaped.clusters.size() && shaped.clusters[i].letter < letter) ++i;
        if (i == shaped.clusters.size()) break;
        shaped.clusters[i].mayBreakBefore =
            letter > 0 && shaped.clusters[i].letter == letter && !isInsideWord(text, letter);
    }
    joinLoneThaiConsonants(text, shaped.clusters);
}

void shape(std::u32string_view text, Font& font, LineBreaking breaking, ShapedText& result) {
    result.clear();
    if (text.empty()) return;
    static hb_buffer_t* const buffer = hb_buffer_create();
    const std::vector<uint8_t> levels = findLevels(text);
    result.rightToLeft = !levels.empty();
    FontFace* before = nullptr;  // of the last run in this line
    for (std::size_t at = 0; at < text.size();) {
        if (isLineBreak(text[at])) {
            before = nullptr;
            result.clusters.push_back(
                {.letter = static_cast<uint32_t>(at++), .kind = Cluster::Kind::LineBreak});
            continue;
        }
        const Run run = nextRun(text, at, before, font, levels);
        before = run.face;
        if (run.face) shapeRun(text, run, buffer, result);
        at = run.end;
    }
    findLineBreaks(text, breaking, result);
}

}  // namespace engine
