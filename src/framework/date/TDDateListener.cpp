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

TDDateListenerHandler* TDDateListenerHandler::create(HandleAction action, TDDateListener* listener) {
    return engine::makePooled<TDDateListenerHandler>(action, listener, nullptr);
}

TDDateListenerHandler* TDDateListenerHandler::create(HandleAction action, engine::Ref* target) {
    return engine::makePooled<TDDateListenerHandler>(action, nullptr, target);
}

bool TDDateListenerHandler::removes(const TDDateListener* listener) const {
    switch (action_) {
        case kAdd: return false;
        case kRemoveSuccess: return listener->isSuccess() && listener->getTarget() == target_;
        case kRemoveFailure: return !listener->isSuccess() && listener->getTarget() == target_;
        case kRemoveAll: return !target_ || listener->getTarget() == target_;
    }
    return false;
}

}  // namespace tandrel2d
