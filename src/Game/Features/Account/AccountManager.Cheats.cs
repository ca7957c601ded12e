using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Account;

// For makers.
public sealed partial class AccountManager
{
    [Cheat(CheatTab.FEATURES, 62, "LINKED ACCOUNT")]
    public void GenerateLinkedAccountInfoReply(string playerName = "player", int playerLevel = 5) =>
        Game.KilnReporter.Pretend(
            new LinkedAccountInfoReply
            {
                socialId = "socialId",
                socialPlatform = "GOOGLE",
                signature = "signature",
                // There is no other account that one could go on with.
                authId = "",
                playerName = playerName,
                playerLevel = playerLevel,
            }
        );
}
