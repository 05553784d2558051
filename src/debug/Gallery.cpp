#include "debug/Gallery.h"

#include <algorithm>

#include "ui/AlertBoard.h"
#include "ui/Look.h"

using namespace engine;

const std::vector<GalleryEntry>& Gallery::entries() {
    static const std::vector<GalleryEntry> all = [] {
        std::vector<GalleryEntry> joined;
        for (const auto& list : {
                 board(),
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

Node* Gallery::show(const GalleryEntry& entry, Node* layer) {
    Node* const node = entry.create();
    auto* const alert = dynamic_cast<AlertBoard*>(node);
    if (!alert) return put(layer, node, anchor::middle);
    alert->setTestAlert(true);
    alert->showInNode(layer, true);
    return alert;
}
