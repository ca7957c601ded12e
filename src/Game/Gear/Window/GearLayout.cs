using Tarnhook.Features.Tutorials;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>How the gear window looks: waters on the left, their rods in the middle, the selected one on the right.</summary>
static class GearLayout
{
    /// <summary>Three rods stand side by side, with a gap.</summary>
    const float Cell = 216;

    const float LureHeight = 74;

    /// <summary>Below the rods, with the air around it.</summary>
    public const float NextStepHeight = 146;

    public static readonly Template<GroupTitleElement> GroupTitle = Title("gear/rods-title", 3 * Cell - 16, 54);

    public static readonly Template<GroupTitleElement> PerksTitle = Title("gear/perks-title", 860, 54);

    /// <summary>Above vouchers, which are as wide as their window.</summary>
    public static readonly Template<GroupTitleElement> VouchersTitle = Title("gear/vouchers-title", 960, 54);
    public static readonly Template<GroupTitleElement> ChargeVouchersTitle = Title("gear/charge-title", 790, 54);

    /// <summary>As high as a lure, so that the list rests on whole rows.</summary>
    static readonly Template<GroupTitleElement> LuresTitle = Title("gear/lures-title", 700, LureHeight);

    static readonly Template<RodsLurePropertyElement> LureRow = new(
        "gear/lure-row",
        ui =>
        {
            ui.Place(Centre(700, LureHeight));
            var row = ui.Panel(Fill, Skin.Well);
            var rarity = row.Box(Left(8).Inset(10, 14, 0, 14), Colour.White);
            rarity.Radius = 4;
            var button = row.Button(Right(230).High(58).Along(-8).Up(4), Skin.Blue);
            var style = Skin.Text.Button.Sized(32).Edged(Skin.Blue.Deep);
            var put = button.Phrase(Fill.Inset(18, 0, 18, 4), style, "gear.putOnRod");
            var free = button.Phrase(Fill.Inset(18, 0, 18, 4), style, "gear.releaseLure");
            var keep = button.Phrase(Fill.Inset(18, 0, 18, 4), style, "gear.keepOnRod");
            return new()
            {
                lureIcon = row.Image(Left(84).Inset(26, 4, 0, 4)),
                rarityImage = rarity,
                description = row.Text(Fill.Inset(124, 0, 250, 0), Skin.Text.Value.Sized(30).ToLeft),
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

    static GearMainView Build(Node ui)
    {
        var frame = ui.FullWindow("gear.title", Ground.Wood);
        frame.Title.Node.Place(Spot(0, 1, 240, 80).Inset(134, 26, 0, 0));
        var stage = frame.Stage;
        return new()
        {
            closeButton = frame.Close,
            tabsContainer = stage.Put(TabButtons.Row, Spot(0, 1, 580, 76).Inset(390, 28, 0, 0)),
            picker = FisheryThumbnails.List(stage, Left(350).Inset(20, 122, 0, 24)),
            rodPanelView = Rods(stage.Child(Fill.Inset(390, 126, 38, 34), "Rods")),
            perksPanelView = PerksPanelView.Build(stage.Child(Fill.Inset(390, 126, 38, 34), "Licence")),
            skillTreePanelView = SkillTreePanelView.Build(stage.Child(Fill.Inset(390, 126, 38, 34), "Skills")),
        };
    }

    static Template<GroupTitleElement> Title(string address, float width, float height) =>
        new(
            address,
            ui =>
            {
                ui.Place(Centre(width, height));
                return new() { titleText = ui.Phrase(Fill.Inset(8, 0, 8, 0), Skin.Text.Value.Sized(30).ToLeft) };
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
        // What is known of a rod takes the same room everywhere; the rods have the rest.
        var list = ui.Panel(Fill.Inset(0, 0, 792, 0), Skin.Panel);
        var sort = list.Panel(Top(64).Inset(20, 20, 20, 0), Skin.Well);
        var rods = list.List(Fill.Inset(32, 100, 16, 14), Flow.Grid(Cell, 54));
        Widen(rods);
        var maximize = sort.RoundButton(Right(52).High(52).Along(-6), "search");
        var merge = list.Button(
            Bottom(80).Inset(24, 0, 24, 0).Up(24 + NextStepHeight),
            Skin.Blue,
            "rods_auto_upgrade_mode",
            "up"
        );
        return ui.Add(
            new DisplayRodsView
            {
                rodSortView = list.Node,
                maximizeButton = maximize,
                massAutoUpgradeButton = merge,
                nextStep = list.Put(NextGearStepElement.Strip, Bottom(124).Inset(20, 0, 20, 0).Up(20)),
                massAutoUpgradeTooltip = list.Button(
                    Bottom(80).Inset(24, 0, 24, 0).Up(24 + NextStepHeight),
                    Colour.White with
                    {
                        A = 0,
                    }
                ),
                massAutoUpgradeTutorialIcon = merge.Badge(Spot(1, 1, 40, 40).Inset(0, -8, -6, 0)).Node.Parent!,
                sortByNewButton = Sort(sort, 0, "gear.sortByNew"),
                sortByLevelButton = Sort(sort, 1, "gear.sortByLevel"),
                sortByRarityButton = Sort(sort, 2, "gear.sortByRarity"),
                rodScrollView = rods.Above<ScrollArea>()!
                    .Node.Add(
                        new RodScrollView
                        {
                            rodsContainer = rods.Paged(),
                            RodElement = RodCards.Thumbnail,
                            GroupTitle = GroupTitle,
                        }
                    ),
                rodDetailsView = Details(ui.Panel(Right(768), Skin.Panel)),
            }
        );
    }

    /// <summary>What stands out of a thumbnail is seen at the edge of its list, too.</summary>
    public static void Widen(Component list) => list.Above<ClipArea>()!.Padding = new(-14, -8, -14, 0);

    static ToggleButton Sort(PanelFace row, int number, string key)
    {
        var tab = row.Tab(Left(194).Along(6 + number * 196), key);
        tab.IsLocked = false;
        return tab;
    }

    static RodDetailsView Details(PanelFace panel)
    {
        var picture = panel.Image(Top(170).Inset(30, 20, 30, 0));
        var name = panel.Text(Top(54).Inset(36, 186, 430, 0), Skin.Text.Title.Sized(46).ToLeft);
        var rarity = panel.Text(Top(36).Inset(36, 238, 330, 0), Skin.Text.Value.Sized(28).In(Colour.White).ToLeft);
        var status = panel.Button(Top(92).Inset(30, 184, 330, 0), Colour.White with { A = 0 });
        var level = panel.Panel(Spot(1, 1, 108, 52).Inset(0, 190, 116, 0), Skin.Small);
        level.Icon(Left(40).High(40).Along(10), "star");
        var favourite = Heart(panel);
        var use = panel.Button(Spot(1, 1, 180, 56).Inset(0, 186, 238, 0), Skin.Red, "gear.use");
        var lesson = use.Node.Child(Fill, "Lesson");
        lesson.HintArrow("gear.use", Spot(0, 1, 60, 60).Up(50).Along(60));
        var compared = panel.Child(Top(34).Inset(300, 252, 34, 0), "Compared");
        var (better, worse) = (compared.Icon(Right(28).High(28), "up"), compared.Icon(Right(28).High(28), "down"));
        var tabs = panel.Panel(Top(64).Inset(30, 370, 30, 0), Skin.Well);
        var perks = Tab(tabs, 0, "gear.perks");
        var lures = Tab(tabs, 1, "gear.lures");
        // Four rows, on high screens more.
        var room = Fill.Inset(26, 446, 26, 144);
        var redraw = panel.Button(Bottom(80).Inset(30, 0, 392, 0).Up(24), Skin.Blue, "rodRedraw.title", "refresh");
        var charge = panel.Button(Bottom(80).Inset(392, 0, 30, 0).Up(24), Skin.Blue, "supercharge.go", "energy");
        var voucher = charge.Panel(Spot(1, 1, 50, 50).Inset(0, -14, -8, 0), Skin.Label);
        voucher.Icon(Fill.Inset(6, 6, 6, 6), "ticket");
        var perksList = panel.List(room, Flow.Down(10, new(0, 6, 0, 6)));
        var luresList = panel.List(room, Flow.Down(10, new(0, 6, 0, 6)));
        return panel.Node.Add(
            new RodDetailsView
            {
                rodPicture = picture,
                rodName = name,
                rarityText = rarity,
                statusButton = status,
                levelText = level.Text(Fill.Inset(52, 0, 14, 0), Skin.Text.Value.Sized(34)),
                favouriteButton = favourite,
                useButton = use,
                useLesson = lesson,
                comparison = compared.Text(Fill.Inset(0, 0, 36, 0), Skin.Text.Value.Sized(26).ToRight),
                comparedStateSwitch = panel
                    .Node.Switch("Better", "Worse", "Same")
                    .Show(better, "Better")
                    .Show(worse, "Worse"),
                criticalStrikeChance = Value(panel, 0, "criticalStrikeChanceDescription"),
                comboBonus = Value(panel, 1, "comboBonusDescription"),
                perksButton = perks,
                luresButton = lures,
                redrawButton = redraw,
                superchargeButton = charge,
                superchargeTooltip = panel.Button(Bottom(80).Inset(392, 0, 30, 0).Up(24), Colour.White with { A = 0 }),
                voucher = voucher.Node,
                superchargeRodElement = panel.Put(SuperchargeRodElement.Strip, Spot(0, 1, 400, 56).Inset(30, 20, 0, 0)),
                perksContainer = perksList.Paged(),
                perksAnchor =
                    perksList.Node.Get<ViewContainerAnchor>()
                    ?? perksList.Node.Add(new ViewContainerAnchor { Container = perksList }),
                luresContainer = luresList.Paged(),
                tabStateSwitch = panel
                    .Node.Switch("perks", "lures")
                    .Show(perksList.Above<ScrollArea>()!, "perks")
                    .Show(luresList.Above<ScrollArea>()!, "lures"),
                RodPropertyElement = RodProperties.Row,
                LureElement = LureRow,
                LureGroupTitle = LuresTitle,
            }
        );
    }

    static Label Value(PanelFace panel, int number, string key)
    {
        var well = panel.Panel(Top(66).Inset(30, 288, 30, 0), Skin.Well with { Radius = 18 });
        well.Node.AnchorMin = new(number * .5f, 1);
        well.Node.AnchorMax = new(number * .5f + .5f, 1);
        well.Node.OffsetMin = well.Node.OffsetMin with { X = number == 0 ? 30 : 8 };
        well.Node.OffsetMax = well.Node.OffsetMax with { X = number == 0 ? -8 : -30 };
        well.Phrase(Fill.Inset(20, 0, 120, 0), Skin.Text.Label.Sized(26).ToLeft, key);
        return well.Text(Right(110).Inset(0, 0, 18, 0), Skin.Text.Value.Sized(32).ToRight);
    }

    static ToggleButton Tab(PanelFace row, int number, string key)
    {
        var tab = row.Tab(Fill, key);
        tab.Node.AnchorMin = new(number * .5f, 0);
        tab.Node.AnchorMax = new(number * .5f + .5f, 1);
        return tab;
    }

    /// <summary>Red for a favourite, dark for any other.</summary>
    static ToggleButton Heart(PanelFace panel)
    {
        var node = panel.Child(Spot(1, 1, 72, 72).Inset(0, 180, 30, 0), "Favourite");
        node.Add(new PanelFace(Skin.Tile with { Radius = 999 }));
        var heart = node.Icon(Fill.Inset(14, 14, 14, 14), "heart");
        return node.Add(
            new ToggleButton
            {
                IsLocked = true,
                stateSwitch = node.Switch("normal", "disabled", "pressed", "toggled", "toggledPress")
                    .Change(
                        heart,
                        h => h.Tint,
                        (h, v) => h.Tint = v,
                        null,
                        Colour.White with
                        {
                            A = .35f,
                        },
                        ("toggled", Colour.White),
                        ("toggledPress", Colour.White)
                    ),
            }
        );
    }
}
