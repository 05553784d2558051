#pragma once

#include <string>

namespace tandrel2d {

class TDFileHelper {
public:
    // Over an existing file too; a missing source leaves the target alone.
    static bool copyFile(const std::string& from, const std::string& to);
};

// A path beside the given one that no other call has answered. Makes no file.
std::string createUniqueTempFilePath(const std::string& path);
// Whether such a call has answered it, in this run or an earlier one.
bool isTempFilePath(const std::string& path);

}  // namespace tandrel2d
