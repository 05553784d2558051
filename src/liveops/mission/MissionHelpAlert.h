#pragma once

#include "ui/HelpAlert.h"

class MissionHelpAlert : public HelpAlert {
public:
    static MissionHelpAlert* create() { return createAlert<MissionHelpAlert>(); }
    MissionHelpAlert();
};
