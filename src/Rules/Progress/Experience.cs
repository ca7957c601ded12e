namespace Tarnhook.Rules.Progress;

/// <summary>
/// The player's level. The experience in the wallet counts from the last level-up, so the bar starts empty at
/// each level; what is left over at a level-up is kept.
/// </summary>
public readonly record struct Experience(int Level, int Amount)
{
    /// <summary>Adds what was earned; <paramref name="needed"/> answers what a level costs, none past the last one.</summary>
    public Experience Gain(int earned, Func<int, int?> needed)
    {
        var level = Level;
        var amount = Amount + earned;
        while (needed(level + 1) is { } cost && amount >= cost)
        {
            amount -= cost;
            level++;
        }
        return new(level, amount);
    }
}
