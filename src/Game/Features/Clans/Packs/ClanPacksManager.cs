using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.MainScreen;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public ClanPacksManager ClanPacksManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Clans
{
    /// <summary>The packs that the player's clan fills together. Whether there are any the design says.</summary>
    public sealed partial class ClanPacksManager : AbstractRequestGameManager
    {
        /// <summary>Of those who have left the clan.</summary>
        readonly Dictionary<int, ClanMemberModel> strangers = [];
        TimerTask? refreshTimer;
        bool clean;
        int timesTold;

        /// <summary>Always the same one; it changes.</summary>
        public ClanPacksPanelModel ClanPacksPanelModel { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            refreshTimer = TimerTask.Create(RefreshClanPacks, "ClanPackSlotModelTimer", this);
            Register<ClanPacksRefreshedNotification>(message => MainThread.Forget(OnRefreshed(message)));
            Game.ClanManager.MyClanChanged.Add(_ => ClanPacksPanelModel.Clear());
            Game.ShortcutManager.AddOpener(ShortcutType.CLAN_PACK, Open);
        }

        static bool IsEnabled => LiveContent.ClanSettings.ClanPacksEnabled;

        /// <summary>The page of the packs, with one of them chosen where the shortcut names it.</summary>
        async Task<bool> Open(ShortcutContentModel shortcut)
        {
            if (!IsEnabled || !Game.ClanManager.HasClan)
                return false;
            // The server's news of packs count only once the clan is known.
            if (!Game.ClanManager.IsInClan)
                await Game.ClanManager.Refresh();
            if (shortcut.GetParameter(ShortcutParameterType.CLAN_PACK_ID) is { Length: > 0 } id)
            {
                await LearnWhichThereAre();
                if (!ClanPacksPanelModel.TryGetPack(id, out var pack))
                    return false;
                ClanPacksPanelModel.Chosen = pack;
            }
            return await Game.ClanManager.Open(ClanWindowController.Packs);
        }

        /// <summary>The answer comes as news do. Should it stay away, what was told before counts.</summary>
        async Task LearnWhichThereAre()
        {
            const float Patience = 3;
            var (before, end) = (timesTold, Clock.Now + Patience);
            CleanAndRefreshClanPacks();
            while (timesTold == before && Clock.Now < end)
                await Frames.Next();
        }

        public void RefreshClanPacks() => SendNotification(new RefreshClanPacksNotification());

        /// <summary>Also what the server no longer speaks of goes.</summary>
        public void CleanAndRefreshClanPacks()
        {
            clean = true;
            RefreshClanPacks();
        }

        async Task OnRefreshed(ClanPacksRefreshedNotification message)
        {
            if (!Game.ClanManager.IsInClan)
                return;
            var packs = message
                .clanPacks.Select(info => (Info: info, Content: LiveContent.GetClanPack(info.packId, canBeNull: true)))
                .Where(pack => pack.Content is not null)
                .Select(pack => (pack.Info, pack.Content!))
                .ToList();
            var unknown = packs
                .SelectMany(pack => pack.Info.members)
                .Select(member => (int)member.id)
                .Where(id => Find(id) is null)
                .Distinct()
                .ToList();
            ClanPacksPanelModel.Update(packs, Find, clean);
            clean = false;
            timesTold++;
            AwaitNext();
            // The packs don't wait for people who have left.
            if (unknown.Count == 0)
                return;
            await Meet(unknown);
            ClanPacksPanelModel.Meet(Find);
        }

        ClanMemberModel? Find(int id) =>
            Game.ClanManager.MyClanModel?.Members.FirstOrDefault(member => member.Profile.PlayerId == id)
            ?? strangers.GetValueOrDefault(id);

        async Task Meet(List<int> unknown)
        {
            var request = new GetPlayerGeneralInfosRequest();
            request.playerIds.AddRange(unknown);
            foreach (var info in (await AskUntilAnswered<GetPlayerGeneralInfosReply>(request)).infos)
                strangers[info.playerId] = new(0, RoleInClan.ExMember, 0, new PlayerProfileModel(info), false);
        }

        /// <summary>The next of them begins or ends while the player looks on.</summary>
        void AwaitNext()
        {
            refreshTimer?.Cancel();
            var waiting = ClanPacksPanelModel
                .SlotModels.Where(slot => slot.Status is ClanPackStatus.ACTIVE or ClanPackStatus.APPROACHING)
                // Some servers say only when it ends.
                .SelectMany(slot => new[] { slot.TimeToNext.TimeToEnd, slot.TimeToEnd.TimeToEnd })
                .Where(seconds => seconds > 0)
                .ToList();
            if (waiting.Count > 0)
                refreshTimer?.Schedule(waiting.Min() + 1);
        }

        public async Task OpenClanPack(string packId)
        {
            var reply = await SendRequest<OpenClanPackReply>(new OpenClanPackRequest { packId = packId });
            RefreshClanPacks();
            ClanManager.Expect<OpenClanPackReply>(reply.status == OpenClanPackReply.ClanPackClaimStatus.OK);
            if (reply.reward is { } reward)
                Game.ClaimableRewardManager.ClaimReward(Game.RewardManager.Create(reward));
        }
    }
}
