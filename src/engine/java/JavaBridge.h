#pragma once

#include <jni.h>

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// The way to the app's Java part: static methods by class and name, through real JNI.
// The signature follows from the arguments and the result, so the two can never disagree:
//     java::call<bool>("Ads/AdManager", "staticShowAdVideo", {muted, true})      // (ZZ)Z
// A missing class, method or virtual machine is no error: the call is skipped and answers false, 0 or empty.
// Works from any thread. Exported functions (`Java_...`) use toText and toJava for their own arguments.
namespace engine::java {

using Argument =
    std::variant<bool, int32_t, int64_t, float, double, std::string_view, std::span<const std::string>>;

// Results: void, bool, int32_t, int64_t, float, double, std::string, std::vector<int32_t>.
template <class Result = void>
Result call(const char* className, const char* method, std::initializer_list<Argument> arguments = {});

// Asks before arguments are built: hasMethod("Ads/AdManager", "isAdDisable", "()Z").
bool hasMethod(const char* className, const char* method, const char* signature);

// Texts are UTF-8 on this side and real Unicode on the other; null reads as empty, broken UTF-8 as U+FFFD.
std::string toText(JNIEnv* env, jstring text);
std::vector<std::string> toTexts(JNIEnv* env, jobjectArray texts);
jstring toJava(JNIEnv* env, std::string_view text);
jobjectArray toJava(JNIEnv* env, std::span<const std::string> texts);

// Ends a Java exception with a line in the log; answers whether there was one.
bool logException(JNIEnv* env, std::string_view where);

// The calling thread's environment, attached when needed; null without a virtual machine.
JNIEnv* environment();

}  // namespace engine::java
