#include "engine/java/JavaBridge.h"

#include <unicode/ustring.h>

#include <algorithm>
#include <atomic>
#include <mutex>
#include <type_traits>
#include <unordered_map>

#include "engine/base/Log.h"

namespace engine::java {
namespace {

struct Method {
    jclass type = nullptr;  // a global reference, kept for the life of the process
    jmethodID id = nullptr;
};

std::atomic<JavaVM*> machine = nullptr;
// Threads that native code attached look classes up in the system's loader, which on a phone knows nothing of
// the app: so the loader of the thread that loaded this library is kept.
jobject appLoader = nullptr;

// Detaches a thread that was attached here when it ends; Java's own threads stay as they are.
struct Attachment {
    bool attached = false;
    ~Attachment() {
        if (attached) machine.load()->DetachCurrentThread();
    }
};

// Everything that a call makes on the Java side goes with it.
class LocalFrame {
public:
    LocalFrame(JNIEnv* env, jint capacity) : env_(env), pushed_(env->PushLocalFrame(capacity) == JNI_OK) {}
    ~LocalFrame() {
        if (pushed_) env_->PopLocalFrame(nullptr);
    }
    LocalFrame(const LocalFrame&) = delete;
    LocalFrame& operator=(const LocalFrame&) = delete;
    explicit operator bool() const { return pushed_; }

private:
    JNIEnv* env_;
    bool pushed_;
};

bool clearException(JNIEnv* env) {
    if (!env->ExceptionCheck()) return false;
    env->ExceptionClear();
    return true;
}

jclass loadClass(JNIEnv* env, std::string name) {
    if (!appLoader) return env->FindClass(name.c_str());
    std::replace(name.begin(), name.end(), '/', '.');
    const jmethodID load = env->GetMethodID(env->FindClass("java/lang/ClassLoader"), "loadClass",
                                            "(Ljava/lang/String;)Ljava/lang/Class;");
    return static_cast<jclass>(env->CallObjectMethod(appLoader, load, toJava(env, name)));
}

Method lookUp(JNIEnv* env, const char* className, const char* method, const char* signature) {
    const LocalFrame frame(env, 8);
    if (!frame) return {};
    const jclass type = loadClass(env, className);
    if (clearException(env) || !type) return {};
    const jmethodID id = env->GetStaticMethodID(type, method, signature);
    if (clearException(env) || !id) return {};
    return {static_cast<jclass>(env->NewGlobalRef(type)), id};
}

Method find(JNIEnv* env, const char* className, const char* method, const std::string& signature) {
    static std::mutex mutex;
    static std::unordered_map<std::string, Method> known;
    const std::string name = std::string(className) + '.' + method + signature;
    {
        const std::lock_guard lock(mutex);
        if (const auto found = known.find(name); found != known.end()) return found->second;
    }
    // Outside the lock: loading a class runs its Java code, which may call back into the bridge.
    const Method looked = lookUp(env, className, method, signature.c_str());
    const std::lock_guard lock(mutex);
    const auto [entry, added] = known.emplace(name, looked);
    if (added && !looked.id) log("No Java method " + name);
    return entry->second;
}

template <class T>
constexpr const char* signatureOf() {
    if constexpr (std::is_void_v<T>) return "V";
    if constexpr (std::is_same_v<T, bool>) return "Z";
    if constexpr (std::is_same_v<T, int32_t>) return "I";
    if constexpr (std::is_same_v<T, int64_t>) return "J";
    if constexpr (std::is_same_v<T, float>) return "F";
    if constexpr (std::is_same_v<T, double>) return "D";
    if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, std::string_view>)
        return "Ljava/lang/String;";
    if constexpr (std::is_same_v<T, std::vector<std::string>> ||
                  std::is_same_v<T, std::span<const std::string>>)
        return "[Ljava/lang/String;";
    if constexpr (std::is_same_v<T, std::vector<int32_t>>) return "[I";
}

template <class Result>
std::string signatureOf(std::initializer_list<Argument> arguments) {
    std::string signature = "(";
    for (const Argument& argument : arguments)
        signature += std::visit(
            [](const auto& value) { return signatureOf<std::decay_t<decltype(value)>>(); }, argument);
    return signature + ')' + signatureOf<Result>();
}

struct ToValue {
    JNIEnv* env;
    jvalue operator()(bool value) const { return {.z = value}; }
    jvalue operator()(int32_t value) const { return {.i = value}; }
    jvalue operator()(int64_t value) const { return {.j = value}; }
    jvalue operator()(float value) const { return {.f = value}; }
    jvalue operator()(double value) const { return {.d = value}; }
    jvalue operator()(std::string_view value) const { return {.l = toJava(env, value)}; }
    jvalue operator()(std::span<const std::string> value) const { return {.l = toJava(env, value)}; }
};

std::vector<int32_t> toInts(JNIEnv* env, jintArray numbers) {
    if (!numbers) return {};
    std::vector<int32_t> result(env->GetArrayLength(numbers));
    env->GetIntArrayRegion(numbers, 0, static_cast<jsize>(result.size()), result.data());
    return result;
}

template <class Result>
Result invoke(JNIEnv* env, const Method& method, const jvalue* values) {
    const auto [type, id] = method;
    if constexpr (std::is_void_v<Result>) env->CallStaticVoidMethodA(type, id, values);
    if constexpr (std::is_same_v<Result, bool>) return env->CallStaticBooleanMethodA(type, id, values);
    if constexpr (std::is_same_v<Result, int32_t>) return env->CallStaticIntMethodA(type, id, values);
    if constexpr (std::is_same_v<Result, int64_t>) return env->CallStaticLongMethodA(type, id, values);
    if constexpr (std::is_same_v<Result, float>) return env->CallStaticFloatMethodA(type, id, values);
    if constexpr (std::is_same_v<Result, double>) return env->CallStaticDoubleMethodA(type, id, values);
    if constexpr (std::is_class_v<Result>) {
        const jobject object = env->CallStaticObjectMethodA(type, id, values);
        if (env->ExceptionCheck()) return {};
        if constexpr (std::is_same_v<Result, std::string>) return toText(env, static_cast<jstring>(object));
        if constexpr (std::is_same_v<Result, std::vector<int32_t>>)
            return toInts(env, static_cast<jintArray>(object));
    }
}

}  // namespace

JNIEnv* environment() {
    JavaVM* vm = machine;
    if (!vm) return nullptr;
    void* env = nullptr;
    if (vm->GetEnv(&env, JNI_VERSION_1_6) == JNI_OK) return static_cast<JNIEnv*>(env);
    thread_local Attachment attachment;
    if (vm->AttachCurrentThreadAsDaemon(&env, nullptr) != JNI_OK) return nullptr;
    attachment.attached = true;
    return static_cast<JNIEnv*>(env);
}

template <class Result>
Result call(const char* className, const char* method, std::initializer_list<Argument> arguments) {
    JNIEnv* env = environment();
    if (!env) return Result();
    const Method found = find(env, className, method, signatureOf<Result>(arguments));
    const LocalFrame frame(env, static_cast<jint>(arguments.size()) + 8);
    if (!found.id || !frame) {
        clearException(env);
        return Result();
    }
    std::vector<jvalue> values;
    values.reserve(arguments.size());
    for (const Argument& argument : arguments) values.push_back(std::visit(ToValue{env}, argument));
    if constexpr (std::is_void_v<Result>) {
        invoke<void>(env, found, values.data());
        if (env->ExceptionCheck()) logException(env, std::string(className) + '.' + method);
    } else {
        Result result = invoke<Result>(env, found, values.data());
        if (!env->ExceptionCheck()) return result;
        logException(env, std::string(className) + '.' + method);
        return Result();
    }
}

template void call<void>(const char*, const char*, std::initializer_list<Argument>);
template bool call<bool>(const char*, const char*, std::initializer_list<Argument>);
template int32_t call<int32_t>(const char*, const char*, std::initializer_list<Argument>);
template int64_t call<int64_t>(const char*, const char*, std::initializer_list<Argument>);
template float call<float>(const char*, const char*, std::initializer_list<Argument>);
template double call<double>(const char*, const char*, std::initializer_list<Argument>);
template std::string call<std::string>(const char*, const char*, std::initializer_list<Argument>);
template std::vector<int32_t> call<std::vector<int32_t>>(const char*, const char*,
                                                         std::initializer_list<Argument>);

bool hasMethod(const char* className, const char* method, const char* signature) {
    JNIEnv* env = environment();
    return env && find(env, className, method, signature).id;
}

bool logException(JNIEnv* env, std::string_view where) {
    const jthrowable exception = env->ExceptionOccurred();
    if (!exception) return false;
    env->ExceptionClear();
    const jmethodID describe =
        env->GetMethodID(env->FindClass("java/lang/Object"), "toString", "()Ljava/lang/String;");
    const auto text = static_cast<jstring>(env->CallObjectMethod(exception, describe));
    log(std::string(where) + " failed: " + (clearException(env) ? "" : toText(env, text)));
    return true;
}

// JNI's own UTF-8 functions speak a dialect without the characters beyond the basic plane: so UTF-16 crosses.
std::string toText(JNIEnv* env, jstring text) {
    if (!text) return {};
    std::u16string units(env->GetStringLength(text), u'\0');
    env->GetStringRegion(text, 0, static_cast<jsize>(units.size()), reinterpret_cast<jchar*>(units.data()));
    std::string result(units.size() * 3, '\0');
    int32_t length = 0;
    UErrorCode status = U_ZERO_ERROR;
    u_strToUTF8WithSub(result.data(), static_cast<int32_t>(result.size()), &length, units.data(),
                       static_cast<int32_t>(units.size()), 0xFFFD, nullptr, &status);
    result.resize(U_SUCCESS(status) ? length : 0);
    return result;
}

std::vector<std::string> toTexts(JNIEnv* env, jobjectArray texts) {
    std::vector<std::string> result(texts ? env->GetArrayLength(texts) : 0);
    for (std::size_t i = 0; i < result.size(); ++i) {
        const auto text = static_cast<jstring>(env->GetObjectArrayElement(texts, static_cast<jsize>(i)));
        result[i] = toText(env, text);
        env->DeleteLocalRef(text);
    }
    return result;
}

jstring toJava(JNIEnv* env, std::string_view text) {
    std::u16string units(text.size(), u'\0');
    int32_t length = 0;
    UErrorCode status = U_ZERO_ERROR;
    u_strFromUTF8WithSub(units.data(), static_cast<int32_t>(units.size()), &length, text.data(),
                         static_cast<int32_t>(text.size()), 0xFFFD, nullptr, &status);
    return env->NewString(reinterpret_cast<const jchar*>(units.data()), U_SUCCESS(status) ? length : 0);
}

jobjectArray toJava(JNIEnv* env, std::span<const std::string> texts) {
    const jclass type = env->FindClass("java/lang/String");
    const jobjectArray result = env->NewObjectArray(static_cast<jsize>(texts.size()), type, nullptr);
    env->DeleteLocalRef(type);
    for (std::size_t i = 0; result && i < texts.size(); ++i) {
        const jstring text = toJava(env, texts[i]);
        env->SetObjectArrayElement(result, static_cast<jsize>(i), text);
        env->DeleteLocalRef(text);
    }
    return result;
}

}  // namespace engine::java

// The virtual machine introduces itself when the app's Java part loads this library.
extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*) {
    using namespace engine::java;
    void* found = nullptr;
    if (vm->GetEnv(&found, JNI_VERSION_1_6) != JNI_OK) return JNI_ERR;
    auto* env = static_cast<JNIEnv*>(found);
    const jclass thread = env->FindClass("java/lang/Thread");
    const jobject current = env->CallStaticObjectMethod(
        thread, env->GetStaticMethodID(thread, "currentThread", "()Ljava/lang/Thread;"));
    if (env->ExceptionCheck()) return JNI_ERR;
    const jobject loader = env->CallObjectMethod(
        current, env->GetMethodID(thread, "getContextClassLoader", "()Ljava/lang/ClassLoader;"));
    if (env->ExceptionCheck()) return JNI_ERR;
    if (loader) appLoader = env->NewGlobalRef(loader);
    machine = vm;
    return JNI_VERSION_1_6;
}
