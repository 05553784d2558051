#pragma once

#include <string>
#include <string_view>

namespace host {

// Starts the Java virtual machine with the classes that stand in for the phone's, beside whatever else is
// starting. They answer as their options say, which can change at any time.
class VirtualMachine {
public:
    static bool start();  // false, with a line in the log, when there is no Java; any thread may do it

    // See java/host/Options.java; the launcher's --help lists what the values mean.
    static void setOption(std::string_view name, std::string_view value);

    // The device's language, for both halves of the app: "ja", "zh_TW".
    static void setLanguage(std::string_view code);

    // The address of the stand-in for the trusted time server; empty without Java.
    static std::string startTimeServer();
};

}  // namespace host
