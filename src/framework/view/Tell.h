#pragma once

#include <functional>
#include <utility>

namespace tandrel2d {

// Calls a member that owners assign. It may be empty, and the call may replace it or destroy its object: so a
// copy runs.
template <class... Parameters, class... Arguments>
void tell(std::function<void(Parameters...)> callback, Arguments&&... arguments) {
    if (callback) callback(std::forward<Arguments>(arguments)...);
}

}  // namespace tandrel2d
