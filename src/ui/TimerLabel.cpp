/*
 * Turns a number of seconds into one row of labels and swaps the row when the form changes.
 * Counting goes from tick through showTime to updateTimerLabel, which picks the form, and the form
 * functions hand a new row to show. An owner can also call updateTimerLabel directly and leave
 * countDown alone. form_ and row_ belong together: hide resets both, and at most one row is
 * attached.
 */
#include "ui/TimerLabel.h"

#include "common/CommonUtil.h"
#include "common/Constants.h"
#include "engine/text/TextNode.h"
#include "framework/AppConstants.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kGap = design(10);
constexpr float kLook = 0.1f;    // so often, lest clocks side by side differ by a second
constexpr ByLanguage kNamesY{0,  // points
                             {{kLanguageSimplifiedChinese, -0.5f},
                              {kLanguageTraditionalChinese, -0.5f},
                              {kLanguageKorean, -0.5f},
                              {kLanguageJapanese, -0.5f},
                              {kLanguageHindi, -2}}};

std::string dateText(const char* key) { return text(key, kTDDateTextFile); }

}  // namespace

// --- Counting ---

void TimerLabel::countDown(std::function<int()> secondsLeft, std::function<void()> timeUp) {
    secondsLeft_ = std::move(secondsLeft);
    timeUp_ = std::move(timeUp);
    // Asks at once, so secondsLeft must be callable. If it returns 0 already, the end is shown
    // here and timeUp follows with the first tick that reads 0.
    showTime(secondsLeft_());
    schedule(&TimerLabel::tick, kLook);
}

void TimerLabel::showTime(int seconds) {
    seconds < 0 ? showNoNetwork() : updateTimerLabel(seconds);
    shownSeconds_ = seconds;
}

void TimerLabel::tick(float) {
    const int seconds = secondsLeft_();
    if (seconds != shownSeconds_) showTime(seconds);
    if (seconds != 0) return;
    // Counting is taken down before the call, so timeUp may start a new countDown without having
    // it cleared afterwards. A negative time doesn't end the counting: the label shows dashes and
    // asks again.
    unschedule(&TimerLabel::tick);
    secondsLeft_ = nullptr;
    if (const auto call = std::exchange(timeUp_, nullptr)) call();
}

void TimerLabel::onEnter() {
    Node::onEnter();
    if (secondsLeft_) schedule(&TimerLabel::tick, kLook);  // a clean-up may have ended it
}

// --- Forms ---

void TimerLabel::updateTimerLabel(int seconds) {
    if (seconds <= 0) return showFinished();
    if (seconds <= kSecondsPerDay) return showFromatNode_3(seconds);
    // Hours appear only within a week and when at least one is left over: 3 days 5 hours shows
    // both, 3 days 20 minutes just the days, and 9 days 5 hours just 9 days. Exactly one day is
    // still a clock.
    const bool showsHours = seconds <= kSecondsPerWeek && seconds % kSecondsPerDay >= kSecondsPerHour;
    showsHours ? showFromatNode_2(seconds) : showFromatNode_1(seconds);
}

void TimerLabel::showFromatNode_1(int seconds) {
    // Clamped, as this can be called directly with a negative time.
    const int days = std::max(seconds / kSecondsPerDay, 0);
    showUnits(kDays, {{days, dateText(days > 1 ? "Days" : "Day")}}, kGap, kNamesY, options_.daysY);
}

void TimerLabel::showFromatNode_2(int seconds) {
    const int days = seconds / kSecondsPerDay, hours = seconds % kSecondsPerDay / kSecondsPerHour;
    showUnits(kDaysAndHours, {{days, dateText("Days.Short")}, {hours, dateText("Hours.Short")}}, kGap,
              kNamesY, options_.daysAndHoursY);
}

void TimerLabel::showFromatNode_3(int seconds) {
    if (form_ != kClock) show(kClock, GridNode::create(0, createTimeLabel_3("00:00:00")), options_.clockY);
    // The reference cast throws std::bad_cast if the row's first child isn't a TextNode, so an
    // override of createTimeLabel_3 must return one. The text changes in place, and the row is
    // then laid out again.
    dynamic_cast<TextNode&>(*row_->getChildren().first())
        .setString(CommonUtil::secondsFormatting(seconds, true));
    row_->updateGridNode();
}

void TimerLabel::showFinished() {
    if (form_ != kFinished) show(kFinished, GridNode::create(0, createFinishedLabel()), options_.clockY);
}

void TimerLabel::showNoNetwork() {
    if (form_ != kNoNetwork) show(kNoNetwork, GridNode::create(0, createNoNetworkLabel()), options_.clockY);
}

void TimerLabel::showUnits(Form form, const std::vector<Unit>& units, float gap, float namesY, float y) {
    std::string shown;
    for (const Unit& unit : units) shown += std::to_string(unit.value) + unit.name;
    // The joined text stays the same for a whole day or hour, which spares rebuilding the labels
    // each second. The form is compared too, because hide leaves shown_ as it was.
    if (form == form_ && shown == shown_) return;
    shown_ = shown;

    Vector<Node*> labels;
    std::vector<float> offsets;
    for (const Unit& unit : units) {
        labels.append(createTimeLabel_1(std::to_string(unit.value)));
        labels.append(createTimeLabel_2(unit.name));
        offsets.insert(offsets.end(), {0, namesY});
    }
    show(form, GridNode::createWithNodes(gap, labels, offsets), y);
}

void TimerLabel::show(Form form, GridNode* row, float y) {
    // Comes first, since hide sets form_ to kNothing and would undo the new value.
    hide(form_);
    form_ = form;
    row_ = row;
    row_->setAnchorPoint(anchor::middle);
    row_->setPosition(row_->getContentSize().corner() / 2 + Vec2{0, y});
    row_->setPerfectWidth(options_.width);
    addChild(row_);
    setContentSize(row_->getContentSize());
}

void TimerLabel::hide(Form form) {
    if (form != form_ || !row_) return;
    form_ = kNothing;
    row_->removeFromParent();
    row_ = nullptr;
}

void TimerLabel::setPerfectWidth(float width) {
    options_.width = width;
    if (row_) row_->setPerfectWidth(width);
}

// --- Labels ---

LabelExt* TimerLabel::styled(LabelExt* label) const {
    label->setLabelColor(options_.color);
    if (options_.outlineWidth > 0) label->setLabelOutline(options_.outline, options_.outlineWidth);
    return label;
}

LabelExt* TimerLabel::createTimeLabel_1(const std::string& text) {
    return styled(LabelExt::createWithTTF(text, kDefaultFontName, design(options_.fontSize)));
}

LabelExt* TimerLabel::createTimeLabel_2(const std::string& text) {
    return styled(LocalizedLabel::create(text, options_.fontSize, 0));
}

Node* TimerLabel::createTimeLabel_3(const std::string& text) { return createTimeLabel_1(text); }
Node* TimerLabel::createFinishedLabel() { return createTimeLabel_2(text("Common.Ended")); }
Node* TimerLabel::createNoNetworkLabel() { return createTimeLabel_1("--:--"); }
