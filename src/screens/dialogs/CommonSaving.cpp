/*
 * Tells the player about his saved game through the confirm dialog, one notice at a time. A change
 * in Saving and the closing of a confirm dialog both lead to TellSaving, which shows an unread
 * notice first and then a problem not yet told. isUnsavedTold keeps a problem from being told
 * twice before it has cleared.
 */
#include "framework/core/stores/Saving.h"

#include "framework/core/texts/Localization.h"
#include "screens/dialogs/CommonComponent.h"

// What the player must know of his saved game. Each notice waits until the one before it is read.
namespace project::core::Component {

namespace Saving = Qel::Saving;

namespace {

std::string Text(std::string_view key, const std::string& argument)
{
    return Format(Qel::Localization::Instance().GetOnlineValue(Format("language:{0}", key)), argument);
}

}

void CommonComponent::BindSaving()
{
    savingChanged = Saving::Changed().Add(life.Guard([this] {
        if (isUnsavedTold && Saving::Problem().empty())
        {
            isUnsavedTold = false;
            // Another confirm dialog may have taken the place of this one, and that must stay
            // open.
            if (state["confirmTitle"].ToText() == "notSaved")
                Set("confirmShow", false);
            Toast("savedAgain");
        }
        TellSaving();
    }));
    TellSaving();
}

void CommonComponent::TellSaving()
{
    if (state["confirmShow"].ToBool())
        return;
    if (const auto notice = Saving::Unread())
        return Confirm("storeTitle", Text(notice->text, notice->file), Saving::HaveRead);
    const std::string problem = Saving::Problem();
    if (problem.empty() || isUnsavedTold)
        return;
    isUnsavedTold = true;
    Confirm("notSaved", Text("notSavedReason", problem), {});
}

void CommonComponent::Achieved(std::string_view title)
{
    if (Saving::Problem().empty())
        Toast(title);
    else
        Error("notSaved");
}

}
