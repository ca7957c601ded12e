using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Fishing;

/// <summary>A fish on a hook beside the one that is fought with.</summary>
public sealed record OtherFish(string Fish, float Share, float? Usual = null, string? Variant = null)
{
    internal Bite AsBite(World world) =>
        new(world.Content.Fish[Fish], Share) { Usual = Usual, Variant = Variant ?? "" };
}

/// <summary>A fish that has bitten, with all that its catch will be worth; or whatever else is fought with.</summary>
public sealed class HookedFish
{
    public string Fish { get; set; } = "";

    /// <summary>None in a fight that has rules of its own.</summary>
    public string Lure { get; set; } = "";
    public float Share { get; set; }
    public bool IsGiant { get; set; }
    public bool IsLucky { get; set; }

    /// <summary>What it would weigh if a charged rod had not let it grow.</summary>
    public float? Usual { get; set; }

    /// <summary>They are landed or lost with it.</summary>
    public List<OtherFish> Others { get; set; } = [];

    /// <summary>The colours in which it came, where a bait has brought some.</summary>
    public string? Variant { get; set; }

    /// <summary>What lay beside the lure, where something did. Nobody takes it off while the fish bites on it.</summary>
    public string? Bait { get; set; }

    /// <summary>The part of the combo with which its catch begins.</summary>
    public float Begun { get; set; }

    /// <summary>What happy hours paid on top when it bit: they may end while it is fought with.</summary>
    public float HappyCoins { get; set; }

    /// <summary>The feature that has sent it; none for whatever swims there.</summary>
    public string? By { get; set; }

    public StartFishingReply.MinigameMode Mode { get; set; } = StartFishingReply.MinigameMode.SOLO_FISHING;

    public bool MustBeFought { get; set; }

    /// <summary>Lure, rod and buffs that were in use when it bit.</summary>
    public List<string> With { get; set; } = [];

    /// <summary>The player has let it go for another one. Whatever was fought with and lost has not been.</summary>
    public bool IsLetGo { get; set; }

    /// <summary>The fight cannot be won in less.</summary>
    public double Seconds { get; set; }
    public DateTimeOffset Since { get; set; }
}

/// <summary>The fight that is under way, if any.</summary>
public sealed class Fight : PlayerPart
{
    /// <summary>Clocks of two programs differ a little, and the last step of a fight ends early.</summary>
    const double Tolerance = 0.5;

    public HookedFish? Hooked { get; set; }

    /// <summary>As many as the player wanted at his last cast. Who tries again wants them again.</summary>
    public int Hooks { get; set; } = 1;

    /// <summary>The one that got away last. The sonar can go back to it, and a player can pay for another try.</summary>
    public HookedFish? Before { get; set; }

    public override void Mend()
    {
        if (!IsKnown(Hooked))
            Hooked = null;
        if (!IsKnown(Before))
            Before = null;
    }

    bool IsKnown(HookedFish? hooked) =>
        hooked is { Lure: "" }
        || hooked != null
            && World.Content.Fish.Has(hooked.Fish)
            && World.Content.Lures.Has(hooked.Lure)
            && hooked.Others.TrueForAll(other => World.Content.Fish.Has(other.Fish));

    /// <summary>As many as the player wants, if his tier lets him, his lure lasts and he has so many of each helper that comes along.</summary>
    internal int HooksFor(int wanted) =>
        wanted > 1
        && Player.Has(LockedFeatureType.MULTIFISHING)
        && (Player.Honours.Hooks.Contains(wanted) || Player.HappyHours.MoreHooks.Contains(wanted))
        && Player.Helpers.LeastAlong >= wanted
        && Player.LureBox.UsesLeft >= wanted
            ? wanted
            : 1;

    /// <summary>What a helper adds to that.</summary>
    internal int SecondHooks => Math.Max(0, (int)Player.Helpers.EffectOf(BuffTypeEnumProto.MULTI_HOOK) - 1);

    /// <summary>Begins a fight that another feature judges: with a boss, a monster. It takes the place of any other.</summary>
    /// <param name="seconds">It cannot be won in less: see <see cref="FightLength"/>.</param>
    public void Begin(string by, string opponent, double seconds) =>
        Hooked = new()
        {
            By = by,
            Fish = opponent,
            Seconds = seconds,
            Since = World.Now,
        };

    /// <summary>Ends such a fight, and answers whether it is won. Who claims that too soon has lost it.</summary>
    /// <exception cref="RefusedException">There is no such fight, or it has ended before.</exception>
    public bool End(string by, string opponent, bool isWon)
    {
        RefusedException.Unless(Hooked is { Lure: "" } && (Hooked.By, Hooked.Fish) == (by, opponent), "no such fight");
        return End(isWon).IsCaught;
    }

    /// <param name="others">On further hooks; the fight is with the first one.</param>
    internal StartFishingReply Start(Bite bite, IReadOnlyCollection<Bite>? others = null)
    {
        var fierceness = Fierceness.Of(Player, bite);
        Before = Hooked is { Lure: not "" } ? Hooked : Before;
        var lure = Player.Travels.Lure;
        Hooked = new()
        {
            Fish = bite.Fish.id!,
            Lure = lure.id!,
            By = bite.By,
            Mode = bite.Mode,
            MustBeFought = bite.MustBeFought,
            With = [lure.id!, .. Player.Helpers.BuffsAlong],
            Share = bite.Share,
            IsGiant = bite.IsGiant,
            IsLucky = bite.IsLucky,
            Usual = bite.Usual,
            Others =
            [
                .. (others ?? []).Select(
                    (other, i) =>
                        new OtherFish(
                            other.Fish.id!,
                            other.Share,
                            other.Usual,
                            // The first hook takes the first bait, and so on, as far as they go.
                            other.Variant
                                ?? (
                                    Player.Helpers.BaitsFor(lure) > i + 1
                                        ? Player.Helpers.DrawVariant(other.Fish, lure)
                                        : null
                                )
                        )
                ),
            ],
            Variant = bite.Variant ?? Player.Helpers.DrawVariant(bite.Fish, lure),
            Bait = Player.Helpers.BaitFor(lure)?.id,
            HappyCoins = Player.HappyHours.Bonus(Balance.Bonus.Coins, lure),
            Since = World.Now,
        };
        var colours = Landing.ColoursOf(bite.Fish, Hooked.Variant);
        Hooked.MustBeFought |= colours is { instantCatchBlocked: true };
        Hooked.Begun = ComboOf(bite.Fish, Hooked.Variant);
        var fish = Describe(bite, Hooked.Variant, Hooked.Begun);
        bool isPerfect = World.Dice.Chance(Player.Bonus(Balance.Bonus.PerfectStrike, lure, bite.Fish));
        if (isPerfect)
            fish.firstStrikeDamage = fish.fishHP;
        var reply = new StartFishingReply
        {
            mainFish = fish,
            criticalStrike = isPerfect,
            forceMaxCombo = isPerfect,
            lineMax = LineStrength() * fierceness.Line,
            lineBreakDuration = fierceness.LineBreakDuration,
            lineThreads = fierceness.Threads,
            comboZoneSizeModifier = 1 + Player.Bonus(Balance.Bonus.ComboZone, lure),
            powerScoreComboBonus = Player.Strength.Bonus(Balance.Bonus.Combo, lure),
            minigameMode = bite.Mode,
            // Until the first fish is in the boat no line breaks: the fight waits until the tension is mended.
            tutorialType =
                Player.Profile.CaughtFish == 0
                    ? StartFishingReply.TutorialType.WARNING_TUTORIAL
                    : StartFishingReply.TutorialType.NONE,
            instantCatchBlocked = Hooked.MustBeFought,
            instantCatchGained = Player.SavedCatches.News.Remove(Player.Travels.Current),
        };
        reply.otherFishes.AddRange(
            (others ?? []).Zip(
                Hooked.Others,
                (other, on) => Describe(other, on.Variant, ComboOf(other.Fish, on.Variant))
            )
        );
        var seconds = FightLength.Seconds(fish.fishHP, fish.firstStrikeDamage, fish.damage);
        string? temper = colours is { aggressionOverride.Length: > 0 }
            ? colours.aggressionOverride
            : bite.Fish.agressionId;
        reply.aggressionPoints.AddRange(Pull.Draw(World, temper, fierceness, LeastWait + seconds));
        var moves = new FishMoves([
            .. reply.aggressionPoints.Select(pull => new AggressionPoint(pull.time, pull.force)),
        ]);
        Hooked.Seconds = LeastWait + FightLength.Seconds(fish.fishHP, fish.firstStrikeDamage, fish.damage, moves);
        if (Player.RodRack.RodFor(lure) is { } rod)
            Hooked.With.Add(rod.Kind);
        Player.Did(new(DeedKind.Cast, lure.id) { Water = Player.Travels.Current, In = bite.By });
        return reply;

        StartFishingFishInfo Describe(Bite other, string? variant, float combo)
        {
            var info = other.Describe(Player, fierceness, combo);
            info.fishVariantId = variant;
            if (Landing.ColoursOf(other.Fish, variant) is { hpOverride: > 0 } own)
                info.fishHP *= own.hpOverride / (float)other.Fish.hp;
            return info;
        }

        float ComboOf(FishProto other, string? variant) =>
            Landing.ComboOf(Player, lure, other, Player.Helpers.BaitFor(lure), variant);
    }

    MinigameProto Rules =>
        World.Content.Minigames.Find(World.Content.Settings.minigameAndroid) ?? World.Content.Minigames[0];

    /// <summary>Seconds after a cast in which no fish can have bitten yet.</summary>
    double LeastWait => Rules.timeToCatch?.min ?? 0;

    float LineStrength() => Rules.minigameLineMax * (1 + Player.Bonus(Balance.Bonus.Line, Player.Travels.Lure));

    /// <summary>Seconds for the throw, a look at the sonar, and what a fish that was frightened takes longer.</summary>
    const double Look = 10;

    /// <summary>After a cast: by then it has bitten, and is fought with or gone.</summary>
    double MostWait => Look + (Rules.timeToCatch?.max ?? 0) + Rules.waitMaxTime;

    /// <summary>It may not have bitten yet. Who fights first has lost the fish, whatever the client calls it.</summary>
    internal bool IsEarly => Hooked is { } hooked && (World.Now - hooked.Since).TotalSeconds <= MostWait;

    /// <summary>Only before the strike.</summary>
    internal void LetGo()
    {
        if (Hooked is not { } hooked)
            return;
        hooked.IsLetGo = IsEarly;
        End(isCaught: false);
    }

    /// <summary>Ends the fight. Who claims a fish that cannot be beaten yet has lost it.</summary>
    /// <param name="atOnce">A saved-up catch takes the place of the fight.</param>
    internal (HookedFish Hooked, bool IsCaught) End(bool isCaught, bool atOnce = false)
    {
        var hooked = Hooked ?? throw new RefusedException("nothing is on the hook");
        isCaught &= atOnce || (World.Now - hooked.Since).TotalSeconds * World.Hurry >= hooked.Seconds - Tolerance;
        // A fish that was landed never bites again.
        (Hooked, Before) = (null, isCaught || hooked.Lure == "" ? null : hooked);
        return (hooked, isCaught);
    }
}
