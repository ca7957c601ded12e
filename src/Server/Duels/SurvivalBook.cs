using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Duels;

/// <summary>A run of skirmishes: each win leads on, each defeat costs a heart.</summary>
public sealed class SurvivalBook : RunPart<SurvivalBook.State>, IShelf
{
    public sealed class State : RunState
    {
        public string Design { get; set; } = "";
        public int Hearts { get; set; }
        public int Wins { get; set; }
        public int Streak { get; set; }
        public int HeartsBought { get; set; }

        /// <summary>What hearts have cost with which no match has been fought yet.</summary>
        public Dictionary<string, long> Unfought { get; set; } = [];
        public int Resets { get; set; }
        public int KitsBought { get; set; }

        /// <summary>Steps whose reward was paid: it comes once, however often the run is begun again.</summary>
        public List<string> Paid { get; set; } = [];
        public bool IsShared { get; set; }
    }

    const string Name = "survival";
    const string Source = "Survival";

    /// <summary>As the client reads it; in the design anything below zero.</summary>
    const int Unlimited = -1;

    /// <summary>By then it has ended.</summary>
    static readonly TimeSpan lastMatch = TimeSpan.FromMinutes(5);

    /// <summary>Won just now. The next message brings them, and after a restart the book of rewards does.</summary>
    readonly List<ClaimableReward> news = [];

    /// <summary>The one that has ended last: a match that had begun still counts for it.</summary>
    public State? Over { get; set; }

    protected override IEnumerable<Schedule> Schedules => Calendar.For(Player, Name);

    State? Now => Current(Name);

    /// <summary>By which the run that is on is known; none while there is none.</summary>
    internal string? RunId => Now?.Run.Id;

    /// <summary>Of the run that is on, or the last one; none before the first.</summary>
    public SurvivalSkirmishProto? Design => (Now ?? Over) is { } state ? DesignOf(state) : null;

    List<SurvivalSkirmishProto> Designs => World.Content.Root.survivalSkirmishTable;

    SurvivalSkirmishProto DesignOf(State state) => Designs.Find(each => each.id == state.Design) ?? Designs[0];

    protected override bool IsKnown(State state) => Designs.Count > 0;

    public override void Mend()
    {
        base.Mend();
        Over = IfKnown(Over);
    }

    protected override void Open(State state)
    {
        state.Design = state.Run.Turn(Designs)!.id!;
        state.Hearts = DesignOf(state).lives;
    }

    protected override void Close(State state)
    {
        foreach (var (resource, amount) in state.Unfought)
            Player.Wallet[resource] += amount;
        Over = state;
    }

    public bool CanPlay => Now is { Hearts: > 0 } && IsUnfinished;

    internal bool IsUnfinished => Now is { } state && state.Wins < DesignOf(state).winsRequired;

    /// <summary>A match has ended.</summary>
    /// <param name="run">The one that it was a step of.</param>
    public void Count(DuelResult result, string? run)
    {
        // One that has just ended may not be closed yet.
        var state = run == null ? null : Runs.Values.Append(Over).FirstOrDefault(each => each?.Run.Id == run);
        if (state == null || result == DuelResult.DRAW)
            return;
        state.Unfought.Clear();
        if (result == DuelResult.LOOSE)
            (state.Hearts, state.Streak) = (Math.Max(0, state.Hearts - 1), 0);
        else
        {
            state.Wins++;
            state.Streak++;
            Pay(state);
        }
        // Whoever comes back in the next run is only told of that one.
        if (state == Now || Now == null && Player.KnowsProfile)
            Player.Send(Describe(state));
    }

    void Pay(State state)
    {
        if (
            DesignOf(state).thresholds.Find(each => each.winsRequired == state.Wins) is not { } reached
            || state.Paid.Contains(reached.id!)
        )
            return;
        state.Paid.Add(reached.id!);
        if (state == Now || Now == null && Player.KnowsProfile)
            news.Add(Player.RewardBook.Make(reached.packElements, Source));
        else
            Player.RewardBook.Grant(reached.packElements, Source);
        Player.Did(new(DeedKind.SurvivalReached, reached.id!) { Level = state.Wins, In = Deed.Skirmish });
    }

    State Asked => Now ?? throw new RefusedException("no survival is on");

    public void BuyHearts(string? price, int amount)
    {
        var state = Asked;
        var design = DesignOf(state);
        RefusedException.Unless(
            state.Hearts == 0
                && state.Wins < design.winsRequired
                && amount > 0
                && amount <= design.lives
                && (LeftToBuy(state) == Unlimited || amount <= LeftToBuy(state)),
            $"no {amount} hearts now"
        );
        var way = LifePrices(state).Find(each => each.id == price);
        RefusedException.Unless(way != null, $"no hearts for \"{price}\"");
        state.Unfought[way!.resource!] = (long)way.price * amount;
        Player.Wallet.Take(way.resource!, state.Unfought[way.resource!]);
        state.Hearts += amount;
        state.HeartsBought += amount;
    }

    int LeftToBuy(State state) =>
        DesignOf(state).lifePurchasesLimit is var limit && limit < 0
            ? Unlimited
            : Math.Max(0, limit - state.HeartsBought);

    /// <summary>The last step that he has reached, where hearts have prices of their own from there on.</summary>
    SurvivalSkirmishThresholdProto? Dearer(State state) =>
        DesignOf(state)
            .thresholds.Where(each => each.lifePrices.Count > 0 && each.winsRequired <= state.Wins)
            .MaxBy(each => each.winsRequired);

    List<SinglePriceModelProto> LifePrices(State state) => Dearer(state)?.lifePrices ?? DesignOf(state).lifePrices;

    int ResetsLeft(State state) => Math.Max(0, DesignOf(state).progressResetLimit - state.Resets);

    ShopBundleProto? Kit => World.Content.Root.shopBundleTable.Find(each => each.id == Design?.shopBundleId);

    public Ware? Find(string id) =>
        Now is { } state && Kit is { } kit && kit.id == id
            ? kit.For(kit.purchaseLimit - state.KitsBought) with
            {
                Sold = amount => state.KitsBought += amount,
            }
            : null;

    public override void Tell(PlayerInfo info)
    {
        if (Now is { } state && Kit is { } kit)
            info.offeredBundles.Add(
                kit.Describe(OfferedBundle.Type.SURVIVAL_OFFER, state.KitsBought, state.Run.End - World.Now)
            );
    }

    /// <summary>From the first match again.</summary>
    public void Reset()
    {
        var state = Asked;
        RefusedException.Unless(state.Hearts == 0 && ResetsLeft(state) > 0, "no new beginning now");
        (state.Hearts, state.Wins, state.Streak) = (DesignOf(state).lives, 0, 0);
        state.Resets++;
    }

    /// <summary>Also for who has won the last match when the run was over.</summary>
    public SurvivalInfo Share()
    {
        var state = Now ?? Over ?? throw new RefusedException("no survival was on");
        RefusedException.Unless(
            state.Wins >= DesignOf(state).winsRequired && !state.IsShared && Player.Membership.Clan != 0,
            "nothing to tell the clan"
        );
        state.IsShared = true;
        Player.ClanWall.Praise(ClanMembersAchievements.Type.SURVIVAL_FINISHED);
        return Describe(state);
    }

    /// <summary>How the run stands; none without one. Rewards are in it once.</summary>
    public SurvivalInfo? Describe() => Now is { } state ? Describe(state) : null;

    /// <summary>For who comes back to a match: also when its run has ended in the middle of it.</summary>
    internal SurvivalInfo? DescribeFor(string? run) =>
        run == RunId ? Describe()
        : Now == null && Over is { } over && over.Run.Id == run && World.Now < over.Run.End + lastMatch ? Describe(over)
        : null;

    SurvivalInfo Describe(State state)
    {
        var design = DesignOf(state);
        var info = new SurvivalInfo
        {
            id = design.id,
            livesLeft = state.Hearts,
            wins = state.Wins,
            winStreak = state.Streak,
            lifePriceId = LifePrices(state).FirstOrDefault()?.id,
            currentThresholdId = Dearer(state)?.id,
            lifePurchasesLeft = LeftToBuy(state),
            progressResetsLeft = ResetsLeft(state),
            resultSharedToClanWall = state.IsShared,
        };
        // Those of an earlier beginning.
        info.reachedThresholds.AddRange(
            state.Paid.Where(id => design.thresholds.Exists(each => each.id == id && each.winsRequired > state.Wins))
        );
        info.rewardsToClaim.AddRange(news);
        news.Clear();
        return info;
    }

    public CurrentSurvival DescribeRun() =>
        Now is { } state
            ? new()
            {
                info = Describe(),
                timeToEnd = Run.Seconds(state.Run.End - World.Now),
                timeToNextRequest = Run.Seconds(state.Run.End - World.Now),
            }
            : new();

    public override void Greet() => Player.Send(DescribeRun());

    [Command("Wins the next match of the survival run")]
    public void Win() => Count(DuelResult.WIN, RunId);

    [Command("Gives so many hearts in the survival run")]
    public void Live(int hearts)
    {
        Asked.Hearts = Math.Max(0, hearts);
        Greet();
    }

    [Command("Loses the next match of the survival run")]
    public void Lose() => Count(DuelResult.LOOSE, RunId);
}
