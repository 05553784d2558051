/*
 * A box for one line of text that the player edits through the shared TextInput. A tap calls
 * openKeyboard, which opens the input and starts the caret and a watch for touches elsewhere;
 * finishText undoes this and tells the delegate. In between, insertText, deleteBackward and
 * setUnfinishedText change the text. Changes of text, size or editing state end in showText, which
 * cuts the text to the room there is and places the caret behind it.
 */
#include "engine/text/EditBox.h"

#include <unicode/utf8.h>

#include <limits>

#include "engine/base/Create.h"
#include "engine/base/Text.h"
#include "engine/input/EventDispatcher.h"
#include "engine/scene/Director.h"
#include "engine/text/Label.h"

namespace engine {
namespace {

constexpr const char* kFamily = "Arial";
constexpr const char* kCaret = "|";
constexpr float kBlinkSeconds = 0.5f;
constexpr std::size_t kMostShown = 200;  // letters; no box is wider

void setLeftCentre(Label& label, float left, const Size& size) {
    label.setAnchorPoint({0, 0.5f});
    label.setPosition(left, size.height / 2);
}

}  // namespace

EditBox::EditBox() = default;

// openKeyboard hands the input a pointer to this box, which must not stay there once the box is
// gone.
EditBox::~EditBox() { TextInput::shared().close(this); }

bool EditBox::init(const Size& size, Node* background) {
    if (!Node::init()) return false;
    setAnchorPoint({0.5f, 0.5f});
    background_ = background;
    if (background) addChild(background, -1);
    // A box 50 high gets letters of size 30.
    const float fontSize = size.height * 0.6f;
    label_ = Label::createWithSystemFont("", kFamily, fontSize);
    placeholder_ = Label::createWithSystemFont("", kFamily, fontSize);
    caret_ = Label::createWithSystemFont(kCaret, kFamily, fontSize);
    watcher_ = Node::create();
    for (Node* const child : {static_cast<Node*>(placeholder_), static_cast<Node*>(label_),
                              static_cast<Node*>(caret_), watcher_.get()}) {
        if (!child) return false;
        addChild(child);
    }
    placeholder_->setTextColor({255, 255, 255, 128});
    // The node is there to carry the listener of watchTouches; the box itself carries the one for
    // taps.
    watcher_->setGlobalZOrder(std::numeric_limits<float>::max());
    // Comes after the labels are made, because it places them and shows the text.
    setContentSize(size);
    listenForTaps();
    return true;
}

void EditBox::setContentSize(const Size& size) {
    Node::setContentSize(size);
    // Before `init` has made the labels there is nothing to place.
    if (!label_) return;
    for (Label* const label : {label_.get(), placeholder_.get(), caret_.get()})
        setLeftCentre(*label, getMargin(), size);
    if (background_) {
        background_->setAnchorPoint({});
        background_->setPosition(0, 0);
        background_->setContentSize(size);
    }
    showText();
}

// Keeps the text off the border of its background.
float EditBox::getMargin() const { return background_ ? getContentSize().height / 4 : 0; }

// --- Text ---

void EditBox::setString(const std::string& text) {
    const std::string wanted = text;  // may be the box's own
    text_.clear();
    // Goes the way of typed text, so the length limit and the input mode hold here too.
    insertText(wanted);
}

void EditBox::setFont(const std::string& family, float size) {
    label_->setSystemFontName(family);
    label_->setSystemFontSize(size);
    // The caret takes the size but keeps its family. Its width counts in showText, so the text is
    // fitted again.
    caret_->setSystemFontSize(size);
    showText();
}

void EditBox::setFontColor(Color4 color) {
    label_->setTextColor(color);
    caret_->setTextColor(color);
}

void EditBox::setPlaceholder(const std::string& text) { placeholder_->setString(text); }

void EditBox::setPlaceholderFont(const std::string& family, float size) {
    placeholder_->setSystemFontName(family);
    placeholder_->setSystemFontSize(size);
}

void EditBox::setPlaceholderColor(Color4 color) { placeholder_->setTextColor(color); }

bool EditBox::accepts(char32_t letter) const {
    // Control characters are refused in every mode, line breaks among them, so the text stays on
    // one line.
    if (letter < ' ' || letter == 0x7F) return false;
    // Outside of `Any`, digits pass, and a minus as the first letter. text_ grows while insertText
    // runs, so `-1-2` becomes `-12`.
    return mode_ == InputMode::Any || (letter >= '0' && letter <= '9') || (letter == '-' && text_.empty());
}

void EditBox::insertText(std::string_view text) {
    const std::optional<std::u32string> added = toCodePoints(text);
    // The limit counts code points, not bytes. A limit of 0 or less means none, and refused
    // letters do not count.
    std::size_t length = toCodePoints(text_).value_or(U"").size();
    for (const char32_t letter : added.value_or(U"")) {
        if (maxLength_ > 0 && length >= static_cast<std::size_t>(maxLength_)) break;
        if (!accepts(letter)) continue;
        text_ += toUtf8({&letter, 1}).value_or("");
        ++length;
    }
    // Finished text takes the place of what was still being composed.
    unfinished_.clear();
    showText();
}

void EditBox::deleteBackward() {
    // Up to the first byte of the last letter.
    while (!text_.empty() && U8_IS_TRAIL(text_.back())) text_.pop_back();
    // The loop has removed the trailing bytes, and this removes the lead byte: `é` has two bytes,
    // one for each step. A plain letter has no trailing bytes and goes here alone.
    if (!text_.empty()) text_.pop_back();
    showText();
}

void EditBox::setUnfinishedText(std::string_view text) {
    unfinished_ = text;
    showText();
}

// A text that is too long shows its end while the player types, its beginning otherwise.
void EditBox::showText() {
    std::u32string shown = toCodePoints(text_ + unfinished_).value_or(U"");
    // Bounds the work of the loop below, which measures the label again after each letter. Of 250
    // letters, an edit keeps those from 50 on, otherwise the first 200 stay.
    if (shown.size() > kMostShown) shown = shown.substr(editing_ ? shown.size() - kMostShown : 0, kMostShown);
    // A box 200 wide and 40 high with a background has a margin of 10 on each side, which leaves
    // 180, less the caret during an edit.
    const float room =
        getContentSize().width - 2 * getMargin() - (editing_ ? caret_->getContentSize().width : 0);
    label_->setString(toUtf8(shown).value_or(""));
    // Drops letters from the front during an edit, else from the back. The test for empty ends the
    // loop even when the room is negative.
    while (!shown.empty() && label_->getContentSize().width > room) {
        shown.erase(editing_ ? 0 : shown.size() - 1, 1);
        label_->setString(toUtf8(shown).value_or(""));
    }
    placeholder_->setVisible(text_.empty() && unfinished_.empty());
    caret_->setVisible(editing_);
    caret_->setPositionX(getMargin() + label_->getContentSize().width);
}

void EditBox::blink(float) { caret_->setVisible(!caret_->isVisible()); }

// --- Editing ---

void EditBox::openKeyboard() {
    if (editing_ || !isRunning()) return;
    // Keeps the box alive to the end of the method, even if the delegate lets go of it.
    const Ptr<EditBox> held = this;
    TextInput::shared().open(this, getNodeToWorldTransform().apply(Rect({}, getContentSize())));
    editing_ = true;
    showText();
    schedule(&EditBox::blink, kBlinkSeconds);
    watchTouches();
    // Called last, when the state of the edit is complete, so the delegate may change or end it.
    if (delegate_) delegate_->editBoxEditingDidBegin(this);
}

void EditBox::finishText() {
    // onExit calls this whether or not an edit is running, and the delegate must hear of each end
    // once.
    if (!editing_) return;
    const Ptr<EditBox> held = this;
    // Cleared before the rest, so that a nested call returns at once and showText shows the
    // beginning of the text again.
    editing_ = false;
    unfinished_.clear();
    unschedule(&EditBox::blink);
    Director::shared().events().remove(watcherListener_);
    watcherListener_ = nullptr;
    showText();
    if (delegate_) delegate_->editBoxReturn(this);
}

void EditBox::onExit() {
    // A box that leaves the scene ends its edit first, so neither the input nor the watching
    // listener stays behind.
    TextInput::shared().close(this);
    finishText();
    Node::onExit();
}

void EditBox::listenForTaps() {
    const auto listener = make<TouchListener>();
    listener->swallows = true;
    // A tap must begin and end on the box. Whether touches are let through is asked both times, as
    // it may change in between.
    listener->onBegan = [this](Touch* touch, Event*) {
        return letsTouch(*this) && isVisibleWithAncestors() && isHit(touch);
    };
    listener->onEnded = [this](Touch* touch, Event*) {
        if (letsTouch(*this) && isHit(touch)) openKeyboard();
    };
    Director::shared().events().add(listener, this);
}

// A touch elsewhere ends the edit and goes on to what it hits.
void EditBox::watchTouches() {
    watcherListener_ = make<TouchListener>();
    watcherListener_->onBegan = [this](Touch* touch, Event*) {
        // A touch on the box itself leaves the edit open.
        if (!isHit(touch) && editing_) TextInput::shared().finish();
        return false;
    };
    Director::shared().events().add(watcherListener_, watcher_);
}

}  // namespace engine
