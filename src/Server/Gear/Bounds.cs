namespace Tarnhook.Server.Gear;

/// <summary>Upper bounds of the design; where it has 0, or none, there is none.</summary>
static class Bounds
{
    internal static float AtMost(this float value, float? most) => most > 0 ? MathF.Min(value, most.Value) : value;
}
