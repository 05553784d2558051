#pragma once

#include "ui/AlertBoard.h"

// Asks before the game ends.
class QuitGameAlert : public AlertBoard {
public:
    static QuitGameAlert* create() { return createAlert<QuitGameAlert>(); }
    QuitGameAlert();

    bool createView() override;

private:
    void quitMenuItemAction();

    Hold quitHold_;
};
