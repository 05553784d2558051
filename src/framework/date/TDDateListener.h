#pragma once

#include <functional>

#include "engine/base/Ptr.h"
#include "framework/date/TDDate.h"

namespace tandrel2d {

// Waits for the success or the failure of a fetch of the server's time. Its target, which it does not retain,
// removes it.
class TDDateListener : public engine::Ref {
public:
    using Success = std::function<void(TDDate*)>;
    using Failure = std::function<void()>;

    static TDDateListener* create(engine::Ref* target, Success success);
    static TDDateListener* create(engine::Ref* target, Failure failure);
    TDDateListener(engine::Ref* target, Success success)
        : success_(std::move(success)), isSuccess_(true), target_(target) {}
    TDDateListener(engine::Ref* target, Failure failure)
        : failure_(std::move(failure)), isSuccess_(false), target_(target) {}

    void successCallback(TDDate* date) const;
    void failureCallback() const;
    bool isSuccess() const { return isSuccess_; }
    engine::Ref* getTarget() const { return target_; }

private:
    Success success_;
    Failure failure_;
    bool isSuccess_;
    engine::Ref* target_;
};

}  // namespace tandrel2d
