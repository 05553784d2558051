#include "common/FitResolution.h"

#include <algorithm>
#include <string>
#include <vector>

#include "engine/files/Files.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"
#include "framework/resolution/TDResolutionManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// Where pictures are looked for, the best first. Full-screen art is drawn once for all classes.
std::vector<std::string> artFolders(TDDefinitionType definition) {
    switch (definition) {
        case kDefinition480: return {"480P", "480P-R"};
        case kDefinition720: return {"720P", "720P-R", "480P-R"};
        case kDefinition1080: return {"1080P", "720P-R", "480P-R"};
        case kDefinition1620: return {"1620P", "1080P", "720P-R", "480P-R"};
        default: return {};
    }
}

}  // namespace

void fitResolution() {
    const TDResolutionManager* manager = TDResolutionManager::sharedInstance();
    // The game is played upright: a frame that is wider than tall gets bars at its sides.
    const Size design = manager->getDesignResolutionSize();
    Director::shared().getView()->setDesignSize(
        {std::min(design.width, design.height), std::max(design.width, design.height)});
    Director::shared().setContentScaleFactor(manager->getFitContentScale());
    Files::shared().setSearchFolders(artFolders(manager->getDefinition()));
}
