#pragma once

#include <map>
#include <string>

#include "engine/base/Value.h"
#include "engine/particle/ParticleSystem.h"

enum GameParticleType : int {
    kParticleReward = 32,  // rises behind what was won
};

// Makes particle effects by number. Their descriptions are read once.
class GameParticleManager {
public:
    static GameParticleManager* getInstance();

    static std::string getParticleFile(int type);              // empty for an unknown number
    engine::ParticleSystem* createParticleWithType(int type);  // null without its file

private:
    std::map<int, engine::ValueMap> descriptions_;
};
