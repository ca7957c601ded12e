using Tarnhook.Features.Tutorials;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>How the gear window looks: waters on the left, their rods in the middle, the selected one on the right.</summary>
static class GearLayout
{
    /// <summary>What hangs at the right of the wall.</summary>
    const float TagWidth = 620;

    const float LureHeight = 74;

    /// <summary>Of what is done now and then, or brings less: it stands back behind what comes next.</summary>
    public static readonly Tone Lesser = new("#3E7C90", "#1E5468", "#08303F");

    /// <summary>Above vouchers, which are as wide as their window.</summary>
    public static readonly Template<GroupTitleElement> VouchersTitle = Title("gear/vouchers-title", 960, 54);

    /// <summary>As high as a lure, so that the list rests on whole rows.</summary>
    static readonly Template<GroupTitleElement> LuresTitle = Title(
        "gear/lures-title",
        548,
        LureHeight,
        isOnPaper: true
    );

    static readonly Template<RodsLurePropertyElement> LureRow = new(
        "gear/lure-row",
        ui =>
        {
            ui.Place(Centre(548, LureHeight));
            var rarity = ui.Box(Left(8).Inset(2, 14, 0, 14), Colour.White);
            rarity.Radius = 4;
            var button = ui.Button(Right(176).High(54).Along(-4).Up(3), Skin.Blue);
            var style = Skin.Text.Button.Sized(29).Edged(Skin.Blue.Deep);
            var put = button.Phrase(Fill.Inset(12, 0, 12, 4), style, "gear.putOnRod");
            var free = button.Phrase(Fill.Inset(12, 0, 12, 4), style, "gear.releaseLure");
            var keep = button.Phrase(Fill.Inset(12, 0, 12, 4), style, "gear.keepOnRod");
            return new()
            {
                lureIcon = ui.Image(Left(84).Inset(18, 4, 0, 4)),
                rarityImage = rarity,
                description = ui.Text(Fill.Inset(112, 0, 190, 0), Skin.Text.Value.Sized(29).ToLeft.In(Skin.OnPaper)),
                addButton = button,
                statusStateSwitch = ui.Switch("None", "Assigned", "NotAssigned")
                    .Show(put, "NotAssigned")
                    .Show(free, "Assigned")
                    .Show(keep, "None"),
            };
        }
    );

    [Window(typeof(GearWindowState))]
    public static readonly Template<GearMainView> Window = new("gear/rods", Build)
    {
        Open = Examples.Window<GearWindowState, GearStateModel>(_ => new(GearPanelType.RODS)),
    };

    /// <summary>The same, opened at another page.</summary>
    public static readonly Template<GearMainView> Licence = new("gear/licence", Build)
    {
        Open = Examples.Window<GearWindowState, GearStateModel>(_ => new(GearPanelType.PERKS)),
    };

    /// <inheritdoc cref="Licence"/>
    public static readonly Template<GearMainView> Skills = new("gear/skills", Build)
    {
        Open = Examples.Window<GearWindowState, GearStateModel>(_ => new(GearPanelType.SKILL_TREE)),
    };

    static GearMainView Build(Node ui)
    {
        var frame = ui.FullWindow("gear.title", Ground.Wood);
        frame.Title.Node.Place(Spot(0, 1, 240, 80).Inset(134, 26, 0, 0));
        var stage = frame.Stage;
        var meadow = stage.Child(Fill, "Meadow");
        meadow.SiblingIndex = 0;
        meadow.Add(new GroundFace(Ground.Water) { Line = .3f });
        var grass = meadow.Box(Fill.Inset(0, 236, 0, 0), Colour.White);
        (grass.Ramp, grass.RampAngle, grass.CatchesPointer) = (
            new(
                (0, Colour.Hex("#B9DA8A00")),
                (.05f, Colour.Hex("#A9D277")),
                (.5f, Colour.Hex("#7DB850")),
                (1, Colour.Hex("#4F8E39"))
            ),
            -90,
            false
        );
        return new()
        {
            closeButton = frame.Close,
            tabsContainer = stage.Put(TabButtons.Row, Spot(0, 1, 580, 76).Inset(390, 28, 0, 0)),
            picker = GearWaters.Row(stage, Top(GearWaters.Height).Inset(30, 116, TagWidth + 66, 0)),
            rodPanelView = Rods(stage.Child(Fill.Inset(36, 122, 38, 34), "Rods")),
            perksPanelView = PerksPanelView.Build(stage.Child(Fill.Inset(36, 122, 38, 34), "Licence")),
            meadow = meadow,
            skillTreePanelView = SkillTreePanelView.Build(stage.Child(Fill.Inset(36, 122, 38, 34), "Skills")),
        };
    }

    static Template<GroupTitleElement> Title(string address, float width, float height, bool isOnPaper = false) =>
        new(
            address,
            ui =>
            {
                ui.Place(Centre(width, height));
                var style = Skin.Text.Value.Sized(30).ToLeft;
                return new()
                {
                    titleText = ui.Phrase(Fill.Inset(8, 0, 8, 0), isOnPaper ? style.In(Skin.OnPaper) : style),
                };
            }
        );

    static RodPanelView Rods(Node ui)
    {
        var rods = ui.Child("Unlocked");
        var locked = ui.Panel(Centre(820, 300), Skin.Panel);
        locked.Icon(Top(110).Up(-34), "lock");
        return ui.Add(
            new RodPanelView
            {
                displayRodsView = Display(rods),
                lockedText = locked.Text(Bottom(130).Inset(50, 0, 50, 0).Up(14), Skin.Text.Body.Sized(34)),
                fisheryLockedStateSwitch = ui.Switch("on", "off").Show(locked, "on").Show(rods, "off"),
            }
        );
    }

    static DisplayRodsView Display(Node ui)
    {
        const float Foot = 92;
        // What is known of a rod takes the same room everywhere; the rods have the rest.
        var wall = ui.Child(Fill.Inset(0, GearWaters.Height + 2, TagWidth + 28, 0), "Wall");
        var sort = wall.Panel(Top(62), Skin.Well with { Radius = 18 });
        var room = Fill.Inset(0, 70, 0, Foot + 14);
        var free = RodOnWall.FreePlaces(wall, room, 4);
        // Between pegs, and clear of the reel that hangs down from the first rod.
        var more = free.Phrase(
            Top(124).Wide(470).Along(-228).Up(-228),
            Skin.Text.Value.Sized(30).Edged(),
            "gear.moreRods"
        );
        var foot = wall.Child(Bottom(Foot), "Foot");
        var rods = wall.List(room, Flow.Wrap(12, 4, JustifyContent.Center));
        rods.Above<ScrollArea>()!.Get<MoreBelow>()?.StaysInside = true;
        var maximize = sort.RoundButton(Right(52).High(52).Along(-6), "search");
        var merge = foot.Button(Left(440).Inset(0, 0, 0, 8), Skin.Blue, "", "up");
        return ui.Add(
            new DisplayRodsView
            {
                rodSortView = wall,
                sortBar = sort.Node,
                moreRods = more.Node,
                rodsAmount = sort.Text(Right(220).Along(-72), Skin.Text.Label.Sized(27).ToRight),
                maximizeButton = maximize,
                massAutoUpgradeButton = merge,
                mergeShade = merge.Node.Add(new CanvasGroup()),
                massAutoUpgradeText = merge.Node.Below<Label>()!,
                nextStep = foot.Put(NextGearStepElement.Strip, Fill.Inset(460, 0, 0, 8)),
                massAutoUpgradeTooltip = foot.Button(Left(440).Inset(0, 0, 0, 8), Colour.White with { A = 0 }),
                massAutoUpgradeTutorialIcon = merge.Badge(Spot(1, 1, 40, 40).Inset(0, -8, -6, 0)).Node.Parent!,
                sortByNewButton = Sort(sort, 0, "gear.sortByNew"),
                sortByScoreButton = Sort(sort, 1, "gear.sortByScore"),
                sortByLevelButton = Sort(sort, 2, "gear.sortByLevel"),
                sortByRarityButton = Sort(sort, 3, "gear.sortByRarity"),
                rodScrollView = rods.Above<ScrollArea>()!
                    .Node.Add(
                        new RodScrollView
                        {
                            rodsContainer = rods,
                            RodElement = RodOnWall.Row,
                            FreePlaces = free,
                            GroupTitle = VouchersTitle,
                        }
                    ),
                rodDetailsView = Details(ui.Child(Right(TagWidth), "Details")),
            }
        );
    }

    static ToggleButton Sort(PanelFace row, int number, string key)
    {
        var tab = row.Tab(Left(176).Along(6 + number * 180), key);
        tab.IsLocked = false;
        return tab;
    }

    /// <summary>A paper tag with all that is known of the rod, and below it what can be done.</summary>
    static RodDetailsView Details(Node ui)
    {
        var tag = ui.Panel(Fill.Inset(0, 10, 0, 0).Turn(.5f, 1), Skin.Sheet);
        tag.Held(By.Hole);
        var dark = Skin.OnPaper;
        var head = tag.Child(Top(62).Inset(32, 34, 32, 0), "Head");
        var name = head.Text(Fill.Inset(0, 0, 226, 0), Skin.Text.Title.Sized(50).ToLeft.In(dark));
        var stars = head.Child(Right(220), "Stars");
        stars.Add(new HorizontalGroup { Spacing = 2, Align = new(1, .5f) });
        var level = head.Text(Fill, Skin.Text.Small);
        level.Node.Active = false;
        var status = tag.Button(Top(104).Inset(30, 30, 110, 0), Colour.White with { A = 0 });
        var line = tag.Child(Top(40).Inset(32, 96, 96, 0), "Kind");
        line.Add(
            new HorizontalGroup
            {
                Spacing = 14,
                Align = new(0, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        var word = Skin.Text.Value.Sized(27).ToLeft;
        var rarity = line.Text(Fill, word.In(Colour.White));
        var comparison = line.Text(Fill, word.In(Colour.White));
        Rule(tag, 144);
        var dream = Value(tag, 2, "supercharge.chance", "");
        var pages = tag.Child(Fill.Inset(0, RodDetailsView.BelowValues, 0, 0), "Pages");
        var tabs = pages.Panel(Top(60).Inset(30, 0, 30, 0), Skin.Small with { Radius = 20 });
        var perks = Tab(tabs, 0, "gear.perks");
        var lures = Tab(tabs, 1, "");
        var room = Fill.Inset(30, 70, 30, 54);
        var perksList = pages.List(room, Flow.Down(2, new(0, 4, 0, 4)));
        var luresList = pages.List(room, Flow.Down(4, new(0, 4, 0, 4)));
        var legend = tag.Child(Bottom(40).Inset(34, 0, 30, 12), "Legend");
        legend.Box(Left(7).High(24), dark).Radius = 3;

        var use = ui.Button(Bottom(100).Up(112), Skin.Red, "", "cast");
        var lesson = use.Node.Child(Fill, "Lesson");
        lesson.HintArrow("gear.use", Spot(0, 1, 60, 60).Up(50).Along(60));
        var redraw = ui.Button(Bottom(84).Inset(0, 0, 318, 8), Lesser, "rodRedraw.title", "refresh");
        var charge = ui.Button(Bottom(84).Inset(318, 0, 0, 8), Lesser, "supercharge.go", "energy");
        var voucher = charge.Panel(Spot(1, 1, 50, 50).Inset(0, -14, -8, 0), Skin.Label);
        voucher.Icon(Fill.Inset(6, 6, 6, 6), "ticket");
        return ui.Add(
            new RodDetailsView
            {
                tag = tag.Node,
                rodName = name,
                rarityText = rarity,
                statusButton = status,
                levelText = level,
                stars = [.. Enumerable.Range(0, 7).Select(_ => stars.Icon(Centre(29, 29), "star").Node)],
                favouriteButton = Heart(tag),
                useButton = use,
                useText = use.Node.Below<Label>()!,
                useLesson = lesson,
                comparison = comparison,
                criticalStrikeChance = Value(
                    tag,
                    0,
                    "criticalStrikeChanceDescription",
                    "criticalStrikeChance.about"
                ).Value,
                comboBonus = Value(tag, 1, "comboBonusDescription", "comboBonus.about").Value,
                dreamFish = dream.Value,
                dreamFishHint = dream.Hint,
                chargeTime = tag.Put(Countdown, Spot(1, 1, 140, 30).Inset(0, 8, 22, 0)),
                perksButton = perks,
                luresButton = lures,
                luresText = lures.Node.Below<Label>()!,
                pages = pages,
                tabs = tabs.Node,
                redrawButton = redraw,
                superchargeButton = charge,
                chargeShade = charge.Node.Add(new CanvasGroup()),
                superchargeTooltip = ui.Button(Bottom(84).Inset(318, 0, 0, 8), Colour.White with { A = 0 }),
                voucher = voucher.Node,
                perksContainer = perksList.Paged(),
                perksAnchor =
                    perksList.Node.Get<ViewContainerAnchor>()
                    ?? perksList.Node.Add(new ViewContainerAnchor { Container = perksList }),
                luresContainer = luresList.Paged(),
                tabStateSwitch = tag
                    .Node.Switch("perks", "lures")
                    .Show(perksList.Above<ScrollArea>()!, "perks")
                    .Show(luresList.Above<ScrollArea>()!, "lures"),
                legend = legend,
                // The middle belongs to the arrow of a longer list.
                legendText = legend.Text(Fill.Inset(18, 0, 318, 0), Skin.Text.Label.Sized(24).ToLeft.In(Skin.Pencil)),
                RodPropertyElement = StrengthElement.Row,
                LureElement = LureRow,
                LureGroupTitle = LuresTitle,
            }
        );
    }

    /// <summary>How long something still lasts, on paper.</summary>
    public static readonly Template<TimerTextCanvas> Countdown = new(
        "gear/countdown",
        ui =>
        {
            ui.Place(Centre(150, 36));
            ui.Icon(Left(30).High(30), "timer");
            return new()
            {
                TextComponent = ui.Text(Fill.Inset(36, 0, 0, 0), Skin.Text.Value.Sized(27).ToLeft.In(Skin.OnPaper)),
            };
        }
    );

    /// <summary>A thin line across a sheet.</summary>
    public static void Rule(INode sheet, float from) =>
        sheet.Box(Top(2).Inset(30, from, 30, 0), Colour.Hex("#8C7A5480")).CatchesPointer = false;

    /// <summary>One of three, side by side; a press tells more about it.</summary>
    static (Label Value, HintBubbleElement Hint) Value(PanelFace tag, int number, string key, string aboutKey)
    {
        var place = tag.Child(Top(70).Between(number / 3f, (number + 1) / 3f).Inset(8, 154, 8, 0), "Value");
        place.Phrase(Bottom(28), Skin.Text.Label.Sized(23).In(Skin.Pencil), key);
        var value = place.Text(Top(42).Inset(24, 0, 24, 0), Skin.Text.Value.Sized(35).In(Skin.OnPaper));
        return (value, place.Button(Fill, Colour.White with { A = 0 }).Explains(aboutKey));
    }

    static ToggleButton Tab(PanelFace row, int number, string key) =>
        row.Tab(Fill.Between(number * .5f, number * .5f + .5f), key);

    /// <summary>Red for a favourite, pale for any other.</summary>
    static ToggleButton Heart(PanelFace panel)
    {
        var node = panel.Child(Spot(1, 1, 56, 56).Inset(0, 88, 28, 0), "Favourite");
        node.Add(new HitBox());
        var heart = node.Icon(Fill.Inset(4, 4, 4, 4), "heart");
        return node.Add(
            new ToggleButton
            {
                IsLocked = true,
                stateSwitch = node.Switch("normal", "disabled", "pressed", "toggled", "toggledPress")
                    .Change(
                        heart,
                        h => h.Effect,
                        (h, v) => h.Effect = v,
                        null,
                        PaintEffect.Silhouette(Colour.Hex("#B9AE93")),
                        ("toggled", null),
                        ("toggledPress", null)
                    ),
            }
        );
    }
}
