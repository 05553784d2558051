#pragma once

#include "framework/view/TDTableLayer.h"
#include "ui/AlertBoard.h"

// Our other games.
class MoreGamesAlert : public AlertBoard, private tandrel2d::TDTableLayerDataSource {
public:
    static MoreGamesAlert* create() { return createAlert<MoreGamesAlert>(); }
    MoreGamesAlert();
    ~MoreGamesAlert() override;

    bool createView() override;

private:
    unsigned int tableLayerNumberOfRows(tandrel2d::TDTableLayer* table) override;
    tandrel2d::TDTableLayerCell* tableLayerCellForRow(tandrel2d::TDTableLayer* table,
                                                      unsigned int row) override;
};
