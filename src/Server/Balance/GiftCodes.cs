namespace Tarnhook.Server.Balance;

/// <summary>Words that bring a present, once to each player. Whoever reads this has earned them.</summary>
public static class GiftCodes
{
    /// <summary>With the pack of the design that each brings.</summary>
    static readonly Dictionary<string, string> packs = new(StringComparer.OrdinalIgnoreCase)
    {
        ["TARNHOOK"] = "code.welcome",
        ["FIRST LIGHT"] = "code.helpers",
        ["TIGHT LINES"] = "code.coupon",
    };

    /// <summary>Written as people write: small letters and blanks around it do no harm.</summary>
    public static string? PackOf(string code) => packs.GetValueOrDefault(code.Trim());
}
