namespace Tarnhook.Tools.Sound;

/// <summary>How a sound is made, and how loud it is to be.</summary>
/// <param name="Name">folder and file, without the ending</param>
/// <param name="Make">one channel, or left and right</param>
/// <param name="Loudness">of its loudest tenth of a second, in decibels as the ear weighs them; of the whole for what goes on and on</param>
sealed record Recipe(string Name, Func<Wave[]> Make, double Loudness)
{
    /// <summary>Meant to be played round and round.</summary>
    public bool Loops { get; init; }

    public static Recipe Once(string name, double loudness, Func<Wave> make) =>
        new("effects/" + name, () => [make()], loudness);

    public static Recipe Loop(string name, double loudness, Func<Wave> make) =>
        Once(name, loudness, make) with
        {
            Loops = true,
        };

    public static IEnumerable<Recipe> All =>
        [
            .. FightSounds.All,
            .. ButtonSounds.All,
            .. RewardSounds.All,
            .. ContestSounds.All,
            .. HuntSounds.All,
            .. FeatureSounds.All,
            .. Ambience.All,
            .. Music.All,
        ];
}
