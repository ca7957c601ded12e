using Tarnhook.Content;
using Tarnhook.Features.Buffs;
using Tarnhook.Features.HappyHours;
using Tarnhook.Features.Shop;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public BuffManager BuffManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Buffs
{
    /// <summary>
    /// Knows which helpers the player can take along, takes them, and leaves them at home. The server tells what came of
    /// it.
    /// </summary>
    public sealed class BuffManager : AbstractRequestGameManager
    {
        bool wasRevalidated;

        PlayerModel Player => Game.PlayerManager.Player;

        public OrderedDelegate OnEquipBuff { get; } = new();
        public OrderedDelegate OnUnequipBuff { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.MultiFishingManager.MultiplierChanged.Add(UpdateMultiplier);
            Game.HappyHoursManager.Model.ClearHappyHours.Add(ClearInfiniteBuffs);
            Game.PlayerManager.initialized.Add(() =>
            {
                GetBuff(BuffType.MULTI_HOOK)?.Register(UpdateMultiplier);
                UpdateMultiplier();
            });
            Game.MainScreenWindowManager.AddAction(RevalidateOnce);
        }

        /// <summary>What cost nothing when the game was closed may be used up by now.</summary>
        void RevalidateOnce()
        {
            if (wasRevalidated)
                return;
            wasRevalidated = true;
            RevalidateActiveBuffsAmount();
        }

        void ClearInfiniteBuffs(HappyHoursModel over)
        {
            if (over.Content.HasBonus(HappyHourBonusType.UNLIMITED_BUFF))
                RevalidateActiveBuffsAmount();
        }

        /// <summary>What came along for some hours though there was none stays at home again.</summary>
        public void RevalidateActiveBuffsAmount()
        {
            foreach (var buff in GetActiveBuff())
                if (buff.Amount == 0 && !Game.HappyHoursManager.IsBuffInfinite(Player.Equipment.LureModel, buff))
                    UnequipBuff(buff);
        }

        /// <summary>Nobody needs a second hook for the last fish of a mysterious lure: it stays at home.</summary>
        public void CheckSecondHook()
        {
            if (GetBuff(BuffType.MULTI_HOOK) is not { } hook)
                return;
            bool isLast = Player.Equipment.LureModel is { IsMysteriousLure: true, Limit.UseAmount: 1 };
            hook.UpdateAvailabilityState(!isLast);
            if (isLast && hook.IsEquipped.Value)
                UnequipBuff(hook);
        }

        /// <summary>Where nobody throws several hooks at once, a second one is a helper itself.</summary>
        void UpdateMultiplier()
        {
            if (!LiveContent.MultiFishingSettings.IsEnabled)
                UpdateMultiplier(
                    GetBuff(BuffType.MULTI_HOOK) is { IsEquipped.Value: true, Amount: > 0 } hook
                        ? (int)hook.Modifier
                        : 1
                );
        }

        /// <summary>Each hook uses up one of every helper.</summary>
        public void UpdateMultiplier(int multiplier)
        {
            foreach (var buff in GetBuffs(each => each.Type != BuffType.MULTI_HOOK))
                buff.UpdateMultiplier(multiplier);
        }

        /// <summary>The one of its kind that is taken along, or else the first.</summary>
        public BuffModel? GetBuff(BuffType type)
        {
            var ofType = Player.Backpack.Buffs.Where(each => each.Type == type);
            return ofType.FirstOrDefault(each => each.IsEquipped.Value) ?? ofType.FirstOrDefault();
        }

        /// <summary>One of each kind, in their order.</summary>
        public IReadOnlyList<BuffModel> GetBuffs(Func<BuffModel, bool> isWanted) =>
            [
                .. Enum.GetValues<BuffType>()
                    .Select(GetBuff)
                    .OfType<BuffModel>()
                    .Where(isWanted)
                    .OrderBy(each => each.Order),
            ];

        public IReadOnlyList<BuffModel> GetAvailableBuffs() => GetBuffs(each => !IsLocked(each));

        public IReadOnlyList<BuffModel> GetActiveBuff() => GetBuffs(each => each.IsEquipped.Value);

        public static bool IsLocked(BuffModel buff) => LockOf(buff) is { Locked: true };

        /// <summary>None, too, where it names a feature that nobody here knows.</summary>
        public static ILockFeatureModel? LockOf(BuffModel buff) =>
            Enum.TryParse<LockFeatureType>(buff.LockId, ignoreCase: true, out var type)
                ? LockFeature.GetLockModel(type)
                : null;

        /// <summary>None when the shop doesn't sell it to this player.</summary>
        public IShopItem? GetShopItem(BuffModel buff) =>
            Game.ShopManager.IsOpen && !IsLocked(buff)
                ? Game
                    .ShopCategoriesManager.GetCategory(ShopItemType.BUFF)
                    ?.GetShopItem(buff.ShopItemId is { Length: > 0 } id ? id : buff.Id)
                : null;

        /// <summary>A press on a helper: it comes along or stays at home; one that is used up can be bought.</summary>
        /// <param name="isEndless">It works though there is none.</param>
        /// <param name="onTaken">It comes along now.</param>
        public void Press(BuffModel buff, bool isEndless = false, bool inDuel = false, Action? onTaken = null)
        {
            if (buff.Amount == 0 && !isEndless)
                Restock(buff, inDuel);
            else if (buff.IsEquipped.Value)
                UnequipBuff(buff);
            else
            {
                Game.LevelManager.FirstTimes.Find(buff.Type);
                EquipBuff(buff, onTaken);
            }
        }

        /// <summary>Buys more of it where the player is.</summary>
        public void Restock(BuffModel buff, bool inDuel = false)
        {
            if (GetShopItem(buff) is { IsBuyable: true } item)
                Game.ShopManager.OpenItem(item, ShopEnterModel.FromBuffIcon(buff, inDuel), inDuel: true);
        }

        /// <summary>One of the same kind that is taken along already makes room.</summary>
        public void EquipBuff(BuffModel buff, Action? onOk = null, Action? onFail = null) =>
            SendGeneralRequest<EquipBuffRequest, EquipBuffReply>(
                new() { buffId = buff.Id },
                reply =>
                {
                    if (reply.result)
                        foreach (var same in Player.Backpack.Buffs.Where(each => each.Type == buff.Type))
                            same.IsEquipped.Value = same == buff;
                    UpdateMultiplier();
                    OnGeneralReply<EquipBuffReply>(reply.result);
                    OnEquipBuff.Invoke();
                },
                onOk,
                onFail
            );

        public void UnequipBuff(BuffModel buff, Action? onOk = null, Action? onFail = null) =>
            SendGeneralRequest<UnequipBuffRequest, UnequipBuffReply>(
                new() { buffId = buff.Id },
                reply =>
                {
                    if (reply.result)
                        buff.IsEquipped.Value = false;
                    UpdateMultiplier();
                    OnGeneralReply<UnequipBuffReply>(reply.result);
                    OnUnequipBuff.Invoke();
                },
                onOk,
                onFail
            );

        public void UnequipSonar()
        {
            if (GetBuff(BuffType.SONAR) is { IsEquipped.Value: true } sonar)
                UnequipBuff(sonar);
        }
    }
}
