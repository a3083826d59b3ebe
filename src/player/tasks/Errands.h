// What he could do next, once the first steps are done: always one thing, and one that he can do now.
// assets/records/Errands.xml lists them.
//
// What his wreck needs comes first, then what has opened last, else they go by their order there. One that
// has stood for a day makes room for the others and comes back after them, so each morning asks for something
// else. One that came in the evening comes again in the morning.
#pragma once

#include "engine/core/Component.h"

#include <memory>
#include <vector>

namespace Hearthforge {

struct TaskItem;
struct ErrandList {
    std::vector<TaskItem> errands;
};

class Errands final : public Component {
    MEMBERS_BY_NAME

public:
    std::shared_ptr<ErrandList> list;

protected:
    void OnFrame() override;

private:
    TaskItem* Urgent() const;
    std::shared_ptr<TaskItem> Next() const;
    std::shared_ptr<TaskItem> Best() const;
    bool MayCome(const TaskItem& errand) const;
    void Offer(const std::shared_ptr<TaskItem>& errand);

    std::shared_ptr<TaskItem> current;
    int32_t chosenOnDay = -1, chosenAtLevel = -1;
    double nextLook = 0, pausesUntil = 0; // s
};

}
