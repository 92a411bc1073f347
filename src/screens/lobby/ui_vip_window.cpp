#include "screens/lobby/ui_vip_window.h"

#include "account/account.h"
#include "account/vip_level.h"
#include "common/translation.h"
#include "events/events.h"
#include "screens/parts/content_icon.h"
#include "ui/ui.h"

#include <algorithm>

DEFINE_CLASS(UIVipWindow)
DEFINE_CLASS(UIVipLevelDetail)
DEFINE_CLASS(UIStreetLanterns)

// The VIP level of a new account. It has no lantern, so the first lantern is level 2.
static constexpr int darkLevel = 1;

void UIVipWindow::OnStartSubRoutine()
{
    Listen(Events::VipLevelUp, {.confirm = Bind<&UIVipWindow::Refresh>(this)});
    // A purchase that costs a video can complete after the player has left the shop and opened this window.
    Listen(Events::ProductPurchaseDone, {.confirm = Bind<&UIVipWindow::Refresh>(this)});
}

void UIVipWindow::Refresh()
{
    auto lanterns = VipLevelTable::i->FindInstances([](const VipLevel& each) { return each.level() > darkLevel; });
    std::ranges::stable_sort(lanterns, {}, &VipLevel::level);
    DestroyChildren(grid->object());
    for (VipLevel* each : lanterns) {
        auto* row = UI::AddInstance<UIVipLevelDetail>(grid->object());
        if (!row) return;
        row->object().name = ToText(each->level(), "D3"); // the grid sorts by name
        row->Initialize(each->SID());
        if (each->hasNewMark()) each->MarkAsRead();
    }
    UI::ResetGrid(grid, false);
    VipLevelTable::i->RefreshNewMark();
    ShowProgress(static_cast<int>(lanterns.size()));
}

void UIVipWindow::ShowProgress(int lanterns)
{
    const Account& account = *Account::i;
    const int level = account.vipLevel();
    count->text = Translation::Get("Lantern_Count_FORMAT", level - darkLevel, lanterns);
    const VipLevelReference *row = VipLevelTable::Find(level), *next = VipLevelTable::Find(level + 1),
                            *before = VipLevelTable::Find(level - 1);
    const int below = before ? before->require_exp : 0;
    const int required = row && next ? row->require_exp - below : 0;
    // A large purchase can bring several VIP levels, which the player reaches one after the other. Until the last of
    // these levels, the player has more experience than the next level requires.
    const int current = std::min(account.vipExp() - below, required);
    expBar->SetValue(required > 0 ? static_cast<float>(current) / static_cast<float>(required) : 1);
    experience->text =
        required > 0 ? FormatText("{0:N0}/{1:N0}", current, required) : Translation::Get("Lantern_AllLit");
}

// --- the row of a VIP level

void UIVipLevelDetail::Initialize(const std::string& SID)
{
    const VipLevel* level = VipLevelTable::i->FindBySID(SID);
    if (!level) return;
    const bool isLit = level->level() <= Account::i->vipLevel();
    lantern->sprite = isLit ? "UI_Lantern_On" : "UI_Lantern_Off";
    light->SetActive(isLit);
    title->text = level->GetTitle();
    description->text = Translation::Get(FormatText("Lantern_{0}_Description", level->reference->model));
    news->SetActive(level->hasNewMark());
    std::vector<const VipReward*> rewards;
    for (const auto* list : {&level->instantReward, &level->buffReward})
        for (const VipReward& reward : *list) rewards.push_back(&reward);
    for (std::size_t i = 0; i < rewardList.size(); ++i)
        rewardList[i].Show(i < rewards.size() ? rewards[i] : nullptr, isLit);
}

void UIVipLevelDetail::Reward::Show(const VipReward* reward, bool isGiven) const
{
    frame->SetActive(reward);
    if (!reward) return;
    given->SetActive(isGiven);
    icon->object().SetActive(reward->storage);
    places->object().SetActive(reward->storage);
    if (!reward->storage) {
        AddContentIcon(*frame, reward->content);
        return;
    }
    icon->sprite = FormatText("Icon_Menu_{0}", reward->storage == &Storage::roster ? "Units" : reward->storage->name);
    places->text = FormatText("+{0}", reward->places);
}

// --- the lanterns in other screens

void UIStreetLanterns::OnStartSubRoutine()
{
    Listen(Events::ProductPurchaseDone, {.confirm = Bind<&UIStreetLanterns::Refresh>(this)});
}

void UIStreetLanterns::Refresh()
{
    if (!Account::i) return;
    const int lit = Account::i->vipLevel() - darkLevel;
    way->SetActive(Account::i->vipExp() > 0);
    for (int i = 0; i < std::ssize(lanterns); ++i) lanterns[i]->SetActive(i < lit);
}
