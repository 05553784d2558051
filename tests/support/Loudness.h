#pragma once

#include <functional>

// Whether what the mixer sends to the device becomes loud, or silent, before the patience is over. Real time
// passes meanwhile, but no frame. A short sound is over before one listens, unless `act` makes it.
[[nodiscard]] bool becomesLoud(const std::function<void()>& act = {});
[[nodiscard]] bool becomesSilent();
