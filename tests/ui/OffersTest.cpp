/*
 * Checks what the player reads on offers: times, prices, buttons, rewards and tips. told() joins
 * the visible texts below a node and onScreen() measures its place, so most tests compare plain
 * strings or edges without knowing how a node is built. The timer tests change the answer of a
 * callback while frames pass; the tip test moves one tip after another around the screen.
 */
#include "common/Times.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/text/BitmapFont.h"
#include "platform/IAPProduct.h"
#include "support/GameFixture.h"
#include "ui/CommonVideoItem.h"
#include "ui/Languages.h"
#include "ui/StoreItems.h"
#include "ui/TimerPanel.h"
#include "ui/TipNode.h"

using namespace engine;

namespace {

constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

// All visible texts below a node, in their order.
std::string told(const Node* node) {
    std::string texts;
    for (Node* const child : node->getChildren()) {
        if (!child->isVisible()) continue;
        // A label gives its own text and its children are not visited; another node is searched
        // further down. Hidden children are left out with all they contain.
        const auto* const label = dynamic_cast<TextNode*>(child);
        texts += label ? label->getString() : told(child);
    }
    return texts;
}

Rect onScreen(const Node* node) {
    // Two opposite corners are enough as long as the node is neither turned nor mirrored.
    const Vec2 low = node->convertToWorldSpace({}),
               high = node->convertToWorldSpace(node->getContentSize().corner());
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

class OffersTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        // The sheet is loaded anew for each test, after the fixture is ready and before a node
        // asks for its pictures.
        sheet.load("Common/Common", tandrel2d::kTextureWebp);
    }
    tandrel2d::TDSpriteFrameLoader sheet;
};

TEST_F(OffersTest, TimeLeftHasAFormForEachLength) {
    TimerLabel* const label = TimerLabel::create();
    // Exactly one day still reads as a clock, one second more as days. An hour part of 0 is left
    // out, so 2 days and 59:59 make "2Days", and from 7 days on hours are not told. Zero and less
    // are "Finished".
    const std::pair<int, const char*> cases[] = {
        {59, "00:59"},           {kHour, "01:00:00"},    {kDay, "24:00:00"},
        {kDay + 1, "1Day"},      {kDay + kHour, "1d1h"}, {2 * kDay + kHour - 1, "2Days"},
        {7 * kDay - 1, "6d23h"}, {7 * kDay, "7Days"},    {8 * kDay + 5 * kHour, "8Days"},
        {0, "Finished"},         {5, "00:05"},           {-3, "Finished"}};
    for (const auto& [seconds, text] : cases) {
        // Puts another text in between, so that a label which did not change is noticed, and shows
        // that a finished one can start again.
        label->showNoNetwork();
        EXPECT_EQ(told(label), "--:--");
        label->updateTimerLabel(seconds);
        EXPECT_EQ(told(label), text) << seconds;
    }
    label->updateTimerLabel(kDay + kHour);
    const float width = label->getContentSize().width;
    label->setPerfectWidth(width / 2);
    // The text inside is scaled, so half the width gives it a scale of 0.5.
    EXPECT_FLOAT_EQ(label->getChildren().first()->getScale(), 0.5f);
}

// As phones write them in Bengali, Marathi, Nepali, Burmese, Persian and other languages.
TEST_F(OffersTest, PricesOfAllCountriesHaveTheirLetters) {
    const Ptr<BitmapFont> font = BitmapFont::named("Font/StorePrice_1.fnt");
    ASSERT_TRUE(font);
    IAPProduct* const product = IAPProduct::create();
    for (const char* const told :
         {"১,২৩৪.৫০৳", "₹१,२३४.५०", "नेरू १,२३४.५०", "၁,၂၃၄.၅၀ K", "ریال ۱٬۲۳۴", "؋ ۱٬۲۳۴", "د.إ. ١٬٢٣٤٫٥٠",
          "රු. 1,234.50", "ብር1,234.50", "1.234,50៛", "1 234,50 ֏", "1 234 Lekë", "1.234,50 КМ",
          "1 234,50 soʻm", "1 234,50 сўм", "CHF 1’234.50"}) {
        product->setLocalizedPrice(told);
        // The letters are looked up in what getPrice() returns, which need not be the text put in.
        const std::string price = product->getPrice()->getString();
        for (const char32_t letter : toCodePoints(price).value_or(U""))
            EXPECT_TRUE(font->find(letter)) << price;
    }
}

TEST_F(OffersTest, ATimerCountsWhileItIsOnScreen) {
    int seconds = -1, asked = 0, calls = 0;
    TimerLabel* const label = TimerLabel::create();
    // The comma counts the question and then answers with seconds, captured by reference so that
    // the test can change it while the timer runs.
    label->countDown([&] { return ++asked, seconds; }, [&] { ++calls; });
    EXPECT_EQ(told(label), "--:--");
    show(label);
    seconds = 2;
    wait(1.1f);
    EXPECT_EQ(told(label), "00:02");
    seconds = 0;
    // A new value has no effect until the timer asks again.
    EXPECT_EQ(calls, 0);
    wait(1.1f);
    EXPECT_EQ(told(label), "Finished");
    EXPECT_EQ(calls, 1);
    // From here on asked + calls can stay at 1 only if the timer neither asks nor calls again.
    asked = 0;
    wait(3);
    EXPECT_EQ(asked + calls, 1) << "it has stopped";

    // Nothing is left from the start, yet the callback must wait for a later frame, not come from
    // within countDown().
    label->countDown([] { return 0; }, [&] { ++calls; });
    EXPECT_EQ(calls, 1) << "never at once";
    wait(0.2f);
    EXPECT_EQ(calls, 2);

    // The label may lag behind by up to 0.15 seconds, so it must lie between the seconds left now
    // and those left 0.15 seconds ago. In these 3 seconds the numbers keep two digits, so
    // comparing the strings compares the times.
    const double end = deviceTime() + 50.3;
    const auto leftAfter = [end](double lag) { return static_cast<int>(end - deviceTime() + lag); };
    label->countDown([&] { return leftAfter(0); });
    for (int i = 0; i < 20; ++i) {
        wait(0.15f);
        EXPECT_GE(told(label), "00:" + std::to_string(leftAfter(0)));
        EXPECT_LE(told(label), "00:" + std::to_string(leftAfter(0.15))) << "beside other clocks";
    }
}

TEST_F(OffersTest, TheClockOfAPanelStopsWithTheTime) {
    int seconds = 1;
    TimerPanel* const panel = TimerPanel::create({}, [&] { return seconds; });
    show(panel);
    // The name of the animation the clock plays, or an empty string if the panel has no clock.
    const auto playing = [&] {
        for (Node* const child : panel->getChildren())
            if (auto* const clock = dynamic_cast<UISpineAnimation*>(child))
                return clock->getCurrent()->getName();
        return std::string();
    };
    wait(1.5f);
    EXPECT_EQ(playing(), "Idle");
    seconds = 0;
    wait(1);
    EXPECT_EQ(playing(), "Stop");
    // A stopped clock does not keep the panel from showing a new time.
    panel->updateTimerLabel(5);
    EXPECT_EQ(told(panel), "00:05");
}

TEST_F(OffersTest, AVideoButtonShowsWhatItsOwnerKnows) {
    CommonVideoItem* const item = CommonVideoItem::createBlueSmall(nullptr, 500);
    show(item);
    item->showCD();
    EXPECT_EQ(told(item), "00:00");
    // 3600 + 61 seconds are one hour, one minute and one second.
    item->updateTimeLabel(kHour + 61);
    EXPECT_EQ(told(item), "01:01:01");
    item->showLoading();
    // Called twice on purpose: a second label would make told() read "LoadingLoading".
    item->showLoading();
    EXPECT_EQ(told(item), "Loading");
    EXPECT_FALSE(item->isEnabled());
    wait(0.5f);
    item->showTitle(true);
    // told() joins the title and the mark on the badge. With the badge switched off below, "Free"
    // is left.
    EXPECT_EQ(told(item), "Free!") << "with its badge";
    EXPECT_TRUE(item->isEnabled());
    // Half a second of loading must leave no child turned.
    for (Node* const child : item->getChildren()) EXPECT_EQ(child->getRotation(), 0);
    item->setRemiderEnabled(false);
    item->showTitle(true);
    EXPECT_EQ(told(item), "Free");
    item->showTitle(false);
    EXPECT_FALSE(item->isEnabled());
    item->setTitleString("Watch");
    EXPECT_EQ(told(item), "Watch");
}

TEST_F(OffersTest, ALockLeavesRoomForTheText) {
    StoreLockedIAPItem* const item = StoreLockedIAPItem::create(nullptr, 500);
    // The label is searched by type because the item does not hand it out. The cast of nullptr
    // gives both returns the same type, which a lambda needs.
    Node* const price = [&] {
        for (Node* const child : item->getChildren())
            if (dynamic_cast<LabelExt*>(child)) return child;
        return static_cast<Node*>(nullptr);
    }();
    const float width = item->getContentSize().width;
    item->updatePrice("$1");
    // A short price stays in the middle.
    EXPECT_FLOAT_EQ(price->getPositionX(), width / 2);
    item->updatePrice("1 299 000,00 ₫");
    // A long price shrinks to the width less 170 and moves 35 to the left. That leaves 50 free on
    // its left and 85 + 35 = 120 on its right, where the lock is.
    EXPECT_NEAR(price->getContentSize().width * price->getScale(), width - design(170), 0.01f);
    EXPECT_FLOAT_EQ(price->getPositionX(), width / 2 - design(35));

    StoreFreeItem* const free = StoreFreeItem::create(nullptr, 500);
    free->setLocked();
    free->setUnlocked();
    EXPECT_EQ(told(free), "Free");
    // Unlocking hides the lock but keeps it as the last child.
    EXPECT_FALSE(free->getChildren().last()->isVisible());
}

TEST_F(OffersTest, ARewardTellsItsAmount) {
    // Without a reward there is no node.
    EXPECT_FALSE(RewardNode::create(nullptr, true));
    // Coins are told as a plain number, the other kinds here with an x in front.
    EXPECT_EQ(told(RewardNode::createWithType(kRewardCoin, 1500, true)), "1500");
    EXPECT_EQ(told(RewardNode::createWithType(kRewardFrameHarvest, 1, true)), "x1");
    RewardNode* const node = RewardNode::create(Reward::create(kRewardItem, 1, 302, 1), false);
    EXPECT_EQ(told(node), "");
    node->updateRewardCount(3);
    EXPECT_EQ(told(node), "x3");
    // The new count is written into the reward itself, not just into the text.
    EXPECT_EQ(node->getReward()->getCount(), 3);
    node->hiddenCount();
    EXPECT_EQ(told(node), "");
}

TEST_F(OffersTest, ATipStaysOnScreenAndPointsToItsPlace) {
    Node* const stage = Node::create();
    show(stage);
    const Size screen = Director::shared().getWinSize();
    const float margin = design(50);
    for (const DirectionType direction : {kDirectionTop, kDirectionLeft, kDirectionBottom, kDirectionRight}) {
        // Parts of the screen: its middle, and places so near to each edge that a tip centred on
        // them would stick out.
        for (const Vec2 at :
             {Vec2{0.1f, 0.5f}, Vec2{0.5f, 0.5f}, Vec2{0.9f, 0.5f}, Vec2{0.5f, 0.07f}, Vec2{0.5f, 0.93f}}) {
            SCOPED_TRACE(testing::Message() << direction << " at " << at.x << ", " << at.y);
            TipNode* const tip = TipNode::createWithInfo("Text", {600, 500}, direction);
            tip->setFitScale(0.8f);
            stage->addChild(tip);
            const Vec2 point{at.x * screen.width, at.y * screen.height};
            tip->showAction(point);
            // The tip must have reached its full scale before its edges are measured.
            wait(0.4f);
            tip->setPosition(point);  // once more changes nothing
            const Rect place = onScreen(tip);
            // For top and bottom the tip may shift sideways to keep the margin, while the named
            // edge stays on the point: the upper edge for kDirectionTop, so the tip hangs below
            // it. For left and right the axes change places.
            if (direction == kDirectionTop || direction == kDirectionBottom) {
                EXPECT_GE(place.x, margin - 0.01f);
                EXPECT_LE(place.x + place.width, screen.width - margin + 0.01f);
                EXPECT_NEAR(direction == kDirectionTop ? place.y + place.height : place.y, point.y, 0.01f);
            } else {
                EXPECT_GE(place.y, margin - 0.01f);
                EXPECT_LE(place.y + place.height, screen.height - margin + 0.01f);
                EXPECT_NEAR(direction == kDirectionRight ? place.x + place.width : place.x, point.x, 0.01f);
            }
            tip->hiddenAction();
            wait(0.3f);
            // The tip removes itself once it is hidden, so the next one starts on an empty stage.
            EXPECT_EQ(stage->getChildrenCount(), 0);
        }
    }
    // Has no size, no parent and a place in the corner; its anchor must still follow the
    // direction.
    TipNode* const empty = TipNode::create(Size(), kDirectionBottom);
    empty->setPosition(Vec2{1, 1});
    EXPECT_EQ(empty->getAnchorPoint(), anchor::bottom);
}

TEST_F(OffersTest, RewardsOfATipStandInRows) {
    const struct {
        int count;
        float width, height;  // of the grid, in rewards
    } cases[] = {{1, 1, 1}, {5, 5, 1}, {6, 3, 2}, {7, 4, 2}, {8, 4, 2}, {9, 4, 3}, {13, 4, 4}};
    for (const auto& [count, width, height] : cases) {
        Vector<Reward*> rewards;
        for (int i = 0; i < count; ++i) rewards.append(Reward::create(kRewardCoin, i));
        TipNode* const tip = TipNode::createWithRewards(rewards, "", kDirectionBottom, 0);
        EXPECT_FLOAT_EQ(tip->getWidth(), design(width * 230 + 80)) << count;
        EXPECT_FLOAT_EQ(tip->getHeight(), design(height * 230 + 80)) << count;
    }
}

}  // namespace
