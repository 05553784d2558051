#pragma once

namespace tandrel2d {

// How often anything has changed since the start: a record, or by the time what records answer. Whoever shows
// them compares it.
unsigned changes();
void didChange();

}  // namespace tandrel2d
