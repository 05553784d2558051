#include "liveops/videospin/SpinMenuItem.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr ByLanguage kTitleSize{130,
                                {{kLanguageSimplifiedChinese, 120},
                                 {kLanguageTraditionalChinese, 120},
                                 {kLanguageJapanese, 120},
                                 {kLanguageKorean, 120},
                                 {kLanguageVietnamese, 120}}};

}  // namespace

SpinMenuItem* SpinMenuItem::create(const std::string& title, const Callback& callback) {
    const _VideoItemOptions options{
        .normalFrame = "VideoSpinAlert/buttonBg-1.png",
        .selectedFrame = "VideoSpinAlert/buttonBg-2.png",
        .videoIcon = "VideoSpinAlert/videoIcon_1.png",
        .noVideoIcon = "VideoSpinAlert/videoIcon_2.png",
        .loadingIcon = "VideoSpinAlert/loading.png",
        .waitingIcon = "VideoSpinAlert/cd.png",
        .iconX = 170,
        .title = title,
        .titleLook = {.size = kTitleSize, .outline = 0x199800ff, .shadow = 0x199800ff},
        .timeFontSize = 140,
        .titleOffset = 90,
        .titleReservedWidth = 340,
        .width = 860};
    return createWith<SpinMenuItem>([&](SpinMenuItem& item) {
        if (!item.initItem(callback, options)) return false;
        item.setRemiderEnabled(false);
        return true;
    });
}
