using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;
using Tarnhook.Server.Balance;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Fishing;

/// <summary>A fish that has bitten, with all that its catch will be worth.</summary>
public sealed class HookedFish
{
    public string Fish { get; set; } = "";
    public string Lure { get; set; } = "";
    public float Share { get; set; }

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
        hooked != null && World.Content.Fish.Has(hooked.Fish) && World.Content.Lures.Has(hooked.Lure);

    internal StartFishingReply Start(Bite bite)
    {
        var fierceness = Fierceness.Of(Player, bite);
        var fish = bite.Describe(Player, fierceness);
        Before = Hooked ?? Before;
        Hooked = new()
        {
            Fish = bite.Fish.id!,
            Lure = Player.Travels.Lure.id!,
            Share = bite.Share,
            Seconds = FightLength.Seconds(fish.fishHP, fish.firstStrikeDamage, fish.damage),
            Since = World.Now,
        };
        var reply = new StartFishingReply
        {
            mainFish = fish,
            lineMax = LineStrength() * fierceness.Line,
            lineBreakDuration = fierceness.LineBreakDuration,
            comboZoneSizeModifier = 1,
            minigameMode = StartFishingReply.MinigameMode.SOLO_FISHING,
            // Until the first fish is in the boat no line breaks: the fight waits until the tension is mended.
            tutorialType =
                Player.Profile.CaughtFish == 0
                    ? StartFishingReply.TutorialType.WARNING_TUTORIAL
                    : StartFishingReply.TutorialType.NONE,
            instantCatchGained = Player.SavedCatches.News.Remove(Player.Travels.Current),
        };
        reply.aggressionPoints.AddRange(Pull.Draw(World, bite.Fish, fierceness));
        return reply;
    }

    float LineStrength()
    {
        var rules = World.Content.Minigames.Find(World.Content.Settings.minigameAndroid) ?? World.Content.Minigames[0];
        var lure = Player.Travels.Lure;
        return rules.minigameLineMax
            * (
                1
                + Player.Helpers.EffectOf(BuffTypeEnumProto.FISHING_LINE)
                + RodLuck.Bonus(
                    World,
                    Player.RodRack.RodFor(lure),
                    RodModificatorTypeEnumProto.ROD_LINE_STRENGTH_MODIFICATOR,
                    lure
                )
            );
    }

    /// <summary>Ends the fight. Who claims a fish that cannot be beaten yet has lost it.</summary>
    /// <param name="atOnce">A saved-up catch takes the place of the fight.</param>
    internal (HookedFish Hooked, bool IsCaught) End(bool isCaught, bool atOnce = false)
    {
        var hooked = Hooked ?? throw new RefusedException("nothing is on the hook");
        isCaught &= atOnce || (World.Now - hooked.Since).TotalSeconds >= hooked.Seconds - Tolerance;
        // A fish that was landed never bites again.
        (Hooked, Before) = (null, isCaught ? null : hooked);
        return (hooked, isCaught);
    }
}
