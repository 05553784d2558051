#include "merge/game/GuideInfoNode.h"

#include "common/Constants.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kSize{1620, 720}, kBubble{1100, 385}, kText{1000, 350};
constexpr float kBubbleX = 493, kFrameGap = 15;
constexpr float kTypingTime = 0.7f;
constexpr ByLanguage kFontSize{75,
                               {{kLanguageSimplifiedChinese, 70},
                                {kLanguageTraditionalChinese, 70},
                                {kLanguageRussian, 72},
                                {kLanguageGerman, 72},
                                {kLanguageFrench, 72},
                                {kLanguageJapanese, 68},
                                {kLanguageKorean, 72},
                                {kLanguageVietnamese, 72},
                                {kLanguageThai, 88}}};
constexpr ByLanguage kLineKerning{-10,
                                  {{kLanguageSimplifiedChinese, -15},
                                   {kLanguageTraditionalChinese, -15},
                                   {kLanguageJapanese, -20},
                                   {kLanguageKorean, -15},
                                   {kLanguageVietnamese, -15},
                                   {kLanguageThai, -15},
                                   {kLanguageIndonesian, -15}}};

}  // namespace

bool GuideInfoNode::init() {
    if (!Node::init()) return false;
    setContentSize(design(kSize));

    Node* const bubble = put(this, stretched("GuideNode/bubble.png", kBubble), anchor::left, {kBubbleX, 0});
    bubble->setAnchorPoint(anchor::left);
    SpriteExt* const portrait =
        put(this, frame("GuideNode/frame.png"), anchor::left, {kBubbleX - kFrameGap, 0});
    portrait->setAnchorPoint(anchor::right);
    put(portrait, picture("GuideNode/MainRole.webp"), anchor::middle, {-12, 75});

    content_ = LabelAnimated::createWithLocalizationTTF("", design(kFontSize), 0, TextHAlignment::Center,
                                                        TextVAlignment::Top);
    content_->setLetterKerning(ByLanguage(-1, {{kLanguageHindi, 0}}));
    content_->setLineKerning(design(kLineKerning));
    put(bubble, content_.get(), anchor::middle, {0, 10});
    return true;
}

void GuideInfoNode::updateContent(const std::string& text, bool typing) {
    stopUpdatingContent();
    content_->setHightLightString(text, kInfoLabelColor3B, kHighlightLabelColor3B);
    content_->setPerfectDimension(design(kText));
    if (typing) type();
}

void GuideInfoNode::updateContent(const std::string& text, const std::string& highlight, bool typing) {
    const std::size_t at = highlight.empty() ? std::string::npos : text.find(highlight);
    if (at == std::string::npos) return updateContent(text, typing);
    updateContent(text.substr(0, at) + '#' + highlight + '#' + text.substr(at + highlight.size()), typing);
}

void GuideInfoNode::type() {
    if (content_->getChildrenCount() < 2) return;  // it stands there at once
    isUpdating_ = true;
    content_->animateInTypeWriter(kTypingTime, false, [this] { isUpdating_ = false; });
}

void GuideInfoNode::stopUpdatingContent() {
    if (!std::exchange(isUpdating_, false)) return;
    content_->stopActionsOnAllSprites();
    content_->setAllCharsScale(1);
}
