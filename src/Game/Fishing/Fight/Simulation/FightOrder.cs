namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>Anything that reaches a fight from outside. A fight is its tuning, its seed and the orders it was given.</summary>
public abstract record FightOrder
{
    /// <summary>The hand at the reel, from -1 (let go) to 1 (tight).</summary>
    public sealed record Reel(float Target) : FightOrder
    {
        public static readonly Reel Press = new(1);
        public static readonly Reel Release = new(-1);

        public bool Pressed => Target > -1;
    }

    /// <summary>The server put a fish on the line.</summary>
    public sealed record Hook(FightTerms Terms) : FightOrder;

    /// <summary>The picture of the fish is there, or never will be.</summary>
    public sealed record FishLoaded : FightOrder;

    /// <summary>Another fish, please: the next or the previous one.</summary>
    public sealed record ChangeFish : FightOrder;

    /// <summary>While held, no fish bites.</summary>
    public sealed record HoldBite(bool Held) : FightOrder;

    public sealed record UseInstantCatch : FightOrder;

    public sealed record Cancel : FightOrder;

    /// <summary>Shorten the lift out of the water.</summary>
    public sealed record Hurry : FightOrder;

    /// <summary>The server's word on the end of the fight.</summary>
    public sealed record Answer(bool Caught) : FightOrder;

    /// <summary>The server refused, or can't be reached.</summary>
    public sealed record GiveUp : FightOrder;

    /// <summary>The player has closed the outcome.</summary>
    public sealed record CloseOutcome : FightOrder;
}
