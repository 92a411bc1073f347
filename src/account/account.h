// The player's account: everything about him that belongs to no table row, as values under keys. It is
// installed once the agreements are accepted, before the tables load, and decides whose save files are in
// use. What changes in a frame is saved once at its end.
//
//   Account::i->intData.Get(Account::KEY_INT_LEVEL_BAG)
//   Account::i->boolData.Set(Account::KEY_BOOL_TUTORIAL_COMPLETED, true);
#pragma once

#include "account/account_identity.h"
#include "account/account_keys.h"
#include "account/account_snapshot.h"
#include "core/triggerable_dictionary.h"
#include "data/trigger.h"
#include "platform/asset.h"

class Account : public DataAsset, public AccountIdentity, public AccountKeys, public ITriggerEventListener {
    CLASS(Account, DataAsset)

    static inline Account* i = nullptr; // none before the first install

    static constexpr const char* defaultID = "Default"; // of a player who hasn't signed in

    // --- saved values, by key. Reading an absent key adds nothing.
    AccountSnapshot snapshot;
    TriggerableDictionary<std::string, int> intData;
    TriggerableDictionary<std::string, std::int64_t> longData;
    TriggerableDictionary<std::string, float> floatData;
    TriggerableDictionary<std::string, double> doubleData;
    TriggerableDictionary<std::string, std::string> stringData;
    TriggerableDictionary<std::string, bool> boolData;

    // --- values that end with the process
    OrderedMap<std::string, int> intBlackboard;
    OrderedMap<std::string, std::int64_t> longBlackboard;
    OrderedMap<std::string, float> floatBlackboard;
    OrderedMap<std::string, double> doubleBlackboard;
    OrderedMap<std::string, std::string> stringBlackboard;
    OrderedMap<std::string, bool> boolBlackboard;
    bool openMapOnEnterLobby = false; // set by a scenario stage that leads back to the lobby

    Account();

    // Makes a copy of the asset the account in use, in place of an earlier one, and finds or begins the
    // player's saved record. A save whose tutorial was never completed begins anew, with all its files.
    static Routine Install(Ref<Account> asset);
    // The full name of an identity's record: "Default/Account.txt?tag=AccountSnapshot".
    static std::string GetIdentifier(std::string_view ID);
    static std::string IDENTIFIER() { return GetIdentifier(ID); }

    // Writes the record now.
    void Save();

    std::string nickname() const;
    bool TutorialCompleted() const { return boolData.Get(KEY_BOOL_TUTORIAL_COMPLETED); }

    // --- choices that hold before there is an account, kept with the device's preferences
    // How the player signed in: 0 not, 1 as a guest, 2 with the game-services platform.
    static void ChangeSocialMode(int mode);
    static bool CheckAgreementStatus(std::string_view tag);
    static void ChangeAgreementStatus(std::string_view tag, bool value);

    void OnDestroy() override;

private:
    static inline bool isDirty = false; // a saved value changed since the last write

    static Routine Uninstall();
    void Initialize();
    bool MoveGuestSave();
    bool LoadRecord();
    void BeginRecord();
    void OnChanged() { isDirty = true; }
    void SaveRoutine();
};
