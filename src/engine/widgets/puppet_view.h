// Shows a puppet in the interface. The square in which the artist drew it becomes as high as the object.
#pragma once

#include "engine/puppet.h"
#include "engine/widgets/widget.h"

class PuppetView : public Widget {
    CLASS(PuppetView, Widget)
    FIELDS_OF(Super, puppet)

    Ref<Puppet> puppet; // by default the first on or below the object

    void OnEnable() override;
    void Draw(Canvas& canvas) override;
};
