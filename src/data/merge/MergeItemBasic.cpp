/*
 * Supplies a single shared part, built on first request, that gives the base class's answers and
 * writes nothing to a save.
 */
#include "data/merge/MergeItemBasic.h"

namespace {

struct NoPart final : MergeItemBasic {
    using MergeItemBasic::MergeItemBasic;

    void encodeWithCoder(tandrel2d::TDCoder* coder) override {}
    void initWithCoder(tandrel2d::TDCoder* coder) override {}
};

}  // namespace

MergeItemBasic& MergeItemBasic::none() {
    static NoPart none(nullptr, 0, 0);
    return none;
}
