/*
 * Opens the popup as a window state and keeps its view model in step with the model. The
 * controller first tells the sections whether they are active, then observes the model and copies
 * it whole into the view model at each change, with one notification at the end. The currency
 * variant adds a countdown that arrives later by callback. Each row has a controller of its own,
 * which sends its button's click to the shortcut manager. Going away and coming back compares the
 * owned amount, which may close the popup.
 */
using Tarnhook.Assets;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

/// <summary>Says where to get a thing, and leads there.</summary>
public sealed class NavigationPopupState
    : BaseWindowState<
        NavigationPopupState,
        NavigationPopupController<NavigationPopupModel>,
        NavigationPopupView,
        NavigationPopupModel,
        NavigationPopupViewModel,
        NavigationPopupContext
    >;

/// <summary>The same for the currency of an event.</summary>
public sealed class CurrencyNavigationPopupState
    : BaseWindowState<
        CurrencyNavigationPopupState,
        CurrencyNavigationPopupController,
        NavigationPopupView,
        CurrencyNavigationPopupModel,
        NavigationPopupViewModel,
        NavigationPopupContext
    >;

public sealed class NavigationPopupContext : TarnhookContext;

/// <summary>
/// Its properties notify nobody when set, so whoever writes them calls NotifyChanged once
/// afterwards.
/// </summary>
public sealed class NavigationPopupViewModel : UpdatableModel
{
    /// <summary>The thing can still be had.</summary>
    public bool IsActive { get; set; } = true;
    public string TitleText { get; set; } = "";

    /// <summary>What the thing is good for.</summary>
    public string About { get; set; } = "";

    /// <summary>Until when; none before the server has said it.</summary>
    public TimeModel? Timer { get; set; }
    public ILoadEntry? Icon { get; set; }
    public ILoadEntry? BackgroundImage { get; set; }
    public ILoadEntry? HeroImage { get; set; }
    public Adapter? SectionsAdapter { get; set; }
    public string IsTimeRestrictedState { get; set; } = TarnhookStateSwitch.Get(false);
    public IPackElementModel? LurePackElementModel { get; set; }
}

public class NavigationPopupController<T>
    : BaseMainController<NavigationPopupView, T, NavigationPopupViewModel, NavigationPopupContext>
    where T : NavigationPopupModel
{
    /// <summary>When the player has gone one of the ways.</summary>
    int? had;

    protected override void OnPauseState()
    {
        had = Model.Owned;
        base.OnPauseState();
    }

    /// <summary>Whoever comes back with more need not be told where there is some.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        // With 3 at the pause, 5 now closes the popup, while 3 or 2 keeps it open. Models that do
        // not count report 0 both times and stay. A null had compares as false.
        if (Model.Owned > had)
            Context.GoBackToPreviousState();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
    }

    protected override NavigationPopupViewModel CreateViewModel()
    {
        var isActive = IsActive();
        // The rows get their flag here; OnModelUpdated sets only the popup's own.
        foreach (var section in Model.Sections)
            section.UpdateIsActive(isActive);
        return new();
    }

    protected virtual void OnModelUpdated()
    {
        ViewModel.TitleText = Model.TitleText;
        // The title must be set first, because it is what replaces {X}. A null or empty key gives
        // an empty text, which makes the view drop the paragraph and its height.
        ViewModel.About = Model.AboutId is { Length: > 0 } about
            ? Phrasel.GetPhrasel(about).Replace("{X}", ViewModel.TitleText)
            : "";
        ViewModel.Icon = Model.Icon;
        ViewModel.BackgroundImage = Model.BackgroundImage.ToDefaultEntry();
        ViewModel.HeroImage = Model.HeroImage.ToDefaultEntry();
        ViewModel.IsActive = IsActive();
        // Where all are closed to the player yet, he reads at least which there will be.
        var ways = Model
            .Sections.Where(section => !ShortcutHelper.IsLocked(section.SectionContentModel.Shortcut))
            .ToList();
        // Of three sections with one locked, two rows are shown; with all three locked, all three
        // are.
        ViewModel.SectionsAdapter = new TkUniformListAdapter<
            NavigationPopupSectionController,
            NavigationPopupSectionView,
            NavigationPopupSectionModel,
            NavigationPopupContext
        >(this, NavigationPopupSectionView.Row, ways.Count > 0 ? ways : Model.Sections);
        ViewModel.IsTimeRestrictedState = TarnhookStateSwitch.Get(Model.IsTimeRestricted);
        ViewModel.LurePackElementModel = Model.LurePackElementModel;
        ViewModel.NotifyChanged();
    }

    protected virtual bool IsActive() => !Model.IsTimeRestricted;
}

public sealed class CurrencyNavigationPopupController : NavigationPopupController<CurrencyNavigationPopupModel>
{
    protected override void OnModelUpdated()
    {
        base.OnModelUpdated();
        // Asked only while the currency can still be earned; otherwise Timer stays null and the
        // view shows no countdown.
        if (Model.IsTimeRestricted && IsActive())
            Context.Game.SpecialCurrencyPopupManager.RequestServerTime(Model.CurrencyId, ShowTime);
    }

    /// <summary>
    /// An unrestricted currency is active without a look at the player's active event currencies.
    /// </summary>
    protected override bool IsActive() =>
        !Model.IsTimeRestricted
        || Context.Game.PlayerManager.Player.Resources.IsOneOfActiveEventCurrencies(Model.CurrencyId);

    void ShowTime(long secondsLeft)
    {
        // The answer may come after the popup has closed.
        if (Status == Status.Destroyed)
            return;
        // The seconds left become a point in time counted from now, and the notification makes the
        // view run its whole update again.
        ViewModel.Timer = TimeModel.FromSecondsFromNow(secondsLeft);
        ViewModel.NotifyChanged();
    }
}

/// <summary>Goes the way, or says why it is closed.</summary>
public sealed class NavigationPopupSectionController
    : BaseController<NavigationPopupSectionView, NavigationPopupSectionModel, NavigationPopupContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ButtonClicked, GoTo);
    }

    /// <summary>
    /// The tooltip is handed over as a callback, and its text comes from the same shortcut that was
    /// to be opened.
    /// </summary>
    void GoTo() => Context.Game.ShortcutManager.Open(Model.SectionContentModel.Shortcut, OpenTooltip);

    void OpenTooltip() => View.OpenTooltip(ShortcutHelper.GetTooltipTextOnGoalFail(Model.SectionContentModel.Shortcut));
}
