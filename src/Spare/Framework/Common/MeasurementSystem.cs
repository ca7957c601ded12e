namespace Tarnhook.Framework.Common;

/// <summary>The units that a player prefers.</summary>
public static class MeasurementSystem
{
    public static bool IsMetricSystem(string? text) => text != "imperial";

    public static bool HasSystemChanged(string? oldText, string? newText) =>
        IsMetricSystem(oldText) != IsMetricSystem(newText);

    public static float MetersToFeet(float meters) => meters * 3.28084f;
}
