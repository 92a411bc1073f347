// Tests writing tables as XML: any text reads back the same, and an error never loses the old file.
#include "complaints.h"
#include "data/xml_extension.h"
#include "engine/log.h"
#include "files.h"
#include "loaded_tables.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <limits>

namespace {
// The second row has no note, so the tests can tell a cell that was left out from a written one.
// The note "end" follows the text under test and shows that this text didn't swallow what comes
// after it.
SchemeList Rows(const std::string& model)
{
    SchemeList rows("TestTable");
    rows.Add({{"model", model}, {"note", "end"}});
    rows.Add({{"model", "second"}});
    return rows;
}

using Columns = XmlExtension::FieldList;
}

TEST(XmlExtension, WrittenTablesReadBackTheSame)
{
    // Several of these go wrong if too little or too much is escaped. "]]>" ends a CDATA section,
    // "&amp;" has to come back as five characters instead of one, and XML parsers turn a raw "\r"
    // into "\n", so it can't be written as it is.
    for (const std::string text :
         {"", "0", "a & b", "</model><model>", "]]>", "<![CDATA[ x", "&amp;", "&#0;", "&", "\"'", "<!-- x", "-->",
          "<?xml?>", "烬城", "\U0001F525", "a\nb", "a\r\nb\rc", "a\tb", "{0}%s"}) {
        const std::string written = XmlExtension::ToXmlText(Rows(text));
        const SchemeList read = XmlExtension::ToDataList(XmlExtension::ToXml(written), {"TestTable"});
        ASSERT_EQ(read.size(), 2u) << written;
        EXPECT_EQ(read[0].Written("model"), text) << written;
        EXPECT_EQ(read[0].Written("note"), "end");
        EXPECT_FALSE(read[1].Written("note")) << "a cell that was left out isn't written";
    }
    // XML can't contain these characters.
    for (const std::string text : {"\x01", "\x1B[0m", "\xE7\x83", "\xEF\xBF\xBF"})
        EXPECT_THROW(XmlExtension::ToXml(Rows(text)), XmlError) << text;
    // Column names become element names. Unchecked, the last two would change the structure: one
    // closes the element early, the other turns into an attribute.
    for (const char* column : {"", "1st", "a b", "a/", "a><b", "a=\"b\""}) {
        SchemeList rows("TestTable");
        rows.Add({{column, "x"}});
        EXPECT_THROW(XmlExtension::ToXml(rows), XmlError) << column;
    }
}

TEST(XmlExtension, ColumnsAndElementNamesCanBeChosen)
{
    const SchemeList rows = Rows("A");
    // "none" is no column of these rows, so ToValidFieldList drops it. The second row has no note
    // and still gets an empty Row element, which keeps the number of rows.
    EXPECT_EQ(XmlExtension::ToXmlText(rows, XmlExtension::ToValidFieldList(rows, {"none", "note"}),
                                      {.listNodeName = "List", .itemNodeName = "Row"}),
              R"(<?xml version="1.0" encoding="UTF-8"?><List><Row><note>end</note></Row><Row/></List>)");
    // An empty selection means every column here, but an empty list given straight to ToXmlText,
    // as below, selects nothing and gives no text, not even a root element.
    EXPECT_EQ(XmlExtension::ToValidFieldList(rows, {}), (Columns{"model", "note"}));
    EXPECT_EQ(XmlExtension::ToXmlText(rows, Columns{}), "");
    EXPECT_EQ(XmlExtension::ToXmlText(SchemeList("TestTable")), "");
    EXPECT_EQ(XmlExtension::ToXmlText(XmlExtension::ToXml("")), "");
    // ToXmlMap repeats the first row: "A" appears twice and the row "second" is gone.
    EXPECT_EQ(XmlExtension::ToXmlText(XmlExtension::ToXmlMap(rows)),
              R"(<?xml version="1.0" encoding="UTF-8"?><Root><Item><model>A</model><note>end</note></Item>)"
              "<Item><model>A</model><note>end</note></Item></Root>");
}

TEST(XmlExtension, FilesAreReplacedCompletelyOrNotAtAll)
{
    const std::string path = Application::DataFolder() + "/TestTable.xml";
    // A missing file gives an empty table and a logged error, while the malformed file further
    // down throws.
    EXPECT_EQ(ReadXml::OnPath<SchemeList>(path).size(), 0u);
    EXPECT_TRUE(Log::Has(LogLevel::Error, "TestTable.xml : Xml file not found."));
    EXPECT_TRUE(WriteXml::OnPath(Rows("A"), path));
    EXPECT_FALSE(Log::Has(LogLevel::Warning, "Deleting"));
    EXPECT_TRUE(WriteXml::OnPath(Rows("B"), path, "The table"));
    EXPECT_TRUE(Log::Has(LogLevel::Warning, "The table : Deleting old xml file"));
    // A table without rows gives an empty text. The call still succeeds, but row "B" stays in the
    // file, as the next read shows.
    EXPECT_TRUE(WriteXml::OnPath(SchemeList("TestTable"), path));
    const SchemeList read = ReadXml::OnPath<SchemeList>(path);
    // The file holds only Root and Item elements, so this name has to come from the path.
    EXPECT_EQ(read.name(), "TestTable");
    EXPECT_EQ(read[0].Written("model"), "B");

    // This folder has the name of the temporary file, so the file can't be written.
    std::filesystem::create_directory(path + ".part");
    EXPECT_FALSE(WriteText::OnPath("", path));
    EXPECT_TRUE(Log::Has(LogLevel::Error, "TestTable.xml: Not written: "));
    // Writing the rows again gives exactly the file's text, so the failed write left the old file
    // whole.
    EXPECT_EQ(ReadText::OnPath(path), XmlExtension::ToXmlText(read));

    WriteFile(path, "<Root><Item>");
    EXPECT_THROW(ReadXml::OnPath(path), XmlError);
    WriteFile(path, "");
    EXPECT_EQ(ReadText::OnPath(path), "");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "TestTable.xml: text file empty."));
}

// Developers copy the sample row of a table, which has all its columns, and change a few cells.
TEST(XmlExtension, TheSampleRowsOfAllTablesCanBeRead)
{
    struct Reader : Database {
        // C++ lets a derived class call a protected member only through an object of its own type.
        // The pointer named through Reader is a pointer to a member of Database, so it works on
        // any table.
        static void Read(Database& table, const InstanceScheme& row) { (table.*&Reader::ReadSample)(row); }
    };
    InstallSettings();
    for (const std::string& name : ShippedTables()) {
        Database& table = *Database::LoadAsset(name);
        const std::string text = XmlExtension::ToXmlText(table.GetXmlScheme());
        EXPECT_EQ(text.find(std::to_string(std::numeric_limits<std::int64_t>::min())), text.npos)
            << name << " shows the value of an invalid amount instead of the default";
        const SchemeList sample(name, text);
        ASSERT_EQ(sample.size(), 2u);
        Reader::Read(table, sample[0]);
        // This has to follow the read, since it reports the columns that nothing has asked for.
        sample.LogUnreadColumns();
    }
    EXPECT_EQ(Complaints(), "");
}
