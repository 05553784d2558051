#pragma once

#include <string>

#include "framework/coding/TDCoder.h"
#include "framework/value/TDData.h"

namespace tandrel2d {

// Keeps records and values in enciphered JSON files. An empty key means plain JSON. A save is written beside
// its file and renamed over it, main file first, backup second: whenever the process dies, one of the two is
// whole. While a SaveSet is open, saves go into it. Game thread only.
class TDKeyedArchiver {
public:
    // On success the record's tree counts as unchanged. In an open set success means that it was taken.
    static bool saveToFileWithBackup(TDCoding* record, const std::string& path, const std::string& backupPath,
                                     const std::string& key);
    // Null when neither file can be read. Such files are not lost: the next save puts them aside.
    static TDCoder* loadFromFileWithFallback(const std::string& path, const std::string& backupPath,
                                             const std::string& key);

    static bool archiveObjectToFileSafely(TDCoding* record, const std::string& path, const std::string& key);

    // These write straight to the file.
    static bool archiveObjectToFile(TDCoding* record, const std::string& path, const std::string& key);
    static bool archiveDictionaryToFile(const TDDictionary* dictionary, const std::string& path,
                                        const std::string& key);
    static bool archiveArrayToFile(const TDArray* array, const std::string& path, const std::string& key);
    static bool archiveStringToFile(const std::string& text, const std::string& path, const std::string& key);

    // `ok`, which may be null, says whether there is a result. Data is deciphered in place.
    static TDCoder* unarchiveObjectWithFile(const std::string& path, const std::string& key,
                                            bool* ok = nullptr);
    static TDCoder* unarchiveObjectWithData(TDData* data, const std::string& key, bool* ok = nullptr);
    static TDDictionary* unarchiveDictionaryWithFile(const std::string& path, const std::string& key,
                                                     bool* ok = nullptr);
    static TDDictionary* unarchiveDictionaryWithData(TDData* data, const std::string& key,
                                                     bool* ok = nullptr);
    static TDArray* unarchiveArrayWithFile(const std::string& path, const std::string& key,
                                           bool* ok = nullptr);
    static TDArray* unarchiveArrayWithData(TDData* data, const std::string& key, bool* ok = nullptr);
    static std::string unarchiveStringWithFile(const std::string& path, const std::string& key,
                                               bool* ok = nullptr);
    static std::string unarchiveStringWithData(TDData* data, const std::string& key, bool* ok = nullptr);
};

}  // namespace tandrel2d
