// Content by path and by key: shared, counted, read in the background, and never outside the folder.
#include "ContentFolder.h"
#include "RunUntil.h"

#include "engine/content/BackgroundLoad.h"
#include "engine/content/Catalogue.h"
#include "engine/content/Content.h"
#include "engine/content/Problems.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"

#include <gmock/gmock.h>

#include <atomic>
#include <thread>

using testing::HasSubstr;

namespace {

struct Sound {
    std::string samples;
    bool isFinished = false;
};

std::atomic<int> readCount = 0;
std::atomic<bool> isReadOnMainThread = false;
const std::thread::id mainThread = std::this_thread::get_id();

std::shared_ptr<Sound> ReadSound(const AssetFile& file)
{
    ++readCount;
    isReadOnMainThread = std::this_thread::get_id() == mainThread;
    std::string samples;
    std::ifstream(file.file) >> samples;
    if (samples == "noise")
        throw std::runtime_error(file.file + ": no sound");
    return std::make_shared<Sound>(Sound{samples});
}

std::shared_ptr<Sound> FinishSound(const AssetFile&, Sound& read)
{
    return std::make_shared<Sound>(Sound{read.samples, std::this_thread::get_id() == mainThread});
}

const AssetLoader<Sound> sounds({.name = "sound", .folders = {"sounds"}, .extensions = {".ogg", ".wav"}},
                                &ReadSound, &FinishSound);

struct SoundTable {
    std::vector<std::shared_ptr<const Sound>> sounds;
    std::vector<std::shared_ptr<SoundTable>> more;
    Ref<SceneObject> speaker;
};

class Siren : public Component {
    MEMBERS_BY_NAME

public:
    std::shared_ptr<Sound> sound;
};

}

RECORD(SoundTable)
{
    FIELD(sounds);
    FIELD(more);
    FIELD(speaker);
}
static const RecordAsset<SoundTable> soundTable("SoundTable");

KIND(Siren, Component)
{
    FIELD(sound);
}

TEST(Content, ByPathComesAtOnceOrNotAtAll)
{
    const ContentFolder folder{
        {"sounds/Cars/Horn.wav", "toot"},
        {"sounds/broken.ogg", "noise"},
        {"secret.ogg", "toot"},
        {"records/Ads/Jingles.xml",
         "<SoundTable speaker='@speaker'><sounds>cars/horn</sounds><more>Empty</more></SoundTable>"},
        {"records/Empty.xml", "<SoundTable/>"},
        {"templates/speaker.xml", "<object name='Speaker'/>"}};
    const auto horn = Content::Load<Sound>("cars/HORN");
    ASSERT_TRUE(horn);
    EXPECT_EQ(horn->samples, "toot");
    EXPECT_TRUE(horn->isFinished);
    EXPECT_EQ(Content::Load<Sound>("Cars/Horn"), horn);
    EXPECT_EQ(readCount, 1);

    for (const char* path : {"cars/bell", "../secret", "/etc/passwd", "broken", "", "cars"})
        EXPECT_FALSE(Content::Load<Sound>(path)) << path;

    const auto jingles = Content::Load<SoundTable>("ads/jingles");
    ASSERT_TRUE(jingles);
    EXPECT_EQ(jingles->sounds.at(0), horn);
    EXPECT_EQ(jingles->more.at(0), Content::Load<SoundTable>("Empty"));
    EXPECT_EQ(jingles->speaker, Content::Template("speaker"));
}

TEST(Content, OfARecordLacksOnlyWhatIsWrong)
{
    const ContentFolder folder{
        {"records/Jingles.xml", "<SoundTable speaker='lamp'><sounds>horn</sounds></SoundTable>"},
        {"sounds/horn.ogg", "toot"}};
    const auto jingles = Content::Load<SoundTable>("Jingles");
    ASSERT_TRUE(jingles);
    EXPECT_EQ(jingles->sounds.size(), 1u);
    EXPECT_THAT(Problems::All().back(), HasSubstr("Jingles.xml:1: speaker: only templates"));
}

TEST(Content, ByKeyIsSharedAndCounted)
{
    const ContentFolder folder{
        {"records/Catalogue.xml", R"(<Catalogue>
        <content key="car12" path="cars/van"/>
        <content key="car13" path="cars/gone"/>
        <content key="car14" path="cars/broken"/>
        </Catalogue>)"},
        {"templates/cars/van.xml", "<object name='Van'><Siren sound='horn'/></object>"},
        {"templates/cars/broken.xml", "<object name='Van'><Siren sound='horn' x=''/></object>"},
        {"sounds/horn.ogg", "toot"}};

    ContentRequest first = Content::RequestTemplate("car12");
    ContentRequest second = Content::RequestTemplate("car12");
    EXPECT_TRUE(first.IsValid());
    EXPECT_FALSE(first.IsDone());
    EXPECT_FALSE(first.Template());
    RunUntil([&] { return first.IsDone(); });
    const Ref<SceneObject> van = first.Template();
    ASSERT_TRUE(van);
    EXPECT_EQ(van, second.Template());
    EXPECT_EQ(van->Get<Siren>()->sound->samples, "toot");
    EXPECT_FALSE(isReadOnMainThread); // also what the template needs

    SceneObject* car = van->Instantiate();
    first.Release();
    first.Release();
    EXPECT_FALSE(first.IsValid());
    EXPECT_TRUE(van);
    second.Release();
    EXPECT_FALSE(van);
    EXPECT_TRUE(car->Get<Siren>()->sound);

    ContentRequest urgent = Content::RequestTemplate("car12");
    urgent.Wait();
    EXPECT_TRUE(urgent.IsDone() && urgent.Template());

    const std::pair<const char*, const char*> failures[] = {
        {"car99", "there is no content with the key \"car99\""},
        {"cars/van", "there is no content with the key"}, // a path is no key
        {"car13", "there is no template \"cars/gone\""},
        {"car14", "broken.xml:1: x: there is no field x"}};
    for (const auto& [key, reason] : failures) {
        ContentRequest request = Content::RequestTemplate(key);
        RunUntil([&] { return request.IsDone(); });
        EXPECT_FALSE(request.Template());
        EXPECT_THAT(request.Failure(), HasSubstr(reason));
    }
}

TEST(Content, GoesWhenNobodyHoldsIt)
{
    const ContentFolder folder{{"sounds/horn.ogg", "toot"}, {"templates/horn.xml", "<object name='A'/>"}};
    const std::weak_ptr<Sound> sound = Content::Load<Sound>("horn");
    const Ref<SceneObject> made = Content::Template("horn");
    EXPECT_FALSE(sound.expired());
    Content::ReleaseUnused();
    EXPECT_TRUE(sound.expired());
    EXPECT_TRUE(made); // code holds templates without a count
}

TEST(LoadingPriority, IsTheHighestThatAnyoneAsksFor)
{
    EXPECT_EQ(LoadingPriorityRequest::InForce(), LoadingPriority::Low);
    const LoadingPriorityRequest normal(LoadingPriority::Normal);
    {
        const LoadingPriorityRequest high(LoadingPriority::High);
        const LoadingPriorityRequest low(LoadingPriority::Low);
        EXPECT_EQ(LoadingPriorityRequest::InForce(), LoadingPriority::High);
    }
    EXPECT_EQ(LoadingPriorityRequest::InForce(), LoadingPriority::Normal);
}
