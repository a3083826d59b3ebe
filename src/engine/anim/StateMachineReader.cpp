#include "engine/anim/StateMachineReader.h"

#include "base/NumberText.h"
#include "base/Unicode.h"
#include "engine/content/XmlFile.h"

#include <algorithm>
#include <stdexcept>

namespace {

using Machine = StateMachine;

std::vector<std::string> SplitList(std::string_view text)
{
    std::vector<std::string> parts;
    while (!Trim(text).empty()) {
        const size_t comma = std::min(text.find(','), text.size());
        parts.emplace_back(Trim(text.substr(0, comma)));
        text.remove_prefix(std::min(comma + 1, text.size()));
    }
    return parts;
}

class Reader {
public:
    explicit Reader(const std::string& path) : file(path) {}

    Machine Read()
    {
        const pugi::xml_node top = file.Top();
        if (std::string_view(top.name()) != "states")
            Fail(top, "<states> is expected");
        machine.clipSets = SplitList(top.attribute("clips").value());
        for (const pugi::xml_node node : top.children()) {
            const std::string_view name = node.name();
            if (name == "layer")
                ReadLayer(node);
            else if (name == "float" || name == "bool" || name == "trigger")
                machine.parameters.push_back({node.attribute("name").value(),
                                              name == "float"  ? Machine::ParameterKind::Float
                                              : name == "bool" ? Machine::ParameterKind::Bool
                                                               : Machine::ParameterKind::Trigger,
                                              Number(node, "value", 0)});
            else
                FailUnknown(node);
        }
        return std::move(machine);
    }

private:
    [[noreturn]] void Fail(pugi::xml_node node, const std::string& what) const
    {
        throw std::runtime_error(file.PlaceOf(node) + ": " + what);
    }
    [[noreturn]] void FailUnknown(pugi::xml_node node) const
    {
        Fail(node, std::string("<") + node.name() + "> doesn't belong here");
    }

    float Number(pugi::xml_node node, const char* name, float fallback) const
    {
        const pugi::xml_attribute attribute = node.attribute(name);
        if (!attribute)
            return fallback;
        const std::optional<double> number = TextToNumber(attribute.value());
        if (!number)
            Fail(node, std::string("\"") + attribute.value() + "\" is no number");
        return float(*number);
    }

    int Parameter(pugi::xml_node node, std::string_view name) const
    {
        if (name.empty())
            return -1;
        const auto found = std::ranges::find(machine.parameters, name, &Machine::Parameter::name);
        if (found == machine.parameters.end())
            Fail(node, "no parameter \"" + std::string(name) + "\"");
        return int(found - machine.parameters.begin());
    }

    void ReadLayer(pugi::xml_node node)
    {
        Machine::Layer& layer = machine.layers.emplace_back();
        layer.name = node.attribute("name").value();
        layer.weight = Number(node, "weight", 1);
        layer.bones = SplitList(node.attribute("bones").value());
        for (const pugi::xml_node state : node.children("state"))
            layer.states.emplace_back().name = state.attribute("name").value(); // so that `go` finds them all
        size_t next = 0;
        for (const pugi::xml_node child : node.children()) {
            const std::string_view name = child.name();
            if (name == "state")
                ReadState(child, layer, layer.states[next++]);
            else if (name == "go")
                layer.fromAny.push_back(ReadTransition(child, layer));
            else
                FailUnknown(child);
        }
    }

    void ReadState(pugi::xml_node node, const Machine::Layer& layer, Machine::State& state) const
    {
        if (const pugi::xml_attribute clip = node.attribute("clip"))
            state.motions.push_back({clip.value()});
        state.blend = Parameter(node, node.attribute("blend").value());
        state.speed = Number(node, "speed", 1);
        state.rate = Parameter(node, node.attribute("rate").value());
        state.loops = node.attribute("loops").as_bool(true);
        state.startsAnywhere = node.attribute("from").value() == std::string_view("anywhere");
        for (const pugi::xml_node child : node.children()) {
            const std::string_view name = child.name();
            if (name == "clip")
                state.motions.push_back({child.attribute("name").value(), Number(child, "at", 0),
                                         child.attribute("inStep").as_bool(true)});
            else if (name == "event")
                state.events.push_back({Number(child, "at", 0), child.attribute("call").value()});
            else if (name == "go")
                state.transitions.push_back(ReadTransition(child, layer));
            else
                FailUnknown(child);
        }
        if (!std::ranges::is_sorted(state.motions, {}, &Machine::Motion::at))
            Fail(node, "the clips of \"" + state.name + "\" must be in the order of `at`");
    }

    Machine::Transition ReadTransition(pugi::xml_node node, const Machine::Layer& layer) const
    {
        Machine::Transition transition;
        const std::string_view to = node.attribute("to").value();
        const auto state = std::ranges::find(layer.states, to, &Machine::State::name);
        if (state == layer.states.end())
            Fail(node, "no state \"" + std::string(to) + "\"");
        transition.to = int(state - layer.states.begin());
        transition.after = Number(node, "after", 0);
        transition.fade = Number(node, "fade", 0.25f);
        for (const std::string& part : SplitList(node.attribute("when").value()))
            transition.conditions.push_back(ReadCondition(node, part));
        return transition;
    }

    // "Talk", "!IsRepairing", "Speed > 0.5" or "Speed < 0.5".
    Machine::Condition ReadCondition(pugi::xml_node node, std::string_view condition) const
    {
        const size_t sign = condition.find_first_of("<>");
        if (sign == condition.npos) {
            const bool isOff = condition.starts_with('!');
            return {Parameter(node, condition.substr(isOff)),
                    isOff ? Machine::Test::IsOff : Machine::Test::IsOn};
        }
        const std::optional<double> value = TextToNumber(condition.substr(sign + 1));
        if (!value)
            Fail(node, "\"" + std::string(condition) + "\" compares with no number");
        return {Parameter(node, Trim(condition.substr(0, sign))),
                condition[sign] == '<' ? Machine::Test::IsBelow : Machine::Test::IsAbove, float(*value)};
    }

    XmlFile file;
    Machine machine;
};

}

StateMachine ReadStateMachine(const std::string& path)
{
    return Reader(path).Read();
}
