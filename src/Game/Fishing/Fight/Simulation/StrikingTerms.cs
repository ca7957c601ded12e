namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>Of a fight in which strikes gather strength while the rod is held well, and fall by themselves.</summary>
public abstract record StrikingTerms : FightTerms
{
    /// <summary>Before it is multiplied.</summary>
    public float StrikeDamage { get; init; }

    /// <summary>One for each strength that a strike can have; without any nothing gathers strength.</summary>
    public IReadOnlyList<float> StrikeMultipliers { get; init; } = [];

    /// <summary>Strikes in a second in which the rod is held well. It is lost as fast otherwise.</summary>
    public float StrikeChargeRate { get; init; }

    /// <summary>A server need not tell of any.</summary>
    internal bool HasStrikes => StrikeMultipliers.Count > 0 && StrikeDamage > 0 && StrikeChargeRate > 0;
}
