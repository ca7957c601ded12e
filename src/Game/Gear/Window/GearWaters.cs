using System.Numerics;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>The waters in a row above what the player has for them.</summary>
static class GearWaters
{
    public const float Height = 104;
    const float Narrow = 136,
        Wide = 300;

    static readonly PanelLook Plain = Skin.Tile with { Radius = 18, Edge = 3, EdgeColour = Skin.Ink, Shadow = 5 };
    static readonly PanelLook Chosen = Plain with { Edge = 5, EdgeColour = Skin.Sun };

    public static FisheryListView Row(INode ui, At at)
    {
        var list = ui.List(at, Flow.Right(8, new(8, 10, 8, 10)));
        // Badges stand out of their tiles.
        list.Above<ClipArea>()!.Padding = new(0, -14, 0, -8);
        return list.Above<ScrollArea>()!
            .Node.Add(
                new FisheryListView
                {
                    fisheryContainer = list.Paged(),
                    anchor = list.Node.Get<ViewContainerAnchor>()!,
                    FisheryTemplate = Tile,
                    SizeOf = SizeOf,
                }
            );
    }

    /// <summary>The chosen one has room for its name.</summary>
    static Vector2 SizeOf(bool isChosen) => new(isChosen ? Wide : Narrow, Height - 20);

    static readonly Template<FisheryThumbnailView> Tile = new(
        "gear/water",
        ui =>
        {
            ui.Place(Centre(Narrow, Height - 20));
            var tile = ui.Tile(Fill, Plain);
            var face = tile.Get<TileFace>()!;
            var view = tile.Clip(Fill);
            view.Radius = 17;
            var icon = view.Image(Fill);
            icon.Get<Picture>()!.Mode = PictureMode.Cover;
            var details = tile.Child(Fill, "Details");
            var shade = view.Child().Add(new Box { CatchesPointer = false });
            (shade.Ramp, shade.RampAngle) = (new((0, Colour.Hex("#04202AE6")), (.8f, Colour.Hex("#04202A00"))), 90);
            var locked = view.Child("Locked");
            locked.Box(Fill, Skin.Locked).CatchesPointer = false;
            locked.Icon(Spot(1, 1, 30, 30).Inset(0, 4, 4, 0), "lock");
            var note = Skin.Text.Value.Sized(22).ToLeft.Edged();
            var stars = details.Text(Bottom(30).Inset(44, 0, 8, 5), note.Sized(27).In(Colour.Hex("#BFF0E8")));
            stars.Icon(Left(27).Along(-31), "star");
            // As wide as the tile: some languages need it.
            var time = tile.Text(Spot(0, 1, 122, 28).Inset(8, 50, 0, 0), note);
            var corner = time.Node.AnchoredPosition;
            var strength = details.Icon(Spot(1, 0, 28, 28).Inset(0, 0, 9, 7), "energy");
            return new()
            {
                button = tile,
                fisheryIcon = icon,
                fisheryName = details.Phrase(Bottom(42).Inset(13, 0, 10, 34), Skin.Text.Value.ToLeft.Edged()),
                starMeterStarsText = stars,
                levelLockText = tile.Text(Bottom(26).Inset(10, 0, 8, 4), note.In(Colour.Hex("#FFB48A"))),
                notification = tile.Badge(Spot(1, 1, 36, 34).Inset(0, -12, -4, 0)),
                timer = time.Node.Add(new TimerTextCanvas()),
                lockStateSwitch = ui.Switch(
                        "Basic",
                        "InActive",
                        "LevelLock",
                        "FishAndLevelLock",
                        "TimeLock",
                        "TimeUnlock"
                    )
                    .Show(locked, "InActive", "LevelLock", "FishAndLevelLock", "TimeLock")
                    .Show(time, "TimeLock", "TimeUnlock"),
                hasPowerScoreBonusStateSwitch = ui.Switch("on", "off").Show(strength, "on"),
                selectedStateSwitch = ui.Switch("Visible", "Hidden")
                    .Show(details, "Visible")
                    // There the stars stand at the left.
                    .Place(time, corner, ("Visible", corner + new Vector2(time.Node.IsMirrored ? -162 : 162, -1)))
                    .Change(face, f => f.Look, (f, look) => f.Look = look, null, Plain, ("Visible", Chosen)),
                SizeOf = SizeOf,
            };
        }
    );
}
