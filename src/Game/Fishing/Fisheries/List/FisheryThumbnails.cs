using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>How a fishery looks in a list.</summary>
public static class FisheryThumbnails
{
    const float Height = 116;
    const float Gap = 18;
    const float Air = 12;

    static readonly PanelLook Plain = Skin.Tile with { Radius = 24, Edge = 3, EdgeColour = Skin.Ink };
    static readonly PanelLook Chosen = Plain with { Edge = 6, EdgeColour = Skin.Sun };

    /// <summary>Its view, with the name and the stars along the lower edge.</summary>
    public static readonly Template<FisheryThumbnailView> Tile = Sized("fisheries/tile", 318, Height, 1);

    /// <summary>Four in a row of a window.</summary>
    public static readonly Template<FisheryThumbnailView> Large = Sized("fisheries/large", 436, 236, 1.3f);

    /// <summary>The room of two.</summary>
    public static readonly Template<FisheryThumbnailView> Featured = Sized("fisheries/featured", 886, 236, 1.5f);

    static Template<FisheryThumbnailView> Sized(string name, float width, float height, float text) =>
        new(name, ui => Build(ui, width, height, text));

    static FisheryThumbnailView Build(Node ui, float width, float height, float size)
    {
        ui.Place(Centre(width, height));
        var tile = ui.Tile(Fill, Plain);
        var face = tile.Get<TileFace>()!;
        var view = tile.Clip(Fill);
        view.Radius = 23;
        var icon = view.Image(Fill);
        icon.Get<Picture>()!.Mode = PictureMode.Cover;
        view.Child()
            .Add(
                new Box
                {
                    Ramp = new Ramp((0, Colour.Hex("#04202AD9")), (.75f, Colour.Hex("#04202A00"))),
                    RampAngle = 90,
                    CatchesPointer = false,
                }
            );
        var locked = view.Child("Locked");
        locked.Box(Fill, Skin.Locked).CatchesPointer = false;
        locked.Icon(Spot(1, 1, 50, 50).Inset(0, 12, 14, 0), "lock");

        var line = 30 * size;
        var name = tile.Phrase(
            Bottom(42 * size).Inset(18, 0, 18, line),
            Skin.Text.Value.Sized(30 * size).ToLeft.Edged()
        );
        var note = Skin.Text.Value.Sized(24 * size).ToLeft.Edged();
        var time = tile.Text(Spot(0, 1, 200 * size, 34 * size).Inset(18, 10, 0, 0), note);
        var stars = tile.Text(Bottom(line).Inset(18 + line, 0, 18, 5), note.In(Colour.Hex("#BFF0E8")));
        stars.Icon(Left(26 * size).Along(-line), "star");
        // Right of the stars: what else there is to win here.
        var strength = tile.Icon(Spot(1, 0, 28 * size, 28 * size).Inset(0, 0, 14, 7), "energy");
        return new()
        {
            button = tile,
            fisheryIcon = icon,
            fisheryName = name,
            starMeterStarsText = stars,
            levelLockText = tile.Text(Bottom(line).Inset(18, 0, 18, 5), note.In(Colour.Hex("#FFB48A"))),
            notification = tile.Badge(Spot(1, 1, 40, 34).Inset(0, -6, -4, 0)),
            timer = time.Node.Add(new TimerTextCanvas()),
            lockStateSwitch = ui.Switch("Basic", "InActive", "LevelLock", "FishAndLevelLock", "TimeLock", "TimeUnlock")
                .Show(locked, "InActive", "LevelLock", "FishAndLevelLock", "TimeLock")
                .Show(time, "TimeLock", "TimeUnlock"),
            hasPowerScoreBonusStateSwitch = ui.Switch("on", "off").Show(strength, "on"),
            selectedStateSwitch = ui.Switch("Visible", "Hidden")
                .Change(face, f => f.Look, (f, look) => f.Look = look, null, Plain, ("Visible", Chosen)),
        };
    }

    /// <summary>The room that so many take.</summary>
    public static float HeightOf(int fisheries) => fisheries * (Height + Gap) - Gap + 2 * Air;

    /// <summary>A column of them, for a <see cref="FisheryListController"/>; 350 wide.</summary>
    public static FisheryListView List(INode ui, At at)
    {
        var list = ui.List(at, Flow.Down(Gap, new(16, Air, 16, Air)));
        return list.Above<ScrollArea>()!
            .Node.Add(
                new FisheryListView
                {
                    fisheryContainer = list.Paged(),
                    anchor = list.Node.Get<ViewContainerAnchor>()!,
                    FisheryTemplate = Tile,
                    GroupHeaderTemplate = FisheryGroupHeaders.Header,
                }
            );
    }
}
