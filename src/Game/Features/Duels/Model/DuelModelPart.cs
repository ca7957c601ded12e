/*
 * Lets a duel hand its messages to small parts that override only what concerns them, the rest
 * being empty. DuelModel registers its parts in a DuelModelPartsCollection, calls Setup once, and
 * then wraps a server message in BeforeUpdate and AfterUpdate with OnUpdate between them. The
 * collection is itself a part and passes these calls on in turn.
 */
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

/// <summary>Something beside the points that a duel keeps: emotes, what the other one does, the result.</summary>
public abstract class DuelModelPart
{
    protected Game Game { get; private set; } = null!;
    protected DuelModel Duel { get; private set; } = null!;

    /// <summary>
    /// An override has to call this first, as Game and Duel are null until then.
    /// </summary>
    public virtual void Setup(Game game, DuelModel duel) => (Game, Duel) = (game, duel);

    public virtual void BeforeUpdate() { }

    public virtual void AfterUpdate() { }

    public virtual void OnUpdate(DuelStatusMessage message) { }

    public virtual void OnUpdate(
        DuelFinishedMessage message,
        ClaimableRewardModel? reward,
        ClaimableRewardModel? duelReward
    ) { }

    public virtual void OnUpdate(SendDuelResultToClanWallReply reply) { }

    public virtual void OnInterrupt() { }
}

/// <summary>All parts of a duel, in the order in which they were registered.</summary>
public sealed class DuelModelPartsCollection : DuelModelPart
{
    readonly List<DuelModelPart> parts = [];

    public void Register(DuelModelPart part)
    {
        // Refuses only the same object again; two parts of one type would both stay, and Get would
        // find the first.
        if (!parts.Contains(part))
            parts.Add(part);
    }

    /// <summary>
    /// Matches derived types too: asked for DuelABModelPart, it gives the first one registered.
    /// Null when there is none.
    /// </summary>
    public T? Get<T>()
        where T : DuelModelPart => parts.OfType<T>().FirstOrDefault();

    public override void Setup(Game game, DuelModel duel)
    {
        base.Setup(game, duel);
        parts.ForEach(part => part.Setup(game, duel));
    }

    public override void BeforeUpdate() => parts.ForEach(part => part.BeforeUpdate());

    public override void AfterUpdate() => parts.ForEach(part => part.AfterUpdate());

    public override void OnUpdate(DuelStatusMessage message) => parts.ForEach(part => part.OnUpdate(message));

    public override void OnUpdate(
        DuelFinishedMessage message,
        ClaimableRewardModel? reward,
        ClaimableRewardModel? duelReward
    ) => parts.ForEach(part => part.OnUpdate(message, reward, duelReward));

    public override void OnUpdate(SendDuelResultToClanWallReply reply) => parts.ForEach(part => part.OnUpdate(reply));

    public override void OnInterrupt() => parts.ForEach(part => part.OnInterrupt());
}
