#pragma once

#include <functional>

#include "engine/base/Geometry.h"
#include "merge/orders/MergeLiveOpsPanel.h"

class MainLayerBoard;
class MergeOrderLayer;

// What customers and harvests bring for live events flies to the events' panels in the strip. They show it
// when it lands. The screen owns this. Places are in the world.
class EventFlights {
public:
    EventFlights(MainLayerBoard& screen, MergeOrderLayer& strip) : screen_(screen), strip_(strip) {}

    void collectSeasonPassPointsAnimation(engine::Vec2 from, int count);
    void collectPinataPointsAnimation(engine::Vec2 from, int count, float delay);
    void collectMiniMergeItemAnimation(engine::Vec2 from, int itemLevel, int count, float delay);
    void collectChefMedalsAnimation(engine::Vec2 from, int count, float delay);
    void produceMiniMergeItemAnimation(engine::Vec2 from);

private:
    struct Flight;
    void fly(const Flight& flight);
    engine::Vec2 landingPlace(const MergeLiveOpsPanel* panel) const;  // in the screen
    void scatterToPanel(MergeLiveOpsPanelType type, engine::Vec2 from, int count, float delay,
                        const std::function<engine::Node*()>& createIcon);

    MainLayerBoard& screen_;
    MergeOrderLayer& strip_;
};
