using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Rewards;

/// <summary>A pack that comes by itself every few hours, until some have piled up.</summary>
public sealed class FreePacks : PlayerPart
{
    public int Available { get; set; } = 1;

    /// <summary>From when on the next one is counted.</summary>
    public DateTimeOffset Since { get; set; }

    FreeRewardProto? Kind => World.Content.Root.freeRewardTable.FirstOrDefault();

    public override void Begin() => Since = World.Now;

    /// <summary>Adds what has come meanwhile.</summary>
    public void Refresh()
    {
        if (Kind is not { refreshTime: > 0 } kind)
            return;
        var step = TimeSpan.FromSeconds(kind.refreshTime);
        // A clock that was set back must not keep the next pack away for longer than it ever takes.
        if (Since > World.Now)
            Since = World.Now;
        long come = (long)((World.Now - Since) / step);
        Available = (int)Math.Min(kind.maxAmount, Available + come);
        Since = Available == kind.maxAmount ? World.Now : Since + come * step;
    }

    public ClaimableReward Take()
    {
        Refresh();
        RefusedException.Unless(Kind != null && Available > 0, "no free pack has come yet");
        Available--;
        return Player.RewardBook.Make(World.Content.Packs[Kind!.reward!].packElements, "FreeReward");
    }

    public override void Tell(PlayerInfo info)
    {
        if (Kind is not { } kind)
            return;
        var next = Since + TimeSpan.FromSeconds(kind.refreshTime) - World.Now;
        info.freeReward = new()
        {
            id = kind.id,
            availableNumber = Available,
            timeToNextReward = Available == kind.maxAmount ? 0 : (int)Math.Ceiling(next.TotalSeconds),
        };
    }
}
