// Tables and texts in files of a given path.
#include "data/text_files.h"
#include "platform/application.h"
#include "platform/log.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace {
struct FileRow {
    std::string model;
    FIELDS(model)
};
}

TEST(TextFiles, AreWrittenAndRead)
{
    const std::string path = Application::DataFolder() + "/FileTable.xml";

    // A missing file yields an empty list and a logged error.
    EXPECT_TRUE(ReadXml::OnPath<FileRow>(path).empty());
    EXPECT_TRUE(Log::Has(LogLevel::Error, "FileTable.xml : Xml file not found."));
    EXPECT_TRUE(WriteXml::OnPath(std::vector<FileRow>{{"烬"}}, path));
    EXPECT_TRUE(Log::Has(LogLevel::Info, "FileTable.xml: Xml file created."));
    // An empty list is refused and leaves the file alone, which is why the next read still finds
    // one row.
    EXPECT_FALSE(WriteXml::OnPath(std::vector<FileRow>(), path));
    // The second argument replaces the path in the log.
    const auto rows = ReadXml::OnPath<FileRow>(path, "table");
    ASSERT_EQ(rows.size(), 1u);
    EXPECT_EQ(rows[0].model, "烬");
    EXPECT_TRUE(Log::Has(LogLevel::Info, "table: Done."));

    // Unlike an empty list, an empty text is written, but reading it logs an error.
    EXPECT_TRUE(WriteText::OnPath("", path));
    EXPECT_TRUE(Log::Has(LogLevel::Warning, "FileTable.xml : Deleting old text file"));
    EXPECT_EQ(ReadText::OnPath(path), "");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "FileTable.xml: text file empty."));

    EXPECT_TRUE(WriteText::OnPath("old", path));
    std::filesystem::create_directory(path + ".new"); // in the way of the new file
    // The text goes to the ".new" file first, so a failed write leaves the old content.
    EXPECT_FALSE(WriteText::OnPath("new", path));
    EXPECT_EQ(ReadText::OnPath(path), "old");
}
