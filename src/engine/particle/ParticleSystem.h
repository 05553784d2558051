#pragma once

#include <string_view>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Value.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

namespace engine {

// Throws out small pictures that fly, change and fade. They start around the node's position and go with the
// node.
//
// A property list describes it; every entry may be left out. Lengths are points of the node, times are
// seconds, angles are degrees counter-clockwise from the right. An entry with a `Spread` beside it (`life`,
// `lifeSpread`) varies by that much in both directions from one particle to the next.
//     texture               picture file, in the folder that is given with the list
//     duration              how long particles are made; -1 (the default) without end
//     rate, maximum         particles a second, and how many live at once
//     life                  how long each lives
//     startSize, endSize    side of the square picture
//     startColor, endColor  lists of red, green, blue and alpha from 0 to 1; so are their spreads
//     speed, angle          at the start
//     gravity               {x,y}, the change of speed in a second
//     area                  {width,height} in which they start
//     additive              true: they add their light to what lies behind
class ParticleSystem : public Node {
public:
    static constexpr int kMostParticles = 10000;

    static ParticleSystem* create(const ValueMap& description, std::string_view textureFolder) {
        return engine::create<ParticleSystem>(description, textureFolder);
    }
    bool init(const ValueMap& description, std::string_view textureFolder);

    int getParticleCount() const { return static_cast<int>(particles_.size()); }

    void onEnter() override;
    void update(float seconds) override;
    void draw(Renderer& renderer, const Transform& transform, uint32_t flags) override;

private:
    struct Range {
        float middle = 0, spread = 0;
        float pick() const;
    };
    struct ColorRange {
        Range red, green, blue, alpha;
        Color4F pick() const;
    };
    struct Particle {
        Vec2 position, velocity;
        float age, life;
        float startSize, endSize;
        Color4F startColor, endColor;
    };

    Particle make() const;

    Ptr<Texture> texture_;
    float duration_ = -1, rate_ = 0;
    std::size_t maximum_ = 0;
    Range life_, startSize_, endSize_, speed_, angle_;
    ColorRange startColor_, endColor_;
    Vec2 gravity_;
    Size area_;
    bool additive_ = false;

    std::vector<Particle> particles_;
    float elapsed_ = 0;
    float due_ = 0;  // particles that are to be made, with the part that is not whole yet
};

}  // namespace engine
