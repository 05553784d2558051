#include "engine/particle/ParticleSystem.h"

#include <cmath>
#include <numbers>

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/TextureCache.h"

namespace engine {
namespace {

const Value& entry(const ValueMap& map, std::string_view key) {
    static const Value none;
    const auto found = map.find(key);
    return found == map.end() ? none : found->second;
}

// What is no number must not reach a vertex.
float number(const Value& value, float fallback = 0) {
    const float read = value.isNone() ? fallback : value.asFloat();
    return std::isfinite(read) ? read : fallback;
}

float channel(const Value& color, std::size_t index, float fallback) {
    const ValueList& list = color.asList();
    return index < list.size() ? number(list[index]) : fallback;
}

float mix(float from, float to, float share) { return from + (to - from) * share; }

}  // namespace

bool ParticleSystem::init(const ValueMap& description, std::string_view textureFolder) {
    if (description.empty() || !Node::init()) return false;
    const auto read = [&](std::string_view key) { return number(entry(description, key)); };
    const auto range = [&](const std::string& key) { return Range{read(key), read(key + "Spread")}; };
    const auto colors = [&](const std::string& key) {
        const Value &color = entry(description, key), &spread = entry(description, key + "Spread");
        const auto each = [&](std::size_t i) { return Range{channel(color, i, 1), channel(spread, i, 0)}; };
        return ColorRange{each(0), each(1), each(2), each(3)};
    };

    const std::string texture = entry(description, "texture").asText();
    if (!texture.empty()) texture_ = TextureCache::shared().load(std::string(textureFolder) + texture);
    duration_ = number(entry(description, "duration"), -1);
    rate_ = read("rate");
    maximum_ = std::clamp(entry(description, "maximum").asInt(), 0, kMostParticles);
    life_ = range("life");
    startSize_ = range("startSize");
    endSize_ = range("endSize");
    startColor_ = colors("startColor");
    endColor_ = colors("endColor");
    speed_ = range("speed");
    angle_ = range("angle");
    gravity_ = parsePoint(entry(description, "gravity").asText());
    area_ = parseSize(entry(description, "area").asText());
    additive_ = entry(description, "additive").asBool();
    particles_.reserve(maximum_);
    return true;
}

void ParticleSystem::onEnter() {
    Node::onEnter();
    scheduleUpdate();
}

float ParticleSystem::Range::pick() const {
    return spread == 0 ? middle : middle + spread * (2 * Random::shared().unitFloat() - 1);
}

Color4F ParticleSystem::ColorRange::pick() const {
    return {red.pick(), green.pick(), blue.pick(), alpha.pick()};
}

ParticleSystem::Particle ParticleSystem::make() const {
    const float angle = angle_.pick() * std::numbers::pi_v<float> / 180, speed = speed_.pick();
    return {{Range{0, area_.width / 2}.pick(), Range{0, area_.height / 2}.pick()},
            {std::cos(angle) * speed, std::sin(angle) * speed},
            0,
            life_.pick(),
            startSize_.pick(),
            endSize_.pick(),
            startColor_.pick(),
            endColor_.pick()};
}

void ParticleSystem::update(float seconds) {
    for (Particle& particle : particles_) {
        particle.age += seconds;
        particle.velocity += gravity_ * seconds;
        particle.position += particle.velocity * seconds;
    }
    std::erase_if(particles_, [](const Particle& particle) { return !(particle.age < particle.life); });

    if (duration_ >= 0 && elapsed_ >= duration_) return;
    elapsed_ += seconds;
    due_ = std::min(due_ + rate_ * seconds, static_cast<float>(maximum_ - particles_.size()));
    for (; due_ >= 1; --due_) particles_.push_back(make());
}

void ParticleSystem::draw(Renderer& renderer, const Transform& transform, uint32_t flags) {
    if (!texture_ || getDisplayedOpacity() == 0) return;
    const Color3 tint = getDisplayedColor();
    for (const Particle& particle : particles_) {
        const float share = particle.life > 0 ? particle.age / particle.life : 0;
        const float half = std::max(mix(particle.startSize, particle.endSize, share), 0.0f) / 2;
        const Color4F &from = particle.startColor, &to = particle.endColor;
        const float alpha = std::clamp(mix(from.a, to.a, share), 0.0f, 1.0f) * getDisplayedOpacity() / 255;
        const Color4 color{toChannel(mix(from.r, to.r, share) * tint.r * alpha),
                           toChannel(mix(from.g, to.g, share) * tint.g * alpha),
                           toChannel(mix(from.b, to.b, share) * tint.b * alpha),
                           additive_ ? uint8_t{0} : toChannel(alpha * 255)};

        const auto [x, y] = particle.position;
        const auto corners = renderer.addQuad(getGlobalZOrder(), {texture_});
        corners[0] = {transform.apply(Vec2{x - half, y - half}), {0, 1}, color};
        corners[1] = {transform.apply(Vec2{x + half, y - half}), {1, 1}, color};
        corners[2] = {transform.apply(Vec2{x - half, y + half}), {0, 0}, color};
        corners[3] = {transform.apply(Vec2{x + half, y + half}), {1, 0}, color};
    }
}

}  // namespace engine
