#pragma once
#include <sys/resource.h>

#include <csignal>
#include <string>

#include "engine/files/Files.h"

namespace tests {

/// As long as it lives there is room for small files only.
class FullDisk {
public:
    FullDisk()
    {
        getrlimit(RLIMIT_FSIZE, &before);
        rlimit full{4096, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
    }
    ~FullDisk()
    {
        setrlimit(RLIMIT_FSIZE, &before);
        std::signal(SIGXFSZ, handler);
    }
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;

private:
    rlimit before{};
    void (*handler)(int) = std::signal(SIGXFSZ, SIG_IGN);
};

/// As long as it lives the secrets can't be written. The save can, as on a full disk while its log has room.
class NoRoomForSecrets {
public:
    NoRoomForSecrets()
    {
        engine::Files::Move(path, path + ".aside");
        engine::Files::MakeFolder(path + "/in the way");
    }
    ~NoRoomForSecrets()
    {
        engine::Files::DeleteFolder(path);
        engine::Files::Move(path + ".aside", path);
    }
    NoRoomForSecrets(const NoRoomForSecrets&) = delete;
    NoRoomForSecrets& operator=(const NoRoomForSecrets&) = delete;

private:
    const std::string path = engine::Files::HomeFolder() + "/secrets";
};

}  // namespace tests
