#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Map.h"
#include "framework/view/TDMapPage.h"
#include "framework/view/TDScrollLayer.h"

namespace tandrel2d {

// A tall picture in a column of pages, of which only those around the view are in memory. The first screenful
// is loaded at once, the rest on another thread; scrolling waits in front of a page that is not there yet.
class TDMapLayer : public TDScrollLayer {
public:
    static TDMapLayer* create(const std::string& plistFile) { return engine::create<TDMapLayer>(plistFile); }
    static TDMapLayer* create(const std::vector<std::string>& images, float imageScale,
                              const engine::Size& boundSize, const engine::Size& pageSize,
                              const engine::Size& lastPageSize) {
        return engine::create<TDMapLayer>(images, imageScale, boundSize, pageSize, lastPageSize);
    }
    ~TDMapLayer() override;
    bool init(const std::string& plistFile);
    bool init(const std::vector<std::string>& images, float imageScale, const engine::Size& boundSize,
              const engine::Size& pageSize, const engine::Size& lastPageSize);

    std::function<void(TDMapLayer*, int)> willLoadPageCallback, willDisplayPageCallback;
    std::function<void(TDMapLayer*, int)> didDisplayPageCallback, didUnloadPageCallback;

    int getNumberOfPage() const { return pages_.size(); }
    int getNumberOfCache() const { return numberOfCache_; }  // pages that are kept in memory
    void setNumberOfCache(int number) { numberOfCache_ = number; }
    const engine::Size& getPageSize() const { return pageSize_; }

    // Shows the map with this point of its content in the middle of the view.
    void showInNode(engine::Node* node, engine::Vec2 point);
    TDMapPage* getPage(int page) const;
    void unloadPage(int page);
    float checkMoveY(float dy);  // how much of this step the loaded pages allow

protected:
    void checkTouchMoveY() override;
    void scrollDeceleratingTo(engine::Vec2 offset) override;
    void containerDidScroll() override;

    void initPages(engine::Vec2 point);
    void checkLoadPages();
    bool willPageDisplay(int page) const;
    float distanceToDisplay(int page) const;
    void checkDisplayPage(int page);
    void loadPage(int page);
    void didLoadPageImage(TDMapPage* page);

private:
    struct Window {
        int first = 1, last = 1;
        bool contains(int page) const { return page >= first && page <= last; }
        bool operator==(const Window&) const = default;
    };
    float bottomOf(int page) const;  // in the view
    void display(TDMapPage& page);
    bool holdsBack(int page);
    void cachePage(TDMapPage& page);

    engine::Size pageSize_{480, 800};
    int numberOfCache_ = 7;
    Window window_;
    engine::Vector<TDMapPage*> pages_;  // from the bottom
    engine::Map<int, TDMapPage*> displayed_;
    engine::Map<int, TDMapPage*> cache_;  // pictures of pages that were unloaded lately
};

}  // namespace tandrel2d
