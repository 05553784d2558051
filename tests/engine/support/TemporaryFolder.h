/*
 * Creates a folder of its own for a test, points the engine's writable path at it, and on
 * destruction deletes it and restores the former path.
 */
#pragma once

#include <stdlib.h>

#include <filesystem>
#include <string>

#include "engine/files/Files.h"

// A fresh folder that is the app's writable path while it lives.
class TemporaryFolder {
public:
    TemporaryFolder() : before_(engine::Files::shared().writablePath()) {
        std::string name = std::filesystem::temp_directory_path() / "velmorrand-test-XXXXXX";
        // mkdtemp writes the final name over the X's, so it needs a buffer it may change. The
        // slash lets callers append file names directly.
        path_ = std::string(::mkdtemp(name.data())) + "/";
        engine::Files::shared().setWritablePath(path_);
    }
    ~TemporaryFolder() {
        std::filesystem::remove_all(path_);
        engine::Files::shared().setWritablePath(before_);
    }
    // A copy would delete the same folder a second time.
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::string& path() const { return path_; }

private:
    std::string before_, path_;
};
