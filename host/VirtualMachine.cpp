#include "host/VirtualMachine.h"

#include <dlfcn.h>
#include <jni.h>

#include <array>
#include <clocale>
#include <string>

#include "engine/base/Log.h"
#include "engine/java/JavaBridge.h"
#include "engine/platform/Device.h"
#include "framework/coding/SaveSet.h"

namespace host {
namespace {

using CreateMachine = jint (*)(JavaVM**, void**, void*);

CreateMachine findJava() {
    void* library = dlopen(VELMORRAND_JVM, RTLD_NOW | RTLD_GLOBAL);
    return library ? reinterpret_cast<CreateMachine>(dlsym(library, "JNI_CreateJavaVM")) : nullptr;
}

// A small heap and no second compiler: the stand-ins do little, and the game should start at once.
// -Xrs leaves the signals to the process, so that Ctrl-C ends it.
JavaVM* createMachine(CreateMachine create) {
    static std::string classPath = "-Djava.class.path=" VELMORRAND_JAR;
    std::array options{JavaVMOption{classPath.data(), nullptr},
                       JavaVMOption{const_cast<char*>("-Xmx32m"), nullptr},
                       JavaVMOption{const_cast<char*>("-Xrs"), nullptr},
                       JavaVMOption{const_cast<char*>("-XX:+UseSerialGC"), nullptr},
                       JavaVMOption{const_cast<char*>("-XX:TieredStopAtLevel=1"), nullptr},
                       JavaVMOption{const_cast<char*>("-XX:-UsePerfData"), nullptr}};
    JavaVMInitArgs arguments{JNI_VERSION_10, static_cast<jint>(options.size()), options.data(), JNI_FALSE};
    JavaVM* machine = nullptr;
    void* env = nullptr;
    const jint answer = create(&machine, &env, &arguments);
    std::setlocale(LC_ALL, "C");  // it has taken over the desktop's, where 1.5 may be "1,5"
    return answer == JNI_OK ? machine : nullptr;
}

// The machine loads the very file that this process already uses: a second copy would have its own services.
bool loadGame(JNIEnv* env) {
    Dl_info game{};
    if (!dladdr(reinterpret_cast<void*>(&engine::java::environment), &game)) return false;
    const jclass type = env->FindClass("host/Library");
    if (!type) return false;
    const jmethodID load = env->GetStaticMethodID(type, "load", "(Ljava/lang/String;)V");
    env->CallStaticVoidMethod(type, load, engine::java::toJava(env, game.dli_fname));
    return !env->ExceptionCheck();
}

jboolean areSavesWaiting(JNIEnv*, jclass) { return !tandrel2d::SaveSet::finish(); }

bool registerFunctions(JNIEnv* env) {
    const JNINativeMethod areWaiting{const_cast<char*>("areWaiting"), const_cast<char*>("()Z"),
                                     reinterpret_cast<void*>(areSavesWaiting)};
    const jclass type = env->FindClass("host/Saves");
    return type && env->RegisterNatives(type, &areWaiting, 1) == JNI_OK;
}

}  // namespace

bool VirtualMachine::start() {
    const CreateMachine create = findJava();
    JavaVM* machine = create ? createMachine(create) : nullptr;
    void* env = nullptr;
    if (!machine || machine->GetEnv(&env, JNI_VERSION_10) != JNI_OK) {
        engine::log("No Java virtual machine: its part of the app answers nothing");
        return false;
    }
    const bool loaded = loadGame(static_cast<JNIEnv*>(env)) && registerFunctions(static_cast<JNIEnv*>(env));
    engine::java::logException(static_cast<JNIEnv*>(env), "Loading the game into the virtual machine");
    machine->DetachCurrentThread();
    return loaded;
}

void VirtualMachine::setOption(std::string_view name, std::string_view value) {
    engine::java::call("host/Options", "set", {name, value});
}

void VirtualMachine::setLanguage(std::string_view code) {
    engine::Device::setLocale(code);
    setOption("language", code);
}

std::string VirtualMachine::startTimeServer() {
    return engine::java::call<std::string>("host/TimeServer", "start");
}

}  // namespace host
