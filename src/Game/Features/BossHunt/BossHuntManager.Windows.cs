using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.BossHunt;

// What the windows of a hunt do, and its fights.
public sealed partial class BossHuntManager
{
    bool OpenEvent(EventModel model)
    {
        if (model is not BossHuntEventModel hunt)
            return false;
        MainThread.Forget(RefreshAndOpen(hunt));
        return true;
    }

    bool OpenFirst()
    {
        if (AllEvents.FirstOrDefault(hunt => hunt.BossHuntModel.IsValid) is not { } hunt)
            return false;
        OpenMainWindow(hunt.BossHuntModel, ChangeStateFlag.Add);
        return true;
    }

    async Task RefreshAndOpen(BossHuntEventModel hunt)
    {
        // A second press would open it twice.
        await Refresh(hunt, blockInput: true);
        switch (hunt.Status.State)
        {
            case EventState.Approaching:
                Game.PopupsManager.OpenPopup(
                    BasePopupModel.CreateOkPopupModel(
                        Phrasel.GetPhrasel("hunt.soon"),
                        Phrasel.GetPhrasel(
                            "hunt.soon.about",
                            Timer.RemainingTimeToString(hunt.Status.StartTime.TimeToEnd, false)
                        ),
                        PopupType.Info,
                        "ok"
                    )
                );
                break;
            case EventState.Finished:
                Game.ToastManager.ShowTextToast("events.over");
                break;
            default:
                OpenMainWindow(hunt.BossHuntModel, ChangeStateFlag.Add);
                break;
        }
    }

    /// <summary>Who has never heard of the hunt is told first what it is about.</summary>
    public void OpenMainWindow(BossHuntModel hunt, ChangeStateFlag flag)
    {
        if (!hunt.IsValid)
        {
            Game.GameStateMachine.BackToMainscreen();
            return;
        }
        if (hunt.BossHuntEventModel is { ShouldShowIntroductionPopup: true })
        {
            var introduction = hunt.SegmentContentModel.Introduction;
            Game.GameStateMachine.ChangeState<BossHuntIntroWindowState, BossHuntIntroductionModel>(
                new(
                    hunt,
                    LiveContent.GetReward(introduction.FeaturedRewardsId),
                    LiveContent.GetReward(introduction.RewardId)?.FirstPackElement,
                    hunt.EndTimeModel
                ),
                flag
            );
        }
        else
            Game.GameStateMachine.ChangeState<BossHuntWindowState, BossHuntPlayerStateModel>(
                new(hunt, Game.BossCollectionManager.ShownProfile),
                flag
            );
    }

    public void StartMinigameOrSuggestPurchasingTickets(BossHuntPlayerStateModel playerState)
    {
        if (playerState.SelectedBet is not { } bet)
            return;
        if (playerState.BossHuntModel.TicketResourceModel.Amount >= bet.ResourceCost)
            StartMinigame(playerState);
        else
            OpenTicketsPurchaseWindow(playerState.BossHuntModel.TicketResourceModel);
    }

    public void StartMinigame(BossHuntPlayerStateModel playerState) =>
        Game.FishingManager.StartMinigame(
            MinigameInitModel.FromBossHunt(Game.FisheryManager.CurrentFisheryModel!),
            new BossHuntMinigameProtocol(Game, playerState),
            // Nothing makes a boss heavier, or worth more coins.
            effectsPanelActive: false
        );

    /// <summary>Shows the water of the boss, and puts into the player's hand what can hold it.</summary>
    /// <returns>Brings back his own; none when there is no boss.</returns>
    public async Task<TemporaryFishery?> ChangeFishery(BossHuntBossContentModel? boss)
    {
        if (boss is null)
        {
            Log.Warning("Boss is null, fishery won't be changed", "HVN");
            return null;
        }
        Game.LegacyWindowManager.ShowThrobber();
        try
        {
            return await Game.FisheryManager.ShowTemporaryFishery(
                boss.Assets.Fishery,
                boss.Assets.Rod,
                boss.Assets.Lure,
                boss.Assets.Line
            );
        }
        finally
        {
            Game.LegacyWindowManager.HideThrobber();
        }
    }

    internal Task<BossHuntStartFightReply> StartFight(string huntId, string? betId) =>
        SendRequest<BossHuntStartFightReply>(new BossHuntStartFightRequest { bossHuntId = huntId, betId = betId });

    internal Task StartFishing(string huntId, long fightId) =>
        SendRequest<BossHuntStartFishingReply>(
            new BossHuntStartFishingRequest { bossHuntId = huntId, fightId = fightId },
            blockInput: false
        );

    internal Task<BossHuntFinishFishingReply> FinishFishing(BossHuntFinishFishingRequest request) =>
        SendRequest<BossHuntFinishFishingReply>(request, blockInput: false);

    internal Task<BossHuntFinishFishingReply> CatchBoss(string huntId, string bossId) =>
        SendRequest<BossHuntFinishFishingReply>(
            new DebugBossHuntCatchBoss
            {
                bossHuntId = huntId,
                bossId = bossId,
                success = true,
            },
            blockInput: false
        );

    public void OpenTicketsPurchaseWindow(ResourceModel ticketResource) =>
        Game.GameStateMachine.ChangeState<BossHuntTicketPurchaseWindowState, BossHuntTicketPurchaseModel>(
            new(GetTicketOffers(ticketResource.Id), ticketResource, cachedClanPackOffers.FirstOrDefault()),
            ChangeStateFlag.Add
        );

    /// <summary>Where the player has too little, the shop offers more instead.</summary>
    public void PurchaseOffer(
        string offerId,
        PriceContentModel price,
        Action? onTicketBought,
        Action? onRewardClaimed = null
    ) =>
        Game.ShopManager.CheckResources(
            price,
            chosen => MainThread.Forget(Buy(offerId, chosen.Id, onTicketBought, onRewardClaimed)),
            ShopEnterModel.FromBHTicketOffer()
        );

    async Task Buy(string offerId, string priceId, Action? onTicketBought, Action? onRewardClaimed)
    {
        var reply = await SendRequest<BossHuntTicketOfferBuyReply>(
            new BossHuntTicketOfferBuyRequest { offerId = offerId, priceId = priceId }
        );
        onTicketBought?.Invoke();
        Game.ClaimableRewardManager.ClaimReward(Game.RewardManager.Create(reply.reward), false, onRewardClaimed);
    }

    /// <summary>What a store sells, for something in the game.</summary>
    public void PurchaseClanPack(string packId, PriceContentModel price, Action onBought) =>
        Game.ShopManager.CheckResources(
            price,
            chosen => MainThread.Forget(BuyClanPack(packId, chosen.Id, onBought)),
            ShopEnterModel.FromBHTicketOffer()
        );

    async Task BuyClanPack(string packId, string priceId, Action onBought)
    {
        var reply = await SendRequest<BossHuntIapOfferBuyReply>(
            new BossHuntIapOfferBuyRequest { offerId = packId, priceId = priceId }
        );
        onBought();
        Game.ClaimableRewardManager.ClaimReward(Game.RewardManager.Create(reply.reward), false);
    }

    /// <summary>The answer says nothing: whether it was sold stands in the state of the hunt that comes before.</summary>
    public void BuyBossPass(string passId, PriceContentModel price, Action onSuccess) =>
        Game.ShopManager.CheckResources(
            price,
            chosen => MainThread.Forget(BuyPass(passId, chosen.Id, onSuccess)),
            ShopEnterModel.FromBossPassWindow()
        );

    async Task BuyPass(string passId, string priceId, Action onSuccess)
    {
        await SendRequest<BossHuntBuyBossPassReply>(
            new BossHuntBuyBossPassRequest { bossPassId = passId, priceId = priceId }
        );
        await updating;
        onSuccess();
    }

    /// <summary>Whatever the store hands over is shown; then it goes on.</summary>
    public void BuyForMoney(InAppPriceModel price, string productId, PurchasePackTypeEnum type, Action onBought)
    {
        MainThread.Forget(Pay());

        async Task Pay()
        {
            if (await Game.PaymentManager.BuyItem(price, productId, type) is not { } reward)
                return;
            await Game.ClaimableRewardManager.ClaimRewardAsync(reward, autoClaim: false);
            onBought();
        }
    }

    /// <summary>They come with a message of their own.</summary>
    public void RequestMilestoneRewards(string huntId, Action? onSuccess = null) =>
        SendGeneralRequestAndHandleReply<BossHuntClaimMilestoneRewardsRequest, BossHuntClaimMilestoneRewardsReply>(
            new() { bossHuntId = huntId },
            _ => onSuccess?.Invoke()
        );

    void OnBossHuntMilestoneRewardsNotification(BossHuntMilestoneRewardsNotification notification)
    {
        if (notification.claimableRewards.Count > 0)
            Game.ClaimableRewardManager.ClaimRewards(
                notification.claimableRewards.ConvertAll(reward => Game.RewardManager.Create(reward)),
                autoClaim: Game.RewardManager.SilentAutoClaimMode
            );
    }

    /// <returns>What the player gets for joining, if anything.</returns>
    public async Task<ClaimableRewardModel?> MarkIntroductionAsSeen(string huntId) =>
        ClaimableRewardModel.Create(
            (
                await SendRequest<BossHuntIntroductionSeenReply>(
                    new BossHuntIntroductionSeenRequest { bossHuntId = huntId }
                )
            ).reward
        );

    public void SendEventSeenNotification(string huntId) =>
        SendNotification(new BossHuntSeenRequest { bossHuntId = huntId });

    public void SendDebugGivePointsRequest(string huntId, int points) =>
        SendNotification(new DebugBossHuntGivePoints { bossHuntId = huntId, points = points });

    public void SendDebugGrantBossPassRequest(string huntId) =>
        SendNotification(new DebugBossHuntGrantBossPass { bossHuntId = huntId });

    public void SendDebugAddResourceRequest(string resourceId, int amount) =>
        SendNotification(
            new AddResourceRequest
            {
                resourceType = new() { id = resourceId },
                amount = (uint)amount,
            }
        );
}
