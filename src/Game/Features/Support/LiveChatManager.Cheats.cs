using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Support;

public sealed partial class LiveChatManager
{
    /// <summary>As on the first day: with his next word the keeper asks whether the player wants to talk.</summary>
    [Cheat(CheatTab.FEATURES, 92, "KEEPER ASKS ANEW")]
    Task ForgetPermission() => SendPermissionRequest(TolvaneChatPermissionState.NOT_REQUESTED);
}
