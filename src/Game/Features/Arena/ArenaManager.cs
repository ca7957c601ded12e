using Tarnhook.Content;
using Tarnhook.Features.Arena;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public ArenaManager ArenaManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Arena
{
    /// <summary>What the windows of the arena need.</summary>
    public sealed class ArenaContext : FightContext;

    /// <summary>The arena: a water of its own, in which fish are fought against time.</summary>
    public sealed class ArenaManager : AbstractRequestGameManager
    {
        ArenaBriefInfoModel? allArenas;

        public ArenaModel InfoModel { get; } = new();
        public ArenaMinigameMainModel MinigameMainModel { get; } = new();
        public ArenaAvailabilityModel AvailabilityModel { get; } = new();

        /// <summary>Where the player fishes: the first place of that water.</summary>
        public ArenaFishingSpotContentModel CurrentFishingSpotContent =>
            LiveContent.GetArena(InfoModel.Id).FishingSpots[0];

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<ArenasNotification>(CreateArenaModelsOnStart);
            Register<ArenaUpdateNotification>(UpdateArena);
            Game.ShortcutManager.AddOpener(ShortcutType.ARENA, OpenFromShortcut);
            Game.MainScreenWindowManager.AddPlank(() =>
                AvailabilityModel.IsAvailable ? PlankOf(AvailabilityModel) : null
            );
        }

        Plank PlankOf(ArenaAvailabilityModel arena)
        {
            var isOpen = arena.Status == ArenaStatus.Active;
            return new(
                Door.Contests,
                "arena.title",
                "trophy",
                () =>
                {
                    if (isOpen)
                        OpenCurrentArena();
                    else
                        Game.ToastManager.ShowTextToast("arena.soon");
                }
            )
            {
                Picture = arena.Icon.ToDefaultEntry(),
                Begins = isOpen ? null : arena.EndTime,
                Until = isOpen ? arena.EndTime : null,
                Badge = arena.UnseenNotificationCount,
            };
        }

        bool OpenFromShortcut(ShortcutContentModel shortcut)
        {
            var id = shortcut.GetParameter(ShortcutParameterType.ARENA_ID) ?? AvailabilityModel.Id;
            if (string.IsNullOrEmpty(id))
                return false;
            MainThread.Forget(OpenArena(id));
            return true;
        }

        public override void OnGameStopped()
        {
            AvailabilityModel.Clear();
            base.OnGameStopped();
        }

        public void OpenCurrentArena()
        {
            if (!AvailabilityModel.IsAvailable)
                return;
            AvailabilityModel.UnseenNotificationCount = 0;
            AvailabilityModel.NotifyChanged();
            MainThread.Forget(OpenArena(AvailabilityModel.Id!));
        }

        /// <summary>Leads straight into a fight.</summary>
        async Task OpenArena(string arenaId)
        {
            await GetArenaDashboard(arenaId);
            if (InfoModel.Status != ArenaStatus.Active)
                Game.PopupsManager.OpenOkPopup("fight.over", "arena.over");
            else
                OpenMinigame();
        }

        public async Task GetArenaDashboard(string arenaId) =>
            InfoModel.CreateArena(
                await SendRequest<ArenaDashboardReply>(new ArenaDashboardRequest { arenaId = arenaId })
            );

        public void OpenMinigame() =>
            Game.FishingManager.StartMinigame(
                MinigameInitModel.FromArena(Game.FisheryManager.CurrentFisheryModel!),
                new ArenaMinigameFlow(Game)
            );

        /// <returns>Whether a fish is on the hook.</returns>
        public async Task<bool> StartMinigame()
        {
            var reply = await SendRequest<ArenaStartFishingReply>(
                new ArenaStartFishingRequest { arenaId = InfoModel.Id, fishingSpotId = CurrentFishingSpotContent.Id }
            );
            InfoModel.Update(reply);
            if (reply.status != ArenaStartFishingReply.Status.SUCCESS)
                return false;
            MinigameMainModel.Update(reply);
            return true;
        }

        public async Task FinishMinigame(ArenaStats stats)
        {
            var request = new ArenaFinishFishingRequest
            {
                arenaId = InfoModel.Id,
                dmgDealt = stats.TotalDamage,
                lineBreak = stats.LineBreak,
                minigameTimeMillis = stats.Duration,
                timeInComboZoneMillis = stats.TimeInComboPerfectRange,
            };
            request.critStrikes.AddRange(stats.CriticalStrikes.Select(strike => (double)strike));
            var reply = await SendRequest<ArenaFinishFishingReply>(request, blockInput: false);
            InfoModel.Update(reply);
            if (InfoModel.Status == ArenaStatus.Active)
                MinigameMainModel.Update(reply);
        }

        /// <summary>That of the arena, and its lure in the player's hand.</summary>
        public Task<TemporaryFishery> ShowFishery()
        {
            var usual = LiveContent.ArenaGlobalSettings.Assets;
            var own = CurrentFishingSpotContent.Assets;
            return Game.FisheryManager.ShowTemporaryFishery(
                LiveContent.GetFisheryAssets((own ?? usual).FisheryAssetId),
                lure: own?.LureModel ?? usual.LureModel
            );
        }

        void CreateArenaModelsOnStart(ArenasNotification notification)
        {
            allArenas = new(notification.arenas);
            ShowCurrentArena();
        }

        void ShowCurrentArena()
        {
            if (allArenas?.CurrentArena is { } arena)
                AvailabilityModel.Update(arena, OnArenaEnded);
            else
                AvailabilityModel.Clear();
        }

        /// <summary>One that was awaited begins; after one that was on comes the next.</summary>
        void OnArenaEnded()
        {
            if (allArenas?.CurrentArena is not { } ended)
                return;
            if (ended.Status == ArenaStatus.Active)
                allArenas.SetNextArenaCurrent();
            allArenas.CurrentArena?.UpdateArenaStatus();
            ShowCurrentArena();
        }

        void UpdateArena(ArenaUpdateNotification notification)
        {
            if (notification.arenaId == InfoModel.Id)
                InfoModel.Update(notification);
        }
    }
}
