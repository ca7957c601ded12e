using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vanity;
using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>What a player can say in a match, where it has no picture but words.</summary>
public sealed class TextEmotePreviewElement : BasePreviewElement<IPackElementModel>
{
    public required Label emoteText;

    public static readonly Template<TextEmotePreviewElement> Slot = new(
        "shared/text-emote",
        ui =>
        {
            ui.Place(Fill);
            var style = Skin.Text.Value.Sized(30).Edged() with { Wrap = true };
            return new() { emoteText = ui.Text(Fill.Inset(12, 12, 12, 50), style) };
        }
    );

    /// <summary>None for everything that has a picture.</summary>
    public static VanityItemContentModel? EmoteOf(IPackElementModel reward) =>
        reward.PackElement
            is VanityItemPackElementContentModel { Item: { Type: VanityItemType.Emote, Graphic: null } item }
            ? item
            : null;

    protected override void OnModelChanged(IPackElementModel? oldModel, IPackElementModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        emoteText.Text = EmoteOf(newModel)?.TranslationId is { } words ? Phrasel.GetPhrasel(words) : "";
    }
}
