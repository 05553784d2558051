#include "common/EventManager.h"

#include "common/MergeTilePos.h"
#include "framework/event/TDEventCenter.h"
#include "framework/value/TDNumber.h"

void EventManager::post(const char* name, engine::Ref* payload) {
    tandrel2d::TDEventCenter::sharedInstance()->postEvent(name, payload);
}

void EventManager::postTile(const char* name, int row, int col) {
    post(name, MergeTilePos::create(row, col));
}

void EventManager::postNumber(const char* name, int value) { post(name, tandrel2d::TDNumber::create(value)); }
