/*
 * Opens endless sale windows by the id of a theme, either that of the running sale or one fixed at
 * compile time. Both ways end in EndlessSaleBaseAlert::create, so callers must be ready for null.
 */
#pragma once

#include "data/Current.h"
#include "data/events/EndlessSaleData.h"
#include "liveops/sales/EndlessSaleBaseAlert.h"

struct EndlessSaleAlert {
    // The window of the running sale; null when it has no theme.
    static EndlessSaleBaseAlert* create() {
        // The id is read at each call, so the window follows whichever sale runs at that moment.
        return EndlessSaleBaseAlert::create(current::endlessSale().getEndlessSaleID());
    }
};

// --- One theme each, whatever sale runs

template <EndlessSaleID id>
struct EndlessSaleThemedAlert {
    // The theme is fixed, but the steps shown still come from the current sale's data.
    static EndlessSaleBaseAlert* create() { return EndlessSaleBaseAlert::create(id); }
};

using EndlessSaleAlert6X_1 = EndlessSaleThemedAlert<101>;
using EndlessSaleAlert6X_2 = EndlessSaleThemedAlert<102>;
using EndlessSaleAlert6X_3 = EndlessSaleThemedAlert<103>;
using EndlessSaleAlert6X_Halloween = EndlessSaleThemedAlert<301>;
using EndlessSaleAlert6X_SaintPatrick = EndlessSaleThemedAlert<302>;
using EndlessSaleAlert6X_Football = EndlessSaleThemedAlert<303>;
using EndlessSaleAlert3X_1 = EndlessSaleThemedAlert<201>;
using EndlessSaleAlert3X_2 = EndlessSaleThemedAlert<202>;
using EndlessSaleAlert3X_MothersDay = EndlessSaleThemedAlert<401>;
using EndlessSaleAlert3X_Christmas = EndlessSaleThemedAlert<402>;
using EndlessSaleAlert3X_Valentine = EndlessSaleThemedAlert<403>;
using EndlessSaleAlert3X_Football = EndlessSaleThemedAlert<404>;
