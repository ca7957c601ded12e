using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vanity;
using Tarnhook.Player;
using Tarnhook.Protocol;
using VanityItemType = Tarnhook.Features.Vanity.VanityItemType;
using WireType = Tarnhook.Protocol.VanityItemType;

namespace Tarnhook
{
    public partial class Game
    {
        public VanityItemManager VanityItemManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Vanity
{
    /// <summary>What the player can wear and show: he chooses here, and sees here what others do.</summary>
    public sealed partial class VanityItemManager : AbstractRequestGameManager
    {
        readonly Dictionary<VanityItemType, Dictionary<string, VanityItemModel>> typeToModel = [];

        /// <summary>Granted and not claimed yet; an id may wait more than once.</summary>
        readonly List<string> vanityIdsToClaimDuringGameplay = [];
        readonly List<string> vanityIdsAlreadyOwnedAndClaimed = [];

        /// <summary>Raised when the server has told about one kind.</summary>
        public OrderedDelegate<(VanityItemType Type, IReadOnlyCollection<VanityItemModel> Items)> Refreshed { get; } =
            new();

        public OrderedDelegate<List<string>> AllOwnedAndClaimedVanityIdsRefreshed { get; } = new();

        /// <summary>How many looks nobody has looked at yet.</summary>
        public AmountNotificationCounter NotificationCounter { get; } = new();

        /// <summary>The player's own card.</summary>
        public PlayerCardModel PlayerCard { get; private set; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            PlayerCard = new(Game.PlayerManager.Player.Profile);
            Game.ModelHandlers.PackElementModelHandler.IsOwned = IsDuplicate;
            Game.RewardManager.onRewardItemIdQueuedToClaim.Add(OnRewardItemIdQueuedToClaim);
            Game.RewardManager.onRewardItemIdDeQueuedToClaim.Add(OnRewardItemIdDeQueuedToClaim);
            Game.PlayerManager.initialized.Add(() => MainThread.Forget(RefreshOnGameStart()));
        }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            typeToModel.Clear();
            foreach (var type in Enum.GetValues<VanityItemType>())
                typeToModel[type] = LiveContent
                    .GetVanityItems(type)
                    .ToDictionary(item => item.Id, item => new VanityItemModel(item));
            NotificationCounter.WithFeatureLock(LockFeatureType.ACHIEVEMENTS);
            NotificationCounter.Add(
                LiveContent.AllVanityItemsDescriptions.SelectMany(kind => AllVanityItemsOfType(kind.Type))
            );
        }

        protected override void OnPlayerInfo(PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            if (playerInfo.vanityItemsPublicInfo is { } looks)
            {
                PlayerCard.Update(looks);
                UpdateEquippedItem(VanityItemType.Avatar, looks.avatarId);
                UpdateEquippedItem(VanityItemType.AvatarFrame, looks.avatarFrameId);
                UpdateEquippedItem(VanityItemType.CardBackground, looks.cardBackgroundId);
                UpdateEquippedItem(VanityItemType.CardFrame, looks.cardFrameId);
            }
            foreach (var emote in playerInfo.activeEmotes?.graphicalEmotes ?? [])
                Find(VanityItemType.Emote, emote.id)?.UpdateOrder(emote.order);
        }

        public IReadOnlyCollection<VanityItemModel> AllVanityItemsOfType(VanityItemType type) =>
            typeToModel.TryGetValue(type, out var items) ? items.Values : [];

        public IEnumerable<VanityItemModel> OwnedGraphicalEmotes =>
            AllVanityItemsOfType(VanityItemType.Emote).Where(emote => emote is { IsOwned: true, Graphic: not null });

        /// <summary>The player has it already.</summary>
        public bool IsDuplicate(string id) => vanityIdsAlreadyOwnedAndClaimed.Contains(id);

        public bool TryGetSkin(string id, out VanityItemModel? skin) =>
            (skin = Find(VanityItemType.BoatSkin, id)) is not null;

        public bool TryGetSticker(string id, out VanityItemModel? sticker) =>
            (sticker = Find(VanityItemType.BoatSticker, id)) is not null;

        public bool TryGetTrophy(string id, out VanityItemModel? trophy) =>
            (trophy = Find(VanityItemType.BoatMonsterTrophy, id)) is not null;

        public IEnumerable<VanityItemModel> GetTrophies(IEnumerable<string> ids) =>
            ids.Select(id => Find(VanityItemType.BoatMonsterTrophy, id)).OfType<VanityItemModel>();

        /// <summary>Those on the player's card.</summary>
        public List<VanityItemModel> GetSelectedBadges() =>
            [
                .. PlayerCard
                    .VanityItemBadges.Select(badge => Find(VanityItemType.Badge, badge.Id))
                    .OfType<VanityItemModel>(),
            ];

        /// <summary>The others that the player owns, the newest first.</summary>
        public List<VanityItemModel> GetOtherOrderedBadges()
        {
            var selected = PlayerCard.VanityItemBadges.Select(badge => badge.Id).ToHashSet();
            return
            [
                .. AllVanityItemsOfType(VanityItemType.Badge)
                    .Where(badge => badge is { IsOwned: true, IsVisible: true } && !selected.Contains(badge.Id))
                    .OrderByDescending(badge => badge.GrantTime),
            ];
        }

        /// <summary>Asks what the player owns of a kind.</summary>
        public async Task<IReadOnlyCollection<VanityItemModel>> RefreshByType(VanityItemType type)
        {
            var reply = await AskUntilAnswered<GetVanityItemsReply>(
                new GetVanityItemsRequest { type = type.Named<WireType>() }
            );
            foreach (var info in reply.items)
                if (Find(type, info.id) is { } item)
                    item.Update(info);
                else
                    Log.Warning($"Broken vanity item {info.id} with type {type}", "HVN");
            var items = AllVanityItemsOfType(type);
            Refreshed.Invoke((type, items));
            return items;
        }

        /// <summary>What another player owns of a kind. These models are his, and change nothing here.</summary>
        public async Task<IReadOnlyCollection<VanityItemModel>> GetVanityItemsForPlayer(
            string playerId,
            VanityItemType type
        )
        {
            var reply = await AskUntilAnswered<VanityItemsReply>(
                new VanityItemsRequest { playerId = playerId, type = type.Named<WireType>() }
            );
            return
            [
                .. reply
                    .itemIds.Select(id => LiveContent.GetVanityItem(type, id))
                    .OfType<VanityItemContentModel>()
                    .Select(item => new VanityItemModel(item, isOwned: true, isVisible: true)),
            ];
        }

        /// <summary>Puts it on at once. When the server refuses, the old one comes back.</summary>
        public async Task ActivateVanityItemOnCard(VanityItemModel item)
        {
            var before = AllVanityItemsOfType(item.Type).FirstOrDefault(each => each.IsEquipped)?.Id;
            UpdateEquippedItem(item.Type, item.Id);
            bool isDone = false;
            try
            {
                isDone = await SendChoice(item);
            }
            finally
            {
                // He may have chosen another one since.
                if (!isDone && item.IsEquipped)
                    UpdateEquippedItem(item.Type, before);
            }
        }

        async Task<bool> SendChoice(VanityItemModel item) =>
            item.Type switch
            {
                VanityItemType.Avatar => (
                    await SendRequest<SetAvatarReply>(new SetAvatarRequest { id = item.Id }, false)
                ).result,
                VanityItemType.AvatarFrame => (
                    await SendRequest<SetAvatarFrameReply>(new SetAvatarFrameRequest { id = item.Id }, false)
                ).result,
                VanityItemType.GearSkin => (
                    await SendRequest<SetGearSkinReply>(new SetGearSkinRequest { id = item.Id }, false)
                ).result,
                VanityItemType.CardBackground => (
                    await SendRequest<SetCardBackgroundReply>(new SetCardBackgroundRequest { id = item.Id }, false)
                ).result,
                VanityItemType.CardFrame => (
                    await SendRequest<SetCardFrameReply>(new SetCardFrameRequest { id = item.Id }, false)
                ).result,
                _ => throw new ArgumentException(
                    $"Vanity item of type {item.Type} cannot be activate using this method"
                ),
            };

        /// <summary>Emotes in the order in which the player wants them.</summary>
        public Task OrderEmotes(IReadOnlyList<VanityItemModel> emotes)
        {
            var request = new SetActiveEmotesRequest { type = EmoteType.GRAPHICAL };
            for (int place = 0; place < emotes.Count; place++)
            {
                emotes[place].UpdateOrder(place);
                if (emotes[place].IsOwned)
                    request.emotes.Add(new() { id = emotes[place].Id, order = place });
            }
            return SendRequest<SetActiveEmotesReply>(request, blockInput: false);
        }

        /// <summary>The badges of the player's card.</summary>
        public Task OrderBadges(List<ActiveBadgeInfo> badges)
        {
            if (badges.Count > PlayerCardModel.CARD_BADGES_COUNT)
            {
                Log.Error("Attempted to activate more than 3 badges", "UI");
                badges.RemoveRange(PlayerCardModel.CARD_BADGES_COUNT, badges.Count - PlayerCardModel.CARD_BADGES_COUNT);
            }
            var request = new SetActiveBadgesRequest();
            request.badge.AddRange(badges);
            return SendRequest<SetActiveBadgesReply>(request, blockInput: false);
        }

        public Task OrderStats(IEnumerable<SelectedStatInfo> stats)
        {
            var request = new SetStatsOrderRequest();
            request.stats.AddRange(stats);
            return SendRequest<SetStatsOrderReply>(request, blockInput: false);
        }

        /// <summary>None when the server knows nobody by this id.</summary>
        public async Task<PlayerCardModel?> GetPlayerCard(PlayerProfileModel profile)
        {
            var request = new PlayerCardRequest
            {
                id = profile.Id,
                fisheryId = Game.PlayerManager.Player.CurrentFisheryId,
            };
            if (profile.BotVisualsId is { } visuals)
                request.botVisualsId = visuals;
            return (await SendRequest<PlayerCardReply>(request)).info is { } info ? new(info) : null;
        }

        public async Task<PlayerCardModel> GetPlayerCard(string playerId) =>
            (await AskUntilAnswered<PlayerCardReply>(new PlayerCardRequest { id = playerId })).info is { } info
                ? new(info)
                : new();

        public async Task RefreshAllOwnedVanityIds() =>
            AllOwnedAndClaimedVanityIdsRefreshed.Invoke(await AskForOwned());

        /// <summary>It has been looked at.</summary>
        public void MarkAsSeen(VanityItemModel item)
        {
            if (!item.IsNew)
                return;
            item.MarkAsSeen();
            SendNotification(new MaskVanityItemAsSeenRequest { type = item.Type.Named<WireType>(), id = item.Id });
        }

        /// <summary>All of a kind have lain before the player, also those that he has not put on.</summary>
        public void MarkAsSeen(VanityItemType type)
        {
            foreach (var item in AllVanityItemsOfType(type))
                MarkAsSeen(item);
        }

        public void UpdateSkins(IEnumerable<SingleVanityItemInfo> infos) => Update(VanityItemType.BoatSkin, infos);

        public void UpdateStickers(IEnumerable<SingleVanityItemInfo> infos) =>
            Update(VanityItemType.BoatSticker, infos);

        public void UpdateTrophies(IEnumerable<SingleVanityItemInfo> infos) =>
            Update(VanityItemType.BoatMonsterTrophy, infos);

        public void OpenBadgePopup(VanityItemBadgeRankContentModel badge, bool hideDuplicateLabel) =>
            Game.GameStateMachine.ChangeState<VanityPopupWindowState, VanityPopupModel>(new(badge, hideDuplicateLabel));

        /// <summary>The emote that the player picks; none when he closes the window.</summary>
        public Task<VanityItemModel?> OpenEmotesPopup(IEnumerable<VanityItemModel> emotes) =>
            Game
                .GameStateMachine.ChangeState<EmotesPopupState, EmotesPopupModel>(new([.. emotes]))
                .WaitForResult<VanityItemModel>();

        VanityItemModel? Find(VanityItemType type, string? id) =>
            id is not null && typeToModel.TryGetValue(type, out var items) ? items.GetValueOrDefault(id) : null;

        void Update(VanityItemType type, IEnumerable<SingleVanityItemInfo> infos)
        {
            foreach (var info in infos)
                Find(type, info.id)?.Update(info);
        }

        void UpdateEquippedItem(VanityItemType type, string? equippedId)
        {
            foreach (var item in AllVanityItemsOfType(type))
                item.UpdateIsEquipped(item.Id == equippedId);
        }

        void OnRewardItemIdQueuedToClaim(List<ClaimableRewardItemModel> items)
        {
            foreach (var id in items.Where(item => item.IsVanityItem).Select(item => item.PackElement!.Id))
                if (!vanityIdsAlreadyOwnedAndClaimed.Contains(id))
                    vanityIdsToClaimDuringGameplay.Add(id);
        }

        void OnRewardItemIdDeQueuedToClaim(List<ClaimableRewardItemModel> items)
        {
            foreach (var won in items.OfType<ClaimableRewardVanityItemModel>().Select(item => item.Item))
            {
                vanityIdsToClaimDuringGameplay.Remove(won.Id);
                if (vanityIdsAlreadyOwnedAndClaimed.Contains(won.Id))
                    continue;
                Find(won.Type, won.Id)?.MarkAsWon();
                vanityIdsAlreadyOwnedAndClaimed.Add(won.Id);
            }
        }

        async Task RefreshOnGameStart()
        {
            vanityIdsAlreadyOwnedAndClaimed.AddRange(await AskForOwned());
            // What was won and not looked at yet calls to the player also after a restart.
            await Task.WhenAll(LiveContent.AllVanityItemsDescriptions.Select(kind => RefreshByType(kind.Type)));
        }

        async Task<List<string>> AskForOwned()
        {
            var reply = await AskUntilAnswered<GetVanityItemsUnlockedReply>(new GetVanityItemsUnlockedRequest());
            return [.. reply.itemsIds.Except(vanityIdsToClaimDuringGameplay)];
        }
    }
}
