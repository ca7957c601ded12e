using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

public sealed class InfoPopupContext : TarnhookContext;

/// <inheritdoc cref="InfoPopupManager"/>
public sealed class InfoPopupState
    : BaseWindowState<
        InfoPopupState,
        InfoPopupController,
        InfoPopupView,
        InfoPopupModel,
        InfoPopupViewModel,
        InfoPopupContext
    >,
        IPopup,
        IOneAtATime;

public sealed class InfoPopupViewModel : UpdatableModel
{
    public IReadOnlyList<InfoPopupSingleWindowModel> SingleInfoPopups { get; init; } = [];
    public Adapter? SingleInfoPopupsAdapter { get; init; }
    public IReadOnlyList<InfoPopupDotIconModel> Dots { get; init; } = [];
    public Adapter? DotsAdapter { get; init; }
    public InfoPopupSingleWindowModel? CurrentInfoPopup =>
        CurrentInfoPopupIndex < SingleInfoPopups.Count ? SingleInfoPopups[CurrentInfoPopupIndex] : null;
    public int CurrentInfoPopupIndex { get; set; }
    public string DotsEnabled => TarnhookStateSwitch.Get(SingleInfoPopups.Count > 1);
}

/// <summary>The dot of a page, lit for the one that is shown.</summary>
public sealed class InfoPopupDotIconView : BaseElement<InfoPopupDotIconModel>
{
    [States("Active", "Normal")]
    public required TarnhookStateSwitch dotState;

    public static readonly Template<InfoPopupDotIconView> Dot = new(
        "popups/info-dot",
        ui =>
        {
            ui.Place(Centre(22, 22));
            var dot = ui.Box(Fill, Skin.Quiet with { A = .45f });
            dot.Radius = 11;
            return new()
            {
                dotState = ui.Switch("Active", "Normal").Tint(dot, dot.Tint, ("Active", Skin.Sun)).Blend(.16f),
            };
        }
    );

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Status, dotState.ChangeState);
    }
}

/// <summary>Pages that explain a feature, with an arrow to each side. They can be dragged, too.</summary>
public sealed class InfoPopupView : TkMainUpdatableView<InfoPopupViewModel>
{
    public required Label titleText;
    public required ViewContainer dots;

    [States("on", "off")]
    public required TarnhookStateSwitch dotsStateSwitch;
    public required ViewContainer popupsWindows;
    public required ViewContainerAnchor anchor;
    public required TkButton leftArrow;
    public required TkButton rightArrow;

    [States("on", "off")]
    public required TarnhookStateSwitch leftArrowStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch rightArrowStateSwitch;

    public OrderedDelegate OnLeftArrowClicked { get; } = new();
    public OrderedDelegate OnRightArrowClicked { get; } = new();

    /// <summary>The player has dragged another page into view.</summary>
    public OrderedDelegate<int> PageReached { get; } = new();

    [Window(typeof(InfoPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<InfoPopupView> Window = new(
        "popups/info",
        ui =>
        {
            ui.Place(Fill);
            var popup = ui.PopupWindow(Centre(1160, 684));
            var pages = popup.List(Fill.Inset(30, 26, 30, 34), Flow.Right());
            var dots = popup.Child(Bottom(22).Up(9), "Dots");
            dots.Add(new HorizontalGroup { Spacing = 16, Align = new(.5f, .5f) });
            var left = popup.RoundButton(Spot(0, .5f, 88, 88).Along(-112), "back");
            var right = popup.RoundButton(Spot(1, .5f, 88, 88).Along(112), "right");
            var anchor = pages.Node.Add(new ViewContainerAnchor { Container = pages, ConstrainAnchoring = true });
            // A page turns more quickly than a long list rests.
            pages.Above<ScrollRectController>()!.Speed *= 3;
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title,
                dots = dots.Add(new LayoutGroupViewContainer()),
                dotsStateSwitch = ui.Switch("on", "off").Show(dots, "on"),
                popupsWindows = pages,
                anchor = anchor,
                leftArrow = left,
                rightArrow = right,
                leftArrowStateSwitch = ui.Switch("on", "off").Show(left, "on"),
                rightArrowStateSwitch = ui.Switch("on", "off").Show(right, "on"),
            };
        }
    )
    {
        Open = Examples.Window<InfoPopupState, InfoPopupModel>(_ => Examples.Pages()),
    };

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        dots.Setup(Model.DotsAdapter);
        popupsWindows.Setup(Model.SingleInfoPopupsAdapter);
        dotsStateSwitch.ChangeState(Model.DotsEnabled);
        ShowPlace();
    }

    public void ShowPage(int position) => anchor.MoveToElement(position);

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(leftArrow.OnClick, OnLeftArrowClicked.Invoke);
        Listen(rightArrow.OnClick, OnRightArrowClicked.Invoke);
        popupsWindows.Above<ScrollArea>()!.Moved += OnMoved;
    }

    protected override void UnregisterEvents()
    {
        base.UnregisterEvents();
        popupsWindows.Above<ScrollArea>()!.Moved -= OnMoved;
    }

    void OnMoved(System.Numerics.Vector2 _)
    {
        // On its way to the page that was asked for it passes others.
        if (Model is not { SingleInfoPopups.Count: > 1 } || anchor.IsUnderWay)
            return;
        var nearest = anchor.GetNearestElement();
        if (nearest != Model.CurrentInfoPopupIndex)
            PageReached.Invoke(nearest);
    }

    /// <summary>The title of the page that is looked at, and whether there are others beside it.</summary>
    public void ShowPlace()
    {
        if (Model.CurrentInfoPopup is { } page)
            (titleText.Text, titleText.Tint) = (Phrasel.GetPhrasel(page.TitleId), page.TitleColor);
        var at = Model.CurrentInfoPopupIndex;
        leftArrowStateSwitch.ChangeState(TarnhookStateSwitch.Get(at > 0));
        rightArrowStateSwitch.ChangeState(TarnhookStateSwitch.Get(at < Model.SingleInfoPopups.Count - 1));
    }
}

/// <inheritdoc cref="InfoPopupView"/>
public sealed class InfoPopupController
    : BaseMainController<InfoPopupView, InfoPopupModel, InfoPopupViewModel, InfoPopupContext>
{
    protected override InfoPopupViewModel CreateViewModel()
    {
        if (Model is null)
            return new();
        List<InfoPopupDotIconModel> dots = [.. Model.InfoPopups.Select((_, i) => new InfoPopupDotIconModel(i == 0))];
        return new()
        {
            SingleInfoPopups = Model.InfoPopups,
            SingleInfoPopupsAdapter = new InfoPopupSingleWindowAdapter(
                this,
                Model.InfoPopups,
                NextButtonClicked,
                ClaimButtonClicked
            ),
            Dots = dots,
            DotsAdapter = new TkUniformListAdapter<InfoPopupDotIconModel>(InfoPopupDotIconView.Dot, dots),
        };
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnRightArrowClicked, ShowNextPopup);
        Dispatcher.RegisterEvent(View.OnLeftArrowClicked, ShowPreviousPopup);
        Dispatcher.RegisterEvent(View.PageReached, Note);
    }

    void ShowNextPopup()
    {
        if (ViewModel.CurrentInfoPopupIndex == Model.InfoPopups.Count - 1)
            View.CloseButtonClicked.Invoke();
        else
            ChangePage(ViewModel.CurrentInfoPopupIndex + 1);
    }

    void ShowPreviousPopup()
    {
        if (ViewModel.CurrentInfoPopupIndex > 0)
            ChangePage(ViewModel.CurrentInfoPopupIndex - 1);
    }

    void ChangePage(int position)
    {
        Note(position);
        View.ShowPage(position);
    }

    void Note(int position)
    {
        ViewModel.Dots[ViewModel.CurrentInfoPopupIndex].IsActive = false;
        ViewModel.CurrentInfoPopupIndex = position;
        ViewModel.Dots[position].IsActive = true;
        View.ShowPlace();
    }

    /// <summary>Keys press the button of the first page, whichever is looked at.</summary>
    void NextButtonClicked()
    {
        if (HasGift)
            ClaimButtonClicked();
        else if (ViewModel.CurrentInfoPopup is { NextButtonShortcut.IsEmpty: false } page)
            Context.Game.ShortcutManager.Open(page.NextButtonShortcut);
        else
            ShowNextPopup();
    }

    bool HasGift => ViewModel.CurrentInfoPopup is { HasReward: true, IsRewardClaimed.Value: false };

    void ClaimButtonClicked()
    {
        if (HasGift)
            MainThread.Forget(Context.Game.InfoPopupManager.ClaimRewards(Model.Id, OnClaimed));
    }

    /// <summary>Whoever has taken a gift from the last page has read all of them.</summary>
    void OnClaimed()
    {
        const float Moment = .6f;
        Model.NotifyClaimed();
        Sound.PlaySoundEffect(SoundName.CLAIM_REWARD);
        if (ViewModel.CurrentInfoPopup is { IsLastPopup: true })
            Sequence.Run(View, Step.Wait(Moment), Step.Call(Context.GoBackToPreviousState));
    }
}
