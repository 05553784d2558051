/*
 * Encodes a small two-coloured picture in several formats, reads it back and compares it with a
 * premultiplied reference. The same encoded files are then damaged to check that a failed read
 * leaves an empty image and logs one line. The last test reads a saved file on a second thread,
 * which needs no GL context.
 */
#include "engine/draw/Image.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/base/Log.h"
#include "engine/draw/PictureFormats.h"
#include "engine/files/Files.h"
#include "engine/support/Mutate.h"
#include "engine/support/Pictures.h"
#include "engine/support/TemporaryFolder.h"

namespace engine {
namespace {

constexpr int kSide = 24;

// Half-covering orange on the left, opaque blue on the right.
void paint(std::span<uint8_t> pixels, bool straight) {
    // Straight orange 255, 100, 0 at alpha 128 becomes 128, 50, 0 when premultiplied, as 100 * 128
    // / 255 is about 50. Blue is opaque and the same in both forms.
    for (int i = 0; i < kSide * kSide; ++i) {
        const bool left = i % kSide < kSide / 2;
        const auto orange =
            straight ? std::array<uint8_t, 4>{255, 100, 0, 128} : std::array<uint8_t, 4>{128, 50, 0, 128};
        std::ranges::copy(left ? orange : std::array<uint8_t, 4>{0, 0, 255, 255}, pixels.begin() + 4 * i);
    }
}

std::string webp(bool lossless) {
    std::vector<uint8_t> pixels(4 * kSide * kSide);
    // WebP stores straight colours, unlike the reference from painted().
    paint(pixels, true);
    return toWebp(pixels, kSide, kSide, lossless);
}

const Image& painted() {
    static Image image;
    // A width of 0 means not yet painted, so the first call does the work and later ones share the
    // result.
    if (!image.getWidth() && image.init(kSide, kSide)) paint(image.pixels(), false);
    return image;
}

int largestDifference(std::span<const uint8_t> a, std::span<const uint8_t> b) {
    // Different sizes count as the largest possible difference, which also keeps the loop from
    // reading past the shorter one.
    int largest = a.size() == b.size() ? 0 : 255;
    for (std::size_t i = 0; largest < 255 && i < a.size(); ++i)
        largest = std::max(largest, std::abs(a[i] - b[i]));
    return largest;
}

TEST(Image, ReadsEveryFormatPremultiplied) {
    const struct {
        const char* name;
        std::string file;
        // Premultiplying may round by 1. Lossy coding smears colours across the sharp border in
        // the middle, hence the wide margin.
        int tolerance;
    } cases[] = {
        {"lossless WebP", webp(true), 1}, {"lossy WebP", webp(false), 100}, {"PNG", encodePng(painted()), 1}};
    for (const auto& format : cases) {
        Image image;
        ASSERT_TRUE(image.initWithData(format.file, format.name));
        EXPECT_LE(largestDifference(image.pixels(), painted().pixels()), format.tolerance) << format.name;
        EXPECT_TRUE(image.hasAlpha()) << format.name;
    }
    Image jpeg;
    ASSERT_TRUE(jpeg.initWithData(encodeJpeg(painted()), "JPEG"));
    EXPECT_FALSE(jpeg.hasAlpha());
    // JPEG has no alpha: the premultiplied red of 128 stays as it is and the pixel becomes opaque.
    EXPECT_NEAR(jpeg.pixels()[0], 128, 12);
    EXPECT_EQ(jpeg.pixels()[3], 255);
}

TEST(Image, DamagedFilesFailWithOneLine) {
    int lines = 0;
    setLogSink([&lines](std::string_view line) {
        ++lines;
        EXPECT_NE(line.find("Broken"), std::string_view::npos) << line;
    });
    int failures = 0;
    for (const std::string& file : {webp(true), webp(false), encodePng(painted()), encodeJpeg(painted())}) {
        readMutated(file, [&failures](const std::string& bytes) {
            Image image;
            // Some altered files still decode, which is fine; those that fail must leave no size
            // behind.
            if (image.initWithData(bytes, "Broken")) return;
            ++failures;
            EXPECT_EQ(image.getWidth(), 0);
        });
        Image cut;
        EXPECT_FALSE(cut.initWithData(std::string_view(file).substr(0, file.size() / 2), "Broken"));
        // The cut file failed outside the callback and is counted by hand, since it logs a line
        // too.
        ++failures;
    }
    Image missing;
    EXPECT_FALSE(missing.initWithFile("Broken/Missing.webp"));
    setLogSink({});
    // The extra line belongs to the missing file.
    EXPECT_EQ(lines, failures + 1);
}

TEST(Image, IsReadOnAnyThreadAndSaved) {
    const TemporaryFolder folder;
    const std::string path = folder.path() + "picture.png";
    // This also paints the reference before the second thread asks for it.
    ASSERT_TRUE(painted().save(path));
    std::thread([&path] {
        Image image;
        EXPECT_TRUE(image.initWithFile(path));
        EXPECT_LE(largestDifference(image.pixels(), painted().pixels()), 1);
    }).join();
    EXPECT_FALSE(painted().save(folder.path() + "no/such/folder.jpg"));
}

}  // namespace
}  // namespace engine
