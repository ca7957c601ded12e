using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Rods: <c>list.Put(RodCards.Normal, Centre(260, 320))</c>.</summary>
public static class RodCards
{
    /// <summary>A place for a rod.</summary>
    static readonly PanelLook Hollow = Skin.Well with
    {
        Top = Colour.Hex("#0A2C3A"),
        Bottom = Colour.Hex("#12404F"),
        Radius = 28,
    };

    /// <summary>For a <see cref="Gear.NewRodThumbnailModel"/>.</summary>
    public static readonly Template<RodThumbnailElement> Thumbnail = new(
        "shared/rod-thumbnail",
        ui =>
        {
            ui.Place(Centre(200, 200));
            var tile = ui.Tile(Fill, Skin.Tile);
            var colour = tile.Box(Fill.Inset(6, 6, 6, 6), Colour.White);
            colour.Radius = 22;
            colour.Ramp = new((0, Colour.White with { A = .25f }), (1, Colour.White with { A = .75f }));
            colour.RampAngle = 90;
            colour.CatchesPointer = false;
            var hollow = tile.Panel(Fill, Hollow);
            hollow.Icon(Centre(76, 76), "plus").Tint = Colour.White with { A = .5f };
            var icon = tile.Image(Fill.Inset(12, 12, 12, 12));
            var chosen = tile.ChosenRim();
            var stars = tile.Panel(Spot(0, 0, 84, 42).Inset(-4, 0, 0, -4), Skin.Small).Node;
            stars.Icon(Left(34).High(34).Along(5), "star");
            var fresh = tile.Badge(Spot(1, 1, 34, 34).Inset(0, -6, -6, 0));
            var charged = tile.Panel(Spot(0, 1, 48, 48).Inset(-4, -4, 0, 0), Skin.Label);
            charged.Icon(Fill.Inset(7, 7, 7, 7), "energy");
            var used = tile.Panel(Spot(1, 0, 42, 42).Inset(0, 0, -4, -4), Skin.Small);
            used.Icon(Fill.Inset(6, 6, 6, 6), "cast");
            return new()
            {
                icon = icon,
                starAmount = stars.Text(Fill.Inset(42, 0, 10, 0), Skin.Text.Small.Sized(30)),
                colorableBackground = colour,
                thumbnailButton = tile,
                supercharged = charged.Node,
                isNewStateSwitch = ui.Switch("on", "off").Show(fresh.Node.Parent!, "on"),
                selectedStateSwitch = ui.Switch("on", "off").Show(chosen, "on"),
                emptyStateSwitch = ui.Switch("on", "off")
                    .Show(icon, "off")
                    .Show(stars, "off")
                    .Show(colour, "off")
                    .Show(hollow, "on"),
                statusStateSwitch = ui.Switch("None", "Favourite", "Assigned", "AssignedFavourite")
                    .Show(used, "Assigned", "AssignedFavourite"),
            };
        }
    );

    /// <summary>For rows of lists: so small that nobody could read its stars.</summary>
    /// <param name="isBare">Without a tile: on paper it is the quieter one.</param>
    public static RodThumbnailElement SmallRod(this INode row, At at, bool isBare = false)
    {
        var rod = row.Put(Thumbnail, at);
        rod.Node.Scale = new(isBare ? .32f : .4f);
        rod.starAmount.Node.Parent!.Scale = default;
        if (isBare)
        {
            rod.colorableBackground.Node.Scale = default;
            rod.thumbnailButton!.Get<Visual>()!.Tint = Colour.White with { A = 0 };
            rod.icon.Get<Visual>()!.Tint = Colour.White with { A = .6f };
        }
        return rod;
    }

    /// <summary>For a <see cref="Player.RodModel"/>.</summary>
    public static readonly Template<RodCardElement> Normal = new(
        "shared/rod-card",
        ui =>
        {
            ui.Place(Centre(260, 310));
            ui.Add(new PanelFace(Skin.Panel));
            return new()
            {
                newThumbnail = ui.Put(Thumbnail, Spot(.5f, 1, 200, 200).Inset(0, 18, 0, 0)),
                rodName = ui.Text(Bottom(44).Inset(14, 0, 14, 0).Up(44), Skin.Text.Value.Sized(32)),
                fisheryName = ui.Text(Bottom(34).Inset(14, 0, 14, 0).Up(12), Skin.Text.Label.Sized(26)),
                isRodNameEnabled = true,
            };
        }
    );
}
