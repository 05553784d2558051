#pragma once

#include "framework/view/TDScrollView.h"

namespace tandrel2d {

// The scroll view of lists, strips and panels.
class TDScrollLayer : public TDScrollCallbacks<TDScrollLayer> {};

// The scroll view of maps. Both behave alike; neither stands where the other is asked for.
class TDScrollZoomLayer : public TDScrollCallbacks<TDScrollZoomLayer> {};

}  // namespace tandrel2d
