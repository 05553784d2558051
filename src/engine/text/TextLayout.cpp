/*
 * Turns shaped clusters into lines and gives the clusters of each line a pen position in points.
 * layOut first has LineBuilder fill result.lines with cluster ranges and widths, then derives the
 * size of the whole from them, and last walks the lines from the top down, setting each start
 * before placeClusters moves a pen from it. This order is needed, as alignment depends on the
 * widths and pens on the aligned start. Cluster advances are in ems and are scaled by the font
 * size here, so one shaped text serves many styles.
 */
#include "engine/text/TextLayout.h"

#include <algorithm>

namespace engine {
namespace {

// Holds only references, so text, style and result must outlive it. Each pass of breakLines
// replaces result.lines as a whole.
class LineBuilder {
public:
    LineBuilder(const ShapedText& text, const TextStyle& style, TextLayout& result)
        : clusters_(text.clusters), style_(style), result_(result) {}

    void build() {
        const float limit = style_.wrapWidth > 0 ? std::max(style_.wrapWidth - 2 * style_.outline, 0.0f) : 0;
        const bool keepsWords = breakLines(limit);
        if (!keepsWords || result_.lines.size() < 2) return;
        // Centered text is evened out whenever it has several lines, other text only when its last
        // line is a scrap.
        if (style_.horizontal == TextHAlignment::Center || endsWithScrap(limit)) balance(limit);
    }

private:
    // A line must fit into its own measured width again.
    static constexpr float kTolerance = 0.001f;
    static constexpr int kBalanceSteps = 6;  // each halves what the width may be off

    static constexpr float kScrap = 0.3f;  // of the width: a last line that looks left over

    bool endsWithScrap(float limit) const {
        const TextLine& last = result_.lines.back();
        // The caller has checked that there are two lines or more, so firstCluster - 1 is a valid
        // index. A short line behind a forced line break is intended and doesn't count.
        return clusters_[last.firstCluster - 1].kind != Cluster::Kind::LineBreak &&
               last.width < limit * kScrap;
    }

    // Lines become alike in length, so that no word is left alone on the last one.
    void balance(float limit) {
        const std::size_t count = result_.lines.size();
        // high is a width known to give the same number of lines without broken words. Six
        // halvings bring a limit of 320 to within 5 of the narrowest one found this way.
        float low = 0, high = limit;
        for (int step = 0; step < kBalanceSteps; ++step) {
            const float middle = (low + high) / 2;
            const bool keepsWords = breakLines(middle);
            if (keepsWords && result_.lines.size() == count) high = middle;
            else low = middle;
        }
        // The last width tried may have failed and left its lines in the result, so the best one
        // is laid out again.
        breakLines(high);
    }

    // A limit of 0 is none. False when a word was too wide for a line and had to be broken.
    bool breakLines(float limit) {
        result_.lines.clear();
        std::size_t first = 0, breakAt = 0;  // the last place where this line may end
        float width = 0;
        bool keepsWords = true;
        for (std::size_t i = 0; i < clusters_.size(); ++i) {
            if (clusters_[i].kind == Cluster::Kind::LineBreak) {
                // The line break itself belongs to no line, so its pen keeps the default.
                add(first, i, false);
                first = breakAt = i + 1;
                width = 0;
                continue;
            }
            if (clusters_[i].mayBreakBefore) breakAt = i;
            width += advance(i);
            // The spacing behind the last letter doesn't count towards the limit.
            const bool tooWide = limit > 0 && width - style_.letterSpacing > limit + kTolerance;
            // Spaces may hang over the edge. A first cluster that is too wide alone stays on its
            // line, as otherwise the loop would never get on.
            if (!tooWide || clusters_[i].kind == Cluster::Kind::Space || i == first) continue;
            if (breakAt <= first) {
                keepsWords = false;
                breakAt = i;
            }
            add(first, breakAt, true);
            first = breakAt;
            width = 0;
            i = breakAt - 1;  // the letters behind the break are measured anew
        }
        // Runs even when nothing is left, so a text that ends in a line break gets an empty last
        // line.
        add(first, clusters_.size(), false);
        return keepsWords;
    }

    float advance(std::size_t i) const {
        return clusters_[i].advance * style_.fontSize + style_.letterSpacing;
    }

    void add(std::size_t first, std::size_t end, bool wrapped) {
        while (wrapped && end > first && clusters_[end - 1].kind == Cluster::Kind::Space) --end;
        // Each advance brings its own spacing, but n clusters have only n - 1 gaps: three of 10
        // points with a spacing of 2 give -2 + 36 = 34.
        float width = end > first ? -style_.letterSpacing : 0;
        for (std::size_t i = first; i < end; ++i) width += advance(i);
        result_.lines.push_back({first, end, std::max(width, 0.0f), {}});
    }

    const std::vector<Cluster>& clusters_;
    const TextStyle& style_;
    TextLayout& result_;
};

// Alignments 0, 1 and 2 leave none, half or all of the room in front. Negative room lets the text
// stick out of its box.
float aligned(float room, int alignment) { return room * alignment / 2; }

// Puts the clusters of a line into the order in which they are seen: stretches of a level are turned around,
// the highest level first.
void reorder(const std::vector<Cluster>& clusters, std::vector<std::size_t>& order) {
    uint8_t highest = 0;
    for (const std::size_t i : order) highest = std::max(highest, clusters[i].level);
    // With levels 0 1 1 2 2 0, the order a b c d e f first becomes a b c e d f, then a d e c b f.
    for (uint8_t level = highest; level > 0; --level) {
        const auto isInside = [&](std::size_t i) { return clusters[i].level >= level; };
        for (auto start = order.begin(); start != order.end();) {
            start = std::find_if(start, order.end(), isInside);
            const auto end = std::find_if_not(start, order.end(), isInside);
            std::reverse(start, end);
            start = end;
        }
    }
}

void placeClusters(const ShapedText& text, const TextStyle& style, const TextLine& line, TextLayout& result) {
    Vec2 pen = line.start;
    const auto place = [&](std::size_t i) {
        result.pens[i] = pen;
        pen.x += text.clusters[i].advance * style.fontSize + style.letterSpacing;
    };
    if (!text.rightToLeft) {
        for (std::size_t i = line.firstCluster; i < line.endCluster; ++i) place(i);
        return;
    }
    std::vector<std::size_t> order;
    for (std::size_t i = line.firstCluster; i < line.endCluster; ++i) order.push_back(i);
    reorder(text.clusters, order);
    for (const std::size_t i : order) place(i);
}

}  // namespace

void layOut(const ShapedText& text, const TextStyle& style, TextLayout& result) {
    // Clusters outside every line, such as spaces dropped at a wrap, keep this zero pen.
    result.pens.assign(text.clusters.size(), Vec2{});
    result.lineHeight = style.lineHeight * style.fontSize + 2 * style.outline;
    if (text.clusters.empty()) {
        result.lines.clear();
        result.size = style.box;
        return;
    }
    LineBuilder(text, style, result).build();

    float widest = 0;
    for (const TextLine& line : result.lines) widest = std::max(widest, line.width);
    const float step = result.lineHeight + style.lineSpacing;
    // The last line has no spacing below it: two lines of 29 with a spacing of 3 are 2 * 32 - 3 =
    // 61 high.
    const float height = std::max(step * result.lines.size() - style.lineSpacing, 0.0f);
    result.size = {style.box.width > 0 ? style.box.width : widest + 2 * style.outline,
                   style.box.height > 0 ? style.box.height : height};

    // y grows upwards, so the vertical alignment is mirrored: Top (0) becomes 2 and puts all the
    // room below the text.
    const float bottom = aligned(result.size.height - height, 2 - static_cast<int>(style.vertical));
    float top = bottom + height;
    for (TextLine& line : result.lines) {
        const float room = result.size.width - 2 * style.outline - line.width;
        line.start = {style.outline + aligned(room, static_cast<int>(style.horizontal)),
                      top - style.outline - style.ascent * style.fontSize};
        placeClusters(text, style, line, result);
        top -= step;
    }
}

}  // namespace engine
