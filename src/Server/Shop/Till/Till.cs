using System.IO.Compression;
using System.Text;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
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

            /// <summary>Of a subscription; empty for what is bought once.</summary>
            public string Tier { get; set; } = "";

            /// <summary>Under which it lies on a shelf; empty for what does not.</summary>
            public string Ware { get; set; } = "";

            /// <summary>The ware is a pass, and this its gold row: that comes in no pack.</summary>
            public bool IsGoldPass { get; set; }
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

        Result? next;

        public override void Greet()
        {
            if (World.Receipts == null)
                return;
            var message = new PearlPacksStatusNotification();
            foreach (var heap in HeapsForSale)
                message.pearlPacks.Add(
                    new()
                    {
                        id = heap.id,
                        firstPurchaseBonus = FirstTime(heap.id) is > 0 and var more ? new() { amount = more } : null,
                    }
                );
            Player.Send(message);
        }

        List<PearlPackProto> HeapsForSale => World.Content.Root.pearlPackTable.FindAll(each => each.enabled);

        /// <summary>Pearls that come on top of the first heap of this kind.</summary>
        int FirstTime(string? heap) =>
            World.Content.Root.pearlPackFirstPurchaseSettings is { enabled: true } settings && !Heaps.Contains(heap!)
                ? settings.bonuses.Find(each => each.enabled && each.pearlPackId == heap)?.bonusAmount ?? 0
                : 0;

        public InAppPurchaseInitReply Begin(InAppPurchaseInitRequest request)
        {
            var tier = Subscriptions.Find(World, request.itemId);
            bool isGoldPass = Player.SeasonPasses.IsGoldSold(request.productId, request.itemId);
            var pack =
                World.Receipts == null ? null
                : tier != null ? tier.benefits?.dailyRewards?.rewardId
                : isGoldPass ? ""
                : PackOf(request.itemId, request.productId);
            if (pack == null)
                return new() { result = false, itemId = request.itemId };
            var number = Guid.NewGuid().ToString("N");
            Orders.Add(
                new()
                {
                    Number = number,
                    Product = request.itemId!,
                    Pack = pack,
                    Tier = tier?.id ?? "",
                    Ware = tier == null ? request.productId ?? "" : "",
                    IsGoldPass = isGoldPass,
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

        /// <summary>Heaps of pearls, and goods on a shelf that cost money.</summary>
        string? PackOf(string? product, string? id) =>
            HeapsForSale.Find(each => each.id == id && Costs(each.price, product))?.packId
            ?? (Find(id) is { Left: > 0, Pack: not "" } ware && ware.Product == product ? ware.Pack : null);

        /// <summary>The same ware for a price in the game. What a store sells has one only where the design allows it.</summary>
        public Ware InGame(Ware ware) =>
            ware.Product is { } product ? ware with { Product = null, Price = PriceInGame(product) } : ware;

        internal PriceModelProto PriceInGame(string product)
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
            var reward = Player.Buy(heap!.Product!, InGame(heap), priceId, 1);
            if (Heaps.Add(id))
                Greet();
            return reward;
        }

        /// <summary>None for anything but pearls. Coupons name it by its product.</summary>
        Ware? Heap(string? id) =>
            World.Content.Root.pearlPackTable.Find(each => each.id == id) is { } heap
                ? new(heap.packId!, new(), 1)
                {
                    Product = heap.price?.prices.FirstOrDefault()?.id ?? "",
                    Holds = ThingsOf(heap.packId!, heap.id!),
                    Kind = ShopItemTypeEnumProto.SHOP_ITEM_TYPE_IN_APP_PURCHASE,
                }
                : null;

        /// <summary>With what comes on top of the first heap.</summary>
        List<PackElementProto> ThingsOf(string pack, string ware) =>
            [
                .. World.Content.Packs[pack].packElements,
                .. FirstTime(ware) is > 0 and var more
                    ?
                    [
                        new PackElementProto
                        {
                            packElementType = PackElementTypeEnumProto.RESOURCE_PE,
                            id = Account.Wallet.Pearls,
                            amount = more,
                        },
                    ]
                    : Array.Empty<PackElementProto>(),
            ];

        static bool Costs(InAppPurchasePriceProto? price, string? product) =>
            price?.prices.Exists(each => each.id == product) == true;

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
                    : ThingsOf(order.Pack, order.Ware),
                "Store",
                Player.Coupons.Extras(heap?.Product ?? order.Ware, ware?.Kind)
            );
            if (Heaps.Add(order.Ware))
                Greet();
            ware?.Leave(Player, 1);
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
