#include "ui/GameParticleManager.h"

#include "engine/files/PropertyList.h"

using namespace engine;

namespace {

constexpr const char* kFolder = "Particle/";
constexpr const char* kFiles[] = {
    // from number 1
    "Effect_Butterfly",
    "Effect_Paws",
    "Particle_BonusCoins",
    "Particle_MapStar",
    "Particle_MapPortal",
    "Particle_Coloring",
    "Particle_Windmill",
    "Particle_ReadyExplode",
    "Particle_Tile",
    "Particle_DailyBonusGift",
    "Particle_DailyBonusGiftReward",
    "Particle_StarChestReward_1",
    "Particle_StarChestReward_2",
    "Particle_StarChestReward_3",
    "Particle_StarChestReward_4",
    "Particle_PortalEnter",
    "Particle_PortalExit",
    "Particle_Fireworks1",
    "Particle_Fireworks2",
    "Particle_VideoSpinReward_1",
    "Particle_VideoSpinReward_2",
    "Particle_SpecialOfferShine_1",
    "Particle_SpecialOfferShine_2",
    "Particle_Badge",
    "Particle_Christmas",
    "Particle_HardLevel_1",
    "Particle_HardLevel_2",
    "Particle_SuperHardLevel_1",
    "Particle_SuperHardLevel_2",
    "EnergyLight_Lizi1",
    "EnergyLight_Lizi2",
    "Effect_MonthlyBonus_Lizi1",
};

}  // namespace

GameParticleManager* GameParticleManager::getInstance() {
    static auto* manager = new GameParticleManager;  // never destroyed
    return manager;
}

std::string GameParticleManager::getParticleFile(int type) {
    if (type < 1 || type > static_cast<int>(std::size(kFiles))) return {};
    return std::string(kFolder) + kFiles[type - 1] + ".plist";
}

ParticleSystem* GameParticleManager::createParticleWithType(int type) {
    const std::string file = getParticleFile(type);
    if (file.empty()) return nullptr;
    ValueMap& description = descriptions_[type];
    if (description.empty()) description = readPropertyMap(file);
    return description.empty() ? nullptr : ParticleSystem::create(description, kFolder);
}
