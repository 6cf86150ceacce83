/*
 * Downloads from a small local HTTP server whose behaviour each test sets through the fixture's
 * fields: with or without ranges, with or without a length, breaking off early or answering
 * nonsense. Fetch() starts or resumes a download and runs the game until the result is reported.
 * What counts afterwards is the stored file, the row with its metadata and the number of requests
 * the server has seen. Together they show whether a file was resumed, fetched anew or not asked
 * for at all.
 */
#include "engine/files/Files.h"
#include "engine/routines/Routine.h"
#include "game/core/download/DownloadManager.h"
#include "tests/Player.h"
#include "tests/Server.h"

using namespace game;
using engine::Files;

namespace {

constexpr const char* Purpose = "FB_7";

struct DownloadTest : tests::Player {
    DownloadManager& downloads = DownloadManager::Instance();
    // 200003 bytes with different halves, so a part put in the wrong place changes the content and
    // not just the length.
    std::string content = std::string(100000, 'a') + std::string(100000, 'b') + "end";
    // How the server behaves from now on; changed only while nothing is under way.
    bool knowsRanges = true, tellsLength = true;
    std::size_t breakAfter = std::string::npos;
    /// Answers every request in place of the file.
    std::string oddReply;
    // Declared after the fields that Answer() reads, so they exist before the first request and
    // outlive the server.
    tests::Server server{[this](const std::string& request) { return Answer(request); }};

    std::string Answer(const std::string& request) const
    {
        if (!oddReply.empty()) return oddReply;
        std::size_t range = request.find("Range: bytes="), from = 0;
        std::string head = "HTTP/1.1 200 OK\r\nConnection: close\r\n";
        if (range != request.npos && knowsRanges) {
            // "Range: bytes=" has 13 characters, and stoul stops at the dash behind the first
            // number.
            from = std::stoul(request.substr(range + 13));
            head = "HTTP/1.1 206 Partial Content\r\nConnection: close\r\nContent-Range: bytes " + std::to_string(from) +
                   "-" + std::to_string(content.size() - 1) + "/" + std::to_string(content.size()) + "\r\n";
        }
        if (tellsLength) head += "Content-Length: " + std::to_string(content.size() - from) + "\r\n";
        // When breakAfter is set, the head still promises the full length and the connection
        // closes early, which the client sees as an interrupted download. The default npos sends
        // everything.
        return head + "\r\n" + content.substr(from, breakAfter);
    }

    /// Whether it arrived.
    bool Fetch(const std::string& version = "1")
    {
        std::optional<bool> result;
        downloads.StartOrResumeDownload(Purpose, server.Url("/picture?token=secret"), version);
        engine::RoutineRunner::Instance().Start(
            downloads.ShowProgress([this](int done, int total) { progress.emplace_back(done, total); },
                                   [&](bool ok) { result = ok; }, {Purpose}),
            nullptr);
        // The result is unset until the routine reports it, so a download that never ends fails
        // here instead of passing for a refused one.
        EXPECT_TRUE(RunUntil([&] { return result.has_value(); }));
        return result.value_or(false);
    }
    std::string Stored() const { return Files::Read(downloads.GetPath(Purpose)).value_or("nothing"); }
    std::vector<std::pair<int, int>> progress;
};

TEST_F(DownloadTest, OneVersionIsFetchedOnce)
{
    EXPECT_TRUE(Fetch());
    EXPECT_TRUE(Stored() == content);
    const int size = int(content.size());
    // Before the size is known progress is told as 0 of 1, which keeps a caller from dividing by
    // zero.
    EXPECT_EQ(progress.front(), std::pair(0, 1));
    EXPECT_EQ(progress.back(), std::pair(size, size));
    EXPECT_FALSE(downloads.StartOrResumeDownload(Purpose, server.Url("/picture"), "1"));

    content = "a new picture";
    EXPECT_TRUE(Fetch("2"));
    EXPECT_EQ(Stored(), content);
    EXPECT_EQ(server.Requests().size(), 2u);

    downloads.DeleteFile(Purpose);
    EXPECT_FALSE(downloads.HasDownloaded(Purpose));
    EXPECT_THAT(Files::List(Files::HomeFolder() + "/CSDownloads"), testing::IsEmpty());
}

TEST_F(DownloadTest, AnInterruptedOneGoesOnAfterARestart)
{
    breakAfter = 150000;
    EXPECT_FALSE(Fetch());
    const auto row = DownloadMetaDataDao::Instance().FindByPurpose(Purpose);
    ASSERT_TRUE(row);
    EXPECT_EQ(row->DownloadedSize, 150000);
    // The token in the address must not reach the database. After the restart it comes from the
    // address that the caller passes in again.
    EXPECT_EQ(row->ContentUrl.find("secret"), std::string::npos);

    Restart();
    breakAfter = std::string::npos;
    EXPECT_TRUE(Fetch());
    EXPECT_TRUE(Stored() == content);
    EXPECT_THAT(server.Requests().back(), testing::HasSubstr("Range: bytes=150000-200003\r\n"));
    EXPECT_THAT(server.Requests().back(), testing::HasSubstr("token=secret"));
}

TEST_F(DownloadTest, NeitherAServerWithoutRangesNorANewFileGivesAMixture)
{
    breakAfter = 1000;
    EXPECT_FALSE(Fetch());
    knowsRanges = false;
    breakAfter = std::string::npos;
    // The server ignores the range and sends the whole file with status 200. The 1000 bytes
    // already there have to go, or they would stand in front of it twice.
    EXPECT_TRUE(Fetch());
    EXPECT_TRUE(Stored() == content);

    knowsRanges = true;
    breakAfter = 1000;
    EXPECT_FALSE(Fetch("2"));
    content = std::string(5000, 'c');
    breakAfter = std::string::npos;
    // Here the range is honoured, but the total is now 5000 instead of 200003. Going on would give
    // 1000 bytes of the old file followed by 4000 of the new one.
    EXPECT_TRUE(Fetch("2"));
    EXPECT_TRUE(Stored() == content);
}

TEST_F(DownloadTest, ACompleteFileIsOnlyFinishedOff)
{
    EXPECT_TRUE(Fetch());
    auto row = DownloadMetaDataDao::Instance().FindByPurpose(Purpose);
    // The state of a game killed after the last byte but before the file got its final name.
    // Renaming is all that is left, so the server sees no second request.
    row->Status = DownloadMetaData::Downloading;
    DownloadMetaDataDao::Instance().UpdateEntity(*row);
    const std::string path = Files::HomeFolder() + "/CSDownloads/" + Purpose;
    Files::Move(path, path + ".temp");
    EXPECT_TRUE(Fetch());
    EXPECT_TRUE(Stored() == content);
    EXPECT_EQ(server.Requests().size(), 1u);
}

TEST_F(DownloadTest, WhatCannotWorkIsReported)
{
    tellsLength = false;
    EXPECT_FALSE(Fetch());
    EXPECT_FALSE(downloads.IsInProgress(Purpose));

    // The purpose becomes a file name, so anything that could lead out of the download folder, or
    // names no file, is refused before a request is made.
    for (const char* purpose : {"../Preferences", "a/b", "..", ""}) {
        downloads.StartOrResumeDownload(purpose, server.Url("/"), "1");
        EXPECT_FALSE(downloads.IsInProgress(purpose)) << purpose;
    }
    EXPECT_EQ(server.Requests().size(), 1u);
}

TEST_F(DownloadTest, AServerThatSendsSomethingElseIsGivenUp)
{
    // One chunk of six bytes and the end mark. Each odd head ends with a line break, so these
    // headers simply continue it.
    const std::string chunked = "Connection: close\r\nTransfer-Encoding: chunked\r\n\r\n6\r\nabcdef\r\n0\r\n\r\n";
    for (const char* odd : {
             "HTTP/1.1 206 Partial Content\r\nContent-Range: bytes 0-5/*\r\n",  // nobody has asked for a part
             "HTTP/1.1 200 OK\r\nContent-Length: 3\r\n",                        // more than it has told
         }) {
        oddReply = odd + chunked;
        EXPECT_FALSE(Fetch()) << odd;
        EXPECT_FALSE(downloads.IsInProgress(Purpose));
        EXPECT_THAT(Files::List(Files::HomeFolder() + "/CSDownloads"), testing::IsEmpty());
    }
    // Unlike a missing length, which was given up after one request, these answers are tried again
    // up to the limit, once for each of the two heads.
    EXPECT_EQ(server.Requests().size(), 2u * DownloadManager::MostTries);
}

TEST_F(DownloadTest, AbortedOnesLeaveNothing)
{
    downloads.StartOrResumeDownload("FB_1", server.Url("/1"), "1");
    downloads.StartOrResumeDownload("X_1", server.Url("/2"), "1");
    // The prefix picks what to stop: FB_1 goes, while X_1 carries on and arrives.
    downloads.AbortAll("FB_");
    EXPECT_FALSE(downloads.IsInProgress("FB_1"));
    Frames(2);
    EXPECT_FALSE(downloads.HasDownloaded("FB_1"));
    EXPECT_TRUE(downloads.HasDownloaded("X_1"));
}

}  // namespace
