#include <gmock/gmock.h>

#include <filesystem>

/// The game's data lies in the build's folder, wherever the tests are started.
int main(int count, char** words)
{
    testing::InitGoogleMock(&count, words);
    std::filesystem::current_path(BUILD_FOLDER);
    return RUN_ALL_TESTS();
}
