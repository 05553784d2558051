#pragma once

#include "ui/AlertBoard.h"

// Explains how orders light the fire of flambe mode: one hands it on, or five light it together.
class FireModeHelpAlert : public AlertBoard {
public:
    static FireModeHelpAlert* create(bool isRelay) { return nullptr; }
};
