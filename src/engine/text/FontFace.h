#pragma once

#include <string>
#include <string_view>

#include "engine/base/Ptr.h"
#include "engine/base/Ref.h"

using FT_Face = struct FT_FaceRec_*;
using FT_Library = struct FT_LibraryRec_*;
struct hb_font_t;

namespace engine {

// One face of a font file, read once and shared by all fonts that use it. Lengths count in ems, so that they
// hold for every size.
class FontFace : public Ref {
public:
    // Null, with a line in the log, for a file without usable outlines. `number` is the face's place in a
    // collection.
    static FontFace* open(const std::string& path, int number = 0);

    FontFace() = default;
    FontFace(const FontFace&) = delete;
    ~FontFace() override;
    bool init(const std::string& path, int number);

    bool has(char32_t letter) const;
    float getAscent() const { return ascent_; }    // baseline to the top of the line
    float getDescent() const { return descent_; }  // baseline to its bottom, positive
    bool isBold() const { return bold_; }
    std::string_view getFamily() const;
    int getUnitsPerEm() const { return unitsPerEm_; }

    FT_Face outlines() const { return face_; }
    hb_font_t* shaper() const { return shaper_; }  // counts in font units
    static FT_Library library();

private:
    FT_Face face_ = nullptr;
    hb_font_t* shaper_ = nullptr;
    int unitsPerEm_ = 1000;
    float ascent_ = 1, descent_ = 0.25f;
    bool bold_ = false;
};

}  // namespace engine
