#pragma once

class MergeItemData;

// What the player waits for on an item, one thing at most. Its node shows it and tells when it is over.
class MergeItemTimer {
public:
    enum class Kind { None, Bubble, Clock, Cooking };

    bool is(Kind kind) const { return kind_ == kind; }
    bool runs() const { return kind_ != Kind::None && !isHeld_; }
    bool isHeld() const { return isHeld_; }
    bool isOver(MergeItemData& item) const;

    void start(MergeItemData& item);  // with what the item needs now
    void hold() { isHeld_ = true; }   // until it goes on or starts anew
    void goOn() { isHeld_ = false; }

private:
    Kind kind_ = Kind::None;
    bool isHeld_ = false;
};
