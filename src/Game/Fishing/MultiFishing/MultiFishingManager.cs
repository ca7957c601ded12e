using Tarnhook.Content;
using Tarnhook.Features.Buffs;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.MultiFishing;
using Tarnhook.Localization;
using Tarnhook.Player;

namespace Tarnhook
{
    public partial class Game
    {
        public MultiFishingManager MultiFishingManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Fishing.MultiFishing
{
    /// <summary>
    /// Lets a guest of honour hook several fish with one cast. It takes as many of each helper, and all of them have to come
    /// along.
    /// </summary>
    public sealed class MultiFishingManager : AbstractRequestGameManager
    {
        public enum UpdateResult
        {
            Success = 0,
            NotEnoughBuffs = 1,
            NotAllBuffsEquipped = 2,
            NotEnoughUseAmount = 3,
            FeatureDisabled = 4,
        }

        public MultiFishingModel Model { get; } = new();

        /// <summary>Hears the new one.</summary>
        public OrderedDelegate<int> MultiplierChanged { get; } = new();

        static bool IsEnabled => LiveContent.MultiFishingSettings.IsEnabled;

        LureModel? Lure => Game.PlayerManager.Player.Equipment.LureModel;

        IEnumerable<BuffModel> Buffs =>
            Game.BuffManager.GetAvailableBuffs().Where(buff => buff.IsEquipped.Value || !MayStayAtHome(buff));

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            if (!IsEnabled)
                return;
            Game.LockFeatureManager.GetLockModel(LockFeatureType.MULTIFISHING).Register(UpdateLock);
            UpdateLock();
            Game.BuffManager.OnUnequipBuff.Add(ResetMultiplier);
            Game.VipTiersManager.CurrentUpdated.Add(UpdateVipTier);
            Game.LureManager.onLureEquipReply.Add(OnLureEquip);
            Game.HappyHoursManager.Model.ClearHappyHours.Add(ClearHappyHoursMultiplierModifications);
            Game.HappyHoursManager.Model.Register(OnLureEquip);
        }

        void UpdateLock() => Model.IsClosed = Game.LockFeatureManager.IsLocked(LockFeatureType.MULTIFISHING);

        protected override void OnPlayerInfo(Protocol.PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            if (!IsEnabled)
                return;
            if (playerInfo.vipTier is not null)
                UpdateVipTier();
            else
                OnLureEquip();
        }

        void UpdateVipTier()
        {
            int chosen = Model.Multiplier;
            Model.UpdateVipTier(Game.VipTiersManager.Current.LifetimeRewards.MultiFishingMultipliers);
            if (Model.Multiplier != chosen)
                ResetMultiplier();
            OnLureEquip();
        }

        void OnLureEquip()
        {
            if (Lure is not { } lure)
                return;
            int chosen = Model.Multiplier;
            // What a happy hour adds depends on the lure and on the tier.
            (Model.AppliedHappyHourId, var more) = Game.HappyHoursManager.GetMultifishingBonus(
                Game.VipTiersManager.Current.Id,
                lure
            );
            Model.SetupHappyHourEffect(more);
            if (
                Model.Multiplier != chosen
                || chosen > MultiFishingModel.BASE_MULTIPLIER && Check(chosen) != UpdateResult.Success
            )
                ResetMultiplier();
        }

        void ClearHappyHoursMultiplierModifications(Features.HappyHours.HappyHoursModel over)
        {
            if (Model.AppliedHappyHourId != over.Id)
                return;
            ResetMultiplier();
            Model.AppliedHappyHourId = null;
            Model.SetupHappyHourEffect(null);
        }

        public void ResetMultiplier()
        {
            if (!IsEnabled)
                return;
            Model.ResetMultiplier();
            MultiplierChanged.Invoke(Model.Multiplier);
        }

        public void SetupMultiplierForGameMode(GameModeType mode)
        {
            if (!IsEnabled || Model.CurrentGameMode == mode)
                return;
            Model.SetupMultiplierForGameMode(mode);
            MultiplierChanged.Invoke(Model.Multiplier);
        }

        /// <summary>In this fight. What a feature sends comes alone.</summary>
        public int HooksIn(MinigameModel fight) =>
            fight.Contest is null or { IsPvP: true } ? GetMultiplierForMinigame() : MultiFishingModel.BASE_MULTIPLIER;

        /// <summary>What one more cast uses up of the helpers that come along.</summary>
        public IEnumerable<(BuffModel Helper, int Uses)> PriceOf(MinigameModel fight)
        {
            int hooks = HooksIn(fight);
            return from buff in fight.HelpersAlong
                where buff.Amount > 0 && !Game.HappyHoursManager.IsBuffInfinite(fight.EquippedLure, buff)
                orderby buff.Order
                select (buff, UsedBy(buff, hooks));
        }

        /// <summary>For the next cast. What the player can't pay any more goes back to one.</summary>
        public int GetMultiplierForMinigame()
        {
            if (!IsEnabled)
                return MultiFishingModel.BASE_MULTIPLIER;
            if (!HasBuffs(Model.Multiplier) || !HasUses(Model.Multiplier))
                ResetMultiplier();
            return Model.MultiplierStatus == MultiFishingMultiplierStatus.Enabled
                ? Model.Multiplier
                : MultiFishingModel.BASE_MULTIPLIER;
        }

        /// <summary>One step on, and after the last one back to a single fish. What stands in the way is told.</summary>
        public UpdateResult ChangeMultiplier()
        {
            if (!IsEnabled)
                return UpdateResult.FeatureDisabled;
            var result = Check(Model.GetNextMultiplier());
            if (result != UpdateResult.Success)
                return result;
            Model.ChangeMultiplier();
            MultiplierChanged.Invoke(Model.Multiplier);
            return UpdateResult.Success;
        }

        /// <summary>The same for a press of the player: what stands in his way is put into words, and he has one hook again.</summary>
        /// <returns>None when nothing did.</returns>
        public string? TakeMore()
        {
            if (Model.MultiplierStatus == MultiFishingMultiplierStatus.LockedFeature)
                return Phrasel.GetPhrasel("multiFishing.locked");
            int wanted = Model.GetNextMultiplier();
            var result = ChangeMultiplier();
            if (result == UpdateResult.Success)
                return null;
            if (result == UpdateResult.NotAllBuffsEquipped)
                return Phrasel.GetPhrasel("multiFishing.equip");
            bool wasSingle = Model.Multiplier == MultiFishingModel.BASE_MULTIPLIER;
            ResetMultiplier();
            return !wasSingle ? null
                : result == UpdateResult.NotEnoughUseAmount ? Phrasel.GetPhrasel("multiFishing.uses")
                : Phrasel.GetPhrasel("multiFishing.helpers", wanted, Missing(wanted));
        }

        /// <summary>"Sonar (1), Scent (0)": what there is of each.</summary>
        string Missing(int hooks) =>
            string.Join(
                ", ",
                MissingBuffs(hooks)
                    .OrderBy(buff => buff.Order)
                    .Select(buff => $"{Phrasel.GetPhrasel(buff.TranslationId)} ({buff.Amount})")
            );

        UpdateResult Check(int multiplier) =>
            !HasBuffs(multiplier) ? UpdateResult.NotEnoughBuffs
            : !HasUses(multiplier) ? UpdateResult.NotEnoughUseAmount
            : !Buffs.All(buff => buff.IsEquipped.Value) ? UpdateResult.NotAllBuffsEquipped
            : UpdateResult.Success;

        bool HasBuffs(int multiplier) =>
            multiplier <= MultiFishingModel.BASE_MULTIPLIER || !MissingBuffs(multiplier).Any();

        /// <summary>Helpers of which there are too few for so many hooks.</summary>
        public IEnumerable<BuffModel> MissingBuffs(int multiplier) =>
            Buffs.Where(buff =>
                buff.Amount < UsedBy(buff, multiplier)
                && !(buff.CanBeInfinite && Game.HappyHoursManager.IsBuffInfinite(Lure, buff))
            );

        /// <summary>One for each hook; a second hook brings one more fish, however many there are.</summary>
        static int UsedBy(BuffModel buff, int hooks) => buff.Type == BuffType.MULTI_HOOK ? 1 : hooks;

        bool HasUses(int multiplier) =>
            Lure is not { Limit.HasUseAmountLimit: true } lure || lure.Limit.UseAmount >= multiplier;

        /// <summary>
        /// Only a lure that brings any fish asks for ground bait: with another it hardly helps. Whoever takes some along needs it
        /// for each hook.
        /// </summary>
        bool MayStayAtHome(BuffModel buff) => buff.Type == BuffType.FISH_PROBABILITY && Lure is not { Fish: null };
    }
}
