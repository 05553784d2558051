#pragma once

#include <tuple>
#include <vector>

#include "engine/base/Create.h"
#include "engine/base/Ptr.h"
#include "framework/coding/TDCoding.h"

// A record with a file of its own, which has a backup.
class SavedRecord : public tandrel2d::TDCoding {
public:
    virtual void load();  // without a readable file or backup it stays as it is
    // When it has changed, while the game goes on. False when that can't be: it stays changed.
    virtual bool save();

protected:
    explicit SavedRecord(const char* fileName) : fileName_(fileName) {}

private:
    const char* const fileName_;
};

// All such records of one owner, by their classes. Each is made and loaded when it is first asked for, and
// saved from then on.
template <class... Records>
class RecordList {
public:
    template <class Record>
    Record* get() {
        engine::Ptr<Record>& record = std::get<engine::Ptr<Record>>(records_);
        if (!record) {
            // It is in its place before it loads: others may ask for it while it is being read.
            record = engine::make<Record>();
            record->load();
        }
        return record;
    }
    std::vector<SavedRecord*> getAll() { return {get<Records>()...}; }
    void save() {
        const auto save = [](SavedRecord* record) {
            if (record) record->save();
        };
        (save(std::get<engine::Ptr<Records>>(records_)), ...);
    }

private:
    std::tuple<engine::Ptr<Records>...> records_;
};

// A loaded one that belongs to nobody yet.
template <class Record>
Record* loaded() {
    Record* const record = engine::makePooled<Record>();
    record->load();
    return record;
}
