using Tarnhook.Features.Boats;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>How a fishery looks in a list.</summary>
public static class FisheryThumbnails
{
    const float Gap = 18;
    const float Air = 12;

    static readonly PanelLook Plain = Skin.Tile with { Radius = 24, Edge = 3, EdgeColour = Skin.Ink };
    static readonly PanelLook ToMakeBetter = new(Skin.Green.Light, Skin.Green.Body)
    {
        Radius = 999,
        Edge = 3,
        EdgeColour = Skin.Ink,
        Nets = false,
        Shadow = 0,
    };
    static readonly PanelLook Chosen = Plain with { Edge = 6, EdgeColour = Skin.Sun };

    /// <summary>Its view, with the name and the stars along the lower edge.</summary>
    public static readonly Template<FisheryThumbnailView> Tile = new("fisheries/tile", Build);

    /// <summary>A picture that is pinned on the chart.</summary>
    public static readonly Template<FisheryThumbnailView> OnMap = new("fisheries/map", ui => Pin(ui, 282, 184, false));

    /// <summary>The same of the water where the player is.</summary>
    public static readonly Template<FisheryThumbnailView> Here = new("fisheries/here", ui => Pin(ui, 414, 264, true));

    static FisheryThumbnailView Build(Node ui)
    {
        const float Line = 30;
        ui.Place(Centre(318, 116));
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

        var name = tile.Phrase(Bottom(42).Inset(18, 0, 18, Line), Skin.Text.Value.Sized(30).ToLeft.Edged());
        var note = Skin.Text.Value.Sized(24).ToLeft.Edged();
        var time = tile.Text(Spot(0, 1, 200, 34).Inset(18, 10, 0, 0), note);
        var stars = tile.Text(Bottom(Line).Inset(18 + Line, 0, 18, 5), note.In(Colour.Hex("#BFF0E8")));
        stars.Icon(Left(26).Along(-Line), "star");
        // Right of the stars: what else there is to win here.
        var strength = tile.Icon(Spot(1, 0, 28, 28).Inset(0, 0, 14, 7), "energy");
        return new()
        {
            button = tile,
            fisheryIcon = icon,
            fisheryName = name,
            starMeterStarsText = stars,
            levelLockText = tile.Text(Bottom(Line).Inset(18, 0, 18, 5), note.In(Colour.Hex("#FFB48A"))),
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

    static FisheryThumbnailView Pin(Node ui, float width, float height, bool isHere)
    {
        const float Edge = 11;
        const float Below = 106;
        ui.Place(Centre(width, height + 2 * Below));
        var tile = ui.Tile(
            Centre(width, height),
            isHere ? Skin.Sheet with { Edge = 6, EdgeColour = Skin.Sun } : Skin.Sheet
        );
        var icon = tile.Image(Fill.Inset(Edge, Edge, Edge, Edge));
        var picture = icon.Get<Picture>()!;
        picture.Mode = PictureMode.Cover;
        tile.Held(By.Pin, isHere ? 1.6f : -1.4f);
        var locked = tile.Icon(Centre(84, 84), "lock").Node;
        var paper = (TextStyle style) => style.In(Skin.OnPaper).Edged(Colour.Hex("#F6F0D8"));
        var name = ui.Phrase(Spot(.5f, 0, 400, 58).Up(Below - 66), paper(Skin.Text.Heading.Sized(isHere ? 50 : 42)));
        var line = Spot(.5f, 0, 380, 42).Up(Below - 106);
        var stars = ui.Text(line.Along(20), paper(Skin.Text.Value.Sized(32)));
        stars.Icon(Spot(.5f, .5f, 38, 38).Along(-88), "star");
        var need = ui.Text(line, paper(Skin.Text.Value.Sized(30)));
        // For waters that come and go: below the stars, where there are any.
        var time = ui.Text(line.Up(-40), paper(Skin.Text.Value.Sized(30)).In(Colour.Hex("#B3231A")));
        var hint = ui.RoundButton(Spot(.5f, 0, 44, 44).Along(104).Up(Below - 148), "info");
        var better = tile.Panel(Spot(1, 1, 58, 58).Inset(0, -20, -22, 0), ToMakeBetter);
        better.Icon(Fill.Inset(9, 9, 9, 9), "up");
        var strength = tile.RoundButton(Spot(0, 0, 58, 58).Inset(-22, 0, 0, -6), "energy");
        strength.Explains("fishery_collection_power");
        BoatHere? boat = null;
        if (isHere)
            boat = ui.BoatHere(Spot(1, .5f, 210, 140).Along(84).Up(-height / 2 + 34), 210);
        return new()
        {
            button = tile,
            fisheryIcon = icon,
            fisheryName = name,
            starMeterStarsText = stars,
            levelLockText = need,
            notification = better.Text(Bottom(40).Wide(80).Up(-26), Skin.Text.Value.Sized(32).Edged()),
            timer = time.Node.Add(new TimerTextCanvas()),
            hintButton = hint,
            boat = boat,
            lockStateSwitch = ui.Switch("Basic", "InActive", "LevelLock", "FishAndLevelLock", "TimeLock", "TimeUnlock")
                .Show(locked, "InActive", "LevelLock", "FishAndLevelLock", "TimeLock")
                .Show(time, "TimeLock", "TimeUnlock")
                // Where nobody has been there is only a drawing.
                .Change(
                    picture,
                    p => p.Effect,
                    (p, effect) => p.Effect = effect,
                    null,
                    PaintEffect.Grey,
                    ("Basic", null),
                    ("TimeUnlock", null)
                ),
            hasPowerScoreBonusStateSwitch = ui.Switch("on", "off").Show(strength, "on"),
            selectedStateSwitch = ui.Switch("Visible", "Hidden"),
        };
    }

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
