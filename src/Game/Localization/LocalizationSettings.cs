using System.Text;

namespace Tarnhook.Localization;

/// <summary>
/// Where newer texts come from. The game ships without this file, and its texts then are the newest; a build that has a
/// translation service puts one into its resources.
/// </summary>
public sealed record LocalizationSettings(
    string GameId,
    string EndpointPrefix,
    string FilteredTranslationsEndpointPrefix = "",
    string StatisticsEndpointPrefix = ""
)
{
    public const string AssetPath = "HVN/Localization/LocalizationSettings";

    /// <summary>None without a complete file: the address must be a web address, and every path names the game.</summary>
    public static LocalizationSettings? Instance =>
        AssetFiles.Exists(AssetPath) && AssetFiles.Load<string>(AssetPath) is { } text ? Read(text) : null;

    internal static LocalizationSettings? Read(string text)
    {
        if (
            !new JsonResourceSerializer().TryDeserialize<LocalizationSettings>(
                Encoding.UTF8.GetBytes(text),
                out var read
            )
        )
            return null;
        if (string.IsNullOrWhiteSpace(read.GameId))
            Log.Error($"Game ID is required. Please add it in {AssetPath}", LocalizationsService.Tag);
        else if (
            !Uri.TryCreate(read.EndpointPrefix, UriKind.Absolute, out var at) || at.Scheme is not ("http" or "https")
        )
            Log.Error($"No web address in {AssetPath}: '{read.EndpointPrefix}'", LocalizationsService.Tag);
        else
            return read;
        return null;
    }
}
