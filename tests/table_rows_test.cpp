// Tests how the rows of tables are read: their values, what they inherit, and what errors say.
#include "data/instance_scheme.h"
#include "engine/log.h"

#include <gtest/gtest.h>

// None is 0, Minion 1 and Elite 5. An empty cell is read as the zero value, which is None.
ENUM(TestRank, None, Minion, Elite = 5)

namespace {
// The defaults differ from what an empty cell yields, so the tests can tell the cases apart. For
// `level`, a missing or unreadable cell leaves 7, an empty one gives 0.
struct Record {
    std::string model = "unnamed";
    int level = 7;
    bool flag = true;
    TestRank rank = TestRank::Minion;
    std::vector<int> numbers{9};
    FIELDS(model, level, flag, rank, numbers)
};

SchemeList Read(const std::string& items)
{
    return SchemeList("TestTable", "<Root>" + items + "</Root>");
}

Record Fill(const InstanceScheme& row)
{
    Record record;
    // Reads the cells again at each call, so an unreadable cell is also logged again. A column
    // counts as read once a row has been filled from it.
    row.Fill(record);
    return record;
}
}

TEST(TableRows, CellsBecomeValues)
{
    const SchemeList rows = Read(R"(
        <!-- a comment isn't a row -->
        <Item/>
        <Other><level> 12
            </level><model>A&amp;B <![CDATA[<c>]]></model><level>13</level></Other>
        <Item><numbers>1, 2 ,3</numbers><rank>Elite</rank><flag>FALSE</flag></Item>
        <Item><model> </model><level/><flag></flag><rank/><numbers/></Item>)");
    // The comment isn't counted, but the element called Other is: the name of a row's element
    // doesn't matter.
    ASSERT_EQ(rows.size(), 4u);
    EXPECT_EQ(Fill(rows[0]).model, "unnamed");
    EXPECT_EQ(Fill(rows[0]).numbers, std::vector{9});
    // The space and the line break around 12 are dropped. Of two cells with the same name the
    // first one counts, not the 13.
    EXPECT_EQ(Fill(rows[1]).level, 12);
    // The entity, the plain text and the CDATA section are joined to one text, and the space
    // between them is kept.
    EXPECT_EQ(Fill(rows[1]).model, "A&B <c>");
    EXPECT_EQ(Fill(rows[2]).numbers, (std::vector{1, 2, 3}));
    EXPECT_EQ(Fill(rows[2]).rank, TestRank::Elite);
    EXPECT_FALSE(Fill(rows[2]).flag);
    const Record empty = Fill(rows[3]);
    // A cell that holds nothing but a space counts as empty.
    EXPECT_EQ(empty.model, "");
    EXPECT_EQ(empty.level, 0);
    EXPECT_FALSE(empty.flag);
    EXPECT_EQ(empty.rank, TestRank::None);
    EXPECT_TRUE(empty.numbers.empty());

    // The row has no such cell. `Or` then returns its argument, while `As` returns the zero value
    // of its type.
    EXPECT_EQ(rows[0]["level"].Or(3), 3);
    EXPECT_EQ(rows[0]["level"].As<int>(), 0);
    EXPECT_EQ(Read("").size(), 0u);
    // Rows are only looked for in an element called Root.
    EXPECT_EQ(SchemeList("TestTable", "<Table><Item/></Table>").size(), 0u);
}

TEST(TableRows, ABadCellLosesOneValueAndIsLoggedWithItsPlace)
{
    const SchemeList rows = Read(R"(
        <Item><model>A</model><level>abc</level><rank>Elite</rank></Item>
        <Item><rank>elite</rank></Item>
        <Item><model>B</model><parent>A</parent></Item>)");
    // The default stays, and the cells after the bad one are still read.
    EXPECT_EQ(Fill(rows[0]).level, 7);
    EXPECT_EQ(Fill(rows[0]).rank, TestRank::Elite);
    EXPECT_TRUE(Log::Has(LogLevel::Error, "TestTable, A, column level: Type mismatch: abc(Int32)"));
    // Names of an enum must match in case, unlike the FALSE of a bool above.
    EXPECT_EQ(Fill(rows[1]).rank, TestRank::Minion);
    // A row without a name is given by its number, counted from 1, so `rows[1]` is row 2.
    EXPECT_TRUE(Log::Has(LogLevel::Error, "TestTable, row 2, column rank: Type mismatch: elite(TestRank)"));
    // Otherwise the check below would find the line that was logged for the first row.
    Log::Clear();
    // Row B has no level of its own and inherits the text "abc" from A, so the error belongs to A.
    EXPECT_EQ(Fill(rows[2]).level, 7);
    EXPECT_TRUE(Log::Has(LogLevel::Error, "TestTable, A, column level"))
        << "the error names the row that contains the text";

    // The log must shorten the text of a cell: ten million characters may not end up in one line.
    const SchemeList long_ = Read("<Item><level>" + std::string(10'000'000, 'x') + "</level></Item>");
    Fill(long_[0]);
    EXPECT_LT(Log::Lines().back().text.size(), 500u);
}

TEST(TableRows, ColumnsThatNothingReadsAreLogged)
{
    const SchemeList rows = Read(R"(
        <Item><model>A</model><level>1</level></Item>
        <Item><model>B</model><Level>5</Level><speed>3</speed></Item>
        <Item><model>C</model><Level>6</Level></Item>)");
    for (std::size_t row = 0; row < rows.size(); ++row) Fill(rows[row]);
    // Reading a cell by its name is enough to keep its column out of the warnings.
    const int speed = rows[1]["speed"];
    EXPECT_EQ(speed, 3);
    rows.LogUnreadColumns();
    // "Level" isn't "level", since names of columns must match in case. B and C both have it, but
    // it is logged once, with the first row that has it.
    ASSERT_EQ(Log::Lines().size(), 1u);
    EXPECT_TRUE(Log::Has(LogLevel::Warning, "TestTable, B: there is no column Level"));
}

TEST(TableRows, ErrorsInMalformedXmlNameTheLine)
{
    using namespace std::string_literals;
    // The suffix s matters for "\0": it makes a string of length 1, while a plain literal would
    // end before its first character.
    for (const std::string& text : {"</Item>"s, "\xE7\x83"s, "\0"s, "&#0;"s, "&#xD800;"s, "&#x822222222222;"s, "&#99"s,
                                    "&nbsp;"s, "a & b"s, "<!-- & --><![CDATA[ & ]]>&"s, "</Root><Root>"s})
        try {
            Read("\n" + text);
            ADD_FAILURE() << text;
        } catch (const XmlError& error) {
            EXPECT_TRUE(std::string(error.what()).starts_with("Line 2: ")) << text;
        }
    // The valid counterparts: 65 is the decimal code of A, and 70D4 is hexadecimal. A lone & is
    // allowed within a comment, which is dropped, and within CDATA, which is kept.
    const SchemeList rows = Read("<Item><model>&#65;&#x70D4;&apos;<!-- & --><![CDATA[&]]>&amp;</model></Item>");
    EXPECT_EQ(Fill(rows[0]).model, "A烔'&&");
}

TEST(TableRows, EmptyCellsInherit)
{
    // Parents may stand below their children. The chain leads from Child over Mother to
    // Grandmother and ends at Nobody, a name that no row has.
    const SchemeList rows = Read(R"(
        <Item><model>Child</model><parent>Mother</parent><level>0</level></Item>
        <Item><model>Mother</model><parent>Grandmother</parent><level>5</level><power/></Item>
        <Item><model>Grandmother</model><parent>Nobody</parent><power>7.5</power><tags>a, b</tags></Item>
        <Item><model>None</model><level/></Item>
        <Item><model>Orphan</model><parent>None</parent></Item>)");
    // A 0 is a value, not an empty cell, so Mother's 5 isn't inherited.
    EXPECT_EQ(rows[0]["level"].Or(3), 0);
    // Mother's own power is empty and is passed over in favour of Grandmother's.
    EXPECT_EQ(rows[0]["power"].As<float>(), 7.5f);
    EXPECT_EQ(rows[0]["tags"].As<std::vector<std::string>>(), (std::vector<std::string>{"a", "b"}));
    // `Own` ignores the parents.
    EXPECT_EQ(rows[0].Own("power").text, "");
    EXPECT_EQ(rows[3]["level"].Or(3), 3);
    EXPECT_EQ(rows[4]["level"].Or(3), 3) << "a keyword can't be a parent";

    const SchemeList named = Read(R"(
        <Item><model>A</model><parent>Base</parent></Item>
        <Item><model>Base</model><power>1</power></Item>
        <Item><prototype_id>Base</prototype_id><power>2</power></Item>)");
    // Both rows answer to the name Base. The one with that prototype_id comes before the one with
    // that model.
    EXPECT_EQ(named[0]["power"].As<float>(), 2);
    // A parent that doesn't exist isn't an error, nor is a model that equals the prototype_id of
    // another row.
    EXPECT_EQ(Log::Lines().size(), 0u);
}

TEST(TableRows, LoopsAndDuplicatesAmongParentsAreLogged)
{
    const SchemeList rows = Read(R"(
        <Item><model>Tail</model><parent>A</parent></Item>
        <Item><model>A</model><parent>B</parent></Item>
        <Item><model>B</model><parent>A</parent><power>2</power></Item>
        <Item><model>Self</model><parent>Self</parent></Item>
        <Item><model>Twin</model><power>3</power></Item>
        <Item><model>Twin</model><power>4</power></Item>
        <Item><model>Child</model><parent>Twin</parent></Item>)");
    // Tail leads into the loop of A and B and inherits nothing from it, not even B's 2. B itself
    // keeps its own value.
    EXPECT_EQ(rows[0]["power"].As<float>(), 0);
    EXPECT_EQ(rows[2]["power"].As<float>(), 2);
    EXPECT_EQ(rows[3]["power"].As<float>(), 0);
    // The first of two rows with the same name is the parent.
    EXPECT_EQ(rows[6]["power"].As<float>(), 3);
    // Tail, A and B all meet the same loop, but it isn't logged for each of them.
    ASSERT_EQ(Log::Lines().size(), 2u);
    EXPECT_TRUE(Log::Has(LogLevel::Error, "TestTable, A: its parents form a loop"));
    Read("<Item><parent/><prototype_id>Twin</prototype_id></Item><Item><prototype_id>Twin</prototype_id></Item>");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "TestTable, Twin: another row has the same name"));
}
