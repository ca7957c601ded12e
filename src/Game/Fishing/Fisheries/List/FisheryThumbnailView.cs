using System.Numerics;
using Tarnhook.Features.Boats;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>One fishery of a list: its picture and name, and what it takes to get there.</summary>
public sealed class FisheryThumbnailView : BaseUpdatableView<FisheryWrapperModel>
{
    const string Basic = "Basic";

    public required PhraselText fisheryName;
    public required LoadableImage fisheryIcon;
    public required TkButton button;

    /// <summary>The level or the catches that are missing.</summary>
    public required Label levelLockText;
    public required Label starMeterStarsText;

    /// <summary>How many lures can be upgraded.</summary>
    public Label? notification;

    /// <summary>Until a season begins or ends.</summary>
    public TimerTextCanvas? timer;

    /// <summary>Lies where the player is.</summary>
    public BoatHere? boat;

    /// <summary>Tells why a water comes and goes.</summary>
    public TkButton? hintButton;

    [States(Basic, "InActive", "LevelLock", "FishAndLevelLock", "TimeLock", "TimeUnlock")]
    public required TarnhookStateSwitch lockStateSwitch;

    [States("Visible", "Hidden")]
    public required TarnhookStateSwitch selectedStateSwitch;

    /// <summary>Records of its fish make the player stronger.</summary>
    [States("on", "off")]
    public required TarnhookStateSwitch hasPowerScoreBonusStateSwitch;

    /// <summary>The key of what it tells; none where there is nothing to explain.</summary>
    public string? Hint
    {
        get;
        set
        {
            field = value;
            hintButton.Live?.Node.Active = value is not null;
        }
    }

    /// <summary>For those of which the chosen one is larger.</summary>
    public Func<bool, Vector2>? SizeOf { get; init; }

    /// <summary>Whoever shows the list hears of the press.</summary>
    public Action<FisheryWrapperModel>? Picked { get; set; }

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        if (Model is null)
            return;
        if (SizeOf?.Invoke(Model.Selected) is { } size)
            Node.SetSize(size.X, size.Y);
        fisheryIcon.Setup(Model.Icon?.ToDefaultEntry());
        fisheryName.Setup(Model.TitleId);
        boat.Live?.Show(Model.Fishery.Id);
        selectedStateSwitch.ChangeState(Model.Selected ? "Visible" : "Hidden");
        hasPowerScoreBonusStateSwitch.Show(
            Model.Fishery.ContentItem.CountFishRankToPowerScore
                && !LockFeature.GetLockModel(LockFeatureType.POWER_SCORE).Locked
        );
        ShowLock(Model.Fishery);
        var stars = Model.Fishery.StarMeter;
        starMeterStarsText.Node.Active =
            Model.Fishery is { IsUnlocked: true, StarsEnabled: true } && stars is { Enabled: true };
        starMeterStarsText.Text = $"{stars?.Points} / {stars?.MaxPoints}";
        if (notification.Live is not { } badge)
            return;
        var waiting = Model.NotificationCounter?.GetAmountNotification() ?? 0;
        badge.Node.Parent!.Active = waiting > 0;
        badge.Text = waiting.ToString();
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, OnClick);
        Listen(
            hintButton.Live?.OnClick,
            () => ControlAccess?.Overlay?.ShowTooltip(TooltipModel.CreateWithText(hintButton!, Hint!, true), true)
        );
    }

    void OnClick() => Picked?.Invoke(Model);

    void ShowLock(FisheryModel fishery)
    {
        var missing = fishery.MinimalNumberFishCaught - fishery.CaughtFishOnAllFisheries;
        List<string> needs = [];
        if (!fishery.IsUnlocked && fishery.IsLockedByLevel)
            needs.Add(
                Phrasel
                    // A level alone would promise that it opens then. The narrow ones have no room for more.
                    .GetPhrasel(
                        fishery.Type == FisheryType.SEASONAL && (SizeOf is null || Model.Selected)
                            ? "fishery.levelInSeason"
                            : "fishery_collection_level_locked"
                    )
                    .Replace("{level}", $"{fishery.MinimalLevel}")
            );
        if (!fishery.IsUnlocked && missing > 0)
            needs.Add(
                Phrasel.GetPhrasel("additional_fishery_req_fish_caught", missing).Replace("{value}", $"{missing}")
            );
        var state = StateOf(fishery);
        if (state == "InActive" && fishery.Type != FisheryType.SEASONAL)
            needs.Clear();
        else if (state == "InActive" && needs.Count == 0)
            needs.Add(Phrasel.GetPhrasel("fishery.offSeason"));
        levelLockText.Text = string.Join(", ", needs);
        lockStateSwitch.ChangeState(state);
        if (
            timer.Live is not { } countdown
            || fishery.Season is not { } season
            || state is not ("TimeLock" or "TimeUnlock")
        )
            return;
        var isAway = state == "TimeLock";
        // Alone it could be how long it is still open.
        countdown.prefix.normal = isAway ? new() { phraselId = "fishery.opensIn", appendixSpaces = 1 } : new();
        countdown.SetupTimestamp(
            Timer.TimeFromStart + (isAway ? season.TimeToStart : season.TimeToEnd) - season.SecondsSinceUpdate
        );
    }

    static string StateOf(FisheryModel fishery) =>
        !fishery.IsActive ? "InActive"
        : fishery.IsUnlocked
            ? fishery.IsPartOfSeason ? "TimeUnlock"
                : Basic
        // Nobody gets there now, however far he has come.
        : fishery is { Type: FisheryType.SEASONAL, IsPartOfSeason: false } ? "InActive"
        : fishery.IsLockedByFishCaught ? "FishAndLevelLock"
        : fishery.IsLockedByLevel ? "LevelLock"
        : fishery.IsPartOfSeason ? "TimeLock"
        : "InActive";
}
