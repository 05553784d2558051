#pragma once

#include <string>

// The game's texts, by table.
inline constexpr const char* kGameTextFile = "Text/Game/GameText.plist";
inline constexpr const char* kMergeTextFile = "Text/MergeText/MergeText.plist";
inline constexpr const char* kTDDateTextFile = "Text/TDDateText/TDDateText.plist";
inline constexpr const char* kNotificationTextFile = "Text/Notification/NotificationText.plist";

// A text in the current language, empty when the table lacks it.
std::string text(const std::string& key, const char* table = kGameTextFile);
