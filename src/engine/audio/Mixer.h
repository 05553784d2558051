#pragma once

#include <memory>
#include <string>

struct Mix_Chunk;

namespace engine {

// The open sound device, shared by the players: it closes with the last of them. Without a real device it
// plays into nothing, so that the players behave alike everywhere.
class Mixer {
public:
    static std::shared_ptr<Mixer> open();  // null when even that fails
    ~Mixer();
    bool isSilent() const { return silent_; }

private:
    explicit Mixer(bool silent) : silent_(silent) {}
    const bool silent_;
};

// A decoded effect, in the device's form. Null for anything but sound OGG data; needs the open mixer.
std::shared_ptr<Mix_Chunk> decodeEffect(const std::string& bytes);

// The same effect played faster, and so higher, or slower.
std::shared_ptr<Mix_Chunk> retuned(const Mix_Chunk& effect, double speed);
double secondsOf(const Mix_Chunk& effect);

}  // namespace engine
