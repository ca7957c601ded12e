/*
 * Registers fallback fonts for the player's language once the game model is available, taking the
 * font list from the live content's settings. Fonts of other languages are removed first, then the
 * chosen ones are added, and a font without a file is logged and passed over.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Localization;

namespace Tarnhook
{
    public partial class Game
    {
        public FontsManager FontsManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Localization
{
    /// <summary>Some languages have letters that the game's own fonts lack: the design names a font for them.</summary>
    public sealed class FontsManager : AbstractGameManager
    {
        const string LOG_TAG = "FontsManager";

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            LoadLanguageFontFor(Phrasel.Language);
        }

        /// <summary>Those of other languages go: they may write the same letters in another way.</summary>
        public static void LoadLanguageFontFor(string code)
        {
            Log.Info($"Looking for Dynamic Fonts for '{code}'...", LOG_TAG);
            if (LiveContent.PhraselSettings is not { } settings)
                return;
            if (settings.GetDynamicFontFor(code) is not { FontAssetBundles: { Count: > 0 } chosen })
                return;
            // Fonts that the chosen language shares with others are excepted and stay registered.
            // Removing before adding also means that a file named by two different entries is put
            // back by the second loop.
            foreach (var font in settings.DynamicFonts.SelectMany(each => each.FontAssetBundles).Except(chosen))
                if (FileOf(font) is { } file)
                    Fonts.RemoveFallback(file);
            foreach (var font in chosen)
                if (FileOf(font) is { } file)
                    Fonts.AddFallback(file);
                else
                    Log.Warning($"No font {font.DefaultModel.Path} for '{code}'", LOG_TAG);
        }

        /// <summary>
        /// The .ttf file is preferred to the .otf file; null means that neither exists.
        /// </summary>
        static string? FileOf(AssetBundleEntryModel font) =>
            AssetFiles.FileOf(font.DefaultModel.Path + ".ttf") ?? AssetFiles.FileOf(font.DefaultModel.Path + ".otf");
    }
}
