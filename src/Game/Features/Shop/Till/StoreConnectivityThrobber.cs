using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook
{
    public partial class Game
    {
        public StoreConnectivityThrobberManager StoreConnectivityThrobberManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Shop
{
    /// <summary>A small sign that a payment is under way. It blocks nothing: the store has a window of its own.</summary>
    public sealed class StoreConnectivityThrobberManager : AbstractGameManager
    {
        readonly HashSet<string> underWay = [];
        Node? throbber;

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            var payments = Game.PaymentManager;
            if (!LiveContent.PaymentGlobalSettings.StoreThrobberEnabled || payments.InAppPurchaseManager is null)
                return;
            payments.PurchaseInitialized.Add(purchase => Show(purchase.Name, true));
            payments.PurchaseCompleted.Add(purchase => Show(purchase.Name, false));
            payments.PurchaseDeferred.Add(product => Show(product, false));
            payments.PurchaseFailed.Add(product => Show(product, false));
        }

        void Show(string product, bool isUnderWay)
        {
            if (isUnderWay)
                underWay.Add(product);
            else
                underWay.Remove(product);
            if (underWay.Count > 0 && throbber.Live is null)
            {
                throbber = SceneTree.Top.Child(Spot(1, 0, 120, 120).Inset(0, 0, 40, 40), "Payment");
                ThrobberCanvasView.Build(throbber, 120).Show();
            }
            throbber.Live?.Active = underWay.Count > 0;
        }

        public override void OnGameStopped()
        {
            throbber.Live?.Destroy();
            base.OnGameStopped();
        }
    }
}
