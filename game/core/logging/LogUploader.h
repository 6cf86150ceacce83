#pragma once
#include <functional>
#include <string>

namespace game {

/// Sends a zipped log to a web address, as a form.
class LogUploader {
public:
    /// Gets whether it arrived, and the name that the server knows it by.
    using UploadComplete = std::function<void(bool ok, const std::string& fileName)>;

    static constexpr float UploadTimeout = 70;

    explicit LogUploader(std::string uploadUrl) : uploadUrl(std::move(uploadUrl)) {}
    void Upload(const std::string& path, const std::string& crmId, UploadComplete afterUpload) const;

private:
    std::string uploadUrl;
};

}  // namespace game
