using Tarnhook.Content;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Offers;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public ContextualOffersManager ContextualOffersManager { get; private set; } = null!;
        public PearlPackManager PearlPackManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Offers
{
    /// <summary>Offers that the server wants to be seen: they wait for the main screen, as all that opens by itself.</summary>
    public sealed partial class ContextualOffersManager : AbstractRequestGameManager
    {
        public OrderedDelegate<PopupOfferMessage> OnPopupOfferMessageReceived { get; } = new();
        public OrderedDelegate<ForceShowPopupOfferMessage> OnForceShowPopupOfferMessageReceived { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            OnPopupOfferMessageReceived.Add(Game.MessagesManager.AddMessage);
            OnForceShowPopupOfferMessageReceived.Add(Game.MessagesManager.AddMessage);
            Register<PopupOfferNotification>(OnPopupOfferNotificationReceived);
            Register<ShowOfferpackPopupNotification>(OnForceShowPopupOfferNotificationReceived);
        }

        /// <summary>The player has left the shop.</summary>
        public void OnShopWindowStateStopped() => SendNotification(new ShopClosedNotification());

        void OnPopupOfferNotificationReceived(PopupOfferNotification notification)
        {
            // Some servers call an offer like its pack, others give each a name of its own.
            if (
                notification.offeredBundle is { } offered
                && (Make(offered.id, offered.id, offered) ?? Make(offered.bundleId, offered.id, offered)) is { } pack
            )
                OnPopupOfferMessageReceived.Invoke(new(pack));
        }

        void OnForceShowPopupOfferNotificationReceived(ShowOfferpackPopupNotification notification)
        {
            var id = notification.offerpackId;
            var known = Game.OfferedBundleManager.OfferedBundles;
            var offered =
                known.FirstOrDefault(each => each.id == id) ?? known.FirstOrDefault(each => each.bundleId == id);
            if (offered is not null && Make(id, id, offered) is { } pack)
                OnForceShowPopupOfferMessageReceived.Invoke(new(pack));
            else
                Log.Error(
                    $"[{GetType().Name}] Could not create a message for force show OfferPack id of: {id} because it was not found in content or OfferPackId has missing OfferBundle in PlayerInfo or OfferedBundleManager is null"
                );
        }

        OfferPackModel? Make(string? content, string? id, OfferedBundle offered)
        {
            if (LiveContent.GetOfferPack(content) is not { } design)
                return null;
            var pack = new OfferPackModel(design, id ?? "", Game.PlayerManager.Player.Profile);
            pack.Update(offered);
            return pack;
        }
    }

    /// <summary>An offer that comes up once, by itself.</summary>
    public sealed class PopupOfferMessage(OfferPackModel pack) : AsynchronousMessage
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.POPUP_OFFER;
        public override bool RemoveAllPreviousMessages => true;
        public OfferPackModel Pack => pack;

        public override void ShowMessage(Game game)
        {
            // It may have run out while the player was elsewhere.
            if (pack.CanBeBought)
                game.OpenOffer(pack, ChangeStateFlag.Replace);
            else
                End();
        }
    }

    /// <summary>An offer that the player has, shown to him again; not when he can't buy it any more.</summary>
    public sealed class ForceShowPopupOfferMessage(OfferPackModel pack) : AsynchronousMessage
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.FORCE_SHOW_POPUP_OFFER;
        public override bool RemoveAllPreviousMessages => true;

        public override void ShowMessage(Game game)
        {
            if (
                game.OfferedBundleManager.OfferPacks.FirstOrDefault(each =>
                    each.Id == pack.Id || each.ContentItem.ShopBundle.Id == pack.Id
                ) is
                { CanBeBought: true } known
            )
                game.OpenOffer(known, ChangeStateFlag.Replace);
            else
                End();
        }
    }

    /// <summary>What comes with the first purchase of a heap of pearls.</summary>
    public sealed class PearlPackFirstPurchaseBonusStatus(PearlPackFirstPurchaseBonus bonus)
    {
        /// <summary>None when it lasts for ever.</summary>
        public TimeModel? Duration { get; } =
            bonus.durationSpecified ? TimeModel.FromSecondsFromNow(bonus.duration) : null;
        public int Amount { get; } = bonus.amount;
    }

    /// <inheritdoc cref="PearlPackFirstPurchaseBonusStatus"/>
    public sealed class PearlPackManager : AbstractRequestGameManager
    {
        readonly Dictionary<string, PearlPackFirstPurchaseBonusStatus> firstPurchaseBonuses = [];

        HashSet<string?> assigned = [];

        public OrderedDelegate PearlPacksStatusChanged { get; } = new();

        /// <summary>The server may sell each player other packs; while it names none, all are there.</summary>
        public bool IsSold(string pearlPackId) => assigned.Count == 0 || assigned.Contains(pearlPackId);

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            if (Game is not null)
                Register<PearlPacksStatusNotification>(OnPearlPacksStatusNotification);
        }

        public PearlPackFirstPurchaseBonusStatus? GetFirstPurchaseBonus(string pearlPackId) =>
            firstPurchaseBonuses.GetValueOrDefault(pearlPackId);

        void OnPearlPacksStatusNotification(PearlPacksStatusNotification notification)
        {
            Log.Info(
                $"PaymentManager::OnPearlPacksStatusNotification, got '{notification.pearlPacks.Count}' assigned Pearl Packs",
                "Store"
            );
            // With those that this version does not know the shelf would be empty.
            assigned = [.. notification.pearlPacks.Select(pack => pack.id)];
            assigned.IntersectWith(LiveContent.AllPearlPacks.Select(pack => pack.Id));
            firstPurchaseBonuses.Clear();
            foreach (var pack in notification.pearlPacks)
                if (pack.firstPurchaseBonus is { } bonus)
                    firstPurchaseBonuses[pack.id!] = new(bonus);
            PearlPacksStatusChanged.Invoke();
        }
    }
}
