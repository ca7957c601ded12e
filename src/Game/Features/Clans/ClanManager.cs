using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Net;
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
    /// <summary>The player no longer belongs to his clan.</summary>
    public sealed class RemovedFromClanMessage(string clanName) : AsynchronousMessage
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.REMOVED_FROM_CLAN;

        public override void ShowMessage(Game game) =>
            game.PopupsManager.OpenRemovedFromClanPopup(clanName, null, ChangeStateFlag.Replace);
    }

    /// <summary>A clan has thought about it, and wants him.</summary>
    public sealed class TakenIntoClanMessage(ClanModel clan)
        : AsynchronousPopupMessage<ClanCreatedWindowState, ClanModel>(clan)
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.TAKEN_INTO_CLAN;
    }

    /// <summary>The player's clan: its people, its wall and its chest.</summary>
    public sealed partial class ClanManager : AbstractRequestGameManager
    {
        const int Chunk = 30;

        readonly SimpleAmountNotification unread = new(),
            waiting = new();
        TimerTask? refreshTimer;
        float openedAt;

        /// <summary>The list asks at each frame in which its oldest post is seen.</summary>
        bool isAwaitingChunk;

        /// <summary>With the clan that the player has now, or none.</summary>
        public OrderedDelegate<ClanModel?> MyClanChanged { get; } = new();
        public ClanWallModel WallModel { get; } = new();
        public ClanModel? MyClanModel { get; private set; }

        /// <summary>What stands on the wall that the player has not seen.</summary>
        public IAmountNotification UnreadWallMessageCounter => unread;

        /// <summary>People at the door of the clan that the player leads.</summary>
        public IAmountNotification WaitingApplicationCounter => waiting;
        public bool IsInClan => MyClanModel is not null;

        /// <summary>What the server says of the chest before anybody has asked for the clan.</summary>
        ClanChestModel early = new();
        ClanChestModel Chest => MyClanModel?.Chest ?? early;

        /// <summary>Known before the clan itself has been asked for.</summary>
        public bool HasClan => IsInClan || Game.PlayerManager.Player.Profile.Clan.HasClan;

        /// <summary>0 for none; also known before.</summary>
        public long MyClanId => MyClanModel?.Id ?? Game.PlayerManager.Player.Profile.Clan.ClanId;

        static int Clamp(long? amount) => (int)Math.Min(amount ?? 0, int.MaxValue);

        static bool IsLocked => LockFeature.GetLockModel(LockFeatureType.CLAN).Locked;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            WallModel.Register(() => unread.Value = WallModel.GetUnreadMessageCount);
            Game.PlayerManager.initData += profile =>
            {
                unread.Value = Clamp(profile.clanNotificationInfo?.unreadWallMessageCount);
                waiting.Value = Clamp(profile.clanNotificationInfo?.waitingApplicationCount);
            };
            Register<ClanWallUpdateMessage>(update =>
            {
                isAwaitingChunk = false;
                // It was on its way when he left.
                if (!HasClan)
                    return;
                WallModel.Update(update, Game.PlayerManager.Player.Backpack.Lures);
                // Somebody has just written; at the opening of the wall all of it comes at once.
                if (
                    update is { isNewMessage: true, chats.Count: > 0 }
                    && Game.GameStateMachine.HasState<ClanWindowState>()
                )
                    Sound.PlaySmall("chat-line");
            });
            Register<ClanLuresRequestsUpdatesInfo>(WallModel.Update);
            Register<ClanWallEntryLikedMessage>(WallModel.Update);
            Register<ClanWallChatMessageTranslationNotification>(OnTranslated);
            Register<ClanApplicationMessage>(OnApplication);
            Register<ClanInfoChangedMessage>(message => Update(message.info));
            Register<PlayerLastActivityInfo>(OnActivity);
            Register<ClanAutoInviteNotification>(OnAutoInvite);
            Game.MainScreenWindowManager.AddCheck(MainScreenCheck.ClanAutoInvite, OpenAutoInvites);
            Register<ClanChestInfo>(chest =>
            {
                if (MyClanModel is { } clan)
                    clan.Update(chest);
                else
                    early.Update([], chest);
                AwaitChest();
            });
            Register<AddedToClanMessage>(_ => MainThread.Forget(OnTakenIn()));
            Register<KickedOutFromClanMessage>(_ => OnRemoved());
            Register<ClanDonationGrantedMessage>(message => MainThread.Forget(OnDonationGranted(message)));
            Register<ClaimClanWallRewardReply>(OnGiftGiven);
            refreshTimer = TimerTask.Create(
                () => MainThread.Forget(Refresh(blockInput: false)),
                "ClanManagerRefreshTimer",
                this
            );
            Game.ShortcutManager.AddOpener(ShortcutType.CLAN_WINDOW, _ => Open());
            Game.MainScreenWindowManager.AddPlank(() =>
                LiveContent.Settings.ClansEnabled
                    ? new(Door.Clan, "clan.find", "clan", () => MainThread.Forget(Open()))
                    {
                        Name = HasClan
                            ? Label.Escape(Game.PlayerManager.Player.Profile.Clan.Name)
                            : Phrasel.GetPhrasel("clan.find"),
                        Line = unread.Value > 0 ? Phrasel.GetPhrasel("clan.unread", unread.Value) : "",
                        Lock = LockFeatureType.CLAN,
                    }
                    : null
            );
            Game.MainScreenWindowManager.AddPlank(() =>
                HasClan && !LiveContent.ClanSettings.ClanPacksEnabled
                    ? new(Door.Clan, "clan.chest.title", "chest", () => MainThread.Forget(Open("chest")))
                    {
                        Begins = Chest.Status == ClanChestStatus.Active ? Chest.EndTime : null,
                        Badge = Chest.CanBeOpened ? 1 : 0,
                    }
                    : null
            );
            Game.MainScreenWindowManager.AddTip(NextTip);
            Game.TapAnswers.Add<long>("Event_ClanInfoOpened", id => MainThread.Forget(OpenDetails(id)));
        }

        /// <summary>People to belong to, then what they have for the player.</summary>
        Tip? NextTip() =>
            IsLocked || !LiveContent.Settings.ClansEnabled ? null
            : !HasClan ? Of(Pull.New, "clan.tip.join", "clan.tip.joinWhy")
            : Chest.CanBeOpened ? Of(Pull.Ready, "clan.tip.chest", "clan.tip.chestWhy", "chest")
            : MyClanModel is { CanRequestDonation: true } ? Of(Pull.Stronger, "clan.tip.cards", "clan.tip.cardsWhy")
            : null;

        Tip Of(Pull pull, string what, string why, string? page = null) =>
            new(
                pull,
                page ?? "clan",
                Phrasel.GetPhrasel(what),
                Phrasel.GetPhrasel(why),
                () => MainThread.Forget(Open(page))
            );

        /// <param name="page">Shown first; the wall for none.</param>
        public async Task<bool> Open(string? page = null)
        {
            if (IsLocked || !LiveContent.Settings.ClansEnabled)
                return false;
            try
            {
                await Refresh();
            }
            // Some servers have nothing to say to who has no clan.
            catch (UnansweredException) when (!HasClan) { }
            Game.GameStateMachine.ChangeState<ClanWindowState, ClanWindowModel>(new(page));
            return true;
        }

        /// <summary>The player reads the wall. Whoever opens the clan for its chest has not done so.</summary>
        internal void BeginToRead()
        {
            SendNotification(new ClanWindowOpened());
            openedAt = Timer.TimeFromStart;
            WallModel.SetLastSeen(WallModel.MaxOrder);
        }

        /// <summary>He has read all that has come until now.</summary>
        internal void EndReading()
        {
            SendNotification(new ClanWindowClosed { timeInSeconds = (int)Timer.TimeFromStart - (int)openedAt });
            WallModel.SetLastSeen(WallModel.MaxOrder);
        }

        /// <summary>Asks how the own clan stands, and for the end of its wall.</summary>
        public async Task Refresh(bool blockInput = true)
        {
            var reply = await Ask<GetMyClanInfoReply>(new GetMyClanInfoRequest(), blockInput);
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
            AwaitChest();
            // An answer that has not come by now was lost with its connection.
            isAwaitingChunk = false;
            if (!WallModel.Messages.Any())
                GetNextClanWallChunk();
            if (LiveContent.ClanSettings.ClanPacksEnabled)
                Game.ClanPacksManager.CleanAndRefreshClanPacks();
            await RefreshBoardAndDoor(blockInput);
        }

        /// <summary>What comes by itself, in the middle of a fight maybe, keeps nobody from pressing.</summary>
        Task<Reply> Ask<Reply>(ProtoMessage request, bool blockInput)
            where Reply : ProtoMessage => blockInput ? SendRequest<Reply>(request) : AskUntilAnswered<Reply>(request);

        void Take(ClanModel? clan)
        {
            // Whoever has left one can look for another.
            bool hasLeft = clan is null && Game.PlayerManager.Player.Profile.IsInClan;
            if (hasLeft)
                Game.PlayerManager.Player.NotifyClanKickOut();
            early = new();
            // The login has told something of a clan that nobody has asked for yet: it goes as well.
            if (clan == MyClanModel && !hasLeft)
                return;
            // Nobody is greeted by a clan that he has left again.
            Game.MessagesManager.DequeueMessage(message => message is TakenIntoClanMessage);
            MyClanModel?.Dispose();
            MyClanModel = clan;
            waiting.Value = 0;
            clan?.Register(() => Follow(clan));
            if (clan is not null)
                Follow(clan);
            WallModel.Clear();
            isAwaitingChunk = false;
            MyClanChanged.Invoke(clan);
        }

        /// <summary>The player wears the sign that his clan has now.</summary>
        void Follow(ClanModel clan)
        {
            waiting.Value = clan.Applications.Count;
            var worn = Game.PlayerManager.Player.Profile.Clan;
            if ((worn.ClanId, worn.Name, worn.Avatar, worn.Frame) != (clan.Id, clan.Name, clan.Avatar, clan.Frame))
                worn.Update(clan.Id, clan.Name, clan.Avatar, clan.Frame);
        }

        /// <summary>The chest opens, or another one comes, while the player looks on.</summary>
        void AwaitChest()
        {
            refreshTimer?.Cancel();
            if (!Chest.IsEnabled)
                return;
            var next = Chest.Status == ClanChestStatus.Active ? Chest.EndTime : Chest.NextTime;
            if (next is { TimeToEnd: > 0 })
                refreshTimer?.Schedule(next.TimeToEnd + 1);
        }

        /// <summary>His own words stay; those of others come in his language.</summary>
        public void GetChatMessageTranslation(ClanWallMessage post) =>
            SendNotification(new ClanWallTranslateChatMessageRequest { entryNumber = post.Order });

        void OnTranslated(ClanWallChatMessageTranslationNotification notification)
        {
            if (notification.translatedMessage is { Length: > 0 } text)
                (WallModel.Find(notification.entryNumber) as ClanChatWallMessage)?.UpdateMessage(text);
        }

        void OnApplication(ClanApplicationMessage message)
        {
            if (MyClanModel is { } clan)
                clan.AddApplication(message.info!);
            else
                waiting.Value++;
        }

        void OnActivity(PlayerLastActivityInfo info)
        {
            WallModel.Update(info);
            MyClanModel
                ?.Members.FirstOrDefault(member => member.Profile.Id == info.playerId)
                ?.Profile.UpdateLastActivityInfo(new(info));
        }

        /// <summary>Where he looks at clans he is told at once, otherwise when he is back on the main screen.</summary>
        async Task OnTakenIn()
        {
            Sound.PlaySmall("joined");
            await Refresh(blockInput: false);
            if (MyClanModel is not { } clan)
                return;
            if (Game.GameStateMachine.CurrentState is ClanWindowState or ClanDetailWindowState)
                Game.GameStateMachine.ChangeState<ClanCreatedWindowState, ClanModel>(clan, ChangeStateFlag.Add);
            else
                Game.MessagesManager.AddMessage(new TakenIntoClanMessage(clan));
        }

        /// <summary>Closes whatever has led into the clan, and shows it.</summary>
        public async Task GoInside()
        {
            Game.GameStateMachine.BackToMainscreen();
            await Open();
        }

        /// <inheritdoc cref="OnTakenIn"/>
        void OnRemoved()
        {
            var name = Game.PlayerManager.Player.Profile.ClanName;
            Take(null);
            // Nobody is called out of a match that he has gone to from there.
            var looksAt = Game.GameStateMachine.States.LastOrDefault(window => !window.IsPopupState());
            if (
                looksAt
                is ClanWindowState
                    or ClanEventsWindowState
                    or ClanGamesWindowState
                    or ClanSeasonDashboardWindowState
            )
                Game.PopupsManager.OpenRemovedFromClanPopup(name, () => Game.GameStateMachine.BackToMainscreen());
            else
                Game.MessagesManager.AddMessage(new RemovedFromClanMessage(name));
        }

        public void GetNextClanWallChunk()
        {
            if (!IsInClan || WallModel.HasFullHistory || isAwaitingChunk)
                return;
            isAwaitingChunk = true;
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

        /// <summary>False when there is no such clan, which the player has read then.</summary>
        /// <param name="name">As it was called where he has seen it.</param>
        public async Task<bool> OpenDetails(long id, string name = "")
        {
            if (!LiveContent.Settings.ClansEnabled)
                return false;
            if (id == MyClanId)
                return await Open("members");
            if (await GetClanInfo(id) is not { } clan)
            {
                TellRefusal(name, "errorClanDoesntExist");
                return false;
            }
            Game.GameStateMachine.ChangeState<ClanDetailWindowState, ClanModel>(clan, ChangeStateFlag.Add);
            return true;
        }

        /// <summary>Of a clan that has not taken the player at once.</summary>
        public void TellAnswer(ClanModel clan, ApplyToClanResult answer)
        {
            if (answer == ApplyToClanResult.Ok)
                Game.PopupsManager.OpenClanRequestConfirmedPopup(clan.Name);
            else
                TellRefusal(clan.Name, ApplyToClanResultHelper.GetTranslation(answer));
        }

        void TellRefusal(string clan, string reason) =>
            Game.PopupsManager.OpenClanRequestRejectedPopup(new(clan, Phrasel.GetPhrasel(reason)));

        /// <summary>Some that suit the player.</summary>
        public async Task<IReadOnlyList<ClanModel>> GetInitClanListForPlayer() =>
            (await SendRequest<GetInitClanListForPlayerReply>(new GetInitClanListForPlayerRequest())).clans.ConvertAll(
                clan => new ClanModel(clan)
            );

        public async Task<IReadOnlyList<ClanModel>> Search(SearchClanRequestModel search) =>
            (await SendRequest<SearchForClanReply>(search.ToRequest())).clans.ConvertAll(clan => new ClanModel(clan));

        /// <summary>All clans, the strongest first.</summary>
        public async Task<ClanRankingModel> GetClanRanking() =>
            new(await SendRequest<GetClanPrestigeRankingReply>(new GetClanPrestigeRankingRequest()));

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
        public void CreateClan(CreateClanModel clan, Action<ClanModel> onCreated) =>
            Game.ShopManager.CheckResources(
                LiveContent.ClanSettings.CreatePrice,
                price =>
                    MainThread.Forget(
                        Create(
                            new()
                            {
                                name = clan.Name.Trim(),
                                badge = clan.Avatar.Id,
                                location = clan.Country?.Id ?? 0,
                                description = clan.Description.Trim(),
                                type = (ClanType)clan.ClanType,
                                requiredPowerScore = clan.RequiredPowerscore,
                                priceId = price.Id,
                            },
                            onCreated
                        )
                    ),
                ShopEnterModel.FromResourceDeficiency.ToCreateClan()
            );

        /// <summary>Everything is there when it is called: whatever refreshes the clan window has done so.</summary>
        async Task Create(CreateClanRequest request, Action<ClanModel> onCreated)
        {
            var reply = await SendRequest<CreateClanReply>(request);
            // He may have been let in elsewhere while he wrote.
            if (reply.status != CreateClanReply.Status.OK)
            {
                TellRefusal(request.name ?? "", "errorAlreadyInClan");
                await Refresh();
                return;
            }
            await Refresh();
            if (MyClanModel is { } clan)
                onCreated(clan);
        }

        public async Task LeaveClan()
        {
            await SendRequest<LeaveClanReply>(new LeaveClanRequest());
            await Refresh();
        }

        public async Task ChangeRole(ClanMemberModel member, RoleInClan role)
        {
            var request = new ChangeClanMemberRoleRequest { id = member.Profile.Id, newRole = (ClanRole)role };
            var reply = await SendRequest<ChangeClanMemberRoleReply>(request);
            Update(reply.info);
            Expect<ChangeClanMemberRoleReply>(reply.status == ChangeClanMemberRoleReply.Status.OK);
        }

        public async Task Discard(ClanMemberModel member)
        {
            var request = new KickClanMemberRequest { id = member.Profile.Id };
            var reply = await SendRequest<KickClanMemberReply>(request);
            Update(reply.info);
            Expect<KickClanMemberReply>(reply.status == KickClanMemberReply.Status.OK);
        }

        /// <summary>Some servers answer also what they refuse. Whoever has pressed a button reads that nothing came of it.</summary>
        internal static void Expect<Reply>(bool isDone)
            where Reply : ProtoMessage
        {
            if (!isDone)
                throw new UnansweredException(typeof(Reply)) { HasBlockedInput = true };
        }

        void Update(DetailedClanInfo? info)
        {
            if (info is not null && info.overallInfo?.id == MyClanModel?.Id)
                MyClanModel?.Update(info);
        }

        /// <summary>False when it was refused. Silence is asked for in any case.</summary>
        public async Task<bool> SendChatMessage(string text)
        {
            var reply = await SendRequest<SendClanChatReply>(new SendClanChatRequest { chat = text }, false);
            WallModel.BlockChatForTime(reply.nextOneAvailableIn);
            if (reply.result && MyClanModel?.Draft.Trim() == text)
                MyClanModel.Draft = "";
            return reply.result;
        }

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

        /// <summary>The coins that it has brought: they are in the wallet already.</summary>
        public async Task<ClaimableRewardModel?> Donate(ClanCardRequestWallMessage wish)
        {
            var request = new SendClanDonationRequest { requestId = wish.RequestId };
            var reply = await SendRequest<SendClanDonationReply>(request, false);
            Expect<SendClanDonationReply>(reply.result);
            return ClaimableRewardModel.Create(reply.reward);
        }

        public async Task RequestDonation(LureModel lure)
        {
            var request = new CreateClanLureAskRequest { lureId = lure.Id };
            if ((await SendRequest<CreateClanLureAskReply>(request)).requestInfo is { } info)
                MyClanModel?.UpdateDonation(info.timeToNext);
        }

        /// <summary>Who has given them he reads when he is back on the main screen.</summary>
        async Task OnDonationGranted(ClanDonationGrantedMessage message)
        {
            Sound.PlaySmall("gift");
            if (ClanDonationsFinishedModel.Of(message) is not { } finished)
                return;
            // The message has their names only: their faces are those of the clan's people.
            if (!IsInClan)
                await Refresh(blockInput: false);
            Game.MessagesManager.AddMessage(new ClanDonationsFinishedMessage(finished));
        }

        /// <summary>The gift that the player wants to take.</summary>
        ClanWallRewardWallMessage? wanted;

        /// <summary>What is refused can be tried again.</summary>
        public async Task OnClaimRewardClicked(ClanWallRewardWallMessage post)
        {
            wanted = post;
            var request = new ClaimClanWallRewardRequest { requestId = post.RequestId };
            Expect<ClaimClanWallRewardReply>((await SendRequest<ClaimClanWallRewardReply>(request)).reward is not null);
        }

        /// <summary>Some servers send it later, of its own.</summary>
        void OnGiftGiven(ClaimClanWallRewardReply reply)
        {
            if (wanted is not { } post || reply.reward is not { } reward)
                return;
            wanted = null;
            post.Update(reply);
            Game.ClaimableRewardManager.ClaimReward(Game.RewardManager.Create(reward));
        }

        public async Task OpenChest()
        {
            var reply = await SendRequest<OpenClanChestReply>(new OpenClanChestRequest());
            Expect<OpenClanChestReply>(reply.status == OpenClanChestReply.Status.OK);
            if (reply.reward is { } reward)
                Game.ClaimableRewardManager.ClaimReward(Game.RewardManager.Create(reward));
        }
    }
}
