#pragma once

#include "engine/run/Task.h"
#include "framework/client/logic/GamePlayer.h"

#include <functional>
#include <string>

// Signing the player in and out. Tokens are kept as secrets and never reach a log. Main thread.
namespace Qel::Project {

using TokenCallback = std::function<void(const std::string& token)>;

// With the given token, that of "user_settings.json" or the one kept from the last time. Without a connection
// it waits for one, and begins again when the line was cut meanwhile or the server has not answered. The
// callback comes on success. Without a token, or with a refused one, the page gets AppNeedLogin.
void AuthFlow(const std::string& token, TokenCallback callback = {});
enum class GuestKind : bool
{
    Known, // the guest of this device, or a new one when there is none
    New    // takes the place of the known one as soon as he is in
};
// It waits for a connection too. On any failure the page gets LoginFail.
void GuestFlow(GuestKind kind = GuestKind::Known);
void UnAuthFlow();
// The server takes the player's token no more, so the page has to ask him. The next start tries it again.
void LeaveAccount();

// A guest's account has no other key than his token. It is kept apart from the last sign-in, which every
// sign-out erases and every other player replaces, so that "Play as guest" always leads back to it. It goes
// only when he gives it up himself, after a question that names the loss.
void GiveUpGuest();
// What was kept of the token becomes that of the player who has just signed in with it.
void RenewToken(const std::string& old);
// The last GuestFlow has failed because his token was refused or could not be read.
bool IsGuestShutOut();
// For a player who is signed in and whom no platform knows: he is a guest too.
void KeepGuest();

// Each try to sign in, by whichever way, is a run. It is over when a newer one begins or the player signs
// out: what a server or a platform still answers to it then concerns nobody.
int32_t BeginLogin();
int32_t LoginRun();
// How the run signs in, "guest" or a platform's channel, until the server has answered; a guest's way stays
// until he signs out. A second click leaves it alone: it would drop that answer, and ask for one more guest.
void SetLoginWay(std::string_view way);
bool IsUnderWay(std::string_view way);
// Opens the account's channel for the run, and waits for a connection first. False when that fails.
Task<bool> OpenAccount(int32_t run);

// The player has signed in on another device, which ended the sign-in here. The lines are closed: each new
// one would sign him in again and throw the other device out. It is over when he signs in by hand, or out.
void YieldToOtherDevice();
bool IsOnOtherDevice();

// After any kind of sign-in.
void SaveLoginToken(const Corvane::Logic::PlayerPtr& player, const std::string& nickName = {});

// A wish to sign in waits for the line; it goes on when that stands again.
bool IsLoginPending();
void ResumeLogin();

}
