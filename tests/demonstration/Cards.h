#pragma once

#include <string>

#include "engine/scene/Node.h"

// What the cards of the page hold. Each function fills one; places count from the card's lower left corner.
void addSprites(engine::Node& card);
void addNineSlices(engine::Node& card);
void addTimersAndShapes(engine::Node& card);
void addClips(engine::Node& card);
void addSkeletons(engine::Node& card);
void addLabels(engine::Node& card);
void addGreetings(engine::Node& card);
void addControls(engine::Node& card);

namespace cards {

inline constexpr const char* kFont = "Fonts/PoetsenOne-Regular.ttf";
inline constexpr engine::Color4 kInk{102, 58, 22};

// Puts a node into the card, centred on the place; a name stands under it.
void show(engine::Node& card, engine::Node* exhibit, engine::Vec2 place, const std::string& name = {});

}  // namespace cards
