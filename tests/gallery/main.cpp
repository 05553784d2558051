#include <GLES2/gl2.h>
#include <SDL.h>
#include <png.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <optional>
#include <regex>
#include <sstream>
#include <string>
#include <vector>

#include "app/GameApplication.h"
#include "data/DataManager.h"
#include "debug/Gallery.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/Files.h"
#include "engine/platform/Device.h"
#include "engine/platform/Window.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/date/TDDateOnline.h"
#include "framework/localization/TDLanguageManager.h"
#include "framework/localization/TDLocalizedString.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kHelp = R"(gallery [OPTION VALUE]... [NAME]...
Saves a picture of each named window or widget, of all without a name, as DIR/NAME.png: the languages side by
side.
  --languages CODE,CODE...  En, De, Hi, Th, Ja ...; else En
  --size WxH                frame pixels, else 720x1280
  --seconds N               after its opening, else 1.5
  --out DIR                 else the current folder
)";
constexpr Color4 kGround{156, 204, 152, 255};
constexpr float kFrame = 0.1f;

struct Options {
    std::string languages = "En", size = "720x1280", out = ".", seconds = "1.5";
    std::vector<std::string> names;

    bool take(const std::string& name, const char* value) {
        std::string* const place = name == "--languages" ? &languages
                                   : name == "--size"    ? &size
                                   : name == "--out"     ? &out
                                   : name == "--seconds" ? &seconds
                                                         : nullptr;
        if (place && value) *place = value;
        return place && value;
    }

    // What is wrong with a value, or nothing. Only the started game knows its languages.
    std::string findFault() const {
        if (!std::regex_match(size, std::regex("[1-9][0-9]{0,4}x[1-9][0-9]{0,4}")))
            return "--size wants WxH, not " + size;
        if (!std::regex_match(seconds, std::regex("[0-9]{1,5}|[0-9]{0,5}[.][0-9]{1,6}")))
            return "--seconds wants a number, not " + seconds;
        if (!Files::shared().folderExists(out) || ::access(out.c_str(), W_OK) != 0)
            return "--out wants a folder that can be written, not " + out;
        return languages.empty() ? "--languages wants a language" : "";
    }
};

using Languages = std::vector<TDLanguageType>;

// Nothing, with a line in the log, when the game lacks one of them.
std::optional<Languages> findLanguages(const std::string& codes) {
    const auto& known = TDLanguageManager::sharedInstance()->getAllSupportLanguage();
    Languages languages;
    std::istringstream list(codes);
    for (std::string code; std::getline(list, code, ',');) {
        const auto language = std::ranges::find(known, code, TDLanguageManager::getLanguageCode);
        if (language == known.end()) {
            log("There is no language \"" + code + "\" in the game: name one like En, De or Ja");
            return std::nullopt;
        }
        languages.push_back(*language);
    }
    return languages;
}

void speak(TDLanguageType language) {
    TDLanguageManager::sharedInstance()->setCurrentGameLanguage(language);
    TDLocalizedString::clearCache();
}

// Pictures next to one another.
class Strip {
public:
    void add() {
        const Size size = Window::current()->getFrameSize();
        width_ = static_cast<int>(size.width);
        height_ = static_cast<int>(size.height);
        std::vector<unsigned char>& pixels = pictures_.emplace_back(width_ * height_ * kBytes);
        glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    }

    bool save(const std::string& file) const {
        std::vector<unsigned char> joined;
        for (int y = height_ - 1; y >= 0; --y)  // GL's first row is the lowest
            for (const std::vector<unsigned char>& picture : pictures_)
                joined.insert(joined.end(), picture.begin() + y * width_ * kBytes,
                              picture.begin() + (y + 1) * width_ * kBytes);
        for (std::size_t alpha = 3; alpha < joined.size(); alpha += kBytes) joined[alpha] = 255;
        png_image image{};
        image.version = PNG_IMAGE_VERSION;
        image.width = static_cast<png_uint_32>(width_) * static_cast<png_uint_32>(pictures_.size());
        image.height = static_cast<png_uint_32>(height_);
        image.format = PNG_FORMAT_RGBA;
        if (png_image_write_to_file(&image, file.c_str(), 0, joined.data(), 0, nullptr)) return true;
        log("Cannot save " + file + ": " + image.message);
        return false;
    }

private:
    static constexpr int kBytes = 4;  // a pixel

    int width_ = 0, height_ = 0;
    std::vector<std::vector<unsigned char>> pictures_;
};

bool takePicture(const GalleryEntry& entry, float seconds, Strip& strip) {
    Scene* const scene = Scene::create();
    scene->addChild(ColorLayer::create(kGround));
    Director::shared().replaceScene(scene);
    Director::shared().frame(0);
    if (!Gallery::show(entry, scene)) {
        log("Cannot be made: " + entry.name);
        return false;
    }
    for (; seconds > kFrame; seconds -= kFrame) Director::shared().frame(kFrame);
    Window::current()->beforePresent = [&] { strip.add(); };
    Director::shared().frame(seconds);
    Window::current()->beforePresent = nullptr;
    return true;
}

bool takePictures(const GalleryEntry& entry, const Languages& languages, const Options& options) {
    Strip strip;
    for (const TDLanguageType language : languages) {
        speak(language);
        if (!takePicture(entry, std::stof(options.seconds), strip)) return false;
    }
    return strip.save(options.out + "/" + entry.name + ".png");
}

// All of them without a name.
bool takePictures(const Options& options) {
    const std::optional<Languages> languages = findLanguages(options.languages);
    if (!languages) return false;
    bool allTaken = true;
    for (const GalleryEntry& entry : Gallery::entries()) {
        const auto isNamed = std::ranges::find(options.names, entry.name) != options.names.end();
        if (isNamed || options.names.empty()) allTaken &= takePictures(entry, *languages, options);
    }
    for (const std::string& name : options.names) {
        if (Gallery::find(name)) continue;
        log("There is no " + name + " in the gallery");
        allTaken = false;
    }
    return allTaken;
}

}  // namespace

int main(int argumentCount, char** arguments) {
    Options options;
    for (int i = 1; i < argumentCount; ++i) {
        const std::string argument = arguments[i];
        if (argument == "--help") {
            std::fputs(kHelp, stdout);
            return EXIT_SUCCESS;
        }
        if (!argument.starts_with("--")) {
            options.names.push_back(argument);
        } else if (!options.take(argument, arguments[++i])) {
            log(argument + " is no option, or lacks its value. See --help.");
            return EXIT_FAILURE;
        }
    }
    if (const std::string fault = options.findFault(); !fault.empty()) {
        log(fault);
        return EXIT_FAILURE;
    }
    Size size;
    std::sscanf(options.size.c_str(), "%fx%f", &size.width, &size.height);

    const TemporaryFolder saves;
    Files::shared().setRoot(VELMORRAND_ASSETS);
    SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
    Clock::shared().driveByHand();
    Clock::shared().startAt("2026-03-10 10:00:00");
    Random::shared().seed(1);
    TDDateOnline::setServerAddresses({});

    GameApplication game;
    const std::unique_ptr<Window> window =
        Window::open({.size = size, .offscreen = true, .verticalSync = false});
    if (!window || !game.applicationDidFinishLaunching()) return EXIT_FAILURE;
    DataManager::loadGame();  // as the splash does
    const bool allTaken = takePictures(options);
    Director::shared().shutDown();
    return allTaken ? EXIT_SUCCESS : EXIT_FAILURE;
}
