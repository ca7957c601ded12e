using System.Security.Cryptography;

namespace Tarnhook.Content;

/// <summary>
/// The content that comes with the game, and the last patch received for it. The patch counts only for the very
/// content that it was made against.
/// </summary>
public sealed class ContentCache
{
    const string LAST_BUILD_IN_HASH = "LAST_BUILD_IN_HASH";
    const string LAST_PATCHED_BUILD_IN_HASH = "LAST_PATCHED_BUILD_IN_HASH_V2";

    readonly string patchCachePath = Path.Combine(Files.Private, "contentPatch.dat");
    string? buildInContentHashCache;

    public ContentModelType ModelType { get; set; }

    /// <summary>None until it is asked for, and again once the content is prepared.</summary>
    public byte[]? BuildInContentCache { get; private set; }

    public string GetModelFilename() =>
        ModelType switch
        {
            ContentModelType.FULL => "model",
            ContentModelType.PUBLIC => "model_public",
            ContentModelType.FTUE => "model_ftue",
            _ => throw new ArgumentOutOfRangeException(null, $"Model Type '{ModelType}' is not supported!"),
        };

    public byte[] LoadBuildInContent()
    {
        if (BuildInContentCache is not null)
            return BuildInContentCache;
        var name = GetModelFilename();
        var content =
            AssetFiles.Load<byte[]>(name)
            ?? throw new FileNotFoundException($"The game came without its content {name}");
        AssetFiles.Release(content);
        return BuildInContentCache = content;
    }

    public string GetBuildInContentHash() => buildInContentHashCache ??= HashOf(LoadBuildInContent());

    /// <summary>What the content that comes with the game becomes with the patch that is kept.</summary>
    public string GetPatchedContentHash() =>
        Prefs.Text(LAST_BUILD_IN_HASH) == GetBuildInContentHash()
            ? Prefs.Text(LAST_PATCHED_BUILD_IN_HASH)
            : GetBuildInContentHash();

    /// <summary>The keys follow the file, so that they never speak of a patch that is not there.</summary>
    public void TryCachingPatch(byte[] patch)
    {
        Log.Info("Caching allowed! Caching");
        Files.Write(patchCachePath, patch);
        Prefs.Set(LAST_BUILD_IN_HASH, GetBuildInContentHash());
    }

    public void TryCachingPatchHash(string hash)
    {
        Prefs.Set(LAST_PATCHED_BUILD_IN_HASH, hash);
        Prefs.Flush();
    }

    public byte[]? GetCachedContentPatch() => Files.Read(patchCachePath);

    /// <summary>The patch is of no use: the next start must not choose it again.</summary>
    public void ForgetPatch()
    {
        Prefs.Delete(LAST_BUILD_IN_HASH);
        Prefs.Delete(LAST_PATCHED_BUILD_IN_HASH);
        Prefs.Flush();
    }

    public void Clear() => BuildInContentCache = null;

    internal static string HashOf(byte[] content) => Convert.ToHexStringLower(MD5.HashData(content));
}
