#include "engine/text/Texts.h"

#include "engine/content/Content.h"
#include "engine/content/Problems.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"

#include <gmock/gmock.h>

TEST(Texts, FollowTheLanguage)
{
    int changes = 0;
    const ListenerId listener = Texts::LanguageChanged().Add([&] { ++changes; });
    EXPECT_EQ(Texts::Language(), "English");
    EXPECT_EQ(Texts::Get("carNotPurchased"), "You have to buy this car first!");

    EXPECT_TRUE(Texts::SetLanguage("German"));
    EXPECT_EQ(Texts::Get("carNotPurchased", "Buy it"), "Du musst dieses Auto erst kaufen!");
    EXPECT_EQ(Texts::GetOrTerm("Insufficent Money!"), "Nicht genug Geld!");
    EXPECT_EQ(Texts::Get("no such term"), "");
    EXPECT_EQ(Texts::Get("no such term", "But this"), "But this");
    EXPECT_EQ(Texts::GetOrTerm("No such sentence!"), "No such sentence!");

    EXPECT_FALSE(Texts::SetLanguage("../texts/English"));
    EXPECT_TRUE(Texts::SetLanguage("German"));
    EXPECT_EQ(Texts::Language(), "German");
    EXPECT_EQ(Prefs::GetText("Language"), "German");
    EXPECT_EQ(changes, 1);
    Texts::LanguageChanged().Remove(listener);
}

TEST(Texts, LabelsFollowUntilSomebodyWritesHisOwn)
{
    SceneObject* button = Content::Template("parts/interact")->Instantiate();
    Label* label = button->GetBelow<Label>();
    EXPECT_EQ(label->Text(), "Talk");
    Texts::SetLanguage("German");
    EXPECT_EQ(label->Text(), "Reden");
    const Label* copy = button->Instantiate()->GetBelow<Label>();
    label->SetText("Talk"); // the name of somebody
    button->SetActive(false);
    button->SetActive(true);
    EXPECT_EQ(label->Text(), "Talk");
    Texts::SetLanguage("English");
    EXPECT_EQ(copy->Text(), "Talk");
    Texts::SetLanguage("German");
    EXPECT_EQ(label->Text(), "Talk");
    EXPECT_EQ(copy->Text(), "Reden");
    label->SetTerm("Talk"); // the word, in the player's language
    EXPECT_EQ(label->Text(), "Reden");
}

TEST(Texts, ThoseOfTheGameHaveNoFaults)
{
    EXPECT_THAT(Texts::Languages(), testing::IsSupersetOf({"English", "German"}));
    for (const std::string& language : Texts::Languages())
        EXPECT_TRUE(Texts::SetLanguage(language));
    EXPECT_THAT(Problems::All(), testing::IsEmpty());
}
