using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Player;

namespace Tarnhook
{
    public partial class Game
    {
        public ShortcutManager ShortcutManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.MainScreen
{
    /// <summary>Takes the player where a shortcut leads. Each feature adds the way to its own windows.</summary>
    public sealed class ShortcutManager : AbstractGameManager
    {
        readonly Dictionary<ShortcutType, Func<ShortcutContentModel, bool>> openers = [];

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            AddOpener(ShortcutType.NONE, _ => true);
            AddOpener(ShortcutType.MAINSCREEN, _ => OpenMainscreen());
            AddOpener(ShortcutType.CARD_ALBUM, OpenCardAlbum);
            AddOpener(ShortcutType.GEAR_WINDOW, OpenGearWindow);
            AddOpener(ShortcutType.LINK, OpenLink);
            AddOpener(ShortcutType.STARMETER, _ => OpenStarMeter());
        }

        /// <param name="open">False when the target is not there for this player.</param>
        public void AddOpener(ShortcutType type, Func<ShortcutContentModel, bool> open) => openers[type] = open;

        /// <param name="onFail">Called when the target cannot be opened.</param>
        public void Open(ShortcutContentModel? shortcut, Action? onFail = null)
        {
            if (shortcut is null)
                return;
            var opened = false;
            if (openers.TryGetValue(shortcut.Type, out var open))
                Faults.Run(() => opened = open(shortcut));
            else
                Logger.Error($"Unsupported shortcut type {shortcut.Type}");
            if (!opened)
                onFail?.Invoke();
        }

        bool OpenMainscreen()
        {
            Game.GameStateMachine.BackToMainscreen();
            return true;
        }

        bool OpenCardAlbum(ShortcutContentModel shortcut)
        {
            var lure = FindLure(shortcut);
            if (lure is { IsActive: false })
                return false;
            Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(lure, false));
            return true;
        }

        /// <summary>That of a fish, the lure itself, or one of a water that fits.</summary>
        LureModel? FindLure(ShortcutContentModel shortcut)
        {
            var lures = Game.PlayerManager.Player.Backpack.Lures;
            if (shortcut.GetParameter(ShortcutParameterType.FISH_ID) is { } fishId)
                return lures.FirstOrDefault(lure => lure.Fish?.Id == fishId);
            if (shortcut.GetParameter(ShortcutParameterType.LURE_ID) is { } lureId)
                return lures.FirstOrDefault(lure => lure.Id == lureId);
            var fishery = FindFishery(shortcut) is { FisheryLock: not { HasDateLock: true } } open
                ? open
                : Game.FisheryManager.CurrentFisheryModel;
            var name = shortcut.GetParameter(ShortcutParameterType.RARITY);
            var rarity = Enum.TryParse<LureRarity>(name, out var wanted) ? wanted : LureRarity.BASIC;
            var shown = fishery?.PlayerLures.Where(l => l.IsVisibleInCardAlbum).OrderBy(l => l.OrderInAlbum).ToList();
            return shown?.FindLast(l => l.Rarity == rarity && l.IsAvailable)
                ?? shown?.FindLast(l => l.Rarity == rarity)
                ?? shown?.LastOrDefault();
        }

        bool OpenGearWindow(ShortcutContentModel shortcut)
        {
            var panel = shortcut.GetParameter(ShortcutParameterType.GEAR_PANEL_TYPE);
            Game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(
                new(Enum.TryParse<GearPanelType>(panel, out var type) ? type : GearPanelType.RODS)
                {
                    InitialFishery = FindGearFishery(shortcut),
                }
            );
            return true;
        }

        FisheryModel? FindGearFishery(ShortcutContentModel shortcut)
        {
            var all = Game.FisheryManager.AllFisheries;
            if (shortcut.GetParameter(ShortcutParameterType.EXTENDED_GEAR_ID) is { } gearId)
                return all.FirstOrDefault(fishery => fishery.ExtendedGearModel?.Id == gearId);
            if (shortcut.GetParameter(ShortcutParameterType.FISH_ID) is { } fishId)
                return all.FirstOrDefault(fishery => fishery.ContentItem.Fish.Any(fish => fish.Id == fishId));
            return FindFishery(shortcut);
        }

        FisheryModel? FindFishery(ShortcutContentModel shortcut) =>
            Game.FisheryManager.GetFishery(shortcut.GetParameter(ShortcutParameterType.FISHERY_ID));

        bool OpenStarMeter()
        {
            if (!LiveContent.StarMeterSettings.Enabled)
                return false;
            Game.StarMeterManager.OpenStarMeterWindow(StarMeterWindowEnterSource.MAINSCREEN_NOTIFICATION);
            return true;
        }

        /// <summary>Only web addresses open.</summary>
        static bool OpenLink(ShortcutContentModel shortcut)
        {
            if (
                shortcut.GetParameter(ShortcutParameterType.URL) is not { } key
                || Texts.GetOr(key, null) is not { } address
                || !Helper.CheckURLValid(address)
            )
                return false;
            Helper.OpenURL(address);
            return true;
        }
    }
}
