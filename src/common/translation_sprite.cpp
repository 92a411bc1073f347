/*
 * Polls the translated name at each update, so a language change needs no event.
 */
#include "common/translation_sprite.h"

#include "common/translation.h"

DEFINE_CLASS(Translation_Sprite)

void Translation_Sprite::Translate()
{
    auto* sprite = object().Get<Sprite>();
    const std::string name = Translation::Get(translationKey);
    // Without this exit, every update would set the size again.
    if (!sprite || sprite->sprite == name) return;
    sprite->sprite = name;
    sprite->SetSize(sprite->NaturalSize());
}

std::string Translation_Sprite::FieldProblem() const
{
    return Translation::Exists(translationKey) ? "" : "there is no text '" + translationKey + "'";
}
