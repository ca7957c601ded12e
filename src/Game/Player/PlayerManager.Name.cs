using Tarnhook.Features.Profile;
using Tarnhook.Features.Tutorials;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

// The player's name. Whether one is good is up to the server.
public partial class PlayerManager
{
    bool forceShowSetPlayerNamePopup;
    int showChangeNamePopupInterval;
    float nextAvailableTimeForShowChangeNamePopup;

    /// <summary>Also where a server says nothing about names: it can still refuse one.</summary>
    public bool IsNameChangePossible { get; private set; } = true;

    /// <summary>A refusal is explained; what the name brings is the player's at once.</summary>
    /// <param name="onFail">Told whether the server does not want this name, or has not answered at all.</param>
    public void ChangeName(string name, NameChangeRequest.Source source, Action? onOk, Action<bool>? onFail)
    {
        var isUnwanted = false;
        SendGeneralRequest<NameChangeRequest, NameChangeReply>(
            new() { newName = name, source = source },
            reply =>
            {
                isUnwanted = !reply.result;
                OnGeneralReply<NameChangeReply>(reply.result, isExplained: true);
                if (!reply.result)
                {
                    Game.PopupsManager.OpenOkPopup("wrongname_again", "wrongname_type_in", null);
                    return;
                }
                // Who has named himself is not asked for a name.
                Game.FtueManager.Skip(Game.FtueStateMachine.NameBlockId);
                if (reply.reward is { } reward)
                    Game.RewardManager.SilentAutoClaim(reward);
            },
            onOk,
            () => onFail?.Invoke(isUnwanted)
        );
    }

    /// <summary>Opens the name window when the server wants a name and the player has not been asked for a while.</summary>
    public bool TryShowPendingSetPlayerNamePopup()
    {
        var now = Timer.TimeFromStart;
        if (!forceShowSetPlayerNamePopup || now < nextAvailableTimeForShowChangeNamePopup)
            return false;
        nextAvailableTimeForShowChangeNamePopup = now + showChangeNamePopupInterval;
        Game.GameStateMachine.ChangeState<SetPlayerNameState, SetPlayerNameModel>(new(NameChangeRequest.Source.POPUP));
        return true;
    }
}
