#include "engine/menu/Menu.h"
#include "framework/view/TDAlertBase.h"
#include "framework/view/ViewFixture.h"

using namespace tandrel2d;

namespace {

class Alert : public TDAlertBase {
public:
    static Alert* create(std::string& log, const char* name) {
        Alert* alert = engine::create<Alert>();
        alert->didShowCallback = [&log, name](TDAlertBase*) { log += std::string(name) + " shown, "; };
        alert->didDismissCallback = [&log, name](TDAlertBase*) { log += std::string(name) + " gone, "; };
        alert->didCloseCallback = [&log, name](TDAlertBase*) { log += std::string(name) + " closed, "; };
        return alert;
    }
    bool onKeyBackAction() override {
        dismiss();
        return true;
    }
    engine::Menu* menu() const { return menu_; }
    engine::Vec2 place() const { return container_->getPosition(); }

protected:
    engine::Node* getBGNode() override {
        engine::Node* background = engine::Node::create();
        background->setContentSize({200, 100});
        return background;
    }
};

class Alerts : public ViewFixture {
protected:
    void SetUp() override {
        ViewFixture::SetUp();
        stage = engine::Layer::create();
        show(stage);
    }
    static void pressBack() {
        engine::Director::shared().events().keyPressed(engine::KeyCode::Back);
        engine::Director::shared().events().keyReleased(engine::KeyCode::Back);
    }

    engine::Ptr<engine::Layer> stage;
    std::string log;
};

}  // namespace

TEST_F(Alerts, ShowAndDismissWithEveryAnimation) {
    for (const auto animation : {TDAlertBase::kNone, TDAlertBase::kPop, TDAlertBase::kFromTop,
                                 TDAlertBase::kFromLeft, TDAlertBase::kFromRight}) {
        log.clear();
        Alert* alert = Alert::create(log, "a");
        alert->showInNode(stage, animation);
        if (animation != TDAlertBase::kNone) {
            EXPECT_FALSE(alert->menu()->isEnabled());
            alert->dismiss();  // refused on the way in
            frames(40);
        }
        EXPECT_TRUE(alert->menu()->isEnabled());
        EXPECT_EQ(log, "a shown, ");
        alert->dismiss(animation);
        frames(40);
        EXPECT_EQ(log, "a shown, a gone, a closed, ") << animation;
        EXPECT_EQ(stage->getChildrenCount(), 0);
    }
}

TEST_F(Alerts, StackAndComeBack) {
    const engine::Ptr<Alert> parent = Alert::create(log, "parent");
    parent->showInNode(stage, TDAlertBase::kNone);
    const engine::Ptr<Alert> child = Alert::create(log, "child");
    parent->pushAlert(child);
    frames(40);
    EXPECT_EQ(log, "parent shown, parent gone, child shown, ");
    child->popAlert();
    frames(40);
    EXPECT_TRUE(parent->isRunning());
    EXPECT_FALSE(child->isRunning());

    log.clear();
    parent->pushAlert(child);
    frames(40);
    log.clear();
    child->dismiss(TDAlertBase::kNone);  // closes the whole stack, the parent first
    EXPECT_EQ(log, "child gone, parent closed, child closed, ");
}

TEST_F(Alerts, ComeBackToTheirPlace) {
    for (const auto animation :
         {TDAlertBase::kNone, TDAlertBase::kPop, TDAlertBase::kFromTop, TDAlertBase::kFromLeft}) {
        const engine::Ptr<Alert> parent = Alert::create(log, "parent");
        parent->showInNode(stage, TDAlertBase::kNone);
        const engine::Vec2 place = parent->place();
        const engine::Ptr<Alert> child = Alert::create(log, "child");
        parent->pushAlert(child, TDAlertBase::kNone, animation);
        frames(40);
        child->popAlert(TDAlertBase::kNone, TDAlertBase::kNone);
        frames(40);
        EXPECT_EQ(parent->place(), place) << animation;
        parent->dismiss(TDAlertBase::kNone);
    }
}

TEST_F(Alerts, TheChildKeepsItsParentAlive) {
    Alert::create(log, "parent")->showInNode(stage, TDAlertBase::kNone);
    frame();  // from here on only the stage holds it
    const engine::Ptr<Alert> child = Alert::create(log, "child");
    auto* parent = static_cast<Alert*>(stage->getChildren().first());
    parent->pushAlert(child, TDAlertBase::kNone, TDAlertBase::kNone);
    child->popAlert(TDAlertBase::kNone, TDAlertBase::kNone);
    EXPECT_TRUE(parent->isRunning());
}

TEST_F(Alerts, OnePressOfTheBackKeyClosesOneAlert) {
    for (const char* name : {"lower", "upper"}) {
        Alert* alert = Alert::create(log, name);
        alert->enableKeyboard();
        alert->showInNode(stage, TDAlertBase::kNone);
    }
    log.clear();
    pressBack();
    EXPECT_EQ(log, "upper gone, upper closed, ");

    Alert* moving = Alert::create(log, "moving");
    moving->enableKeyboard();
    moving->showInNode(stage, TDAlertBase::kPop);
    log.clear();
    frame();
    pressBack();
    EXPECT_EQ(log, "");
}
