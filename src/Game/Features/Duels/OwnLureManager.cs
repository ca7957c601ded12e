using Tarnhook.Features.Duels;
using Tarnhook.Player;

namespace Tarnhook
{
    public partial class Game
    {
        public OwnLureManager OwnLureManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Duels
{
    /// <summary>Matches choose water and lure. Whoever comes back from them has his own again.</summary>
    public sealed class OwnLureManager : AbstractGameManager
    {
        LureModel? own;

        LureModel? OnTheLine => Game.PlayerManager.Player.Equipment.LureModel;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.MainScreenWindowManager.AddAction(TakeAgain);
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            own = null;
        }

        /// <summary>Before a match puts another one on the line. Several matches may follow each other.</summary>
        public void Keep() => own ??= OnTheLine;

        void TakeAgain()
        {
            var lure = own;
            own = null;
            if (lure is { IsActive: true } && lure != OnTheLine)
                Game.LureManager.EquipLureAndChangeFishery(lure, onDone: null);
        }
    }
}
