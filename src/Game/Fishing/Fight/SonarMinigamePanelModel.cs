using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Player;

namespace Tarnhook.Fishing.Fight;

/// <summary>What the sonar panel of a fight shows: next fish, previous fish, let go.</summary>
public sealed class SonarMinigamePanelModel(
    MinigameModel minigameModel,
    int recordForEquippedLure,
    bool releaseActive,
    BuffModel? sonarBuff
) : UpdatableModel
{
    bool cancelButtonEnabled = LiveContent.AutoSonarSettings.Enabled;
    bool autoSonarAvailable;
    bool autoSonarActive;

    public OrderedDelegate OnAutoSonarStateUpdated { get; } = new();
    public OrderedDelegate OnSonarButtonsVisibilityUpdated { get; } = new();
    public OrderedDelegate OnNextButtonEnabledStateUpdated { get; } = new();
    public OrderedDelegate OnBacktrackButtonEnabledStateUpdated { get; } = new();
    public OrderedDelegate OnCancelButtonEnabledStateUpdated { get; } = new();
    public OrderedDelegate OnStateChangedToWaitForAction { get; } = new();

    public bool NewSonarAnimationPlayed { get; private set; }
    public bool SonarButtonsVisible { get; private set; } = true;

    /// <summary>It is looking, or has just found: until the panel shows that it has stopped.</summary>
    public bool WasAutoSonarActive { get; set; }
    public bool ShowNextButton
    {
        // A lure that is used up, or whose time has ended, brings no other fish.
        get => field && EquippedLure is not { Limit.Usable: false };
        private set;
    } = true;
    public bool NextButtonEnabled { get; private set; } = !LiveContent.AutoSonarSettings.Enabled;
    public bool BacktrackButtonEnabled { get; private set; }
    public bool AutoSonarButtonPressed { get; private set; }
    public bool BacktrackClicked { get; private set; }

    /// <summary>There is a fish to go back to.</summary>
    public bool HasSeenAnother { get; private set; }

    /// <summary>The sonar can look for a record by itself.</summary>
    public bool CanSearch => autoSonarAvailable;
    public bool IsSonarInfinite { get; private set; }

    /// <summary>After this one: each cast takes one, and so does each other fish that is looked for.</summary>
    public int SonarsLeft => sonarBuff?.Amount ?? 0;

    /// <summary>What another fish uses up, those first of which it takes most.</summary>
    public IReadOnlyList<(BuffModel Helper, int Uses)> Price { get; set; } = [];

    /// <summary>Points of the player's best fish of the kind that his lure brings; 0 while only others are there.</summary>
    public int RecordForEquippedLure =>
        EquippedLure?.Fish is { } kind && AllFish.Any(fish => fish.Fish?.Id == kind.Id) ? recordForEquippedLure : 0;
    public bool ReleaseActive => releaseActive;

    /// <summary>None for a player without a sonar.</summary>
    public AssetBundleEntryModel? Icon => sonarBuff?.IconFor(IsSonarInfinite);

    public bool IsSonarActive => SonarButtonsVisible && AllFish.Any(fish => fish.SonarModel.IsActive);
    public bool WasSonarActive => AllFish.Any(fish => fish.SonarModel.WasActive);
    public bool IsDreamFishingTriggered => minigameModel.DreamFishingTriggered;
    public LureModel? EquippedLure => minigameModel.EquippedLure;
    public MinigameStatus MinigameStatus => minigameModel.Status;
    public MinigameStatus PreviousMinigameStatus => minigameModel.PreviousStatus;
    public IReadOnlyList<MinigameFishModel> AllFish => minigameModel.AllFish;
    public bool AutoSonarActive => autoSonarActive;
    public bool AutoSonarAvailable => autoSonarAvailable || IsSonarInfinite;
    public bool CancelButtonEnabled => ReleaseActive && cancelButtonEnabled;
    public bool ShowBacktrackButton =>
        LiveContent.SonarSettings.BacktrackEnabled
        && IsSonarActive
        && !autoSonarActive
        && PreviousMinigameStatus != MinigameStatus.UNDEFINED
        && !BacktrackClicked;

    public void UpdateAutoSonarButtonPressedState(bool pressed) => AutoSonarButtonPressed = pressed;

    public void UpdateNextButtonEnabledState(bool enabled)
    {
        if (enabled == NextButtonEnabled)
            return;
        NextButtonEnabled = enabled;
        OnNextButtonEnabledStateUpdated.Invoke();
    }

    public void UpdateBacktrackButtonEnabledState(bool enabled)
    {
        if (enabled == BacktrackButtonEnabled)
            return;
        BacktrackButtonEnabled = enabled;
        OnBacktrackButtonEnabledStateUpdated.Invoke();
    }

    public void UpdateCancelButtonEnabledState(bool enabled)
    {
        cancelButtonEnabled = enabled;
        OnCancelButtonEnabledStateUpdated.Invoke();
    }

    public void UpdateSonarButtonsVisibility(bool visible)
    {
        if (visible == SonarButtonsVisible)
            return;
        SonarButtonsVisible = ShowNextButton = visible;
        OnSonarButtonsVisibilityUpdated.Invoke();
    }

    public void HideNextButton()
    {
        if (!ShowNextButton)
            return;
        ShowNextButton = false;
        OnSonarButtonsVisibilityUpdated.Invoke();
    }

    public void HideAndDeactivate()
    {
        SonarButtonsVisible = autoSonarAvailable = autoSonarActive = NewSonarAnimationPlayed = false;
        cancelButtonEnabled = LiveContent.AutoSonarSettings.Enabled;
        OnSonarButtonsVisibilityUpdated.Invoke();
    }

    public void UpdateAutoSonarAvailability(bool available)
    {
        if (available == autoSonarAvailable)
            return;
        autoSonarAvailable = available;
        OnAutoSonarStateUpdated.Invoke();
    }

    public void UpdateAutoSonarActiveState(bool active)
    {
        if (active == autoSonarActive)
            return;
        foreach (var fish in AllFish)
            fish.SonarModel.SetAutoSonarActiveState(active);
        autoSonarActive = active;
        WasAutoSonarActive |= active;
        OnAutoSonarStateUpdated.Invoke();
    }

    /// <summary>Another sonar has been used for this fish: it takes a moment.</summary>
    public bool SearchesAnew =>
        IsDreamFishingTriggered
        || LiveContent.SonarSettings.NewSonarEnabled && AllFish.Any(fish => fish.SonarModel.UseNewSonar);

    public void SetNewSonarAnimationPlayed(bool played) => NewSonarAnimationPlayed = played;

    public void SetInfiniteSonar(bool infinite) => IsSonarInfinite = infinite;

    public void NotifyBacktrackClicked() => (BacktrackClicked, HasSeenAnother) = (true, false);

    public void NotifyNextButtonClicked() => (BacktrackClicked, HasSeenAnother) = (false, true);

    public void OnFishingStarted() => NotifyChanged();
}
