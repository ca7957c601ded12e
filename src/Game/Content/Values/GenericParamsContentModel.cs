using System.Globalization;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>Parameters by name, for records whose meaning depends on their kind.</summary>
public sealed class GenericParamsContentModel(IEnumerable<GenericParamProto> parameters)
{
    public IReadOnlyDictionary<string, string> Parameters { get; } =
        parameters.ToDictionarySafe(p => p.id, p => p.value);

    public string? FishId => Find("fish_id");
    public string? LureId => Find("lure_id");
    public string? Rarity => Find("fish_rarity");
    public string? ExtendedGearId => Find("gear_id");
    public string? FisheryId => Find("fishery");
    public string? ChallengeId => Find("challenge_id");
    public bool InCompetition => GetBool("in_competition", false);

    /// <exception cref="FormatException">It is there, but neither true nor false.</exception>
    public bool GetBool(string name, bool defaultValue) => Find(name) is { } value ? bool.Parse(value) : defaultValue;

    /// <exception cref="FormatException">It is there, but no number.</exception>
    public void GetOptionalInt(string name, out bool exists, out int value)
    {
        var text = Find(name);
        exists = text is not null;
        value = text is null ? 0 : int.Parse(text, CultureInfo.InvariantCulture);
    }

    /// <exception cref="FormatException">One of the pieces between the commas is no number.</exception>
    public int[]? GetIntArray(string name) =>
        Find(name)?.Split(',').Select(piece => int.Parse(piece, CultureInfo.InvariantCulture)).ToArray();

    string? Find(string name) => Parameters.GetValueOrDefault(name);
}
