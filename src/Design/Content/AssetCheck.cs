using Tarnhook.Protocol;

namespace Tarnhook.Design.Content;

/// <summary>Checks that every picture and sound that the content names is there.</summary>
static class AssetCheck
{
    static readonly string[] roots = ["art", "sounds"];

    public static void Check(GameModelProto content, string root, Report report)
    {
        var files = new HashSet<string>();
        foreach (var folder in roots.Select(r => Path.Combine(root, r)).Where(Directory.Exists))
        foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
            files.Add(Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/'));

        foreach (var field in ContentWalk.Fields(content))
            if (
                field.Value is AssetBundleEntryProto { bundleName.Length: > 0 } asset
                && !files.Contains($"{asset.bundleName}/{asset.assetName.Replace("{l}", "1").Split('@')[0]}")
            )
                report.Error(
                    $"{field.Place}.{field.Name}",
                    $"no picture or sound {asset.bundleName}/{asset.assetName}"
                );
    }
}
