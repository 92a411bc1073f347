// The application: it leads from an empty process through title, agreements and loading to the lobby, and
// keeps the player's preferences. The first scene carries the one copy; its template says what to install.
#pragma once

#include "common/app_preferences.h"
#include "core/singleton.h"
#include "data/world_settings.h"

#include <string>
#include <vector>

class Account;
class UIData;

class APP : public Singleton<APP>, public AppPreferences {
    CLASS(APP, Singleton<APP>)
    FIELDS_OF(Super, gameManagerAssetList, settingAssetList, databaseAssetList, titleCutsceneUIData, agreementTagList,
              accountAsset, progressMaskUIData)

    static constexpr const char* rebootSceneName = "Reboot";

    // --- in the order in which the start needs them
    std::vector<Ref<SceneObject>> gameManagerAssetList;
    std::vector<Ref<WorldSettings>> settingAssetList;
    std::vector<std::string> databaseAssetList; // tables by class; one with fields of its own has an asset
    Ref<UIData> titleCutsceneUIData;
    std::vector<std::string> agreementTagList; // what the player has to accept, one after the other
    Ref<Account> accountAsset;
    Ref<UIData> progressMaskUIData;

    // Asks for the first agreement that isn't accepted yet; after the last one installs the account and
    // loads the game. During a check, and once loading has begun, this does nothing.
    void AgreementCheck();
    // Only the first call counts.
    void DatabaseLoadStart();

    // Signs in to the game-services platform.
    void SetLogin();
    void LoginCheckCallback(bool success, std::string message);

    // Says that the save in use is somebody else's, and ends the game.
    static void EndBeforeForeignSave();
    // Starts the whole game anew, as a new process.
    static void Reboot();

    void OnStart() override;
    void OnApplicationQuit() override;

private:
    Coroutine ShowTitle();
    Coroutine Tell(std::string title, std::string text, Callback<void()> whenAgreed = {});
    Coroutine TellOfSaves();
    Coroutine AskForgottenPlayer();
    Coroutine EndWithoutSave(std::string title, std::string text);
    Coroutine AgreementCheckRoutine();
    Coroutine DatabaseLoadRoutine();

    bool isChecking = false, dataLoadStarted = false;
    bool isEnding = false; // once the player has answered
};
