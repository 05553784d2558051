#pragma once

// What the framework reads of the game it serves.

extern const char* const kDefaultFontName;  // every language without a font of its own
extern const char* const kFontNameZH;
extern const char* const kFontNameZHT;
extern const char* const kFontNameKo;
extern const char* const kFontNameJa;
extern const char* const kFontNameTh;
extern const char* const kFontNameVi;
extern const char* const kFontNameHi;
extern const char* const kContactEmail;

// Enciphers save files and configuration archives; a setting of the build. Never log it.
extern const char* const kGameEncryptKey;
