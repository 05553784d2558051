#pragma once

#include <string>

// The large pictures that screens show. They are in no sheet, so somebody must free them: the change of
// scene frees all that were noted here.
class ResourceManager {
public:
    static void loadWebpTextureFile(const std::string& file);  // notes it; its screen loads it
    static void unloadWebpTextureFiles();
    static void removeTextureForKey(const std::string& file);
};
