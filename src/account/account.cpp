#include "account/account.h"

#include "common/app_preferences.h"
#include "common/platform_services.h"
#include "core/format.h"
#include "core/job.h"
#include "data/world_settings.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "engine/save_package.h"
#include "engine/save_record.h"
#include "events/events.h"
#include "stages/deck.h"
#include "units/unit.h"
#include "units/unit_table.h"

DEFINE_CLASS(Account)

static constexpr const char* recordTag = "AccountSnapshot";

static std::string FileOf(std::string_view ID)
{
    return FormatText("{0}/{1}.txt", ID, Account::className);
}

static bool hasRecord(std::string_view ID)
{
    return SavePackage::Exists(FileOf(ID), recordTag);
}

// Returns whether the save contains units. Their file always has one more record, which holds the account's ID.
static bool HasHeroes()
{
    return SavePackage::Tags(DatabaseExtension::ToSaveID("Unit")).size() > 1;
}

Account::Account()
    : intData(snapshot.data_int, Bind<&Account::OnChanged>(this)),
      longData(snapshot.data_long, Bind<&Account::OnChanged>(this)),
      floatData(snapshot.data_float, Bind<&Account::OnChanged>(this)),
      doubleData(snapshot.data_double, Bind<&Account::OnChanged>(this)),
      stringData(snapshot.data_string, Bind<&Account::OnChanged>(this)),
      boolData(snapshot.data_bool, Bind<&Account::OnChanged>(this))
{
    Listen(Events::LateUpdate, {.confirm = Bind<&Account::SaveRoutine>(this)});
    ListenToRequests();
}

Coroutine Account::Install(Ref<Account> asset)
{
    if (i) co_await Uninstall();
    co_await NextFrame();
    if (!asset) {
        Log::Error("Account Not Found");
        co_return;
    }
    i = &CloneAsset(*asset);
    ID = defaultID;
    // The ID becomes the name of the save's folder, which may later be deleted with everything in it. So the ID must
    // be a plain name, not a path.
    if (SavePackage::isFolderName(localUserID))
        ID = localUserID;
    else if (!localUserID.empty())
        Log::Warning(FormatText("Unusable Account ID: {0}", localUserID));
    i->Initialize();
}

Coroutine Account::Uninstall()
{
    Trigger::Unregister(*i);
    Destroy(*i);
    while (i) co_await NextFrame();
}

void Account::OnDestroy()
{
    if (i == this) i = nullptr;
}

std::string Account::GetIdentifier(std::string_view ID)
{
    return FormatText("{0}?tag={1}", FileOf(ID), recordTag);
}

void Account::Initialize()
{
    // Don't begin a new save for the signed-in player while the guest's save can't be opened. Use the guest's ID, so
    // that APP finds the problem, tells the player and ends the game.
    if (!SavePackage::HoldsRecords(ID) && SavePackage::isInaccessible(defaultID)) ID = defaultID;
    if (!SavePackage::HoldsRecords(ID)) MoveGuestSave();
    if (!hasRecord(ID) || !LoadRecord()) {
        const bool hasPlayed = SavePackage::HoldsRecords(ID);
        BeginRecord();
        // The account's record is lost, but the tables still hold the player's progress. Without these values, the next
        // start would take the tutorial for incomplete and might delete that progress.
        if (hasPlayed) {
            boolData.Set(KEY_BOOL_TUTORIAL_COMPLETED, true);
            boolData.Set(KEY_BOOL_INITIAL_UNIT_RESERVED, true);
        }
    } else if (ID != defaultID && snapshot.ID == defaultID) {
        // The guest's save now belongs to the signed-in player. It was moved just now, or by an earlier start that was
        // interrupted before it could write the new ID.
        snapshot.ID = ID;
        Save();
    } else if (snapshot.ID != ID) {
        OnSaveFileError();
        return;
    } else if (!TutorialCompleted() && !HasHeroes() && !SavePackage::wasDamaged(ID)) {
        SavePackage::DeleteFolder(ID);
        BeginRecord();
    }
    Trigger::Register(*this);
}

// Gives the save of a guest to the player who has just signed in. If it can't be moved, tells the player how to get
// back to it.
void Account::MoveGuestSave()
{
    if (ID != defaultID && SavePackage::HoldsRecords(defaultID) && !SavePackage::MoveFolder(defaultID, ID))
        Preferences::SetInt("Account_Login_Again_Text", 1);
}

bool Account::HasGuestPlayed()
{
    AccountSnapshot guest;
    const bool isRead = FromRecord(SavePackage::Load(FileOf(defaultID), recordTag).value_or(""), guest);
    const bool* isTutorialOver = guest.data_bool.Find(KEY_BOOL_TUTORIAL_COMPLETED);
    return isRead && isTutorialOver && *isTutorialOver;
}

bool Account::LoadRecord()
{
    const std::string file = FileOf(ID);
    AccountSnapshot loaded;
    if (!FromRecord(SavePackage::Load(file, recordTag).value_or(""), loaded)) {
        SavePackage::SetAside(file, recordTag);
        return false;
    }
    snapshot = std::move(loaded); // intData and the other dictionaries refer to the maps inside `snapshot`
    return true;
}

void Account::BeginRecord()
{
    snapshot = {};
    snapshot.ID = ID;
    Save();
}

void Account::Save()
{
    SavePackage::Save(FileOf(ID), recordTag, ToRecord(snapshot));
}

void Account::SaveRoutine()
{
    if (!std::exchange(isDirty, false)) return;
    Save();
}

void Account::EnqueueJobs()
{
    Job::i->Enqueue(AccountLevelInitialize());
    Job::i->Enqueue(VipLevelInitialize());
    Job::i->Enqueue(AllocateUnits());
    Job::i->Enqueue(GetDailyReward());
    Job::i->Enqueue(SendRankScores());
}

Coroutine Account::AccountLevelInitialize()
{
    i->intData.Set(KEY_INT_LEVEL_ACCOUNT, i->accountLevel());
    i->longData.Set(KEY_LONG_EXP_ACCOUNT, i->accountExp());
    PlatformServices::SendRankLevel(i->accountLevel());
    // Send the name again: the ranking may not know it, because another account has played on this device or because
    // there was no connection.
    if (i->stringData.ContainsKey(KEY_STRING_NICKNAME)) i->ClaimNickname();
    co_return;
}

// Returns whether the player has this unit. If the account has already got its first units (`wasGiven`), any unit of
// the same category counts.
static bool HasUnit(const UnitReference& row, bool wasGiven)
{
    return UnitTable::i->InstanceExists([&](const Unit& unit) {
        return unit.attribute.faction() == UnitFactionName::Player &&
               (wasGiven ? unit.attribute.category() == row.attribute.category() : unit.MID() == row.MID);
    });
}

// Gives a new account its first units, and puts each into the deck and slot that its row names. Later starts give a
// unit again only if the player has none of its category left, for example after damage to the save.
Coroutine Account::AllocateUnits()
{
    if (!UnitTable::i) co_return;
    const bool wasGiven = i->boolData.Get(KEY_BOOL_INITIAL_UNIT_RESERVED);
    std::vector<UnitReference*> rows = UnitTable::i->FindReferences(
        [&](const UnitReference& row) { return row.isInitial && !HasUnit(row, wasGiven); });
    for (UnitReference* row : rows) {
        // The core gains a level whenever the account does, so a core that replaces a lost one starts with the levels
        // that the account has gained.
        const bool isKeep = row->attribute.category() == UnitCategoryName::Core;
        const int level = row->initialLevel + (isKeep ? i->accountLevel() - 1 : 0);
        Unit& unit = Unit::Create(true, UnitFactionName::Player, level, *row);
        unit.MarkAsRead(); // in a new game, nothing is marked as new
        Deck* deck = !DeckTable::i ? nullptr : DeckTable::i->FindInstance([row](const Deck& deck) {
            return deck.faction() == UnitFactionName::Player && deck.SID().starts_with(row->initialDeckSID);
        });
        if (deck) DeckExtension::RequestInclude(deck, row->initialDeckSlotIndex, unit);
        if (Job::CheckTimeElapsed()) co_await Job::Yield();
    }
    i->boolData.Set(KEY_BOOL_INITIAL_UNIT_RESERVED, true);
}

// Runs after AllocateUnits(), because one of the scores is the power of the player's deck.
Coroutine Account::SendRankScores()
{
    PlatformServices::SendMissingRankScores();
    co_return;
}

std::string AccountExtension::ToWorldSettingPath(std::string_view typeName, std::string_view basePath)
{
    return FormatText(WorldSettings::SETTING_PATH_STRUCTURE, basePath, typeName, WorldSettings::SETTING_EXTENSION);
}

void Account::SetTutorialComplete()
{
    boolData.Set(KEY_BOOL_TUTORIAL_COMPLETED, true);
}

void Account::ChangeSocialMode(int mode)
{
    Preferences::SetInt(AppPreferences::SocialModeTag, mode);
}

bool Account::CheckAgreementStatus(std::string_view tag)
{
    return Preferences::Int(FormatText(AppPreferences::AgreementTagFormat, tag)) != 0;
}

void Account::ChangeAgreementStatus(std::string_view tag, bool value)
{
    Preferences::SetInt(FormatText(AppPreferences::AgreementTagFormat, tag), value ? 1 : 0);
}
