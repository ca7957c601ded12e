using Tarnhook.Content;
using Tarnhook.Features.ChainOffers;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Offers;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public ChainOfferManager ChainOfferManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.ChainOffers
{
    /// <summary>Keeps the player's chains in step with the server, and opens their windows.</summary>
    public sealed class ChainOfferManager : AbstractRequestGameManager
    {
        const string Tag = "ChainOffer";

        TimerTask? refreshTimer;

        /// <summary>By their ids.</summary>
        public IReadOnlyDictionary<string, ChainOfferModel> Offers { get; private set; } =
            new OrderedDictionary<string, ChainOfferModel>();
        public OrderedDelegate OffersChanged { get; } = new();
        public OrderedDelegate<ForceShowPopupChainOfferMessage> OnForceShowPopupChainOfferNotification { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            OnForceShowPopupChainOfferNotification.Add(Game.MessagesManager.AddMessage);
            Register<ChainOfferUpdateNotification>(message => UpdateOffers(message.offers));
            Register<ShowChainOfferPopupNotification>(OnChainOfferPopupNotification);
            Game.ShortcutManager.AddOpener(ShortcutType.CHAIN_OFFER, Open);
        }

        bool Open(ShortcutContentModel shortcut)
        {
            var id = shortcut.FirstValue(
                ShortcutParameterType.CHAIN_OFFER_ID,
                each => TryGetValidChainOffer(each, out _)
            );
            if (id is null)
                return false;
            SetChainOfferState(Offers[id]);
            return true;
        }

        /// <summary>Asks how things stand; nobody has to wait for it.</summary>
        public void RequestUpdateOffers() => MainThread.Forget(Ask());

        async Task Ask() =>
            UpdateOffers((await AskUntilAnswered<ChainOfferUpdateReply>(new ChainOfferUpdateRequest())).offers);

        void UpdateOffers(IEnumerable<ChainOfferInfo> infos)
        {
            var before = Offers;
            OrderedDictionary<string, ChainOfferModel> now = [];
            foreach (var info in infos)
                if (before.TryGetValue(info.id ?? "", out var known))
                {
                    known.Update(info);
                    now[known.Id] = known;
                }
                else if (LiveContent.GetChainOffer(info.id) is { } content)
                    now[content.Id] = Create(content, info);
            Offers = now;
            foreach (var gone in before.Values.Where(each => !now.ContainsKey(each.Id)))
            {
                gone.Unregister(OnChainChanged);
                gone.ForceFinish();
            }
            ScheduleNextRefresh();
            OffersChanged.Invoke();
        }

        ChainOfferModel Create(ChainOfferContentModel content, ChainOfferInfo info)
        {
            var bundles = content.Offers.ConvertAll(link =>
            {
                if (LiveContent.GetShopBundle(link.ShopBundleId) is { } bundle)
                    return new ShopBundleModel(bundle);
                Log.Error("The shopBundleModel is not in the content for chain offer: " + link.Id, Tag);
                return null;
            });
            var chain = new ChainOfferModel(content, info, bundles)
            {
                RequestClaimProgressBarReward = ClaimProgressBarReward,
            };
            chain.RequestShowProgressBar.Add(ShowOfferProgress);
            chain.Register(OnChainChanged);
            return chain;
        }

        /// <summary>One that is over goes at once.</summary>
        void OnChainChanged()
        {
            var over = Offers.Values.Where(each => !each.CanBeBought).ToList();
            if (over.Count == 0)
                return;
            foreach (var chain in over)
                chain.Unregister(OnChainChanged);
            Offers = new OrderedDictionary<string, ChainOfferModel>(Offers.Where(each => each.Value.CanBeBought));
            OffersChanged.Invoke();
        }

        /// <summary>Shortly after the next chain ends, or the next link opens.</summary>
        void ScheduleNextRefresh()
        {
            var next = Offers
                .Values.SelectMany(chain =>
                    chain.LinkedOfferStates.Select(link => link.UnlockTime).Append(chain.ExpireTime)
                )
                .Where(time => !time.IsFinished)
                .Select(time => time.TimeToEnd)
                .DefaultIfEmpty(float.MaxValue)
                .Min();
            if (next != float.MaxValue)
                ScheduleRefresh(next + 1);
        }

        void ScheduleRefresh(float seconds)
        {
            refreshTimer?.Dispose();
            refreshTimer = TimerTask.CreateAndSchedule(
                RequestUpdateOffers,
                seconds,
                "LinkedChainOfferActivationOffsetTimer",
                this
            );
        }

        /// <summary>The next list of the server says that it is taken.</summary>
        public async Task ClaimProgressBarReward(string progressPointsRewardId, string chainOfferId)
        {
            var reply = await SendRequest<ChainOfferClaimProgressPointsRewardReply>(
                new ChainOfferClaimProgressPointsRewardRequest
                {
                    progressPointsRewardId = progressPointsRewardId,
                    chainOfferId = chainOfferId,
                }
            );
            Game.ClaimableRewardManager.ClaimReward(Game.RewardManager.Create(reply.reward));
            OffersChanged.Invoke();
        }

        void ShowOfferProgress(ChainOfferProgressPointsRewardsModel rewards) =>
            Game.GameStateMachine.ChangeState<ProgressBarThresholdsWindowState, ChainOfferProgressPointsRewardsModel>(
                rewards,
                ChangeStateFlag.Add
            );

        /// <summary>Opens the window that the chain is made for.</summary>
        public void SetChainOfferState(ChainOfferModel chain, ChangeStateFlag flag = ChangeStateFlag.Add)
        {
            switch (chain.Version)
            {
                case ChainOfferVersionType.New:
                    Show<ChainOfferNewPopupState>();
                    break;
                case ChainOfferVersionType.Movable:
                    Show<ChainOfferMovablePopupState>();
                    break;
                case ChainOfferVersionType.Carousel:
                    Show<ChainOfferCarouselPopupState>();
                    break;
                case ChainOfferVersionType.Sequence:
                    Show<ChainOfferSequenceWindowState>();
                    break;
                default:
                    Show<VisualChainOfferPopupState>();
                    break;
            }

            void Show<T>()
                where T : class, IWindowState<T, ChainOfferModel>, new() =>
                Game.GameStateMachine.ChangeState<T, ChainOfferModel>(chain, flag);
        }

        public void SendChainOfferWindowOpened(ChainOfferWindowOpenedNotification.Source source, ChainOfferModel offer)
        {
            if (Offers.Count == 0)
                Log.Error("There are no chain offers to send info about.", Tag);
            else
            {
                Log.Info(offer.Id, Tag);
                SendNotification(new ChainOfferWindowOpenedNotification { source = source, chainOfferId = offer.Id });
            }
        }

        public bool TryGetValidChainOffer(string? chainOfferId, out IBaseBundleUpdatableOfferedModel? offer)
        {
            offer = Offers.GetValueOrDefault(chainOfferId ?? "") is { CanBeBought: true } chain ? chain : null;
            return offer is not null;
        }

        /// <summary>The first of them that can be had.</summary>
        public bool TryGetValidChainOffer(IEnumerable<string> ids, out IBaseBundleUpdatableOfferedModel? offer)
        {
            foreach (var id in ids)
                if (TryGetValidChainOffer(id, out offer))
                    return true;
            offer = null;
            return false;
        }

        public bool IsAnyItemFreeToClaim() => Offers.Values.Any(each => each.IsNextOfferFree());

        void OnChainOfferPopupNotification(ShowChainOfferPopupNotification notification)
        {
            if (Offers.TryGetValue(notification.chainOfferId ?? "", out var chain))
                OnForceShowPopupChainOfferNotification.Invoke(new(chain));
            else
                Log.Error($"The chain offer with id '{notification.chainOfferId}' doesn't exist in content.", Tag);
        }
    }

    /// <summary>A chain that the server wants to be seen.</summary>
    public sealed class ForceShowPopupChainOfferMessage(ChainOfferModel chain) : AsynchronousMessage
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.FORCE_SHOW_POPUP_CHAIN_OFFER;
        public override bool RemoveAllPreviousMessages => true;
        public ChainOfferModel ChainOffer => chain;

        public override void ShowMessage(Game game)
        {
            if (chain.CanBeBought)
                game.ChainOfferManager.SetChainOfferState(chain, ChangeStateFlag.Replace);
            else
                End();
        }
    }
}
