using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Vanity;

/// <summary>Words that take the colour of the style.</summary>
/// <inheritdoc/>
public sealed class SkinTextContent(string id) : BaseSkinContent(id)
{
    public required Label Text { get; init; }

    protected override void UpdateContent(SkinEntry? entry)
    {
        if (entry is not null)
            Text.Style = Text.Style with { Colour = entry.Color };
    }
}
