#pragma once

#include "screens/online/OnlineBattlePage.h"

// A battle against the server's script: its clock, rounds, texts and result. The value "Scene" of the app
// cache says in which form the result comes: "PVE", "Challenge" or "Endless".
class PVEPage final : public OnlineBattlePage
{
public:
    using OnlineBattlePage::OnlineBattlePage;
    static void RegisterRefData();

    void OnInit() override;
    void InitComponents() override;

private:
    void OnScriptConnect() override;
    void OnGameConnect() override;

    void BindResult();
    void HearScript();
    void StoreValue(const char* name, const char* key, const char* relation, const Json& record);
    void OnInfo(const Json& map);
    void KeepClock();
    void ApplyFeature(const std::string& key, const Json& value);
    void OnEvent(const Json& event);
    void OnEnd(const Json& record);
    void ShowEndlessResult(const Json& record);
    void LookAt(std::string cell);
    int32_t NextRound() const;

    std::string kind;
    int32_t start = 0; // by the server's clock; 0 until the battle has begun
    bool hasStarted = false;
    bool loaded = false; // the cover has closed
};
