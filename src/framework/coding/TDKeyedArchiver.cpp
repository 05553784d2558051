#include "framework/coding/TDKeyedArchiver.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "framework/coding/SaveSet.h"
#include "framework/coding/TDEncryptRC4.h"
#include "framework/coding/TDFileHelper.h"
#include "framework/json/TDJson.h"
#include "framework/json/TDJsonReader.h"

namespace tandrel2d {
namespace {

// Fills the data with the enciphered JSON.
bool archive(const TDJsonSource& source, const std::string& key, TDData& data) {
    if (!TDJson::writeData(source, &data)) return false;
    TDEncryptRC4::encrypt(&data, key);
    return true;
}

bool archive(TDCoding* record, const std::string& key, TDData& data) {
    return archive(TDCoder::getEncodeObjectDictionary(record), key, data);
}

// The root of the deciphered JSON, or null when it is of another kind.
template <class Root>
Root* unarchive(TDData* data, const std::string& key) {
    if (!data) return nullptr;
    TDEncryptRC4::decrypt(data, key);
    const engine::Ptr<engine::Ref> root =
        TDJsonReader::read(std::string_view(reinterpret_cast<const char*>(data->bytes()), data->size()));
    return engine::pooled(engine::Ptr<Root>(dynamic_cast<Root*>(root.get())));
}

template <class T>
T* answer(T* result, bool* ok) {
    if (ok) *ok = result != nullptr;
    return result;
}

}  // namespace

bool TDKeyedArchiver::saveToFileWithBackup(TDCoding* record, const std::string& path,
                                           const std::string& backupPath, const std::string& key) {
    TDData data;
    if (!record || path.empty() || backupPath.empty() || !archive(record, key, data)) return false;
    SaveSet set;
    set.put(path, backupPath, data, record);
    return set.close();
}

TDCoder* TDKeyedArchiver::loadFromFileWithFallback(const std::string& path, const std::string& backupPath,
                                                   const std::string& key) {
    if (path.empty()) return nullptr;
    SaveSet::setUnreadable(path, false);
    if (const std::optional<std::string> bytes = SaveSet::waitingFor(path)) {
        TDData data(*bytes);
        if (TDCoder* coder = unarchiveObjectWithData(&data, key)) return coder;
    }
    if (TDCoder* coder = unarchiveObjectWithFile(path, key)) return coder;
    if (TDCoder* coder = unarchiveObjectWithFile(backupPath, key)) {
        engine::log("Warning: the backup stands in for the unreadable save " + path);
        TDFileHelper::copyFile(backupPath, path);
        return coder;
    }
    if (engine::Files::shared().exists(path) || engine::Files::shared().exists(backupPath)) {
        engine::log("Warning: neither the save nor its backup can be read: " + path);
        SaveSet::setUnreadable(path, true);
    }
    return nullptr;
}

bool TDKeyedArchiver::archiveObjectToFileSafely(TDCoding* record, const std::string& path,
                                                const std::string& key) {
    TDData data;
    if (!record || path.empty() || !archive(record, key, data)) return false;
    SaveSet set;
    set.put(path, "", data, nullptr);
    return set.close();
}

bool TDKeyedArchiver::archiveObjectToFile(TDCoding* record, const std::string& path, const std::string& key) {
    return archiveDictionaryToFile(TDCoder::getEncodeObjectDictionary(record), path, key);
}

bool TDKeyedArchiver::archiveDictionaryToFile(const TDDictionary* dictionary, const std::string& path,
                                              const std::string& key) {
    TDData data;
    return dictionary && !path.empty() && archive(dictionary, key, data) && data.writeToFile(path, true);
}

bool TDKeyedArchiver::archiveArrayToFile(const TDArray* array, const std::string& path,
                                         const std::string& key) {
    TDData data;
    return array && !path.empty() && archive(array, key, data) && data.writeToFile(path, true);
}

bool TDKeyedArchiver::archiveStringToFile(const std::string& text, const std::string& path,
                                          const std::string& key) {
    TDData data(text);
    TDEncryptRC4::encrypt(&data, key);
    return data.writeToFile(path, true);
}

TDCoder* TDKeyedArchiver::unarchiveObjectWithFile(const std::string& path, const std::string& key, bool* ok) {
    TDData data;
    return unarchiveObjectWithData(data.readFromFile(path) ? &data : nullptr, key, ok);
}

TDCoder* TDKeyedArchiver::unarchiveObjectWithData(TDData* data, const std::string& key, bool* ok) {
    return answer(TDCoder::decodeDictionaryToObject(unarchiveDictionaryWithData(data, key)), ok);
}

TDDictionary* TDKeyedArchiver::unarchiveDictionaryWithFile(const std::string& path, const std::string& key,
                                                           bool* ok) {
    TDData data;
    return unarchiveDictionaryWithData(data.readFromFile(path) ? &data : nullptr, key, ok);
}

TDDictionary* TDKeyedArchiver::unarchiveDictionaryWithData(TDData* data, const std::string& key, bool* ok) {
    return answer(unarchive<TDDictionary>(data, key), ok);
}

TDArray* TDKeyedArchiver::unarchiveArrayWithFile(const std::string& path, const std::string& key, bool* ok) {
    TDData data;
    return unarchiveArrayWithData(data.readFromFile(path) ? &data : nullptr, key, ok);
}

TDArray* TDKeyedArchiver::unarchiveArrayWithData(TDData* data, const std::string& key, bool* ok) {
    return answer(unarchive<TDArray>(data, key), ok);
}

std::string TDKeyedArchiver::unarchiveStringWithFile(const std::string& path, const std::string& key,
                                                     bool* ok) {
    TDData data;
    return unarchiveStringWithData(data.readFromFile(path) ? &data : nullptr, key, ok);
}

std::string TDKeyedArchiver::unarchiveStringWithData(TDData* data, const std::string& key, bool* ok) {
    TDEncryptRC4::decrypt(data, key);
    answer(data, ok);
    return data ? data->asString() : std::string();
}

}  // namespace tandrel2d
