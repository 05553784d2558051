#include "merge/board/MergeMatrixHint.h"

using namespace engine;

void MergeMatrixHint::checkMergeHints(bool isNewPlayer, bool hasMultipleOrders) { hints_.clear(); }
