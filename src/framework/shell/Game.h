#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/base/text/Uri.h"
#include "engine/run/Task.h"
#include "engine/tree/Component.h"
#include "framework/core/settings/SoundType.h"
#include "framework/shell/services/OfflineDataSettings.h"

#include <optional>
#include <string>
#include <vector>

class AudioClip;
class AudioMixer;
class AudioSource;
class Bundle;
class Texture;

namespace Qel {

class BasePage;
class GameManager;
class LoopTimer;

// The root object, one for the process: it runs the managers in each frame and outlives every scene. Its
// timers run on scaled time. Main thread; only subscriptions are free to come from others.
class Game final : public Component
{
public:
    static void Init();
    static inline Ref<Game> single;

    // Managers stay for good and run in the order of their registration.
    void RegisterManager(GameManager& manager);
    // The page that messages go to; none between two scenes.
    BasePage* CurrentPage() const { return page; }
    void SetCurrentPage(BasePage* current) { page = current; }
    void TellManagersPage();

    // The program is left and comes back. The first two of focus and resume belong to its start and are not
    // told.
    Signal<> OnPauseEvent;
    Signal<> OnResumeEvent;
    Signal<> OnFocusEvent;
    Signal<> OnQuitEvent;
    Signal<const Uri&> OnDeepLinkEvent;

    void WaitSeconds(float time, std::function<void()> CB);
    // Every so many seconds, until the judge says no.
    void LoopSeconds(float time, std::function<bool()> judge, std::function<void()> CB);
    std::shared_ptr<LoopTimer> GlobalLoop(float time, std::function<void()> CB);
    // Ends with the scene.
    std::shared_ptr<LoopTimer> SceneLoop(float time, std::function<void()> CB);
    void ClearLoop();
    static void ChangeSpeed(float value);
    static void RecoverySpeed() { ChangeSpeed(1); }

    // Volumes from 0 to 100. The first second is silent, so that the start doesn't crackle. They change many
    // times in one drag, so whoever sets them calls CacheTools::SaveData at its end.
    int32_t GetALLVolume() const;
    int32_t GetBGMVolume() const;
    int32_t GetEFFVolume() const;
    void SetALLVolume(int32_t v);
    void SetBGMVolume(int32_t v);
    void SetEFFVolume(int32_t v);
    // A piece that plays already goes on.
    void PlayBGM(AudioClip* clip);
    void StopBGM();
    void PlayEFF(SoundType type);
    void PlayEFF(AudioClip* clip);
    void PlayEFF(AudioClip* clip, Vec3f position);
    void StopEFF();

    // What the player chose for the screen; it is kept and takes effect at once.
    void InitScreen();
    static int32_t GetQuality();
    static int32_t GetFull();
    static int32_t GetResolution(); // percent of the display's, for the full screen
    static std::string GetSize();   // of the window, as "1280x720"
    static int32_t GetFrameRate();
    static void UpdateQuality(int32_t i);
    static void UpdateFull(int32_t i);
    static void UpdateResolution(int32_t i);
    // Throws DataError for what is no size.
    static void UpdateSize(const std::string& value);
    static void UpdateFrameRate(int32_t i);
    // Tenths of the full picture that cameras draw.
    static void UpdateScale(float i);

    static std::string GetLanguage();
    void ChangeLanguage(const std::string& language);
    Signal<> LanguageChanged;

    // From a server, kept in a file from then on. CB gets none when it can't be had; an empty address does
    // nothing.
    void LoadImage(const std::string& url, std::function<void(std::shared_ptr<Texture>)> CB);
    void LoadAssetbundle(const std::string& url, std::function<void(std::shared_ptr<Bundle>)> CB);
    // Any file, kept in the folder of that name below the data folder. CB gets its path, or "" when it can't
    // be had.
    void LoadUrlAsyn(const std::string& url, std::string_view folderName, std::string_view suffix,
                     std::function<void(const std::string& file)> CB);

    // The address service. False when its settings lack something.
    static bool DefaultCustomIpSettings(const std::string& file);
    static inline std::optional<::Qel::OfflineDataSettings> OfflineDataSettings;

    static std::string GetVersion();
    static std::string GetPlatform();
    static std::string GetDevice();
    static std::string GetDevicePlatform() { return "Mobile"; }
    static bool CheckNetwork();

    static inline int32_t TeamMaxNum = 0; // players in a team

    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;
    void OnFocus(bool focused) override;
    void OnPause(bool paused) override;
    void OnQuit() override;

private:
    Task<> UpdateManagers();
    bool BelongsToStart();
    void OpenLink(const std::string& url) const;
    void InitAudio();
    int32_t GetVolume(std::string_view key) const;
    void SetVolume(std::string_view key, int32_t v);
    void ApplyVolume(std::string_view key) const;

    std::vector<GameManager*> managers;
    std::vector<std::shared_ptr<LoopTimer>> sceneTimers;
    BasePage* page = nullptr;
    int32_t initApp = 0; // notices of focus and resume that were not told
    Connection links;

    bool audio = false;
    Ref<AudioClip> bgm; // asked for before the audio was ready
    Ref<AudioMixer> audioMixer;
    Ref<AudioSource> audioBGMSource;
    Ref<AudioSource> audioEFFSource;
};

}
