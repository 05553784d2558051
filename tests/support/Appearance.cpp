#include "support/Appearance.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <memory>
#include <sstream>
#include <typeinfo>

#include "engine/draw/ProgressTimer.h"
#include "engine/menu/MenuItem.h"
#include "engine/text/TextNode.h"
#include "ui/UISpineAnimation.h"

using namespace engine;

namespace {

constexpr int kLeastOpacity = 8;  // below it nobody sees anything
constexpr float kPlaces = 4;      // points: what lies closer stands at the same place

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
    if (const auto* const sprite = dynamic_cast<const Sprite*>(&node)) return pictureOf(*sprite);
    if (const auto* const skeleton = dynamic_cast<const UISpineAnimation*>(&node))
        return "skeleton " + std::to_string(skeleton->getFileID());
    if (const auto* const button = dynamic_cast<const MenuItem*>(&node))
        return button->isEnabled() ? "answers" : "does not answer";
    return "";
}

void collect(Node& node, const Transform& toRoot, std::vector<std::string>& lines) {
    if (!node.isVisible() || node.getDisplayedOpacity() < kLeastOpacity) return;
    const std::string content = contentOf(node);
    const bool moves = dynamic_cast<const UISpineAnimation*>(&node);
    if (!content.empty()) {
        std::ostringstream line;
        line << classOf(node) << ' ' << content;
        if (!moves) {
            const Vec2 middle = toRoot.apply(node.convertToWorldSpace(node.getContentSize().corner() / 2));
            line << " @ " << std::lround(middle.x / kPlaces) << ',' << std::lround(middle.y / kPlaces);
        }
        lines.push_back(line.str());
    }
    // Letters and limbs belong to what moves or reads as a whole.
    if (moves || dynamic_cast<const TextNode*>(&node)) return;
    for (Node* const child : node.getChildren()) collect(*child, toRoot, lines);
}

}  // namespace

std::vector<std::string> appearanceOf(Node* node) {
    std::vector<std::string> lines;
    collect(*node, node->getWorldToNodeTransform(), lines);
    return lines;
}

std::string differences(std::vector<std::string> first, std::vector<std::string> second) {
    std::ranges::sort(first);
    std::ranges::sort(second);
    std::string text;
    const auto add = [&](const std::vector<std::string>& lines, const std::vector<std::string>& others,
                         const char* mark) {
        std::vector<std::string> only;
        std::ranges::set_difference(lines, others, std::back_inserter(only));
        for (const std::string& line : only) text += mark + line + '\n';
    };
    add(first, second, "- ");
    add(second, first, "+ ");
    return text;
}
