using Tarnhook.Analytics;
using Tarnhook.Content;
using Tarnhook.Features.Account;
using Tarnhook.Features.Consent;
using Tarnhook.Features.Inbox;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Rendering.Quality;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Options;

/// <summary>The services of the settings window.</summary>
public sealed class PlayerSettingsContext : TarnhookContext;

/// <summary>What the player has chosen when the window opens.</summary>
public sealed class PlayerSettingsModel(PlayerPreferences preferences, int playerNumber) : UpdatableModel
{
    public PlayerPreferences Preferences => preferences;
    public string PlayerId { get; } = playerNumber.ToString();
    public LanguageContentModel Language { get; } = LiveContent.GetLanguage(Phrasel.Language);
}

/// <summary>Sound, picture, language, and how the player reels.</summary>
public sealed class PlayerSettingsWindowState
    : BaseWindowState<
        PlayerSettingsWindowState,
        PlayerSettingsController,
        PlayerSettingsView,
        PlayerSettingsModel,
        PlayerSettingsContext
    >;

public sealed class PlayerSettingsView : BaseMainView<PlayerSettingsModel>
{
    public required TkButton closeButton;
    public required ToggleButton soundButton;
    public required ToggleButton musicButton;
    public required VolumeSlider effectsVolume;
    public required VolumeSlider musicVolume;
    public required VolumeSlider airVolume;
    public required ToggleButton fullScreenButton;
    public required TkButton qualityButton;
    public required Label currentQualityText;

    /// <summary>How richly the game can be painted. Those that would change nothing on this machine are hidden.</summary>
    public required TooltipElement qualities;
    public required (QualityLevel Level, TkButton Button)[] qualityButtons;

    /// <summary>On for kilograms.</summary>
    public required ToggleButton measurementSystemToggle;

    /// <summary>On for a button to hold, off for a slider to pull.</summary>
    public required ToggleButton gameModeToggle;
    public required ToggleButton vipStatusButton;
    public required ToggleButton linksToggle;
    public required ToggleButton diaryToggle;

    /// <summary>What it is, and where it lies.</summary>
    public required Label diaryText;
    public required TkButton languageButton;
    public required Label currentLanguageText;
    public required TkButton helpButton;

    /// <summary>What it opens: every way to an answer that there is.</summary>
    public required TooltipElement help;
    public required TkButton openHelpCenterButton;
    public required TkButton talkButton;
    public required TkButton openFBGroupButton;
    public required TkButton discordButton;
    public required TkButton privacyPolicyButton;
    public required TkButton adoButton;
    public required TkButton restoreTransactionsButton;
    public required TkButton copyUserIdButton;
    public required Label playerIdText;
    public required Label versionText;
    public required TkButton deleteAccountButton;
    public required LoginDeviceElement loginDevice;

    bool wasFullScreen;

    /// <summary>Keys change it, too.</summary>
    protected override void EachFrame()
    {
        if (wasFullScreen != Screen.FullScreen)
            fullScreenButton.IsToggled = wasFullScreen = Screen.FullScreen;
    }

    protected override void OnModelChanged(PlayerSettingsModel? oldModel, PlayerSettingsModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var preferences = newModel.Preferences;
        soundButton.IsToggled = preferences.SoundEnabled;
        musicButton.IsToggled = preferences.MusicEnabled;
        effectsVolume.Value = preferences.EffectsVolume;
        musicVolume.Value = preferences.MusicVolume;
        airVolume.Value = preferences.AirVolume;
        fullScreenButton.IsToggled = Screen.FullScreen;
        measurementSystemToggle.IsToggled =
            preferences.MeasuremementSystem == PlayerPreferences.DEFAULT_MEASUREMENT_SYSTEM;
        gameModeToggle.IsToggled = preferences.MinigameMode != MinigameMode.SLIDER;
        vipStatusButton.IsToggled = preferences.VipStatusEnabled;
        linksToggle.IsToggled = DeeplinkManager.IsAllowed;
        diaryToggle.IsToggled = Diary.HasAgreed;
        diaryText.Text = Phrasel.GetPhrasel("settings.diary.about", Diary.ShownFolder);
        languageButton.Interactable = LiveContent.AllLanguages.Count > 1;
        currentLanguageText.Text = Texts.Get(newModel.Language.TranslationId);
        playerIdText.Text = newModel.PlayerId;
        versionText.Text = Phrasel.GetPhrasel("settings.version", Config.VersionName);
        copyUserIdButton.Interactable = true;
        deleteAccountButton.Node.Active = LiveContent.Settings.DeleteAccountButtonVisible;
        openFBGroupButton.Node.Active = Helper.CheckURLValid(LiveContent.Settings.FacebookGroupLink);
        discordButton.Node.Active = Helper.CheckURLValid(LiveContent.Settings.DiscordUrl);
        privacyPolicyButton.Node.Active = PublishedPage.Terms.IsThere;
        adoButton.Node.Active = PublishedPage.Privacy.IsThere;
        restoreTransactionsButton.Node.Active = LiveContent.Settings.CanRestoreTransactions;
        Fit(help, talkButton);
        foreach (var (level, button) in qualityButtons)
            button.Node.Active = QualityManager.Choices.Contains(level);
        Fit(qualities, qualityButtons[0].Button);
    }

    public void ShowQuality(QualityLevel chosen)
    {
        foreach (var (level, button) in qualityButtons)
        {
            button.Get<ButtonFace>()!.Tone = level == chosen ? Skin.Green : Skin.Blue;
            if (level == chosen)
                currentQualityText.Text = button.Below<Label>()!.Text;
        }
    }

    /// <summary>As high as its choices.</summary>
    static void Fit(TooltipElement panel, TkButton first) =>
        panel.Node.SetSize(null, 20 + 72 * first.Node.Parent!.Children.Count(each => each.Active));
}

/// <summary>Every choice counts at once, and the server hears of those that matter to it.</summary>
public sealed class PlayerSettingsController
    : BaseMainController<PlayerSettingsView, PlayerSettingsModel, PlayerSettingsContext>
{
    /// <summary>As reports name them.</summary>
    static readonly Dictionary<PlayerPreference, string> optionNames = new()
    {
        [PlayerPreference.SOUND_ENABLED] = "sound",
        [PlayerPreference.VIBRATIONS_ENABLED] = "vibration",
        [PlayerPreference.VIP_STATUS_ENABLED] = "vipStatus",
    };

    PlayerPreferences Preferences => Context.Game.PlayerPreferencesManager.Preferences;
    AccountManager Accounts => Context.Game.AccountManager;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.closeButton.OnClick, Context.GoBackToPreviousState);
        RegisterSound();
        RegisterDisplay();
        RegisterPlay();
        RegisterHelp();
        RegisterAccount();
    }

    void RegisterSound()
    {
        Dispatcher.RegisterEvent(
            View.soundButton.OnClick,
            () =>
                Change(
                    PlayerPreference.SOUND_ENABLED,
                    p => p.SoundEnabled,
                    (p, on) => p.SoundEnabled = on,
                    View.soundButton.IsToggled
                )
        );
        Dispatcher.RegisterEvent(View.musicButton.OnClick, () => Preferences.MusicEnabled = View.musicButton.IsToggled);
        Dispatcher.RegisterEvent<float>(
            View.effectsVolume.Changed,
            volume =>
            {
                Preferences.EffectsVolume = volume;
                // He hears what he sets.
                Sound.PlaySmall("tab");
            }
        );
        Dispatcher.RegisterEvent<float>(View.musicVolume.Changed, volume => Preferences.MusicVolume = volume);
        Dispatcher.RegisterEvent<float>(View.airVolume.Changed, volume => Preferences.AirVolume = volume);
    }

    void RegisterDisplay()
    {
        Dispatcher.RegisterEvent(
            View.fullScreenButton.OnClick,
            () => Display.SetFullScreen(View.fullScreenButton.IsToggled)
        );
        foreach (var (level, button) in View.qualityButtons)
            Dispatcher.RegisterEvent(button.OnClick, () => Choose(level));
        Dispatcher.RegisterEvent(View.languageButton.OnClick, ChangeLanguage);
    }

    void RegisterPlay()
    {
        Dispatcher.RegisterEvent(
            View.measurementSystemToggle.OnClick,
            () =>
                Change(
                    PlayerPreference.MEASUREMENT_SYSTEM,
                    p => p.MeasuremementSystem,
                    (p, units) => p.MeasuremementSystem = units,
                    View.measurementSystemToggle.IsToggled ? PlayerPreferences.DEFAULT_MEASUREMENT_SYSTEM : "imperial"
                )
        );
        Dispatcher.RegisterEvent(
            View.gameModeToggle.OnClick,
            () =>
                Change(
                    PlayerPreference.MINIGAME_MODE,
                    p => p.MinigameMode,
                    (p, mode) => p.MinigameMode = mode,
                    View.gameModeToggle.IsToggled ? MinigameMode.BUTTON : MinigameMode.SLIDER
                )
        );
    }

    void RegisterHelp()
    {
        Help(View.openHelpCenterButton, Context.Game.HelpshiftManager.ShowFAQs);
        Help(View.talkButton, () => Context.Game.InboxManager.Open(InboxTabs.LiveChat));
        Help(View.openFBGroupButton, () => Helper.OpenURL(LiveContent.Settings.FacebookGroupLink));
        Help(View.discordButton, () => Helper.OpenURL(LiveContent.Settings.DiscordUrl));
        Help(View.privacyPolicyButton, PublishedPage.Terms.Open);
        Help(View.adoButton, PublishedPage.Privacy.Open);
        Help(View.restoreTransactionsButton, Context.Game.PaymentManager.RestoreTransactions);
    }

    void RegisterAccount()
    {
        Dispatcher.RegisterEvent(
            View.vipStatusButton.OnClick,
            () =>
                Change(
                    PlayerPreference.VIP_STATUS_ENABLED,
                    p => p.VipStatusEnabled,
                    (p, on) => p.VipStatusEnabled = on,
                    View.vipStatusButton.IsToggled
                )
        );
        Dispatcher.RegisterEvent(
            View.linksToggle.OnClick,
            () => DeeplinkManager.IsAllowed = View.linksToggle.IsToggled
        );
        Dispatcher.RegisterEvent(View.diaryToggle.OnClick, () => Diary.HasAgreed = View.diaryToggle.IsToggled);
        Dispatcher.RegisterEvent(View.copyUserIdButton.OnClick, CopyPlayerId);
        Dispatcher.RegisterEvent(View.deleteAccountButton.OnClick, Accounts.AskToDelete);
        Dispatcher.RegisterEvent(View.loginDevice.login, () => Accounts.AuthenticateSocial(silent: false, force: true));
        Dispatcher.RegisterEvent(View.loginDevice.logout, () => Accounts.LogOut());
        // Whoever has just signed in here is asked here.
        Dispatcher.RegisterEvent<AccountLinkMessage>(
            Accounts.LinkAccount,
            message => message.ShowMessageFromPlayerSettings(Context.Game)
        );
    }

    void Help(TkButton button, Action open) =>
        Dispatcher.RegisterEvent(
            button.OnClick,
            () =>
            {
                View.help.Hide();
                open();
            }
        );

    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.ShowQuality(Context.Game.QualityManager.Choice);
        View.linksToggle.Node.Parent!.Active = LinkOwner.CanBeSet && Accounts.Platform is null;
        View.loginDevice.Platform = Accounts.Platform;
        View.loginDevice.Setup(
            new LoginSocialModel
            {
                IsLogged = Accounts.IsAccountLinked,
                PlayerName = Context.Game.PlayerManager.Player.Profile.Name,
            }
        );
    }

    void Choose(QualityLevel quality)
    {
        View.qualities.Hide();
        Context.Game.QualityManager.Choose(quality);
        View.ShowQuality(quality);
    }

    void Change<T>(PlayerPreference which, Func<PlayerPreferences, T> get, Action<PlayerPreferences, T> set, T value)
    {
        var old = get(Preferences);
        set(Preferences, value);
        if (value is bool isOn)
            Context.Game.AnalyticsManager.LogOptionChange(optionNames[which], isOn);
        Context.Game.PlayerPreferencesManager.NotifyPlayerPreferenceUpdate(which, old?.ToString(), value?.ToString());
    }

    void ChangeLanguage() =>
        Context.ChangeState<ChooseLanguageWindowState, ChooseLanguageModel>(
            new([.. LiveContent.AllLanguages], Model.Language)
        );

    void CopyPlayerId()
    {
        Desktop.Clipboard = Model.PlayerId;
        View.copyUserIdButton.Interactable = false;
        View.ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(View.copyUserIdButton, "player_id_copied", true, TooltipPosition.Left),
            nonBlocking: true
        );
    }
}

/// <summary>How the window lies on the screen; kept for the next start.</summary>
public static class Display
{
    const string FullScreen = "display.fullScreen";

    public static void SetFullScreen(bool on)
    {
        Screen.FullScreen = on;
        Prefs.Set(FullScreen, on ? 1 : 0);
    }

    /// <summary>F11 and Alt with Enter, as in other games.</summary>
    public static void ReadKeys()
    {
        if (Keyboard.Down(KeyCode.F11) || Keyboard.HoldsAlt && Keyboard.Down(KeyCode.Return))
            SetFullScreen(!Screen.FullScreen);
    }

    /// <summary>As the player left it.</summary>
    public static void Restore() => Screen.FullScreen = Prefs.Int(FullScreen) == 1;
}
