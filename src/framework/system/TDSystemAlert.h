/*
 * Models a native dialog and a one-line message as counted objects that hold text and, for the
 * dialog, its buttons. Two classes of static functions form the Android side: each shows such an
 * object, and the dialog's one also receives presses. A press arrives as two plain ints, and
 * getButton turns an index into a button or null.
 */
#pragma once

#include <functional>
#include <string>

#include "engine/base/Ref.h"
#include "engine/base/Vector.h"

namespace tandrel2d {

// The button's Callback type names the alert before the alert is defined, while the alert needs
// the complete button class for its own parameters.
class TDSystemAlert;

// The callback is handed both the alert and the button, so one function can serve several buttons.
class TDSystemAlertButton : public engine::Ref {
public:
    using Callback = std::function<void(TDSystemAlert*, TDSystemAlertButton*)>;

    static TDSystemAlertButton* create(const std::string& title, Callback callback);

    const std::string& getTitle() const { return title_; }
    void callback(TDSystemAlert* alert, TDSystemAlertButton* button) const;

private:
    std::string title_;
    Callback callback_;
};

// The platform's own dialog. Once shown it lives until a button is pressed.
class TDSystemAlert : public engine::Ref {
public:
    static TDSystemAlert* create(const std::string& title, const std::string& message);

    void addButton(const std::string& title, TDSystemAlertButton::Callback callback);
    void addButton(TDSystemAlertButton* button);
    void show();

    const std::string& getTitle() const { return title_; }
    const std::string& getMessage() const { return message_; }
    const engine::Vector<TDSystemAlertButton*>& getButtons() const { return buttons_; }
    TDSystemAlertButton* getButton(int index) const;  // null when there is none

private:
    std::string title_, message_;
    engine::Vector<TDSystemAlertButton*> buttons_;
};

class TDSystemAlertHelper_Android {
public:
    static void showAlert(TDSystemAlert* alert);
    static void buttonPressed(int alertId, int index);
};

// The platform's short message of one line.
class TDSystemMessage : public engine::Ref {
public:
    static TDSystemMessage* create(const std::string& message);
    TDSystemMessage() = default;

    const std::string& getMessage() const { return message_; }
    void show();

private:
    std::string message_;
};

class TDSystemMessageHelper_Android {
public:
    static void showMessage(TDSystemMessage* message);
};

}  // namespace tandrel2d
