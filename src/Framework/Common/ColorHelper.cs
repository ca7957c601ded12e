using System.Globalization;
using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Common;

/// <summary>Colours as the design writes them.</summary>
public static class ColorHelper
{
    static readonly Colour magenta = new(1, 0, 1);

    public static readonly Colour pleasantWhite = Colour.Hex("#FFFFEE");
    public static readonly Colour pleasantBlack = Colour.Hex("#222222");
    public static readonly Colour pleasantRed = Colour.Hex("#BA0020");
    public static readonly Colour pleasantBlue = Colour.Hex("#42ABC5");
    public static readonly Colour pleasantYellow = Colour.Hex("#FDFD97");
    public static readonly Colour pleasantGreen = Colour.Hex("#73A657");
    public static readonly Colour pleasantOrange = Colour.Hex("#F9804D");

    public static string ToHex(Colour colour) => ToHexOpaque(colour) + Digits(colour.A);

    public static string ToHexOpaque(Colour colour) => Digits(colour.R) + Digits(colour.G) + Digits(colour.B);

    /// <summary>A text that is too short is a striking magenta; none at all is the default.</summary>
    public static Colour FromHex(string? text, Colour? defaultColour = null)
    {
        if (string.IsNullOrWhiteSpace(text))
            return defaultColour ?? magenta;
        var hex = text.StartsWith('#') ? text[1..] : text;
        var alpha = hex.Length >= 8 ? Part(3) : 1;
        return hex.Length < 6 ? magenta with { A = alpha } : new(Part(0), Part(1), Part(2), alpha);

        float Part(int i) =>
            byte.Parse(hex.AsSpan(2 * i, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;
    }

    public static Colour GetWithAlpha(Colour colour, float alpha) => colour with { A = alpha };

    static string Digits(float part) => ((int)MathF.Round(Math.Clamp(part, 0, 1) * 255)).ToString("X2");
}

/// <summary>Steps through the values of an enumeration, in their order.</summary>
public static class EnumExtensions
{
    public static IReadOnlyList<T> GetAllEnums<T>()
        where T : struct, Enum => Enum.GetValues<T>();

    public static IReadOnlyList<T> GetEnumsOrderedByValue<T>()
        where T : struct, Enum => [.. Enum.GetValues<T>().Order()];

    public static T Next<T>(this T value, bool wrapAround = false)
        where T : struct, Enum
    {
        var all = GetEnumsOrderedByValue<T>().ToList();
        var next = all.IndexOf(value) + 1;
        return next < all.Count ? all[next] : all[wrapAround ? 0 : ^1];
    }

    public static T Previous<T>(this T value, bool wrapAround = false)
        where T : struct, Enum
    {
        var all = GetEnumsOrderedByValue<T>().ToList();
        var previous = all.IndexOf(value) - 1;
        return previous >= 0 ? all[previous] : all[wrapAround ? ^1 : 0];
    }
}

/// <summary>Sizes as a camera sees them.</summary>
public static class CameraUtils
{
    /// <summary>As high as the camera's view is there: what is scaled by it in each frame keeps its size on the screen.</summary>
    public static float GetScaleForFixedSizeWorldCanvas(Eye camera, Vector3 position) =>
        2
        * Vector3.Distance(camera.Node.WorldPosition, position)
        * MathF.Tan(camera.FieldOfView * .5f * MathF.PI / 180);
}

/// <summary>The units that a player prefers.</summary>
public static class MeasurementSystem
{
    public static bool IsMetricSystem(string? text) => text != "imperial";

    public static bool HasSystemChanged(string? oldText, string? newText) =>
        IsMetricSystem(oldText) != IsMetricSystem(newText);

    public static float MetersToFeet(float meters) => meters * 3.28084f;
}
