#include "common/FileConfig.h"

#include "engine/files/Files.h"

using engine::Files;

namespace {

std::string folder() { return Files::shared().writablePath() + "Data/"; }
std::string backupFolder() { return folder() + "Backup/"; }

}  // namespace

std::string FileConfig::getDataFilePath(const std::string& name) { return folder() + name + ".bin"; }

std::string FileConfig::getDataFilePathForBackup(const std::string& name) {
    return backupFolder() + name + "bk.bin";
}

void FileConfig::checkDataDirectory() {
    if (!Files::shared().folderExists(backupFolder())) Files::shared().createFolder(backupFolder());
}
