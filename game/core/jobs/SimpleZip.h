#pragma once
#include <string>
#include <vector>

namespace game {

/// Zip archives. Every call gives 0 on success and may run on any thread.
class SimpleZip {
public:
    /// The files by their names, without folders. Level 1 to 9. An older archive is replaced.
    static int Compress(const std::vector<std::string>& files, const std::string& zipPath, int level);
    static int compressSingleFile(const std::string& file, const std::string& zipPath, int level)
    {
        return Compress({file}, zipPath, level);
    }
    static int compressTwoFiles(const std::string& file, const std::string& second, const std::string& zipPath,
                                int level)
    {
        return Compress({file, second}, zipPath, level);
    }
    static int compressThreeFiles(const std::string& file, const std::string& second, const std::string& third,
                                  const std::string& zipPath, int level)
    {
        return Compress({file, second, third}, zipPath, level);
    }
    /// Entries whose names would lead out of the folder are left out. An archive that would fill more than 256 MB is
    /// refused.
    static int decompress(const std::string& zipPath, const std::string& folder);
    /// Puts what the archive holds, or only a folder of it, in the place of a folder. That stays as it is unless all
    /// has been unpacked.
    static int replaceFolder(const std::string& zipPath, const std::string& folder, const std::string& part = "");
};

}  // namespace game
