using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

/// <summary>The one big button: fishing begins.</summary>
[MainScreenElement(ElementType.CastPanel)]
sealed class CastPanelFacadeBehaviour
    : DefaultElementFacadeBehaviour<CastPanelMsView, CastPanelMsViewModel, CastPanelMsController, MainScreenContext>
{
    protected override Template<CastPanelMsView> Template => CastPanelLayout.Element;
}

public sealed class CastPanelMsViewModel : BaseDynamicWindowElementViewModel
{
    /// <summary>An arrow shows the button to a player who has never caught a fish.</summary>
    public bool CastArrowActive { get; set; }

    /// <summary>How many more coins a happy hour brings, as a share.</summary>
    public float MoreCoins { get; set; }
}

public sealed class CastPanelMsView : BaseDynamicWindowElementView<CastPanelMsViewModel>
{
    public required TkButton castButton;
    public required Label moreCoinsText;

    [States("on", "off")]
    public required TarnhookStateSwitch castArrowStateSwitch;

    protected override bool IsFtueView => true;

    [States("on", "off")]
    public required TarnhookStateSwitch happyHourStateSwitch;

    public override void OnModelUpdated()
    {
        castArrowStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.CastArrowActive));
        happyHourStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.MoreCoins > 0));
        moreCoinsText.Text = Phrasel.GetPhrasel("happyHours.coins", MathF.Round(Model.MoreCoins * 100));
    }
}

/// <summary>Casts at a click, at the space bar, and by itself for a player who does not know yet how to begin.</summary>
public class CastPanelMsController
    : BaseDynamicWindowElementController<CastPanelMsView, MainScreenModel, CastPanelMsViewModel, MainScreenContext>
{
    TimerTask? autoCastTimer;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Context.Game.HappyHoursManager.Model, Refresh);
        ModelObserver.Observe(Context.Game.PlayerManager.Player.Equipment, Refresh);
    }

    void Refresh()
    {
        FillData(ViewModel);
        ViewModel.NotifyChanged();
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.castButton.OnClick, OnCastButtonClicked);
        Dispatcher.RegisterEvent(Context.Game.KeyboardManager.MainClicked, OnKey);
    }

    void OnKey()
    {
        // Whoever reads a signpost has not meant the water behind it.
        if (!Context.Game.GameStateMachine.HasJustLeft && Context.MainView?.Below<Signpost>() is null)
            OnCastButtonClicked();
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Refresh();
        CheckAutoCast();
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        // A fight must not begin behind another window.
        autoCastTimer?.Cancel();
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        autoCastTimer?.Cancel();
        autoCastTimer?.Dispose();
    }

    protected override CastPanelMsViewModel CreateViewModel()
    {
        var viewModel = base.CreateViewModel();
        FillData(viewModel);
        return viewModel;
    }

    protected virtual void FillData(CastPanelMsViewModel viewModel)
    {
        viewModel.CastArrowActive = HasNeverCaught && LiveContent.Settings.MainscreenCastArrowEnabled;
        viewModel.MoreCoins = Context.Game.HappyHoursManager.GetSoftCurrencyBonus(
            Context.Game.PlayerManager.Player.Equipment.LureModel
        );
        Context.Game.FisheryManager.SetGoldenLight(viewModel.MoreCoins > 0);
    }

    protected virtual void OnStartMiniGame()
    {
        if (Context.Game.FisheryManager.CurrentFisheryModel is { } fishery)
            Context.Game.FishingManager.StartMinigame(MinigameInitModel.FromMainScreen(fishery));
    }

    bool HasNeverCaught => Context.Game.PlayerManager.Player.Profile.CaughtFishAmount == 0;

    void OnCastButtonClicked()
    {
        autoCastTimer?.Cancel();
        // What the player has asked for before is on its way, and would open over the cast.
        if (Context.Game.LegacyWindowManager.IsBlocking || Context.Game.GameStateMachine.IsChanging)
            CheckAutoCast();
        else
        {
            if (ViewModel.CastArrowActive)
                Context.Game.StarMeterManager.NotifyPlayerStartFishingWithTutorialArrow();
            OnStartMiniGame();
        }
    }

    void CheckAutoCast()
    {
        var delay = LiveContent.Settings.AutoCastTime;
        if (delay < 0 || !HasNeverCaught)
            return;
        autoCastTimer ??= TimerTask.Create(OnCastButtonClicked, "MainScreenNewWindowTimer-autoCast", this);
        autoCastTimer.Schedule(delay);
    }
}
