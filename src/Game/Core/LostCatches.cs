using Tarnhook.Features.MainScreen;
using Tarnhook.Player;

namespace Tarnhook
{
    public partial class Game
    {
        public LostCatches LostCatches { get; private set; } = null!;
    }

    /// <summary>Tells a player whom the server no longer knows why everything begins anew.</summary>
    public sealed class LostCatches : AbstractGameManager
    {
        bool hasPlayedBefore;
        bool isForgotten;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            hasPlayedBefore = PlayerManager.HasCachedPlayerNumber();
            Game.PlayerManager.login += (_, reply) =>
            {
                isForgotten = hasPlayedBefore && reply.registration;
                if (isForgotten)
                    OfPlayerAttribute.Forget();
            };
            Game.MainScreenWindowManager.AddCheck(MainScreenCheck.LostCatches, Explain);
        }

        bool Explain()
        {
            if (!isForgotten)
                return false;
            isForgotten = false;
            Game.PopupsManager.OpenOkPopup("lostCatches.title", "lostCatches.description");
            return true;
        }
    }
}
