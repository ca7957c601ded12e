using Tarnhook.Features.Tutorials;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>How the album looks: under water, fisheries on the left, the fish in the middle and its lures below.</summary>
static class LuresAlbumLayout
{
    const float CardsHeight = 440;

    [Window(typeof(LuresAlbumWindowState))]
    public static readonly Template<LuresAlbumMainView> Window = new("album/lures", Build)
    {
        Open = Examples.Window<LuresAlbumWindowState, LuresAlbumWindowModel>(game =>
            new(game.Lure(), startFromTop: false)
        ),
    };

    static LuresAlbumMainView Build(Node ui)
    {
        var frame = ui.FullWindow("album.title");
        var background = ui.Add(new LuresAlbumBackgroundView { Water = frame.Ground });
        var stage = frame.Stage;
        var fish = stage.Group(Fill.Inset(240, 216, 560, CardsHeight + 70));
        var model = fish.Model(Fill);

        // In a row above, as with all gear: so the cards have the whole width.
        var fisheries = GearWaters.Row(stage, Spot(0, 1, 1212, GearWaters.Height).Inset(26, 116, 0, 0));
        var lures = Lures(stage);
        var note = stage.Group(Spot(1, 1, 470, 420).Inset(0, 130, 38, 0));
        var info = Known(note.Panel(Fill, Skin.Sheet));
        var help = stage.RoundButton(Spot(1, 1, 72, 72).Inset(0, 30, 890, 0), "info");
        var buttons = Buttons(stage.Child(Bottom(92).Up(24), "Buttons"), help);
        // Of these, the one that is there stands for a lure which can't be made better yet.
        foreach (INode instead in (INode[])[buttons.hintText, buttons.findButton])
            instead
                .Guide("card", "tutorial.choose", Spot(.5f, 1, 470, 130).Up(521))
                .Follow(
                    () =>
                        lures.LeadTo(lures.CardWhere(lure => lure.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE)),
                    note
                );
        stage
            // Narrow, so that the fish and the other cards are seen beside it.
            .Guide("new_fish", "tutorial.newFish", Spot(.5f, 0, 330, 160).Up(507))
            .Follow(
                () =>
                    HasChosen()
                        ? null
                        : lures.LeadTo(lures.CardWhere(CallsNewFish) ?? lures.CardWhere(lure => lure.IsFishery)),
                note
            );
        var toLine = Spot(1, .5f, 470, 130).Along(500);
        buttons
            .equipButton.Guide("new_fish", "tutorial.newFish", toLine, ArrowSide.Left)
            .Follow(() => HasChosen() ? WayToLine() : null);
        buttons
            .equipButton.Guide("fish", "tutorial.fish", toLine, ArrowSide.Left)
            .Follow(() => lures.Chosen is { Level: > 0 } ? WayToLine() : null);
        // It hangs there already: while the coins last, the next one is made better.
        stage
            .Guide("fish", "tutorial.choose", Spot(.5f, 0, 330, 160).Up(507))
            .Follow(
                () =>
                    lures.Chosen is { IsEquipped: true } lure && !Game.Instance.LureManager.CanUpgrade(lure)
                        ? lures.LeadTo(lures.CardWhere(Game.Instance.LureManager.CanUpgrade))
                        : null,
                note
            );
        var variants = stage.Tile(Spot(1, 1, 104, 132).Inset(0, 232, 518, 0), Skin.Tile with { Radius = 26 });
        return new()
        {
            closeButton = frame.Close,
            fisheryListView = fisheries,
            luresListView = lures,
            fishInfoView = info,
            controlPanelView = buttons,
            collectionButton = stage.Button(Spot(0, 1, 158, 76).Inset(1244, 128, 0, 0), Skin.Blue, "album.collection"),
            variantsButton = variants,
            colours = GoldenPlaces.Build(variants, Top(56).Wide(84).Up(-8), Bottom(56).Wide(84).Up(10)),
            happyHours = variants.Icon(Spot(1, 1, 36, 36).Inset(0, -6, -6, 0), "timer").Node,
            debugPanelView = LuresAlbumDebugPanelView.Build(
                stage.Child(Spot(0, 0, 320, 288).Inset(24, 0, 0, 178), "Debug")
            ),
            backgroundView = background,
            fishView = fish.Node.Add(new LuresAlbumFishView { Fish = model, Group = fish }),
        };

        bool HasChosen() => lures.Chosen is { } lure && BringsMostNewFish(lure, lures.Model.Lures);

        // Nobody is told to do what he has done.
        Node? WayToLine() => lures.Chosen is { IsEquipped: false } ? buttons.equipButton.Node : null;
    }

    /// <summary>Where no lure calls a fish that is new to the player, it may still bite on the one of the water.</summary>
    public static bool BringsMostNewFish(LureModel lure, IEnumerable<LureModel> all) =>
        CallsNewFish(lure) || lure.IsFishery && !all.Any(CallsNewFish);

    static bool CallsNewFish(LureModel lure) =>
        lure is { IsAvailable: true, Fish: { } fish }
        && Game.Instance.PlayerManager.Player.Profile.GetFishRecord(fish.Id) is null;

    static LuresListView Lures(Node stage)
    {
        var scroll = stage.Scroll(Bottom(CardsHeight).Up(128), horizontal: true);
        scroll.Content.Add(new LuresListLayoutGenerator { Window = scroll.Viewport });
        // All cards of a fishery are there: they are few, and none comes late.
        var cards = scroll.Content.Add(new RecycleViewContainer { CreateAllElements = true });
        scroll.Content.Add(new LuresListElementExtension { Scroll = scroll, Container = cards });
        return scroll.Node.Add(
            new LuresListView
            {
                luresContainer = cards,
                scrollRect = scroll,
                anchor = scroll.Content.Add(new ViewContainerAnchor { ConstrainAnchoring = true, Container = cards }),
                cardTemplate = LureCards.Card,
            }
        );
    }

    static LuresAlbumFishInfoView Known(PanelFace panel)
    {
        panel.Held(By.Pin, 1);
        var ink = Skin.OnPaper;
        var name = panel.Phrase(Top(56).Inset(32, 22, 106, 0), Skin.Text.Title.Sized(48).ToLeft.In(ink));
        var rarity = panel.Text(Top(34).Inset(32, 80, 92, 0), Skin.Text.Value.Sized(30).In(Colour.White).ToLeft);
        var stars = panel.Stars(Spot(0, 1, 400, 26).Inset(30, 128, 0, 0), 25, 0, 15);
        var explain = panel.RoundButton(Spot(1, 1, 40, 40).Inset(0, 86, 32, 0), "info");
        var tags = panel.Put(FishTagsControlElement.Row, Spot(0, 1, 560, 44).Turn(0, 1).Inset(30, 160, 0, 0));
        tags.Node.Scale = new(.86f, .86f, 1);
        var about = panel.Phrase(
            Fill.Inset(32, 204, 32, 112),
            Skin.Text.Body.Sized(25).In(ink) with
            {
                Align = new(0, .5f),
            }
        );
        var values = panel.Child(Bottom(88).Inset(32, 0, 32, 12), "Values");
        values.Box(Top(2).Up(12), ink with { A = .16f });
        var columns = values.Child(Fill, "Columns");
        columns.Add(
            new HorizontalGroup
            {
                Spacing = 24,
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        var record = Column(columns, "album.record");
        var points = Column(columns, "album.points");
        var expected = Column(columns, "album.expected");
        // The last one ends with the paper, and the gaps are alike however long the words are.
        foreach (var column in new[] { record, points })
            column.Node.Parent!.Add(new LayoutItem { Flexible = new(1, 0) });
        var water = panel.Child(Fill.Inset(32, 122, 32, 18), "Water");
        var grid = water.Child(Fill.Inset(0, 76, 0, 0), "Fish");
        grid.Add(
            new GridGroup
            {
                CellSize = new(72, 80),
                Spacing = new(6, 6),
                Columns = 5,
            }
        );
        return panel.Node.Add(
            new LuresAlbumFishInfoView
            {
                rankingButton = panel.RoundButton(Spot(1, 1, 64, 64).Inset(0, 20, 20, 0), "trophy"),
                fishName = name,
                fishTagsControlElement = tags,
                rarity = rarity,
                lureStarsView = stars,
                tooltipInfoButton = explain,
                recordWeightText = record,
                recordPointsText = points,
                expectedWeightText = expected,
                fisheryPreviewText = water.Text(Top(70), Skin.Text.Body.Sized(28).In(ink) with { Align = new(0, 1) }),
                fisheryFish = grid.Add(new FishGrid()),
                fishDescription = about,
                contentStateSwitch = panel
                    .Node.Switch("fish", "fishery", "covered")
                    .Show(values, "fish")
                    .Show(stars, "fish")
                    .Show(tags, "fish")
                    .Show(explain, "fish")
                    .Show(about, "fish", "covered")
                    .Show(water, "fishery"),
            }
        );
    }

    static Label Column(Node columns, string key)
    {
        var column = columns.Child(Fill, "Column");
        column.Add(new VerticalGroup { Padding = new(0, 6, 0, 0), ControlWidth = true });
        column.Phrase(Top(34), Skin.Text.Label.Sized(25).ToLeft.In(Skin.OnPaper with { A = .75f }), key);
        return column.Text(Top(46), Skin.Text.Value.Sized(34).ToLeft.In(Skin.OnPaper));
    }

    static LuresAlbumControlPanelView Buttons(Node ui, TkButton help)
    {
        var rod = ui.Put(RodCards.Thumbnail, Spot(0, 0, 200, 200).Inset(0, 0, 0, -30));
        rod.Node.Scale = new(.7f);
        var gauges = ui.Child(Spot(0, 0, 300, 176).Inset(190, 0, 0, -16), "Gauges");
        gauges.Add(
            new VerticalGroup
            {
                Spacing = 3,
                Align = new(0, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        var heavier = gauges.Phrase(Fill, Skin.Text.Small.Sized(24).ToLeft.Edged(), "gear.why.weight");
        heavier.Node.Add(new LayoutItem { Min = new(290, 30), Preferred = new(290, 30) });
        var row = ui.Child(Fill, "Row");
        row.Add(
            new HorizontalGroup
            {
                Spacing = 36,
                Align = new(.5f, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        var upgrade = row.Button(Fill, Skin.Green);
        Wide(upgrade, 470);
        // Beside it: above stand the cards of which it speaks.
        upgrade.Guide("card", "tutorial.upgrade", Spot(0, .5f, 470, 130).Along(-500), ArrowSide.Right);
        var price = upgrade.Put(Prices.OnButton, Fill.Inset(20, 0, 20, 4)).For("album.upgrade");
        var gain = Skin.Text.Small.Sized(26).Edged().In(Colour.Hex("#D8F4A0"));
        var gains = upgrade.Child(Top(34).Up(34), "Gains");
        gains.Add(
            new HorizontalGroup
            {
                Spacing = 42,
                Align = new(.5f, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        var weights = gains.Text(Fill, gain);
        var experience = gains.Text(Fill, gain);
        var power = gains.Text(Fill, gain);
        power.Icon(Left(30).High(30).Along(-32), "energy");
        var hints = upgrade.Node.Child(Fill, "Hints");
        hints.HintArrow("album.upgrade", Spot(0, 1, 60, 60).Up(58));
        var hint = row.Text(Fill, Skin.Text.Value.Sized(32).Edged() with { Wrap = true });
        Wide(hint, 620);
        var find = row.Button(Fill, Skin.Blue, "album.find", "search");
        Wide(find, 400);
        var uncover = row.Button(Fill, Skin.Gold, "album.uncover", "eye");
        Wide(uncover, 400);
        var brings = row.Button(Fill, Skin.Blue, "album.brings", "gift");
        Wide(brings, 400);
        var equip = row.Button(Fill, Skin.Red, "equipAndGoFishing", "cast").AsMain();
        Wide(equip, 400);
        var sell = ui.Button(Spot(1, 0, 320, 84).Inset(0, 0, 38, 4), Skin.Gold);
        return ui.Add(
            new LuresAlbumControlPanelView
            {
                upgradeLureButton = upgrade,
                upgradeHints = hints,
                upgradeLurePriceView = price,
                weightsText = weights,
                upgradeLureInfoText = experience,
                powerScoreText = power,
                hintText = hint,
                findButton = find,
                mysteriousFishUncoverButton = uncover,
                mysteriousFishRewardsButton = brings,
                findHintText = find.Text(Top(34).Inset(-60, 0, -60, 0).Up(34), Skin.Text.Small.Edged()),
                equipButton = equip,
                rodThumbnail = rod,
                tutorialButton = help,
                sellLureButton = sell,
                sellLurePriceView = sell.Put(Prices.OnButton, Fill.Inset(16, 0, 16, 4)).For("gear.sell"),
                gaugesTitle = heavier.Node,
                rodGauge = Gauge(gauges, "rod", "album.rod"),
                licenceGauge = Gauge(gauges, "medal", "album.licence"),
                skillTreeGauge = Gauge(gauges, "up", "album.skills"),
            }
        );
    }

    static GearGauge Gauge(Node group, string icon, string key)
    {
        var tile = group.Tile(Fill, Skin.Small);
        tile.Node.Add(new LayoutItem { Min = new(290, 45), Preferred = new(290, 45) });
        tile.Icon(Left(38).High(38).Along(8), icon);
        tile.Phrase(Left(120).High(40).Along(52), Skin.Text.Small.Sized(23).ToLeft, key);
        var bar = tile.Bar(Right(104).High(26).Along(-14), Skin.Green);
        var full = tile.Icon(Right(34).High(34).Along(-4), "check");
        return tile.Node.Add(
            new GearGauge
            {
                button = tile,
                bar = bar,
                gainText = bar.Text(Fill, Skin.Text.Small.Sized(22).Edged()),
                EnableOnOverflow = full.Node,
            }
        );
    }

    static void Wide(Component part, float width) =>
        part.Node.Add(new LayoutItem { Min = new(width, 84), Preferred = new(width, 84) });
}
