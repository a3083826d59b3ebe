// assets/records/Catalogue.xml: names and numbers that stand for content, so that neither code nor saves hold
// the path of a file.
//
//     <Catalogue>
//       <layers number="8" name="Character"/>
//       <scenes number="0" name="Boot"/>
//       <content key="car12" path="cars/hatchback"/>
//       <folders name="panels" key="panel "/>           each file there has a key: "panel PausePopup"
//     </Catalogue>
#pragma once

#include <string>
#include <string_view>

// A field that holds a key of the catalogue, so that the content check can look it up.
struct ContentKey {
    std::string text;
};
bool ValueFromText(ContentKey& key, std::string_view text);

namespace Catalogue {

int LayerNumber(std::string_view name); // throws when there is no such layer

std::string SceneName(int number); // empty: no such scene

std::string PathOf(std::string_view key); // empty: no such key

}
