#pragma once

#include <string>

#include "data/Current.h"
#include "data/events/SeasonPassData.h"
#include "ui/Look.h"
#include "ui/RewardNode.h"
#include "ui/SeasonPassTheme.h"

// What the views of the season pass have in common. Lengths are design units.
namespace season {

int secondsLeft();  // of the season; below 0 while the time isn't known
template <class T>
T byTheme(T music, T halloween, T thanksgiving) {
    return theme() == Halloween ? halloween : theme() == Thanksgiving ? thanksgiving : music;
}

std::string text(const std::string& key);  // of its own texts
SpriteExt* frame(const std::string& name);
std::string themedFrame(const std::string& name);  // "SeasonPassUI/close_Halloween.png"
std::string file(const std::string& picture);      // the same in all themes

LocalizedLabel* title();
float titleY();  // of the title above the middle of its header
// The frame of a smaller window: header, title and the time left.
engine::Node* dialogBorder(engine::Size size);
engine::Node* countdown(float fontSize, float width);

LocalizedLabel* goldLabel(const std::string& text, float size, engine::Size fit);
enum Pass { FreePass, VipPass, SuperPass };
engine::Node* passBanner(Pass pass);
void fit(engine::Node* node, engine::Size box);
engine::Node* rewardGroup(const engine::Vector<Reward*>& rewards, engine::Size size);
void scaleIcon(RewardNode* reward);

}  // namespace season
