/*
 * Builds the gallery screen and runs its passes. Choices of language, definition and section stand
 * above the list of the section's windows, where a tap opens one window alone. A pass is three
 * nested loops spread over callbacks: each start method takes the next value of its own list,
 * applies it and begins the loop below, and a loop that has run out hands back to the one above.
 * The innermost step waits until a window is shown, draws the layer into a texture, saves it and
 * dismisses the window; the dismissal starts the next one. Language and definition stay as the
 * pass last set them.
 */
#include "debug/TestGameAlert.h"

#include <algorithm>

#include "common/Design.h"
#include "config/Reward.h"
#include "debug/Gallery.h"
#include "debug/TestAlerts.h"
#include "debug/TestLayer.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/platform/MessageBox.h"
#include "engine/scene/Director.h"
#include "framework/resolution/TDResolutionManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kSectionKey = "TestAlertSection";
constexpr const char* kPictureFolder = "TestGameAlert/";

constexpr int kChoiceZOrder = 100;  // an open list covers what follows
constexpr Color3 kChosen{255, 255, 255}, kOther{166, 166, 166};

// From the top of the safe area.
constexpr float kLanguageY = 30, kDefinitionY = 60, kSectionY = 125, kListY = 145;
constexpr float kLanguageX = 100, kDefinitionX = 120;
constexpr float kButtonY = 25;  // and between the buttons

constexpr float kBarHeight = design(100), kSectionGap = design(20), kSectionSize = design(70);
constexpr float kTextSize = 20, kSmallSize = 18;

constexpr int kColumns = 2;
// The list begins 145 below the safe top, so 105 of these 250 stay free between its lower end and
// the safe bottom edge.
constexpr float kListMargin = 250;  // of the window's height: all that is not the list
constexpr float kRow = 30, kEntryHeight = 25, kEntryWidth = 0.4f;  // of the window

// A value that is not in the list gives 0, just like the first one, so a control always gets an
// index to show: in {A, B, C}, C gives 2 and D gives 0.
int positionOf(auto value, const auto& list) {
    const auto found = std::ranges::find(list, value);
    return found == std::end(list) ? 0 : static_cast<int>(found - std::begin(list));
}

const std::vector<TDLanguageType>& languages() {
    return TDLanguageManager::sharedInstance()->getAllSupportLanguage();
}

// Serves as option text and also as folder name in pictureFile, so a change here moves the
// pictures too. The cast drops decimals: a width of 720 gives "720P".
std::string nameOf(TDDefinitionType definition) {
    return std::to_string(static_cast<int>(TDResolution::getPortraitWidth(definition))) + "P";
}

}  // namespace

bool TestGameAlert::init() {
    if (!TestLayerBase::init()) return false;
    createChoices();
    createTestButtons();
    // Read before the bar and the list are built, since both depend on it. The stored number isn't
    // checked here; updateSectionMenu shows an empty list for one that is out of range.
    section_ = Settings::shared().get(kSectionKey, 1);
    createSectionBar();
    createList();
    return true;
}

void TestGameAlert::backAction(Ref*) { replaceSceneWithFade(TestLayer::scene()); }

// --- Building ---

float TestGameAlert::fromTop(float y) const {
    // Y grows upwards, so the distance is taken from the height, together with the safe edge:
    // height 640, edge 40 and y 60 give 540.
    return getContentSize().height - y - TDResolutionManager::getSafeTopEdge();
}

void TestGameAlert::createChoices() {
    Options names, widths;
    // The size before the insertion is the key, so options are numbered from 0 in the order of
    // languages(), and the index that the callback gets fits that list directly. The definitions
    // below are numbered in the same way.
    for (const TDLanguageType language : languages())
        names[names.size()] = TDLanguageManager::getLanguageNameCN(language);
    languageNode_ = dropdownOf(
        names, [this](int index, DropdownOption*) { useLanguage(languages()[index]); },
        positionOf(TDLanguageManager::currentGameLanguage(), languages()));
    addChoice("当前语言:", kLanguageY, languageNode_, kLanguageX);

    for (const TDDefinitionType definition : definitions()) widths[widths.size()] = nameOf(definition);
    definitionItem_ = toggleOf(widths, kSmallSize, [this](Ref*) { definitionSelectedAction(); });
    definitionItem_->setShownIndex(
        positionOf(TDResolutionManager::sharedInstance()->getDefinition(), definitions()));
    addChoice("当前分辨率:", kDefinitionY, definitionItem_, kDefinitionX);
}

void TestGameAlert::addChoice(const std::string& title, float y, MenuItem* item, float x) {
    LabelExt* const label = textOf(title, kTextSize);
    label->setAnchorPoint({0, 0.5f});
    label->setPosition(0, fromTop(y));
    addChild(label);
    item->setAnchorPoint({0, 0.5f});
    item->setPosition(x, fromTop(y));
    menu_->addChild(item, kChoiceZOrder);
}

void TestGameAlert::createTestButtons() {
    struct Button {
        const char* title;
        bool allDefinitions, allLanguages;
    };
    constexpr Button kButtons[] = {{"测试全部界面", false, false},
                                   {"测试全部分辨率", true, false},
                                   {"测试全部语言", false, true},
                                   {"测试全部语言及分辨率", true, true}};
    float y = 0;
    for (const Button& button : kButtons) {
        // The button is copied into the callback, because kButtons is gone when the item is
        // tapped.
        LabelItem* const item = itemOf(button.title, kSmallSize, [this, button](Ref*) {
            testAllAlertAction(button.allDefinitions, button.allLanguages);
        });
        item->setAnchorPoint({1, 0.5f});
        // The step is added before use: the four buttons stand 25, 50, 75 and 100 below the safe
        // top.
        item->setPosition(getContentSize().width, fromTop(y += kButtonY));
        menu_->addChild(item);
    }
}

void TestGameAlert::createSectionBar() {
    const float width = getContentSize().width;
    TDScrollLayer* const bar = TDScrollLayer::create(Size{width, kBarHeight});
    bar->setDirection(TDScrollLayer::kDirectionHorizontal);
    bar->ignoreAnchorForPosition(false);
    bar->setAnchorPoint({0.5f, 0.5f});
    bar->setPosition(width / 2, fromTop(kSectionY));
    addChild(bar);
    sectionMenu_ = TDScrollMenu::create();
    bar->addChild(sectionMenu_);

    // The left edge of the next title. With a gap of 10 and titles 60 and 80 wide, the centres are
    // at 40 and 120, and x ends at 170: a gap also follows the last title.
    float x = kSectionGap;
    int number = 0;
    for (const TestSection& section : testSections()) {
        LabelItem* const item = itemOf(section.title, kSectionSize, nullptr);
        // Sections count from 1, as section_ does; sectionMenuItemAction finds the chosen item by
        // this tag. The callback is set after the increment so that it copies this section's
        // number.
        item->setTag(++number);
        item->setCallback([this, number](Ref*) { sectionMenuItemAction(number); });
        item->setColor(number == section_ ? kChosen : kOther);
        item->setPosition(x + item->getContentSize().width / 2, kBarHeight / 2);
        sectionMenu_->addChild(item);
        x += kSectionGap + item->getContentSize().width;
    }
    bar->setScrollSize({x, kBarHeight});
}

void TestGameAlert::createList() {
    list_ = TDScrollLayer::create(
        Size{getContentSize().width, fromTop(kListMargin) - TDResolutionManager::getSafeBottomEdge()});
    list_->setDirection(TDScrollLayer::kDirectionVertical);
    list_->ignoreAnchorForPosition(false);
    list_->setAnchorPoint({0, 1});
    list_->setPosition(0, fromTop(kListY));
    addChild(list_);
    entryMenu_ = TDScrollMenu::create();
    list_->addChild(entryMenu_);
    // Needs list_ and entryMenu_, so it comes last.
    updateSectionMenu();
}

// --- Browsing ---

void TestGameAlert::updateSectionMenu() {
    entryMenu_->removeAllChildren();
    // The number may come from the settings and fit no section. Then there are no entries, and
    // testSections() is not indexed.
    const bool isKnown = section_ >= 1 && section_ <= std::ssize(testSections());
    const std::vector<TestAlert> alerts =
        isKnown ? testSections()[section_ - 1].alerts : std::vector<TestAlert>();

    const Size view = list_->getBoundSize();
    // Five entries in two columns: 30 * (1 + 2.5) = 105, where three rows take 90. The height is
    // at least that of the view, because rows are placed from the top of the content downwards and
    // a short list would otherwise start too low.
    const float height = std::max(view.height, kRow * (1 + static_cast<float>(alerts.size()) / kColumns));
    list_->setScrollSize({view.width, height});
    // Brings the top of the content to the top of the view: a view of 300 and a content of 450
    // give -150, and 0 when everything fits.
    list_->setContentOffset({0, view.height - height}, false);
    height > view.height ? list_->enableTouch() : list_->disableTouch();

    int index = 0;
    for (const TestAlert& alert : alerts) {
        Node* const ground = Node::create();
        ground->setContentSize({view.width * kEntryWidth, kEntryHeight});
        // The tag is copied, since alerts lives only as long as this call.
        MenuItemSpriteExt* const item = MenuItemSpriteExt::create(
            ground, nullptr, [this, tag = alert.tag](Ref*) { showTestAlert(tag, false); });
        item->setName(alert.entry);
        LabelExt* const title = textOf(alert.title, kTextSize);
        title->setAnchorPoint({0.5f, 0.5f});
        title->setPosition(ground->getContentSize().corner() / 2);
        title->setPerfectWidth(ground->getContentSize().width);
        item->addChild(title);
        // Columns are centred at 0.25 and 0.75 of the width. Index 3 comes to column 1 and row 1,
        // 15 + 30 = 45 below the top of the content.
        item->setPosition(view.width * (0.25f + 0.5f * (index % kColumns)),
                          height - kRow / 2 - kRow * (index / kColumns));
        entryMenu_->addChild(item);
        ++index;
    }
}

void TestGameAlert::sectionMenuItemAction(int section) {
    // Without this a tap on the current section would rebuild the list and lose its scroll
    // position.
    if (section == section_) return;
    section_ = section;
    Settings::shared().set(kSectionKey, section);
    Settings::shared().flush();
    for (Node* const item : sectionMenu_->getChildren())
        item->setColor(item->getTag() == section ? kChosen : kOther);
    updateSectionMenu();
}

void TestGameAlert::definitionSelectedAction() {
    // The toggle's items were made in the order of definitions(), so the index fits. Only the
    // chosen definition remains supported, which forces the fit to it.
    useDefinitions({definitions()[definitionItem_->getShownIndex()]});
}

bool TestGameAlert::showTestAlert(int tag, bool isPass) {
    // Fails at an unknown tag, at an entry the gallery doesn't have, or when the window isn't
    // created. The members are left alone in each case, so a pass can simply try its next tag.
    const TestAlert* const test = findTestAlert(tag);
    const GalleryEntry* const entry = test ? Gallery::find(test->entry) : nullptr;
    AlertBoard* const alert = entry ? Gallery::createAlert(*entry) : nullptr;
    if (!alert) {
        log("Cannot be made: " + (test ? test->entry : std::to_string(tag)));
        return false;
    }
    // Set before the window is shown, as the callbacks compare with it. A window that was still
    // open loses its place here, and its later dismissal is ignored.
    testAlert_ = alert;
    testTag_ = tag;
    // Only in a pass is the window pictured and then dismissed; alone it gets no such callback.
    if (isPass) alert->didShowCallback = [this](AlertBoard* shown) { onAlertDidShow(shown); };
    alert->didDismissCallback = [this, isPass](AlertBoard* gone) { onAlertDidDismiss(gone, isPass); };
    alert->showInNode(this, true);
    return true;
}

Vector<Reward*> TestGameAlert::getTestRewards(int count) {
    constexpr RewardType kTypes[] = {kRewardCoin, kRewardEnergy, kRewardDiamond};
    constexpr int kMost = std::size(kTypes);
    Random& random = Random::shared();
    Vector<Reward*> rewards;
    // Zero and negative counts draw a number. Larger ones are cut to the three types, which keeps
    // kTypes[i] in range: 2 gives the first two types, 7 gives all three.
    const int wanted = count < 1 ? random.between(1, kMost) : std::min(count, kMost);
    for (int i = 0; i < wanted; ++i) rewards.append(Reward::create(kTypes[i], random.between(10, 1000)));
    return rewards;
}

// --- A pass ---

void TestGameAlert::testAllAlertAction(bool allDefinitions, bool allLanguages) {
    // The pictures of an earlier pass go first, so they don't mix with the new ones.
    Files::shared().removeFolder(Files::shared().writablePath() + kPictureFolder);
    // The lists are copies: choosing another section during the pass changes what is listed, not
    // what is tested.
    definitionsToTest_ =
        allDefinitions ? definitions() : std::vector{TDResolutionManager::sharedInstance()->getDefinition()};
    languagesToTest_ = allLanguages ? languages() : std::vector{TDLanguageManager::currentGameLanguage()};
    // With an unknown section this stays empty; the pass then runs through definitions and
    // languages without a picture and ends with its message.
    alertsToTest_.clear();
    if (section_ >= 1 && section_ <= std::ssize(testSections()))
        for (const TestAlert& alert : testSections()[section_ - 1].alerts) alertsToTest_.push_back(alert.tag);
    // The other two counters are set back by the loop above them, each time it begins anew.
    nextDefinition_ = 0;
    startTestNextDefinition();
}

void TestGameAlert::startTestNextDefinition() {
    if (nextDefinition_ == definitionsToTest_.size()) return showMessageBox("测试完毕", "弹出框界面测试完毕");
    // Counted on before the work, because the calls below can come back here before they return.
    // Two definitions, three languages and four windows make up to 24 pictures.
    const TDDefinitionType definition = definitionsToTest_[nextDefinition_++];
    useDefinitions({definition});
    definitionItem_->setShownIndex(positionOf(definition, definitions()));
    nextLanguage_ = 0;
    startTestNextLanguage();
}

void TestGameAlert::startTestNextLanguage() {
    if (nextLanguage_ == languagesToTest_.size()) return startTestNextDefinition();
    const TDLanguageType language = languagesToTest_[nextLanguage_++];
    useLanguage(language);
    languageNode_->setSelectedIndex(positionOf(language, languages()), false);
    nextAlert_ = 0;
    startTestNextAlert();
}

// What can't be made is left out.
void TestGameAlert::startTestNextAlert() {
    // A window that is shown ends this call, and onAlertDidDismiss comes back for the next. The
    // counter has already moved on by then, so no window is opened twice.
    while (nextAlert_ < alertsToTest_.size())
        if (showTestAlert(alertsToTest_[nextAlert_++], true)) return;
    startTestNextLanguage();
}

void TestGameAlert::onAlertDidShow(AlertBoard*) {
    capture_ = RenderTexture::create(getContentSize());
    // Without a texture both sides of the check in saveAlertDone are null, so the window is
    // dismissed and the pass goes on without this picture.
    if (!capture_) return saveAlertDone(nullptr);
    capture_->begin(Color4F(0, 0, 0, 0));
    // The window is shown in this layer, so drawing the layer draws the window with what lies
    // behind it.
    visit(Director::shared().renderer(), {}, 0);
    capture_->end();
    const std::string file = pictureFile(), path = Files::shared().writablePath() + file;
    // Everything before the last slash is the folder: "a/b/c.jpg" gives "a/b".
    Files::shared().createFolder(path.substr(0, path.rfind('/')));
    // The pointer in the callback keeps the layer alive until the picture is saved, even if the
    // screen has been left.
    capture_->save(file, [self = Ptr<TestGameAlert>(this)](const RenderTexture* capture, const std::string&) {
        self->saveAlertDone(capture);
    });
}

std::string TestGameAlert::pictureFile() const {
    // Reads the current language, definition and testTag_, so it has to be called while the window
    // is still the current one. Within a language and definition only the title tells pictures
    // apart.
    const TDLanguageType language = TDLanguageManager::currentGameLanguage();
    const TestAlert* const test = findTestAlert(testTag_);
    return kPictureFolder + nameOf(TDResolutionManager::sharedInstance()->getDefinition()) + "/" +
           TDLanguageManager::getLanguageName(language) + "/" + (test ? test->title : "Unknow") + "-" +
           TDLanguageManager::getLanguageCode(language) + ".jpg";
}

void TestGameAlert::saveAlertDone(const RenderTexture* capture) {
    // A late answer for a window that closed by itself: capture_ is null or belongs to the next
    // window, which must not be dismissed for it.
    if (capture != capture_) return;
    capture_ = nullptr;
    if (testAlert_) testAlert_->dismiss(true);
}

// Some close by themselves, perhaps before their picture is saved.
void TestGameAlert::onAlertDidDismiss(AlertBoard* alert, bool isPass) {
    if (alert != testAlert_) return;
    testAlert_ = nullptr;
    // Makes a save that is still running count as late in saveAlertDone. Both members are cleared
    // before the next window sets its own.
    capture_ = nullptr;
    if (isPass) startTestNextAlert();
}
