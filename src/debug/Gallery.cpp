#include "debug/Gallery.h"

#include <algorithm>

#include "ui/AlertBoard.h"
#include "ui/Look.h"

using namespace engine;

namespace {

// A window around something that is none.
class ShownNode : public AlertBoard {
public:
    static ShownNode* create(Node* node) { return createAlert<ShownNode>(node); }
    explicit ShownNode(Node* node) : AlertBoard({.size = {1620, 2880}}, None), node_(node) {}

    bool createView() override {
        if (!AlertBoard::createView()) return false;
        put(this, node_.get(), anchor::middle);
        return true;
    }
    void onTouchEnded(Touch*, Event*) override { dismissAlert(); }

private:
    Ptr<Node> node_;
};

}  // namespace

const std::vector<GalleryEntry>& Gallery::entries() {
    static const std::vector<GalleryEntry> all = [] {
        std::vector<GalleryEntry> joined;
        for (const auto& list : {
                 board(),
                 guides(),
                 itemInfo(),
                 liveOps(),
                 main(),
                 merge(),
                 missions(),
                 offers(),
                 orders(),
                 ranking(),
                 restaurant(),
                 specialSales(),
                 seasonPass(),
                 settings(),
                 store(),
                 tools(),
                 ui(),
             })
            joined.insert(joined.end(), list.begin(), list.end());
        return joined;
    }();
    return all;
}

const GalleryEntry* Gallery::find(std::string_view name) {
    const auto found = std::ranges::find(entries(), name, &GalleryEntry::name);
    return found == entries().end() ? nullptr : &*found;
}

AlertBoard* Gallery::createAlert(const GalleryEntry& entry) {
    Node* const node = entry.create();
    auto* alert = dynamic_cast<AlertBoard*>(node);
    if (!alert && node) alert = ShownNode::create(node);
    if (alert) alert->setTestAlert(true);
    return alert;
}

Node* Gallery::show(const GalleryEntry& entry, Node* layer) {
    Node* const node = entry.create();
    auto* const alert = dynamic_cast<AlertBoard*>(node);
    if (!alert) return put(layer, node, anchor::middle);
    alert->setTestAlert(true);
    alert->showInNode(layer, true);
    return alert;
}
