/*
 * Reads, writes and rearranges files with POSIX calls and std::filesystem, and turns errors into
 * false, an empty result or -1. Write fills a temporary file next to the target and renames it at
 * the end, and ReplaceFolder follows the same idea for folders. The two base folders are shared
 * state without a lock, so SetFolders belongs before other threads use them. Failed writes are
 * remembered by path under a lock, so a path is logged again only after a write to it has
 * succeeded in between.
 */
#include "engine/files/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <mutex>
#include <set>
#include <utility>

#include "engine/core/Log.h"
#include "engine/files/Preferences.h"
#include "engine/files/SecretStore.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

struct Folders {
    std::string data = (fs::current_path() / "data").string();
    std::string home = DefaultHome();

    static std::string DefaultHome()
    {
        // A relative path doesn't count, as the XDG rules ask. Without this variable, a HOME of
        // /home/me gives /home/me/.local/share/puzzle, and without HOME the temporary folder has
        // to do.
        if (const char* share = std::getenv("XDG_DATA_HOME"); share && *share == '/')
            return share + std::string("/puzzle");
        const char* user = std::getenv("HOME");
        return (user && *user ? fs::path(user) / ".local/share/puzzle" : fs::temp_directory_path() / "puzzle").string();
    }
};

Folders& Where()
{
    // Never deleted, so code that runs while the program exits can still ask for the folders.
    static auto* folders = new Folders;
    return *folders;
}

/// Paths whose last write failed, so that a full disk is told once and not every frame.
class Failures {
public:
    void Report(const std::string& path, const std::string& reason)
    {
        std::lock_guard guard(lock);
        // `second` is true only for a path that wasn't in the set yet.
        if (failing.insert(path).second) Log::Error("cannot write " + path + ": " + reason);
    }
    void Clear(const std::string& path)
    {
        std::lock_guard guard(lock);
        failing.erase(path);
    }

private:
    std::mutex lock;
    std::set<std::string> failing;
};

Failures& WriteFailures()
{
    static auto* failures = new Failures;
    return *failures;
}

// Owns an open file and closes it at the end of the scope. A negative number stands for a failed
// open, and closing it counts as success.
class Descriptor {
public:
    explicit Descriptor(int number) : number(number) {}
    ~Descriptor() { Close(); }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;
    // The number is given up before the call, so the destructor can't close it a second time, when
    // another thread may already have been given the same number.
    bool Close() { return number < 0 || ::close(std::exchange(number, -1)) == 0; }
    operator int() const { return number; }

private:
    int number;
};

bool WriteAll(int file, std::string_view content)
{
    while (!content.empty()) {
        ssize_t written = ::write(file, content.data(), content.size());
        // A signal can interrupt the call before anything is written; that is no error. A write
        // may also take only part of the content, and the loop goes on with the rest.
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        content.remove_prefix(std::size_t(written));
    }
    return true;
}

/// True when the call did what it should; an error is only a `false`.
template <class F>
bool Try(F&& call)
{
    std::error_code error;
    bool done = call(error);
    return done && !error;
}

bool MakeParent(const std::string& path)
{
    fs::path parent = fs::path(path).parent_path();
    // A bare file name has no parent, and nothing needs to be made.
    return parent.empty() || Files::MakeFolder(parent.string());
}

// A rename lasts through a power cut only once the folder itself is on disk. Failure is ignored,
// since the new content is already in place.
void SyncFolder(const std::string& path)
{
    Descriptor folder(::open(fs::path(path).parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
    if (folder >= 0) ::fsync(folder);
}

}  // namespace

const std::string& Files::DataFolder()
{
    return Where().data;
}
const std::string& Files::HomeFolder()
{
    return Where().home;
}

void Files::SetFolders(std::string data, std::string home)
{
    Where().data = std::move(data);
    Where().home = std::move(home);
    // Both keep their file below the home folder. They drop what they hold without writing it, so
    // unsaved changes have to be saved before the folders change.
    Preferences::Reload();
    SecretStore::Reload();
}

std::optional<std::string> Files::Read(const std::string& path)
{
    Descriptor file(::open(path.c_str(), O_RDONLY | O_CLOEXEC));
    struct stat about{};
    // A folder can be opened for reading too, so it has to be told apart here.
    if (file < 0 || ::fstat(file, &about) != 0 || S_ISDIR(about.st_mode)) return {};
    std::string content;
    // The size is only a first guess, as the file may grow or report 0. For 10 bytes, the first
    // read fills the buffer, it grows to 4106, the next read returns 0 and the content is cut back
    // to 10.
    content.resize(std::size_t(std::max<off_t>(about.st_size, 0)));
    std::size_t length = 0;
    for (;;) {
        if (length == content.size()) content.resize(length + 4096);
        ssize_t got = ::read(file, content.data() + length, content.size() - length);
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) return {};
        if (got == 0) break;
        length += std::size_t(got);
    }
    content.resize(length);
    return content;
}

bool Files::Write(const std::string& path, std::string_view content, Access access)
{
    // Process number and serial keep two writers of the same path, in other threads or processes,
    // from sharing a temporary file. It lies in the target's folder because a rename can't cross
    // file systems.
    static std::atomic<unsigned> serial = 0;
    std::string temporary = path + ".new" + std::to_string(::getpid()) + "-" + std::to_string(++serial);
    auto fail = [&](const char* reason) {
        // Copied first, because later calls may overwrite the buffer that strerror returned.
        std::string text = reason;
        ::unlink(temporary.c_str());
        WriteFailures().Report(path, text);
        return false;
    };
    if (!MakeParent(path)) return fail("its folder cannot be made");
    // The mode is given at creation, so a file for this user alone is at no moment readable by
    // others.
    Descriptor file(::open(temporary.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC,
                           access == Access::OnlyThisUser ? 0600 : 0644));
    // The order matters: the content must be on disk before the rename gives it the real name. The
    // chain stops at the first failure, whose errno becomes the reason.
    if (file < 0 || !WriteAll(file, content) || ::fsync(file) != 0 || !file.Close() ||
        ::rename(temporary.c_str(), path.c_str()) != 0)
        return fail(std::strerror(errno));
    SyncFolder(path);
    WriteFailures().Clear(path);
    return true;
}

bool Files::Append(const std::string& path, std::string_view content)
{
    if (!MakeParent(path)) return false;
    Descriptor file(::open(path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0644));
    if (file < 0 || !WriteAll(file, content) || !file.Close()) {
        WriteFailures().Report(path, std::strerror(errno));
        return false;
    }
    WriteFailures().Clear(path);
    return true;
}

bool Files::Exists(const std::string& path)
{
    return Try([&](auto& error) { return fs::exists(path, error); });
}
bool Files::IsFolder(const std::string& path)
{
    return Try([&](auto& error) { return fs::is_directory(path, error); });
}

long Files::Size(const std::string& path)
{
    std::error_code error;
    auto size = fs::file_size(path, error);
    return error ? -1 : long(size);
}

bool Files::Delete(const std::string& path)
{
    // fs::remove would also take an empty folder, hence the check. False as well when there was
    // nothing to delete.
    return !IsFolder(path) && Try([&](auto& error) { return fs::remove(path, error); });
}
bool Files::DeleteFolder(const std::string& path)
{
    return IsFolder(path) && Try([&](auto& error) { return fs::remove_all(path, error) > 0; });
}

bool Files::Copy(const std::string& from, const std::string& to)
{
    return MakeParent(to) &&
           Try([&](auto& error) { return fs::copy_file(from, to, fs::copy_options::overwrite_existing, error); });
}

bool Files::Move(const std::string& from, const std::string& to)
{
    return MakeParent(to) && Try([&](auto& error) {
               // This overload returns nothing, so only `error` tells Try whether it worked.
               fs::rename(from, to, error);
               return true;
           });
}

bool Files::ReplaceFolder(const std::string& folder, const std::string& with)
{
    if (!IsFolder(folder)) return Move(with, folder);
    if (renameat2(AT_FDCWD, with.c_str(), AT_FDCWD, folder.c_str(), RENAME_EXCHANGE) == 0) {
        // After the exchange, `with` holds the previous content.
        DeleteFolder(with);
        return true;
    }
    // A file system that can't exchange them.
    const std::string old = folder + ".old";
    // Remains of an earlier run would block the move, since a folder can't be renamed onto one
    // that isn't empty.
    DeleteFolder(old);
    const bool replaced = Move(folder, old) && Move(with, folder);
    // If, say, `with` is missing, the first move works and the second fails; the previous folder
    // then goes back to its name.
    if (!replaced && !IsFolder(folder)) Move(old, folder);
    DeleteFolder(old);
    return replaced;
}

bool Files::MakeFolder(const std::string& path)
{
    std::error_code error;
    fs::create_directories(path, error);
    // create_directories returns false for a folder that exists already, so the outcome is looked
    // up instead.
    return IsFolder(path);
}

std::vector<std::string> Files::List(const std::string& folder)
{
    std::vector<std::string> names;
    std::error_code error;
    // An error ends the loop and what was found so far is returned; a missing folder gives an
    // empty list.
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        names.push_back(entry->path().filename().string());
    std::sort(names.begin(), names.end());
    return names;
}

std::optional<std::string> Files::Inside(const std::string& folder, std::string_view name)
{
    if (name.empty() || name.find('\0') != name.npos || name.find('\\') != name.npos) return {};
    // Judged after the dots are resolved: "a/../b" becomes "b" and is allowed, "a/../../b" becomes
    // "../b" and is refused, and so is "a/..", which is the folder itself.
    fs::path below = fs::path(name).lexically_normal();
    if (below.is_absolute() || below == "." || *below.begin() == "..") return {};
    return (fs::path(folder) / below).string();
}

}  // namespace engine
