using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Shop;
using Tarnhook.Gear;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public ShopCategoriesManager ShopCategoriesManager { get; private set; } = null!;
        public ShopTabsManager ShopTabsManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Shop
{
    /// <summary>A shelf and what lies on it now.</summary>
    public class ShopCategoryModel : UpdatableModel
    {
        readonly OrderedDictionary<string, IShopItem> shopItems = [];
        readonly ShopCategoryContentModel content;

        public ShopCategoryModel(ShopCategoryContentModel content, Func<ShopItemContentModel, IShopItem> createItem)
        {
            this.content = content;
            // The place for codes comes and goes as the server says.
            Setup(content.ShopItems.Where(each => each is not GiftCodeShopItemContentModel).Select(createItem));
        }

        public string Id => content.Id;
        public string TranslationId => content.TranslationId;
        public ShopItemType ShopItemType => content.ShopItemType;
        public int Order => content.Order;
        public bool Visible => content.Visible;
        public IReadOnlyList<IShopItem> ShopItems { get; private set; } = [];

        public IShopItem? GetShopItem(string id) => shopItems.GetValueOrDefault(id);

        /// <summary>Of two items with one id the later one stays.</summary>
        public void Setup(IEnumerable<IShopItem> items)
        {
            shopItems.Clear();
            Add(items);
        }

        public void Add(IEnumerable<IShopItem> items)
        {
            foreach (var item in items)
                shopItems[item.Id] = item;
            AfterListChange();
        }

        public void Remove(IEnumerable<IShopItem> items)
        {
            foreach (var item in items)
                shopItems.Remove(item.Id);
            AfterListChange();
        }

        void AfterListChange()
        {
            ShopItems = LiveContent.PaymentGlobalSettings.ShopPriorityEnabled
                ? [.. LiveContent.AllShopCategories.SelectMany(OfKind)]
                : [.. shopItems.Values.OrderBy(item => item.Order)];
            NotifyChanged();

            // As the shelves of the kinds follow each other; what has none is not shown.
            IEnumerable<IShopItem> OfKind(ShopCategoryContentModel shelf) =>
                shopItems
                    .Values.Where(item => item.ShopItemType == shelf.ShopItemType)
                    .OrderByDescending(item => item.ShopPriority);
        }
    }

    /// <summary>A shelf that the server fills for a while.</summary>
    public sealed class AdditionalItemShopCategoryModel(
        ShopCategoryContentModel content,
        Func<ShopItemContentModel, IShopItem> createItem,
        Func<ShopItem, float, AdditionalShopItem?> createNew
    ) : ShopCategoryModel(content, createItem)
    {
        /// <summary>
        /// Takes what lies there from now on; all else is gone, and what nobody here knows is left out. True when something
        /// has come or gone; what is still there tells of its changes itself.
        /// </summary>
        public bool UpdateAndCheckForNew(IEnumerable<ShopAdditionalItemsGroupMessage> groups)
        {
            var items = ShopItems.OfType<AdditionalShopItem>().ToList();
            List<AdditionalShopItem> added = [];
            HashSet<AdditionalShopItem> kept = [];
            foreach (var group in groups)
            foreach (var told in group.items)
            {
                var end = Timer.TimeFromStart + group.lifetime;
                if (items.Find(item => item.Id == told.packId) is { } known)
                {
                    known.Update(told, end);
                    kept.Add(known);
                }
                else if (createNew(told, end) is { } item)
                    added.Add(item);
            }
            var old = items.FindAll(item => !kept.Contains(item));
            if (added.Count == 0 && old.Count == 0)
                return false;
            Remove(old);
            Add(added);
            return true;
        }
    }

    /// <summary>Some shelves under one heading.</summary>
    public sealed class ShopTabModel(ShopTabContentModel content, IEnumerable<ShopCategoryModel> categories)
        : UpdatableModel
    {
        public string Id => content.Id;
        public string TranslationId => content.TranslationId;
        public int Order => content.Order;
        public IReadOnlyList<ShopCategoryModel> ShopCategories { get; } = [.. categories.OrderBy(each => each.Order)];

        /// <summary>One that the player finds there.</summary>
        public bool HasFreeOffer =>
            ShopCategories.Any(each =>
                each.Visible
                && each.ShopItems.Any(item => item is { IsBuyable: true, IsFree: true } && ShopHelper.IsOnSale(item))
            );
    }

    /// <summary>Puts what features sell onto the shelves of the shop.</summary>
    public sealed class ShopCategoriesManager : AbstractRequestGameManager
    {
        readonly List<ShopCategoryModel> shopCategories = [];
        readonly OrderedDictionary<ShopItemType, Func<IEnumerable<IShopItem>>> sources = [];
        bool isTelling;

        public OrderedDelegate OnCategoriesCreated { get; } = new();
        public OrderedDelegate OnCategoriesUpdated { get; } = new();

        /// <summary>In their order.</summary>
        public IReadOnlyList<ShopCategoryModel> ShopCategories => shopCategories;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            var offers = Game.OfferedBundleManager;
            Follow(
                offers.ShopBundlesChanged,
                ShopItemType.SHOP_BUNDLE,
                () =>
                    offers
                        .ShopBundles.Concat(offers.CustomShopBundles)
                        .Where(IsInShop)
                        .Select(On(ShopItemType.SHOP_BUNDLE))
            );
            Follow(
                offers.VipShopBundlesChanged,
                ShopItemType.VIP_OFFER,
                () => offers.VipShopBundles.Where(IsInShop).Select(On(ShopItemType.VIP_OFFER))
            );
            Follow(
                offers.OfferPacksChanged,
                ShopItemType.OFFER_PACK,
                () =>
                    offers
                        .OfferPacks.Concat(offers.CustomOfferPacks)
                        .Where(pack => pack is { CanBeBought: true, ContentItem.ShopBundle.HideInShop: false })
                        .Select(pack => new OfferPackShopItemModel(pack))
            );
            Follow(
                Game.ChainOfferManager.OffersChanged,
                ShopItemType.CHAIN_OFFER,
                () =>
                    Game
                        .ChainOfferManager.Offers.Values.Where(chain =>
                            chain is { CanBeBought: true, IsFullyBought: false }
                        )
                        .Select(chain => new ChainOfferShopItemModel(chain))
            );
            Follow(
                Game.PearlPackManager.PearlPacksStatusChanged,
                ShopItemType.IN_APP_PURCHASE,
                () =>
                    LiveContent
                        .AllPearlPacks.Where(pack => Game.PearlPackManager.IsSold(pack.Id))
                        .Select(pack => new InAppPurchaseShopItemModel(pack, Game.PearlPackManager))
            );
            Game.PaymentManager.ProductsChanged.Add(() => Refresh(ShopItemType.IN_APP_PURCHASE));
            Follow(
                Game.BattlePassManager.AvailableGoldPassModelsChanged,
                ShopItemType.GOLD_PASS,
                () => Game.BattlePassManager.AvailableGoldPassModels.Select(pass => new GoldPassShopItemModel(pass))
            );
            Game.GiftCodeManager.giftCodeChanged.Add(seconds =>
            {
                Add(
                    ShopItemType.GIFT_CODE,
                    () =>
                        seconds > 0 && LiveContent.GiftCodeInShop is { } code
                            ? [new GiftCodeShopItemModel(code, seconds)]
                            : []
                );
                Refresh(ShopItemType.GIFT_CODE);
            });

            void Follow(OrderedDelegate changed, ShopItemType type, Func<IEnumerable<IShopItem>> items)
            {
                Add(type, items);
                changed.Add(() => Refresh(type));
            }

            static bool IsInShop(ShopBundleModel bundle) => !bundle.HideInShop && !bundle.ExpireTime.IsFinished;

            // Where a bundle lies decides, not what it is made for: so it leaves that shelf, too.
            static Func<ShopBundleModel, IShopItem> On(ShopItemType shelf) =>
                bundle => new ShopBundleShopItemModel(bundle, shelf);
        }

        /// <summary>
        /// For features that sell something, when the game starts. After each change of what they have they call
        /// <see cref="Refresh"/>.
        /// </summary>
        public void Add(ShopItemType type, Func<IEnumerable<IShopItem>> items) => sources[type] = items;

        public override void SetupWithContentModel()
        {
            base.SetupWithContentModel();
            shopCategories.Clear();
            foreach (var content in LiveContent.AllShopCategories)
                shopCategories.Add(
                    content.ShopItemType switch
                    {
                        ShopItemType.LURE => new AdditionalItemShopCategoryModel(
                            content,
                            CreateItem,
                            static (item, end) =>
                                LiveContent.GetLure(item.itemId, canBeNull: true) is null
                                    ? null
                                    : new LureShopItemModel(item, end)
                        ),
                        ShopItemType.BOOSTER => new AdditionalItemShopCategoryModel(
                            content,
                            CreateItem,
                            static (item, end) =>
                                LiveContent.GetBooster(item.itemId, canBeNull: true) is null
                                    ? null
                                    : new PremiumBoosterShopItemModel(item, end)
                        ),
                        _ => new ShopCategoryModel(content, CreateItem),
                    }
                );
            OnCategoriesCreated.Invoke();
        }

        /// <summary>The first shelf of the kind.</summary>
        public ShopCategoryModel? GetCategory(ShopItemType type) =>
            shopCategories.Find(category => category.ShopItemType == type);

        public ShopCategoryModel? GetCategory(string id) => shopCategories.Find(category => category.Id == id);

        /// <summary>
        /// Goods lie where they want to, or else on the shelf of their kind. Those for guests of honour stay on their own
        /// shelf, if there is one.
        /// </summary>
        public void Refresh(ShopItemType type)
        {
            if (shopCategories.Count == 0 || !sources.TryGetValue(type, out var source))
                return;
            var places = source()
                .ToLookup(item =>
                    (
                        LiveContent.PaymentGlobalSettings.CustomShopTabsEnabled
                        && (type != ShopItemType.VIP_OFFER || GetCategory(type) is null)
                            ? GetCategory(item.ShopCategoryId ?? "")
                            : null
                    ) ?? GetCategory(type)
                );
            foreach (var category in shopCategories)
            {
                var before = category.ShopItems.Where(item => item.ShopItemType == type).ToList();
                var now = places[category].ToList();
                if (before.Count == 0 && now.Count == 0)
                    continue;
                // What is still there stays the same object: somebody may hold it in his hand.
                var gone = before.FindAll(item => !now.Exists(each => each.Id == item.Id));
                var added = now.FindAll(item => !before.Exists(each => each.Id == item.Id));
                foreach (var copy in now.Except(added).Except(before))
                    (copy as IDisposable)?.Dispose();
                if (gone.Count + added.Count == 0)
                    continue;
                category.Remove(gone);
                category.Add(added);
            }
            MainThread.Forget(Tell());
        }

        /// <summary>What changes in one go is told once.</summary>
        async Task Tell()
        {
            if (isTelling)
                return;
            isTelling = true;
            await Frames.Next();
            isTelling = false;
            OnCategoriesUpdated.Invoke();
        }

        /// <summary>
        /// Packs that the design knows, and the server has put on their shelf today. True when others lie there now.
        /// </summary>
        public bool UpdateBoosters(IReadOnlyCollection<string> ids)
        {
            if (GetCategory(ShopItemType.BOOSTER) is not { } shelf)
                return false;
            var old = shelf
                .ShopItems.OfType<ShopItemModel>()
                .Where(item => item.ContentItem is BoosterShopItemContentModel && !ids.Contains(item.Id))
                .ToList();
            var added = LiveContent
                .AllBoostersInShop.Where(each => ids.Contains(each.Id) && shelf.GetShopItem(each.Id) is null)
                .Select(CreateItem)
                .ToList();
            if (old.Count + added.Count == 0)
                return false;
            shelf.Remove(old);
            shelf.Add(added);
            return true;
        }

        /// <summary>Tokens for skills that lie in the shop, not beside the skills. True when something has come.</summary>
        public bool UpdateSkillTokens(IEnumerable<SkillTokenPackInfo> packs)
        {
            var sold = packs
                .Where(pack => LiveContent.GetSkillTokenPack(pack.id, canBeNull: true) is { IsSkillTreePack: false })
                .ToList();
            if (GetCategory(ShopItemType.SKILL_TOKEN) is not { } shelf || sold.Count == 0)
                return false;
            List<IShopItem> added = [];
            foreach (var pack in sold)
                if (shelf.GetShopItem(pack.id!) is SkillTokenPackShopItemModel known)
                    known.Update(pack);
                else
                    added.Add(new SkillTokenPackShopItemModel(pack));
            if (added.Count > 0)
                shelf.Add(added);
            return added.Count > 0;
        }

        ShopItemModel CreateItem(ShopItemContentModel content) =>
            new(
                content,
                () =>
                {
                    var profile = Game.PlayerManager.Player.Profile;
                    return (profile.LastUnlockedFishery?.Id, profile.Level);
                }
            );
    }

    /// <summary>The headings of the shop.</summary>
    public sealed class ShopTabsManager : AbstractGameManager
    {
        readonly List<ShopTabModel> shopTabs = [];

        public IReadOnlyList<ShopTabModel> ShopTabs => shopTabs;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.ShopCategoriesManager.OnCategoriesCreated.Add(CreateShopTabs);
            Game.ShopCategoriesManager.OnCategoriesUpdated.Add(Game.ShopManager.SignalCategoriesUpdated);
        }

        /// <summary>The first one with such a shelf.</summary>
        public ShopTabModel? GetShopTab(ShopItemType categoryType) =>
            shopTabs.Find(tab => tab.ShopCategories.Any(category => category.ShopItemType == categoryType));

        void CreateShopTabs()
        {
            shopTabs.Clear();
            foreach (var content in LiveContent.AllShopTabs.OrderBy(tab => tab.Order))
            {
                var categories = content
                    .ShopCategoriesIds.Select(Game.ShopCategoriesManager.GetCategory)
                    .OfType<ShopCategoryModel>()
                    .ToList();
                if (categories.Count > 0)
                    shopTabs.Add(new(content, categories));
            }
            Game.ShopManager.SignalCategoriesUpdated();
        }
    }
}
