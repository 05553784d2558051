#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Mixer;

// Plays one background track (MP3). Game thread only.
class MusicPlayer {
public:
    static MusicPlayer& shared();

    bool play(std::string_view name, bool loop);  // from the beginning, in place of what plays
    void pause();
    void resume();
    void stop();
    bool isPlaying() const;  // true at once after play and resume, false after pause and stop

    float getVolume() const { return volume_; }
    void setVolume(float volume);  // 0 to 1, also for later tracks

    void preload(std::string_view name);
    void end();  // lets go of the device; the next call opens it again
    // For a device that has gone: what plays begins anew on another one. False while there is none.
    bool reopen();

private:
    using Track = std::shared_ptr<void>;  // the mixer names its type differently in each release

    MusicPlayer() = default;
    Track load(std::string_view name);

    std::shared_ptr<Mixer> mixer_;
    std::map<std::string, Track, std::less<>> tracks_;  // a null track is damaged or missing
    Track playing_;
    std::string name_;  // of what plays
    bool loop_ = false, paused_ = false;
    float volume_ = 1;
};

}  // namespace engine
