using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public ClanManager ClanManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Clans
{
    /// <summary>The player's clan: its people, its wall and its chest.</summary>
    public sealed partial class ClanManager : AbstractRequestGameManager
    {
        const int Chunk = 30;

        readonly SimpleAmountNotification unread = new();

        /// <summary>With the clan that the player has now, or none.</summary>
        public OrderedDelegate<ClanModel?> MyClanChanged { get; } = new();
        public ClanWallModel WallModel { get; } = new();
        public ClanModel? MyClanModel { get; private set; }

        /// <summary>What stands on the wall that the player has not seen.</summary>
        public IAmountNotification UnreadWallMessageCounter => unread;
        public bool IsInClan => MyClanModel is not null;

        static bool IsLocked => LockFeature.GetLockModel(LockFeatureType.CLAN).Locked;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            if (Game is null)
                return;
            WallModel.Register(() => unread.Value = WallModel.GetUnreadMessageCount);
            Game.PlayerManager.initData += profile =>
                unread.Value = (int)(profile.clanNotificationInfo?.unreadWallMessageCount ?? 0);
            Register<ClanWallUpdateMessage>(update =>
                WallModel.Update(update, Game.PlayerManager.Player.Backpack.Lures)
            );
            Register<ClanLuresRequestsUpdatesInfo>(WallModel.Update);
            Register<ClanWallEntryLikedMessage>(WallModel.Update);
            Register<ClanAutoInviteNotification>(OnAutoInvite);
            Game.MainScreenWindowManager.AddCheck(MainScreenCheck.ClanAutoInvite, OpenAutoInvites);
            Register<ClanChestInfo>(chest => MyClanModel?.Update(chest));
            Register<AddedToClanMessage>(_ => MainThread.Forget(Refresh()));
            Register<KickedOutFromClanMessage>(_ => Take(null));
            Register<ClanDonationGrantedMessage>(OnDonationGranted);
            Game.ShortcutManager.AddOpener(ShortcutType.CLAN_WINDOW, _ => Open());
            Game.TapAnswers.Add<long>("Event_ClanInfoOpened", id => MainThread.Forget(OpenDetails(id)));
        }

        public async Task<bool> Open()
        {
            if (IsLocked)
                return false;
            await Refresh();
            await RefreshBoardAndDoor();
            SendNotification(new ClanWindowOpened());
            WallModel.SetLastSeen(WallModel.MaxOrder);
            Game.GameStateMachine.ChangeState<ClanWindowState, ClanWindowModel>(new());
            return true;
        }

        public void NotifyClanWindowClosed()
        {
            SendNotification(new ClanWindowClosed());
            WallModel.SetLastSeen(WallModel.MaxOrder);
        }

        /// <summary>Asks how the own clan stands, and for the end of its wall.</summary>
        public async Task Refresh()
        {
            var reply = await SendRequest<GetMyClanInfoReply>(new GetMyClanInfoRequest());
            if (reply.info is null)
            {
                Take(null);
                return;
            }
            var isNew = MyClanModel?.Id != reply.info.overallInfo!.id;
            var clan = isNew ? new() : MyClanModel!;
            clan.Update(reply);
            if (isNew)
                Take(clan);
            if (!WallModel.Messages.Any())
                GetNextClanWallChunk();
        }

        void Take(ClanModel? clan)
        {
            if (clan == MyClanModel)
                return;
            MyClanModel?.Dispose();
            MyClanModel = clan;
            WallModel.Clear();
            MyClanChanged.Invoke(clan);
        }

        public void GetNextClanWallChunk()
        {
            if (IsInClan && !WallModel.HasFullHistory)
                SendNotification(new GetClanWallChunkRequest { msgCount = Chunk });
        }

        /// <summary>None for a clan that is no more.</summary>
        public async Task<ClanModel?> GetClanInfo(long id)
        {
            var info = (await SendRequest<DetailedClanInfoReply>(new DetailedClanInfoRequest { clanId = id })).info;
            if (info is null)
                return null;
            var clan = id == MyClanModel?.Id ? MyClanModel : new();
            clan.Update(info);
            return clan;
        }

        public async Task OpenDetails(long id)
        {
            if (id == MyClanModel?.Id)
                await Open();
            else if (await GetClanInfo(id) is { } clan)
                Game.GameStateMachine.ChangeState<ClanDetailWindowState, ClanModel>(clan, ChangeStateFlag.Add);
        }

        /// <summary>All whose name has this in it; those that suit the player for nothing.</summary>
        public async Task<IReadOnlyList<ClanModel>> Search(string name)
        {
            var found = string.IsNullOrWhiteSpace(name)
                ? (await SendRequest<GetInitClanListForPlayerReply>(new GetInitClanListForPlayerRequest())).clans
                : (await SendRequest<SearchForClanReply>(new SearchForClanRequest { name = name.Trim() })).clans;
            return found.ConvertAll(clan => new ClanModel(clan));
        }

        public async Task<ApplyToClanResult> ApplyToClan(ClanModel clan)
        {
            var request = new ApplyToClanRequest { clanId = clan.Id, message = "" };
            var reply = await SendRequest<ApplyToClanReply>(request);
            var result = (ApplyToClanResult)reply.status;
            if (result == ApplyToClanResult.Joined)
                await Refresh();
            else if (result == ApplyToClanResult.Ok)
                clan.NotifyApplicationsSend();
            return result;
        }

        /// <param name="onCreated">Not called when the player lacks the coins.</param>
        public void CreateClan(string name, int badge, string description, TypeOfClan type, Action onCreated) =>
            Game.ShopManager.CheckResources(
                LiveContent.ClanSettings.CreatePrice,
                price =>
                    MainThread.Forget(
                        Create(
                            new()
                            {
                                name = name.Trim(),
                                badge = badge,
                                description = description.Trim(),
                                type = (ClanType)type,
                                priceId = price.Id,
                            },
                            onCreated
                        )
                    ),
                ShopEnterModel.FromResourceDeficiency.ToCreateClan()
            );

        async Task Create(CreateClanRequest request, Action onCreated)
        {
            var reply = await SendRequest<CreateClanReply>(request);
            if (reply.status != CreateClanReply.Status.OK)
                return;
            await Refresh();
            onCreated();
        }

        public async Task LeaveClan()
        {
            await SendRequest<LeaveClanReply>(new LeaveClanRequest());
            await Refresh();
        }

        public async Task ChangeRole(ClanMemberModel member, RoleInClan role) =>
            Update(
                (
                    await SendRequest<ChangeClanMemberRoleReply>(
                        new ChangeClanMemberRoleRequest { id = member.Profile.Id, newRole = (ClanRole)role }
                    )
                ).info
            );

        public async Task Discard(ClanMemberModel member) =>
            Update((await SendRequest<KickClanMemberReply>(new KickClanMemberRequest { id = member.Profile.Id })).info);

        void Update(DetailedClanInfo? info)
        {
            if (info is not null && info.overallInfo?.id == MyClanModel?.Id)
                MyClanModel?.Update(info);
        }

        public async Task SendChatMessage(string text) =>
            WallModel.BlockChatForTime(
                (
                    await SendRequest<SendClanChatReply>(new SendClanChatRequest { chat = text }, false)
                ).nextOneAvailableIn
            );

        public async Task SendChatEmote(string emoteId) =>
            WallModel.BlockChatForTime(
                (
                    await SendRequest<SendClanEmoteReply>(new SendClanEmoteRequest { emoteId = emoteId }, false)
                ).nextOneAvailableIn
            );

        /// <summary>Shows the clan how the last duel has ended.</summary>
        public async Task SendDuelResultToWallMessage(string message)
        {
            var request = new SendDuelResultToClanWallRequest { message = message };
            Game.DuelsManager.Model?.Update(await SendRequest<SendDuelResultToClanWallReply>(request));
        }

        /// <summary>The coins for it are in the wallet already.</summary>
        public async Task Donate(ClanCardRequestWallMessage wish)
        {
            var request = new SendClanDonationRequest { requestId = wish.RequestId };
            var reply = await SendRequest<SendClanDonationReply>(request, false);
            if (reply is { result: true, reward.mainPart.resources: [{ } coins, ..] })
                Game.ToastManager.ShowTextToast("clan.thanks", coins.amount);
        }

        public async Task RequestDonation(LureModel lure)
        {
            var request = new CreateClanLureAskRequest { lureId = lure.Id };
            if ((await SendRequest<CreateClanLureAskReply>(request)).requestInfo is { } info)
                MyClanModel?.UpdateDonation(info.timeToNext);
        }

        /// <summary>While he fishes, too: cards are never in the way.</summary>
        void OnDonationGranted(ClanDonationGrantedMessage message)
        {
            if (
                message.givers.FirstOrDefault() is { } giver
                && LiveContent.GetLure(message.lureId, canBeNull: true) is { } lure
            )
                Game.ToastManager.ShowTextToast("clan.granted", giver.name, giver.amount, lure.NameText);
        }

        public async Task OpenChest()
        {
            if ((await SendRequest<OpenClanChestReply>(new OpenClanChestRequest())).reward is { } reward)
                Game.ClaimableRewardManager.ClaimReward(Game.RewardManager.Create(reward));
        }
    }
}
