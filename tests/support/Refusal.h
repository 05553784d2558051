#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <string>
#include <vector>

// The program, started in this folder, fails with one line in its error output, which holds these words.
inline void expectRefusal(std::string program, std::vector<std::string> arguments, const std::string& folder,
                          const std::string& words) {
    SCOPED_TRACE(testing::PrintToString(arguments));
    std::vector<char*> pointers{program.data()};
    for (std::string& argument : arguments) pointers.push_back(argument.data());
    pointers.push_back(nullptr);
    const auto start = [&] {
        if (::chdir(folder.c_str()) == 0) ::execv(program.c_str(), pointers.data());
    };
    const auto hasFailed = [](int status) { return WIFEXITED(status) && WEXITSTATUS(status) != 0; };
    EXPECT_EXIT(start(), hasFailed, "^[^\n]*" + words + "[^\n]*\n$");
}
