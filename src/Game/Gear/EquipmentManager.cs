using Tarnhook.Assets;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public EquipmentManager EquipmentManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Gear
{
    /// <summary>Puts the rod and the lure that the player fishes with into the picture, and tells when they are there.</summary>
    public sealed class EquipmentManager : AbstractGameManager
    {
        readonly EquipmentPiece rod = new();
        readonly EquipmentPiece lure = new();
        readonly EquipmentPiece line = new();
        readonly OrderedDelegate onLoaded = new OrderedDelegate().WithMode(OrderedDelegateMode.Clear);

        ExtendedGearModel? gearModel;
        RodModel? rodModel;
        int? rodLevel;

        /// <summary>What comes later has a higher number.</summary>
        ulong newestRod;
        LureModel? lureModel;
        bool isExtendedGearPremium;
        bool rodsFullyUnlocked;

        /// <summary>What is shown is not the player's own.</summary>
        bool isTemporary;

        /// <summary>Another piece is shown.</summary>
        public OrderedDelegate Changed { get; } = new();

        public EquipmentModel EquipmentModel => Game.PlayerManager.Player.Equipment;

        /// <summary>Everything is in the picture, and the server has agreed to the lure.</summary>
        public bool IsEquipmentLoaded =>
            rod.IsLoaded && line.IsLoaded && lure.IsLoaded && !Game.LureManager.WaitingForLureChangeReply;

        /// <summary>The picture of the rod in the player's hand.</summary>
        public Art? Rod => rod.Art;
        public Art? Lure => lure.Art;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.PlayerManager.initialized.Add(OnPlayerInitialized);
            Game.FisheryManager.FisherySceneChangedEvent.Add(ShowRod);
            Game.LureManager.onLureEquipReply.Add(CheckEquipmentLoaded);
            Game.FishingManager.MinigameDisposed.Add(OnEquipmentUpdated);
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            Game.FishingManager.MinigameDisposed.Remove(OnEquipmentUpdated);
            EquipmentModel.Unregister(OnEquipmentUpdated);
            Game.PlayerManager.Player.Backpack.RodModelsUpdated.Remove(OnRodsUpdated);
            foreach (var piece in (EquipmentPiece[])[rod, line, lure])
                piece.Release();
        }

        public void RegisterForExtendedGearLoaded(Action callback) => rod.WhenLoaded(callback);

        public void RegisterForLineLoaded(Action callback) => line.WhenLoaded(callback);

        public void RegisterForLureLoaded(Action callback) => lure.WhenLoaded(callback);

        /// <summary>Calls back when all of it is there, at once if it is.</summary>
        public void WaitForEquipment(Action? callback)
        {
            if (callback is null)
                return;
            if (IsEquipmentLoaded)
                callback();
            else
                onLoaded.Add(callback);
        }

        void OnPlayerInitialized()
        {
            EquipmentModel.Register(OnEquipmentUpdated);
            // The lure may be on another rod now.
            Game.PlayerManager.Player.Backpack.RodModelsUpdated.Add(OnRodsUpdated);
            OnEquipmentForceUpdate();
            KeepNewestRod();
        }

        /// <summary>Shows what the player has equipped, whatever was shown before.</summary>
        public void OnEquipmentForceUpdate()
        {
            isTemporary = false;
            ChangeGear(EquipmentModel.ExtendedGearModel, EquipmentModel.LureModel);
            ChangeLure(EquipmentModel.LureModel);
        }

        /// <summary>Shows other gear until <see cref="OnEquipmentForceUpdate"/>; none for what the player has himself.</summary>
        public void ForceEquipment(
            AssetBundleEntryModel? rodEntry,
            AssetBundleEntryModel? lureEntry,
            AssetBundleEntryModel? lineEntry = null
        )
        {
            isTemporary = true;
            if (lineEntry is not null)
                MainThread.Forget(Load(line, lineEntry.DefaultModel.Path));
            if (rodEntry is not null)
                MainThread.Forget(Load(rod, rodEntry.DefaultModel.Path));
            if (lureEntry is not null)
                MainThread.Forget(Load(lure, lureEntry.DefaultModel.Path));
        }

        /// <summary>Nobody changes the rod in the middle of a fight; what has changed then shows after it.</summary>
        bool IsBusy => isTemporary || Game.FishingManager.IsMinigameRunning;

        void OnEquipmentUpdated()
        {
            if (IsBusy)
                return;
            if (ShouldChangeGear())
            {
                var before = rodModel;
                ChangeGear(EquipmentModel.ExtendedGearModel, EquipmentModel.LureModel);
                if (EquipmentModel.LureModel is { } same && same == lureModel)
                    TellOfNewRod(before, same);
            }
            if (EquipmentModel.LureModel != lureModel)
                ChangeLure(EquipmentModel.LureModel);
        }

        /// <summary>All of them are there now, each with its lures.</summary>
        void OnRodsUpdated()
        {
            OnEquipmentUpdated();
            if (!IsBusy)
                KeepNewestRod();
        }

        /// <summary>
        /// One that has just come, and is better, goes onto the line by itself. So does a better one that he has not looked at yet,
        /// once that before it has lost its heart or its charge. What he has chosen himself is no news.
        /// </summary>
        void TellOfNewRod(RodModel? before, LureModel onLine)
        {
            if (
                rodsFullyUnlocked
                && !onLine.IsForcedAssigned
                && before is not null
                && rodModel is { } now
                && (now.InstanceId > newestRod || now.IsNew && now.BestScore > before.BestScore)
                && now.ExtendedGearId == before.ExtendedGearId
            )
                Game.ToastManager.ShowToast(
                    Toasts.Text,
                    new TextToastModel(
                        "gear.tookOver",
                        Phrasel.GetPhrasel(now.TranslationId),
                        RodComparison.WhyInsteadOf(before, now, [onLine])
                    )
                    {
                        IsNews = true,
                        Holds = () => rodModel == now,
                    }
                );
        }

        void KeepNewestRod() =>
            newestRod = Game.PlayerManager.Player.Backpack.Rods.Select(each => each.InstanceId).DefaultIfEmpty().Max();

        bool ShouldChangeGear() =>
            EquipmentModel.ExtendedGearModel is var gear
            && (
                gear != gearModel
                || gear?.IsPremium != isExtendedGearPremium
                || gear.RodsFullyUnlocked != rodsFullyUnlocked
                || EquipmentModel.EquippedRod != rodModel
                || rodModel?.Level != rodLevel
            );

        void ChangeGear(ExtendedGearModel? gear, LureModel? forLure)
        {
            gearModel = gear;
            isExtendedGearPremium = gear is { IsPremium: true };
            rodsFullyUnlocked = gear is { RodsFullyUnlocked: true };
            rodModel = Game.PlayerManager.Player.Backpack.GetEquippedRod(forLure);
            rodLevel = rodModel?.Level;
            var own = rodsFullyUnlocked ? rodModel?.CurrentLevel : null;
            var picture = own is null ? gear?.AssetModel : rodModel!.Picture;
            MainThread.Forget(Load(rod, picture?.DefaultModel.Path));
            MainThread.Forget(Load(line, (own?.LineAssetModel ?? gear?.LineModelAssetBundleEntry)?.DefaultModel.Path));
        }

        void ChangeLure(LureModel? newLure)
        {
            lureModel = newLure;
            MainThread.Forget(Load(lure, newLure?.AssetModel?.DefaultModel.Path));
        }

        async Task Load(EquipmentPiece piece, string? path)
        {
            if (!await piece.Load(path) || IsReleased)
                return;
            ShowRod();
            Changed.Invoke();
            CheckEquipmentLoaded();
        }

        void CheckEquipmentLoaded()
        {
            if (IsEquipmentLoaded)
                onLoaded.Invoke();
        }

        void ShowRod()
        {
            if (Game.FisheryManager.Tackle is { } tackle)
                (tackle.Rod.Art, tackle.Line.Strand) = (Rod, line.Art);
        }
    }
}
