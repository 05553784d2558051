#pragma once

#include <string>
#include <string_view>

#include "engine/base/Geometry.h"

namespace engine {

// Where typed text goes: to the one receiver that is open, and then no key reaches the keyboard listeners.
// Edit boxes open and close it; the window, the scripted player and tests type into it.
class TextInput {
public:
    class Receiver {
    public:
        virtual void insertText(std::string_view text) = 0;
        virtual void deleteBackward() = 0;
        virtual void setUnfinishedText(std::string_view text) {}  // what an input method is still composing
        virtual void finishText() = 0;  // return, Escape or lost focus: the receiver is closed already

    protected:
        ~Receiver() = default;
    };

    static TextInput& shared();

    // Opening finishes whoever was open before. `area` (world points) tells input methods where to show
    // themselves.
    void open(Receiver* receiver, const Rect& area);
    void close(const Receiver* receiver);  // quietly; nothing happens when another one is open
    bool isOpen() const { return receiver_; }

    void keyPressed() { kept_.clear(); }  // what comes from now on is typed anew
    void insert(std::string_view text);
    void deleteBackward();
    void setUnfinished(std::string_view text);
    void finish();  // keeps what is still unfinished

private:
    Receiver* receiver_ = nullptr;
    std::string unfinished_;
    std::string kept_;  // the input method may still send it, too
};

}  // namespace engine
