#include "common/SavedRecord.h"

#include "common/FileConfig.h"
#include "framework/AppConstants.h"
#include "framework/coding/SaveSet.h"
#include "framework/coding/TDKeyedArchiver.h"

using namespace tandrel2d;

void SavedRecord::load() {
    TDCoder* const coder = TDKeyedArchiver::loadFromFileWithFallback(
        FileConfig::getDataFilePath(fileName_), FileConfig::getDataFilePathForBackup(fileName_),
        kGameEncryptKey);
    if (coder) initWithCoder(coder);
}

bool SavedRecord::save() {
    if (!isCoderNeed()) return true;
    FileConfig::checkDataDirectory();
    SaveSet set;
    return TDKeyedArchiver::saveToFileWithBackup(this, FileConfig::getDataFilePath(fileName_),
                                                 FileConfig::getDataFilePathForBackup(fileName_),
                                                 kGameEncryptKey);
}
