/*
 * Defines the font paths, contact address and archive key; the header's extern declarations give
 * these const pointers external linkage, without which other sources couldn't link to them.
 */
#include "framework/AppConstants.h"

const char* const kDefaultFontName = "Fonts/PoetsenOne-Regular.ttf";
const char* const kFontNameZH = "Fonts/SourceHanSansCN-Bold.otf";
const char* const kFontNameZHT = "Fonts/GenJyuuGothic-Bold.ttf";
const char* const kFontNameKo = "Fonts/SourceHanSansKR-Bold.otf";
const char* const kFontNameJa = "Fonts/GenJyuuGothic-Bold.ttf";
const char* const kFontNameTh = "Fonts/Itim-Regular.otf";
const char* const kFontNameVi = "Fonts/GenJyuuGothic-Bold.ttf";
const char* const kFontNameHi = "Fonts/NotoSansDevanagari-Bold.ttf";
const char* const kContactEmail = "support@velmorrand.example";

const char* const kGameEncryptKey = VELMORRAND_ARCHIVE_KEY;
// sizeof also counts the terminating zero, hence 9 for 8 characters.
static_assert(sizeof(VELMORRAND_ARCHIVE_KEY) == 9, "The archive key has 8 characters");
