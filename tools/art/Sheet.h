#pragma once

#include <filesystem>
#include <vector>

#include "Picture.h"

namespace art {

/// Writes the pictures side by side with their names on the board's colour, to look at them.
void WriteSheet(const std::vector<Picture>& pictures, const std::filesystem::path& file);

}  // namespace art
