#pragma once

#include "framework/ui/BasePage.h"

#include <optional>

// The first screen: shows how far the program is with its start, downloads a new version of it when there is
// one, and goes on to the sign-in when all is ready.
class ReadyPage final : public Qel::NodePage
{
public:
    explicit ReadyPage(Qel::BasePage& page) : page(page) {}
    static void RegisterRefData();

    void OnInit() override;
    Json InitState() override;
    void OnDestroy() override { life.End(); }

    // Writes "loadingText" from the fraction and "resourceSize".
    static void Downloading(const Json& state, float fraction);

private:
    void OnProgress(int32_t count);
    void TakeStep(const std::string& step);
    void ShowDownload();
    void UpdateApp();
    void StepAppDownload();
    void DownloadApp();
    void OnAppDownloaded(const std::optional<std::string>& package);

    Qel::BasePage& page;
    float appTime = 0; // of the last look at the package's progress
    std::optional<float> retryTime;
    Lifetime life;
};
