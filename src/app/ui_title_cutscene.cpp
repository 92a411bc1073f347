/*
 * Passes the first tap to APP's agreement check; without an APP, isClicked stays unset.
 */
#include "app/ui_title_cutscene.h"

#include "app/app.h"

DEFINE_CLASS(UITitleCutscene)

void UITitleCutscene::OnClick_Title()
{
    if (isClicked || !APP::i) return;
    isClicked = true;
    APP::i->AgreementCheck();
}
