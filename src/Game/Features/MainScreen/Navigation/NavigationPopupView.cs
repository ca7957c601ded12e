/*
 * Draws the popup and its rows, and builds the node trees they stand on. Both windows share one
 * Build, which creates the picture, the paper and the switches and hands them to the view. At each
 * notification the view fits the paper to its rows, its paragraph and its time line, then fills in
 * texts, images and states. Rows come from the adapter through the Row template, and a click on
 * their button passes through ButtonClicked to the section controller. Several sizes in the code
 * that builds the nodes and in the code that updates them depend on each other and must change
 * together.
 */
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;
using static Tarnhook.Protocol.NavigationPopupSectionProto;

namespace Tarnhook.Features.MainScreen;

public sealed class NavigationPopupView : TkMainUpdatableView<NavigationPopupViewModel>
{
    [States("active", "expired")]
    public required TarnhookStateSwitch expiredStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch isTimeRestrictedStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch isLureEnableStateSwitches;
    public required Label titleText;

    /// <summary>What the thing is good for, where that is said.</summary>
    public required Label about;

    /// <summary>As high as what is written on it.</summary>
    public required Node paper;
    public required TimerTextCanvas timer;
    public required LoadableImage icon;
    public required LoadableImage heroImage;
    public required LoadableImage backgroundImage;
    public required LureCardPreviewProxyElement lureCard;
    public required ViewContainer sectionsContainer;

    /// <summary>Where they lie, below all that is said first.</summary>
    public required Node ways;

    /// <summary>
    /// Further ways add no height to the paper.
    /// </summary>
    const int MostWays = 4;
    /// <summary>
    /// HeadHigh equals the top inset of the ways in Build. The about text there starts at 86 and is
    /// 68 high, so it ends at 154, above the ways, which then begin at 96 + 76 = 172.
    /// </summary>
    const float HeadHigh = 96,
        AboutHigh = 76;

    /// <summary>
    /// A way takes 138: a row of 132 and the gap of 6 from the list in Build. Two ways with a time
    /// line give 122 + 276 + 52 = 450, and without it 398. No ways count as one, and six count as
    /// four.
    /// </summary>
    public static float HeightFor(int ways, bool hasTime = true) =>
        122 + 138 * Math.Clamp(ways, 1, MostWays) + (hasTime ? 52 : 0);

    public override void OnModelUpdated()
    {
        about.Text = Model.About;
        about.Node.Active = Model.About.Length > 0;
        float aboutHigh = about.Node.Active ? AboutHigh : 0;
        // Only Y changes, so the right inset from Build is kept. It is worked out from the
        // constants each time and not from the old offset, so repeated updates do not push the
        // ways further down.
        ways.OffsetMax = ways.OffsetMax with { Y = -(HeadHigh + aboutHigh) };
        // The view model carries the time restriction as a switch state, hence the comparison with
        // the state for true. The paragraph is added outside HeightFor: three ways with time and
        // an about text give 122 + 414 + 52 + 76 = 664. A missing adapter counts as no ways.
        paper.SetSize(
            null,
            HeightFor(Model.SectionsAdapter?.Count ?? 0, Model.IsTimeRestrictedState == TarnhookStateSwitch.Get(true))
                + aboutHigh
        );
        backgroundImage.Setup(Model.BackgroundImage);
        titleText.Text = Model.TitleText;
        sectionsContainer.Setup(Model.SectionsAdapter);
        isTimeRestrictedStateSwitch.ChangeState(Model.IsTimeRestrictedState);
        // Until the server's answer comes there is no timer, and the timestamp is left alone.
        if (Model.Timer is { } end)
            timer.Timestamp = end.Timestamp;
        expiredStateSwitch.ChangeState(Model.IsActive ? "active" : "expired");
        // Must follow the expired switch, which shows the timer in its active state; this line
        // hides it again while no time is known.
        timer.Node.Active = Model is { IsActive: true, Timer: not null };
        isLureEnableStateSwitches.Show(Model.LurePackElementModel?.Lure is not null);
        // The card is filled only when there is a lure; without one the switch above hides it and
        // shows the water instead.
        if (Model.LurePackElementModel?.Lure is { } lure)
            lureCard.ForceSetup(lure);
        // Exactly one of the two images is active and loaded. A missing or invalid hero image
        // leaves the place to the icon.
        var hasHero = Model.HeroImage?.IsValid() == true;
        (heroImage.Node.Active, icon.Node.Active) = (hasHero, !hasHero);
        (hasHero ? heroImage : icon).Setup(hasHero ? Model.HeroImage : Model.Icon);
    }
}

/// <summary>One way: what it is, and a button that goes there.</summary>
public sealed class NavigationPopupSectionView : BaseUpdatableView<NavigationPopupSectionModel>
{
    public required TkButton button;
    public required PhraselText buttonText;
    public required PhraselText title;
    public required PhraselText description;

    [States("GET", "USE", "BUY", "LINK", "INACTIVE")]
    public required TarnhookStateSwitch buttonStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch hideButtonStateSwitch;

    [States("GET", "USE", "BUY", "LINK")]
    public required TarnhookStateSwitch sectionTypeStateSwitch;

    [States("BOTH", "TITLE_ONLY", "DESCRIPTION_ONLY")]
    public required TarnhookStateSwitch descriptionStateSwitch;

    public required Picture Mark { get; init; }

    /// <summary>Places that are known by a sign of their own.</summary>
    public required IReadOnlyDictionary<ShortcutType, Art?> Signs { get; init; }

    public OrderedDelegate ButtonClicked { get; } = new();

    public override void OnModelUpdated()
    {
        var section = Model.SectionContentModel;
        // The enum's names serve as state names, so a new section type needs a state of the same
        // name in this switch and in the button's.
        sectionTypeStateSwitch.ChangeState(section.Type.ToString());
        // Must come after the type switch, which puts the general star on a GET row; a DUEL
        // shortcut then replaces it with its own sign. Shortcut types without an entry keep the
        // star.
        if (section is { Type: SectionType.GET, Shortcut: { } way } && Signs.TryGetValue(way.Type, out var sign))
            Mark.Art = sign;
        buttonText.Setup(section.ButtonTextId);
        title.Setup(section.TitleId);
        description.Setup(section.DescriptionId);
        // Both texts are set above in any case, and this state decides which are visible. With
        // neither specified the row falls to DESCRIPTION_ONLY.
        descriptionStateSwitch.ChangeState(
            (section.TitleIdSpecified, section.DescriptionIdSpecified) switch
            {
                (true, true) => "BOTH",
                (true, false) => "TITLE_ONLY",
                _ => "DESCRIPTION_ONLY",
            }
        );
        button.Interactable = Model.IsActive;
        // Being inactive overrides the type here, while the mark on the left still follows the
        // type.
        buttonStateSwitch.ChangeState(Model.IsActive ? section.Type.ToString() : "INACTIVE");
        hideButtonStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.HideShortcutButton));
    }

    /// <summary>Beside the button, which leads nowhere just now.</summary>
    public void OpenTooltip(string text) =>
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(button, text, false, TooltipPosition.Left),
            nonBlocking: true
        );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        // The view only passes the click on; the section controller registers its handler on
        // ButtonClicked.
        Listen(button.OnClick, ButtonClicked.Invoke);
    }

    public static readonly Template<NavigationPopupSectionView> Row = new(
        "main-screen/navigation-section",
        ui =>
        {
            // The height of 132 is part of the 138 that HeightFor counts for each way.
            ui.Place(Centre(700, 132));
            var mark = ui.Icon(Left(72).High(72).Along(14), "");
            // The insets leave 18 on either side: the mark ends at 14 + 72 = 86 and the texts
            // start at 104, and on the right the button takes 14 + 204 = 218 of the 236.
            var texts = ui.Child(Fill.Inset(104, 14, 236, 14), "Texts");
            var title = texts.Phrase(Top(44), Skin.Text.Value.Sized(34).ToLeft.In(Skin.OnPaper));
            var description = texts.Phrase(
                Fill.Inset(0, 44, 0, 0),
                Skin.Text.Label.Sized(26).ToLeft.In(Skin.OnPaper) with
                {
                    Wrap = true,
                }
            );
            var button = ui.Button(Right(204).High(76).Along(-14), Skin.Green);
            var face = button.Get<ButtonFace>()!;
            // The switches are given the same state names that OnModelUpdated sends. A button has
            // tones of its own for BUY and INACTIVE, and it is shown only while the hide switch is
            // off.
            return new()
            {
                button = button,
                buttonText = button.Phrase(Fill.Inset(14, 0, 14, 5), Skin.Text.Button.Sized(32).Edged(Skin.Green.Deep)),
                title = title,
                description = description,
                Mark = mark,
                Signs = new Dictionary<ShortcutType, Art?>
                {
                    [ShortcutType.DUEL] = Icon("duel"),
                    [ShortcutType.CLAN_WINDOW] = Icon("clan"),
                    [ShortcutType.CARD_ALBUM] = Icon("lure"),
                },
                sectionTypeStateSwitch = ui.Switch("GET", "USE", "BUY", "LINK")
                    .Change(
                        mark,
                        m => m.Art,
                        (m, art) => m.Art = art,
                        null,
                        null,
                        ("GET", Icon("star")),
                        ("USE", Icon("check")),
                        ("BUY", Icon("shop")),
                        ("LINK", Icon("share"))
                    ),
                buttonStateSwitch = ui.Switch("GET", "USE", "BUY", "LINK", "INACTIVE")
                    .Change(
                        face,
                        f => f.Tone,
                        (f, tone) => f.Tone = tone,
                        null,
                        Skin.Blue,
                        ("BUY", Skin.Green),
                        ("INACTIVE", Skin.Grey)
                    ),
                hideButtonStateSwitch = ui.Switch("on", "off").Show(button, "off"),
                descriptionStateSwitch = ui.Switch("BOTH", "TITLE_ONLY", "DESCRIPTION_ONLY")
                    .Show(title, "BOTH", "TITLE_ONLY")
                    .Show(description, "BOTH", "DESCRIPTION_ONLY"),
            };

            Art? Icon(string name) => ui.Borrow($"icons/{name}");
        }
    )
    {
        // Wrapped from the inside out: record, content model, then the model the view takes. As a
        // shortcut is given, the button is shown.
        Example = view =>
            view.Setup(
                new(
                    new(
                        new()
                        {
                            type = SectionType.GET,
                            titleId = "stars.title",
                            descriptionId = "mainScreen.freePack.explained",
                            buttonTextId = "events.go",
                            shortcut = new() { type = nameof(ShortcutType.MAINSCREEN) },
                        }
                    )
                )
            ),
    };
}

/// <summary>
/// Both windows are built alike and differ in the state they belong to, their template name and the
/// example that opens them.
/// </summary>
static class NavigationPopupLayout
{
    [Window(typeof(NavigationPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<NavigationPopupView> Window = new("main-screen/navigation", Build)
    {
        Open = Examples.In(game =>
            game.GameStateMachine.ChangeState<NavigationPopupState, NavigationPopupModel>(
                new(game.Lure().NavigationPopup!, new LurePackElementModel(game.Lure()))
            )
        ),
    };

    [Window(typeof(CurrencyNavigationPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<NavigationPopupView> Currency = new("main-screen/currency-navigation", Build)
    {
        Open = Examples.In(game => game.ShopManager.TellWhereToWin("default", ChangeStateFlag.Add)),
    };

    static NavigationPopupView Build(Node ui)
    {
        ui.Place(Fill);
        // Created before the rest and filling the whole window, it catches presses beside the
        // popup; the listener below turns them into a press of the close button, so both ways out
        // run the same path.
        var beside = ui.Button(Fill, Skin.Shade);
        beside.ClickSound = null;
        var all = ui.Stage().Child(Centre(1140, 640), "All");
        // The thing itself, and a note beside it.
        var picture = all.Child(Left(320).High(430), "Picture");
        picture.Euler = new(0, 0, 3);
        var water = picture.Child(Fill, "Water");
        water.Add(new SunlitWater(radius: 26));
        var background = picture.Image(Fill, "Background");
        var lure = picture.Put(LureCardPreviewProxyElement.Card, Centre(CardParts.Width, CardParts.Height));
        lure.Node.Scale = new(1.2f);
        lure.lureCard.SetIsClickable(false);
        // Hidden until an update finds a lure to show.
        lure.Node.Active = false;
        // The height for two ways is only a start; the first update sets the real one.
        var paper = all.Tooltip(Right(770).High(NavigationPopupView.HeightFor(2)));
        paper.Point(ArrowSide.Left);
        paper.Node.Add(new HitBox());
        var close = paper.RoundButton(Spot(1, 1, 70, 70).Inset(0, -30, -30, 0), "close");
        beside.OnClick.AddListener(close.Press);
        // The top inset of 96 has to match HeadHigh, from which the view recalculates this edge.
        var ways = paper.Child(Fill.Inset(30, 96, 24, 12), "Ways");
        var foot = paper.Child(Bottom(44).Inset(40, 0, 40, 0).Up(16), "Time");
        var timer = foot.Text(Fill, Skin.Text.Value.Sized(28).ToLeft.In(Skin.OnPaper));
        // Lies in the same place as the timer, and the expired switch shows one or the other.
        var over = foot.Phrase(Fill, Skin.Text.Value.Sized(28).ToLeft.In(Skin.OnPaper), "mainScreen.navigation.over");
        ui.PopsUp(all);
        return new()
        {
            closeButton = close,
            paper = paper.Node,
            titleText = paper.Text(Top(60).Inset(40, 26, 90, 0), Skin.Text.Title.Sized(50).ToLeft.In(Skin.OnPaper)),
            about = paper.Text(
                Top(68).Inset(40, 86, 40, 0),
                Skin.Text.Label.Sized(27).ToLeft.In(Skin.OnPaper) with
                {
                    Wrap = true,
                }
            ),
            backgroundImage = background,
            icon = picture.Image(Fill.Inset(70, 70, 70, 70), "Icon"),
            heroImage = picture.Image(Fill.Inset(10, 10, 10, 10), "Hero"),
            lureCard = lure,
            sectionsContainer = ways.List(Fill, Flow.Down(6)),
            ways = ways,
            timer = timer.Node.Add(
                new TimerTextCanvas { prefix = { normal = { phraselId = "gather_text", appendixSpaces = 1 } } }
            ),
            isLureEnableStateSwitches = ui.Switch("off", "on").Show(lure, "on").Show(water, "off"),
            isTimeRestrictedStateSwitch = ui.Switch("on", "off").Show(foot, "on"),
            expiredStateSwitch = ui.Switch("active", "expired").Show(timer, "active").Show(over, "expired"),
        };
    }
}
