#pragma once

// Whether what the mixer sends to the device becomes loud, or silent, before the patience is over. Real time
// passes meanwhile, but no frame.
[[nodiscard]] bool becomesLoud();
[[nodiscard]] bool becomesSilent();
