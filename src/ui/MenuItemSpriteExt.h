/*
 * Declares a button built on the engine's SpriteItem, with one picture and one optional title for
 * each of the normal, selected and disabled states. Factories taking ready nodes stand beside ones
 * taking frame names, and two init functions mirror the fullest forms. The movement numbers are
 * plain stored settings, while repeating movements, scale at rest and titles go through functions
 * that can act on the node. All kinds of badge share one member. The overrides at the end hook the
 * button into the base class's press, enable and enter events.
 */
#pragma once

#include <string>

#include "engine/menu/MenuItem.h"
#include "ui/ReminderNode.h"

// The button of all screens: shrinks under the finger and springs back, can breathe or wiggle to be noticed,
// and carries titles for its states and a badge. Widths and sizes are points.
class MenuItemSpriteExt : public engine::SpriteItem {
public:
    // The only form that can leave out the callback. If Callback is a class such as std::function,
    // a call with two nodes and a bare nullptr also lands here, because nullptr converts more
    // directly to a node pointer; it then means no disabled picture.
    static MenuItemSpriteExt* create(engine::Node* normal, engine::Node* selected, engine::Node* disabled,
                                     const Callback& callback = nullptr);
    static MenuItemSpriteExt* create(engine::Node* normal, engine::Node* selected, const Callback& callback);
    static MenuItemSpriteExt* create(const std::string& normalFrame, const std::string& selectedFrame,
                                     const Callback& callback);
    static MenuItemSpriteExt* create(const std::string& normalFrame, const std::string& selectedFrame,
                                     const std::string& disabledFrame, const Callback& callback);
    // One picture in a touch box of at least this size.
    static MenuItemSpriteExt* create(const std::string& frame, const Callback& callback,
                                     const engine::Size& minimum);
    // The size comes after the callback in this form and the one above; in the other factories the
    // callback is last.
    static MenuItemSpriteExt* create(engine::Node* picture, const Callback& callback,
                                     const engine::Size& minimum);

    static MenuItemSpriteExt* createWithTitle(engine::Node* normal, engine::Node* normalTitle,
                                              const Callback& callback);
    static MenuItemSpriteExt* createWithTitle(engine::Node* normal, engine::Node* selected,
                                              engine::Node* normalTitle, engine::Node* selectedTitle,
                                              const Callback& callback);
    // All pictures come first, then all titles, both in the order normal, selected, disabled. The
    // six share one type, so the compiler does not notice a swapped pair.
    static MenuItemSpriteExt* createWithTitle(engine::Node* normal, engine::Node* selected,
                                              engine::Node* disabled, engine::Node* normalTitle,
                                              engine::Node* selectedTitle, engine::Node* disabledTitle,
                                              const Callback& callback);
    // The second name is a title here, whereas in create() with two names it is the selected
    // picture.
    static MenuItemSpriteExt* createWithTitle(const std::string& frame, const std::string& titleFrame,
                                              const Callback& callback);
    static MenuItemSpriteExt* createWithTitle(const std::string& normalFrame,
                                              const std::string& selectedFrame,
                                              const std::string& normalTitleFrame,
                                              const std::string& selectedTitleFrame,
                                              const Callback& callback);
    static MenuItemSpriteExt* createWithTitle(
        const std::string& normalFrame, const std::string& selectedFrame, const std::string& disabledFrame,
        const std::string& normalTitleFrame, const std::string& selectedTitleFrame,
        const std::string& disabledTitleFrame, const Callback& callback);
    // Frames that stretch to the width.
    static MenuItemSpriteExt* createWithScale9Sprite(const std::string& normalFrame,
                                                     const std::string& selectedFrame,
                                                     const std::string& disabledFrame, float width,
                                                     const Callback& callback);

    // Takes its arguments in the same order as the createWithTitle with six nodes.
    bool initWithTitle(engine::Node* normal, engine::Node* selected, engine::Node* disabled,
                       engine::Node* normalTitle, engine::Node* selectedTitle, engine::Node* disabledTitle,
                       const Callback& callback);
    // Only a width is passed, with no height beside it.
    bool initWithScale9Sprite(const std::string& normalFrame, const std::string& selectedFrame,
                              const std::string& disabledFrame, float width, const Callback& callback);

    // --- Titles, in the middle of the button ---
    void setNormalTitle(engine::Node* title) { replaceTitle(normalTitle_, title); }
    void setSelectedTitle(engine::Node* title) { replaceTitle(selectedTitle_, title); }
    void setDisabledTitle(engine::Node* title) { replaceTitle(disabledTitle_, title); }
    void setTitlePositionOffset(engine::Vec2 offset);

    // --- Movement ---
    float getSelectedScaleOffset() const { return selectedScaleOffset_; }
    // Stores the number and nothing more, so the call itself moves nothing; the same holds for the
    // three setters that follow.
    void setSelectedScaleOffset(float offset) { selectedScaleOffset_ = offset; }
    bool getZoomActionEnable() const { return zoomActionEnable_; }
    void setZoomActionEnable(bool enabled) { zoomActionEnable_ = enabled; }
    float getBounceActionOffset() const { return bounceActionOffset_; }
    void setBounceActionOffset(float offset) { bounceActionOffset_ = offset; }
    float getBounceActionTime() const { return bounceActionTime_; }
    void setBounceActionTime(float seconds) { bounceActionTime_ = seconds; }

    // The getter reports this switch, not whether a movement is running at the moment.
    void setRepeatBonuceAction(bool repeats);  // breathes for ever
    bool getRepeatBonuceAction() const { return repeatBounceAction_; }
    void setRepeatRemindAction(bool repeats);  // wiggles now and then
    bool getRepeatRemindAction() const { return repeatRemindAction_; }
    void runBounceAction();
    void runRemindAction();
    void showAction(float delay);  // pops in, and only then breathes
    void hiddenAction(float delay = 0);

    // Kept apart from the node's current scale, which movements change. The getter returns this
    // stored value, so it is still 1 if a screen has only called the node's own setScale.
    void setOriginalScale(float scale);  // the one at rest
    float getOriginalScale() const { return originalScale_; }
    void resetScale();

    // --- Badge ---
    void showReminder(int number);  // none for 0
    void showReminder();            // an exclamation mark
    void showDotReminder();
    void hiddenReminder();
    // Virtual, so a derived button can move its badge. The default asks for the content size at
    // each call and so follows a resized button.
    virtual engine::Vec2 getReminderPosition() { return getContentSize().corner(); }
    virtual float getReminderScale() { return 1; }

    void selected() override;
    void unselected() override;
    void setEnabled(bool enabled) override;
    void onEnter() override;

protected:
    void updateImagesVisibility() override;

private:
    // Takes the slot by reference, so one function serves all three titles.
    void replaceTitle(engine::Ptr<engine::Node>& place, engine::Node* title);
    void placeTitle(engine::Node* title);
    void updateTitlesVisibility();
    ReminderNode* reminder(ReminderNode::Style style);

    // This and the next fields hold what a new button has until a setter is called; both repeating
    // movements start switched off.
    float selectedScaleOffset_ = 0.08f;
    bool zoomActionEnable_ = true;
    float bounceActionOffset_ = 0.02f, bounceActionTime_ = 0.8f;
    bool repeatBounceAction_ = false, repeatRemindAction_ = false;
    float originalScale_ = 1;
    // A slot is empty until a title is given for its state, so code that uses one must allow for
    // that.
    engine::Ptr<engine::Node> normalTitle_, selectedTitle_, disabledTitle_;
    engine::Vec2 titlePositionOffset_;
    // One slot for number, exclamation mark and dot, empty at first.
    engine::Ptr<ReminderNode> reminder_;
};
