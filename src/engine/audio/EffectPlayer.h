#pragma once

#include <array>
#include <condition_variable>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

struct Mix_Chunk;

namespace engine {

class Mixer;

// Plays short sounds (OGG), the same one also several times at once. Files are decoded on a thread of its
// own; an effect that is asked for before its file is ready starts as soon as it is. Short ones sound a
// little higher or lower each time, so that nobody tires of them.
class EffectPlayer {
public:
    static constexpr int none = -1;

    static EffectPlayer& shared();

    // Answers an id that no other play has, or none.
    int play(std::string_view name, bool loop = false, float volume = 1);
    // Ids of ended effects do nothing.
    void stop(int id);
    void pause(int id) { setPaused(id, true); }
    void resume(int id) { setPaused(id, false); }

    void preload(std::string_view name);
    void unload(std::string_view name);  // what plays of it plays on
    void end();                          // stops all and lets go of the device; the next play opens it again

    // In the background everything rests, and nothing new starts.
    void enterBackground() { setActive(false); }
    void enterForeground() { setActive(true); }
    bool isActive() const;

private:
    struct Effect {
        enum class State { Waiting, Ready, Unusable } state = State::Waiting;
        std::string path;
        std::shared_ptr<Mix_Chunk> sound;
    };
    struct Voice {
        int id = none;
        std::shared_ptr<Effect> effect;
        bool loop = false, paused = false;
        float volume = 1;
        std::shared_ptr<Mix_Chunk> sound = nullptr;  // as it is heard this time
    };
    static constexpr int kVoices = 64;

    EffectPlayer() = default;
    ~EffectPlayer() { end(); }
    std::shared_ptr<Effect> effectOf(std::string_view name);  // null when there is no file
    void decodeAll();
    void start(Voice voice);
    void setPaused(int id, bool paused);
    void setActive(bool active);
    void applyPauses();

    mutable std::mutex mutex_;  // guards everything below
    std::shared_ptr<Mixer> mixer_;
    std::map<std::string, std::shared_ptr<Effect>, std::less<>> effects_;  // null: missing, and said so
    std::deque<std::shared_ptr<Effect>> undecoded_;
    std::vector<Voice> unstarted_;       // their effects are not decoded yet
    std::array<Voice, kVoices> voices_;  // by channel of the mixer
    int lastId_ = 0;
    bool active_ = true;
    bool ending_ = false;
    std::condition_variable wake_;
    std::thread decoder_;
};

}  // namespace engine
