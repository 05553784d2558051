#include "host/LaunchOptions.h"

#include <algorithm>
#include <filesystem>
#include <functional>
#include <regex>
#include <vector>

#include "engine/base/Text.h"

namespace host {
namespace {

struct Option {
    const char* name;
    const char* value;    // what --help calls it; null for a switch
    const char* pattern;  // what the whole value must match
    const char* help;
    std::function<bool(LaunchOptions&, const std::string&)> take;  // answers whether the value makes sense
};

constexpr const char* kAnyText = "[^]+";
constexpr const char* kNumber = "[0-9]{1,6}";

std::function<bool(LaunchOptions&, const std::string&)> text(std::string LaunchOptions::*member) {
    return [member](LaunchOptions& options, const std::string& value) {
        options.*member = value;
        return true;
    };
}

std::function<bool(LaunchOptions&, const std::string&)> flag(bool LaunchOptions::*member) {
    return [member](LaunchOptions& options, const std::string&) { return options.*member = true; };
}

std::function<bool(LaunchOptions&, const std::string&)> standIn(const char* name) {
    return [name](LaunchOptions& options, const std::string& value) {
        options.standIns[name] = value;
        return true;
    };
}

bool takeSize(LaunchOptions& options, const std::string& value) {
    const std::size_t by = value.find('x');
    options.size = {std::stof(value.substr(0, by)), std::stof(value.substr(by + 1))};
    return options.size.width >= 1 && options.size.height >= 1;
}

bool takeSeconds(LaunchOptions& options, const std::string& value) {
    options.seconds = engine::parseDouble(value);
    return options.seconds > 0;
}

// The C library would take an unknown zone for UTC without a word.
bool takeZone(LaunchOptions& options, const std::string& value) {
    std::error_code error;
    options.zone = value;
    return std::filesystem::is_regular_file("/usr/share/zoneinfo/" + value, error);
}

// The clock itself is set once the time zone is known; here only the shape counts.
constexpr const char* kTime = "[0-9]{4}-[0-9]{2}-[0-9]{2}([ T][0-9]{2}:[0-9]{2}:[0-9]{2})?";

const std::vector<Option>& table() {
    static const std::vector<Option> options = {
        {"--size", "WxH", "[0-9]{1,5}x[0-9]{1,5}", "frame pixels; else 720x1280 or what fits the desktop",
         takeSize},
        {"--offscreen", nullptr, "", "draw without a window or a display", flag(&LaunchOptions::offscreen)},
        {"--fast", nullptr, "", "as fast as frames can be made, each step still 1/60 s",
         flag(&LaunchOptions::fast)},
        {"--developer", nullptr, "", "begin with the developers' screens, which have a save of their own",
         flag(&LaunchOptions::developer)},
        {"--seconds", "N", "[0-9]{1,6}([.][0-9]{1,6})?", "end after this time", takeSeconds},
        {"--screenshot", "FILE", kAnyText, "save the last picture as PNG", text(&LaunchOptions::screenshot)},
        {"--film", "DIR", kAnyText, "save a picture there after every second of play",
         text(&LaunchOptions::film)},
        {"--script", "FILE", kAnyText, "play the steps of a file, see below", text(&LaunchOptions::script)},
        {"--writable", "DIR", kAnyText, "where the game saves, if not in the player's own data",
         text(&LaunchOptions::writable)},
        {"--assets", "DIR", kAnyText, "the asset pack, if not the built one", text(&LaunchOptions::assets)},
        {"--language", "CODE", "[A-Za-z]{2}([_-][A-Za-z]+)*", "of the device: ja, zh_TW",
         text(&LaunchOptions::language)},
        {"--clock", "TIME", kTime, "when the wall clock starts: 2026-10-31 or \"2026-10-31 18:30:00\"",
         text(&LaunchOptions::clock)},
        {"--zone", "NAME", "[A-Za-z0-9_+/-]+", "time zone: Asia/Tokyo", takeZone},
        {"--insets", "B,L,R,T", "[0-9]{1,5}(,[0-9]{1,5}){3}",
         "cut-outs in frame pixels: bottom, left, right, top", standIn("insets")},
        {"--video", "HOW", "completed|late|closed|failed|refused|silent|unloadable",
         "how advertising videos end: completed (usual), late, closed, failed, refused, silent, unloadable",
         standIn("video")},
        {"--shop", "HOW", "success|cancelled|failed|pending|late|twice|restart",
         "how purchases end: success (usual), cancelled, failed, pending, late, twice, restart (reported "
         "then)",
         standIn("shop")},
        {"--consent", "HOW", "none|ask|accepted|rejected|failed",
         "the consent form: none (usual), ask, accepted, "
         "rejected, failed",
         standIn("consent")},
        {"--consent-again", "on|off", "on|off", "a rejected form can be shown again",
         standIn("consent-again")},
        {"--consent-options", "on|off", "on|off", "the player can change the answer",
         standIn("consent-options")},
        {"--network", "on|off", "on|off", "whether there is a network", standIn("network")},
        {"--banner", "PIXELS", kNumber, "height of the advertising banner", standIn("banner")},
        {"--group", "N", "[013]",
         "user group: 0 unknown, 1 fall-back, 3 starts at home, with the merge game unlocked",
         standIn("group")},
        {"--review", "on|off", "on|off", "the store's rating dialog", standIn("review")},
        {"--store", "URL", "https://[^]+", "what a store page opens", standIn("store")},
    };
    return options;
}

const Option* find(std::string_view name) {
    const auto option = std::ranges::find(table(), name, &Option::name);
    return option == table().end() ? nullptr : &*option;
}

bool matches(const Option& option, const std::string& value) {
    return std::regex_match(value, std::regex(option.pattern));
}

constexpr const char* kScriptHelp = R"(
A script has one step a line; X and Y are points from the lower left corner, # begins a remark:
  tap X Y                        drag X Y X Y SECONDS      pinch X Y FROM TO SECONDS
  tap NAME                       drag NAME NAME            until NAME SECONDS
  hold X Y | hold NAME           release X Y               release NAME
  wheel X Y NOTCHES              wheel NAME NOTCHES
  key back                       type TEXT                 wait SECONDS
  shot FILE                      option NAME VALUE         background | foreground
  play NAME SECONDS              restart                   quit
NAME is the foremost node on the screen with that name or class; where it is missing, or does not come within
its SECONDS, the run fails. Items on the board are named like 1001_2: tomatoes of level 2. `hold` leaves a
finger on the screen while other steps are played, until `release` lifts it there. `wheel` turns the mouse
wheel up, or down by NOTCHES below 0. `play` leaves the game to somebody who follows its guides and serves its
customers, until NAME comes. `option shop pending` changes what --shop says, and so for --clock, --language and
all options from --insets on. `restart` closes the game and starts it again.
)";

}  // namespace

std::optional<LaunchOptions> LaunchOptions::parse(std::span<char* const> arguments, std::string& error) {
    LaunchOptions options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string name = arguments[i];
        const Option* option = find(name);
        if (!option) {
            error = "Unknown option " + name;
            return std::nullopt;
        }
        std::string value;
        if (option->value) {
            if (++i == arguments.size()) {
                error = name + " wants " + option->value;
                return std::nullopt;
            }
            value = arguments[i];
            if (!matches(*option, value)) {
                error = name + " wants " + option->value + ", not " + value;
                return std::nullopt;
            }
        }
        if (!option->take(options, value)) {
            error = name + " cannot be " + value;
            return std::nullopt;
        }
    }
    return options;
}

bool LaunchOptions::set(std::string_view name, const std::string& value) {
    const Option* option = find("--" + std::string(name));
    return option && option->value && matches(*option, value) && option->take(*this, value);
}

bool LaunchOptions::canChange(std::string_view name, const std::string& value) {
    LaunchOptions change;
    const bool known = change.set(name, value);
    return known && !(change.standIns.empty() && change.clock.empty() && change.language.empty());
}

std::string LaunchOptions::help() {
    std::string text = "Plays Velmorrand on a desktop.\n\n";
    for (const Option& option : table()) {
        std::string left =
            std::string("  ") + option.name + (option.value ? std::string(" ") + option.value : "");
        left.resize(std::max<std::size_t>(left.size() + 2, 28), ' ');
        text += left + option.help + '\n';
    }
    return text + kScriptHelp;
}

}  // namespace host
