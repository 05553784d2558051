#pragma once

#include <string>

#include "framework/value/TDData.h"

namespace tandrel2d {

// The stream cipher of save files and configuration archives. It keeps curious eyes out, not attackers.
class TDEncryptRC4 {
public:
    static void encrypt(TDData* data, const std::string& key);  // in place; no data or no key: no change
    static void decrypt(TDData* data, const std::string& key) { encrypt(data, key); }
};

}  // namespace tandrel2d
