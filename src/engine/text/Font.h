#pragma once

#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/text/FontFace.h"

namespace engine {

// A font as the game names it: a list of faces that is tried letter by letter, so that no letter vanishes.
// Shared, and kept until the process ends.
//
// `Fonts/fonts.plist` of the assets gives the lists. Without an entry there the name is that of a font file.
// What no face of the list has comes from the system's fonts.
class Font : public Ref {
public:
    // By file, e.g. "Fonts/Title.ttf"; null when there is nothing usable under the name.
    static Font* named(std::string_view file);
    // By family, e.g. "Arial"; always answers a font.
    static Font* system(std::string_view family);

    // The face that draws a letter. Null only on a machine without any font.
    FontFace* faceFor(char32_t letter);
    // For digits and punctuation, which should look like the letters beside them: the neighbour's own face,
    // else one of its family, else any.
    FontFace* faceBeside(FontFace* neighbour, char32_t letter);
    // The one that line height and baseline come from.
    FontFace* mainFace() const { return mainFace_; }
    float getAscent() const { return mainFace_ ? mainFace_->getAscent() : 1; }
    float getLineHeight() const {
        return mainFace_ ? mainFace_->getAscent() + mainFace_->getDescent() : 1.25f;
    }

private:
    struct Source {
        std::string path;
        int number = 0;
    };
    friend class FontTable;

    std::vector<Source> sources_;  // files are opened when a letter asks for them
    Ptr<FontFace> mainFace_;
    bool bold_ = false;
    std::unordered_map<char32_t, FontFace*> faces_;  // the cache of faces keeps them alive
    std::map<std::pair<FontFace*, char32_t>, FontFace*> besides_;
};

}  // namespace engine
