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
        /// <summary>On the disk, for whoever closes the game in the middle of a match.</summary>
        [OfPlayer]
        const string Key = "duels.own_lure";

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
        public void Keep()
        {
            own ??= Kept ?? OnTheLine;
            Prefs.Set(Key, own?.Id ?? "");
        }

        LureModel? Kept => Game.PlayerManager.Player.Backpack.TryGetLure(Prefs.Text(Key));

        /// <summary>After the match the player has chosen another one himself.</summary>
        public void Forget()
        {
            own = null;
            Prefs.Delete(Key);
        }

        void TakeAgain()
        {
            if ((own ?? Kept) is not { } lure)
                return;
            Forget();
            if (lure.IsActive && lure != OnTheLine)
                Game.LureManager.EquipLureAndChangeFishery(lure, onDone: null);
        }
    }
}
