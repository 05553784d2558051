#pragma once

#include "engine/platform/TextInput.h"
#include "engine/scene/Node.h"
#include "engine/text/TextNode.h"

namespace engine {

class EditBox;
class Label;
class TouchListener;

// Hears of an edit: one begin, and one return however it ends.
class EditBoxDelegate {
public:
    virtual ~EditBoxDelegate() = default;
    virtual void editBoxEditingDidBegin(EditBox* box) {}
    virtual void editBoxReturn(EditBox* box) = 0;
};

// One line of text, aligned to the left, that the player can type into after a tap. The return key, Escape, a
// touch elsewhere, lost focus and the removal of the box end the edit.
class EditBox : public Node, public TextNode, private TextInput::Receiver {
public:
    enum class InputMode { Any, Numeric };

    // The background, any node, is stretched to the size.
    static EditBox* create(const Size& size, Node* background = nullptr) {
        return engine::create<EditBox>(size, background);
    }
    EditBox();
    ~EditBox() override;
    bool init(const Size& size, Node* background);

    void setDelegate(EditBoxDelegate* delegate) { delegate_ = delegate; }  // not kept alive

    void setString(const std::string& text) override;
    const std::string& getString() const override { return text_; }
    void setFont(const std::string& family, float size);
    void setFontColor(Color4 color);
    void setPlaceholder(const std::string& text);
    void setPlaceholderFont(const std::string& family, float size);
    void setPlaceholderColor(Color4 color);
    void setMaxLength(int letters) { maxLength_ = letters; }  // 0: no limit
    void setInputMode(InputMode mode) { mode_ = mode; }

    void openKeyboard();  // as a tap does; the box must be in the running scene
    bool isEditing() const { return editing_; }

    void setContentSize(const Size& size) override;
    void onExit() override;

private:
    void insertText(std::string_view text) override;
    void deleteBackward() override;
    void setUnfinishedText(std::string_view text) override;
    void finishText() override;

    void listenForTaps();
    void watchTouches();
    bool accepts(char32_t letter) const;
    float getMargin() const;
    void showText();
    void blink(float seconds);

    EditBoxDelegate* delegate_ = nullptr;
    std::string text_;
    std::string unfinished_;  // what an input method is still composing
    int maxLength_ = 0;
    InputMode mode_ = InputMode::Any;
    bool editing_ = false;

    Ptr<Node> background_;
    Ptr<Label> label_, placeholder_, caret_;
    Ptr<Node> watcher_;  // hears every touch of the screen first while the box is edited
    Ptr<TouchListener> watcherListener_;
};

}  // namespace engine
