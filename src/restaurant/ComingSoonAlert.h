#pragma once

#include "ui/AlertBoard.h"

// All is built: more restaurants will come.
class ComingSoonAlert : public AlertBoard {
public:
    static ComingSoonAlert* create() { return createAlert<ComingSoonAlert>(); }
    ComingSoonAlert();

    bool createView() override;
};
