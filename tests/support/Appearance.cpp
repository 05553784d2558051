#include "support/Appearance.h"

#include <cxxabi.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <sstream>
#include <typeinfo>

#include "engine/base/Clock.h"
#include "engine/draw/ProgressTimer.h"
#include "engine/menu/MenuItem.h"
#include "engine/text/TextNode.h"
#include "ui/UISpineAnimation.h"

using namespace engine;

namespace {

constexpr int kLeastOpacity = 8;   // below it nobody sees anything
constexpr float kNear = 2;         // points
constexpr Vec2 kMargin{100, 100};  // for skeletons, which have a scale, but no size
constexpr double kTick = 2;        // seconds: clocks tick when they like
constexpr int kGuestKinds = 8;

// Chance decides who sits in the restaurant.
bool isLeftToChance(const Node& node) {
    const auto* const skeleton = dynamic_cast<const UISpineAnimation*>(&node);
    const int guest = skeleton ? skeleton->getFileID() - kSpineRestaurantCustomer : -1;
    return guest >= 0 && guest < kGuestKinds;
}

std::string classOf(const Node& node) {
    const char* const name = typeid(node).name();
    const std::unique_ptr<char, void (*)(void*)> plain(abi::__cxa_demangle(name, nullptr, nullptr, nullptr),
                                                       std::free);
    return plain ? plain.get() : name;
}

std::string nameOf(const Texture& texture) {
    return texture.getPath().substr(texture.getPath().rfind('/') + 1);
}

std::string pictureOf(const Sprite& sprite) {
    const Texture* const texture = sprite.getTexture();
    const SpriteFrame* const frame = sprite.getSpriteFrame();
    if (!texture) return "";
    if (!frame) return nameOf(*texture);
    std::ostringstream text;
    text << nameOf(*texture) << " at " << frame->getRect().x << ',' << frame->getRect().y;
    return text.str();
}

// What it shows itself, without its children; empty for nodes that only hold others.
std::string contentOf(const Node& node) {
    if (const auto* const text = dynamic_cast<const TextNode*>(&node)) return '"' + text->getString() + '"';
    if (const auto* const bar = dynamic_cast<const ProgressTimer*>(&node))
        return pictureOf(*bar->getSprite()) + ' ' + std::to_string(std::lround(bar->getPercentage())) + " %";
    if (const auto* const sprite = dynamic_cast<const Sprite*>(&node))
        return sprite->getRunningActionCount() > 0 ? "moves" : pictureOf(*sprite);  // a light that blinks
    if (const auto* const skeleton = dynamic_cast<const UISpineAnimation*>(&node))
        return "skeleton " + std::to_string(skeleton->getFileID());
    if (const auto* const button = dynamic_cast<const MenuItem*>(&node))
        return button->isEnabled() ? "answers" : "does not answer";
    return "";
}

// When a text like "01:59", "1m59s" or "23:59:59" runs out; 0 for all others.
double endOf(const std::string& text) {
    int hours = 0, minutes = 0, seconds = 0, length = 0;
    const bool isLong = std::sscanf(text.c_str(), "%d:%2d:%2d%n", &hours, &minutes, &seconds, &length) == 3;
    const auto reads = [&](const char* form) {
        return std::sscanf(text.c_str(), form, &minutes, &seconds, &length) == 2;
    };
    if (!isLong && !reads("%d:%2d%n") && !reads("%dm%2ds%n")) return 0;
    if (length != std::ssize(text)) return 0;
    return Clock::shared().wallSeconds() + (isLong ? hours * 3600 : 0) + minutes * 60 + seconds;
}

// Dimmed or coloured, by itself or with what holds it.
std::string tintOf(const Node& node) {
    const Color3 color = node.getDisplayedColor();
    const int opacity = node.getDisplayedOpacity();
    if (color == Color3::white && opacity == 255) return "";
    std::ostringstream text;
    text << " tinted " << +color.r << ',' << +color.g << ',' << +color.b << ',' << opacity;
    return text.str();
}

Sight sightOf(const Node& node, const std::string& content, const Transform& toRoot, bool moves) {
    Sight sight{.what = classOf(node) + ' ' + content};
    if (const auto* const text = dynamic_cast<const TextNode*>(&node)) sight.end = endOf(text->getString());
    const bool isClock = sight.end > 0;
    if (isClock) sight.what = classOf(node) + " clock";
    if (moves) return sight;
    const auto place = [&](Vec2 point) { return toRoot.apply(node.convertToWorldSpace(point)); };
    const Vec2 corner = node.getContentSize().corner();
    sight.what += tintOf(node);
    sight.at = place(corner / 2);
    if (!isClock) sight.across = place(corner + kMargin) - place({});
    return sight;
}

void collect(const Node& node, const Transform& toRoot, bool moves, std::vector<Sight>& sights) {
    moves = moves || node.getRunningActionCount() > 0;
    if (!node.isVisible() || node.getDisplayedOpacity() < kLeastOpacity || isLeftToChance(node)) return;
    if (const std::string content = contentOf(node); !content.empty())
        sights.push_back(sightOf(node, content, toRoot, moves));
    // Letters and limbs belong to what reads as a whole or moves.
    if (dynamic_cast<const TextNode*>(&node) || dynamic_cast<const UISpineAnimation*>(&node)) return;
    for (const Node* const child : node.getChildren()) collect(*child, toRoot, moves, sights);
}

bool areAlike(const Sight& one, const Sight& other) {
    return one.what == other.what && (one.at - other.at).length() < kNear &&
           (one.across - other.across).length() < kNear && std::abs(one.end - other.end) <= kTick;
}

std::string lineOf(const char* mark, const Sight& sight) {
    std::ostringstream line;
    line << mark << sight.what << " @ " << std::lround(sight.at.x) << ',' << std::lround(sight.at.y) << ", "
         << std::lround(sight.across.x) << " x " << std::lround(sight.across.y);
    if (sight.end > 0)
        line << ", runs for " << std::lround(sight.end - Clock::shared().wallSeconds()) << " s";
    line << '\n';
    return line.str();
}

}  // namespace

std::vector<Sight> appearanceOf(Node* node) {
    std::vector<Sight> sights;
    collect(*node, node->getWorldToNodeTransform(), false, sights);
    return sights;
}

std::string differences(const std::vector<Sight>& first, std::vector<Sight> second) {
    std::string text;
    for (const Sight& sight : first) {
        const auto match =
            std::ranges::find_if(second, [&](const Sight& other) { return areAlike(sight, other); });
        if (match != second.end()) second.erase(match);
        else text += lineOf("- ", sight);
    }
    for (const Sight& sight : second) text += lineOf("+ ", sight);
    return text;
}
