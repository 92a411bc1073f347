/*
 * Prepares and plays the presentation of one hero or item. Initialize() stores the rarity that
 * Play() uses to choose the sound and the animator state, so it has to run first.
 */
#include "screens/parts/ui_reveal.h"

#include "common/audio.h"
#include "common/rank_colors.h"
#include "core/format.h"
#include "engine/animator.h"
#include "engine/widgets/tween.h"
#include "items/item.h"
#include "screens/parts/actor.h"
#include "units/unit.h"
#include "units/unit_table.h"

DEFINE_CLASS(UIReveal)

void UIReveal::Initialize(const std::string& SID)
{
    const Unit* unit = UnitTable::i->FindBySID(SID);
    const Item* item = unit ? nullptr : Item::Find(SID);
    if (!unit && !item) return;
    rarity = unit ? unit->attribute.rarity() : item->rarity();
    if (actorFrame) ShowActor(*actorFrame, unit ? unit->icon().fullshot : "");
    if (picture) {
        picture->object().SetActive(item);
        if (item) picture->Show(item->icon().atlasName, item->icon().spriteName);
    }
    // Tweens that run once jump to their end, so the page looks as it does after the entrance.
    // Repeating tweens are left running.
    for (auto* tween : object().GetAllBelow<Tweener>())
        if (tween->repeat == Repeat::Once) tween->SampleEnd();
    for (const Ref<Widget>& light : lights)
        if (light) light->color = ColorExtensionMethods::ToColorData(rarity).main;
    if (rays) rays->SetActive(rarity >= Rarity::Epic);
    if (sparks) sparks->SetActive(rarity == Rarity::Legendary);
}

void UIReveal::PlayAudio(const std::string& groupName)
{
    Audio::Stop(groupName);
    Audio::PlayOneshot(groupName);
}

float UIReveal::Play()
{
    PlayAudio(FormatText("Reveal_{0}", rarity));
    if (auto* actor = actorFrame ? actorFrame->GetBelow<Animator>() : nullptr) actor->Play("Enter");
    auto* animator = object().Get<Animator>();
    // The length is 0 without an animator or if the state doesn't play. The hero's own "Enter"
    // animation doesn't count towards it.
    return animator && animator->Play(EnumName(rarity)) ? animator->CurrentState().length : 0;
}
