#include <filesystem>
#include <functional>
#include <random>

#include "common/Constants.h"
#include "data/DataManager.h"
#include "data/LiveOpsManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "engine/scene/Scene.h"
#include "framework/AppConstants.h"
#include "framework/coding/TDKeyedArchiver.h"
#include "framework/date/TDDateOnline.h"
#include "framework/json/TDJson.h"
#include "merge/game/MergeGameLayer.h"
#include "restaurant/RestaurantLayer.h"
#include "support/GameFixture.h"
#include "support/RecordWindows.h"
#include "support/SavedRecords.h"

using namespace engine;
using namespace tandrel2d;
namespace fs = std::filesystem;

namespace {

// The game is started with damaged saves of somebody for whom every event runs.
class DamagedSaves : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        Clock::shared().startAt("2026-09-11 10:00:00");
        latePlayer();
        startEvents();
        for (TDCoding* const record : savedRecords()) record->dataChanged();
        DataManager::saveDataManager();
        DataManager::forget();
        fs::copy(data(), intact(), fs::copy_options::recursive);
        for (const auto& entry : fs::directory_iterator(data()))
            if (entry.is_regular_file()) names.push_back(entry.path().stem());
        std::sort(names.begin(), names.end());
    }
    void TearDown() override {
        TDDateOnline::setServerDate(nullptr);
        GameFixture::TearDown();
    }

    std::string data() const { return folder.path() + "Data"; }
    std::string intact() const { return folder.path() + "Intact"; }
    void restore() const {
        DataManager::forget();
        fs::remove_all(data());
        fs::copy(intact(), data(), fs::copy_options::recursive);
    }

    // The saved values of a file as text; changed, they go into the file and its backup.
    std::string read(const std::string& name) const {
        return TDKeyedArchiver::unarchiveStringWithFile(data() + "/" + name + ".bin", kGameEncryptKey);
    }
    void write(const std::string& name, const std::string& text, const std::string& key = kGameEncryptKey) {
        for (const std::string& path : {data() + "/" + name + ".bin", data() + "/Backup/" + name + "bk.bin"})
            TDKeyedArchiver::archiveStringToFile(text, path, key);
    }

    // What the records hold, in the order of `savedRecords`.
    static std::vector<std::string> load() {
        std::vector<std::string> all;
        for (TDCoding* const record : savedRecords()) {
            TDData text;
            TDJson::writeData(TDCoder::getEncodeObjectDictionary(record), &text);
            all.push_back(text.asString());
        }
        return all;
    }
    // Records that are read anew ask and tell each other as in any start of the game.
    static void play() {
        DataManager::loadGame();
        LiveOpsManager::getInstance()->checkActive();
        MergeData& merge = *DataManager::currentMergeData();
        merge.getOrderManager()->checkNewOrders();
        for (const auto& [key, item] : merge.getTilePageData()->getItemDatas()) item->getRemainSeconds();
        for (TDCoding* const record : savedRecords()) record->dataChanged();
        DataManager::saveDataManager();
        DataManager::forget();
    }

    static void open(Scene* scene) {
        auto* const layer = static_cast<LayerBoard*>(scene->getChildByTag(kSceneLayerTag));
        layer->load();
        layer->createView();
        Director::shared().replaceScene(scene);
        wait(2);
    }
    static void openScreens() {
        DataManager::loadGame();
        open(RestaurantLayer::scene(kLayerTypeNone, false));
        open(MergeGameLayer::scene());
        show(Node::create());
    }
    static void openWindows() {
        DataManager::loadGame();
        Node* const stage = Layer::create();
        show(stage);
        for (const RecordWindow& window : recordWindows())
            if (AlertBoard* const alert = window.create()) alert->showInNode(stage, true);
        for (int frames = 0; frames < 30; ++frames) frame(0.1f);
        show(Node::create());
        DataManager::forget();
    }

    std::vector<std::string> names;
};

// Puts something else in the place of one number, which may stand in a text.
std::string withOtherNumber(const std::string& text, std::mt19937& random) {
    constexpr const char* kValues[] = {"0",     "-1",   "7",  "99999", "2147483647", "-2147483648",
                                       "1e300", "null", "[]", "{}",    "true"};
    const auto isPart = [](char letter) {
        return std::isdigit(static_cast<unsigned char>(letter)) || letter == '.';
    };
    std::size_t begin = text.find(':', random() % text.size());  // keys stay
    while (begin < text.size() && !isPart(text[begin])) ++begin;
    std::size_t end = begin;
    while (end < text.size() && isPart(text[end])) ++end;
    if (begin >= end) return text;
    return text.substr(0, begin) + kValues[random() % std::size(kValues)] + text.substr(end);
}

}  // namespace

TEST_F(DamagedSaves, LoseOnlyWhatCannotBeRead) {
    const std::vector<std::string> whole = load();
    ASSERT_EQ(names.size(), whole.size());
    const struct {
        const char* name;
        std::function<void(const std::string&)> damage;
        bool isReadable;
    } kinds[] = {
        {"empty", [this](const std::string& name) { write(name, ""); }, false},
        {"cut", [this](const std::string& name) { write(name, read(name).substr(0, read(name).size() / 2)); },
         false},
        {"of another key", [this](const std::string& name) { write(name, read(name), "another!"); }, false},
        {"with unknown keys",
         [this](const std::string& name) {
             std::string text = read(name);
             const std::string values = "\"TDVK\":{";
             const std::size_t at = text.find(values) + values.size();
             write(name, text.insert(at, text[at] == '}' ? R"("zy":[1])" : R"("zy":[1],)"));
         },
         true},
    };
    for (const auto& kind : kinds) {
        for (const std::string& name : names) {
            restore();
            kind.damage(name);
            const std::vector<std::string> found = load();
            int lost = 0;
            for (std::size_t i = 0; i < whole.size(); ++i) lost += found[i] != whole[i];
            EXPECT_LE(lost, kind.isReadable ? 0 : 1) << name << " " << kind.name;
            play();
            const auto files = fs::directory_iterator(data());
            const auto asides = std::count_if(begin(files), end(files), [](const fs::directory_entry& file) {
                return file.path().string().find(".unreadable.") != std::string::npos;
            });
            EXPECT_EQ(asides, kind.isReadable ? 0 : 1) << name << " " << kind.name;
        }
    }
}

TEST_F(DamagedSaves, StartANewGameWhenNothingCanBeRead) {
    for (const std::string& name : names) write(name, read(name), "another!");
    openScreens();
    EXPECT_EQ(DataManager::currentMergeData()->getOrderLevel(), 1);
}

TEST_F(DamagedSaves, HoldNoNumberThatStopsTheGame) {
    isDrawn = false;
    std::mt19937 random(1);
    for (int round = 0; round < 30; ++round) {
        restore();
        for (const std::string& name : names) write(name, withOtherNumber(read(name), random));
        play();
        openWindows();
        if (round % 10 == 0) openScreens();
    }
}
