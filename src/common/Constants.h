#pragma once

#include "engine/base/Color.h"

// What many screens and records share.

inline constexpr int kSecondsPerMinute = 60;
inline constexpr int kSecondsPerHour = 60 * kSecondsPerMinute;
inline constexpr int kSecondsPerDay = 24 * kSecondsPerHour;
inline constexpr int kSecondsPerWeek = 7 * kSecondsPerDay;

inline constexpr float kServerTimeTimeout = 20;  // seconds that a time server has for its answer

inline constexpr int kSceneLayerTag = 9999;    // a scene's main layer
inline constexpr int kDefaultAlertTag = 8888;  // an alert on top of it

inline constexpr int kInfoLabelFontSize = 80;
inline constexpr int kVideoSpinJackpotCount = 5;
inline constexpr const char* kThousandsSeparator = " ";
inline constexpr int kVideoMenuEnbaleActionTag = 1001;  // unlocks a screen when its video never answers
inline constexpr const char* kAwardAnimation_Idle = "Idle";

inline constexpr engine::Color4 kTitleLabelColor{255, 246, 199, 255};
inline constexpr engine::Color4 kTitleLabelShadowColor{193, 85, 64, 191};
inline constexpr engine::Color3 kInfoLabelColor3B{203, 99, 77};
inline constexpr engine::Color4 kInfoLabelColor4B{203, 99, 77, 255};
inline constexpr engine::Color4 kInfoLabelShadowColor{255, 244, 226, 191};
inline constexpr engine::Color3 kHighlightLabelColor3B{10, 196, 0};

// Titles of buttons, by the button's colour.
inline constexpr engine::Color4 kGreenItemTitleOutlineColor{26, 162, 6, 255};
inline constexpr engine::Color4 kGreenItemTitleShadowColor{25, 152, 0, 255};
inline constexpr engine::Color4 kBlueItemTitleOutlineColor{42, 130, 250, 255};
inline constexpr engine::Color4 kBlueItemTitleShadowColor{40, 93, 243, 255};
inline constexpr engine::Color4 kRedItemTitleOutlineColor{192, 36, 20, 255};
inline constexpr engine::Color4 kRedItemTitleShadowColor{181, 26, 10, 255};
inline constexpr engine::Color4 kDisableTitleOutlineColor{143, 143, 143, 255};
inline constexpr engine::Color4 kDisableTitleShadowColor{117, 117, 117, 255};
