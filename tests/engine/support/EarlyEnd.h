#pragma once

#include <sys/wait.h>
#include <unistd.h>

#include "engine/files/Files.h"

// A child process works and ends in front of its n-th change of a file, as if the power had gone. True when
// it came to the end of its work.
template <class Work>
bool endsBefore(int change, Work work) {
    const pid_t child = ::fork();
    if (child == 0) {
        engine::Files::shared().onEveryChange([=](int number) {
            if (number == change) ::_exit(1);
        });
        work();
        ::_exit(0);
    }
    int status = 1;
    ::waitpid(child, &status, 0);
    return status == 0;
}
