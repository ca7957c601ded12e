/*
 * Previews a frame by drawing it over something the player already has. Face and Card differ only
 * in their measures; what goes inside is chosen by the item's type, so whoever picks a template
 * must match it to that type.
 */
using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Vanity;

/// <summary>A frame as a reward: around the player's own face, or around his card. By itself it would look like an empty slot.</summary>
public sealed class FramePreviewElement : BasePreviewElement<IPackElementModel>
{
    /// <summary>What it is put around.</summary>
    public required LoadableImage inside;
    public required IconElementCanvas frame;

    public static readonly Template<FramePreviewElement> Face = new(
        "looks/frame-reward",
        ui =>
        {
            ui.Place(Fill);
            return new()
            {
                inside = ui.Image(Centre(124, 124).Up(14)),
                frame = ui.IconElement(Centre(146, 146).Up(14)),
            };
        }
    );

    public static readonly Template<FramePreviewElement> Card = new(
        "looks/border-reward",
        ui =>
        {
            ui.Place(Fill);
            return new() { inside = ui.Image(Centre(164, 66).Up(14)), frame = ui.IconElement(Centre(172, 74).Up(14)) };
        }
    );

    protected override void OnModelChanged(IPackElementModel? oldModel, IPackElementModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // For another kind of reward, or without a running game, both pictures are left as they
        // were.
        if (
            newModel.PackElement is not VanityItemPackElementContentModel { Item: var item }
            || Game.Instance is not { } game
        )
            return;
        // An avatar frame goes around the player's avatar, any other type around his card
        // background.
        inside.Setup(
            item.Type == VanityItemType.AvatarFrame
                ? game.PlayerManager.Player.Profile.Avatar
                : game.VanityItemManager.PlayerCard.CardBackground.Graphic?.ToDefaultEntry()
        );
        // The graphic is preferred and the icon stands in for it; with neither, the frame gets
        // null.
        var graphic = (item.Graphic ?? item.Icon)?.ToDefaultEntry();
        frame.Setup(new(graphic, graphic, item.IsAnimated));
    }
}
