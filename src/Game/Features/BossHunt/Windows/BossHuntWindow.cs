using System.Numerics;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Tutorials;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Framework.Lists;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>A hunt: its path, the boss that waits, and the way into a fight.</summary>
public sealed class BossHuntWindowState
    : BaseWindowState<
        BossHuntWindowState,
        BossHuntWindowController,
        BossHuntWindow,
        BossHuntPlayerStateModel,
        TarnhookContext
    >,
        IAtWater
{
    public AssetBundleEntryModel? Water => StateModel.BossHuntModel.OwnSection?.Background;
}

/// <inheritdoc cref="BossHuntWindowState"/>
public sealed class BossHuntWindowController
    : BaseMainController<BossHuntWindow, BossHuntPlayerStateModel, TarnhookContext>
{
    bool isLeaving;

    BossHuntManager Hunts => Context.Game.BossHuntManager;
    BossHuntModel Hunt => Model.BossHuntModel;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnHuntChanged);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnFight, () => Hunts.StartMinigameOrSuggestPurchasingTickets(Model));
        Dispatcher.RegisterEvent(View.OnPrevBet, () => Model.PrevBet());
        Dispatcher.RegisterEvent(View.OnNextBet, () => Model.NextBet());
        Dispatcher.RegisterEvent(
            View.OnGoBackToCurrentSection,
            () => View.ScrollToPlayerProgress(Hunt.OwnSection, animate: true)
        );
        Dispatcher.RegisterEvent(View.OnBuyCurrency, () => Hunts.OpenTicketsPurchaseWindow(Hunt.TicketResourceModel));
        Dispatcher.RegisterEvent(View.OnProgressAnimationFinish, () => Hunts.RequestMilestoneRewards(Hunt.Id));
        Dispatcher.RegisterEvent(
            View.OnBossCollectionClick,
            () => Context.Game.BossCollectionManager.OpenBossCollectionWindow(null, true)
        );
        Dispatcher.RegisterEvent(
            View.OnRankingsClick,
            () => Context.Game.BossHuntRankingsManager.OpenRankingsWindow(Hunt)
        );
        Dispatcher.RegisterEvent(View.OnBuyBossPass, OpenBossPass);
        Dispatcher.RegisterEvent(View.OnShowRareEncounterChancePopup, OpenRareBosses);
        Dispatcher.RegisterEvent(View.OnWindowTitleClick, Explain);
        Dispatcher.RegisterEvent(
            View.OnDebugAddPointsClicked,
            points => Hunts.SendDebugGivePointsRequest(Hunt.Id, points)
        );
        Dispatcher.RegisterEvent(View.OnDebugGrantBossPassClicked, () => Hunts.SendDebugGrantBossPassRequest(Hunt.Id));
        Dispatcher.RegisterEvent(
            View.OnDebugGrant1000TicketsClicked,
            () => Hunts.SendDebugAddResourceRequest(Hunt.TicketResourceModel.Id, 1000)
        );
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        if (Hunt.BossHuntEventModel is not { HasBeenSeen: false } hunt)
            return;
        Hunts.SendEventSeenNotification(Hunt.Id);
        hunt.HasBeenSeenInCurrentSession = true;
    }

    /// <summary>Points that were won meanwhile are shown, and then paid.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        LeaveWhenOver();
        if (!isLeaving)
            View.AnimateProgress();
    }

    /// <summary>Who does not wait until he is led along what he has won has it all the same.</summary>
    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        if (Model.HasPointsToClaim && Hunt.IsValid && !Context.Game.GameStateMachine.IsReleased)
            Hunts.RequestMilestoneRewards(Hunt.Id);
    }

    /// <summary>A server may tell of the points of a fight when the player is back from it.</summary>
    void OnHuntChanged()
    {
        LeaveWhenOver();
        if (Status == Status.Active && !isLeaving && Model.HasPointsToClaim && !View.IsPlaying)
            View.AnimateProgress();
    }

    /// <summary>Once: one change of a hunt is told several times, and each step back would close another window.</summary>
    void LeaveWhenOver()
    {
        if (Status != Status.Active || Hunt.IsValid || isLeaving)
            return;
        isLeaving = true;
        Context.GoBackToPreviousState();
    }

    void OpenBossPass()
    {
        if (Hunt.BossHuntBossPassModel is { } pass)
            Context.Game.GameStateMachine.ChangeState<BossHuntBossPassWindowState, BossHuntBossPassModel>(
                pass,
                ChangeStateFlag.Add
            );
    }

    void OpenRareBosses()
    {
        if (Hunt.RareBosses.Count == 0)
            return;
        var album = Context.Game.BossCollectionManager.BossCollectionProfileModel;
        var model = new BossHuntRareEncounterChancePopupWindowModel { TicketResourceModel = Hunt.TicketResourceModel };
        model.Bosses.AddRange(
            Hunt.RareBosses.Select(boss => new BossHuntRareEncounterChancePopupBossElementModel(
                boss,
                album?.Contains(boss.Id) == true
            ))
        );
        Context.Game.GameStateMachine.ChangeState<
            BossHuntRareEncounterChancePopupWindowState,
            BossHuntRareEncounterChancePopupWindowModel
        >(model, ChangeStateFlag.Add);
    }

    void Explain()
    {
        if (LiveContent.GetFeatureTutorialWindowContentModel("boss_hunt_feature") is { } help)
            Context.Game.GameStateMachine.ChangeState<FeatureTutorialWindowState, FeatureTutorialWindowContentModel>(
                help,
                ChangeStateFlag.Add
            );
    }
}

/// <inheritdoc cref="BossHuntWindowState"/>
public sealed class BossHuntWindow : TkMainUpdatableView<BossHuntPlayerStateModel>
{
    /// <summary>The ends of a stretch are seen with it.</summary>
    const float Edge = .1f;

    /// <summary>Beyond both ends of the path.</summary>
    const float Margin = 190;
    const float MoveToPositionTime = .3f;

    /// <summary>That a maker can have at a press.</summary>
    static readonly int[] debugPoints = [10, 100, 1000, 10000, 100000];

    /// <summary>Of the buttons beside the path, and half of the player's face.</summary>
    const float Beside = 260;

    public required BossHuntWindowHeaderElement headerElement;
    public required ScrollArea sectionsContent;
    public required ScrollRectController anchor;
    public required BossDisplay fishModelRenderer;
    public required BossHuntFightWidgetElement fightElement;
    public required BossHuntBossNameElement bossNameElement;
    public required TkButton bossCollectionButton;
    public required NotificationElement bossCollectionNotification;
    public required TkButton rankingsButton;
    public required TkButton buyBossPassButton;
    public required Node bossPassBought;
    public required TkButton openRareEncounterChancePopupButton;
    public required Label repeatCountText;
    public required Node debugButtons;
    public required IReadOnlyList<TkButton> debugPointsButtons;
    public required TkButton debugGrantBossPass;
    public required TkButton debugGrant1000Tickets;

    readonly List<BossHuntSectionElement> sections = [];
    BossHuntSectionModel? shown;
    int playing;

    /// <summary>The player is led along what he has won.</summary>
    public bool IsPlaying { get; private set; }

    public OrderedDelegate OnFight => fightElement.OnFight;
    public OrderedDelegate OnPrevBet => fightElement.OnPrevBet;
    public OrderedDelegate OnNextBet => fightElement.OnNextBet;
    public OrderedDelegate OnGoBackToCurrentSection => fightElement.OnGoBack;
    public OrderedDelegate OnBuyCurrency => headerElement.OnBuyCurrency;
    public OrderedDelegate OnWindowTitleClick => headerElement.OnWindowTitleClicked;
    public OrderedDelegate OnProgressAnimationFinish { get; } = new();
    public OrderedDelegate OnBossCollectionClick { get; } = new();
    public OrderedDelegate OnRankingsClick { get; } = new();
    public OrderedDelegate OnBuyBossPass { get; } = new();
    public OrderedDelegate OnShowRareEncounterChancePopup { get; } = new();
    public OrderedDelegate<int> OnDebugAddPointsClicked { get; } = new();
    public OrderedDelegate OnDebugGrantBossPassClicked { get; } = new();
    public OrderedDelegate OnDebugGrant1000TicketsClicked { get; } = new();

    protected override void WhenCreated()
    {
        base.WhenCreated();
        sectionsContent.Moved += _ => FindShown();
        anchor.Constraint = Rest;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(bossCollectionButton.OnClick, OnBossCollectionClick.Invoke);
        Listen(rankingsButton.OnClick, OnRankingsClick.Invoke);
        Listen(buyBossPassButton.OnClick, OnBuyBossPass.Invoke);
        Listen(openRareEncounterChancePopupButton.OnClick, OnShowRareEncounterChancePopup.Invoke);
        foreach (var (button, points) in debugPointsButtons.Zip(debugPoints))
            Listen(button.OnClick, () => OnDebugAddPointsClicked.Invoke(points));
        Listen(debugGrantBossPass.OnClick, OnDebugGrantBossPassClicked.Invoke);
        Listen(debugGrant1000Tickets.OnClick, OnDebugGrant1000TicketsClicked.Invoke);
    }

    protected override void OnModelChanged(BossHuntPlayerStateModel? oldModel, BossHuntPlayerStateModel newModel)
    {
        oldModel?.Dispose();
        shown = null;
        playing++;
        IsPlaying = false;
        var content = sectionsContent.Content;
        foreach (var old in content.Children.ToArray())
            old.Destroy();
        sections.Clear();
        var waters = content.Child(Fill, "Waters");
        var models = newModel.BossHuntModel.SectionModels;
        foreach (var section in models)
        {
            var element = BossHuntSectionElement.Element.Make(content);
            element.PutInto(
                waters,
                Margin + BossHuntSectionElement.Width * section.Index,
                Margin,
                section.Index == 0,
                section.Index == models.Count - 1
            );
            element.OnBuyBossPass.Add(OnBuyBossPass.Invoke);
            element.Setup(section);
            sections.Add(element);
        }
        content.SetSize(BossHuntSectionElement.Width * sections.Count + 2 * Margin, null);
        base.OnModelChanged(oldModel, newModel);
        ScrollToPlayerProgress(newModel.BossHuntModel.OwnSection, animate: false);
        ShowSection(newModel.BossHuntModel.OwnSection);
    }

    public override void OnModelUpdated()
    {
        var hunt = Model.BossHuntModel;
        if (!hunt.IsValid)
            return;
        fightElement.Setup(Model);
        headerElement.Show(hunt);
        bossCollectionButton.Node.Active = Model.IsBossCollectionEnabled;
        if (Model.BossCollectionProfileModel is { } album)
            bossCollectionNotification.Setup(album);
        rankingsButton.Node.Active = hunt.Rankings.CanOpenRankingsWindow;
        buyBossPassButton.Node.Active = hunt.BossHuntBossPassModel is not null;
        bossPassBought.Active = hunt.BossPassBought;
        openRareEncounterChancePopupButton.Node.Active = hunt.RareBosses.Count > 0;
        debugButtons.Active = Config.DebugButtonsShown;
        if (shown is not null)
            ShowSection(shown);
    }

    /// <param name="section">None for wherever it is.</param>
    public void ScrollToPlayerProgress(BossHuntSectionModel? section, bool animate)
    {
        if (section is not null)
            ScrollTo(section, section.PreviousProgress, animate);
    }

    void ScrollTo(BossHuntSectionModel section, float progress, bool animate)
    {
        float room = sectionsContent.Content.Size.X - sectionsContent.Viewport.Size.X,
            middle = Margin + BossHuntSectionElement.Width * (section.Index + Math.Clamp(progress, Edge, 1 - Edge));
        if (room > 0)
            sectionsContent.MoveTo(
                new(FromStart(Math.Clamp((middle - sectionsContent.Viewport.Size.X / 2) / room, 0, 1)), 0),
                animate ? MoveToPositionTime : 0
            );
    }

    /// <summary>The path begins where one begins to read; a scrolled place is counted from the left, and the other way round.</summary>
    float FromStart(float share) => Node.IsMirrored ? 1 - share : share;

    /// <summary>Let go, the strip settles on the stretch that holds the middle of the screen.</summary>
    Vector2 Rest(Vector2 position)
    {
        float view = sectionsContent.Viewport.Size.X,
            room = sectionsContent.Content.Size.X - view;
        if (room <= 0 || sections.Count == 0)
            return position;
        int index = IndexAt(FromStart(position.X) * room + view / 2 - Margin);
        float start = FromStart(position.X) * room,
            first = BossHuntSectionElement.Width * index,
            last = first + Math.Max(0, BossHuntSectionElement.Width + 2 * Margin - view);
        // The player does not stand behind the buttons.
        if (Model.BossHuntModel.OwnSection is { } own && own.Index == index)
            first = Math.Clamp(
                Margin + BossHuntSectionElement.Width * (index + own.Progress) - (view - Beside),
                first,
                last
            );
        return position with { X = FromStart(Math.Clamp(start, first, last) / room) };
    }

    int IndexAt(float place) =>
        Math.Clamp((int)MathF.Floor(place / BossHuntSectionElement.Width), 0, sections.Count - 1);

    /// <summary>The stretch that holds the middle of the screen.</summary>
    void FindShown()
    {
        if (sections.Count == 0)
            return;
        float middle =
            sectionsContent.Viewport.Size.X / 2
            - sectionsContent.Content.RectIn(sectionsContent.Viewport).X
            + sectionsContent.Viewport.Rect.X;
        middle = (Node.IsMirrored ? sectionsContent.Content.Size.X - middle : middle) - Margin;
        foreach (var (i, element) in sections.Index())
            element.Lean(middle / BossHuntSectionElement.Width - i);
        var section = sections[IndexAt(middle)].Model;
        if (section != shown)
            ShowSection(section);
    }

    void ShowSection(BossHuntSectionModel? section)
    {
        shown = section;
        fightElement.SetSectionState(GetState(section), Model.BossHuntModel.StillBites(section));
        Model.ClampBet();
        bossNameElement.Show(
            section?.FeaturedBoss,
            section is { IsUnlocked: true },
            section is { IsFeaturedBossNew: true }
        );
        if (section is { FeaturedBoss: null })
            fishModelRenderer.ShowMystery();
        else
            fishModelRenderer.Show(
                section?.FeaturedBoss,
                section is { IsUnlocked: true },
                FishPaint.Of(section?.FeaturedBossMaterialSettings)
            );
        bool hasRepeated = section is { IsUnlocked: true, Repeatable: true, PreviousRepetitionNo: > 1 };
        repeatCountText.Node.Parent!.Active = hasRepeated;
        if (hasRepeated)
            repeatCountText.Text = Localization.Phrasel.Values.StreakConverter.Convert(
                section!.PreviousRepetitionNo - 1
            );
    }

    BossHuntSectionState GetState(BossHuntSectionModel? section) =>
        section is null ? BossHuntSectionState.NO_SECTION
        : Model.BossHuntModel.IsComplete ? BossHuntSectionState.ALL_COMPLETED
        : section == Model.BossHuntModel.CurrentSectionModel ? BossHuntSectionState.CURRENT
        : !section.IsUnlocked ? BossHuntSectionState.LOCKED
        : section.IsCompleted ? BossHuntSectionState.COMPLETED
        : BossHuntSectionState.NO_SECTION;

    public void AnimateProgress()
    {
        if (Model.HasPointsToClaim)
            MainThread.Forget(Play());
        else
            OnProgressAnimationFinish.Invoke();
    }

    /// <summary>Stretch by stretch, from where the player was to where he is. It ends with the rewards in any case.</summary>
    async Task Play()
    {
        int mine = ++playing;
        IsPlaying = true;
        var hunt = Model.BossHuntModel;
        Sound.PlaySmall("boss-way");
        // The way is followed, wherever it leads.
        anchor.Constraint = null;
        for (var section = hunt.PreviousSectionModel; section is not null; )
        {
            var now = section;
            await sections[now.Index].Animate(progress => ScrollTo(now, progress, animate: false));
            if (IsDestroyed || mine != playing)
                return;
            if (now.RequireRepeat)
            {
                now.RefreshForRepeat();
                ShowSection(now);
            }
            else
                section = now == hunt.CurrentSectionModel ? null : hunt.GetNextSection(now);
        }
        anchor.Constraint = Rest;
        hunt.RefreshPreviousPoints();
        foreach (var element in sections)
            element.OnModelUpdated();
        ScrollToPlayerProgress(hunt.OwnSection, animate: true);
        ShowSection(hunt.OwnSection);
        IsPlaying = false;
        OnProgressAnimationFinish.Invoke();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        Model?.Dispose();
    }

    [Window(typeof(BossHuntWindowState))]
    public static readonly Template<BossHuntWindow> Window = new(
        "hunt/window",
        ui =>
        {
            var stage = ui.Stage();
            var scroll = stage.WholeWindow().Scroll(Fill, horizontal: true);
            scroll.Fades = false;
            var display = stage.Group(Centre(1160, 450).Up(160).Along(130));
            display.BlocksPointer = false;
            var name = stage.Put(BossHuntBossNameElement.Element, Spot(0, 1, 700, 170).Inset(50, 190, 0, 0));
            var count = name.Panel(Spot(0, 0, 110, 54).Along(250), Skin.Label);
            // Four of them end above the path, where the next boss waits.
            var features = stage.Child(Spot(1, 1, 170, 600).Inset(0, 116, 18, 0), "Features");
            features.Add(new VerticalGroup { Spacing = 46, Align = new(.5f, 1) });
            var pass = features.RoundButton(Centre(84, 84), "ticket", "hunt.pass.short");
            var album = features.RoundButton(Centre(84, 84), "album", "bosses.short");
            var debug = stage.Child(Top(50).Wide(1150).Up(-116), "Debug");
            return new()
            {
                sectionsContent = scroll,
                anchor = scroll.Node.Add(new ScrollRectController { EnableDynamicConstraintOnManualScroll = true }),
                closeButton = stage.RoundButton(Spot(0, 1, 80, 80).Inset(28, 26, 0, 0), "back"),
                headerElement = stage.Put(BossHuntWindowHeaderElement.Element, Top(80).Inset(134, 26, 46, 0)),
                fishModelRenderer = display.Boss(Fill),
                bossNameElement = name,
                fightElement = stage.Put(BossHuntFightWidgetElement.Element, Bottom(116).Wide(1500).Up(18)),
                repeatCountText = count.Text(Fill, Skin.Text.Value),
                buyBossPassButton = pass,
                bossPassBought = pass.Icon(Spot(1, 1, 44, 44).Along(6).Up(6), "check").Node,
                bossCollectionButton = album,
                bossCollectionNotification = album.Put(TabButtons.Badge, Spot(1, 1, 40, 40).Up(6).Along(6)),
                rankingsButton = features.RoundButton(Centre(84, 84), "trophy", "hunt.rankings"),
                openRareEncounterChancePopupButton = features.RoundButton(Centre(84, 84), "eye", "hunt.rare"),
                debugButtons = debug,
                debugPointsButtons = [.. debugPoints.Select((points, i) => Debug(i, $"+{points}"))],
                debugGrantBossPass = Debug(5, "pass"),
                debugGrant1000Tickets = Debug(6, "tickets"),
            };

            // What developers read is in no other language, so it has no keys.
            TkButton Debug(int place, string caption)
            {
                var button = debug.Button(Left(154).Along(place * 166), Skin.Grey);
                button.Text(Fill.Inset(8, 0, 8, 4), Skin.Text.Button.Sized(28).Edged(Skin.Grey.Deep), caption);
                return button;
            }
        }
    )
    {
        Open = Examples.In(BossHuntExamples.Open),
    };
}
