// The application object. It leads the player from the first scene through the title, the agreements and the loading to
// the lobby, and gives access to the device's preferences. The first scene, resources/Scenes/Start.xml, creates the
// only APP and lists what it installs.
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

    // --- fields that the first scene sets. The start-up uses them in this order.
    std::vector<Ref<SceneObject>> gameManagerAssetList;
    std::vector<Ref<WorldSettings>> settingAssetList;
    std::vector<std::string> databaseAssetList; // class names of the tables
    Ref<UIData> titleCutsceneUIData;
    std::vector<std::string> agreementTagList; // agreements that the player has to accept, in this order
    Ref<Account> accountAsset;
    Ref<UIData> progressMaskUIData;

    // Shows the first agreement that isn't accepted yet. If there is none, installs the account and loads the game.
    // Does nothing while another check runs, or once loading has begun.
    void AgreementCheck();
    // Loads the tables and enters the lobby. Later calls do nothing.
    void DatabaseLoadStart();

    // Signs in to the game-services platform. The callback saves the result as the preference "SocialMode".
    void SetLogin();
    void LoginCheckCallback(bool success, std::string message);

    // Says that the save in use belongs to another player, and ends the game.
    static void EndBeforeForeignSave();
    // Restarts the game as a new process.
    static void Reboot();

    void OnStart() override;
    void OnApplicationQuit() override;

private:
    Coroutine ShowTitle();
    Coroutine ShowMessage(std::string title, std::string text, Callback<void()> whenAgreed = {},
                          std::string okTerm = "Common_OK");
    Coroutine ReportAboutSaves();
    Coroutine AskForgottenPlayer();
    // Shows a message, then ends the game. `title` and `text` are terms, and must be literals.
    Coroutine EndWithoutSave(const char* title, const char* text);
    Coroutine AgreementCheckRoutine();
    Coroutine DatabaseLoadRoutine();

    bool isChecking = false, dataLoadStarted = false;
    bool isEnding = false; // EndWithoutSave() was called, so nothing more may load
};
