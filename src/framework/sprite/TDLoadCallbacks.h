#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Ptr.h"
#include "engine/base/Ref.h"

namespace tandrel2d {

// Who waits for one file, with what should be called. Targets are kept alive until they have their answer.
template <class Result>
class TDLoadCallbacks : public engine::Ref {
public:
    using Function = std::function<void(Result*)>;

    explicit TDLoadCallbacks(std::string file) : file_(std::move(file)) {}
    const std::string& getFile() const { return file_; }

    // A target that waits already is not added again.
    void addCallback(engine::Ref* target, Function function) {
        if (!containsTarget(target)) callbacks_.push_back({target, std::move(function)});
    }
    bool containsTarget(const engine::Ref* target) const {
        return target && find(target) < callbacks_.size();
    }
    void removeCallback(const engine::Ref* target) {
        if (!containsTarget(target)) return;
        const auto at = callbacks_.begin() + find(target);
        const Callback gone = std::move(*at);
        callbacks_.erase(at);
    }

protected:
    void answer(Result* result) {
        for (const Callback& callback : std::vector<Callback>(callbacks_))
            if (callback.function) callback.function(result);
    }

private:
    struct Callback {
        engine::Ptr<engine::Ref> target;
        Function function;
    };
    std::size_t find(const engine::Ref* target) const {
        std::size_t i = 0;
        while (i < callbacks_.size() && callbacks_[i].target.get() != target) ++i;
        return i;
    }

    std::string file_;
    std::vector<Callback> callbacks_;
};

}  // namespace tandrel2d
