#include "debug/Gallery.h"

#include <typeinfo>

#include "common/Design.h"
#include "common/Texts.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/Graphics.h"
#include "engine/input/EventDispatcher.h"
#include "engine/scene/View.h"
#include "engine/support/Canvas.h"
#include "engine/support/GlContext.h"
#include "framework/LogLines.h"
#include "framework/view/TDScrollMenu.h"
#include "framework/view/TDScrollView.h"
#include "player/Find.h"
#include "support/GameFixture.h"
#include "ui/AlertBoard.h"
#include "ui/Languages.h"
#include "ui/LocalizedLabel.h"

using namespace engine;
using namespace tandrel2d;

namespace {

class GalleryTest : public GameFixture {
protected:
    static constexpr float kOpening = 2.5f;  // also of windows that come in many steps

    // Alone on the screen, and about to come.
    static Ptr<AlertBoard> begin(const GalleryEntry& entry) {
        Node* const layer = Layer::create();
        show(layer);
        const Ptr<AlertBoard> alert = Gallery::createAlert(entry);
        alert->showInNode(layer, true);
        return alert;
    }
};

// A coloured button in front of all that a list shows.
class Marker {
public:
    explicit Marker(TDScrollView* list)
        : list_(list), item_(MenuItem::create()), menu_(TDScrollMenu::create()) {
        const Vec2 corner = list->convertToContainerNodeSpace(list->convertToWorldSpace({}));
        const Vec2 opposite =
            list->convertToContainerNodeSpace(list->convertToWorldSpace(list->getBoundSize().corner()));
        const Size size{opposite.x - corner.x, opposite.y - corner.y};
        item_->setContentSize(size);
        item_->setAnchorPoint({0, 0});
        ground_ = ColorLayer::create({0, 0, 0, 255}, size);
        item_->addChild(ground_);
        menu_->setPosition(corner);
        menu_->addChild(item_);
        list->addChild(menu_, kFront);
    }
    ~Marker() { menu_->removeFromParent(); }

    void setColor(Color3 color) { ground_->setColor(color); }
    Rect getPlace() const {
        const Vec2 corner = list_->convertToWorldSpace({});
        const Vec2 size = list_->convertToWorldSpace(list_->getBoundSize().corner()) - corner;
        return {corner.x, corner.y, size.x, size.y};
    }
    bool takes(Vec2 finger) const {
        EventDispatcher& events = Director::shared().events();
        events.touchBegan(0, finger);
        const bool isPressed = item_->isSelected();
        events.cancelTouches();
        return isPressed;
    }

private:
    static constexpr int kFront = 100000;

    TDScrollView* list_;
    Ptr<ColorLayer> ground_;
    Ptr<MenuItem> item_;
    Ptr<TDScrollMenu> menu_;
};

// The places in a list's view that take a finger although something covers them, from its lower left corner.
std::vector<Vec2> hiddenPlaces(TDScrollView* list) {
    constexpr float kStep = 4, kEdge = 12;  // points; nobody aims at an edge
    constexpr int kSeen = 60;               // of the difference between black and white
    const View& view = *Director::shared().getView();
    const Size frame = view.getFrameSize();
    const auto draw = [&](Canvas& canvas) { canvas.draw(*Director::shared().getRunningScene()); };
    Canvas black(static_cast<int>(frame.width), static_cast<int>(frame.height), view.getScale());
    Canvas white(static_cast<int>(frame.width), static_cast<int>(frame.height), view.getScale());
    Marker marker(list);
    draw(black);
    marker.setColor({255, 255, 255});
    draw(white);

    std::vector<Vec2> hidden;
    const Rect place = marker.getPlace();
    for (float y = kEdge; y < place.height - kEdge; y += kStep) {
        for (float x = kEdge; x < place.width - kEdge; x += kStep) {
            const Vec2 at{place.x + x, place.y + y};
            const bool isCovered = white.at(at.x, at.y).g - black.at(at.x, at.y).g < kSeen;
            if (isCovered && marker.takes(at)) hidden.push_back({x, y});
        }
    }
    return hidden;
}

// What lies behind a frame, an awning or a drawer is nobody's to buy.
TEST_F(GalleryTest, NoListTakesATapWhereSomethingCoversIt) {
    if (!GlContext::make()) GTEST_SKIP();
    isDrawn = false;
    for (const GalleryEntry& entry : Gallery::entries()) {
        Node* const layer = Layer::create();
        show(layer);
        Node* const shown = Gallery::show(entry, layer);
        if (find<TDScrollView>(shown).empty()) continue;
        wait(kOpening);
        for (TDScrollView* const list : find<TDScrollView>(shown)) {
            if (!list->isVisibleWithAncestors()) continue;
            const std::vector<Vec2> hidden = hiddenPlaces(list);
            EXPECT_TRUE(hidden.empty()) << entry.name << ", " << hidden.size() << " places from "
                                        << hidden.front().x << ", " << hidden.front().y << " on";
        }
    }
    Graphics::contextLost();  // who looks at no pixels is faster without
}

TEST_F(GalleryTest, EverythingOpensWithAllItsArtAndCloses) {
    LogLines log;
    for (const GalleryEntry& entry : Gallery::entries()) {
        SCOPED_TRACE(entry.name);
        log.take();
        Node* const layer = Layer::create();
        show(layer);
        Node* const shown = Gallery::show(entry, layer);
        ASSERT_TRUE(shown);
        wait(kOpening);
        for (const std::string& line : log.take()) EXPECT_FALSE(line.starts_with("Missing")) << line;
        auto* const alert = dynamic_cast<AlertBoard*>(shown);
        if (!alert) continue;
        EXPECT_TRUE(alert->isEnabled());
        alert->dismissAlert();
        EXPECT_TRUE(until([&] { return layer->getChildrenCount() == 0; }, 1.5f));
    }
}

// What is seen more clearly than the window that it belongs to.
void expectNoMoreThan(uint8_t opacity, Node* node) {
    if (!node->isVisible()) return;
    if (node->getDisplayedOpacity() > opacity) {
        ADD_FAILURE() << typeid(*node).name();
        return;
    }
    for (Node* const child : node->getChildren()) expectNoMoreThan(opacity, child);
}

// The shade behind it goes its own way.
void expectFadesWhole(const AlertBoard& alert) {
    const uint8_t opacity = alert.getLayerContainer()->getDisplayedOpacity();
    for (Node* const child : alert.getChildren())
        if (!dynamic_cast<ColorLayer*>(child)) expectNoMoreThan(opacity, child);
}

TEST_F(GalleryTest, NothingIsSeenBeforeItsWindowOrAfterIt) {
    for (const GalleryEntry& entry : Gallery::entries()) {
        SCOPED_TRACE(entry.name);
        const Ptr<AlertBoard> alert = begin(entry);
        for (int i = 0; i < 5; ++i) {
            frame();
            expectFadesWhole(*alert);
        }
        wait(kOpening);
        for (alert->dismissAlert(); alert->isRunning(); frame()) expectFadesWhole(*alert);
    }
}

// Of a text's letters, in its box and without one.
struct TextSize {
    float fitted, asked;
};

TextSize sizeOf(LabelExt* label) {
    constexpr float kNoLimit = 1e6f;
    const auto fit = [&] {
        label->setScale(1);  // a movement may be at it
        label->setString(label->getString());
        return label->getFontSize() * label->getScale();
    };
    const float fitted = fit();
    label->setPerfectWidth(kNoLimit);
    label->setPerfectHeight(kNoLimit);
    label->setPerfectDimension({kNoLimit, kNoLimit});
    return {fitted, fit()};
}

TEST_F(GalleryTest, NoTextShrinksUntilItIsHardToRead) {
    constexpr float kLeast = 0.65f;
    constexpr float kReadable = 50;  // large titles may shrink more
    // They have the highest letters and the longest words.
    for (const TDLanguageType language :
         {kLanguageThai, kLanguageHindi, kLanguageVietnamese, kLanguageRussian, kLanguageSpanish,
          kLanguageFrench, kLanguageItalian}) {
        const InLanguage spoken(language);
        const float readable = design(LocalizedConstant::getLocalizedFontSize(language, kReadable));
        for (const GalleryEntry& entry : Gallery::entries()) {
            if (entry.name == "Texts") continue;  // shows how a text shrinks
            Node* const layer = Layer::create();
            show(layer);
            for (LabelExt* const label : find<LabelExt>(Gallery::show(entry, layer))) {
                if (label->getKind() == Label::Kind::BitmapFont) continue;  // prices are as long as they are
                const auto [fitted, asked] = sizeOf(label);
                EXPECT_GE(fitted, std::min(asked * kLeast, readable))
                    << TDLanguageManager::getLanguageCode(language) << ", " << entry.name << ": "
                    << label->getString();
            }
        }
    }
}

TEST_F(GalleryTest, ArrowsBetweenStepsLeaveRoomForTheWordsOfEveryLanguage) {
    for (const TDLanguageType language : TDLanguageManager::sharedInstance()->getAllSupportLanguage()) {
        const InLanguage spoken(language);
        for (const char* const name :
             {"CookHelp", "EnergyBoostHelpX2", "EnergyBoostHelpX4", "RestaurantHelp"}) {
            const Ptr<AlertBoard> page = begin(*Gallery::find(name));
            wait(kOpening);
            int arrows = 0;
            for (const Sprite* const sprite : find<Sprite>(page)) {
                if (!sprite->isShowing(FrameCache::shared().find("RestaurantHelpAlert/arrow.png"))) continue;
                ++arrows;
                for (const LabelExt* const words : find<LabelExt>(page))
                    EXPECT_FALSE(boxOf(words).intersects(boxOf(sprite)))
                        << TDLanguageManager::getLanguageCode(language) << ", " << name << ": "
                        << words->getString();
            }
            EXPECT_EQ(arrows, 2) << name;
        }
    }
}

TEST_F(GalleryTest, ThePictureAboutTrackingLeavesTheTitleFreeInEveryLanguage) {
    for (const TDLanguageType language : TDLanguageManager::sharedInstance()->getAllSupportLanguage()) {
        const InLanguage spoken(language);
        const Ptr<AlertBoard> page = begin(*Gallery::find("AskForTracking"));
        wait(kOpening);
        const LabelExt* const title = find<LabelExt>(page).first();
        ASSERT_EQ(title->getString(), text("PersonalizedAds.Title"));
        for (const Sprite* const picture : find<Sprite>(page))
            EXPECT_FALSE(boxOf(title).intersects(boxOf(picture)))
                << TDLanguageManager::getLanguageCode(language);
    }
}

// Where windows are smaller than they were drawn.
class GalleryOnATablet : public GalleryTest {
protected:
    GalleryOnATablet() { frameSize = {768, 1024}; }
};

TEST_F(GalleryOnATablet, ListsStayUnderTheFinger) {
    constexpr float kWay = 40;
    for (const GalleryEntry& entry : Gallery::entries()) {
        SCOPED_TRACE(entry.name);
        const Ptr<AlertBoard> alert = begin(entry);
        wait(kOpening);
        for (TDScrollView* const list : find<TDScrollView>(alert)) {
            const Vec2 room{-list->minOffsetX(), -list->minOffsetY()};
            if (std::max(room.x, room.y) < 2 * kWay) continue;
            list->setContentOffset(room / -2, false);
            const Vec2 start = list->convertToWorldSpace(list->getContentSize().corner() / 2);
            const Vec2 touched = list->convertToContainerNodeSpace(start);
            down(start);
            move(start + Vec2{kWay, kWay});
            const Vec2 way = list->convertContainerToWorldSpace(touched) - start;
            EXPECT_NEAR(std::max(way.x, way.y), kWay, 0.1f);
            up(start + Vec2{kWay, kWay});
        }
    }
}

}  // namespace
