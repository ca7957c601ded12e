using Tarnhook.Content;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using VanityItemType = Tarnhook.Features.Vanity.VanityItemType;

namespace Tarnhook.Features.Duels;

/// <summary>One side of a match, as its windows show it.</summary>
public interface IMatchSide
{
    PlayerProfileModel Profile { get; }
    int Total { get; }
    DuelWinningStatus Status { get; }

    /// <param name="fish">Its place among those that count.</param>
    int PointsFor(int fish);
}

/// <summary>Two who fish for the same species while a clock runs: a duel, or a skirmish.</summary>
public abstract class MatchOfTwo : UpdatableModel, IFightContest
{
    public bool IsPvP => true;

    public abstract IMatchSide Near { get; }
    public abstract IMatchSide Far { get; }

    /// <summary>The player's lure for each fish that counts.</summary>
    public abstract IReadOnlyList<LureModel> MatchLures { get; }
    public abstract FisheryContentModel? Water { get; }
    public abstract float SecondsLeft { get; }
    public virtual bool Paused => false;

    /// <summary>The result is known.</summary>
    public abstract bool IsOver { get; }

    /// <summary>Nobody casts any more; what is on a hook still counts.</summary>
    public bool IsTimeOver => IsOver || SecondsLeft <= 0;
    public abstract bool CanGiveUp { get; }
    public abstract MatchTalk Talk { get; }
    public abstract bool IsOpponentFishing { get; }

    /// <summary>Casts of the other one that have ended.</summary>
    public abstract ShownInTurn<OpponentFishingAction> OpponentResults { get; }

    /// <summary>Of the lure that a side has for a fish; 0 where nobody is told.</summary>
    public virtual int LureLevel(int fish, bool isNear) => 0;

    /// <summary>Catches of the other one say what has made them heavier.</summary>
    public virtual bool ShowsBonuses => false;

    /// <summary>What is called out over the water.</summary>
    public MatchCalls Calls => field ??= new(this);

    /// <summary>By how much the player is ahead; less than nothing when he is behind.</summary>
    public int Lead => Near.Total - Far.Total;

    public int BestOf(FishContentModel species) =>
        MatchLures.Index().Where(each => each.Item.Fish?.Id == species.Id).Sum(each => Near.PointsFor(each.Index));

    public DuelWinningStatus StatusFor(int fish, bool isNear) =>
        isNear
            ? DuelPlayerModel.GetStatus(Near.PointsFor(fish), Far.PointsFor(fish))
            : DuelPlayerModel.GetStatus(Far.PointsFor(fish), Near.PointsFor(fish));
}

/// <summary>What players of a match say to each other, in emotes.</summary>
public sealed class MatchTalk : IModel
{
    /// <summary>Seconds in which an emote comes or goes.</summary>
    const float Turn = .2f;

    readonly Dictionary<string, ShownInTurn<VanityItemModel>> said = [];
    readonly float showTime,
        pause;
    readonly bool isInTurn;
    TimerTask? canSendTask;

    /// <param name="showTime">Seconds that an emote is seen.</param>
    /// <param name="pause">Seconds between two emotes of the player.</param>
    /// <param name="isInTurn">
    /// What somebody says at once is seen one after another. Else the last word counts, which without a time stays.
    /// </param>
    public MatchTalk(Game game, float showTime, float pause, bool isInTurn = true)
    {
        (this.showTime, this.pause, this.isInTurn) = (showTime, pause, isInTurn);
        UpdateEmotes(game.VanityItemManager.AllVanityItemsOfType(VanityItemType.Emote));
    }

    public OrderedDelegate CanSendChanged { get; } = new();
    public OrderedDelegate EmotesChanged { get; } = new();
    public IReadOnlyList<VanityItemModel> AllEmotes { get; private set; } = [];
    public IReadOnlyList<VanityItemModel> OwnedEmotes { get; private set; } = [];

    /// <summary>A short pause lies between two emotes.</summary>
    public bool CanSend
    {
        get;
        private set
        {
            if (field == value)
                return;
            field = value;
            CanSendChanged.Invoke();
        }
    } = true;

    public void UpdateEmotes(IEnumerable<VanityItemModel> emotes)
    {
        AllEmotes = [.. emotes.OrderBy(emote => emote.Order)];
        OwnedEmotes = [.. AllEmotes.Where(emote => emote.IsOwned)];
        EmotesChanged.Invoke();
    }

    /// <summary>What this player says just now; none while he is silent.</summary>
    public VanityItemModel? SaidBy(string player) => said.GetValueOrDefault(player)?.Now;

    /// <summary>Somebody else has said it.</summary>
    public void Hear(string player, string? emoteId) => Show(player, AllEmotes, emoteId);

    /// <summary>The player has said it, and is silent for a moment.</summary>
    public void Say(string player, string emoteId)
    {
        Show(player, OwnedEmotes, emoteId);
        // Where the design has no pause, a task for it would never run.
        if (pause <= 0)
            return;
        CanSend = false;
        canSendTask ??= TimerTask.Create(() => CanSend = true, "DuelChatModelTimer", this);
        canSendTask.Schedule(pause);
    }

    void Show(string player, IReadOnlyList<VanityItemModel> emotes, string? id)
    {
        if (emotes.FirstOrDefault(emote => emote.Id == id) is not { } emote)
            return;
        if (!said.TryGetValue(player, out var turns))
            said[player] = turns = new();
        if (isInTurn)
            turns.Add(emote, showTime + Turn, Turn);
        else
        {
            turns.Clear();
            turns.Add(emote, showTime > 0 ? showTime : float.PositiveInfinity);
        }
    }
}
