using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Guests;

// From the press on a button until the winnings lie in their panel.
public sealed partial class WheelOfFortuneMainController
{
    const float LongestSingleSpin = 2;

    /// <summary>From the request until everything of it has been shown.</summary>
    bool isSpinning;

    /// <summary>The server has not said yet what the wheel brings.</summary>
    bool isAsking;
    bool isRewardAnimationsOngoing;
    bool wasSpinningSkipped;
    int spinRequestedAtSpinsCount;
    string? wheelIdRequestedToShowAfterSpin;

    /// <summary>What the fields have brought, until a stop has shown it.</summary>
    readonly List<ClaimableRewardModel> fieldRewards = [];

    void OnManualSpinWheelClicked()
    {
        if (ViewModel.IsAutospinsOn)
            CancelAutospins();
        else
            OnSpinWheelClicked();
    }

    void OnManualMultiSpinWheelClicked()
    {
        if (ViewModel.IsAutospinsOn)
            CancelAutospins();
        else if (View.SelectedMultispinDefinition is { } bet)
            Start(bet.MultiRandomCount, bet.PriceContentModel, bet);
    }

    void AutoSpinStartedClicked()
    {
        if (!Selected.EnableAutospins || isSpinning)
            return;
        ViewModel.IsAutospinsOn = true;
        View.SetSingleSpinAutospins(true);
        OnSpinWheelClicked();
    }

    void OnStopAutospinClicked() => CancelAutospins();

    void CancelAutospins()
    {
        if (!ViewModel.IsAutospinsOn)
            return;
        ViewModel.IsAutospinsOn = false;
        View.CancelAutospins();
    }

    void OnSpinWheelClicked() => Start(1, Selected.PriceModel, null);

    /// <summary>Looks into the wallet first.</summary>
    /// <param name="bet">None for a single spin.</param>
    void Start(int count, PriceContentModel? price, WheelMultiSpinDefinitionModel? bet)
    {
        var wheel = Selected;
        if (isSpinning || isSwitching || isClosing || price is null)
            return;
        if (!wheel.IsActive)
        {
            CancelAutospins();
            MainThread.Forget(SwitchToNext(null));
            return;
        }
        if (bet is null ? wheel.SpinsLeft == 0 : !wheel.CheckAllowMultiRandom(count))
        {
            CancelAutospins();
            return;
        }
        Context.Game.ShopManager.CheckResources(
            price,
            _ => Request(wheel, count, bet),
            CancelAutospins,
            ShopEnterModel.FromResourceDeficiency.ToFortuneWheel()
        );
    }

    /// <summary>The wheel turns before the server has answered.</summary>
    void Request(SingleWheelOfFortuneModel wheel, int count, WheelMultiSpinDefinitionModel? bet)
    {
        if (isSpinning)
            return;
        (isSpinning, isAsking, wasSpinningSkipped, wheelIdRequestedToShowAfterSpin) = (true, true, false, null);
        spinRequestedAtSpinsCount = wheel.Spins;
        fieldRewards.Clear();
        BlockInput(true);
        View.characterImage.Feel(Mood.Plays, .9f);
        spinController.SetFastAnimations(bet is not null || ViewModel.IsAutospinsOn);
        spinController.StartSpinAnimations(
            count,
            () => MainThread.Forget(OnSpinAnimationsEnded(wheel)),
            () => specialRewardController.AnimateIncreaseSpins(count, wasSpinningSkipped),
            bet?.SingleSpinAnimationTimeClamp ?? LongestSingleSpin
        );
        if (bet is null)
            Wheels.SendSpinWheelRequest(wheel, GetCancellationTokenOnRelease());
        else
            Wheels.SendMultiSpinWheelRequest(wheel, bet, GetCancellationTokenOnRelease());
    }

    void OnSpinWheelReply(SpinWheelReply reply, SingleWheelOfFortuneModel spunWheel) =>
        Finish(spunWheel, [reply.spinResult!.fieldId], reply.wheel);

    void OnMultiSpinWheelReply(MultiSpinWheelReply reply, SingleWheelOfFortuneModel spunWheel) =>
        Finish(spunWheel, reply.fieldIds, reply.wheel);

    void Finish(SingleWheelOfFortuneModel wheel, IEnumerable<string?> fieldIds, FortuneWheel? next)
    {
        isAsking = false;
        fieldRewards.AddRange(Wheels.CurrentFieldRewardsToClaim);
        rewardsPanelController.Expect([.. fieldRewards, .. Guaranteed(wheel)]);
        if (next is not null && next.wheelId != wheel.WheelId)
            wheelIdRequestedToShowAfterSpin = next.wheelId;
        spinController.FinishSpin(
            fieldIds.Select(id => wheel.Fields.FindIndex(field => field.Id == id)).Where(index => index >= 0)
        );
    }

    /// <summary>Nothing was paid; the wheel rolls out, and the player hears why nothing came.</summary>
    void OnSpinFailed()
    {
        isAsking = false;
        CancelAutospins();
        spinController.Abort();
        View.characterImage.Feel(Mood.Sorry, 2.5f);
        Context.Game.ToastManager.ShowTextToast("wheel.failed");
    }

    void OnSingleSpinStoppedOnField(int fieldIndex, int spinNumberInMultispin, SingleWheelOfFortuneModel wheel)
    {
        int spins = spinRequestedAtSpinsCount + spinNumberInMultispin;
        List<(ClaimableRewardModel, BaseRewardElement)> won = [];
        AddWon(won, fieldIndex);
        if (wheel.IsSureAt(spins) && Guaranteed(wheel).FirstOrDefault() is { } sure)
            won.Add((sure, specialRewardController.GetRewardElement()));
        MainThread.Forget(Show(won, () => specialRewardController.RefreshRewardAfterSingleSpin(spins)));
    }

    /// <summary>The one that holds what lies on the field: a server may name them in another order than the fields.</summary>
    void AddWon(List<(ClaimableRewardModel, BaseRewardElement)> won, int fieldIndex)
    {
        if (fieldRewards.Count == 0)
            return;
        var element = spinController.GetRewardElementByIdx(fieldIndex);
        var index = fieldRewards.FindIndex(reward =>
            reward.Summary.Items.Exists(item =>
                item.PackElement == element.Model?.PackElement && item.Amount == element.Model?.Amount
            )
        );
        var reward = fieldRewards[Math.Max(0, index)];
        fieldRewards.Remove(reward);
        won.Add((reward, element));
    }

    /// <summary>What no field has shown is the player's, too.</summary>
    void TakeTheRest()
    {
        fieldRewards.ForEach(rewardsPanelController.Add);
        fieldRewards.Clear();
    }

    /// <summary>Granted, and not in the panel yet.</summary>
    IEnumerable<ClaimableRewardModel> Guaranteed(SingleWheelOfFortuneModel wheel) =>
        wheel.GuaranteedRewardsToClaim.Where(each =>
            !each.FullClaimed && !rewardsPanelController.RewardsToClaim.Contains(each)
        );

    /// <summary>Money is the player's at once; everything else flies to the panel and waits there.</summary>
    async Task Show(List<(ClaimableRewardModel Reward, BaseRewardElement Element)> won, Action? onLifted = null)
    {
        if (won.Count == 0)
            return;
        isRewardAnimationsOngoing = true;
        View.characterImage.Feel(Mood.Cheers, 1.4f);
        try
        {
            foreach (var (reward, element) in won)
                if (element.Model?.ResourceId is null)
                    rewardsPanelController.Add(reward);
                else
                    rewardsPanelController.TakeMoney(reward);
            var flights = View.rewardMover.Run(won.Select(each => each.Element), GetCancellationTokenOnRelease());
            rewardsPanelController.NotifyRewardsAdded();
            onLifted?.Invoke();
            await flights;
        }
        finally
        {
            isRewardAnimationsOngoing = false;
        }
    }

    async Task OnSkipAnimationsAndClaimRequested(List<int> remainingFields, SingleWheelOfFortuneModel wheel)
    {
        wasSpinningSkipped = true;
        specialRewardController.AnimateIncreaseSpins(remainingFields.Count, true);
        List<(ClaimableRewardModel, BaseRewardElement)> won = [];
        foreach (int field in remainingFields)
            AddWon(won, field);
        won.AddRange(Guaranteed(wheel).Select(each => (each, specialRewardController.GetRewardElement())));
        await Show(won);
    }

    /// <summary>Whoever leaves does not have to wait until the wheel has shown it all.</summary>
    async Task TakeWhatIsDrawn()
    {
        await Frames.Until(() => !isAsking, GetCancellationTokenOnRelease());
        TakeTheRest();
        foreach (var sure in Selected.GuaranteedRewardsToClaim.Where(each => !each.FullClaimed))
            rewardsPanelController.Add(sure);
    }

    async Task OnSpinAnimationsEnded(SingleWheelOfFortuneModel wheel)
    {
        var token = GetCancellationTokenOnRelease();
        try
        {
            await Frames.Until(() => !isRewardAnimationsOngoing, token);
            if (fieldRewards.Count > 0)
            {
                TakeTheRest();
                rewardsPanelController.NotifyRewardsAdded();
            }
            View.UpdatePartOfViewAfterSpinFinish();
            specialRewardController.UpdateSpecialRewardViewModelFromCurrentModel(wheel);
            spinController.RefreshSlots();
            UpdateMultiRandomBet();
            if (wheelIdRequestedToShowAfterSpin is not null || !wheel.IsActive || wheel.SpinsLeft == 0)
            {
                CancelAutospins();
                isSpinning = false;
                await SwitchToNext(wheelIdRequestedToShowAfterSpin);
            }
        }
        catch (OperationCanceledException)
        {
            return;
        }
        finally
        {
            isSpinning = false;
            if (!token.IsCancellationRequested)
                BlockInput(false);
        }
        if (!ViewModel.IsAutospinsOn)
            return;
        // Without tokens it just ends: nobody has asked where there are more.
        if (Selected.Price is { } price && Context.Game.ShopManager.HasResources(price))
            OnSpinWheelClicked();
        else
            CancelAutospins();
    }

    void OnChangeBetClicked()
    {
        int next = ViewModel.BetIndex.Value + 1;
        ViewModel.BetIndex.Value = Selected.IsMultiSpinDefinitionAvailable(next) ? next : 0;
    }

    /// <summary>The largest that there are still spins for.</summary>
    void UpdateMultiRandomBet()
    {
        if (Selected.AllowMultiRandom && !Selected.IsMultiSpinDefinitionAvailable(ViewModel.BetIndex.Value))
            ViewModel.BetIndex.Value = Math.Max(
                0,
                Selected.MultiSpinDefinitions.FindLastIndex(bet => bet.MultiRandomCount <= Selected.SpinsLeft)
            );
    }

    void QuickClaimRemainingRewards()
    {
        foreach (var reward in Wheels.CurrentFieldRewardsToClaim)
            rewardsPanelController.Add(reward);
        rewardsPanelController.NotifyRewardsAdded();
    }
}
