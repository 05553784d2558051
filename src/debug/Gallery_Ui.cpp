/*
 * Shows the common buttons, sale buttons, progress bars, countdowns and help windows with values
 * picked for their edge cases. Each helper makes its widgets with fixed numbers and lays them out
 * on a Shelf, whose rows run from top to bottom. Small lambdas create or change a widget and
 * return it, so that it can stand directly inside a row. No player data is changed.
 */
#include "debug/Gallery.h"
#include "debug/Shelf.h"
#include "ui/AlertMenuItem.h"
#include "ui/CommonItems.h"
#include "ui/CountdownLabel.h"
#include "ui/GridNode.h"
#include "ui/HelpAlert.h"
#include "ui/Look.h"
#include "ui/ProgressNode.h"
#include "ui/QuestionAlert.h"
#include "ui/ReminderNode.h"

using namespace engine;

namespace {

Node* buttons() {
    Shelf* const shelf = Shelf::create();
    const auto no = [](Ref*) {};
    // Returns the item it was given, so a disabled button can be made within the row list.
    const auto disabled = [](AlertMenuItem* item) {
        item->setEnabled(false);
        return item;
    };
    const std::string yes = text("EditProfile.confirm"), cancel = text("Common.Cancel");
    // The seven rows have the default height of 300, so they end at -2200, within the shelf's
    // 2880. The four reminders in the last row are 405 apart, the first at 202.5.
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

Node* sales() {
    Shelf* const shelf = Shelf::create();
    const auto no = [](Ref*) {};
    // Takes the creating function as an argument, so one lambda serves the small, medium and big
    // buttons at the same width of 500.
    const auto price = [&](auto create, const char* now, const char* before) {
        CommonIAPItem* const item = create(no, 500);
        item->updatePrice(now, before);
        return item;
    };
    const std::string play = text("Common.Play"), unlock = text("Common.Finished");
    // Disabled items are made ahead of the rows, since setEnabled() needs a pointer to them.
    CommonTitleItem* const disabled = CommonTitleItem::createSmall(play, no, 500);
    disabled->setEnabled(false);
    // Disabled by hand; the player's diamonds aren't looked at.
    CommonDiamondsItem* const poor = CommonDiamondsItem::createSmall(9, no, 420);
    poor->setEnabled(false);
    // The prices differ in length, in separators and in the side on which the currency stands, to
    // show how the label copes with each.
    return shelf
        ->row({price(CommonIAPItem::createSmall, "$0.99", ""),
               price(CommonIAPItem::createSmall, "$0.99", "$4.99"),
               price(CommonIAPItem::createMedium, "1 299,00 ₫", "")})
        ->row({price(CommonIAPItem::createMedium, "€12,99", "€29,99"),
               price(CommonIAPItem::createBig, "¥1,200", "")})
        ->row({CommonTitleItem::createSmall(play, no, 500), disabled})
        ->row({CommonTitleItem::createMedium(unlock, no, 600), CommonTitleItem::createBig(unlock, no, 700)})
        ->row({CommonDiamondsItem::createSmall(25, no, 420), CommonDiamondsItem::createMedium(12345, no, 500),
               poor});
}

Node* bars() {
    Shelf* const shelf = Shelf::create();
    // Loaded before the bars are created, as their frames are named under RestaurantLayer.
    shelf->load("RestaurantLayer/RestaurantLayer/RestaurantLayer");
    // The counts below cover the limits. By proportion, 1 of 100 would be 3 of the 300 width,
    // under the minimum of 40; 3 of 10 is 90; and 12 of 10 would be 360, more than the whole bar.
    const auto bar = [](int count, int target) {
        ProgressNode* const node = ProgressNode::create({.backgroundFrame = "RestaurantLayer/progress_bg.png",
                                                         .barFrame = "RestaurantLayer/progress_bar.png",
                                                         .labelPrefix = "RestaurantLayer/ProgressNumber/",
                                                         .backgroundWidth = 302,
                                                         .barWidth = 300,
                                                         .minBarWidth = 40});
        node->updateProgress(count, target, false);
        return node;
    };
    // The seconds stand on both sides of each change of unit: 90000 is a day and an hour, 86460 a
    // day and a minute, 86400 exactly a day, 3661 an hour, a minute and a second, and 0 the end.
    const auto time = [](int seconds) {
        CountdownLabel* const label = CountdownLabel::create();
        label->updateLabel(seconds);
        return label;
    };
    // Puts an icon and a countdown of 59 seconds next to each other, as one node for the row.
    GridNode* const row = GridNode::create(design(10), frame("Common/icon_diamond.png"), time(59));
    return shelf->row({bar(0, 10), bar(1, 100), bar(3, 10), bar(12, 10)})
        ->row({time(90000), time(86460), time(86400)})
        ->row({time(3661), time(3600), time(60), time(0)})
        ->row({row});
}

Node* help() {
    _HelpAlertOptions options;
    options.subtitle = text("PinataPartyHelp.info");
    options.titleY = 1250;
    for (int i = 0; i < 3; ++i) {
        // Texts and images are numbered from 1 but the tips from 0, so tips[0] takes info_1 and
        // the image ending in _1. Both have to exist for all three numbers.
        const std::string number = std::to_string(i + 1);
        options.tips[i].text = text("MissionHelp.info_" + number);
        options.tips[i].image = "LiveOps/Mission/MissionHelpAlertBg_" + number + ".webp";
    }
    return HelpAlert::create(options);
}

}  // namespace

// The names are the keys by which an entry is found, so each has to be unique within the gallery.
std::vector<GalleryEntry> Gallery::ui() {
    return {
        {"Bars", bars},
        {"Buttons", buttons},
        {"Help", help},
        {"SaleButtons", sales},
        {"Question", [] { return QuestionAlert::create({.text = "CookNoOrderEnsureAlert.Info"}); }},
    };
}
