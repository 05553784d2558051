#include "common/VectorUtil.h"

#include "engine/base/Random.h"

std::mt19937& VectorUtil::getRandomEngine() { return engine::Random::shared().generator(); }
