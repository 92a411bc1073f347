// A button that steps through a list of values and shows the current one, such as the order of a list. A subclass
// provides the values:
//
//   class UIItemSortButton : public UILoopValueButton<ItemSortMethod> {
//       CLASS(UIItemSortButton, UILoopValueButton<ItemSortMethod>)
//       std::vector<ItemSortMethod> GetValueArray() override { return EnumValues<ItemSortMethod>(); }
//       ItemSortMethod GetDefaultValue() override { return ItemSortMethod::Default; }
//   };
//
//   <Button/> <UIItemSortButton context="OnClick" label="Label" labelTextFormat="Sort_{0}"
//                               onChangeValue="UIList.Sort"/>
#pragma once

#include "common/translation.h"
#include "core/execute_on_mono_event.h"
#include "core/strings.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"

#include <string>
#include <vector>

template <NamedEnum Enum>
std::vector<Enum> EnumValues()
{
    std::vector<Enum> values;
    for (const auto& entry : EnumList<Enum>()) values.push_back(entry.value);
    return values;
}

template <class T>
class UILoopValueButton : public LoopValueArrayOnMonoEvent<T> {
public:
    FIELDS_OF(LoopValueArrayOnMonoEvent<T>, label, labelTextFormat, labelTextModificationOption, button, sprite,
              spriteNameFormat, spriteNameModificationOption, onChangeValue)

    // labelTextFormat and spriteNameFormat take the name of the value. The result is translated if it's a term.
    Ref<Label> label;
    std::string labelTextFormat = "{0}";
    StringModificationOption labelTextModificationOption = StringModificationOption::None;
    Ref<Button> button; // gets the new sprite; without a button, `sprite` does
    Ref<Sprite> sprite;
    std::string spriteNameFormat = "{0}";
    StringModificationOption spriteNameModificationOption = StringModificationOption::None;
    HandlerList onChangeValue;

    void OnChangeValue() override
    {
        if (button)
            button->SetNormalSprite(GetSpriteName());
        else if (sprite)
            sprite->sprite = GetSpriteName();
        if (label) label->text = GetLabelText();
        onChangeValue.Execute();
    }

    virtual std::string GetSpriteName() { return Translation::Get(FormatText(spriteNameFormat, GetSpriteNameValue())); }
    virtual std::string GetSpriteNameValue()
    {
        return StringModificationExtension::ToModified(ToText(this->value()), spriteNameModificationOption);
    }
    virtual std::string GetLabelText() { return Translation::Get(FormatText(labelTextFormat, GetLabelTextValue())); }
    virtual std::string GetLabelTextValue()
    {
        return StringModificationExtension::ToModified(ToText(this->value()), labelTextModificationOption);
    }
};
