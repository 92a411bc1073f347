// Shows a puppet in the interface, so that the square of its drawing is as high as the object.
#pragma once

#include "engine/puppet.h"
#include "engine/widgets/widget.h"

class PuppetView : public Widget {
    CLASS(PuppetView, Widget)
    FIELDS_OF(Super, puppet)

    Ref<Puppet> puppet; // without one the first from here down

    void OnEnable() override;
    void Draw(Canvas& canvas) override;
};
