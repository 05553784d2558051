#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <vector>

#include "engine/draw/Image.h"
#include "engine/draw/SheetFormat.h"
#include "engine/support/TemporaryFolder.h"

// An asset root of its own, with sheets of single-coloured frames.
class SheetFixture : public testing::Test {
protected:
    void SetUp() override {
        root_ = files.root();
        files.setRoot(folder.path());
    }
    void TearDown() override { files.setRoot(root_); }

    void writePicture(const std::string& name, int width, int height) {
        engine::Image image;
        ASSERT_TRUE(image.init(width, height));
        std::ranges::fill(image.pixels(), uint8_t{255});
        ASSERT_TRUE(image.save(folder.path() + name));
    }
    // Frames of one size side by side; the texture is a PNG of the sheet's name.
    void writeSheet(const std::string& name, const std::vector<std::string>& frames, int width, int height) {
        engine::Sheet sheet{name + ".png", width * static_cast<int>(frames.size()), height, {}};
        for (std::size_t i = 0; i < frames.size(); ++i)
            sheet.frames.push_back(
                {frames[i], width * static_cast<int>(i), 0, width, height, 0, 0, width, height, false});
        writePicture(sheet.texture, sheet.width, sheet.height);
        ASSERT_TRUE(files.write(folder.path() + name + ".plist", engine::writeSheet(sheet)));
    }

    engine::Files& files = engine::Files::shared();
    TemporaryFolder folder;

private:
    std::string root_;
};
