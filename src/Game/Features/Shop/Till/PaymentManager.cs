using System.IO.Compression;
using System.Text;
using Tarnhook.Analytics;
using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Features.Vip;
using Tarnhook.Net;
using Tarnhook.Protocol;
using Verdict = Tarnhook.Protocol.InAppPurchaseCompletedMessage.Result;

namespace Tarnhook
{
    public partial class Game
    {
        public PaymentManager PaymentManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Shop
{
    /// <summary>
    /// The one place where something is bought for money. The server allows it and gives it a number, the store takes
    /// the money, the server checks the receipt and hands over the goods; only then the store forgets the payment. The
    /// manager outlives a new start of the game, as payments do.
    /// </summary>
    public sealed partial class PaymentManager : AbstractRequestGameManager, IStoreFront
    {
        const string TAG = "PaymentManager";
        const float PURCHASES_THROTTLE_IN_SECONDS = 1;

        /// <summary>After so many seconds nobody waits any longer. What comes still comes, later.</summary>
        const float LongestSilence = 300;

        /// <summary>Seconds. Some servers ask the store themselves, and answer only then, with a message of its own.</summary>
        const float LongestQuestion = 15;

        readonly Queue<Purchase> purchasesQueue = [];

        /// <summary>At which the server looks now. It judges them in this order, and names no more than the product.</summary>
        readonly List<Purchase> underCheck = [];
        readonly Dictionary<string, TaskCompletionSource<ClaimableRewardModel?>> buyProductCallbacks = [];
        double purchasesLastPop;
        long nextPaymentSerial;
        Func<IStore>? madeBy;

        /// <summary>Makes the store. Without one nothing costs money, and nobody sees that anything could.</summary>
        public static Func<IStore>? Configured { get; set; }

        /// <summary>None without a store.</summary>
        public InAppPurchaseManager? InAppPurchaseManager { get; private set; }

        public OrderedDelegate ProductsChanged { get; } = new();
        public OrderedDelegate<PurchaseDataModel> PurchaseInitialized { get; } = new();
        public OrderedDelegate<PurchaseDataModel> PurchaseCompleted { get; } = new();
        public OrderedDelegate<string> PurchaseDeferred { get; } = new();

        /// <summary>Also when the server does not accept what the store has sold.</summary>
        public OrderedDelegate<string> PurchaseFailed { get; } = new();

        public bool IsInitialized => InAppPurchaseManager is { IsInitialized: true };

        StoreEnumProto IStoreFront.Store =>
            InAppPurchaseManager is { } store
                ? Enum.Parse<StoreEnumProto>(store.Store.ToString())
                : StoreEnumProto.UNDEFINED;

        /// <summary>Before there is any content, which asks for the store. One store serves until another is configured.</summary>
        public override void SetupWithGame(Game game)
        {
            base.SetupWithGame(game);
            // Whoever listened belongs to the game that has ended.
            ProductsChanged.Clear();
            PurchaseInitialized.Clear();
            PurchaseCompleted.Clear();
            PurchaseDeferred.Clear();
            PurchaseFailed.Clear();
            if (ReferenceEquals(Configured, madeBy))
                return;
            madeBy = Configured;
            InAppPurchaseManager = null;
            LiveContent.StoreFront = null;
            if (Configured is null)
                return;
            var store = InAppPurchaseManager = new(Configured());
            store.initialized.Add(ProductsChanged.Invoke);
            store.initializationFailed.Add(reason => Log.Error($"The store does not open: {reason}", TAG));
            store.productBought.Add(purchasesQueue.Enqueue);
            store.productPurchaseDeferred.Add(OnDeferred);
            store.buyItemFailed.Add(OnStoreFailed);
            store.transactionsRestored.Add(
                (success, _) =>
                    Game.PopupsManager.OpenOkPopup("till.restore", success ? "till.restored" : "till.notRestored")
            );
            LiveContent.StoreFront = this;
            // Tables that were made ahead may lack what it sells.
            LiveContent.Reset();
        }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            ForgetBuyers();
            underCheck.Clear();
            // What was paid elsewhere comes without a store, too.
            Register<InAppPurchaseCompletedMessage>(OnCompleted);
            Register<PurchaseWaitingForClaimReply>(_ => SendNotification(new RefreshRequest()));
            Register<OldPaymentRewards>(message =>
                Game.MessagesManager.AddMessage(
                    new OldPaymentRewardsMessage(message.rewards.ConvertAll(each => Game.RewardManager.Create(each)))
                )
            );
            Register<Protocol.ExpiredInAppMessage>(message =>
                Game.MessagesManager.AddMessage(new ExpiredInAppMessage(ClaimableRewardModel.Create(message.reward)))
            );
            if (InAppPurchaseManager is null)
                return;
            Register<NextPaymentSerialNotification>(message => nextPaymentSerial = message.serial);
            Register<InAppPurchaseConsumeProductNotification>(message =>
                InAppPurchaseManager.ConsumeProduct(message.itemId ?? "")
            );
            Register<InAppPurchaseConsumeCustomProductNotification>(message =>
                InAppPurchaseManager.ConsumeTransaction(message.transactionId ?? "")
            );
            Game.PlayerManager.initialized.Add(() => MainThread.Forget(Initialize()));
            // The same price brings more points then.
            Game.VipTiersManager.CurrentUpdated.Add(ProductsChanged.Invoke);
        }

        public override void OnGameStopped()
        {
            ForgetBuyers();
            base.OnGameStopped();
        }

        /// <summary>Their windows are gone. What still comes for them comes as news.</summary>
        void ForgetBuyers()
        {
            foreach (var waiting in buyProductCallbacks.Values)
                waiting.TrySetResult(null);
            buyProductCallbacks.Clear();
        }

        async Task Initialize()
        {
            var store = InAppPurchaseManager!;
            var opening = store.InitializeWithProductIds([
                .. LiveContent.AllInAppPurchasePacks.Select(each => each.Id),
            ]);
            var patience = LiveContent.Settings.StoreUnavailableCheckDuration;
            // Also of one that has said at once that it stays closed.
            if (patience > 0 && !await Happens(() => store.IsInitialized, patience))
            {
                Log.Warning($"Store '{store.Store}' unavailable after '{patience}' seconds", TAG);
                SendNotification(
                    new InAppPurchaseStoreUnavailableRequest { store = store.Store, checkDuration = patience }
                );
            }
            await opening;
        }

        public InAppProductModel? GetPrice(string itemId) =>
            LiveContent.GetInAppPurchasePack(itemId) is { } pack
            && InAppPurchaseManager?.GetProduct(itemId) is { } product
                ? new(pack, product)
                : null;

        string? IStoreFront.GetLocalizedPrice(string productId) =>
            GetPrice(productId) is not { IsInitialized: true } price ? null
            : LiveContent.OfferPackPriceOverrides.Enabled ? price.OverridePrice
            : price.LocalizedPrice;

        int IStoreFront.GetVipPoints(string productId) =>
            VipTiersManager.EnabledAndUnlocked && GetPrice(productId) is { } price
                ? Game.VipTiersManager.CalcVipPoints(productId, price.ContentItem.StoreValue)
                : 0;

        bool IStoreFront.HasResources(SinglePriceContentModel price) => Game.ShopManager.HasResources(price);

        /// <param name="productId">Of the thing in the game; the price names the product of the store.</param>
        /// <returns>
        /// What was paid for; none when it came to nothing, when it is to be paid later, or when the same thing is being
        /// bought already.
        /// </returns>
        public async Task<ClaimableRewardModel?> BuyItem(
            InAppPriceModel price,
            string productId,
            PurchasePackTypeEnum type,
            PurchaseSourceType? source = null
        )
        {
            var itemId = price.Id;
            if (buyProductCallbacks.ContainsKey(itemId))
            {
                // Whoever has closed the window of the store may press for minutes.
                Game.ToastManager.ShowTextToast("till.underWay");
                return null;
            }
            if (
                InAppPurchaseManager is not { } store
                || store.GetProduct(itemId) is not { IsInitialized: true } product
            )
            {
                Game.PopupsManager.OpenOkPopup("till.title", "till.failed");
                return null;
            }
            var end = buyProductCallbacks[itemId] = new();
            using var patience = new CancellationTokenSource();
            try
            {
                if (await Begin(store, product, productId, type, source))
                {
                    await Task.WhenAny(end.Task, Frames.Seconds(LongestSilence, real: true, patience.Token));
                    // Also the sign that the store is at work goes then.
                    if (!end.Task.IsCompleted)
                        OnUnsure(itemId);
                }
                else
                    OnStoreFailed(itemId, new("Refused"));
                return end.Task.IsCompletedSuccessfully ? end.Task.Result : null;
            }
            finally
            {
                buyProductCallbacks.Remove(itemId);
                patience.Cancel();
            }
        }

        /// <summary>The server gives the payment a number; with that the store begins.</summary>
        async Task<bool> Begin(
            InAppPurchaseManager store,
            IProduct product,
            string productId,
            PurchasePackTypeEnum type,
            PurchaseSourceType? source
        )
        {
            var request = new InAppPurchaseInitRequest
            {
                itemId = product.Id,
                store = store.Store,
                currency = product.IsoCurrencyCode,
                price = (uint)(product.LocalizedPrice * 100),
                productId = productId,
                type = type.ToString(),
                paymentSerial = nextPaymentSerial,
            };
            if (source is { } from)
                request.purchaseSource = from.Convert();
            nextPaymentSerial = 0;
            var reply = await Ask(request);
            if (!reply.result)
                return false;
            var change = reply.subscriptionContext;
            if (
                new[] { change?.txId, reply.consumableContext?.envelope, reply.consumableContext?.txId }.FirstOrDefault(
                    each => each is { Length: > 0 }
                )
                is not { } payload
            )
                return false;
            PurchaseInitialized.Invoke(PurchaseDataModel.CreateFromItem(product, payload));
            if (
                change?.changeType
                is InAppPurchaseInitSubscriptionContext.SubscriptionChangeType.UPGRADE
                    or InAppPurchaseInitSubscriptionContext.SubscriptionChangeType.DOWNGRADE
            )
                store.ChangeSubscription(change.currentItemId ?? "", product.Id, payload, change.prorationMode);
            else
                store.BuyProduct(product.Id, payload);
            return true;
        }

        async Task<InAppPurchaseInitReply> Ask(InAppPurchaseInitRequest request)
        {
            using var late = new LateReply<InAppPurchaseInitReply>(Game.ConnectionManager);
            try
            {
                return await SendRequest<InAppPurchaseInitReply>(request);
            }
            catch (UnansweredException) when (GameStarted)
            {
                if (!await Happens(() => late.Heard is not null, LongestQuestion))
                    throw;
                return late.Heard!;
            }
        }

        public void RestoreTransactions() => InAppPurchaseManager?.RestoreTransactions();

        /// <summary>Many receipts at once, as after a week away, are spread out. They wait until the game has begun.</summary>
        public override void UpdateManager()
        {
            base.UpdateManager();
            if (
                purchasesQueue.Count == 0
                || !Game.GameStateMachine.HasState<MainScreenWindowState>()
                || !IsInitialized
                || !Game.ConnectionManager.Connected
                || Clock.Now - purchasesLastPop <= PURCHASES_THROTTLE_IN_SECONDS
            )
                return;
            purchasesLastPop = Clock.Now;
            SendInAppPurchaseVerifyReceiptRequest(purchasesQueue.Dequeue());
        }

        void SendInAppPurchaseVerifyReceiptRequest(Purchase purchase)
        {
            underCheck.Add(purchase);
            using var packed = new MemoryStream();
            using (var gzip = new GZipStream(packed, CompressionLevel.Optimal))
                gzip.Write(Encoding.UTF8.GetBytes(purchase.Payload));
            SendGeneralRequest<InAppPurchaseVerifyReceiptRequest, InAppPurchaseVerifyReceiptReply>(
                new()
                {
                    itemId = purchase.ItemId,
                    store = InAppPurchaseManager!.Store,
                    transactionId = purchase.TransactionId,
                    receipt = packed.ToArray(),
                    currency = InAppPurchaseManager.GetProduct(purchase.ItemId)?.IsoCurrencyCode,
                    countryCode = Game.PlayerManager.Player.Profile.Country,
                    huaweiSignature = purchase.Signature,
                },
                blockInput: false,
                reply =>
                {
                    if (!reply.result)
                        MainThread.Forget(AwaitVerdict(purchase));
                },
                onOk: null,
                onFail: () => MainThread.Forget(AwaitVerdict(purchase))
            );
        }

        async Task AwaitVerdict(Purchase purchase)
        {
            if (await Happens(() => !underCheck.Contains(purchase), LongestQuestion))
                return;
            underCheck.Remove(purchase);
            OnUnsure(purchase.ItemId);
        }

        /// <summary>The store keeps it, and the next start tries again. Who has heard a verdict is not told twice.</summary>
        void OnUnsure(string itemId)
        {
            if (Fail(itemId))
                MainThread.Forget(Tell("till.unsure"));
        }

        void OnCompleted(InAppPurchaseCompletedMessage message)
        {
            var (itemId, store) = (message.itemId!, InAppPurchaseManager);
            Log.Info($"[PaymentManager] Purchased '{itemId}': {message.result}", "Store");
            // What was paid elsewhere has no receipt here.
            var judged =
                message.result == Verdict.OK_PURCHASED_IN_EXTERNAL
                    ? null
                    : underCheck.Find(each => each.ItemId == itemId);
            if (judged is not null)
                underCheck.Remove(judged);
            switch (message.result)
            {
                case Verdict.OK or Verdict.OK_ASYNC:
                    Consume();
                    if (store?.GetProduct(itemId) is { } product)
                        PurchaseCompleted.Invoke(PurchaseDataModel.CreateFromItem(product, judged?.TransactionId));
                    Grant(itemId, message.reward);
                    break;
                case Verdict.OK_PURCHASED_IN_EXTERNAL:
                    if (message.itemDetails is { } paid)
                        UserAcquisitionEvents.ReportExternalStorePurchase(
                            paid.productId,
                            paid.price,
                            paid.currency,
                            $"{paid.quantity}"
                        );
                    Grant(itemId, message.reward);
                    break;
                case Verdict.OK_DEFERRED:
                    Consume();
                    PurchaseDeferred.Invoke(itemId);
                    End(itemId, null);
                    break;
                case Verdict.ERROR_RECEIPT_ALREADY_USED:
                    Consume();
                    Fail(itemId);
                    break;
                default:
                    Log.Error($"InAppPurchaseVerifyReceipt failed, reason: {message.result}", TAG);
                    OnUnsure(itemId);
                    break;
            }

            void Consume()
            {
                if (judged is not null)
                    store?.ConsumeTransaction(judged.TransactionId);
                else
                    store?.ConsumeProduct(itemId);
            }
        }

        /// <summary>
        /// To whoever waits for it, or else as soon as the player has time: he may have gone fishing meanwhile.
        /// </summary>
        void Grant(string itemId, ClaimableReward? reward)
        {
            var (model, isBusy) = (ClaimableRewardModel.Create(reward), IsFishing);
            var isTaken = End(itemId, isBusy ? null : model) && !isBusy;
            if (!isTaken && model is not null)
                Game.MessagesManager.AddMessage(new StoreRewardsMessage(model));
        }

        bool IsFishing => Game.FishingManager.IsMinigameRunning;

        /// <summary>Nobody loses a fish for it.</summary>
        async Task Tell(string text)
        {
            await Frames.Until(() => !GameStarted || !IsFishing);
            if (GameStarted)
                Game.PopupsManager.OpenOkPopup("till.title", text);
        }

        void OnStoreFailed(string itemId, PurchaseFailureContext context)
        {
            Log.Warning(context.GetLogWithPrefix("InAppPurchaseManager.BuyItem failed"), TAG);
            if (context.Reason == "DuplicateTransaction")
                InAppPurchaseManager!.ConsumeProduct(itemId);
            if (Fail(itemId) && context.IsError)
                MainThread.Forget(Tell("till.failed"));
        }

        void OnDeferred(Purchase purchase)
        {
            SendNotification(
                new InAppPurchaseDeferredRequest
                {
                    itemId = purchase.ItemId,
                    store = InAppPurchaseManager!.Store,
                    currency = InAppPurchaseManager.GetProduct(purchase.ItemId)?.IsoCurrencyCode,
                    countryCode = Game.PlayerManager.Player.Profile.Country,
                }
            );
            PurchaseDeferred.Invoke(purchase.ItemId);
            if (End(purchase.ItemId, null))
                MainThread.Forget(Tell("till.later"));
        }

        bool Fail(string itemId)
        {
            PurchaseFailed.Invoke(itemId);
            return End(itemId, null);
        }

        /// <returns>False when nobody waits.</returns>
        bool End(string itemId, ClaimableRewardModel? reward) =>
            buyProductCallbacks.TryGetValue(itemId, out var waiting) && waiting.TrySetResult(reward);
    }

    /// <summary>Paid before, and only now here.</summary>
    public sealed class StoreRewardsMessage(ClaimableRewardModel reward) : AsynchronousClaimableMessage(reward)
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.STORE_REWARDS;
    }

    /// <summary>For payments of long ago.</summary>
    public sealed class OldPaymentRewardsMessage(IEnumerable<ClaimableRewardModel> rewards)
        : AsynchronousClaimableMessage(rewards)
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.OLD_PAYMENT_REWARDS;
    }

    /// <summary>In place of something that is no longer sold.</summary>
    public sealed class ExpiredInAppMessage(ClaimableRewardModel? reward) : AsynchronousClaimableMessage(reward)
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.EXPIRED_IN_APP;
    }
}
