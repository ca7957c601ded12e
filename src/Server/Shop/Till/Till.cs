using System.IO.Compression;
using System.Text;
using System.Text.Json.Serialization;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;
using Result = Tarnhook.Protocol.InAppPurchaseCompletedMessage.Result;

namespace Tarnhook.Server.Shop
{
    /// <summary>A payment that a store has confirmed.</summary>
    /// <param name="Payload">The number that the till has given it.</param>
    public sealed record Receipt(string Product, string Payload, string Transaction);

    /// <summary>Knows the receipts of a store. A real one asks the store itself.</summary>
    public interface IReceipts
    {
        /// <summary>Whose products are sold here.</summary>
        StoreEnumProto Store { get; }

        /// <summary>None when it is forged.</summary>
        Receipt? Read(Store store, string receipt);
    }

    /// <summary>What is paid with money: each payment brings its goods once, also when they are sold out meanwhile.</summary>
    public sealed class Till : PlayerPart
    {
        public sealed class Order
        {
            public string Number { get; set; } = "";

            /// <summary>Of the store.</summary>
            public string Product { get; set; } = "";

            /// <summary>What the player gets.</summary>
            public string Pack { get; set; } = "";

            /// <summary>The same where no pack of the design holds it together.</summary>
            public List<Gift> Things { get; set; } = [];

            /// <summary>Of a subscription; empty for what is bought once.</summary>
            public string Tier { get; set; } = "";

            /// <summary>Under which it lies on a shelf; empty for what does not.</summary>
            public string Ware { get; set; } = "";

            /// <summary>The ware is a pass, and this its gold row: that comes in no pack.</summary>
            public bool IsGoldPass { get; set; }

            /// <summary>What it has in it for his clan, also when nobody sells it any more; empty for most.</summary>
            public string ForClan { get; set; } = "";

            /// <summary>What was offered then is what he pays for.</summary>
            public DateTimeOffset Begun { get; set; }
        }

        /// <summary>More than anybody begins and leaves open; the oldest go.</summary>
        const int MostOrders = 50;
        const int LargestReceipt = 10_000;

        /// <summary>Begun and not paid yet, the oldest first.</summary>
        public List<Order> Orders { get; set; } = [];

        /// <summary>Of the store, so that none is paid out twice.</summary>
        public HashSet<string> Transactions { get; set; } = [];

        /// <summary>Heaps of pearls that he has paid for before: the first of each is larger.</summary>
        public HashSet<string> Heaps { get; set; } = [];

        /// <summary>Since when he can have the larger first heap of each kind, where that is not for ever.</summary>
        public Dictionary<string, DateTimeOffset> Offered { get; set; } = [];

        Result? next;

        public override void Greet()
        {
            if (World.Receipts == null)
                return;
            var message = new PearlPacksStatusNotification();
            foreach (var heap in HeapsForSale)
                message.pearlPacks.Add(new() { id = heap.id, firstPurchaseBonus = Offer(heap.id!) });
            Player.Send(message);
        }

        List<PearlPackProto> HeapsForSale => World.Content.Root.pearlPackTable.FindAll(each => each.enabled);

        /// <summary>Larger first heaps whose time begins now, as the shop is open.</summary>
        IEnumerable<string> Opening =>
            World.Receipts != null
            && World.Content.Root.pearlPackFirstPurchaseSettings is { enabled: true } settings
            && Player.Has(LockedFeatureType.SHOP)
                ? settings
                    .bonuses.Where(each => each is { enabled: true, bonusDuration: > 0 })
                    .Select(each => each.pearlPackId!)
                    .Where(heap => !Offered.ContainsKey(heap))
                : [];

        [JsonIgnore]
        public override DateTimeOffset? Due => Opening.Any() ? World.Now : null;

        public override void Beat()
        {
            foreach (var heap in Opening.ToList())
                Offered.TryAdd(heap, World.Now);
        }

        /// <summary>What comes on top of the first heap of this kind.</summary>
        PearlPackFirstPurchaseBonus? Offer(string heap)
        {
            if (FirstTime(heap, World.Now) is not { } bonus)
                return null;
            var told = new PearlPackFirstPurchaseBonus { amount = bonus.bonusAmount };
            if (bonus.bonusDuration > 0)
                told.duration = Offered.ContainsKey(heap)
                    ? (int)Math.Ceiling((EndOf(bonus) - World.Now).TotalSeconds)
                    : bonus.bonusDuration;
            return told;
        }

        /// <summary>None for who has paid for one before, or was too late.</summary>
        PearlPackFirstPurchaseBonusProto? FirstTime(string heap, DateTimeOffset at) =>
            World.Content.Root.pearlPackFirstPurchaseSettings is { enabled: true } settings && !Heaps.Contains(heap)
                ? settings.bonuses.Find(each =>
                    each is { enabled: true, bonusAmount: > 0 } && each.pearlPackId == heap && at < EndOf(each)
                )
                : null;

        DateTimeOffset EndOf(PearlPackFirstPurchaseBonusProto bonus) =>
            bonus.bonusDuration > 0 && Offered.TryGetValue(bonus.pearlPackId!, out var since)
                ? since.AddSeconds(bonus.bonusDuration)
                : DateTimeOffset.MaxValue;

        public InAppPurchaseInitReply Begin(InAppPurchaseInitRequest request)
        {
            var tier = Subscriptions.Find(World, request.itemId);
            bool isGoldPass = Player.SeasonPasses.IsGoldSold(request.productId, request.itemId);
            var heap = HeapsForSale.Find(each =>
                each.id == request.productId && World.ProductOf(each.price) == request.itemId
            );
            var ware =
                Find(request.productId) is { Left: > 0 } found && World.ProductOf(found.Money) == request.itemId
                    ? found
                    : null;
            var things = ware?.Holds ?? [];
            var pack =
                World.Receipts == null || request.itemId == null ? null
                : tier != null ? tier.benefits?.dailyRewards?.rewardId
                : isGoldPass || things.Count > 0 ? ""
                : heap?.packId ?? (ware is { Pack: not "" } ? ware.Pack : null);
            if (pack == null)
                return new() { result = false, itemId = request.itemId };
            var number = Guid.NewGuid().ToString("N");
            Orders.Add(
                new()
                {
                    Number = number,
                    Product = request.itemId!,
                    Pack = pack,
                    Things =
                    [
                        .. things.Select(each => new Gift(
                            each.packElementType,
                            each.id!,
                            Player.RewardBook.Amount(each)
                        )),
                    ],
                    Tier = tier?.id ?? "",
                    Ware = tier == null ? request.productId ?? "" : "",
                    IsGoldPass = isGoldPass,
                    ForClan = ware?.ForClan ?? "",
                    Begun = World.Now,
                }
            );
            if (Orders.Count > MostOrders)
                Orders.RemoveAt(0);
            if (tier != null)
                return new()
                {
                    result = true,
                    type = InAppPurchaseInitReply.InAppPurchaseType.SUBSCRIPTION,
                    itemId = request.itemId,
                    subscriptionContext = new()
                    {
                        txId = number,
                        changeType = InAppPurchaseInitSubscriptionContext.SubscriptionChangeType.NONE,
                    },
                };
            return new()
            {
                result = true,
                type = InAppPurchaseInitReply.InAppPurchaseType.CONSUMABLE,
                itemId = request.itemId,
                consumableContext = new() { txId = number },
            };
        }

        /// <summary>The same ware for a price in the game. What a store sells has one only where the design allows it.</summary>
        public Ware InGame(Ware ware) =>
            ware.Money is { } money
                ? ware with
                {
                    Money = null,
                    Price = PriceInGame(money, ware.Price) ?? new(),
                }
                : ware;

        /// <inheritdoc cref="InGame(Ware)"/>
        internal PriceModelProto? PriceInGame(InAppPurchasePriceProto? money, PriceModelProto? price) =>
            !money.IsSet ? price
            : money!.ignorePricePointInGamePrice ? null
            : PriceInGame(World.ProductOf(money));

        PriceModelProto PriceInGame(string? product)
        {
            var design = World.Content.Root;
            var value = design.inAppPurchasePackTable.Find(each => each.id == product)?.priceValue;
            return
                design.settings!.usePricePointInGamePrices
                && design.pricePointsInGamePrices.Find(each => each.priceValue == value)?.inGamePrice is { } price
                ? price
                : throw new RefusedException("only for money");
        }

        /// <summary>A heap of pearls for something else of the game.</summary>
        public ClaimableReward BuyHeap(string id, string priceId)
        {
            var heap = World.Receipts != null && HeapsForSale.Exists(each => each.id == id) ? Heap(id) : null;
            RefusedException.Unless(heap != null, $"no heap \"{id}\"");
            var reward = Player.Buy(World.ProductOf(heap!.Money) ?? "", InGame(heap), priceId, 1);
            if (Heaps.Add(id))
                Greet();
            return reward;
        }

        /// <summary>None for anything but pearls. Coupons name it by its product.</summary>
        Ware? Heap(string? id) =>
            World.Content.Root.pearlPackTable.Find(each => each.id == id) is { } heap
                ? new(heap.packId!, new(), 1)
                {
                    Money = heap.price,
                    Holds = ThingsOf(heap.packId!, heap.id!, World.Now),
                    Kind = ShopItemTypeEnumProto.SHOP_ITEM_TYPE_IN_APP_PURCHASE,
                }
                : null;

        /// <summary>With what comes on top of the first heap.</summary>
        List<PackElementProto> ThingsOf(string pack, string ware, DateTimeOffset at) =>
            [
                .. World.Content.Packs[pack].packElements,
                .. FirstTime(ware, at) is { } more
                    ?
                    [
                        new PackElementProto
                        {
                            packElementType = PackElementTypeEnumProto.RESOURCE_PE,
                            id = Account.Wallet.Pearls,
                            amount = more.bonusAmount,
                        },
                    ]
                    : Array.Empty<PackElementProto>(),
            ];

        Ware? Find(string? id) => Player.OnShelf(id ?? "");

        /// <returns>The player has got something for it.</returns>
        public bool Check(InAppPurchaseVerifyReceiptRequest request)
        {
            var result = Pay(request, out var reward);
            Player.Send(
                new InAppPurchaseCompletedMessage
                {
                    itemId = request.itemId,
                    result = result,
                    reward = reward,
                }
            );
            return result == Result.OK;
        }

        Result Pay(InAppPurchaseVerifyReceiptRequest request, out ClaimableReward? reward)
        {
            reward = null;
            if (next is { } chosen)
            {
                next = null;
                return chosen;
            }
            if (
                Unpack(request.receipt) is not { } text
                || World.Receipts?.Read(request.store, text) is not { } receipt
                || receipt.Product != request.itemId
                || receipt.Transaction != request.transactionId
            )
                return Result.ERROR_RECEIPT_INVALID;
            if (Transactions.Contains(receipt.Transaction))
                return Result.ERROR_RECEIPT_ALREADY_USED;
            var order = Orders.Find(each => each.Number == receipt.Payload && each.Product == receipt.Product);
            if (order == null)
                return Result.UNKNOWN_ERROR;
            Orders.Remove(order);
            Transactions.Add(receipt.Transaction);
            var heap = Heap(order.Ware);
            var ware = heap ?? Find(order.Ware);
            reward = Player.RewardBook.Make(
                order.IsGoldPass
                        ?
                        [
                            new()
                            {
                                packElementType = PackElementTypeEnumProto.GOLD_PASS_PE,
                                id = order.Ware,
                                amount = 1,
                            },
                        ]
                    : order.Things.Count > 0 ? order.Things.ConvertAll(each => each.Element)
                    : ThingsOf(order.Pack, order.Ware, order.Begun),
                "Store",
                Player.Coupons.Extras(heap != null ? order.Product : order.Ware, ware?.Kind)
            );
            if (Heaps.Add(order.Ware))
                Greet();
            (ware ?? new(order.Pack, new(), 0) { ForClan = order.ForClan }).Leave(Player, 1);
            Player.Honours.Pay(receipt.Product);
            if (World.Content.Root.subscriptionTable.Find(each => each.id == order.Tier) is { } tier)
                Player.Subscriptions.Begin(tier, order.Product);
            return Result.OK;
        }

        /// <summary>None when it is no receipt, or larger than any.</summary>
        static string? Unpack(byte[]? packed)
        {
            try
            {
                using var gzip = new GZipStream(new MemoryStream(packed ?? []), CompressionMode.Decompress);
                var text = new byte[LargestReceipt + 1];
                int length = gzip.ReadAtLeast(text, text.Length, throwOnEndOfStream: false);
                return length is 0 or > LargestReceipt ? null : Encoding.UTF8.GetString(text, 0, length);
            }
            catch (InvalidDataException)
            {
                return null;
            }
        }

        [Command("Answers the next receipt with this, such as ERROR_RECEIPT_INVALID")]
        public void Answer(string result) => next = Enum.Parse<Result>(result);
    }

    /// <summary>The messages of payments.</summary>
    public sealed class TillHandler : Handler
    {
        public InAppPurchaseInitReply Begin(Player player, InAppPurchaseInitRequest request) =>
            player.Till.Begin(request);

        public InAppPurchaseVerifyReceiptReply Check(Player player, InAppPurchaseVerifyReceiptRequest request) =>
            new() { result = player.Till.Check(request), itemId = request.itemId };

        public BuyPearlPackReply BuyHeap(Player player, BuyPearlPackRequest request) =>
            new() { reward = player.Till.BuyHeap(request.pearlPackId!, request.priceId!) };

        /// <summary>It comes with a receipt as soon as it is paid.</summary>
        public void Defer(Player player, InAppPurchaseDeferredRequest _) { }

        public void Miss(Player player, InAppPurchaseStoreUnavailableRequest request) =>
            player.World.Log($"the store {request.store} has not opened within {request.checkDuration} s");
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Till Till => Part<Till>();
    }
}
