using Tarnhook.Content;
using Tarnhook.Features.BuffMeters;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public BuffMeterManager BuffMeterManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.BuffMeters
{
    /// <summary>Knows the meter that rewards fishing with helpers, takes its rewards, and buys what lies beside them.</summary>
    public sealed partial class BuffMeterManager : AbstractRequestGameManager
    {
        /// <summary>Bought or taken, and not shown yet.</summary>
        readonly List<ClaimableRewardModel> rewardsToClaim = [];

        public BuffMeterModel Model { get; } = new();
        public OrderedDelegate OnUpdateMultiplier { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<BuffMeterUpdateNotification>(record =>
            {
                Model.Update(record);
                UpdateMultiplier();
            });
            Register<BuffMeterFinishedNotification>(OnBuffMeterFinished);
            Game.BuffManager.OnEquipBuff.Add(UpdateMultiplier);
            Game.BuffManager.OnUnequipBuff.Add(UpdateMultiplier);
            Game.MultiFishingManager.MultiplierChanged.Add(_ => UpdateMultiplier());
            Model.BuffMeterPreviewModel.OnTimerEnded.Add(OnBuffMeterTimerEnded);
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            Model.BuffMeterPreviewModel.Dispose();
            Model.Dispose();
        }

        /// <summary>Its rewards may come while the player is away: then this client has never seen the meter.</summary>
        void OnBuffMeterFinished(BuffMeterFinishedNotification record)
        {
            if (Model.Id is not null && Model.Id != record.buffMeterId)
                return;
            Model.OnFinished(record);
            foreach (var threshold in Model.ThresholdsToClaim)
                if (threshold.FreeRewardModel is { } reward)
                    Game.RewardManager.DeleteRewardToClaimAfterLogin(reward);
        }

        void OnBuffMeterTimerEnded()
        {
            Model.MarkAsFinished();
            SendUpdateRequest();
        }

        public void SendUpdateRequest() => SendNotification(new BuffMeterUpdateRequest { buffMeterId = Model.Id });

        public async Task<BuffMeterWindowModel> SendRequestOnWindowEntry()
        {
            var reply = await SendRequest<BuffMeterWindowReply>(new BuffMeterWindowRequest { buffMeterId = Model.Id });
            var window = new BuffMeterWindowModel(reply);
            window.OnEndTimeReached.Add(OnBuffMeterTimerEnded);
            return window;
        }

        /// <summary>What the end of a meter has brought is taken already.</summary>
        public async Task ClaimThreshold()
        {
            if (Model.IsFinished || Model.HasThresholdFromOtherBuffMeter)
                return;
            var reply = await SendRequest<BuffMeterClaimThresholdReply>(
                new BuffMeterClaimThresholdRequest { buffMeterId = Model.Id }
            );
            Model.MarkThresholdToClaim(reply);
        }

        /// <summary>A press on the meter: takes what is ready, or shows all there is.</summary>
        /// <returns>False when no window opens.</returns>
        public async Task<bool> Open(ChangeStateFlag flag = ChangeStateFlag.Add)
        {
            if (Model.HasThresholdToClaim)
            {
                if (Model.ThresholdsToClaim.Count == 0)
                    await ClaimThreshold();
                if (Model.ThresholdsToClaim.Count == 0)
                {
                    SendUpdateRequest();
                    return false;
                }
                Game.GameStateMachine.ChangeState<BuffMeterClaimRewardState, BuffMeterClaimThresholdModel>(
                    Model.GetCurrentThreshold,
                    flag
                );
                return true;
            }
            if (Model.IsFinished)
                return false;
            var window = await SendRequestOnWindowEntry();
            Game.GameStateMachine.ChangeState<BuffMeterState, BuffMeterWindowModel>(window, flag);
            return true;
        }

        /// <summary>True when it was bought; its things wait until the next rewards are shown.</summary>
        public async Task<bool> Buy(BuffMeterThresholdOfferContentModel offer)
        {
            if (offer.InGamePrice is { } price)
                return await BuyInGame(offer, price);
            if (offer.InAppPrice is not { } money || !await ConfirmBuy(new PriceModel(money)))
                return false;
            if (money is { UseAltInGamePrice: true, AltInGamePrice: { } instead })
                return await BuyInGame(offer, instead);
            return Keep(
                await Game.PaymentManager.BuyItem(money, offer.Id, PurchasePackTypeEnum.BUFF_METER_THRESHOLD_OFFER)
            );
        }

        async Task<bool> BuyInGame(BuffMeterThresholdOfferContentModel offer, PriceContentModel price)
        {
            // Who lacks the first price may be asked for the other one.
            var answer = new TaskCompletionSource<SinglePriceContentModel?>();
            Game.ShopManager.CheckResources(
                price,
                one => answer.TrySetResult(one),
                () => answer.TrySetResult(null),
                ShopEnterModel.FromMainscreenButton()
            );
            if (
                await answer.Task is not { } paid
                || offer.PriceType == PriceTypeEnum.InGame && !await ConfirmBuy(new PriceModel(paid))
            )
                return false;
            var reply = await SendRequest<BuffMeterThresholdOfferBuyReply>(
                new BuffMeterThresholdOfferBuyRequest
                {
                    buffMeterId = Model.Id,
                    offerId = offer.Id,
                    priceId = paid.Id,
                }
            );
            return Keep(ClaimableRewardModel.Create(reply.reward));
        }

        bool Keep(ClaimableRewardModel? bought)
        {
            if (bought is not null)
                rewardsToClaim.Add(bought);
            return bought is not null;
        }

        async Task<bool> ConfirmBuy(PriceModel price) =>
            !LiveContent.Settings.BuffMeterConfirmOnBuyEnabled
            || await Game
                .GameStateMachine.ChangeState<ConfirmBuyPopupState, ConfirmBuyPopupModel>(
                    new(
                        price,
                        Phrasel.GetPhrasel("buff_meter_confirm_offer_title"),
                        Phrasel.GetPhrasel("buff_meter_confirm_offer_description")
                    )
                )
                .WaitForResult<ConfirmBuyPopupResult>() == ConfirmBuyPopupResult.Buy;

        /// <summary>Shows what was bought, and after that the oldest reward that waits.</summary>
        public Task ClaimRewards()
        {
            if (Model.PopReward()?.FreeRewardModel is { } free)
                rewardsToClaim.Add(free);
            return ShowRewards();
        }

        /// <summary>The same with all that wait.</summary>
        public async Task ClaimAll()
        {
            rewardsToClaim.AddRange(
                Model.ThresholdsToClaim.Select(each => each.FreeRewardModel).OfType<ClaimableRewardModel>()
            );
            Model.ClearRewards();
            await ShowRewards();
        }

        /// <summary>What was bought or taken, and nobody has seen yet.</summary>
        public async Task ShowRewards()
        {
            ClaimableRewardModel[] all = [.. rewardsToClaim];
            rewardsToClaim.Clear();
            if (all.Length > 0)
                await Game.ClaimableRewardManager.ShowRewardsAsync(all, autoClaim: false, groupUp: false);
        }

        public void UpdateMultiplier()
        {
            int helpers = Game.BuffManager.GetActiveBuff().Count;
            Model.BuffsCount = Game.BuffManager.GetAvailableBuffs().Count;
            if (Model.IsAvailable && LiveContent.GetBuffMeter(Model.Id)?.ScoringContent is { } score)
                helpers = score.BuffAmountToPoints.GetValueOrDefault(helpers, helpers);
            Model.ActiveBuffsCount = helpers;
            Model.Multiplier.Value = helpers * Game.MultiFishingManager.Model.Multiplier;
            OnUpdateMultiplier.Invoke();
        }
    }
}
