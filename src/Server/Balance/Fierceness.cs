using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Balance;

/// <summary>
/// How hard a fish makes it to land it. A small common one gives in to anybody who steers; a heavy or rare one strains
/// the line, turns sooner and holds out longer, so that it gets away now and then and good gear is felt.
/// </summary>
/// <param name="Strain">0 for a fish that does nothing, towards 1 for the wildest.</param>
readonly record struct Fierceness(float Strain)
{
    const float OfAny = 0.42f,
        ForRarity = 0.04f,
        ForWeight = 0.3f;

    /// <summary>No two fish are in the same mood.</summary>
    const float Mood = 0.4f;

    /// <summary>Beyond this nobody would land it.</summary>
    const float Wildest = 0.93f;

    /// <summary>A new player learns to steer on fish that forgive nearly everything.</summary>
    const int TameFish = 5;

    public static Fierceness Of(Player player, Bite bite)
    {
        if (player.Profile.CaughtFish < TameFish)
            return new(0) { IsTame = true };
        int rarity = Enum.TryParse<RarityEnumProto>(bite.Fish.rank, out var rank) ? (int)rank : 0;
        float mood = player.World.Dice.Between(1 - Mood, 1 + Mood);
        return new(MathF.Min(Wildest, (OfAny + ForRarity * rarity + ForWeight * bite.Share) * mood));
    }

    bool IsTame { get; init; }

    /// <summary>What the line bears, as a share of what it bears when nothing strains it.</summary>
    public float Line => 1 - 0.55f * Strain;

    /// <summary>Seconds that the line holds beyond its end.</summary>
    public float LineBreakDuration => IsTame ? 2 : 1 - 0.73f * Strain;

    /// <summary>The time from one pull to the next, as a share of the usual one.</summary>
    public float Rhythm => 1 - 0.2f * Strain;

    public float Pull => IsTame ? 0.75f : 1;

    /// <summary>How much longer than others it holds out.</summary>
    public float Stamina => 1 + 0.5f * Strain;
}
