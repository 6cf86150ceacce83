/*
 * Packs files into a zip archive and unpacks one again through libzip. The result is 0 for
 * success, libzip's error code if the archive can't be opened, and -1 for other failures.
 * Unpacking stops at the first entry that fails and may leave its folder half filled, so
 * replaceFolder unpacks into a folder beside the target and swaps the two only after a full
 * success.
 */
#include "game/core/jobs/SimpleZip.h"

#include <zip.h>

#include <filesystem>
#include <memory>

#include "engine/files/Files.h"

namespace game {

using engine::Files;

namespace {

/// Of all files together: a small archive can hold endless zeros.
constexpr size_t MostBytes = 256 << 20;

}  // namespace

int SimpleZip::Compress(const std::vector<std::string>& files, const std::string& zipPath, int level)
{
    int error = 0;
    zip_t* archive = zip_open(zipPath.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &error);
    if (!archive) return error ? error : -1;
    for (const std::string& file : files) {
        zip_source_t* source = zip_source_file(archive, file.c_str(), 0, -1);
        // Two files with the same bare name fail the whole call, since zip_file_add refuses a name
        // that is already there.
        std::string name = std::filesystem::path(file).filename();
        zip_int64_t index = source ? zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8) : -1;
        if (index < 0) {
            // The archive owns a source only once it has been added; until then it must be freed
            // here.
            if (source) zip_source_free(source);
            zip_discard(archive);
            return -1;
        }
        zip_set_file_compression(archive, zip_uint64_t(index), ZIP_CM_DEFLATE, zip_uint32_t(level));
    }
    // The files are read only now, so they must still exist. A failed close leaves the archive
    // open, hence the discard.
    if (zip_close(archive) == 0) return 0;
    zip_discard(archive);
    return -1;
}

int SimpleZip::decompress(const std::string& zipPath, const std::string& folder)
{
    int error = 0;
    std::unique_ptr<zip_t, void (*)(zip_t*)> archive(zip_open(zipPath.c_str(), ZIP_RDONLY, &error), zip_discard);
    if (!archive) return error ? error : -1;
    size_t left = MostBytes;
    for (zip_int64_t i = 0; i < zip_get_num_entries(archive.get(), 0); ++i) {
        const char* stored = zip_get_name(archive.get(), zip_uint64_t(i), 0);
        if (!stored) return -1;
        const std::string name = stored;
        auto path = Files::Inside(folder, name);
        if (!path) continue;
        if (name.ends_with('/')) {
            if (!Files::MakeFolder(*path)) return -1;
            continue;
        }
        std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen_index(archive.get(), zip_uint64_t(i), 0),
                                                               zip_fclose);
        if (!file) return -1;
        std::string content;
        char piece[65536];
        zip_int64_t count;
        while ((count = zip_fread(file.get(), piece, sizeof piece)) > 0) {
            // Checked before the piece is kept, so the content in memory never grows past the
            // budget.
            if (size_t(count) > left) return -1;
            left -= size_t(count);
            content.append(piece, size_t(count));
        }
        if (count < 0 || !Files::MakeFolder(std::filesystem::path(*path).parent_path()) ||
            !Files::Write(*path, content))
            return -1;
    }
    return 0;
}

int SimpleZip::replaceFolder(const std::string& zipPath, const std::string& folder, const std::string& part)
{
    // With folder "maps" and part "a" the archive goes to "maps.new", and "maps.new/a" takes the
    // place of "maps".
    const std::string unpacked = folder + ".new", wanted = part.empty() ? unpacked : unpacked + "/" + part;
    // Leftovers of an interrupted run would otherwise mix with the new files.
    Files::DeleteFolder(unpacked);
    int status = Files::MakeFolder(unpacked) ? decompress(zipPath, unpacked) : -1;
    if (status == 0 && !(Files::IsFolder(wanted) && Files::ReplaceFolder(folder, wanted))) status = -1;
    Files::DeleteFolder(unpacked);
    return status;
}

}  // namespace game
