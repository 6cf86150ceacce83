#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Files and folders. Every path is a full path; nothing here throws.
class Files {
public:
    /// What came with the game, read-only.
    static const std::string& DataFolder();
    /// Where the game may write; kept between runs.
    static const std::string& HomeFolder();
    static void SetFolders(std::string data, std::string home);

    /// Nothing when the file is missing or cannot be read.
    static std::optional<std::string> Read(const std::string& path);
    enum class Access { Everyone, OnlyThisUser };
    /// To a temporary file, synced and renamed: a crash leaves the old content or the new one. False and one log line
    /// when it fails (a full disk).
    static bool Write(const std::string& path, std::string_view content, Access access = Access::Everyone);
    /// Adds to the end in place; no protection.
    static bool Append(const std::string& path, std::string_view content);
    static bool Exists(const std::string& path);
    static bool IsFolder(const std::string& path);
    /// -1 when it is missing.
    static long Size(const std::string& path);
    static bool Delete(const std::string& path);
    static bool DeleteFolder(const std::string& path);
    static bool Copy(const std::string& from, const std::string& to);
    static bool Move(const std::string& from, const std::string& to);
    /// Puts a whole folder in the place of another one, whose content goes. Nobody ever sees half of either.
    static bool ReplaceFolder(const std::string& folder, const std::string& with);
    static bool MakeFolder(const std::string& path);
    /// Names in a folder, sorted.
    static std::vector<std::string> List(const std::string& folder);
    /// `name` below `folder`, or nothing when it would lead out of it.
    static std::optional<std::string> Inside(const std::string& folder, std::string_view name);
};

}  // namespace engine
