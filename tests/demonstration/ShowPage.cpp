#include "demonstration/ShowPage.h"

#include <algorithm>

#include "demonstration/Cards.h"
#include "engine/base/Log.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/NineSlice.h"
#include "engine/files/Files.h"
#include "engine/support/GradientLabel.h"

using namespace engine;
using namespace std::string_literals;

namespace {

constexpr const char* kSheets[] = {
    "Common/Common.plist",
    "MergeLayer/MergeGameLayer/MergeGameLayer.plist",
    "MergeLayer/MergeItem/MergeItemDish1.plist",
    "MergeLayer/MergeItem/MergeItemDish2.plist",
};

constexpr Size kPage{480, 853};

struct Card {
    const char* title;
    Rect place;
    void (*fill)(Node& card);
};

// From the top of the page down; points.
const Card kCards[] = {
    {"Sprites", {8, 696, 464, 84}, addSprites},
    {"Nine-slices", {8, 594, 229, 96}, addNineSlices},
    {"Progress and shapes", {243, 594, 229, 96}, addTimersAndShapes},
    {"Clips and render textures", {8, 492, 464, 96}, addClips},
    {"Skeletons, particles and a streak", {8, 346, 464, 140}, addSkeletons},
    {"Labels", {8, 244, 464, 96}, addLabels},
    {"Sixteen languages", {8, 106, 464, 132}, addGreetings},
    {"Buttons and text input", {8, 8, 464, 92}, addControls},
};

}  // namespace

namespace cards {

void show(Node& card, Node* exhibit, Vec2 place, const std::string& name) {
    if (!exhibit) return;
    exhibit->setPosition(place);
    card.addChild(exhibit);
    if (name.empty()) return;
    Label* const label = Label::createWithSystemFont(name, "Arial", 8);
    label->setTextColor(kInk);
    label->setPosition(place.x, 9);
    card.addChild(label);
}

}  // namespace cards

bool ShowPage::init() {
    if (!Layer::init()) return false;
    for (const char* sheet : kSheets) {
        if (!Files::shared().exists(sheet)) {
            log("Build the target `pack` first: there is no "s + sheet);
            return false;
        }
        FrameCache::shared().addFrames(sheet);
    }
    addChild(ColorLayer::create({255, 196, 110}));
    const Size room = getContentSize();
    Node* const page = Node::create();
    page->setContentSize(kPage);
    page->setAnchorPoint({0.5f, 0.5f});
    page->setPosition(room.corner() / 2);
    page->setScale(std::min(1.0f, room.height / kPage.height));
    addChild(page);
    addTitle(*page);
    for (const Card& card : kCards) {
        NineSlice* const frame = NineSlice::createWithSpriteFrameName("Common/tipBg.png");
        frame->setAnchorPoint({});
        frame->setPreferredSize(card.place.size());
        frame->setPosition(card.place.origin());
        page->addChild(frame);

        Label* const title = Label::createWithTTF(card.title, cards::kFont, 10);
        title->setAnchorPoint({0, 1});
        title->setPosition(10, card.place.height - 5);
        title->setTextColor(cards::kInk);
        frame->addChild(title);
        card.fill(*frame);
    }
    return true;
}

void ShowPage::addTitle(Node& page) {
    GradientLabel* const title = GradientLabel::create("Every kind of node", cards::kFont, 38);
    title->setColors({1, 0.95f, 0.4f}, {1, 0.55f, 0.05f});
    title->enableOutline({140, 40, 0}, 3);
    title->enableShadow({90, 25, 0, 160}, {0, -3});
    title->setPosition(kPage.width / 2, 822);
    page.addChild(title);
    bend(*title, 700);
}
