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

    [States(Basic, "InActive", "LevelLock", "FishAndLevelLock")]
    public required TarnhookStateSwitch lockStateSwitch;

    [States("Visible", "Hidden")]
    public required TarnhookStateSwitch selectedStateSwitch;

    /// <summary>Whoever shows the list hears of the press.</summary>
    public Action<FisheryWrapperModel>? Picked { get; set; }

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        if (Model is null)
            return;
        fisheryIcon.Setup(Model.Icon?.ToDefaultEntry());
        fisheryName.Setup(Model.TitleId);
        selectedStateSwitch.ChangeState(Model.Selected ? "Visible" : "Hidden");
        ShowLock(Model.Fishery);
        var stars = Model.Fishery.StarMeter;
        starMeterStarsText.Node.Active = Model.Fishery.IsUnlocked && stars is { Enabled: true };
        starMeterStarsText.Text = $"{stars?.Points} / {stars?.MaxPoints}";
        if (notification.Live is not { } badge)
            return;
        var waiting = Model.NotificationCounter?.GetAmountNotification() ?? 0;
        badge.Node.Parent!.Active = waiting > 0 && Model.Fishery.IsUnlocked;
        badge.Text = waiting.ToString();
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, OnClick);
    }

    void OnClick() => Picked?.Invoke(Model);

    void ShowLock(FisheryModel fishery)
    {
        var missing = fishery.MinimalNumberFishCaught - fishery.CaughtFishOnAllFisheries;
        levelLockText.Text =
            fishery.IsUnlocked ? ""
            : fishery.IsLockedByLevel
                ? Phrasel.GetPhrasel("fishery_collection_level_locked").Replace("{level}", $"{fishery.MinimalLevel}")
            : missing > 0 ? Phrasel.GetPhrasel("additional_fishery_req_fish_caught").Replace("{value}", $"{missing}")
            : "";
        lockStateSwitch.ChangeState(
            !fishery.IsActive ? "InActive"
            : fishery.IsUnlocked ? Basic
            : fishery.IsLockedByFishCaught ? "FishAndLevelLock"
            : "LevelLock"
        );
    }
}
