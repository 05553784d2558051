#include "liveops/seasonpass/SeasonPassUI.h"

#include <algorithm>

#include "data/Current.h"
#include "ui/TimerPanel.h"

using namespace engine;
using namespace tandrel2d;

namespace season {

namespace {

constexpr int kColumns = 3, kColumnsOfLowGroup = 6;
constexpr float kLowGroup = 181;
constexpr Size kLargestReward{250, 240};

struct TitleLook {
    TextLook letters;
    ByLanguage size, y, width;
};

const TitleLook& titleLook() {
    static const TitleLook kMusic{.letters = {.color = 0xffe600ff,
                                              .outline = 0xbc2800ff,
                                              .outlineWidth = 3,
                                              .shadow = 0x9d0700ff,
                                              .shadowOffset = {0, -3}},
                                  .size = 100,
                                  .y = {223,
                                        {{kLanguageSimplifiedChinese, 232},
                                         {kLanguageTraditionalChinese, 225},
                                         {kLanguagePortuguese, 220},
                                         {kLanguageSpanish, 220},
                                         {kLanguageFrench, 220},
                                         {kLanguageItalian, 220},
                                         {kLanguageTurkish, 220},
                                         {kLanguageJapanese, 219},
                                         {kLanguageKorean, 229},
                                         {kLanguageHindi, 216}}},
                                  .width = {750,
                                            {{kLanguagePortuguese, 720},
                                             {kLanguageSpanish, 720},
                                             {kLanguageItalian, 720},
                                             {kLanguageVietnamese, 640},
                                             {kLanguageThai, 610},
                                             {kLanguageHindi, 610}}}};
    static const TitleLook kHalloween{.letters = {.color = 0xffe400ff,
                                                  .outline = 0x5a1290ff,
                                                  .outlineWidth = 6,
                                                  .shadow = 0x5a1290ff,
                                                  .shadowOffset = {0, -5}},
                                      .size = 100,
                                      .y = {295,
                                            {{kLanguageSimplifiedChinese, 300},
                                             {kLanguageRussian, 300},
                                             {kLanguageVietnamese, 297},
                                             {kLanguageGerman, 300},
                                             {kLanguageFrench, 300},
                                             {kLanguageJapanese, 283},
                                             {kLanguageTurkish, 285},
                                             {kLanguageKorean, 305},
                                             {kLanguageThai, 300},
                                             {kLanguageHindi, 290}}},
                                      .width = {560,
                                                {{kLanguageRussian, 700},
                                                 {kLanguageItalian, 700},
                                                 {kLanguageJapanese, 700},
                                                 {kLanguageVietnamese, 700},
                                                 {kLanguagePortuguese, 630},
                                                 {kLanguageSpanish, 630},
                                                 {kLanguageGerman, 750},
                                                 {kLanguageFrench, 750},
                                                 {kLanguageTurkish, 650},
                                                 {kLanguageIndonesian, 600},
                                                 {kLanguageHindi, 520}}}};
    static const TitleLook kThanksgiving{
        .letters = {.color = 0xfff600ff,
                    .outline = 0x405e00ff,
                    .outlineWidth = 3,
                    .shadow = 0x233400ff,
                    .shadowOffset = {0, -4}},
        .size = {92, {{kLanguageSimplifiedChinese, 103}, {kLanguageTraditionalChinese, 103}}},
        .y = {310,
              {{kLanguageSimplifiedChinese, 320},
               {kLanguageTraditionalChinese, 315},
               {kLanguageKorean, 315},
               {kLanguageVietnamese, 315},
               {kLanguageRussian, 305},
               {kLanguagePortuguese, 305},
               {kLanguageSpanish, 305},
               {kLanguageGerman, 305},
               {kLanguageItalian, 305},
               {kLanguageJapanese, 305},
               {kLanguageHindi, 300}}},
        .width = {730,
                  {{kLanguageRussian, 850},
                   {kLanguagePortuguese, 850},
                   {kLanguageSpanish, 850},
                   {kLanguageItalian, 850},
                   {kLanguageGerman, 800},
                   {kLanguageFrench, 800},
                   {kLanguageIndonesian, 800},
                   {kLanguageHindi, 580}}}};
    return *byTheme(&kMusic, &kHalloween, &kThanksgiving);
}

float iconScale(const Reward* reward) {
    const ItemID item = reward->getItemID();
    switch (reward->getType()) {
        case kRewardDiamond:
        case kRewardEnergy: return 1.1f;
        case kRewardCookingBoost: return 1.15f;
        case kRewardItem:
            if (item == 301 || item == 304) return 0.85f;
            if (item == 303 || item == kItemDiamond || item == kItemEnergy) return 0.9f;
            return item >= kItemRainbow && item < kItemClock ? 0.9f : 1;
        default: return 1;
    }
}

}  // namespace

int secondsLeft() {
    return current::seasonPass().getNowTimestamp() > 0 ? current::seasonPass().getRemainSeconds() : -1;
}

std::string text(const std::string& key) { return ::text("SeasonPassVL." + key); }
SpriteExt* frame(const std::string& name) { return ::frame("SeasonPassUI/" + name + ".png"); }
std::string file(const std::string& picture) { return "LiveOps/SeasonPass/" + picture + ".webp"; }

std::string themedFrame(const std::string& name) {
    return "SeasonPassUI/" + name + byTheme("", "_Halloween", "_Thanksgiving") + ".png";
}

// --- Heads ---

LocalizedLabel* title() {
    const TitleLook& look = titleLook();
    LocalizedLabel* const label =
        ::label(text(seasonPassThemeName()), look.letters.sized(look.size), {look.width});
    if (theme() == Halloween) label->setArched(design(5000), 1, -1);
    return label;
}

float titleY() { return titleLook().y; }

Node* countdown(float fontSize, float width) {
    return TimerPanel::create({.frame = "",
                               .text = {.fontSize = fontSize,
                                        .color = byTheme(0xffffffffu, 0xffffffffu, 0x874e0bffu),
                                        .outline = byTheme(0x24167dffu, 0x2b448affu, 0x24167dffu),
                                        .outlineWidth = byTheme(4.0f, 3.0f, -1.0f),
                                        .width = design(width)},
                               .clockScale = 0.5f,
                               .clockAt = {byTheme(-171.0f, -165.0f, -174.0f), 0},
                               .textAt = {0, 0}},
                              secondsLeft);
}

Node* dialogBorder(Size size) {
    Node* const border = group(size);
    const float headOnly = byTheme(870.0f, 912.0f, 850.0f);
    put(border, picture(seasonPassThemeFile("border"), {size.width, size.height - headOnly}), anchor::bottom)
        ->setAnchorPoint(anchor::bottom);
    Node* const header = put(border, picture(seasonPassThemeFile("header")), anchor::top);
    header->setAnchorPoint(anchor::top);
    put(header, title(), anchor::middle, {0, titleY()});
    const Vec2 clock = byTheme(Vec2{54, -390}, Vec2{35, 640}, Vec2{49, -416});
    put(header, countdown(62, byTheme(240.0f, 230.0f, 240.0f)),
        theme() == Halloween ? anchor::bottom : anchor::middle, clock);
    return border;
}

// --- Texts and rewards ---

LocalizedLabel* goldLabel(const std::string& text, float size, Size fit) {
    LocalizedLabel* const label = ::label(text, {.size = size, .color = 0xffef6bff, .outline = 0x9a450dff});
    label->setLineSpacing(design(-20));
    label->setPerfectDimension(design(fit));
    return label;
}

Node* passBanner(Pass pass) {
    struct Form {
        const char *frame, *title;
        TextLook look;
        float width = 290, x = 0;  // beside what lies on the banner
    };
    static constexpr Form kForms[] = {
        {"free_pass", "Free", {.color = 0x637ed7ff}},
        {"vip_pass", "Vip", {.color = 0xc55a00ff}},
        {"super_pass", "Super", {.color = 0x765acaff, .shadow = 0xd1f2f4ff}, 230, 22},
    };
    const Form& form = kForms[pass];
    SpriteExt* const banner = frame(form.frame);
    const ByLanguage lift{0,
                          {{kLanguageSimplifiedChinese, 10},
                           {kLanguageKorean, 8},
                           {kLanguageThai, pass == VipPass ? -5.0f : 5.0f},
                           {kLanguageHindi, -10}}};
    put(banner, label(text(form.title), form.look, {form.width}), anchor::middle, {form.x, lift});
    return banner;
}

void fit(Node* node, Size box) {
    const Size size = node->getContentSize();
    if (size.width > 0 && size.height > 0)
        node->setScale(std::min(design(box.width) / size.width, design(box.height) / size.height));
}

void scaleIcon(RewardNode* reward) { reward->scaleRewardIcon(iconScale(reward->getReward())); }

Node* rewardGroup(const Vector<Reward*>& rewards, Size size) {
    Node* const node = group(size);
    if (rewards.empty()) return node;
    const int columns = std::min(rewards.size(), size.height < kLowGroup ? kColumnsOfLowGroup : kColumns);
    const int rows = (rewards.size() + columns - 1) / columns;
    const Size cell{size.width / columns, size.height / rows};
    for (int i = 0; i < rewards.size(); ++i) {
        RewardNode* const reward = RewardNode::create(rewards[i], true);
        fit(reward, {std::min(cell.width - 20, kLargestReward.width),
                     std::min(cell.height - 20, kLargestReward.height)});
        scaleIcon(reward);
        put(node, reward, anchor::topLeft, gridPlace(i, columns, cell));
    }
    return node;
}

}  // namespace season
