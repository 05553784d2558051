#include "framework/view/TDLayerBase.h"

namespace tandrel2d {

void TDLayerBase::onKeyReleased(engine::KeyCode key, engine::Event* event) {
    if (key != engine::KeyCode::Back || !isVisible() || event->isHandled()) return;
    if (onKeyBackAction()) event->setHandled(true);
}

}  // namespace tandrel2d
