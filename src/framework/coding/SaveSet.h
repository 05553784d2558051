#pragma once

#include <optional>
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
// Sets are written one after the other. A set that is made while another is open joins it. What could not be
// written waits: every few seconds it is tried again, together with the next set as one state. A backup that
// can't be written drops out. The main files of all sets lie in one folder, their backups there or in folders
// below it.
class SaveSet {
public:
    // At the start, before anything is loaded: carries an interrupted set out to its end, or removes what it
    // left behind. Files that can't be put in place wait for the next set, or the next start.
    static void finishInterrupted(const std::string& folder);
    // What belongs into the place of this file and could not be put there.
    static std::optional<std::string> waitingFor(const std::string& path);

    // What lies in the place of this main file and of its backup can't be read. It is not lost: the first set
    // with this file puts it aside, or waits until it can.
    static void setUnreadable(const std::string& path, bool isUnreadable);

    SaveSet();
    ~SaveSet() { closeLater(); }
    SaveSet(const SaveSet&) = delete;
    SaveSet& operator=(const SaveSet&) = delete;

    // The record counts as unchanged from now on. Neither the backup path nor the record must be there.
    void put(const std::string& path, const std::string& backupPath, const TDData& bytes, TDCoding* record);

    // Another thread writes everything, the main files in the order in which they were put, then the backups.
    // The files of a set that has joined another are written with that one.
    void closeLater();
    // The same at once. False when it can't be: the records count as changed again, and nothing waits but a
    // set that is already in place in part.
    bool close();

    static bool isWriting();  // whether a set is on its way to the disk
    // Waits until all sets are written, and tries again what could not be; false when something still waits.
    static bool finish();

private:
    struct Save {
        std::string path, backupPath, bytes;  // one path may be empty
    };
    using Saves = std::vector<Save>;
    struct Disk;

    static Disk& disk();
    static void add(Saves& saves, Saves later);

    SaveSet& outermost_;
    Saves saves_;
    std::vector<engine::Ptr<TDCoding>> records_;
};

}  // namespace tandrel2d
