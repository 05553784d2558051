#include "framework/view/TDMapLayer.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Create.h"
#include "engine/scene/Director.h"
#include "framework/plist/TDPlistHelper.h"
#include "framework/resolution/TDDefValues.h"
#include "framework/value/TDArray.h"
#include "framework/value/TDDictionary.h"

namespace tandrel2d {

using engine::Size;
using engine::Vec2;

namespace {

constexpr int kMostPagesInMemory = 12;  // window and cache together

Size sizeOf(const TDDictionary* map, const char* key, Size fallback) {
    const TDDictionary* size = map->tryToGetDictionaryValue(key);
    return size ? TDDefSize(size).getSize() : fallback;
}

}  // namespace

bool TDMapLayer::init(const std::string& plistFile) {
    const Size window = engine::Director::shared().getWinSize();
    const TDDictionary* map = TDPlistHelper::createDictionaryWithPlist(plistFile);
    if (!map) return init({}, 1, window, window, Size::zero);

    std::vector<std::string> images;
    if (const TDArray* files = map->tryToGetArrayValue("Images"))
        for (engine::Ref* file : *files)
            if (const auto* text = valueCast<TDString>(file)) images.push_back(text->getString());
    const TDDictionary* scale = map->tryToGetDictionaryValue("ImageScale");
    const TDDictionary* bound = map->tryToGetDictionaryValue("BoundSize");
    const bool wholeWindow = !bound || bound->tryToGetBoolValue("UseWinSize", false);
    if (!init(images, scale ? TDDefNumber(scale).floatValueInPixel() : 1,
              wholeWindow ? window : TDDefSize(bound).getSize(), sizeOf(map, "PageSize", window),
              sizeOf(map, "LastPageSize", Size::zero)))
        return false;
    setNumberOfCache(map->tryToGetIntValue("NumOfCache", numberOfCache_));
    return true;
}

bool TDMapLayer::init(const std::vector<std::string>& images, float imageScale, const Size& boundSize,
                      const Size& pageSize, const Size& lastPageSize) {
    const float count = images.size();
    const float height = lastPageSize == Size::zero
                             ? pageSize.height * count
                             : pageSize.height * (std::max(count, 1.0f) - 1) + lastPageSize.height;
    if (!TDScrollLayer::init(boundSize, {pageSize.width, height})) return false;
    pageSize_ = pageSize;
    setBounce(kBounceNone);
    setDirection(kDirectionVertical);
    for (std::size_t i = 0; i < images.size(); ++i) {
        const auto page = engine::make<TDMapPage>(images[i], static_cast<int>(i), imageScale);
        page->imageLoadedCallback = [this](TDMapPage* loaded) { didLoadPageImage(loaded); };
        pages_.append(page);
    }
    return true;
}

TDMapLayer::~TDMapLayer() {
    for (TDMapPage* page : pages_) {
        page->imageLoadedCallback = nullptr;
        page->cancelLoading();
    }
}

// --- Which pages are needed ---

TDMapPage* TDMapLayer::getPage(int page) const { return pages_.at(page); }

float TDMapLayer::bottomOf(int page) const { return getContentOffset().y + pageSize_.height * page; }

// The pages in view, and as many around them as the cache allows: half below, half above, shifted at the
// ends.
void TDMapLayer::checkLoadPages() {
    const int count = getNumberOfPage();
    if (count == 0 || pageSize_.height <= 0) {
        window_ = {0, -1};
        return;
    }
    int first = std::min(static_cast<int>(std::abs(getContentOffset().y) / pageSize_.height), count - 1);
    int last = first;
    while (last < count - 1 && bottomOf(last + 1) < boundSize.height) ++last;
    const int pages = std::min(std::max(numberOfCache_, last - first + 1), count);
    const int below = (pages - (last - first + 1)) / 2;
    first = std::clamp(first - below, 0, count - pages);
    window_ = {first, first + pages - 1};
}

bool TDMapLayer::willPageDisplay(int page) const {
    const float bottom = bottomOf(page), top = bottom + pageSize_.height, near = pageSize_.height / 10;
    const bool covers = bottom < 0 && top > boundSize.height;  // a page taller than the view
    return covers || (bottom >= 0 && bottom <= boundSize.height + near) ||
           (top >= -near && top <= boundSize.height);
}

float TDMapLayer::distanceToDisplay(int page) const {
    const float bottom = bottomOf(page), top = bottom + pageSize_.height;
    return bottom > boundSize.height ? bottom - boundSize.height : top < 0 ? -top : 0;
}

// --- Showing ---

void TDMapLayer::showInNode(engine::Node* node, Vec2 point) {
    if (!node) return;
    initPages(point);
    node->addChild(this);
}

void TDMapLayer::initPages(Vec2 point) {
    const float middle = boundSize.height / 2;
    container->setPositionY(point.y <= middle ? 0 : std::max(middle - point.y, std::min(minOffsetY(), 0.0f)));
    checkLoadPages();
    for (int i = window_.first; i <= window_.last; ++i) {
        tell(willLoadPageCallback, this, i);
        pages_[i]->load();
        display(*pages_[i]);
    }
}

void TDMapLayer::display(TDMapPage& page) {
    const engine::Ptr<TDMapPage> held = &page;
    tell(willDisplayPageCallback, this, page.getPageIndex());
    if (!page.showInMap(this, pageSize_)) return;
    displayed_.insert(page.getPageIndex(), &page);
    tell(didDisplayPageCallback, this, page.getPageIndex());
}

void TDMapLayer::checkDisplayPage(int index) {
    TDMapPage* page = getPage(index);
    if (page && !page->isDisplayed() && willPageDisplay(index)) display(*page);
}

void TDMapLayer::loadPage(int index) {
    const engine::Ptr<TDMapPage> page = getPage(index);
    if (!page) return;
    if (!page->isLoaded()) {
        tell(willLoadPageCallback, this, index);
        const engine::Ptr<TDMapPage> cached = cache_.find(index);
        if (!cached || !page->loadFromCache(*cached)) return page->loadAsync();
        cache_.erase(index);
    }
    if (willPageDisplay(index)) display(*page);
}

void TDMapLayer::didLoadPageImage(TDMapPage* page) {
    if (page->isLoaded() && willPageDisplay(page->getPageIndex())) display(*page);
}

void TDMapLayer::unloadPage(int index) {
    const engine::Ptr<TDMapPage> page = getPage(index);
    if (!page) return;
    cachePage(*page);
    page->unload();
    displayed_.erase(index);
    tell(didUnloadPageCallback, this, index);
}

// Keeps the page's picture for a quick return; the farthest one makes room.
void TDMapLayer::cachePage(TDMapPage& page) {
    const int room = std::max(kMostPagesInMemory - numberOfCache_, 0);
    if (room == 0 || !page.isLoaded() || cache_.contains(page.getPageIndex())) return;
    if (cache_.size() >= room) {
        int farthest = 0;
        float distance = -1;
        for (const auto& [index, cached] : cache_)
            if (distanceToDisplay(index) > distance) {
                farthest = index;
                distance = distanceToDisplay(index);
            }
        cache_.erase(farthest);
    }
    const auto copy = engine::make<TDMapPage>();
    copy->createCache(page);
    cache_.insert(page.getPageIndex(), copy);
}

// --- Scrolling ---

void TDMapLayer::containerDidScroll() {
    const Window old = window_;
    checkLoadPages();
    if (window_ == old) {
        if (displayed_.size() != window_.last - window_.first + 1)
            for (int i = window_.first; i <= window_.last; ++i) checkDisplayPage(i);
        return;
    }
    for (int i = std::min(old.first, window_.first); i <= std::max(old.last, window_.last); ++i) {
        if (window_.contains(i) && !old.contains(i)) loadPage(i);
        if (!window_.contains(i) && old.contains(i)) unloadPage(i);
    }
}

// A page that should be in memory and is not stops the scroll in front of it.
bool TDMapLayer::holdsBack(int index) {
    const TDMapPage* page = getPage(index);
    if (!page || page->isLoaded() || !window_.contains(index)) return false;
    if (!page->isLoading()) loadPage(index);
    return page->isLoading();  // a picture that is missing holds nobody back for ever
}

float TDMapLayer::checkMoveY(float dy) {
    const float y = getContentOffset().y, height = pageSize_.height;
    if (height <= 0) return dy;
    if (dy > 0) {
        const int first = static_cast<int>(std::abs(y) / height);
        if (std::abs(y) >= height && bottomOf(first) + dy >= 0 && holdsBack(first - 1))
            return std::max(-bottomOf(first) - 1, 0.0f);
    }
    if (dy < 0) {
        const int next = std::ceil(std::abs(boundSize.height - y) / height);
        if (bottomOf(next) + dy <= boundSize.height && holdsBack(next))
            return std::min(boundSize.height + 1 - bottomOf(next), 0.0f);
    }
    return dy;
}

void TDMapLayer::checkTouchMoveY() {
    TDScrollLayer::checkTouchMoveY();
    moveDelta.y = checkMoveY(moveDelta.y);
}

void TDMapLayer::scrollDeceleratingTo(Vec2 offset) {
    const float y = getContentOffset().y;
    TDScrollLayer::scrollDeceleratingTo({offset.x, y + checkMoveY(offset.y - y)});
}

}  // namespace tandrel2d
