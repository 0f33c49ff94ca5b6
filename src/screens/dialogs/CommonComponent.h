#pragma once

#include "engine/base/calls/Signal.h"
#include "screens/PagePanel.h"
#include "screens/PanelRequests.h"

#include <deque>

namespace project::core::Component {

// What every page of the game has under "common": toasts and dialogs, the player's own record, the handling
// of a lost connection, and the settings. A page adds it before its other panels. Its views are the template
// "Pages/Common".
//
// Each kind of dialog has one slot: opening it again replaces its texts and drops the earlier callback.
// Texts are keys of the language tables, or stand for themselves.
class CommonComponent final : public PagePanel
{
public:
    struct Event
    {
        static const Event& Ids();

        Qel::NewId LoadEnd;     // none: the cover has closed
        Qel::NewId UserUpdate;  // none: a pushed change of the player was applied
        Qel::NewId UserRefresh; // none: his record was fetched again
        Qel::NewId UserLevelUp; // int: his new level
    };
    struct Message
    {
        static const Message& Ids();

        Qel::NewId Ready; // none
    };
    using Action = std::function<void()>;
    using Answer = std::function<void(bool)>;

    explicit CommonComponent(Qel::BasePage& page);
    static void RegisterRefData();
    void OnInit() override;

    // "main" on the hub. A level that rises on another page is announced when the next cover closes.
    void SetPage(std::string name) { pageName = std::move(name); }
    const std::string& GetPage() const { return pageName; }

    void Toast(std::string_view title) { ShowToast(title, "Info"); }
    void Warning(std::string_view title) { ShowToast(title, "Warning"); }
    void Error(std::string_view title) { ShowToast(title, "Error"); }
    // For what is kept on this machine: it is no success before it is saved.
    void Achieved(std::string_view title);
    // Without a line to the game server it tells the player so. For what gets no answer: that would wait for
    // the next line, when nobody expects it any more.
    bool HasLine();
    // What the page can't do without. While it is missing on a sound line, the player is told that the server
    // does not answer.
    void Needs(std::function<bool()> isThere);
    // Seconds that the server may take before the player is told.
    static constexpr double serverPatience = 1;
    // A notice that can only be confirmed.
    void Confirm(std::string_view title, std::string_view desc, Action action);
    void Modal(std::string_view title, std::string_view desc, Answer action);
    // With a cost, whose "ok" enables the deed.
    void Modal(std::string_view title, std::string_view desc, const Json& consume, Answer action);
    // For a question that comes unasked: it waits until an open one is answered. Whoever asks again replaces
    // his first question.
    void ModalInTurn(std::string_view asker, std::string_view title, std::string_view desc, Answer action);
    // An open question is taken back, as if it was answered with no.
    void CancelModal() { AnswerModal(false); }
    void Tips(std::string_view title, std::string_view desc);
    // The widgets keep the bounds. The action runs on Confirm only.
    void Number(int32_t n, int32_t min, int32_t max, std::function<void(int32_t)> action);

    void Loading(float progress);
    void AddLoading(float progress);
    void Loading(bool isLoading) { Set("isLoading", isLoading); }
    void WaitStart() { Set("isWaiting", true); }
    void WaitEnd() { Set("isWaiting", false); }
    // The cover closes in two seconds.
    void Ready();
    // The cover is put up again.
    void Wait() { Set("loadingEnd", true); }
    // For a view with a tip: the loading screen before it has shown the last one.
    void NextTip();
    // The jump screen, which stays until the scene changes.
    void ReadyJump();

    // For GameConnect and GameReconnect.
    void InitData();
    void RefreshData() { RefreshUser(); }
    void GetConfig();
    void RefreshUser(Action cb = {});
    // Until it is told otherwise, what the server changes about the player waits: the purse must not tell a
    // prize before the wheel does.
    void HoldUserChanges(bool hold);
    // An empty object until the first answer since the sign-in.
    Json GetUser() const { return state["user"]; }
    void GetUser(const std::function<void(const Json&)>& cb) const { cb(GetUser()); }
    Json GetLegion() const { return GetUser()["extend"]["legion"]; }
    void RefreshUserExtend(const Json& extend);
    // Runs after each pushed change of the player. It may clear itself.
    void RegisterUserRefresh(Action cb) { userCb = std::move(cb); }
    void ClearUserRefresh() { userCb = nullptr; }
    static int32_t GetNewStep();
    static void SaveNewStep(int32_t step);
    // Warns when the lessons are not over.
    bool CheckTeachOver();
    // Joins the lobby.
    static void Connect();

    // cb runs once: true when the ad was watched and the server has counted it.
    void ShowAd(int32_t plane, Answer cb);
    void GetAdTime(int32_t plane, Action cb);
    // cb runs on success only.
    void ChangeAvatar(const std::string& avatar, Answer cb);
    void ChangeName(const std::string& name, Answer cb);
    void AddFriend(const std::string& id);
    void ConfirmFriend(const std::string& id);
    void CancelFriend(const std::string& id);

private:
    struct Question
    {
        std::string asker;
        std::string title;
        std::string desc;
        Answer action;
    };

    // CommonDialogs.cpp
    void BindDialogs();
    void BindNumber();
    void ShowToast(std::string_view text, std::string_view type);
    void AnswerModal(bool yes);
    void Ask(const Question& question);
    void AskNext();
    void CloseCover();

    // CommonSaving.cpp
    void BindSaving();
    void TellSaving();

    // CommonUser.cpp
    void BindUser();
    void BindFriends();
    void OnUserChange(const Json& extend);
    void OnAdShown(bool isEarned);
    void AnnounceKeptLevel();
    bool IsUserLoaded() const { return GetUser().Has("userId"); }

    // CommonReconnect.cpp
    void BindConnection();
    void BindLeaving();
    void WatchServer();
    void OnReconnecting();
    void OnReconnectFail();
    void SignOut();
    void TellOtherDevice();

    // CommonSettings.cpp
    void BindLanguages();
    void BindVolumes();
    void BindScreen();
    void ShowSize();
    void ChangeLanguage(int32_t index);

    // CommonEditors.cpp
    struct Editor;
    void BindEditors();
    void BindEditor(const Editor& editor);
    void SendFeedback();

    PanelRequests requests{page, life};
    Connection savingChanged;
    Connection resized;
    bool isUnsavedTold = false;
    std::function<bool()> isNeededThere;
    double lastThere = 0;
    std::string pageName;
    std::vector<std::string> languages;
    Answer modalAction;
    std::string modalAsker; // empty for the player's own questions
    std::deque<Question> waitingQuestions;
    Action confirmAction;
    std::function<void(int32_t)> numberCb;
    Action userCb;
    bool holdsUserChanges = false;
    Json heldExtend;
    Answer avatarCb;
    Answer nameCb;
    Answer adCb;
    int32_t adPlane = 0;
};

}
