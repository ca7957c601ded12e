namespace Tarnhook.Features.Guests;

/// <summary>The moments at which something may play at a slot machine. Those with "Me" or "My" are for one part alone.</summary>
public enum SlotMachineHook
{
    /// <summary>The machine is rolled away, and another one comes.</summary>
    BeforeMoveOut,
    AfterMoveOut,
    BeforeMoveIn,
    AfterMoveIn,

    /// <summary>All reels turn.</summary>
    BeforeDraw,
    AfterDraw,

    /// <summary>Any of them does, or this one.</summary>
    BeforeDrawColumn,
    AfterDrawColumn,
    BeforeDrawMyColumn,
    AfterDrawMyColumn,

    /// <summary>A symbol has come to rest in the middle.</summary>
    AfterDrawSlot,
    AfterDrawMySlot,

    /// <summary>Equal symbols come together.</summary>
    BeforeSlotsMerge,
    AfterSlotsMerge,
    OnJackpot,

    /// <summary>What was won flies to where it waits.</summary>
    BeforeMoveToRewardPanel,
    AfterMoveToRewardPanel,
    BeforeMoveMeToRewardPanel,
    AfterMoveMeToRewardPanel,

    /// <summary>Money flies to the player's own.</summary>
    BeforeMoveToResourcePanel,
    AfterMoveToResourcePanel,
    BeforeMoveMeToResourcePanel,
    AfterMoveMeToResourcePanel,

    BeforePointsMovedToStarMeter,
    AfterPointsMovedToStarMeter,

    /// <summary>For scenes that raise it themselves.</summary>
    BeforeStarMeterFill,
    AfterStarMeterFill,

    /// <summary>The meter is full, and pays.</summary>
    BeforeSlotRewardClaimed,
    AfterSlotRewardClaimed,
    AfterMultiplierChanged,
}

/// <summary>What this part of the window plays, and when. Nobody waits for it.</summary>
public sealed class SlotMachineAnimationComponent : Component
{
    readonly Dictionary<SlotMachineHook, Sequence> plays = [];

    public Sequence? this[SlotMachineHook hook]
    {
        get => plays.GetValueOrDefault(hook);
        init => plays[hook] = value!;
    }
}

/// <summary>
/// Lets all parts of a slot machine play what they have for a moment. So a design with scenes of its own looks and sounds
/// otherwise.
/// </summary>
public sealed class SlotMachineAnimationComponentLibrary : Component
{
    /// <summary>At these the parts are gathered anew: there may be others by now.</summary>
    static readonly HashSet<SlotMachineHook> refreshing =
    [
        SlotMachineHook.BeforeMoveOut,
        SlotMachineHook.BeforeMoveIn,
        SlotMachineHook.BeforeDraw,
        SlotMachineHook.AfterDraw,
        SlotMachineHook.AfterMultiplierChanged,
        SlotMachineHook.AfterSlotsMerge,
        SlotMachineHook.BeforeMoveToRewardPanel,
    ];

    List<SlotMachineAnimationComponent> animationComponents = [];

    /// <param name="scope">Only this part, and what is on it; without one the whole window.</param>
    public void Raise(SlotMachineHook hook, CancellationToken token, INode? scope = null)
    {
        if (token.IsCancellationRequested)
            return;
        if (refreshing.Contains(hook))
            this.All(animationComponents = [], inactive: true);
        var top = scope?.Node.Live;
        foreach (var component in animationComponents)
            if (component.Live is { } there && (top is null || IsOn(there.Node, top)))
                there[hook].Live?.Play();
    }

    static bool IsOn(Node? node, Node top)
    {
        while (node is not null && node != top)
            node = node.Parent;
        return node is not null;
    }
}
