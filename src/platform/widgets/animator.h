// Plays named states. A state is a set of tweens below the object that begin together; in the template
// they are disabled, so that none plays by itself.
//
//   <Animator><states name="Flair" tweens="Light, Ring"/></Animator>
#pragma once

#include "platform/widgets/tween.h"

#include <string>
#include <string_view>
#include <vector>

class Animator : public Behaviour {
    CLASS(Animator, Behaviour)
    FIELDS_OF(Super, states)

    struct State {
        FIELDS(name, tweens)
        std::string name;
        std::vector<Ref<Tweener>> tweens;
    };
    std::vector<State> states;

    // From its beginning; false when there is no such state.
    bool Play(std::string_view state);
    float Speed() const { return speed; }
    void SetSpeed(float value); // 1 is as fast as the tweens say

private:
    float speed = 1;
};
