#include "ui/DropdownNode.h"

#include <algorithm>

#include "common/Design.h"
#include "engine/input/EventDispatcher.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"
#include "framework/view/TDScrollMenu.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kFontSize = 20;  // points
constexpr float kMargin = design(10);
constexpr Color4 kWhite{255, 255, 255, 255}, kBlack{0, 0, 0, 255}, kGrey{128, 128, 128, 255};

DropdownNode* openNode = nullptr;  // whose list is seen

LabelExt* addTitle(Node* box, const std::string& text, Color4 color) {
    LabelExt* const title = LabelExt::createWithSystemFont(text, "Arial", kFontSize);
    title->setAnchorPoint({0, 0.5f});
    title->setPosition(kMargin, box->getContentSize().height / 2);
    title->setTextColor(color);
    title->setPerfectWidth(box->getContentSize().width - 2 * kMargin);
    box->addChild(title);
    return title;
}

// Scrolled out of sight.
bool isClippedAway(const Node* node, const Touch* touch) {
    for (const Node* above = node->getParent(); above; above = above->getParent()) {
        const auto* const clip = dynamic_cast<const TDClipLayer*>(above);
        if (clip && clip->getClipTopBounds() && !above->isHit(touch)) return true;
    }
    return false;
}

}  // namespace

DropdownNode* DropdownNode::create(Size row, Size list) {
    return createWith<DropdownNode>([&](DropdownNode& node) { return node.init(row, list); });
}

DropdownNode::~DropdownNode() {
    if (openNode == this) openNode = nullptr;
}

bool DropdownNode::init(Size row, Size list) {
    if (!MenuItem::init()) return false;
    listSize_ = list;
    setContentSize(row);
    addChild(ColorLayer::create(kWhite, row));
    title_ = addTitle(this, "", kBlack);
    return true;
}

// --- Options ---

void DropdownNode::setOptions(const Vector<DropdownOption*>& options) {
    options_.clear();
    addOptions(options);
}

void DropdownNode::addOptions(const Vector<DropdownOption*>& options) {
    options_.append(options);
    setSelectedIndex(0, true);
}

void DropdownNode::setSelectedIndex(int index, bool notify) {
    DropdownOption* const option = index < 0 ? nullptr : options_.at(index);
    if (!option) return;
    const Ptr<DropdownNode> held = this;
    selected_ = index;
    title_->setString(option->getTitle());
    hideList();
    if (notify && selectionCallback) selectionCallback(index, option);
}

void DropdownNode::clearSelection() {
    selected_ = -1;
    title_->setString("");
    hideList();
}

// --- List ---

void DropdownNode::showList() {
    if (openNode) openNode->hideList();
    openNode = this;
    const Size row = getContentSize();
    const Size content{row.width, row.height * options_.size()};
    const Size view{listSize_.width, std::min(listSize_.height, content.height)};
    list_ = TDScrollLayer::create(view, content);
    list_->setDirection(TDScrollLayer::kDirectionVertical);
    list_->ignoreAnchorForPosition(false);
    list_->setAnchorPoint({0, 1});
    list_->setPosition(0, -kMargin);
    addChild(list_);

    TDScrollMenu* const menu = TDScrollMenu::create();
    for (int i = 0; i < options_.size(); ++i) {
        MenuItem* const item = createRow(i);
        item->setPosition(content.width / 2, content.height - row.height * (i + 0.5f));
        menu->addChild(item);
    }
    list_->addChild(menu);
    const float top = view.height - content.height + selected_ * row.height;
    list_->setContentOffset({0, std::min(top, 0.0f)}, false);
}

MenuItem* DropdownNode::createRow(int index) {
    SpriteItem* const item = SpriteItem::create(ColorLayer::create(kWhite, getContentSize()), nullptr,
                                                [this, index](Ref*) { setSelectedIndex(index, true); });
    addTitle(item, options_[index]->getTitle(), index == selected_ ? kBlack : kGrey);
    return item;
}

void DropdownNode::hideList() {
    if (openNode == this) openNode = nullptr;
    if (const Ptr<Node> list = std::exchange(list_, nullptr)) list->removeFromParent();
}

// --- Touches ---

void DropdownNode::onEnter() {
    MenuItem::onEnter();
    listener_ = make<TouchListener>();
    listener_->swallows = true;
    listener_->onBegan = [this](Touch* touch, Event*) { return onTouchBegan(touch); };
    listener_->onEnded = [this](Touch* touch, Event*) { onTouchEnded(touch); };
    Director::shared().events().add(listener_, this);
}

void DropdownNode::onExit() {
    hideList();
    Director::shared().events().remove(std::exchange(listener_, nullptr));
    MenuItem::onExit();
}

bool DropdownNode::onTouchBegan(const Touch* touch) {
    if (!letsTouch(*this) || !isVisibleWithAncestors()) return false;
    if (isClippedAway(this, touch)) {
        hideList();
        return false;
    }
    return list_ ? !list_->isHit(touch) : this->isHit(touch);
}

void DropdownNode::onTouchEnded(const Touch* touch) {
    if (list_) hideList();
    else if (this->isHit(touch)) showList();
}
