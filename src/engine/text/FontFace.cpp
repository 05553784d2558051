/*
 * Opens font files with FreeType, checks them and gives each face a HarfBuzz font for shaping and
 * for asking which letters it has. Callers come through open, which keeps one face for each path
 * and number; init does the work, and the destructor clears up after a failed init as well.
 */
#include "engine/text/FontFace.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <hb-ft.h>
#include <hb-ot.h>

#include <algorithm>
#include <map>

#include "engine/base/Create.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {

FT_Library FontFace::library() {
    // Started once, at the first call. A failure leaves null for good, and init then refuses each
    // file.
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) log("The font library does not start");
        return made;
    }();
    return library;
}

FontFace* FontFace::open(const std::string& path, int number) {
    // Never emptied: the game's few fonts are in use from the first screen to the last.
    static auto& faces = *new std::map<std::pair<std::string, int>, Ptr<FontFace>>;
    const auto key = std::pair(path, number);
    if (const auto found = faces.find(key); found != faces.end()) return found->second;

    const Ptr<FontFace> face = newWith<FontFace>([&](FontFace& made) { return made.init(path, number); });
    if (!face) log("No usable font in " + path);
    // Null is stored as well, so an unusable file is read and logged once.
    return faces.emplace(key, face).first->second;
}

FontFace::~FontFace() {
    // HarfBuzz's tables hold their own reference to the FreeType face, so each side gives back
    // just its own.
    if (shaper_) hb_font_destroy(shaper_);
    if (face_) FT_Done_Face(face_);
}

bool FontFace::init(const std::string& path, int number) {
    if (!library() || path.empty() || number < 0) return false;
    if (FT_New_Face(library(), Files::pathForOpening(path).c_str(), number, &face_)) return false;
    unitsPerEm_ = face_->units_per_EM;
    // Must come before the divisions below, as a bitmap font may have 0 units per em.
    if (!FT_IS_SCALABLE(face_) || !FT_IS_SFNT(face_) || unitsPerEm_ < 16 || unitsPerEm_ > 16384) return false;

    // A damaged file may claim any height; real fonts stay far below these.
    const auto ems = [this](int units) { return units / static_cast<float>(unitsPerEm_); };
    // An ascender of 1900 at 2048 units per em gives 0.93. Descenders are negative in the file and
    // turn positive here: -500 gives 0.24.
    ascent_ = std::clamp(ems(face_->ascender), 0.1f, 4.0f);
    descent_ = std::clamp(-ems(face_->descender), 0.0f, 4.0f);
    bold_ = face_->style_flags & FT_STYLE_FLAG_BOLD;

    // Through FreeType, because it unpacks compressed web fonts.
    hb_face_t* tables = hb_ft_face_create_referenced(face_);
    shaper_ = hb_font_create(tables);
    hb_face_destroy(tables);
    // With a scale equal to the em, HarfBuzz answers advances in font units.
    hb_font_set_scale(shaper_, unitsPerEm_, unitsPerEm_);
    hb_ot_font_set_funcs(shaper_);
    return true;
}

std::string_view FontFace::getFamily() const { return face_ && face_->family_name ? face_->family_name : ""; }

// Glyph 0 is the font's sign for a missing letter, so it does not count.
bool FontFace::has(char32_t letter) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(shaper_, letter, &glyph) && glyph != 0;
}

}  // namespace engine
