using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;

namespace Tarnhook.Features.MainScreen;

/// <summary>The stars of this fishery, on the way to the next reward; a click shows the ladder.</summary>
[MainScreenElement(ElementType.CollectionsButton)]
sealed class CollectionsButtonFacadeBehaviour() : RoundButtonFacade<CollectionsButtonController>("star")
{
    public override bool ShouldBeInited =>
        LiveContent.StarMeterSettings is { Enabled: true, MainscreenWidgetEnabled: true };
}

public sealed class CollectionsButtonController : RoundButtonController
{
    StarMeterModel? Stars =>
        Context.Game.StarMeterManager.GetStarMeter(Context.Game.FisheryManager.CurrentFisheryModel?.Id);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        foreach (var meter in Context.Game.StarMeterManager.AllStarMeters)
            ModelObserver.Observe(meter, Refresh);
    }

    protected override void Fill(RoundButtonViewModel viewModel)
    {
        SetActiveState(Stars is { Enabled: true });
        if (Stars is not { } stars)
            return;
        var threshold = stars.CurrentThreshold;
        viewModel.Notification = Context.Game.StarMeterManager.UnclaimedRewardNotification;
        viewModel.IsReady = threshold.CanBeClaimed;
        viewModel.Text =
            threshold.StarsNeeded > 0 ? $"{threshold.StarsAchieved} / {threshold.StarsNeeded}"
            // Until the server has told of the steps, all of them would stand here.
            : stars.Thresholds.Count == 0 ? ""
            : $"{stars.Points} / {stars.MaxPoints}";
    }

    protected override void OnClicked()
    {
        var isFilled = Stars is { CurrentThreshold.CanBeClaimed: true };
        var hasBadge = Stars?.UnclaimedFishRewardsCounter.GetAmountNotification() > 0;
        Context.Game.StarMeterManager.OpenStarMeterWindow(
            (isFilled, hasBadge) switch
            {
                (true, true) => StarMeterWindowEnterSource.MAINSCREEN_STAR_FILLED_HAS_BADGE,
                (true, false) => StarMeterWindowEnterSource.MAINSCREEN_STAR_FILLED_NO_BADGE,
                (false, true) => StarMeterWindowEnterSource.MAINSCREEN_STAR_NOT_FILLED_HAS_BADGE,
                _ => StarMeterWindowEnterSource.MAINSCREEN_STAR_NOT_FILLED_NO_BADGE,
            }
        );
    }
}
