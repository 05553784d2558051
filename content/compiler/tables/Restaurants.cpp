/*
 * Writes the restaurant tables as JSON text from two sources: the plans in
 * `tables/Restaurants.json`, with prices, rewards and places to stand, and the parts that the
 * art's kit places on the map. composeRestaurants reads both, then lets restaurantOf and soundsOf
 * put together each restaurant's layout and sounds. The parts in the order of their numbers are
 * the thread through it all: a part's position in that list, plus 1, is its animation, and the
 * chests cut the same list into steps. Positions are measured from the map's middle with y growing
 * upwards, except for the camera's offset.
 */
#include "compiler/tables/Restaurants.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <numeric>
#include <optional>
#include <pugixml.hpp>
#include <sstream>

#include "compiler/Build.h"
#include "config/MainRestaurantCfg.h"
#include "engine/base/ReleasePool.h"
#include "framework/json/TDJson.h"

namespace fs = std::filesystem;

namespace pack {
namespace {

constexpr int kMapWidth = 2400, kMapHeight = 5200;
constexpr double kViewWidth = 1620, kViewHeight = 2880;  // what a phone shows of it without a zoom
constexpr double kCounters = 380, kButtons = 520;        // hide its upper and lower end
constexpr double kReachX = 400, kReachY = 840;           // what is further from its middle may be hidden
constexpr double kWholeView = 0.75;                      // zoom for the last part: all is finished
constexpr double kTabletZoom = 0.75;                     // of a phone's: its screen is so much lower
// For parts without a depth of their own: part 7 gets 17, so later parts lie above earlier ones.
constexpr int kFirstDepth = 10;
constexpr int kPeople = 500;  // stand before all parts
// The least distance between two guests, and how far guestAt moves on with each try.
constexpr double kElbowRoom = 190, kSidestep = 30;
// From the map's middle.
constexpr double kFurthestButton = (kMapWidth - kViewWidth) / 2 + kReachX, kHighestButton = 2000;

// The sounds of a kind of work: every step takes the next three.
struct Work {
    std::string_view name;
    // Both ends belong to the range: wood has the 8 sounds from 1 to 8.
    int first, last;
};
// The ranges must avoid the numbers in `kWithoutFile`, because soundFiles() writes no entry for
// those.
constexpr Work kWorks[] = {{"wood", 1, 8},    {"paint", 17, 23}, {"metal", 24, 27}, {"glass", 28, 30},
                           {"stone", 33, 40}, {"plant", 41, 46}, {"cloth", 47, 50}, {"furniture", 10, 16}};
// In step with the hammer on the map.
constexpr int kHits = 3, kFirstHitAt = 590, kBetweenHits = 500;
constexpr int kFanfares[] = {53, 54, 55, 57, 58, 59};
constexpr int kFanfareAt = 2000;
constexpr int kSoundFiles = 59, kWithoutFile[] = {31, 32, 56};

struct Spot {
    double x = 0, y = 0;
};

// Measured from the middle of the map.
struct Box {
    double left = 0, right = 0, low = 0, high = 0;

    // Edges that only meet don't count as touching. buttonOf relies on this when it sets the
    // button right against the sign.
    bool touches(const Box& other) const {
        return left < other.right && other.left < right && low < other.high && other.low < high;
    }
};

// What stands on a spot: the build button with its percentage, in view units, and the people.
struct Figure {
    double width, height;

    // The spot is the middle of the lower edge. Dividing by the zoom turns view units into units
    // of the map: at 0.75 the build button of 190 by 320 covers about 253 by 427.
    Box at(Spot spot, double zoom = 1) const {
        return {spot.x - width / 2 / zoom, spot.x + width / 2 / zoom, spot.y, spot.y + height / zoom};
    }
};
constexpr Figure kBuildButton{190, 320}, kChef{230, 460}, kGuest{190, 330};

// A part of a restaurant as the art places it on the map.
struct Part {
    Spot at;
    double width = 0, height = 0;
    int depth = 0;
    int guests = 0;
    double feet = 0;  // of the guests, above its middle
    std::string work;
};

struct Plan {
    std::vector<int> chests;                                        // parts in each
    // readPlans gives each of these exactly two values, and between() reads both without a check.
    std::vector<double> coins, energy, chestEnergy, chestDiamonds;  // of the first and the last
    Tables::Items gifts;
    std::vector<Spot> chef;
    Box sign;  // with the restaurant's name
    int environment = 0;
};

template <class T>
std::vector<T> numbers(const std::string& text) {
    std::istringstream stream(text);
    // Reading stops at the first text that is no number, so "3 4 x 5" gives 3 and 4. Callers that
    // need a certain count check the size.
    return {std::istream_iterator<T>(stream), std::istream_iterator<T>()};
}

std::map<int, Plan> readPlans(const std::string& json, Problems& problems) {
    std::map<int, Plan> plans;
    const auto* parsed = tandrel2d::TDJson::parseJson(json);
    if (!parsed || !parsed->isDictionary()) {
        problems.push_back("Restaurants: no sound JSON");
        return plans;
    }
    // The file has the restaurants' numbers right at its root. Wrapping it under a key lets
    // `numbered` walk them like any nested table.
    auto* const root = tandrel2d::TDDictionary::create();
    root->set(parsed->dictionaryValue(), "Restaurants");
    Record(*root, "Restaurants", problems).numbered("Restaurants", [&](int id, Record& record) {
        Plan& plan = plans[id];
        plan.chests = numbers<int>(record.text("Chests"));
        const auto ends = [&](std::string_view key) {
            std::vector<double> values = numbers<double>(record.text(key));
            if (values.size() != 2)
                record.fail("\"" + std::string(key) + "\" needs a first and a last number");
            // After a wrong count too, so that there are always two values to read; what is
            // missing becomes 0.
            values.resize(2);
            return values;
        };
        plan.coins = ends("Coins");
        plan.energy = ends("Energy");
        plan.chestEnergy = ends("ChestEnergy");
        plan.chestDiamonds = ends("ChestDiamonds");
        plan.gifts = parseItems(record.text("Gifts")).value_or(Tables::Items());
        if (plan.gifts.empty()) record.fail("\"Gifts\" is no list of items");
        std::string spots = record.text("Chef");
        // Turns pairs such as "100,200 300,400" into one plain row of numbers, which the loop then
        // takes two at a time. A single number left at the end is dropped.
        std::ranges::replace(spots, ',', ' ');
        const std::vector<double> places = numbers<double>(spots);
        for (std::size_t i = 0; i + 1 < places.size(); i += 2)
            plan.chef.push_back({places[i], places[i + 1]});
        if (plan.chef.empty()) record.fail("the chef has no place");
        const std::vector<double> sign = numbers<double>(record.text("Sign"));
        if (sign.size() == 4) plan.sign = {sign[0], sign[1], sign[2], sign[3]};
        else record.fail("\"Sign\" needs its left, right, lower and upper edge");
        for (const Spot place : plan.chef)
            if (kChef.at(place).touches(plan.sign)) record.fail("the chef stands before the sign");
        plan.environment = record.integer("Environment");
    });
    return plans;
}

// The palettes "house<restaurant>_<part>" of the art's kit.
std::map<int, std::map<int, Part>> readParts(const fs::path& kit) {
    std::map<int, std::map<int, Part>> parts;
    // With an error code, a missing folder gives an empty walk instead of an exception. The
    // restaurants then have no parts, which composeRestaurants reports if their chests ask for
    // some.
    std::error_code none;
    for (const auto& file : fs::directory_iterator(kit, none)) {
        pugi::xml_document document;
        document.load_file(file.path().c_str());
        for (const pugi::xml_node node : document.child("kit").children("palette")) {
            int restaurant = 0, number = 0;
            // A palette "house2_7" becomes part 7 of restaurant 2; other names are passed over.
            // The inner map sorts by number, so the order of files and palettes doesn't matter.
            if (std::sscanf(node.attribute("name").value(), "house%d_%d", &restaurant, &number) != 2)
                continue;
            Part& part = parts[restaurant][number];
            part.at = {node.attribute("x").as_double(), node.attribute("y").as_double()};
            part.width = node.attribute("w").as_double();
            part.height = node.attribute("h").as_double();
            part.depth = node.attribute("z").as_int(kFirstDepth + number);
            part.guests = node.attribute("guests").as_int();
            // By default the guests stand 30 above the part's lower edge: for a height of 400 that
            // is 30 - 200, or 170 below its middle.
            part.feet = node.attribute("feet").as_double(30 - part.height / 2);
            part.work = node.attribute("work").value();
        }
    }
    return parts;
}

std::string textOf(double value) { return std::to_string(std::lround(value)); }
// Rounds to the nearest multiple of five: 112 becomes 110 and 113 becomes 115.
std::string roundedToFive(double value) { return std::to_string(std::lround(value / 5) * 5); }

std::string textOf(Spot spot, bool mirrored, int depth) {
    return "\"PositionX\": " + textOf(spot.x) + ", \"PositionY\": " + textOf(spot.y) +
           ", \"Scale\": " + (mirrored ? "-1" : "1") + ", \"ZOrder\": " + std::to_string(depth);
}

// The commas stand only between the texts, as JSON allows none after the last. No texts give an
// empty string, which leaves a valid "[]" or "{}" around it.
std::string joined(const std::vector<std::string>& texts) {
    std::string all;
    for (const std::string& text : texts) all += (all.empty() ? "\n" : ",\n") + text;
    return all;
}

// Goes in even strides from the first value to the last: from 100 to 400 over 4 parts, index 1
// gets 200. The count is raised to 2 at least, so that a single part gets the first value instead
// of a division by zero.
double between(const std::vector<double>& ends, std::size_t index, std::size_t count) {
    return std::lerp(ends[0], ends[1], static_cast<double>(index) / (std::max<std::size_t>(count, 2) - 1));
}

// She stands at the nearest of her places and looks at the work.
std::string chefAt(const Part& part, const Plan& plan) {
    // The distance is taken from the middle of the part's lower edge. The plan must have a place
    // for her, since the result of the search is read unchecked; composeRestaurants gives up
    // before this if one is missing.
    const Spot foot{part.at.x, part.at.y - part.height / 2};
    const Spot spot = *std::ranges::min_element(
        plan.chef, {}, [&](Spot place) { return std::hypot(place.x - foot.x, place.y - foot.y); });
    return "{" + textOf(spot, spot.x > part.at.x, kPeople) + ", \"Action\": \"Clap\"}";
}

// Nobody stands inside another guest, nor before the sign or where the chef can stand.
bool hasRoom(Spot spot, const Plan& plan, const std::vector<Spot>& taken) {
    const Box guest = kGuest.at(spot);
    return !guest.touches(plan.sign) &&
           std::ranges::none_of(plan.chef, [&](Spot chef) { return kChef.at(chef).touches(guest); }) &&
           std::ranges::none_of(taken, [&](Spot other) {
               return std::hypot(other.x - spot.x, other.y - spot.y) < kElbowRoom;
           });
}

// The nearest place along the part that has room.
std::optional<Spot> guestAt(Spot wish, const Part& part, const Plan& plan, const std::vector<Spot>& taken) {
    // Half the part's width less half a guest keeps the guest on the part, but never less than the
    // distance of the wish, so that the wish itself can be tried.
    const double reach = std::max(std::abs(wish.x - part.at.x), (part.width - kGuest.width) / 2);
    // Tries the wish first, then ever further to both sides, left before right. Twice the reach is
    // enough to get from one end of the part to the other.
    for (double aside = 0; aside <= 2 * reach; aside += kSidestep)
        for (const double x : {wish.x - aside, wish.x + aside})
            if (std::abs(x - part.at.x) <= reach && hasRoom({x, wish.y}, plan, taken)) return Spot{x, wish.y};
    return std::nullopt;
}

std::string guestsOf(const Plan& plan, const std::vector<Part>& parts) {
    std::vector<std::string> guests;
    std::vector<Spot> taken;
    for (std::size_t i = 0; i < parts.size(); ++i)
        for (int guest = 0; guest < parts[i].guests; ++guest) {
            // A lone guest wishes for the middle, several for the left and the right side in turn,
            // at most 330 from the middle. The third has the same wish as the first, and guestAt
            // moves it aside.
            const double reach = std::min(parts[i].width * 0.32, 330.0);
            const double side = parts[i].guests < 2 ? 0 : guest % 2 ? reach : -reach;
            const std::optional<Spot> spot =
                guestAt({parts[i].at.x + side, parts[i].at.y + parts[i].feet}, parts[i], plan, taken);
            // A guest without room is left out. `taken` runs across all parts, so guests of
            // neighbouring parts keep their distance too.
            if (!spot) continue;
            taken.push_back(*spot);
            // The number is the one stepOf gives to the part's animation. The depth rises with
            // each guest, which keeps them above the chef and apart from one another.
            guests.push_back("{\"AnimationID\": " + std::to_string(i + 1) + ", " +
                             textOf(*spot, side > 0, kPeople + 1 + static_cast<int>(guests.size())) + '}');
        }
    return joined(guests);
}

// From the lowest to the highest point of all parts along one axis.
struct Extent {
    double low = 0, high = 0;
};

// The two member pointers choose the axis and the size that goes with it, so one function serves
// width and height. It needs at least one part.
Extent extentOf(const std::vector<Part>& parts, double Spot::*axis, double Part::*size) {
    Extent all{parts[0].at.*axis, parts[0].at.*axis};
    for (const Part& part : parts) {
        all.low = std::min(all.low, part.at.*axis - part.*size / 2);
        all.high = std::max(all.high, part.at.*axis + part.*size / 2);
    }
    return all;
}

// Where the camera stands along one axis: it keeps the house in the picture, and the part within reach.
double cameraAt(double part, Extent house, double view, double reach) {
    // For a house from -1200 to 1200 and a view of 1620, the middle may move from -390 to 390. A
    // house smaller than the view is centred, as clamp needs its limits in order.
    const double first = house.low + view / 2, last = house.high - view / 2;
    const double framed = first < last ? std::clamp(part, first, last) : (first + last) / 2;
    // Comes second because the part matters more than the frame: with the part at 900 and a reach
    // of 400, the 390 from above becomes 500.
    return std::clamp(framed, part - reach, part + reach);
}

double zoomOf(const std::vector<Part>& parts, std::size_t index) {
    return index + 1 < parts.size() ? 1 : kWholeView;
}

// On its part, but not on the sign, nor at the map's edge, where the screen has buttons of its own.
Spot buttonOf(const Plan& plan, const std::vector<Part>& parts, std::size_t index) {
    const double zoom = zoomOf(parts, index) * kTabletZoom;  // where the button covers more of the map
    const Spot part = parts[index].at;
    // Sideways the button stays within 790 of the map's middle.
    const Spot spot{std::clamp(part.x, -kFurthestButton, kFurthestButton), std::min(part.y, kHighestButton)};
    if (!kBuildButton.at(spot, zoom).touches(plan.sign)) return spot;
    // Whichever side of the sign's middle the button is on, it goes there: below with its upper
    // edge at the sign's lower one, or above with its foot on the sign.
    const bool isBelow = spot.y < (plan.sign.low + plan.sign.high) / 2;
    return {spot.x, isBelow ? plan.sign.low - kBuildButton.height / zoom : plan.sign.high};
}

std::string cameraOf(const std::vector<Part>& parts, Spot at, double zoom) {
    // The buttons and counters cover the ends of the view, so the house is treated as that much
    // taller. This lets the camera move far enough to show its real ends between them; dividing by
    // the zoom turns their heights into units of the map.
    Extent height = extentOf(parts, &Spot::y, &Part::height);
    height.low -= kButtons / zoom;
    height.high += kCounters / zoom;
    const double x = cameraAt(at.x, extentOf(parts, &Spot::x, &Part::width), kViewWidth / zoom,
                              kReachX / zoom),
                 y = cameraAt(at.y, height, kViewHeight / zoom, kReachY);
    // Half the map is added because this offset counts from the map's corner, unlike the other
    // positions.
    return "\"BuildScale\": " + std::to_string(zoom) + ", \"BuildOffset\": \"" + textOf(kMapWidth / 2 + x) +
           ',' + textOf(kMapHeight / 2 + y) + '"';
}

std::string stepOf(const Plan& plan, const std::vector<Part>& parts, std::size_t index, int step) {
    const Part& part = parts[index];
    const Spot button = buttonOf(plan, parts, index);
    // The object stays open at the end: chestsOf may still add the chest's reward and then closes
    // it.
    std::string text = "{\"Step\": " + std::to_string(step) +
                       ", \"CoinConsume\": " + roundedToFive(between(plan.coins, index, parts.size())) +
                       ", \"Energy\": " + textOf(between(plan.energy, index, parts.size()));
    // The gifts are spread evenly; the last comes with the last part.
    const std::size_t gifts = plan.gifts.size(), gift = (index + 1) * gifts / parts.size();
    // A gift falls due where the rounded-down share grows. With 3 gifts over 10 parts that happens
    // at index 3, 6 and 9. A part gives one gift at most, so there must be no more gifts than
    // parts for each to find its place.
    if (gift > index * gifts / parts.size()) {
        const Tables::ItemCount& item = plan.gifts[gift - 1];
        text += ", \"Items\": \"" + std::to_string(item.id) + '_' + std::to_string(item.level) + '"';
    }
    // The camera is aimed at the button, not at the part's middle, so that the button stays in
    // view even when it was moved off the sign.
    return text + ", \"IconPosition\": \"" + textOf(button.x) + ',' + textOf(button.y) + "\", " +
           cameraOf(parts, button, zoomOf(parts, index)) + ", \"RoleClap\": " + chefAt(part, plan) +
           ", \"Buildings\": [{\"SlotID\": 1, \"AnimationID\": " + std::to_string(index + 1) +
           ", \"AnimationType\": " + std::to_string(RestaurantSlotCfg::kSkeleton) +
           ", \"ZOrder\": " + std::to_string(part.depth) +
           ", \"OldIdle\": \"OldIdle\", \"Renovate\": \"Renovate\", \"NewIdle\": \"NewIdle\"}]";
}

std::string soundsOf(const Part& part, std::size_t index, Problems& problems) {
    const auto work = std::ranges::find(kWorks, part.work, &Work::name);
    if (work == std::end(kWorks)) {
        problems.push_back("the art's kit: nobody knows the work \"" + part.work + "\"");
        return "";
    }
    std::string text;
    for (int hit = 0; hit < kHits; ++hit) {
        // Starts again from the first sound when the range is used up: for wood, index 0 takes 1,
        // 2, 3 and index 2 takes 7, 8, 1. The index counts all parts of the restaurant, not only
        // those with the same work.
        const int sound =
            work->first + (static_cast<int>(index) * kHits + hit) % (work->last - work->first + 1);
        // The hits come after 590, 1090 and 1590 ms, so the last one is over before the fanfare
        // starts at 2000.
        text += "{\"SoundID\": " + std::to_string(sound) +
                ", \"DelayMs\": " + std::to_string(kFirstHitAt + hit * kBetweenHits) + "}, ";
    }
    return text + "{\"SoundID\": " + std::to_string(kFanfares[index % std::size(kFanfares)]) +
           ", \"DelayMs\": " + std::to_string(kFanfareAt) + '}';
}

std::string soundFiles() {
    std::vector<std::string> files;
    // The leading zero ends before 9, giving "08", "9", "10", as checkSounds in
    // RestaurantRules.cpp expects.
    for (int number = 1; number <= kSoundFiles; ++number)
        if (!std::ranges::count(kWithoutFile, number))
            files.push_back('"' + std::to_string(number) + "\": \"restaurant_build_sfx_" +
                            (number < 9 ? "0" : "") + std::to_string(number) + '"');
    return joined(files);
}

// Chest after chest, each with its first step's reward for the whole of it.
std::string chestsOf(const Plan& plan, const std::vector<Part>& parts) {
    std::vector<std::string> chests;
    std::size_t index = 0;
    for (const int size : plan.chests) {
        // The number of finished chests is also the index of the one being written, so a chest may
        // only be added to the list after its steps.
        const auto reward = [&](const std::vector<double>& ends) {
            return roundedToFive(between(ends, chests.size(), plan.chests.size()));
        };
        std::vector<std::string> steps;
        // `index` runs on from chest to chest while `step` starts anew. It also stops at the last
        // part, in case the plan counts more than the art has.
        for (int step = 1; step <= size && index < parts.size(); ++step, ++index) {
            steps.push_back(stepOf(plan, parts, index, step));
            if (step == 1)
                steps.back() += ", \"ChestEnergy\": " + reward(plan.chestEnergy) +
                                ", \"ChestDiamond\": " + reward(plan.chestDiamonds);
            steps.back() += '}';
        }
        chests.push_back('"' + std::to_string(chests.size() + 1) + "\": [" + joined(steps) + ']');
    }
    return joined(chests);
}

std::string restaurantOf(const Plan& plan, const std::vector<Part>& parts) {
    std::vector<std::string> chef;
    // Away from work she is mirrored by the side of the map she stands on, to the right of its
    // middle.
    for (const Spot spot : plan.chef) chef.push_back('{' + textOf(spot, spot.x > 0, kPeople) + '}');
    const std::string environment =
        plan.environment ? "{\"Index\": " + std::to_string(plan.environment) + ", \"ZOrder\": 600}" : "";
    return "{\"Width\": " + std::to_string(kMapWidth) + ", \"Height\": " + std::to_string(kMapHeight) +
           ", \"Bgs\": [{\"SpriteID\": 1, \"AnchorX\": 0.5, \"AnchorY\": 0.5}], \"RoleIdle\": [" +
           joined(chef) + "], \"Customer\": [" + guestsOf(plan, parts) + "], \"MainEnvironment\": [" +
           environment + "], \"Chests\": {" + chestsOf(plan, parts) + "}}";
}

std::string soundsOf(const Plan& plan, const std::vector<Part>& parts, Problems& problems) {
    std::vector<std::string> hits;
    // The same walk as in chestsOf, so that chest and step name the same part in both tables.
    // Change them together.
    std::size_t index = 0;
    for (std::size_t chest = 1; chest <= plan.chests.size(); ++chest)
        for (int step = 1; step <= plan.chests[chest - 1] && index < parts.size(); ++step, ++index)
            hits.push_back("{\"ChestID\": " + std::to_string(chest) + ", \"Step\": " + std::to_string(step) +
                           ", \"Sounds\": [" + soundsOf(parts[index], index, problems) + "]}");
    return '[' + joined(hits) + ']';
}

}  // namespace

void composeRestaurants(const fs::path& source, TableTexts& texts, Problems& problems) {
    const engine::ReleasePool pool;
    const auto plans = readPlans(readFile(source / "tables/Restaurants.json"), problems);
    // A plan with problems may lack what the code below reads unchecked, such as a place for the
    // chef. The list is shared with the caller, so problems from before this call stop it too.
    if (!problems.empty()) return;
    auto allParts = readParts(source / "art/kit");
    std::vector<std::string> restaurants, sounds;
    for (const auto& [id, plan] : plans) {
        std::vector<Part> parts;
        // Copied in the order of their numbers. A gap between the numbers closes here, and from
        // now on only the position counts.
        for (const auto& [number, part] : allParts[id]) parts.push_back(part);
        const std::string name = std::to_string(id);
        // Chests of 3, 4 and 3 need exactly 10 parts. The restaurant is written even if they don't
        // match, so it's the problem, not a missing table, that tells the caller.
        if (std::accumulate(plan.chests.begin(), plan.chests.end(), 0) != std::ssize(parts))
            problems.push_back("Restaurants: the chests of " + name + " don't hold its " +
                               std::to_string(parts.size()) + " parts");
        restaurants.push_back('"' + name + "\": " + restaurantOf(plan, parts));
        sounds.push_back('"' + name + "\": " + soundsOf(plan, parts, problems));
    }
    auto& tables = texts["RestaurantConfig"];
    tables["RestaurantCfg"] = '{' + joined(restaurants) + '}';
    tables["RestaurantSoundCfg"] =
        "{\"Version\": 2, \"Restaurants\": {" + joined(sounds) + "}, \"SoundFiles\": {" + soundFiles() + "}}";
}

}  // namespace pack
