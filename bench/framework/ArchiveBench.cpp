#include <benchmark/benchmark.h>
#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include "engine/base/Create.h"
#include "engine/files/Files.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/coding/TDEncryptRC4.h"
#include "framework/coding/TDKeyedArchiver.h"

using namespace tandrel2d;

namespace {

constexpr char kKey[] = "benchkey";
constexpr int kPages = 50;
constexpr int kItemsPerPage = 99;  // with the pages 5000 records

// As large as an item of a player's board.
struct Item : TDCoding {
    using TDCoding::TDCoding;

    void encodeWithCoder(TDCoder* coder) override {
        coder->encodeIntForKey(id, "1");
        coder->encodeIntForKey(level, "2");
        coder->encodeIntForKey(column, "3");
        coder->encodeIntForKey(row, "4");
        coder->encodeDoubleForKey(beginTime, "5");
        coder->encodeDoubleForKey(endTime, "6");
        coder->encodeBoolForKey(isLocked, "7");
        coder->encodeStringForKey(order, "8");
        coder->encodeStringForKey(note, "9");
    }
    void initWithCoder(TDCoder* coder) override {
        id = coder->decodeIntForKey("1");
        level = coder->decodeIntForKey("2");
        column = coder->decodeIntForKey("3");
        row = coder->decodeIntForKey("4");
        beginTime = coder->decodeDoubleForKey("5");
        endTime = coder->decodeDoubleForKey("6");
        isLocked = coder->decodeBoolForKey("7");
        if (const TDString* text = coder->decodeStringForKey("8")) order = text->getString();
        if (const TDString* text = coder->decodeStringForKey("9")) note = text->getString();
    }

    int id = 100231, level = 7, column = 3, row = 5;
    double beginTime = 1735086712.25, endTime = 1735090312.5;
    bool isLocked = true;
    std::string order = "10021,10034,10088,20001,20417,30002",
                note = "a few words about where the item came from";
};

template <class Child>
struct List : TDCoding {
    using TDCoding::TDCoding;

    void fill(int count) {
        for (int i = 0; i < count; ++i) children.add(engine::make<Child>(codingMark));
    }
    void encodeWithCoder(TDCoder* coder) override { coder->encodeArrayForKey(&children, "1"); }
    void initWithCoder(TDCoder* coder) override {
        children.clear();
        for (engine::Ref* element : *coder->decodeArrayForKey("1")) {
            const auto child = engine::make<Child>(codingMark);
            child->initWithCoder(valueCast<TDCoder>(element));
            children.add(child);
        }
    }

    TDArray children;
};

struct Page : List<Item> {
    using List::List;
};

// A tree and its two files.
struct Tree {
    Tree() {
        root.fill(kPages);
        for (engine::Ref* page : root.children) static_cast<Page*>(page)->fill(kItemsPerPage);
        TDKeyedArchiver::saveToFileWithBackup(&root, main, backup, kKey);
        engine::ReleasePool::shared().drain();
    }

    std::string json() const { return TDKeyedArchiver::unarchiveStringWithFile(main, kKey); }

    const TemporaryFolder folder;
    const std::string main = folder.path() + "data.bin", backup = folder.path() + "databk.bin";
    List<Page> root;
};

void SaveTree(benchmark::State& state) {
    Tree tree;
    for (auto _ : state) {
        if (!TDKeyedArchiver::saveToFileWithBackup(&tree.root, tree.main, tree.backup, kKey))
            state.SkipWithError("save");
        engine::ReleasePool::shared().drain();
    }
    state.counters["bytes"] = tree.json().size();
}
BENCHMARK(SaveTree)->Unit(benchmark::kMillisecond);

void SaveTreeByHand(benchmark::State& state) {
    const Tree tree;
    rapidjson::Document document;
    document.Parse(tree.json().c_str());
    for (auto _ : state) {
        rapidjson::StringBuffer buffer;
        rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
        document.Accept(writer);
        TDData data(buffer.GetString(), buffer.GetSize());
        TDEncryptRC4::encrypt(&data, kKey);
        data.writeToFile(tree.main, true);
        engine::Files::shared().sync(tree.main);
        data.writeToFile(tree.backup, true);
    }
}
BENCHMARK(SaveTreeByHand)->Unit(benchmark::kMillisecond);

void LoadTree(benchmark::State& state) {
    const Tree tree;
    for (auto _ : state) {
        List<Page> root;
        root.initWithCoder(TDKeyedArchiver::loadFromFileWithFallback(tree.main, tree.backup, kKey));
        engine::ReleasePool::shared().drain();
    }
}
BENCHMARK(LoadTree)->Unit(benchmark::kMillisecond);

void LoadTreeByHand(benchmark::State& state) {
    const Tree tree;
    for (auto _ : state) {
        TDData data;
        data.readFromFile(tree.main);
        TDEncryptRC4::decrypt(&data, kKey);
        rapidjson::Document document;
        document.Parse(reinterpret_cast<const char*>(data.bytes()), data.size());
        benchmark::DoNotOptimize(document.MemberCount());
    }
}
BENCHMARK(LoadTreeByHand)->Unit(benchmark::kMillisecond);

}  // namespace
