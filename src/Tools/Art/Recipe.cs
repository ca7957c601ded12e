using System.Security.Cryptography;
using System.Text;
using SkiaSharp;

namespace Tarnhook.Tools.Art;

/// <summary>One picture under art/: its place there, what it is made from, and the hand that paints it.</summary>
/// <param name="Asset">bundle/asset, as the game asks for it</param>
/// <param name="Ingredients">everything that sets this picture apart from others of its kind, as text</param>
/// <param name="Code">the painting code it depends on: folders or files beside this one</param>
public sealed record Recipe(string Asset, string Ingredients, string[] Code, Func<SKImage> Paint)
{
    /// <summary>Of the WebP file; above 100 nothing is lost.</summary>
    public int Quality { get; init; } = 90;

    /// <summary>Changes with the ingredients and with the code, but not with its layout or comments.</summary>
    public string Fingerprint =>
        Convert.ToHexStringLower(
            SHA256.HashData(Encoding.UTF8.GetBytes($"{Quality}\n{Ingredients}\n{SourceText.Of(Code)}"))
        )[..16];
}
