#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Node;
}
class AlertBoard;

// Every window and widget of the game by name, filled with sample records. Developers, tests and the program
// that takes pictures open them here. Who builds one adds it to the list of its folder.
struct GalleryEntry {
    std::string name;
    std::function<engine::Node*()> create;  // an alert, or any node
};

class Gallery {
public:
    static const std::vector<GalleryEntry>& entries();
    static const GalleryEntry* find(std::string_view name);  // null for an unknown name
    // On this layer: an alert as it opens in the game, any other node in the middle. Null when it can't be
    // made.
    static engine::Node* show(const GalleryEntry& entry, engine::Node* layer);
    // The window itself. What is none stands in one that a tap closes. Null likewise.
    static AlertBoard* createAlert(const GalleryEntry& entry);

private:
    // One list a folder, each in its own source.
    static std::vector<GalleryEntry> board();
    static std::vector<GalleryEntry> guides();
    static std::vector<GalleryEntry> itemInfo();
    static std::vector<GalleryEntry> liveOps();
    static std::vector<GalleryEntry> main();
    static std::vector<GalleryEntry> merge();
    static std::vector<GalleryEntry> missions();
    static std::vector<GalleryEntry> offers();  // of ui: sales, rewards and times
    static std::vector<GalleryEntry> ranking();
    static std::vector<GalleryEntry> restaurant();
    static std::vector<GalleryEntry> specialSales();
    static std::vector<GalleryEntry> seasonPass();
    static std::vector<GalleryEntry> settings();
    static std::vector<GalleryEntry> store();
    static std::vector<GalleryEntry> tools();  // of ui: moving texts and drawing
    static std::vector<GalleryEntry> orders();
    static std::vector<GalleryEntry> ui();
};
