using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.Tutorials;
using Tarnhook.Fishing.Fight;
using Tarnhook.Player;

namespace Tarnhook
{
    public partial class Game
    {
        public FtueTriggerInputManager FtueTriggerInputManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Tutorials
{
    /// <summary>Watches the player, the fights, the lures and the screens, and tells the tutorials what happens.</summary>
    public sealed class FtueTriggerInputManager : AbstractGameManager, IFtueObservable
    {
        int playerLevel;
        int duelsWon;
        int duelsLost;
        int duelsPlayed;
        int duelAnchorsAmount;
        int fishCaughtAmount;
        int lureUpgradesAmount;
        bool reelPressed;

        public event Action<IFtueTriggerInput>? OnTrigger;

        PlayerProfileModel Profile => Game.PlayerManager.Player.Profile;

        /// <summary>Great ones count apart.</summary>
        int CaughtFish => Profile.CaughtFishAmount + Game.FisheryManager.GetAllCompletedBossQuestCount();
        BackpackModel Backpack => Game.PlayerManager.Player.Backpack;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.FtueManager.Subscribe(this);
            Game.GameStateMachine.AfterStateChanged += OnScreenEntered;
        }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            lureUpgradesAmount = Profile.LureUpgradesAmount;
            Profile.Register(OnProfileChanged);
            Backpack.Register(OnBackpackChanged);
            Game.FreeRewardManager.PackCollectedCallback.Add(() =>
                OnTrigger?.Invoke(new FtueTriggerInput(FtueTriggerType.RetentionPackCollected))
            );
            Game.LureManager.LureUpgraded += OnLureUpgraded;
            Game.FishingManager.FishCaught.Add(OnFishCaught);
            Game.FishingManager.ReelTensionChanged.Add(OnReel);
        }

        public override void OnGameStopped()
        {
            Game.GameStateMachine.AfterStateChanged -= OnScreenEntered;
            Game.LureManager.LureUpgraded -= OnLureUpgraded;
            Game.FtueManager.Unsubscribe(this);
            base.OnGameStopped();
        }

        protected override void OnPlayerInfo(Protocol.PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            if (playerInfo.duelBoosterInfo is { } hooks && hooks.lifetimeEarnedAnchors != duelAnchorsAmount)
                Tell(FtueTriggerType.DuelPointsGained, duelAnchorsAmount = hooks.lifetimeEarnedAnchors);
        }

        /// <summary>Tells everything that lasts once more, for tutorials that have just been made.</summary>
        public void TellAll()
        {
            playerLevel = Profile.Level;
            fishCaughtAmount = CaughtFish;
            lureUpgradesAmount = Profile.LureUpgradesAmount;
            Tell(FtueTriggerType.LevelGained, playerLevel);
            Tell(FtueTriggerType.FishCaughtAmount, fishCaughtAmount);
            foreach (var species in Profile.CaughtSpecies)
                Tell(FtueTriggerType.FishCaught, species);
            Tell(FtueTriggerType.LureUpgraded, lureUpgradesAmount);
            Tell(FtueTriggerType.DuelsWon, duelsWon = Profile.DuelWins);
            Tell(FtueTriggerType.DuelsLost, duelsLost = Profile.DuelLoses);
            Tell(FtueTriggerType.DuelsPlayed, duelsPlayed = Profile.DuelsPlayed);
            Tell(FtueTriggerType.DuelPointsGained, duelAnchorsAmount);
            TellBuffs();
            if (Game.GameStateMachine.CurrentState is { IsActive: true } state)
                OnScreenEntered(state);
        }

        /// <summary>The player has chosen a lure in the album.</summary>
        public void OnLureSelected(LureModel lure)
        {
            if (lure.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE && lure.Rarity != LureRarity.BASIC)
                Tell(FtueTriggerType.UpgradableLureSelected, "");
        }

        public void OnExternallyTriggered(string blockId) => Tell(FtueTriggerType.ExternallyTriggered, blockId);

        void OnProfileChanged()
        {
            if (playerLevel != Profile.Level)
                Tell(FtueTriggerType.LevelGained, playerLevel = Profile.Level);
            if (duelsWon != Profile.DuelWins)
                Tell(FtueTriggerType.DuelsWon, duelsWon = Profile.DuelWins);
            if (duelsLost != Profile.DuelLoses)
                Tell(FtueTriggerType.DuelsLost, duelsLost = Profile.DuelLoses);
            if (duelsPlayed != Profile.DuelsPlayed)
                Tell(FtueTriggerType.DuelsPlayed, duelsPlayed = Profile.DuelsPlayed);
            if (fishCaughtAmount != CaughtFish)
                Tell(FtueTriggerType.FishCaughtAmount, fishCaughtAmount = CaughtFish);
        }

        /// <summary>Only the first buff is news.</summary>
        void OnBackpackChanged()
        {
            if (TellBuffs())
                Backpack.Unregister(OnBackpackChanged);
        }

        bool TellBuffs()
        {
            var owned = Backpack.Buffs.Sum(buff => buff.Amount);
            if (owned > 0)
                Tell(FtueTriggerType.BuffOwned, owned);
            return owned > 0;
        }

        void OnLureUpgraded(LureModel lure) => Tell(FtueTriggerType.LureUpgraded, ++lureUpgradesAmount);

        void OnFishCaught(IReadOnlyList<MinigameFishModel> fish)
        {
            foreach (var each in fish)
                if (each.Fish is { } kind)
                    Tell(FtueTriggerType.FishCaught, kind.Id);
        }

        /// <summary>Button, slider and space bar alike.</summary>
        void OnReel(Vector2 tension)
        {
            var pressed = tension.X > 0;
            if (pressed && !reelPressed)
                Tell(FtueTriggerType.ButtonPressed, "reel");
            reelPressed = pressed;
        }

        void OnScreenEntered(IState? state)
        {
            if (state is null)
                Log.Warning("Received state is null. Passing null string to trigger.", nameof(FtueTriggerInputManager));
            Tell(FtueTriggerType.ScreenEntered, state?.GetType().Name ?? "null");
        }

        void Tell<T>(FtueTriggerType type, T value)
        {
            // The profile may have come before anybody listened to it, and an upgrade is told before it is counted there.
            Game.ArrowManager.SetValue(ArrowVariables.PLAYER_LEVEL, Profile.Level);
            Game.ArrowManager.SetValue(
                ArrowVariables.PLAYER_LURE_UPGRADES,
                Math.Max(lureUpgradesAmount, Profile.LureUpgradesAmount)
            );
            OnTrigger?.Invoke(new FtueTriggerInput<T>(type, value));
        }
    }
}
