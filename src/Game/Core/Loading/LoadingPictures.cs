using System.Buffers.Binary;
using System.Text.Json;
using SkiaSharp;
using Tarnhook.Assets;
using Tarnhook.Content;

namespace Tarnhook.Loading;

/// <summary>
/// A picture that the design wants on the loading screen for a time. The screen is there before the design is, so the
/// picture is put by for the next start.
/// </summary>
public static class LoadingPictures
{
    const string LOADING_SCREEN_SETTINGS_PREFS_KEY = "loading.screen.settings";
    const string Folder = "LoadingScreens";
    const string Suffix = ".fishSplash";

    /// <summary>Width, height and kind of the pixels stand before them.</summary>
    const int Header = 12;

    /// <summary>Red, green, blue and alpha, a byte each: the only kind there is.</summary>
    const int Rgba = 4;

    /// <summary>Which picture was put by last.</summary>
    sealed record CustomSplashScreenContentModel(string bundleName, string assetName);

    /// <summary>None when there is none, or none that can be read; then the next start does not try again.</summary>
    public static Art? LoadFromCache()
    {
        try
        {
            if (
                Prefs.Text(LOADING_SCREEN_SETTINGS_PREFS_KEY) is not { Length: > 0 } json
                || JsonSerializer.Deserialize<CustomSplashScreenContentModel>(json) is not { assetName: { } asset }
                || !Files.Exists(PathOf(asset))
            )
                return null;
            return Read(Files.Read(PathOf(asset)) ?? []);
        }
        catch (Exception e) when (e is JsonException or InvalidDataException)
        {
            Log.Warning(
                $"An exception occurred while loading the splash screen from the file. Exception: {e.Message}",
                LogTags.SPLASH_SCREEN_TAG
            );
            Prefs.Delete(LOADING_SCREEN_SETTINGS_PREFS_KEY);
            return null;
        }
    }

    /// <summary>Puts by the picture for the next start, and forgets the one before.</summary>
    public static async Task Save(AssetBundleSingleEntryModel entry)
    {
        if (entry is not { BundleName: { Length: > 0 } bundle, AssetName: { Length: > 0 } asset })
            return;
        var settings = LiveContent.OptimizationSettings;
        // What is missing would be put by as an empty box.
        if (!AssetFiles.Exists(entry.Path) || await AssetFiles.LoadAsync<Art>(entry.Path) is not { } art)
        {
            Log.Warning("Failed to load the splash screen asset bundle texture.", LogTags.SPLASH_SCREEN_TAG);
            return;
        }
        // Megabytes, which need not hold up a frame.
        await Task.Run(() => Write(PathOf(asset), art.Pixels, settings));
        AssetFiles.Release(art);
        foreach (var old in Directory.EnumerateFiles(Path.Combine(Files.Persistent, Folder), "*" + Suffix))
            if (Path.GetFileName(old) != Path.GetFileName(PathOf(asset)))
                Files.Delete(old);
        Prefs.Set(
            LOADING_SCREEN_SETTINGS_PREFS_KEY,
            JsonSerializer.Serialize(new CustomSplashScreenContentModel(bundle, asset))
        );
    }

    /// <summary>Its time is over: the next start has the usual picture.</summary>
    public static void Forget()
    {
        if (Prefs.Text(LOADING_SCREEN_SETTINGS_PREFS_KEY) is not { Length: > 0 })
            return;
        Prefs.Delete(LOADING_SCREEN_SETTINGS_PREFS_KEY);
        if (Directory.Exists(Path.Combine(Files.Persistent, Folder)))
            Directory.Delete(Path.Combine(Files.Persistent, Folder), recursive: true);
    }

    static string PathOf(string asset) => Path.Combine(Folder, asset.Replace('/', '-') + Suffix);

    static Art Read(ReadOnlySpan<byte> file)
    {
        if (file.Length <= Header)
            throw new InvalidDataException("No texture data provided in the file.");
        int width = BinaryPrimitives.ReadInt32LittleEndian(file),
            height = BinaryPrimitives.ReadInt32LittleEndian(file[4..]),
            kind = BinaryPrimitives.ReadInt32LittleEndian(file[8..]);
        if (width <= 0 || height <= 0)
            throw new InvalidDataException("The loaded texture has no size.");
        if (kind != Rgba || file.Length - Header != 4L * width * height)
            throw new InvalidDataException($"{file.Length} bytes are no picture of {width} × {height}.");
        return Art.FromPixels(width, height, file[Header..]);
    }

    /// <summary>At once, or with one row after the other in memory where the design is sparing with that.</summary>
    static void Write(string path, SKImage picture, OptimizationSettingsContentModel settings)
    {
        int rows = settings.OptimizeSplashScreenLoading ? 1 : picture.Height;
        if (settings.VerboseLoggingEnabled)
            Log.Warning("[OPTIMIZATION] Invoking TryCacheFile", LogTags.SPLASH_SCREEN_TAG);
        long before = GC.GetTotalMemory(false);
        Files.Write(path, (picture, rows), static (file, each) => Write(file, each.picture, each.rows));
        if (settings.VerboseLoggingEnabled && GC.GetTotalMemory(false) - before is var grown)
            Log.Info(
                $"[OPTIMIZATION] {(rows == 1 ? "Optimized" : "Usual")} Method Used {grown} bytes ({grown / 1024} KB)",
                LogTags.SPLASH_SCREEN_TAG
            );
    }

    static void Write(Stream file, SKImage picture, int rows)
    {
        var info = new SKImageInfo(picture.Width, rows, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        Span<byte> header = stackalloc byte[Header];
        BinaryPrimitives.WriteInt32LittleEndian(header, picture.Width);
        BinaryPrimitives.WriteInt32LittleEndian(header[4..], picture.Height);
        BinaryPrimitives.WriteInt32LittleEndian(header[8..], Rgba);
        file.Write(header);
        var pixels = new byte[info.BytesSize];
        for (int row = 0; row < picture.Height; row += rows)
        {
            unsafe
            {
                fixed (byte* first = pixels)
                    picture.ReadPixels(info, (nint)first, info.RowBytes, 0, row);
            }
            file.Write(pixels);
        }
    }
}
