#pragma once

#include "engine/base/json/JsonArray.h"
#include "screens/PagePanel.h"

namespace project::core::Component {

class CommonComponent;

// The badges and the guided sequences of a page, under "guide".
//
// A badge key has up to three levels, as in "message-friend-12"; a change of its count also goes into its
// parents, "message" and "message-friend". Badge widgets refresh on the key "refreshBadge".
class GuideComponent final : public PagePanel
{
public:
    struct Message
    {
        static const Message& Ids();

        Qel::NewId Emit;
        Qel::NewId Clear;  // string: badge key
        Qel::NewId Add;    // string: badge key
        Qel::NewId Reduce; // string: badge key
        Qel::NewId Set;    // JSON object {"key", "value"}
        Qel::NewId Init;   // JSON object {"key", "value"}
    };
    using Action = std::function<void()>;

    GuideComponent(Qel::BasePage& page, CommonComponent& common);
    static void RegisterRefData();
    void OnInit() override;

    // Raises the daily badges that were not changed today, and looks again each minute.
    void InitData();
    // These two set the key alone. The first also stores the time of the change.
    void ChangeBadge(const std::string& key, int32_t num);
    void InitBadge(const std::string& key, int32_t num);
    void AddBadge(const std::string& key) { RollUp(key, 1); }
    // Does nothing unless the count is above 0.
    void ReduceBadge(const std::string& key);
    // Does nothing for 0: use ClearBadge.
    void SetBadge(const std::string& key, int32_t num);
    void ClearBadge(const std::string& key) { RollUp(key, -int64_t(Count(key))); }
    // Under this key the player's store holds the time of the last change.
    static std::string GetBadgeKey(std::string_view key);

    // A new sequence replaces the running one, whose callback is dropped.
    void ShowTip(const std::string& key, Action end);
    void ShowTip(float seconds, const std::string& key, Action end);
    void ShowTip(const JsonArray& list, Action end);
    void ShowDialogue(const JsonArray& list, Action end) { Show("dialogue", list, std::move(end)); }
    void ShowTeach(const JsonArray& list, Action end) { Show("teach", list, std::move(end)); }
    void Change(int32_t index);
    void CheckLast();
    void End();

private:
    void BindBadges();
    void BindSequences();
    int32_t Count(const std::string& key) const { return state["badge"][key].ToInt(); }
    void RollUp(const std::string& key, int64_t difference);
    void Show(std::string kind, const JsonArray& list, Action end);
    bool IsLast() const;

    std::string type; // of the running sequence
    Action cb;
};

}
