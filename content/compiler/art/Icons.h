#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "framework/json/TDJsonObject.h"

namespace pack {

// The icon set: pictures of 128 x 128 units by name, as SVG.
class Icons {
public:
    static constexpr double kSide = 128;

    explicit Icons(const std::filesystem::path& packages);

    // The drawing without its <svg> frame, its ids made unique by `tag`; empty when there is no such icon.
    std::string body(std::string_view name, std::string_view tag) const;

private:
    engine::Ptr<tandrel2d::TDJsonObject> icons_;
};

}  // namespace pack
