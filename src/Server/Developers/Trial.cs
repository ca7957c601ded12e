namespace Tarnhook.Server.Developers;

/// <summary>Where a game begins that is only for looking at something.</summary>
/// <param name="Level">Of whoever is new.</param>
/// <param name="Day">None for today.</param>
public sealed record Trial(int Level = 1, DayOfWeek? Day = null)
{
    /// <summary>Reads "--level 30 --day fri", in any order; none when that is not what it says.</summary>
    public static Trial? Read(string[] words)
    {
        var trial = new Trial();
        foreach (var pair in words.Chunk(2))
            switch (pair)
            {
                case ["--level", var text] when int.TryParse(text, out int level) && level > 0:
                    trial = trial with { Level = level };
                    break;
                case ["--day", var text] when ReadDay(text) is { } day:
                    trial = trial with { Day = day };
                    break;
                default:
                    return null;
            }
        return trial;
    }

    /// <summary>"fri", "Friday"; none when it is no day.</summary>
    public static DayOfWeek? ReadDay(string name) =>
        name.Length < 2
            ? null
            : Enum.GetValues<DayOfWeek>()
                .Cast<DayOfWeek?>()
                .FirstOrDefault(day => day.ToString()!.StartsWith(name, StringComparison.OrdinalIgnoreCase));
}
