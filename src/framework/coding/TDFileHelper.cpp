#include "framework/coding/TDFileHelper.h"

#include <atomic>
#include <string_view>

#include "engine/base/Clock.h"
#include "engine/files/Files.h"

namespace tandrel2d {
namespace {

constexpr char kTempMark[] = ".tmp.";

bool isNumber(std::string_view text) {
    return !text.empty() && text.find_first_not_of("0123456789") == std::string_view::npos;
}

}  // namespace

bool TDFileHelper::copyFile(const std::string& from, const std::string& to) {
    if (from.empty() || to.empty()) return false;
    const std::optional<std::string> bytes = engine::Files::shared().read(from);
    return bytes && engine::Files::shared().write(to, *bytes);
}

std::string createUniqueTempFilePath(const std::string& path) {
    static std::atomic<uint64_t> counter = 0;
    const int64_t now = engine::Clock::shared().wallMicroseconds();
    return path + kTempMark + std::to_string(now) + "." + std::to_string(++counter);
}

bool isTempFilePath(const std::string& path) {
    const std::size_t mark = path.rfind(kTempMark);
    if (mark == std::string::npos) return false;
    std::string_view numbers = std::string_view(path).substr(mark + std::size(kTempMark) - 1);
    if (numbers.starts_with('-')) numbers.remove_prefix(1);  // by a clock before 1970
    const std::size_t point = numbers.find('.');
    return point != std::string_view::npos && isNumber(numbers.substr(0, point)) &&
           isNumber(numbers.substr(point + 1));
}

}  // namespace tandrel2d
