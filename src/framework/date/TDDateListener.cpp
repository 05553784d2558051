#include "framework/date/TDDateListener.h"

#include "engine/base/Create.h"

namespace tandrel2d {

TDDateListener* TDDateListener::create(engine::Ref* target, Success success) {
    return engine::makePooled<TDDateListener>(target, std::move(success));
}

TDDateListener* TDDateListener::create(engine::Ref* target, Failure failure) {
    return engine::makePooled<TDDateListener>(target, std::move(failure));
}

void TDDateListener::successCallback(TDDate* date) const {
    if (success_) success_(date);
}

void TDDateListener::failureCallback() const {
    if (failure_) failure_();
}

}  // namespace tandrel2d
