using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Rewards;

/// <summary>A pack that comes by itself every few hours, until some have piled up.</summary>
public sealed class FreePacks : PlayerPart
{
    public int Available { get; set; } = 1;

    /// <summary>From when on the next one is counted.</summary>
    public DateTimeOffset Since { get; set; }

    /// <summary>They take turns: the day on which the last one came says which.</summary>
    FreeRewardProto? Kind =>
        World.Content.Root.freeRewardTable is { Count: > 0 } all ? all[World.Days.Day(Since) % all.Count] : null;

    public override void Begin() => Since = World.Now;

    /// <summary>A clock that was set back must not keep the next pack away for longer than it ever takes.</summary>
    public override DateTimeOffset? Due =>
        Kind is not { refreshTime: > 0 } kind || Available >= kind.maxAmount ? null
        : Since > World.Now ? World.Now
        : Since + TimeSpan.FromSeconds(kind.refreshTime);

    public override void Beat() =>
        (Available, Since) = Since > World.Now ? (Available, World.Now) : (Available + 1, Due!.Value);

    public ClaimableReward Take()
    {
        RefusedException.Unless(Kind != null && Available > 0, "no free pack has come yet");
        var kind = Kind!;
        if (Available-- >= kind.maxAmount)
            Since = World.Now;
        return Player.RewardBook.Make(World.Content.Packs[kind.reward!].packElements, "FreeReward");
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
            timeToNextReward = Available >= kind.maxAmount ? 0 : (int)Math.Ceiling(next.TotalSeconds),
        };
    }
}
