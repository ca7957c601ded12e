namespace Tarnhook.Localization;

/// <summary>Asks the loaded texts for a key, whatever its case.</summary>
public sealed class PhraselModel : IPhraselModel
{
    public string GetPhrasel(string? id) =>
        id is not null && LocalizationsService.TryGetTranslation(id.ToLowerInvariant(), out var text) ? text!
        : id is not null && Content.ContentPacks.TextOf(id.ToLowerInvariant()) is { } later ? later
        : "#" + id;
}
