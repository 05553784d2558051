#include "engine/base/Clock.h"
#include "engine/base/GameThread.h"
#include "engine/base/Log.h"
#include "engine/java/JavaBridge.h"
#include "engine/platform/MessageBox.h"
#include "engine/platform/Window.h"

// The native half of the Java class engine.Engine.
namespace engine::java {
namespace {

// Calls a one-method Java object once on the game thread and lets go of it there.
class Task {
public:
    Task(JNIEnv* env, jobject object) : object_(env->NewGlobalRef(object)) {}

    void run() const {
        finish([](JNIEnv* env, jobject object, jclass type) {
            env->CallVoidMethod(object, env->GetMethodID(type, "run", "()V"));
        });
    }
    void accept(int value) const {
        finish([value](JNIEnv* env, jobject object, jclass type) {
            env->CallVoidMethod(object, env->GetMethodID(type, "accept", "(I)V"), value);
        });
    }

private:
    template <class Call>
    void finish(const Call& call) const {
        JNIEnv* env = environment();
        if (!env || env->PushLocalFrame(8) != JNI_OK) return;
        call(env, object_, env->GetObjectClass(object_));
        logException(env, "A task of the Java part");
        env->PopLocalFrame(nullptr);
        env->DeleteGlobalRef(object_);
    }

    jobject object_;
};

}  // namespace
}  // namespace engine::java

using namespace engine;

extern "C" {

JNIEXPORT void JNICALL Java_engine_Engine_after(JNIEnv* env, jclass, jdouble seconds, jobject task) {
    GameThread::shared().runAfter(seconds, [task = java::Task(env, task)] { task.run(); });
}

JNIEXPORT jdouble JNICALL Java_engine_Engine_bootSeconds(JNIEnv*, jclass) {
    return Clock::shared().bootSeconds();
}

JNIEXPORT jlong JNICALL Java_engine_Engine_wallMicroseconds(JNIEnv*, jclass) {
    return Clock::shared().wallMicroseconds();
}

JNIEXPORT void JNICALL Java_engine_Engine_log(JNIEnv* env, jclass, jstring line) {
    log(java::toText(env, line));
}

JNIEXPORT void JNICALL Java_engine_Engine_cover(JNIEnv* env, jclass, jstring title) {
    if (Window* window = Window::current()) window->cover(java::toText(env, title));
}

JNIEXPORT void JNICALL Java_engine_Engine_uncover(JNIEnv*, jclass) {
    if (Window* window = Window::current()) window->uncover();
}

JNIEXPORT void JNICALL Java_engine_Engine_ask(JNIEnv* env, jclass, jstring title, jstring message,
                                              jobjectArray buttons, jobject answer) {
    showMessageBox(java::toText(env, title), java::toText(env, message), java::toTexts(env, buttons),
                   [task = java::Task(env, answer)](int pressed) { task.accept(pressed); });
}
}
