using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fisheries;

/// <inheritdoc cref="StarMeterWindowState"/>
public sealed class StarMeterWindowController
    : BaseMainController<StarMeterWindow, StarMeterStateModel, StarMeterContext>
{
    FisheryListController fisheryListController = null!;

    /// <summary>The one that the player wants to see; its details may still be on their way.</summary>
    StarMeterModel? wanted;

    /// <summary>The player has come for his prize only, and goes back with it.</summary>
    bool isErrand;

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        fisheryListController = new();
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(
            fisheryListController,
            View.fisheryList,
            new FisheryListModel(
                [
                    .. Model.Collection.Select(meter => new FisheryWrapperModel(
                        meter.Fishery,
                        meter.UnclaimedRewardsCounter
                    )),
                ],
                Model.InitialFishery,
                StartFromTop: false
            )
        );
        Choose(Model.First);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(fisheryListController.OnFisherySelected, fishery => Choose(Of(fishery)));
        Dispatcher.RegisterEvent(View.claimThresholdReward, Claim);
        Dispatcher.RegisterEvent(View.claimFishReward, Claim);
        Dispatcher.RegisterEvent(View.claimAll, ClaimAll);
        Dispatcher.RegisterEvent(View.goFishing, GoFishing);
        Dispatcher.RegisterEvent(View.fishTapped, Context.Game.LureManager.OpenFishPreview);
        Dispatcher.RegisterEvent(View.showTutorial, ShowTutorial);
    }

    /// <summary>Whoever has pressed for his prize need not press for it again.</summary>
    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        isErrand = Model.TakesPrizes && View.claimAllButton.Node.Active;
        if (isErrand)
            ClaimAll();
    }

    StarMeterModel? Of(FisheryWrapperModel fishery) => Model.Collection.Find(meter => meter.Fishery == fishery.Fishery);

    /// <summary>The details of each fishery are asked for once.</summary>
    void Choose(StarMeterModel? meter)
    {
        wanted = meter;
        if (meter is null)
            return;
        if (Context.Loaded.Contains(meter))
            View.SetupCurrentStarMeter(meter);
        else
            Context.Game.StarMeterManager.Refresh(meter.Fishery.Id, found => OnLoaded(meter, found is not null));
    }

    void OnLoaded(StarMeterModel meter, bool isThere)
    {
        if (isThere)
            Context.Loaded.Add(meter);
        if (meter == wanted && Status != Status.Destroyed)
            View.SetupCurrentStarMeter(meter);
    }

    void Claim(StarMeterThresholdModel threshold)
    {
        if (wanted is { } meter && threshold.NeedClaim)
            Context.Game.StarMeterManager.ClaimRewardForThreshold(
                meter,
                threshold,
                // The step has shown what it brings: on to the pack.
                record =>
                    Context.Game.ClaimableRewardManager.ClaimReward(
                        Context.Game.RewardManager.Create(record),
                        autoClaim: false,
                        onFinish: null,
                        ClamRewardAdditionalFlags.ForceMainPartAutoClaim
                    )
            );
    }

    /// <summary>
    /// Cards for sizes need no window: the player sees on the spot what they are. He has pressed for all of them, so one
    /// size is taken after the other.
    /// </summary>
    void Claim(StarMeterFishModel fish)
    {
        if (fish.IsReadyToClaim)
            Context.Game.StarMeterManager.ClaimRewardForFish(
                fish,
                record =>
                {
                    Context.Game.ClaimableRewardManager.ClaimReward(
                        Context.Game.RewardManager.Create(record),
                        autoClaim: true
                    );
                    Claim(fish);
                }
            );
    }

    void ClaimAll()
    {
        if (wanted is { } meter)
            Context.Game.StarMeterManager.ClaimAllPendingRewards(meter, records => Show(meter, records));
    }

    void Show(StarMeterModel meter, List<ClaimableReward> records)
    {
        var rewards = records.ConvertAll(record => Context.Game.RewardManager.Create(record));
        // The cards of all fish are one entry, not one for each lure.
        foreach (var reward in rewards)
            reward?.MainPart.Description = new();
        Context.Game.ClaimableRewardManager.ShowRewards(
            rewards,
            autoClaim: false,
            groupUp: true,
            () => OnAllClaimed(meter)
        );
    }

    /// <summary>The fish went along: none of them has anything left.</summary>
    void OnAllClaimed(StarMeterModel meter)
    {
        foreach (var fish in meter.Fish.Where(fish => fish.IsReadyToClaim))
            fish.Update(new StarMeterClaimFishRewardReply());
        if (meter == wanted && Status != Status.Destroyed)
            View.SetupCurrentStarMeter(meter);
        if (isErrand)
            MainThread.Forget(GoBack());
        isErrand = false;
    }

    /// <summary>Once the reward has gone, and unless something else has come or the player has left himself.</summary>
    async Task GoBack()
    {
        do await Frames.Next();
        while (Context.Game.GameStateMachine is { IsReleased: false, IsChanging: true });
        if (Status != Status.Active)
            return;
        Context.Game.GameStateMachine.LeaveByItself(noticing: .7f);
        Context.GoBackToPreviousState();
    }

    void GoFishing()
    {
        if (wanted is { Fishery.IsUnlocked: true } meter)
            Context.Game.FisheryManager.ChangeFisheryAndDownloadAssets(
                meter.Fishery.Id,
                () =>
                {
                    Context.Game.StarMeterManager.UpdateShowTutorialArrowOnMainscreen(true);
                    // Also when another window has led here.
                    if (Status == Status.Active)
                        Context.Game.MainScreenWindowManager.BackToCast();
                }
            );
    }

    void ShowTutorial() =>
        Context.ChangeState<StarMeterTutorialWindowState, StarMeterTutorialModel>(new(CanClose: true));
}
