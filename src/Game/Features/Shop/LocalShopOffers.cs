using Tarnhook.Features.Shop;

namespace Tarnhook
{
    public partial class Game
    {
        public LocalShopOffersManager LocalShopOffersManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Shop
{
    /// <summary>What has come to the shop since the player last looked round there.</summary>
    public sealed class LocalShopOffersModel : UpdatableModel
    {
        public IReadOnlyList<string> NewItemsIds { get; private set; } = [];

        /// <summary>Fewer of the same are no news.</summary>
        public void Update(IReadOnlyList<string> ids)
        {
            if (ids.Count > 0 && ids.All(NewItemsIds.Contains))
                return;
            NewItemsIds = ids;
            NotifyChanged();
        }
    }

    /// <summary>Remembers on this machine which goods a player has been shown.</summary>
    public sealed class LocalShopOffers(string playerName, LocalShopOffersModel model)
    {
        [OfPlayer]
        const string LOCAL_DATA_KEY = "localShopOffers";
        const char SEPARATOR = ',';

        string Key => LOCAL_DATA_KEY + playerName;

        /// <summary>Who has never been there finds everything new, so there is nothing to point out.</summary>
        public bool IsFirstVisit => !Prefs.Has(Key);

        public void Diff(IEnumerable<ShopTabModel> tabs) =>
            model.Update([.. Ids(tabs).Except(Prefs.Text(Key).Split(SEPARATOR))]);

        public void Synchronize(IEnumerable<ShopTabModel> tabs)
        {
            Prefs.Set(Key, string.Join(SEPARATOR, Ids(tabs)));
            model.Update([]);
        }

        static IEnumerable<string> Ids(IEnumerable<ShopTabModel> tabs) =>
            tabs.SelectMany(tab => tab.ShopCategories)
                .SelectMany(category => category.ShopItems)
                .Where(ShopHelper.IsOnSale)
                .Select(item => item.Id);
    }

    /// <inheritdoc cref="LocalShopOffers"/>
    public sealed class LocalShopOffersManager : AbstractGameManager
    {
        LocalShopOffers? localShopOffers;

        public LocalShopOffersModel Model { get; private set; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.PlayerManager.login += (player, _) => localShopOffers = new(player, Model = new());
            Game.ShopManager.ShopTabsUpdated.Add(tabs => localShopOffers?.Diff(tabs));
        }

        public bool IsNew(IShopItem item) =>
            localShopOffers is { IsFirstVisit: false } && Model.NewItemsIds.Contains(item.Id);

        /// <summary>The player has seen what there is.</summary>
        public void Synchronize() => localShopOffers?.Synchronize(Game.ShopTabsManager.ShopTabs);
    }
}
