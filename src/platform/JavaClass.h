#pragma once

#include <initializer_list>

#include "engine/java/JavaBridge.h"

// A class of the app's Java part, by its path there:
//     constexpr JavaClass NetworkManager_Android{"Network/NetworkManager"};
//     NetworkManager_Android.call<bool>("isNetworkAvailable")
struct JavaClass {
    const char* path;

    template <class Result = void>
    Result call(const char* method, std::initializer_list<engine::java::Argument> arguments = {}) const {
        return engine::java::call<Result>(path, method, arguments);
    }
    bool has(const char* method, const char* signature) const {
        return engine::java::hasMethod(path, method, signature);
    }
};
