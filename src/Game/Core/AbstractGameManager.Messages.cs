using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook;

public abstract partial class AbstractGameManager
{
    const int Priority = 100;

    /// <summary>Hears every message of this type that the server sends; those from before the player is known come then.</summary>
    public override void Register<T>(Action<T> onResponse) =>
        ResponseListener<T>.ResponseAfterPlayerInit(onResponse, Game.PlayerManager, Game.ConnectionManager, Priority);

    partial void ConnectPlayerInfo()
    {
        Register<PlayerInfo>(OnPlayerInfo);
        Game.PlayerManager.initData += profile =>
        {
            if (profile.playerInfo is { } info)
                Faults.Run(this, info, static (manager, playerInfo) => manager.OnPlayerInfo(playerInfo));
        };
    }

    /// <summary>The player as the server tells it: all of it first, then whatever changes.</summary>
    protected virtual void OnPlayerInfo(PlayerInfo playerInfo) { }
}
