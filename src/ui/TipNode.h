#pragma once

#include <string>

#include "config/Reward.h"
#include "ui/Look.h"
#include "ui/RewardNode.h"

// The side of a bubble that has the arrow: one with the arrow at the bottom stands above its point.
enum DirectionType : int {
    kDirectionTop = 1,
    kDirectionLeft = 2,
    kDirectionBottom = 3,
    kDirectionRight = 4,
};

// Lengths are design units.
struct _TipOptions {
    DirectionType direction = kDirectionBottom;
    engine::Size size{};                    // without the arrow
    std::string info{};                     // the text, or the title above rewards
    int fontSize = 0;                       // 0: no text
    int minWidth = 0;                       // of rewards
    int sideEdge = 42, topBottomEdge = 32;  // how far the arrow reaches out
    std::string background = "Common/tipBg.png";
    engine::Rect centre{};                      // that stretches; empty: the very middle
    std::string arrow = "Common/tipArrow.png";  // "": none
};

// A bubble that explains something. Its position is the tip of its arrow; near an edge of the screen the
// bubble moves aside and the arrow stays.
class TipNode : public engine::Node {
public:
    static TipNode* create(const _TipOptions& options);
    static TipNode* create(engine::Size size, DirectionType direction);
    static TipNode* createWithInfo(const std::string& info, engine::Size size, DirectionType direction);
    static TipNode* createWithRewards(const engine::Vector<Reward*>& rewards, const _TipOptions& options);
    static TipNode* createWithRewards(const engine::Vector<Reward*>& rewards, const std::string& title,
                                      DirectionType direction, int minWidth);

    DirectionType getDirection() const { return options_.direction; }
    float getWidth() const { return design(options_.size.width); }
    float getHeight() const { return design(options_.size.height); }
    float getEdgeSize() const;
    float getFitScale() const { return fitScale_; }
    void setFitScale(float scale) { fitScale_ = scale; }  // when shown

    void scaleRewardIcons(float factor);
    void scaleRewardIcon(RewardType type, ItemID itemID, float factor);
    void enlargeSmallIcons();

    virtual void showAction(engine::Vec2 position);
    virtual void hiddenAction();  // and leaves

    using engine::Node::setPosition;
    void setPosition(engine::Vec2 position) override;

protected:
    TipNode() = default;
    explicit TipNode(const _TipOptions& options) : options_(options) {}
    bool initNode();  // builds the bubble
    bool initNode(const engine::Vector<Reward*>& rewards);

    _TipOptions options_;
    engine::Ptr<Scale9SpriteExt> background_;
    engine::Ptr<LocalizedLabel> label_;

private:
    bool isUpright() const;  // the arrow points up or down
    void createArrow();
    void createInfo();
    void keepOnScreen();

    float fitScale_ = 1;
    engine::Ptr<SpriteExt> arrow_;
    engine::Vector<RewardNode*> rewardNodes_;
};
