#pragma once

#include <list>
#include <string>
#include <vector>

#include "framework/coding/TDCoding.h"
#include "framework/value/TDData.h"

namespace tandrel2d {

// Several save files written as one state: however the process ends, the next start finds all of them new or
// all of them old. Game thread only.
//
//     SaveSet set;
//     user->save();  // TDKeyedArchiver::saveToFileWithBackup puts the bytes into the open set
//     app->save();
//     set.closeLater();  // the game goes on while the disk writes
//
// Sets are written one after the other. A set that is made while another is open joins it. The main files of
// a set lie in one folder, their backups there or in folders below it.
class SaveSet {
public:
    // At the start, before anything is loaded: carries an interrupted set out to its end, or removes what it
    // left behind.
    static void finishInterrupted(const std::string& folder);

    SaveSet();
    ~SaveSet() { close(); }
    SaveSet(const SaveSet&) = delete;
    SaveSet& operator=(const SaveSet&) = delete;

    // The record counts as unchanged from now on, and as changed again if the set can't be written. Neither
    // the backup path nor the record must be there.
    void put(const std::string& path, const std::string& backupPath, engine::Ptr<TDData> bytes,
             TDCoding* record);

    // Writes everything, the main files in the order in which they were put, then the backups. The files of a
    // set that has joined another are written with that one.
    bool close();
    // The same on another thread. Records that could not be written count as changed again by the next set.
    void closeLater();
    // Waits until all sets are written; false when one could not be.
    static bool finish();

private:
    struct Save {
        std::string path, backupPath;
        engine::Ptr<TDData> bytes;
        engine::Ptr<TDCoding> record;
    };
    struct Writing;

    static bool write(const std::vector<Save>& saves);
    static std::list<Writing>& writings();  // the earliest first
    static bool takeBack(bool waits);

    SaveSet& outermost_;
    std::vector<Save> saves_;
};

}  // namespace tandrel2d
