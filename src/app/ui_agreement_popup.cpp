/*
 * Fills the popup from the terms of one agreement tag and shows one of two button sets, depending
 * on whether consent is required.
 */
#include "app/ui_agreement_popup.h"

#include "account/account.h"
#include "app/app.h"
#include "app/ui_title_cutscene.h"
#include "common/translation.h"
#include "engine/resources.h"

DEFINE_CLASS(UIAgreementPopup)

void UIAgreementPopup::Initialize(const std::string& tag, bool mustAgree)
{
    agreementTag = tag;
    requireAgreement = mustAgree;
    title->text = Translation::Get(FormatText("Agreement_{0}_Title", tag));
    description->text =
        Resources::Text(Translation::Get(FormatText("Agreement_{0}_TextAssetPath", tag))).value_or(std::string());
    agreementButtonSet->SetActive(mustAgree);
    confirmButtonSet->SetActive(!mustAgree);
}

void UIAgreementPopup::OnClick_AgreeButton()
{
    // The consent is stored before AgreementCheck() runs, so that the check can take it into
    // account.
    Account::ChangeAgreementStatus(agreementTag, true);
    Destroy(object());
    if (APP::i) APP::i->AgreementCheck();
}

void UIAgreementPopup::OnClick_CloseButton()
{
    // OnClick_Title() ignores taps while isClicked is set, so without this reset the title would
    // stay dead after a refusal.
    if (requireAgreement && UITitleCutscene::current) UITitleCutscene::current->isClicked = false;
    Destroy(object());
}
