using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Balance;

/// <summary>
/// How hard a fish makes it to land it. Who looks at what it does lands nearly all, in every water, even with slow hands. Who
/// only keeps the bar loses one in ten to three, who looks at nothing most of them; but in the first water nine in ten are
/// landed by anybody. Heavy and rare ones strain the line more and hold out longer, so that good gear is felt.
/// </summary>
/// <param name="Strain">0 for a fish that does nothing, towards 1 for the wildest.</param>
readonly record struct Fierceness(float Strain)
{
    /// <summary>In the first water, and how much more in the last: there only who reads the fish lands most of them.</summary>
    const float OfAny = 0.488f,
        ForWater = 0.126f;

    /// <summary>Most of that comes with the second and third water, where players have learnt to look.</summary>
    const float Steep = 0.5f;

    /// <summary>
    /// The moves of the last water pull harder by so much. Whoever answers them does not feel it; the bar alone no longer
    /// tells in time.
    /// </summary>
    const float ForFarWater = 0.6f;
    const float ForRarity = 0.02f,
        ForWeight = 0.1f;

    /// <summary>Of what is left to the wildest: even good hands lose some.</summary>
    const float ForGiant = 0.72f;

    /// <summary>No two fish are in the same mood.</summary>
    const float Mood = 0.2f;

    /// <summary>Beyond this nobody would land it.</summary>
    const float Wildest = 0.93f;

    /// <summary>
    /// So many moves missed in a row tear the line, however well the bar is kept: whoever answers one now and then hardly ever
    /// comes there. The first water, where one learns to look, forgives them all.
    /// </summary>
    const int MovesToTear = 3;

    const int LearntAfter = 5;

    /// <summary>Who has never held a rod first finds out what reeling does.</summary>
    const float FirstCalm = 2.5f;

    public static Fierceness Of(Player player, Bite bite)
    {
        if (TameFish.Is(player.Profile.CaughtFish))
            return new(0)
            {
                IsTame = true,
                Pull = 0.75f,
                Calm = player.Profile.CaughtFish == 0 ? FirstCalm : 0,
            };
        // Waters of a season come and go, and lie beside the way.
        var waters = player
            .World.Content.Fisheries.Where(each => each.type != FisheryProto.FisheryTypeProto.SEASONAL)
            .ToList();
        var home = player.World.Content.FisheryOf(bite.Fish);
        float water = waters.TakeWhile(each => each != home).Count() / MathF.Max(1, waters.Count - 1);
        int rarity = Bite.RarityOf(bite.Fish);
        float mood = player.World.Dice.Between(1 - Mood, 1 + Mood);
        float strain =
            (OfAny + ForWater * MathF.Pow(water, Steep) + ForRarity * rarity + ForWeight * bite.Share) * mood;
        if (bite.IsGiant)
            strain += ForGiant * (Wildest - strain);
        return new(MathF.Min(Wildest, strain))
        {
            Pull = 1 + ForFarWater * water,
            Threads = water > 0 ? MovesToTear : 0,
            HasTricks = player.Catches.Best(bite.Fish.id!) is { Ranking.Count: >= LearntAfter },
        };
    }

    /// <summary>Moves can be seen coming, and whoever answers one has a moment of peace: the line may bear less for it.</summary>
    const float Thin = 0.84f;

    bool IsTame { get; init; }

    /// <summary>What the line bears, as a share of what it bears when nothing strains it.</summary>
    public float Line => Thin * (1 - 0.7f * Strain);

    /// <summary>Seconds that the line holds beyond its end.</summary>
    public float LineBreakDuration => IsTame ? 2 : 1 - 0.6f * Strain;

    /// <summary>The time from one pull to the next, as a share of the usual one.</summary>
    public float Rhythm => 1 - 0.12f * Strain;

    /// <summary>How hard it pulls while it moves, as a share of what its species does.</summary>
    public float Pull { get; private init; } = 1;

    /// <summary>Seconds after the strike in which it does nothing yet, beside its usual breath.</summary>
    public float Calm { get; private init; }

    /// <inheritdoc cref="MovesToTear"/>
    public int Threads { get; private init; }

    /// <summary>The player has landed so many of it that he would no longer have to look at it.</summary>
    public bool HasTricks { get; private init; }

    /// <summary>How much longer than others it holds out.</summary>
    public float Stamina => 1 + 0.4f * Strain;
}
