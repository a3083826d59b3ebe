// What templates cost: a panel or building of 2,000 objects with two components each, read and copied.
#include "engine/content/TemplateReader.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

namespace {

// 500 rows with 3 children each make 500 * 4 = 2,000 objects, below one list that holds them.
constexpr int RowCount = 500; // each with three objects below it

class BenchFrame : public Component {
    MEMBERS_BY_NAME

public:
    Vec2 size, offset;
    Vec4 anchors;
    Ref<SceneObject> label;
};

// Its fields are of different sorts on purpose of the measurement: text, a colour, a reference, an
// event and a list. The template never sets stops, so that one stays as it was made.
class BenchPicture : public Component {
    MEMBERS_BY_NAME

public:
    std::string sprite;
    Color color;
    Ref<BenchFrame> frame;
    Event<> onClick;
    std::vector<float> stops;
};

}

// These names are the attributes that WriteTemplate puts into its XML. Whoever renames a field
// must change the text there too.
KIND(BenchFrame, Component)
{
    FIELD(size);
    FIELD(offset);
    FIELD(anchors);
    FIELD(label);
}
KIND(BenchPicture, Component)
{
    FIELD(sprite);
    FIELD(color);
    FIELD(frame);
    FIELD(onClick);
    FIELD(stops);
}

namespace {

// Returns the path of the file. The stream is closed when the function ends, so the text is
// complete before a caller opens it. Both benches write to the same path, each replacing what was
// there.
std::string WriteTemplate()
{
    const std::string name = (std::filesystem::temp_directory_path() / "brassmeadow-bench.xml").string();
    std::ofstream file(name);
    file << "<object name=\"List\">\n";
    for (int i = 0; i < RowCount; ++i) {
        // Row 3 lies at "0 120 0": 40 apart at a height of 36. Its label and its onClick name
        // "Price", an object that comes further down in the file, so the reader meets the name
        // before the object.
        file << "  <object name=\"Row" << i << "\" position=\"0 " << i * 40 << " 0\">\n"
             << "    <BenchFrame size=\"600 36\" anchors=\"0 1 1 1\" label=\"Price\"/>\n"
             << "    <BenchPicture sprite=\"ui/row\" color=\"#FFFDF6\" frame=\".\">\n"
             << "      <onClick target=\"Price\" call=\"SetActive\" bool=\"true\"/>\n"
             << "    </BenchPicture>\n";
        // The children refer to their row's frame with "..", where the row itself says ".".
        for (const char* child : {"Icon", "Name", "Price"})
            file << "    <object name=\"" << child << "\">\n"
                 << "      <BenchFrame size=\"32 32\" offset=\"4 0\"/>\n"
                 << "      <BenchPicture sprite=\"ui/icon\" frame=\"..\"/>\n"
                 << "    </object>\n";
        file << "  </object>\n";
    }
    file << "</object>\n";
    return name;
}

void ReadTemplate(benchmark::State& state)
{
    const std::string name = WriteTemplate();
    for (auto _ : state) {
        // The file is opened inside the loop, so the time covers the XML as well as the objects
        // made from it.
        const XmlFile file(name);
        SceneObject* list = TemplateReader(file).ReadTemplate();
        state.PauseTiming();
        list->Destroy();
        // Runs while the clock is stopped, so that clearing away the list is not counted and no
        // old lists gather.
        Loop::RunFrame(0.001);
        state.ResumeTiming();
    }
}
BENCHMARK(ReadTemplate)->Unit(benchmark::kMillisecond);

void InstantiateTemplate(benchmark::State& state)
{
    // Read once, before the loop: here the copying alone is timed.
    const XmlFile file(WriteTemplate());
    const SceneObject* list = TemplateReader(file).ReadTemplate();
    for (auto _ : state) {
        SceneObject* copy = list->Instantiate();
        state.PauseTiming();
        copy->Destroy();
        Loop::RunFrame(0.001);
        state.ResumeTiming();
    }
}
BENCHMARK(InstantiateTemplate)->Unit(benchmark::kMillisecond);

}
