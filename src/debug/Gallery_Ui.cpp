#include "debug/Gallery.h"
#include "engine/menu/Menu.h"
#include "ui/AlertMenuItem.h"
#include "ui/HelpAlert.h"
#include "ui/Look.h"
#include "ui/QuestionAlert.h"
#include "ui/ReminderNode.h"

using namespace engine;

namespace {

constexpr float kRow = 300;

// Widgets below one another on a plain ground.
class Shelf : public ColorLayer {
public:
    static Shelf* create() {
        return createWith<Shelf>([](Shelf& shelf) {
            if (!shelf.init({250, 226, 190, 255}, design(Size{1620, 2880}))) return false;
            shelf.sheets_.load("Common/Common", tandrel2d::kTextureWebp);
            return true;
        });
    }
    Shelf* row(std::initializer_list<Node*> nodes) {
        const float step = 1620.0f / static_cast<float>(nodes.size());
        float x = step / 2;
        y_ -= kRow;
        for (Node* const node : nodes) {
            put(this, node, anchor::topLeft, {x, y_ + kRow / 2});
            x += step;
        }
        return this;
    }

private:
    tandrel2d::TDSpriteFrameLoader sheets_;
    float y_ = -100;
};

Node* buttons() {
    Shelf* const shelf = Shelf::create();
    const auto no = [](Ref*) {};
    const auto disabled = [](AlertMenuItem* item) {
        item->setEnabled(false);
        return item;
    };
    const std::string yes = text("EditProfile.confirm"), cancel = text("Common.Cancel");
    return shelf->row({AlertMenuItem::createWithTitle(yes, no)})
        ->row({disabled(AlertMenuItem::createWithTitle(yes, no))})
        ->row({NegativeAlertMenuItem::createWithTitle(cancel, no),
               PositiveAlertMenuItem::createWithTitle(yes, no)})
        ->row({NegativeAlertMenuItem::createWithTitle(cancel, "Common/icon_diamond.png", no),
               disabled(PositiveAlertMenuItem::createWithTitle(yes, "Common/icon_diamond.png", no))})
        ->row({PrivacyAlertMenuItem::createWithTitle(yes, no),
               disabled(PrivacyAlertMenuItem::createWithTitle(yes, no))})
        ->row({SettingsAlertMenuItem::create("Common/icon_diamond.png", "Settings.language", no)})
        ->row({ReminderNode::create(5), ReminderNode::create(1000), ReminderNode::createDefault(),
               ReminderNode::createDot()});
}

Node* help() {
    _HelpAlertOptions options;
    options.subtitle = text("PinataPartyHelp.info");
    options.titleY = 1250;
    for (int i = 0; i < 3; ++i) {
        const std::string number = std::to_string(i + 1);
        options.tips[i].text = text("MissionHelp.info_" + number);
        options.tips[i].image = "LiveOps/Mission/MissionHelpAlertBg_" + number + ".webp";
    }
    return HelpAlert::create(options);
}

}  // namespace

std::vector<GalleryEntry> Gallery::ui() {
    return {
        {"Buttons", buttons},
        {"Help", help},
        {"Question", [] { return QuestionAlert::create({.text = "CookNoOrderEnsureAlert.Info"}); }},
    };
}
