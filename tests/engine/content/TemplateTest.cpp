// Templates as people write them: what comes out, and what they are told when something is wrong.
#include "ContentFolder.h"

#include "engine/content/Content.h"
#include "engine/content/Problems.h"
#include "engine/content/TemplateReader.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace Town {

enum class Side { Left, Right };

// Stands in Lamp both in a list and singly. It holds a list and a reference of its own, so reading
// has to work at a second level too.
struct Bulb {
    Color color;
    std::vector<float> blinks;
    Ref<SceneObject> shade;
};

// Has fields of many sorts: number, enum, text, list, record, references to a component and to
// objects, and an event.
class Lamp : public Component {
    MEMBERS_BY_NAME

public:
    float range = 1;
    Side side = Side::Left;
    std::string label = "none";
    std::vector<Bulb> bulbs;
    Bulb spare;
    Ref<Lamp> next;
    Ref<SceneObject> pole, row;
    Event<float> onSwitched;
    // Not registered as a field, so files can't set it. The operations append to it, which shows
    // which listeners ran and with what value.
    std::string heard;

    void Dim(float part) { heard += "dim " + std::to_string(int(part * 100)) + " "; }
    void Say(const std::string& text) { heard += text + " "; }
};

// Has no fields. It serves as the wrong kind for a reference to a Lamp, and as something to
// remove.
class Post : public Component {
    MEMBERS_BY_NAME
};

}

// These strings are what a file writes for the enum, and also what the message about a wrong value
// lists.
ENUM_NAMES(Town::Side, {"Left", Town::Side::Left}, {"Right", Town::Side::Right});

// Only what is named here can be written in a file. The files use both the full name Town.Lamp and
// the short Lamp.
KIND(Town::Lamp, Component)
{
    FIELD(range);
    FIELD(side);
    FIELD(label);
    FIELD(bulbs);
    FIELD(spare);
    FIELD(next);
    FIELD(pole);
    FIELD(row);
    FIELD(onSwitched);
    OPERATION(Dim);
    OPERATION(Say);
}
KIND(Town::Post, Component) {}
RECORD(Town::Bulb)
{
    FIELD(color);
    FIELD(blinks);
    FIELD(shade);
}

using Town::Lamp;

TEST(Template, GivesWhatIsWritten)
{
    const ContentFolder folder{{"records/Catalogue.xml", R"(
        <Catalogue><layers number="8" name="Character"/></Catalogue>)"},
                               {"templates/Props/Lamp.xml", R"(
        <object name="Lamp" tag="Item" layer="Character" position="1 2 3" rotation="0 90 0">
            <Town.Lamp range="2.5" side="Right" label="A &amp; B" pole="Pole" row="@row" enabled="false">
                <bulbs color="#FF0000"><blinks>0.5</blinks><blinks>2</blinks></bulbs>
                <bulbs shade="//Shade"/>
                <spare color="#00FF0080"/>
                <onSwitched call="Dim" pass="values"/>
                <onSwitched target="Pole" call="SetActive" bool="false"/>
                <onSwitched call="Say" text="on" enabled="false"/>
            </Town.Lamp>
            <object name="Pole"><Post/><object name="Shade" active="false"/></object>
        </object>)"},
                               {"templates/row.xml", R"(<object name="Row"/>)"}};

    // The file is Props/Lamp.xml: the case of a template's name doesn't matter.
    SceneObject* lamp = Content::Template("props/LAMP")->Instantiate();
    ASSERT_THAT(Problems::All(), IsEmpty());
    EXPECT_EQ(lamp->Name() + " " + lamp->Tag(), "Lamp Item");
    // The layer is written on the outermost object alone, yet Shade has it two levels below, so
    // children take it over from their parent.
    EXPECT_EQ(lamp->FindPath("Pole/Shade")->Layer(), 8);
    EXPECT_EQ(lamp->LocalPosition(), Vec3(1, 2, 3));
    // A quarter turn about y points forward along x. The sine and cosine behind it are rounded,
    // hence the tolerance.
    EXPECT_NEAR(lamp->Forward().x, 1, 1e-6);

    Lamp* made = lamp->Get<Lamp>();
    EXPECT_FALSE(made->IsEnabled());
    EXPECT_EQ(made->range, 2.5f);
    EXPECT_EQ(made->side, Town::Side::Right);
    EXPECT_EQ(made->label, "A & B");
    EXPECT_EQ(made->pole, lamp->FindChild("Pole"));
    // "@row" refers to the template itself, so the field holds the very object that
    // Content::Template returns, not a copy of it.
    EXPECT_EQ(made->row, Content::Template("row"));
    ASSERT_EQ(made->bulbs.size(), 2u);
    EXPECT_EQ(made->bulbs[0].color, (Color{1, 0, 0, 1}));
    EXPECT_THAT(made->bulbs[0].blinks, ElementsAre(0.5f, 2.0f));
    // "//Shade" searches at any depth, whereas a path such as "Pole" starts at the object on which
    // the component stands.
    EXPECT_EQ(made->bulbs[1].shade, lamp->FindPath("Pole/Shade"));
    EXPECT_EQ(made->spare.color.g, 1);

    // Of the three listeners, Dim gets the raised value, 0.25, and writes "dim 25 ". SetActive
    // ignores that value and takes its own false. Say is switched off, so "on" is missing from
    // heard. The Lamp itself is disabled, which doesn't keep its event from working.
    made->onSwitched.Raise(0.25f);
    EXPECT_EQ(made->heard, "dim 25 ");
    EXPECT_FALSE(lamp->FindChild("Pole")->IsActive());
}

TEST(Template, IsReusedWithChanges)
{
    // Second is a copy of lamp with changes on top. Its first <Lamp> alters the one it already
    // has, while the second finds no counterpart and is added. Pair's own Lamp points into Second
    // before that object has been read.
    const ContentFolder folder{{"templates/lamp.xml", R"(
        <object name="Lamp">
            <Lamp range="2" next="Arm"><bulbs/><bulbs/></Lamp>
            <Post/>
            <object name="Arm"><Lamp label="arm" next="/"/><object name="Bird"/></object>
            <object name="Sign"/>
        </object>)"},
                               {"templates/pair.xml", R"(
        <object name="Pair">
            <Lamp next="Second/Arm"/>
            <object name="First" template="lamp"/>
            <object name="Second" template="lamp" active="false">
                <Lamp label="changed" bulbs=""/>
                <Lamp label="added"/>
                <change path="Arm" position="0 1 0">
                    <Lamp range="7"/>
                    <object name="Flag"/>
                    <remove path="Bird"/>
                </change>
                <remove path="Sign"/>
                <remove path=":Post"/>
            </object>
        </object>)"}};

    SceneObject* pair = Content::Template("pair")->Instantiate();
    ASSERT_THAT(Problems::All(), IsEmpty());
    SceneObject* first = pair->FindChild("First");
    SceneObject* second = pair->FindChild("Second");
    // Each copy's references stay inside that copy: First's Lamp leads to First's Arm, not to the
    // template's or to Second's.
    EXPECT_EQ(first->Get<Lamp>()->next, first->FindChild("Arm")->Get<Lamp>());
    EXPECT_EQ(first->Get<Lamp>()->bulbs.size(), 2u);
    // First must still have its Bird and both bulbs: changes made to Second may not reach the
    // template they share.
    EXPECT_TRUE(first->FindPath("Arm/Bird"));

    SceneObject* arm = second->FindChild("Arm");
    // Two remain: the changed Lamp and the added one. Post was taken away by ":Post", where the
    // colon names a component instead of a child.
    ASSERT_EQ(second->AllComponents().size(), 2u);
    Lamp* changed = second->Get<Lamp>();
    EXPECT_FALSE(second->IsActiveItself());
    EXPECT_EQ(changed->label, "changed");
    // Only label and bulbs were written in the change, so range keeps the 2 from lamp.xml.
    EXPECT_EQ(changed->range, 2);
    // An empty attribute clears a list. Leaving it out would have kept the template's two bulbs.
    EXPECT_EQ(changed->bulbs.size(), 0u);
    EXPECT_EQ(static_cast<Lamp*>(second->AllComponents()[1])->label, "added");
    EXPECT_EQ(arm->Get<Lamp>()->label, "arm");
    EXPECT_EQ(arm->Get<Lamp>()->range, 7);
    // "/" means the outermost object of the file it is written in. Arm's reference comes from
    // lamp.xml, so it leads to Second and not to Pair.
    EXPECT_EQ(arm->Get<Lamp>()->next, changed);
    EXPECT_EQ(pair->Get<Lamp>()->next, arm->Get<Lamp>());
    EXPECT_TRUE(arm->FindChild("Flag"));
    EXPECT_FALSE(arm->FindChild("Bird"));
    EXPECT_FALSE(second->FindChild("Sign"));
}

struct Fault {
    // The whole content of the file, which is written for this fault alone.
    const char* text;
    const char* expected; // behind "broken.xml:"
};

const Fault faults[] = {
    Fault{"", "1: No document element found"},
    Fault{"<object name='A'>\n<Post>\n</object>", "3: Start-end tags mismatch"},
    Fault{"<object name='A'/>\n<object name='B'/>", "2: a second outermost element"},
    Fault{"<scene/>", "1: <scene>: a template begins with <object>"},
    Fault{"<object/>", "1: <object>: an object needs a name"},
    Fault{"<object name='A'\n colour='red'/>", "2: colour: an object has name,"},
    Fault{"<object name='A' active='yes'/>", "1: active: \"yes\" isn't what is expected: true or false"},
    Fault{"<object name='A' layer='Moon'/>", "1: layer: there is no layer \"Moon\""},
    Fault{"<object name='A'>\n<Lapm/></object>", "2: <Lapm>: there is no kind of component called Lapm"},
    Fault{"<object name='A'><Component/></object>", "1: <Component>: Component can't stand on an object"},
    Fault{"<object name='A'>hello</object>", "1: text: an element is expected"},
    Fault{"<object name='A'><Lamp\n\n rnage='2'/></object>",
          "3: rnage: there is no field rnage; there are range,"},
    Fault{"<object name='A'><Lamp range='wide'/></object>",
          "1: range: \"wide\" isn't what is expected: a number"},
    Fault{"<object name='A'><Lamp side='Up'/></object>",
          "1: side: \"Up\" isn't what is expected: Left, Right"},
    Fault{"<object name='A'><Lamp range='1' range='2'/></object>", "1: range: it is written twice"},
    Fault{"<object name='A'><Lamp bulbs='2'/></object>", "1: bulbs: a list has one element <bulbs>"},
    Fault{"<object name='A'><Lamp><label/></Lamp></object>", "1: <label>: it is written as an attribute"},
    Fault{"<object name='A'><Lamp pole='B'/></object>", "1: pole: there is no B below A"},
    Fault{"<object name='A'><Lamp pole='../B'/></object>", "1: pole: the path leads out of the file"},
    Fault{"<object name='A'><Lamp next='B'/><object name='B'/></object>", "1: next: B has no Town.Lamp"},
    Fault{"<object name='A'><Lamp next=':Post'/></object>",
          "1: next: a Town.Lamp is expected, not a Town.Post"},
    Fault{"<object name='A'><Lamp pole='//B'/><object name='B'/><object name='B'/></object>",
          "1: pole: there is more than one B"},
    Fault{"<object name='A'><Lamp>\n<onSwitched call='Dim'/></Lamp></object>",
          "2: <onSwitched>: A has no operation Dim(); Lamp has Dim(float)"},
    Fault{"<object name='A'><Lamp><onSwitched call='Say' text='a'/></Lamp><Lamp/></object>",
          "1: <onSwitched>: 2 of A have an operation Say"},
    Fault{"<object name='A'><Lamp><onSwitched call='Say' txet='a'/></Lamp></object>",
          "1: <onSwitched>: a listener has target,"},
    Fault{"<object name='A'><object template='missing'/></object>",
          "1: <object>: there is no template \"missing\""},
    Fault{"<object name='A'><remove path='B'/></object>", "1: <remove>: there is no B below A"},
    Fault{"<object name='A'><change path='.'/></object>", "1: <change>: the path leads to A itself"}};

TEST(Template, IsRefusedWithPlaceAndReason)
{
    // Each of these two needs the other's finished content before its own can be made, so neither
    // can ever be completed.
    const ContentFolder folder{{"templates/self.xml", R"(<object template="other"/>)"},
                               {"templates/other.xml", R"(<object template="self"/>)"}};
    for (const Fault& fault : faults) {
        // The index gives each fault its own file, such as broken2.xml for the third, so no result
        // of an earlier one can be mistaken for it.
        const std::string path = "broken" + std::to_string(&fault - faults);
        folder.Write("templates/" + path + ".xml", fault.text);
        const size_t before = Problems::All().size();
        EXPECT_FALSE(Content::Template(path));
        // Exactly one message per fault: none would leave the user in the dark, and a second would
        // be a mere consequence of the first. The text is printed on failure to tell which row it
        // was.
        ASSERT_EQ(Problems::All().size(), before + 1) << fault.text;
        EXPECT_THAT(Problems::All().back(), HasSubstr(path + ".xml:" + fault.expected));
    }

    const size_t before = Problems::All().size();
    EXPECT_FALSE(Content::Template("self"));
    EXPECT_FALSE(Content::Template("other")); // refused for the same fault, which is told once
    ASSERT_EQ(Problems::All().size(), before + 1);
    // The circle is noticed where it closes: self asks for other, and other.xml asks for self
    // again, so the message names other.xml.
    EXPECT_THAT(Problems::All().back(), HasSubstr("other.xml:1: <object>: self is made from itself"));
}

TEST(Template, ReportsAllItsFaultsAtOnceButBearsMissingAssets)
{
    const ContentFolder folder{
        {"templates/bad.xml", R"(<object name="A"><Lamp range="a" side="b"/><Lapm/></object>)"},
        {"templates/good.xml", R"(<object name="A"><Lamp row="@gone"/></object>)"}};
    EXPECT_FALSE(Content::Template("bad"));
    // Three faults in one reading: the range, the side and the unknown kind Lapm. The count is
    // absolute, so it relies on the list being empty when the test begins.
    EXPECT_EQ(Problems::All().size(), 3u);
    // A reference to a missing asset is reported, but the template can still be used. A missing
    // template that an object is made from, by contrast, is refused.
    EXPECT_TRUE(Content::Template("good"));
    EXPECT_THAT(Problems::All().back(), HasSubstr("good.xml:1: row: there is no template \"gone\""));
}

TEST(Template, MayReferToOneThatRefersBack)
{
    // Unlike template=, a reference with "@" copies nothing, so a circle of references can be
    // closed.
    const ContentFolder folder{{"templates/a.xml", R"(<object name="A"><Lamp row="@b"/></object>)"},
                               {"templates/b.xml", R"(<object name="B"><Lamp next="@a"/></object>)"}};
    SceneObject* a = Content::Template("a");
    SceneObject* b = Content::Template("b");
    EXPECT_THAT(Problems::All(), IsEmpty());
    EXPECT_EQ(a->Get<Lamp>()->row, b);
    // For a field that refers to a component, "@a" leads to the Lamp on the template's outermost
    // object.
    EXPECT_EQ(b->Get<Lamp>()->next, a->Get<Lamp>());
}

// Damaged and malicious files: any outcome is fine but a crash, an endless wait or the machine's whole
// memory.
TEST(Template, SurvivesHostileFiles)
{
    // Uses many forms at once, such as a template, nested lists, a listener, a path with an index,
    // a change and a removal, so that damage at different places reaches different parts of the
    // reader.
    const std::string sound = R"(<object template="b"><Lamp range="2" pole="B" next="B:Lamp[0]" row="@b">
        <bulbs color="#FF0000" shade="//B"><blinks>1</blinks></bulbs><onSwitched target="B" call="Dim" float="1"/>
        </Lamp><change path="B"><Lamp range="3"/><object name="D"/></change><remove path="B/Bird"/><object name="C"/></object>)";
    // Writes begin depth times, then end depth times. With an empty end the elements stand side by
    // side instead of inside each other.
    const auto nested = [](int depth, const std::string& begin, const std::string& end) {
        std::string text;
        for (int i = 0; i < depth; ++i)
            text += begin;
        for (int i = 0; i < depth; ++i)
            text += end;
        return text;
    };
    // The file deep has 100,000 levels, which would exhaust the stack of a reader that calls
    // itself for each. The files many0 to many2 are small but multiply: 1,001 objects, then 1 +
    // 100 * 1,001 = 100,101, then 1 + 100 * 100,101 = 10,010,101.
    const ContentFolder folder{
        {"templates/b.xml",
         R"(<object name="O"><object name="B"><Lamp/><object name="Bird"/></object></object>)"},
        {"templates/deep.xml", nested(100'000, "<object name='a'>", "</object>")},
        {"templates/many0.xml", "<object name='a'>" + nested(1000, "<object name='b'/>", "") + "</object>"},
        {"templates/many1.xml",
         "<object name='a'>" + nested(100, "<object template='many0'/>", "") + "</object>"},
        {"templates/many2.xml",
         "<object name='a'>" + nested(100, "<object template='many1'/>", "") + "</object>"},
        {"templates/damaged.xml", ""}};
    Log::SetOutput(false);
    // Besides the two oversized templates, these are names that are no plain path below the
    // templates folder. The third would reach the sound b.xml if it were followed.
    for (const char* path : {"deep", "many2", "../templates/b", "/etc/passwd", "..", ""})
        EXPECT_FALSE(Content::Template(path)) << path;

    const std::string file = AssetFiles::Find("templates/damaged.xml");
    int readable = 0;
    // Reads the file directly, so a refusal arrives here as an exception. Only std::runtime_error
    // is accepted; any other exception escapes and fails the test.
    const auto read = [&](const std::string& text) {
        std::filesystem::remove(file); // some file systems wait for the disk when a file is overwritten
        // The stream is a temporary: it is closed, and the text is on its way to the file, before
        // XmlFile opens it.
        std::ofstream(file, std::ios::binary) << text;
        try {
            const XmlFile xml(file);
            // Destroyed at once, or the templates from all the readable variants would pile up.
            TemplateReader(xml).ReadTemplate()->Destroy();
            ++readable;
        } catch (const std::runtime_error&) {
        }
    };
    read(sound);
    // The undamaged text has to be readable, or the variants below might all stop at the same
    // early fault and test nothing.
    EXPECT_EQ(readable, 1);
    for (size_t i = 0; i < sound.size(); ++i) {
        // For each position there are three kinds of damage: the text ends there, one character is
        // missing, or one is replaced.
        read(sound.substr(0, i));
        read(sound.substr(0, i) + sound.substr(i + 1));
        // 37 shares no factor with 256, so any 256 positions in a row get every byte value once,
        // zero and bytes outside ASCII included.
        read(sound.substr(0, i) + char(i * 37) + sound.substr(i + 1));
    }
}
