// What the content check finds; tests/game runs it on the game's own content.
#include "ContentFolder.h"

#include "engine/content/Catalogue.h"
#include "engine/content/ContentCheck.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::EndsWith;

namespace {

struct PriceList {
    std::vector<ContentKey> cars;
};

}

RECORD(PriceList)
{
    FIELD(cars);
}
static const RecordAsset<PriceList> prices("PriceList");

TEST(ContentCheck, ListsWhatDoesntResolveWithFileAndLine)
{
    const ContentFolder folder{
        {"records/Catalogue.xml", R"(<Catalogue>
        <content key="car1" path="cars/van"/>
        <content key="car2" path="cars/gone"/>
        <scenes number="1" name="Nowhere"/></Catalogue>)"},
        {"records/Prices.xml", "<PriceList><cars>car1</cars>\n<cars>car3</cars></PriceList>"},
        {"records/Lost.xml", "<PirceList/>"},
        {"templates/cars/van.xml", "<object name='Van' x=''/>"},
        {"panels/Row.xml", "<object name='Row' template='cars/van'/>"},
        {"panels/cars/van.xml", "<object name='Van'/>"},
        {"scenes/Town.xml", "<scene>\n\n<object template='Row'/><object template='Raw'/></scene>"}};
    EXPECT_THAT(CheckContent(),
                ElementsAre(EndsWith("Catalogue.xml:3: path: there is no content \"cars/gone\""),
                            EndsWith("Catalogue.xml:4: name: there is no content \"Nowhere\""),
                            EndsWith("Lost.xml:1: there is no record called PirceList"),
                            EndsWith("Prices.xml:2: <cars>: there is no key \"car3\""),
                            testing::HasSubstr("templates/cars/van.xml:1: x: an object has"),
                            testing::HasSubstr("panels/cars/van.xml: never found, because"),
                            EndsWith("Town.xml:3: <object>: there is no template \"Raw\"")));
}
