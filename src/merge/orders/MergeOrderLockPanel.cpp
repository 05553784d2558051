#include "merge/orders/MergeOrderLockPanel.h"

#include "merge/orders/MergeBoardPanels.h"
#include "ui/Format.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kSize{835, 310};
constexpr Rect kCentre{50, 50, 48, 55};
constexpr uint32_t kText = 0xcb634dff;
constexpr Color3 kNormal{206, 114, 95}, kHighlight{235, 34, 1};
constexpr float kBuildTimesSize = 46;
constexpr Size kBuildTimesBox{570, 84};

struct Message {
    const char* key;
    ByLanguage size;
    Size box;
    Vec2 place;
};
constexpr Message kFinished{"OrderLayer.OrderFinished",
                            {56, {{kLanguageSimplifiedChinese, 63}, {kLanguageTraditionalChinese, 63}}},
                            {690, 250},
                            {kSize.width / 2, kSize.height / 2}};
constexpr Message kLocked{"MergeLayer.EnoughCoins",
                          {52, {{kLanguageSimplifiedChinese, 59}, {kLanguageTraditionalChinese, 59}}},
                          {550, 130},
                          {514, 197.9f}};

}  // namespace

MergeOrderLockPanel* MergeOrderLockPanel::create(int buildTimes, bool isFinished, const Callback& callback) {
    return createWith<MergeOrderLockPanel>(
        [&](MergeOrderLockPanel& panel) { return panel.initPanel(buildTimes, isFinished, callback); });
}

bool MergeOrderLockPanel::initPanel(int buildTimes, bool isFinished, const Callback& callback) {
    if (!initWithCallback(callback)) return false;
    setContentSize(design(kSize));
    Scale9SpriteExt* const background =
        Scale9SpriteExt::createWithSpriteFrameName("MergeGameLayer/order_lock_bg.png", design(kCentre));
    background->setPreferredSize(getContentSize());
    put(this, background, anchor::middle);

    const Message& message = isFinished ? kFinished : kLocked;
    put(this, label(text(message.key, kMergeTextFile), {.size = message.size, .color = kText}, message.box),
        anchor::bottomLeft, message.place);
    if (!isFinished) {
        createIcon();
        createBuildTimes(buildTimes);
    }
    setEnabled(!isFinished);
    return true;
}

void MergeOrderLockPanel::createIcon() {
    Node* const icon = put(this, MergeBuildingPanel::createIcon(), anchor::bottomLeft, {186.9f, 87});
    icon->setAnchorPoint({0.85f, 0.1f});
    icon->setScale(0.92f);
}

// The number stands out.
void MergeOrderLockPanel::createBuildTimes(int buildTimes) {
    std::string line = util::Format(text("MergeLayer.BuildTimes", kMergeTextFile), buildTimes);
    const std::string number = std::to_string(buildTimes);
    if (const std::size_t at = line.find(number); at != std::string::npos)
        line.replace(at, number.size(), "#" + number + "#");
    LocalizedLabel* const times = LocalizedLabel::create("", kBuildTimesSize, 0);
    times->setPerfectDimension(design(kBuildTimesBox));
    times->setHightLightString(line, kNormal, kHighlight);
    put(this, times, anchor::bottomLeft, {514, 66.9f});
}
