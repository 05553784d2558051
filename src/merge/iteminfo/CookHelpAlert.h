#pragma once

#include "ui/StagedAlert.h"

// Explains cooking in three pictures.
class CookHelpAlert : public StagedAlert {
public:
    static CookHelpAlert* create() { return createAlert<CookHelpAlert>(); }
    CookHelpAlert();

    bool createView() override;
};
