// Tables of game data: how cells become members, rows inherit, and faults name their place.
#include "data/xml_rows.h"
#include "platform/log.h"

#include <gtest/gtest.h>

ENUM(TestRank, None, Minion, Elite = 5)

namespace {
// The defaults differ from what empty cells give (7 and 0, true and false, Minion and None). That
// way a test can see whether a member kept its default or was set from an empty cell.
struct PlainRow {
    std::string model = "unnamed";
    int level = 7;
    bool flag = true;
    TestRank rank = TestRank::Minion;
    std::vector<int> numbers{9};
    FIELDS(model, level, flag, rank, numbers)
};

struct FamilyRow : IPrototype {
    // The third entry of a group is the value used when neither the row nor its parents have the
    // cell: 3 for level, Elite for rank. Without one, power falls back to 0.
    PROTOTYPE_FIELDS((model, parent), (float, power), (int, level, 3), (TestRank, rank, TestRank::Elite),
                     (std::vector<std::string>, tags))
    std::string_view PrototypeID() const override { return model; }
};

// The name "TestTable" given here is what the expected messages start with.
template <class Row>
std::vector<Row> Read(const std::string& items)
{
    return XmlExtension::ToDataList<Row>(XmlExtension::ToXml("<Root>" + items + "</Root>"), "TestTable");
}

template <class Action>
std::string ErrorOf(Action action)
{
    try {
        action();
    } catch (const std::exception& error) {
        return error.what();
    }
    // A call that unexpectedly succeeds then fails the comparison with a readable text.
    return "no error";
}
}

TEST(XmlRows, CellsBecomeMembers)
{
    const auto rows = Read<PlainRow>(R"(
        <!-- a comment is no row -->
        <Item/>
        <Other><level> 12
            </level><model>A&amp;B <![CDATA[<c>]]></model><Level>5</Level><level>13</level><unknown>x</unknown></Other>
        <Item><numbers>1, 2 ,3</numbers><rank>Elite</rank><flag>FALSE</flag></Item>
        <Item><model> </model><level/><flag></flag><rank/><numbers/></Item>)");
    // The comment isn't counted, but the element called Other is: child elements are rows whatever
    // their name.
    ASSERT_EQ(rows.size(), 4u);
    EXPECT_EQ(rows[0].model, "unnamed");
    EXPECT_EQ(rows[0].numbers, std::vector{9});
    // Spaces and line breaks around the number are ignored, and of the two level cells the first
    // counts, so 13 has no effect. Level with a capital is a different, unknown column.
    EXPECT_EQ(rows[1].level, 12);
    EXPECT_EQ(rows[1].model, "A&B <c>");
    EXPECT_EQ(rows[2].numbers, (std::vector{1, 2, 3}));
    EXPECT_EQ(rows[2].rank, TestRank::Elite);
    EXPECT_FALSE(rows[2].flag);
    // From here on the cells are present but blank. They overwrite the defaults with an empty or
    // zero value, unlike the missing cells of rows[0].
    EXPECT_EQ(rows[3].model, "");
    EXPECT_EQ(rows[3].level, 0);
    EXPECT_FALSE(rows[3].flag);
    EXPECT_EQ(rows[3].rank, TestRank::None);
    EXPECT_TRUE(rows[3].numbers.empty());

    // Messages count rows from 1, so rows[1] is row 2.
    EXPECT_TRUE(Log::Has(LogLevel::Warning, "TestTable, row 2: there is no column Level"));
    EXPECT_EQ(Log::Lines().size(), 2u);

    EXPECT_TRUE(Read<PlainRow>("").empty());
    // The root element is called Table instead of Root, so its Item isn't read and the list stays
    // empty.
    EXPECT_TRUE(XmlExtension::ToDataList<PlainRow>(XmlExtension::ToXml("<Table><Item/></Table>")).empty());
}

TEST(XmlRows, FaultsNameTheirPlace)
{
    EXPECT_EQ(ErrorOf([] { Read<PlainRow>("<Item/><Item><level>abc</level></Item>"); }),
              "TestTable, row 2, column level: Type mismatch: abc(Int32)");
    // Names of enum values must match in case, whereas the flag FALSE was accepted above.
    EXPECT_EQ(ErrorOf([] { Read<PlainRow>("<Item><rank>elite</rank></Item>"); }),
              "TestTable, row 1, column rank: Type mismatch: elite(TestRank)");
    // The number is above 2147483647, the largest Int32. It is refused instead of being cut down
    // to fit.
    EXPECT_EQ(ErrorOf([] { Read<PlainRow>("<Item><level>99999999999</level></Item>"); }),
              "TestTable, row 1, column level: Type mismatch: 99999999999(Int32)");
    // The message quotes the faulty cell, so a cell of ten million characters has to be shortened
    // in it.
    EXPECT_LT(
        ErrorOf([] { Read<PlainRow>("<Item><level>" + std::string(10'000'000, 'x') + "</level></Item>"); }).size(),
        500u);
    // Reading accepts both rows; the duplicate is only found when ToPrototypes compares
    // identifiers.
    auto twins = Read<FamilyRow>("<Item><model>A</model></Item><Item><model>A</model></Item>");
    EXPECT_EQ(ErrorOf([&] { IPrototypeExtensionMethods::ToPrototypes(twins); }),
              "TestTable, row 2 (A): another row has the same identifier");
    const auto bad =
        Read<FamilyRow>("<Item><power>strong</power></Item><Item><model>B</model><power>weak</power></Item>");
    // Unlike PlainRow, a FamilyRow is read without complaint, and the fault appears when the
    // member is asked for. The message can still name the place. Row 1 has no model, so no
    // identifier follows its number.
    EXPECT_EQ(ErrorOf([&] { bad[0].__power(); }), "TestTable, row 1, column power: Type mismatch: strong(Single)");
    EXPECT_EQ(ErrorOf([&] { bad[1].__power(); }), "TestTable, row 2 (B), column power: Type mismatch: weak(Single)");
}

TEST(XmlRows, MalformedTextsNameTheirLine)
{
    using namespace std::string_literals;
    // The suffix s keeps "\0" as a text of one character; a plain literal would end before it.
    // D800 is half of a surrogate pair and no character, and the long hexadecimal number lies far
    // above 10FFFF, the last code point. In the text with a comment and a CDATA section only the
    // final "&" is wrong.
    for (const std::string& text : {"</Item>"s, "\xE7\x83"s, "\0"s, "&#0;"s, "&#xD800;"s, "&#x822222222222;"s, "&#99"s,
                                    "&nbsp;"s, "a & b"s, "<!-- & --><![CDATA[ & ]]>&"s, "</Root><Root>"s})
        EXPECT_TRUE(ErrorOf([&] { XmlExtension::ToXml("<Root>\n" + text + "</Root>"); }).starts_with("Line 2: "))
            << text;
    EXPECT_EQ(Read<PlainRow>("<Item><model>&#65;&#x70D4;&apos;<!-- & --><![CDATA[&]]>&amp;</model></Item>")[0].model,
              "A烔'&&");
}

TEST(XmlRows, EmptyCellsInherit)
{
    // Child stands above its parents, so the order of rows doesn't matter. Nobody doesn't exist,
    // which simply ends the chain.
    auto rows = Read<FamilyRow>(R"(
        <Item><model>Child</model><parent>Mother</parent><level>0</level></Item>
        <Item><model>Mother</model><parent>Grandmother</parent><level>5</level><power/></Item>
        <Item><model>Grandmother</model><parent>Nobody</parent><power>7.5</power><tags>a, b</tags></Item>
        <Item><model>None</model></Item>)");
    const auto prototypes = IPrototypeExtensionMethods::ToPrototypes(rows);
    // Four rows give three prototypes: the one called None is left out, though its members can
    // still be read below.
    EXPECT_EQ(prototypes.size(), 3u);
    // A written 0 is a value and hides Mother's 5. Mother's empty power cell isn't one, so the
    // search goes on to Grandmother and finds 7.5.
    EXPECT_EQ(rows[0].__level(), 0);
    EXPECT_EQ(rows[0].__power(), 7.5f);
    EXPECT_EQ(rows[0].__tags(), (std::vector<std::string>{"a", "b"}));
    EXPECT_EQ(rows[0].__rank(), TestRank::Elite);
    EXPECT_EQ(rows[3].__level(), 3);
    EXPECT_EQ(rows[3].__power(), 0);
}

TEST(XmlRows, LoopsOfParentsAreCut)
{
    // A and B name each other and Self names itself. Tail only leads into the first loop.
    auto rows = Read<FamilyRow>(R"(
        <Item><model>Tail</model><parent>A</parent></Item>
        <Item><model>A</model><parent>B</parent></Item>
        <Item><model>B</model><parent>A</parent><power>2</power></Item>
        <Item><model>Self</model><parent>Self</parent></Item>)");
    IPrototypeExtensionMethods::ToPrototypes(rows);
    // Tail doesn't get the 2 of B, because the chain is cut before it gets there. B still reads
    // its own cell.
    EXPECT_EQ(rows[0].__power(), 0);
    EXPECT_EQ(rows[2].__power(), 2);
    EXPECT_EQ(rows[3].__power(), 0);
    // One line for each loop, not for each row that runs into it.
    EXPECT_EQ(Log::Lines().size(), 2u);
}

TEST(XmlRows, RowsWriteBack)
{
    PlainRow row;
    row.model = "烬 & <城>";
    const auto text = XmlExtension::ToXmlText(std::vector{row, PlainRow()});
    // Cells follow the order in FIELDS, and members that still have their default are written too.
    EXPECT_EQ(
        text,
        "<?xml version=\"1.0\" encoding=\"UTF-8\"?><Root><Item><model>烬 &amp; &lt;城&gt;</model>"
        "<level>7</level><flag>True</flag><rank>Minion</rank><numbers>9</numbers></Item><Item><model>unnamed</model>"
        "<level>7</level><flag>True</flag><rank>Minion</rank><numbers>9</numbers></Item></Root>");
    const auto back = XmlExtension::ToDataList<PlainRow>(XmlExtension::ToXml(text));
    ASSERT_EQ(back.size(), 2u);
    EXPECT_EQ(back[0].model, row.model);
    EXPECT_EQ(back[0].rank, row.rank);
    EXPECT_EQ(XmlExtension::ToXmlText(std::vector<PlainRow>()), "");

    // "Model" doesn't match the member model because of its capital, so only level is left.
    const auto fields = XmlExtension::ToValidFieldList<PlainRow>({"level", "Model"});
    EXPECT_EQ(XmlExtension::ToXml(std::vector{row}, fields).ToText(),
              "<?xml version=\"1.0\" encoding=\"UTF-8\"?><Root><Item><level>7</level></Item></Root>");
}
