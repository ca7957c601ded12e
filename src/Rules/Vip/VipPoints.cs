namespace Tarnhook.Rules.Vip;

/// <summary>What spending is worth to a guest of honour.</summary>
public static class VipPoints
{
    /// <summary>Rounded up. In single precision, as 100 times 1.1 would be 111 otherwise.</summary>
    public static int For(long spent, float multiplier) => (int)MathF.Ceiling(multiplier * spent);
}
