#include "data/text_files.h"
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
    const auto folder = std::filesystem::temp_directory_path() / "emberwall_text_files_test";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    const std::string path = folder / "FileTable.xml";

    EXPECT_TRUE(ReadXml::OnPath<FileRow>(path).empty());
    EXPECT_TRUE(Log::Has(LogLevel::Error, "FileTable.xml : Xml file not found."));
    EXPECT_TRUE(WriteXml::OnPath(std::vector<FileRow>{{"烬"}}, path));
    EXPECT_TRUE(Log::Has(LogLevel::Info, "FileTable.xml: Xml file created."));
    EXPECT_FALSE(WriteXml::OnPath(std::vector<FileRow>(), path));
    const auto rows = ReadXml::OnPath<FileRow>(path, "table");
    ASSERT_EQ(rows.size(), 1u);
    EXPECT_EQ(rows[0].model, "烬");
    EXPECT_TRUE(Log::Has(LogLevel::Info, "table: Done."));

    EXPECT_TRUE(WriteText::OnPath("", path));
    EXPECT_TRUE(Log::Has(LogLevel::Warning, "FileTable.xml : Deleting old text file"));
    EXPECT_EQ(ReadText::OnPath(path), "");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "FileTable.xml: text file empty."));
    EXPECT_FALSE(WriteText::OnPath("text", folder / "missing" / "file"));
    std::filesystem::remove_all(folder);
}
