/*
 * Keeps a table from shortcut type to the function that opens its target, and runs the right one
 * when a shortcut is to be opened. OnGameStarted fills in the ways known here, features add theirs
 * through AddOpener, and OnGameModelAvailable logs the types still without one, so ways should be
 * added before that. Open looks the function up and starts it without waiting; the function
 * changes the state of the game and says with true or false whether the target was there. On false
 * the caller's onFail runs or, without one, a toast explains.
 */
using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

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
    public sealed class ShortcutManager : AbstractRequestGameManager
    {
        /// <summary>
        /// One opener for each type: AddOpener writes by key, so adding a type again replaces the
        /// way it had.
        /// </summary>
        readonly Dictionary<ShortcutType, Func<ShortcutContentModel, Task<bool>>> openers = [];

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            AddOpener(ShortcutType.NONE, _ => true);
            AddOpener(ShortcutType.MAINSCREEN, OpenMainscreen);
            AddOpener(ShortcutType.WATCH_MAINSCREEN_AD, OpenMainscreen);
            AddOpener(ShortcutType.CARD_ALBUM, OpenCardAlbum);
            AddOpener(ShortcutType.GEAR_WINDOW, OpenGearWindow);
            AddOpener(
                ShortcutType.WATCH_PERK_REROLL_AD,
                _ => OpenGear(default, Game.FisheryManager.CurrentFisheryModel)
            );
            AddOpener(ShortcutType.LINK, OpenLink);
            AddOpener(ShortcutType.STARMETER, OpenStarMeter);
            AddOpener(ShortcutType.NAVIGATION_PANEL, OpenNavigationPopup);
            AddOpener(ShortcutType.BAIT_PANEL, _ => OpenBaitPanel());
            AddOpener(ShortcutType.FISH_VARIANT, OpenFishVariant);
            AddOpener(ShortcutType.BUY_TOKENS, _ => OpenSkillTokenShelf());
        }

        /// <summary>By now every feature has added its ways.</summary>
        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            foreach (var type in Enum.GetValues<ShortcutType>().Except(openers.Keys))
                Logger.Error($"Support for shortcut of type {type} not implemented");
        }

        /// <param name="open">False when the target is not there for this player.</param>
        public void AddOpener(ShortcutType type, Func<ShortcutContentModel, bool> open) =>
            AddOpener(type, shortcut => Task.FromResult(open(shortcut)));

        /// <summary>For targets that the server is asked about first.</summary>
        public void AddOpener(ShortcutType type, Func<ShortcutContentModel, Task<bool>> open) => openers[type] = open;

        /// <param name="onFail">
        /// Called when the target cannot be opened: <see cref="ShortcutHelper.GetTooltipTextOnGoalFail"/> says why.
        /// Without it the player reads that in a toast.
        /// </param>
        public void Open(ShortcutContentModel? shortcut, Action? onFail = null)
        {
            // No shortcut means nothing to do rather than a failure, so onFail isn't called.
            if (shortcut is null)
                return;
            // An opener may wait for the server or for some frames, so it runs on by itself, and
            // Open can return before it is known whether the target is there.
            if (openers.TryGetValue(shortcut.Type, out var open))
                MainThread.Forget(Open(open, shortcut, onFail));
            else
            {
                Logger.Error($"Unsupported shortcut type {shortcut.Type}");
                onFail?.Invoke();
            }
        }

        async Task Open(Func<ShortcutContentModel, Task<bool>> open, ShortcutContentModel shortcut, Action? onFail)
        {
            if (onFail is null)
            {
                if (await open(shortcut))
                    return;
                // Where one thing is sold out there may be others like it.
                if (shortcut.Type == ShortcutType.SHOP && Game.ShopManager.IsOpen)
                    Game.ShopManager.OpenShop(ShopEnterModel.FromEventGoal());
                Explain(shortcut);
                return;
            }
            // Stays false when the opener throws, so the finally block calls onFail for an
            // exception as well as for a plain false; the exception still goes on afterwards.
            var opened = false;
            try
            {
                opened = await open(shortcut);
            }
            finally
            {
                if (!opened)
                    onFail();
            }
        }

        /// <summary>No press stays without an answer, also above a popup.</summary>
        public void Explain(ShortcutContentModel shortcut) =>
            Game.ToastManager.ShowToast(
                Toasts.Text,
                new TextToastModel("goal_not_available_yet")
                {
                    Text = ShortcutHelper.GetTooltipTextOnGoalFail(shortcut),
                    ForceShow = true,
                }
            );

        /// <summary>To another water one sails with the lure that one wants there.</summary>
        bool OpenMainscreen(ShortcutContentModel shortcut)
        {
            // Only a water that is found and isn't the current one leads to the album. Its
            // FISHERY_ID is among certainLure, so OpenCardAlbum asks FindLure and not
            // NextToImprove; there a water with a date lock gives way to the current one.
            if (FindFishery(shortcut) is { } water && water != Game.FisheryManager.CurrentFisheryModel)
                return OpenCardAlbum(shortcut);
            Game.GameStateMachine.BackToMainscreen();
            return true;
        }

        /// <summary>A way to the lures without any of these is for who wants to improve one.</summary>
        static readonly ShortcutParameterType[] certainLure =
        [
            ShortcutParameterType.FISH_ID,
            ShortcutParameterType.LURE_ID,
            ShortcutParameterType.FISHERY_ID,
            ShortcutParameterType.RARITY,
        ];

        /// <summary>
        /// The lure for which the next level costs least, if any has the cards for it: for a goal those of closed waters
        /// count, too.
        /// </summary>
        LureModel? NextToImprove =>
            Game
                .PlayerManager.Player.Backpack.Lures.Where(lure =>
                    lure
                        is {
                            // This status belongs in the filter because NextUpgrade is read below
                            // without a check for null. MinBy passes over null keys, so a lure
                            // without a default price loses to one that has a price; when no lure
                            // fits, the result is null.
                            UpgradeableStatus: UpgradeableStatus.UPGRADEABLE,
                            IsVisibleInCardAlbum: true,
                            IsMysteriousLure: false
                        }
                )
                .MinBy(lure => lure.NextUpgrade!.UpgradePrice.DefaultPrice?.Price);

        bool OpenCardAlbum(ShortcutContentModel shortcut)
        {
            var lure = (certainLure.Any(shortcut.HasParameter) ? null : NextToImprove) ?? FindLure(shortcut);
            // Only a lure that was found and is inactive stops here. With null, as for a FISH_ID
            // that none of the lures has, the album opens without a chosen lure.
            if (lure is { IsActive: false })
                return false;
            Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(lure, false));
            return true;
        }

        /// <summary>
        /// The colours of the fish that is asked for, else of the one that the player fishes for; the album where there
        /// are none to see.
        /// </summary>
        async Task<bool> OpenFishVariant(ShortcutContentModel shortcut)
        {
            var variants = Game.FishVariantManager;
            var equipped = Game.PlayerManager.Player.Equipment.LureModel;
            var water = shortcut.GetParameter(ShortcutParameterType.FISHERY_ID);
            var lure = FindLure(shortcut);
            if (lure is not { IsActive: true } || !variants.HasVariants(lure))
            {
                // Without a water to fall back on, an inactive equipped lure leaves nothing to
                // show. With no lure equipped at all the code goes on, and the album opens with
                // null.
                if (water is null && equipped is { IsActive: false })
                    return false;
                lure = equipped;
                // The equipped lure stands in only if it is active, has variants and, where a
                // water was asked for, belongs to it. Asked for "lake" with a lure of "sea"
                // equipped, the player gets the album at the basic lure of the lake.
                if (
                    lure is not { IsActive: true }
                    || !variants.HasVariants(lure)
                    || water is not null && water != lure.Fishery?.Id
                )
                {
                    var shown = water is null ? lure : Game.FisheryManager.GetFishery(water)?.BasicLure;
                    Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(shown, false));
                    return true;
                }
            }
            // Here the lure is active and has variants, whether it was asked for or is the
            // equipped one; the other cases have returned above. It is awaited, so an exception
            // reaches Open instead of a true.
            await variants.ShowVariantsForFish(lure!, shortcut.GetParameter(ShortcutParameterType.VARIANT_ID));
            return true;
        }

        bool OpenSkillTokenShelf()
        {
            if (!Game.ShopManager.IsOpen)
                return false;
            Game.ShopManager.OpenShop(ShopEnterModel.FromEventGoal(), ShopItemType.SKILL_TOKEN);
            return true;
        }

        /// <summary>That of a fish, the lure itself, or one of a water that fits.</summary>
        LureModel? FindLure(ShortcutContentModel shortcut)
        {
            var lures = Game.PlayerManager.Player.Backpack.Lures;
            // The first parameter that is given decides alone: a FISH_ID that matches no lure
            // gives null, and neither LURE_ID nor the water is tried after it.
            if (shortcut.GetParameter(ShortcutParameterType.FISH_ID) is { } fishId)
                return lures.FirstOrDefault(lure => lure.Fish?.Id == fishId);
            if (shortcut.GetParameter(ShortcutParameterType.LURE_ID) is { } lureId)
                return lures.FirstOrDefault(lure => lure.Id == lureId);
            var fishery = FindActiveFishery(shortcut);
            var rarity = shortcut.GetParameter(ShortcutParameterType.RARITY).Named<LureRarity>();
            var shown = fishery?.PlayerLures.Where(l => l.IsVisibleInCardAlbum).OrderBy(l => l.OrderInAlbum).ToList();
            // The last in album order wins, first among the available ones of the rarity, then
            // among all of the rarity, then among all shown. With orders 1 to 4 and the rarity on
            // 2 and 3, it is 2 if only that one is available, 3 if neither is, and 4 if no lure
            // has the rarity.
            return shown?.FindLast(l => l.Rarity == rarity && l.IsAvailable)
                ?? shown?.FindLast(l => l.Rarity == rarity)
                ?? shown?.LastOrDefault();
        }

        bool OpenGearWindow(ShortcutContentModel shortcut) =>
            OpenGear(
                shortcut.GetParameter(ShortcutParameterType.GEAR_PANEL_TYPE).Named<GearPanelType>(),
                FindGearFishery(shortcut)
            );

        bool OpenGear(GearPanelType panel, FisheryModel? fishery)
        {
            Game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(new(panel) { InitialFishery = fishery });
            return true;
        }

        FisheryModel? FindGearFishery(ShortcutContentModel shortcut)
        {
            var all = Game.FisheryManager.AllFisheries;
            // Gear, fish, water and perk are tried in this order. A gear or fish id that matches
            // nothing ends the search with null, while a water that isn't found lets the perk have
            // its turn. A fish that lives in several waters gives the first of them in
            // AllFisheries.
            if (shortcut.GetParameter(ShortcutParameterType.EXTENDED_GEAR_ID) is { } gearId)
                return all.FirstOrDefault(fishery => fishery.ExtendedGearModel?.Id == gearId);
            if (shortcut.GetParameter(ShortcutParameterType.FISH_ID) is { } fishId)
                return all.FirstOrDefault(fishery => fishery.ContentItem.Fish.Any(fish => fish.Id == fishId));
            if (FindFishery(shortcut) is { } fishery)
                return fishery;
            return shortcut.GetParameter(ShortcutParameterType.PERK_ID) is { } perkId
                ? all.FirstOrDefault(each =>
                    each.ExtendedGearModel?.AvailablePerks.Exists(perk => perk.Id == perkId) == true
                )
                : null;
        }

        FisheryModel? FindFishery(ShortcutContentModel shortcut) =>
            Game.FisheryManager.GetFishery(shortcut.GetParameter(ShortcutParameterType.FISHERY_ID));

        /// <summary>The one that is asked for, unless its time has not come yet.</summary>
        FisheryModel? FindActiveFishery(ShortcutContentModel shortcut) =>
            FindFishery(shortcut) is { FisheryLock: not { HasDateLock: true } } open
                ? open
                : Game.FisheryManager.CurrentFisheryModel;

        bool OpenStarMeter(ShortcutContentModel shortcut)
        {
            if (!LiveContent.StarMeterSettings.Enabled)
                return false;
            Game.GameStateMachine.ChangeState<StarMeterWindowState, StarMeterStateModel>(
                new(FindActiveFishery(shortcut), [.. Game.StarMeterManager.StarMetersFiltered])
            );
            return true;
        }

        bool OpenNavigationPopup(ShortcutContentModel shortcut)
        {
            // Currencies are tried in their order, and one without a popup is passed over: from
            // "gold,shell", where only shell has a popup, comes shell.
            var id = shortcut.FirstValue(
                ShortcutParameterType.CURRENCY_ID,
                each => LiveContent.GetEventCurrency(each) is { NavigationPopup: not null }
            );
            if (LiveContent.GetEventCurrency(id) is not { } currency)
                return false;
            Game.GameStateMachine.ChangeState<CurrencyNavigationPopupState, CurrencyNavigationPopupModel>(
                new(currency)
            );
            return true;
        }

        async Task<bool> OpenBaitPanel()
        {
            Game.GameStateMachine.BackToMainscreen();
            // The windows above the main screen take a moment to go.
            const int Patience = 120;
            // Looks before it waits, so a main screen that is already active needs no extra frame.
            // After 120 looks, about two seconds at 60 frames a second, it gives up with false.
            for (int i = 0; i < Patience; i++)
            {
                if (Game.GameStateMachine.CurrentState is MainScreenWindowState { IsActive: true } mainScreen)
                {
                    mainScreen.OpenBaitPanel();
                    return true;
                }
                // A match has its own baits.
                if (Game.GameStateMachine.CurrentState is IContestMainscreen)
                    return false;
                // Gives the game a frame in which to close its windows; without it the loop would
                // use up its looks within a single frame.
                await Frames.Next();
            }
            return false;
        }

        /// <summary>Only web addresses open. The server knows those that it has named itself.</summary>
        async Task<bool> OpenLink(ShortcutContentModel shortcut)
        {
            // EXTERNAL_LINK goes first and is a value for the server to resolve. URL is read only
            // without it, and holds a key of Texts, not an address.
            var address = shortcut.GetParameter(ShortcutParameterType.EXTERNAL_LINK) is { } link
                ? (
                    await SendRequest<ExternalHandleLinkReply>(new ExternalHandleLinkRequest { linkValue = link })
                ).redirectUrl
                : Texts.GetOr(shortcut.GetParameter(ShortcutParameterType.URL) ?? "", null);
            // Both ways meet here, so an answer from the server has to pass the same check as an
            // address from Texts.
            if (address is null || !Helper.CheckURLValid(address))
                return false;
            Helper.OpenURL(address);
            return true;
        }
    }
}
