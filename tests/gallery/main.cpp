#include <GLES2/gl2.h>
#include <SDL.h>
#include <png.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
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
};

void speak(const std::string& code) {
    TDLanguageManager* const languages = TDLanguageManager::sharedInstance();
    for (const TDLanguageType language : languages->getAllSupportLanguage())
        if (TDLanguageManager::getLanguageCode(language) == code) languages->setCurrentGameLanguage(language);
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
        return png_image_write_to_file(&image, file.c_str(), 0, joined.data(), 0, nullptr);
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

bool takePictures(const GalleryEntry& entry, const Options& options) {
    Strip strip;
    std::istringstream languages(options.languages);
    for (std::string language; std::getline(languages, language, ',');) {
        speak(language);
        if (!takePicture(entry, std::stof(options.seconds), strip)) return false;
    }
    return strip.save(options.out + "/" + entry.name + ".png");
}

// All of them without a name.
bool takePictures(const Options& options) {
    bool allTaken = true;
    for (const GalleryEntry& entry : Gallery::entries()) {
        const auto isNamed = std::ranges::find(options.names, entry.name) != options.names.end();
        if (isNamed || options.names.empty()) allTaken &= takePictures(entry, options);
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
        if (!argument.starts_with("--")) {
            options.names.push_back(argument);
        } else if (!options.take(argument, arguments[++i])) {
            std::fputs(kHelp, stdout);
            return EXIT_FAILURE;
        }
    }
    Size size;
    if (std::sscanf(options.size.c_str(), "%fx%f", &size.width, &size.height) != 2) return EXIT_FAILURE;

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
