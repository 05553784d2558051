#include "common/FileConfig.h"

#include "engine/files/Files.h"

using engine::Files;

namespace {

std::string backupFolder() { return FileConfig::getDataFolder() + "Backup/"; }

}  // namespace

std::string FileConfig::getDataFolder() { return Files::shared().writablePath() + "Data/"; }

std::string FileConfig::getDataFilePath(const std::string& name) { return getDataFolder() + name + ".bin"; }

std::string FileConfig::getDataFilePathForBackup(const std::string& name) {
    return backupFolder() + name + "bk.bin";
}

void FileConfig::checkDataDirectory() {
    if (!Files::shared().folderExists(backupFolder())) Files::shared().createFolder(backupFolder());
}
