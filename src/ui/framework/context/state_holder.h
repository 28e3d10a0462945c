// A place for data whose type only its users know, such as that of one page. It is made on first use and lives until
// the holder is cleared or destroyed.
//
//     struct JobInfoState { IconRadioGroup place; };
//     holder.get<JobInfoState>().place
#pragma once

#include <map>
#include <memory>
#include <typeindex>

class StateHolder {
  public:
    // One object of each type. Its constructor must not touch a window: the notification would ask for it again.
    template <typename State>
    State& get() {
        std::shared_ptr<void>& object = _objects[typeid(State)];
        if (!object) object = std::make_shared<State>();
        return *static_cast<State*>(object.get());
    }

    void clear() { _objects.clear(); }

  private:
    std::map<std::type_index, std::shared_ptr<void>> _objects;
};
