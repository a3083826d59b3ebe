// Ties a panel or scene object to things that its own file can't reach: fills fields and attaches handlers to
// events, all found by name, once, when its object is first active.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"

#include <string>
#include <vector>

class SceneBindings final : public Component {
    MEMBERS_BY_NAME

public:
    struct FieldBinding {
        std::string componentPath; // from the bindings' own object; empty means itself
        std::string componentType;
        int32_t componentIndex = 0; // among those of its kind
        std::string fieldName;
        std::string targetType;
        std::string targetName; // an object's, or that of a panel's template
    };
    struct EventBinding {
        std::string componentPath;
        std::string componentType;
        int32_t componentIndex = 0;
        std::string eventField;
        std::string targetType;
        std::string targetName;
        std::string methodName;
        int32_t mode = 1; // as ArgumentMode
        bool boolArg = false;
        int32_t intArg = 0;
        float floatArg = 0;
        std::string stringArg;
        std::string objectArgType;
        std::string objectArgName;
    };

    std::vector<EventBinding> events;
    std::vector<FieldBinding> fields;

protected:
    void OnCreated() override { Apply(); }

private:
    void Apply();
    void Fill(const FieldBinding& binding);
    void Attach(const EventBinding& binding);
    void Listen(EventBase& event, const EventBinding& binding, Referable& target);

    Component* FindComponent(const std::string& path, const std::string& type, int32_t index) const;
    Referable* FindTarget(const std::string& type, const std::string& name) const;
    SceneObject* FindObject(const std::string& name) const;

    template <class... Parts>
    void Warn(const char* format, const Parts&... parts) const;
};
