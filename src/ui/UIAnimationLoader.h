/*
 * Keeps the interface for numbered armatures and particles, with queries that give fixed answers:
 * no resource counts as loaded, names and lists are empty, and armatures and particle systems are
 * null. Only playArmature and didPlayArmature do any work, on an armature that the caller passes
 * in.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/particle/ParticleSystem.h"
#include "engine/skeleton/ArmatureNode.h"

// Animations of the older kind, by number. None of them is left.
class UIAnimationLoader : public engine::Ref {
public:
    using MovementKind = engine::ArmatureNode::Movement;

    static UIAnimationLoader* sharedInstance();

    bool isLoaded(int resource) const { return false; }
    void load(int resource) {}
    void unload(int resource) {}
    std::string getArmatureJsonFile(int resource) const { return {}; }
    std::vector<std::string> getTextureFiles(int resource) const { return {}; }

    // Null for every number; playArmature returns at once on null, so the result can be passed
    // straight on.
    engine::ArmatureNode* getArmature(int animation) const { return nullptr; }
    int getAnimationRes(int animation) const { return 0; }
    std::string getArmatureName(int animation) const { return {}; }
    void playArmature(engine::ArmatureNode* armature, const std::string& movement, bool removesWhenDone,
                      bool loops);
    void didPlayArmature(engine::ArmatureNode* armature, MovementKind kind, const std::string& movement);

    engine::ParticleSystem* getPartcile(int particle) const { return nullptr; }
    std::string getParticleFile(int particle) const { return {}; }
    void unloadPartcile(int particle) {}
    std::vector<std::string> getParticleTextureFiles(int particle) const { return {}; }
};
