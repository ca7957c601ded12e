/*
 * Asks the server about the player's boats and keeps the answers by water in Model, Skins,
 * Stickers and Trophies. Skin, trophy and stickers go the other way too: they are written to the
 * boat first and sent afterwards, and Keep fetches the boat anew when sending fails. A name is
 * written only once the server has accepted it. OpenHub needs the power model, the boat and her
 * trophies before it changes the state. UpdateBoat and the setters end without a request when
 * Model has no boat for the water.
 */
using Tarnhook.Content;
using Tarnhook.Features.Boats;
using Tarnhook.Features.Duels;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Vanity;
using Tarnhook.Protocol;
using VanityItemType = Tarnhook.Features.Vanity.VanityItemType;

namespace Tarnhook
{
    public partial class Game
    {
        public BoatManager BoatManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Boats
{
    /// <summary>Knows the player's boats and what he makes of them, and shows them wherever somebody fishes.</summary>
    public sealed partial class BoatManager : AbstractRequestGameManager
    {
        /// <summary>
        /// Boats are made in here on the first question for their water, so one may exist before
        /// any reply has filled it.
        /// </summary>
        public BoatsModel Model { get; } = new();
        public BoatLooksModel Skins { get; } = new();
        public BoatLooksModel Stickers { get; } = new();
        public BoatLooksModel Trophies { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            // BoatsButton shows itself only while BOAT_HUB has an opener, so this registration
            // also decides whether the button can appear.
            Game.ShortcutManager.AddOpener(ShortcutType.BOAT_HUB, OpenFromShortcut);
        }

        /// <summary>
        /// A shortcut that names no water means the one the player is in. Where there is none
        /// either, null goes on to OpenHub.
        /// </summary>
        Task<bool> OpenFromShortcut(ShortcutContentModel shortcut) =>
            OpenHub(
                shortcut.GetParameter(ShortcutParameterType.FISHERY_ID) ?? Game.FisheryManager.CurrentFisheryModel?.Id
            );

        /// <returns>False for a water where the player has no boat.</returns>
        public async Task<bool> OpenHub(
            string? fisheryId,
            string tab = BoatTabs.INFO_TAB,
            ChangeStateFlag flag = ChangeStateFlag.Add
        )
        {
            if (!Game.FisheryPowerManager.TryGetModel(fisheryId, out var power))
                return false;
            // Without trophies there is no page for them.
            var trophies = FetchTrophies(power.FisheryId, isAwaited: true);
            // The trophies were asked for before this wait, so both requests are under way
            // together. Null comes back only for a water that has no boat content.
            if (await UpdateBoat(power.FisheryId, isAwaited: true) is not { } boat)
                return false;
            // The hub opens only after Trophies has been filled. If this request fails, the
            // exception reaches the caller and the state stays as it is.
            await trophies;
            Game.GameStateMachine.ChangeState<BoatHubState, BoatHubModel>(new(power, boat, tab), flag);
            return true;
        }

        /// <summary>What nobody waits for is asked again when the server refuses.</summary>
        Task<T> Ask<T>(ProtoMessage request, bool isAwaited)
            where T : ProtoMessage => isAwaited ? SendRequest<T>(request) : AskUntilAnswered<T>(request);

        /// <param name="isAwaited">By somebody who has pressed something.</param>
        public async Task<BoatModel?> UpdateBoat(string fisheryId, bool isAwaited = false)
        {
            // The boat is made here if nobody has asked for her yet. The reply is written into
            // that same object, so whoever already holds her sees the new values.
            if (!Model.TryGetForFishery(fisheryId, out var boat))
                return null;
            var reply = await Ask<GetBoatInfoReply>(new GetBoatInfoRequest { fisheryId = fisheryId }, isAwaited);
            // A reply without boatInfo leaves the boat as she was, and she is still returned.
            if (reply.boatInfo is { } info)
                boat.Update(info);
            return boat;
        }

        public async Task FetchSkins(string fisheryId)
        {
            var reply = await AskUntilAnswered<GetBoatSkinsReply>(new GetBoatSkinsRequest { fisheryId = fisheryId });
            // The reply goes to VanityItemManager first, because Update then looks the ids up
            // among the items held there.
            Game.VanityItemManager.UpdateSkins(reply.skins);
            Update(Skins, fisheryId, VanityItemType.BoatSkin, reply.skins);
        }

        public async Task FetchStickers(string fisheryId)
        {
            var reply = await AskUntilAnswered<GetBoatStickersReply>(
                new GetBoatStickersRequest { fisheryId = fisheryId }
            );
            Game.VanityItemManager.UpdateStickers(reply.stickers);
            Update(Stickers, fisheryId, VanityItemType.BoatSticker, reply.stickers);
        }

        /// <inheritdoc cref="UpdateBoat"/>
        public async Task FetchTrophies(string fisheryId, bool isAwaited = false)
        {
            var reply = await Ask<GetBoatMonsterTrophiesReply>(
                new GetBoatMonsterTrophiesRequest { fisheryId = fisheryId },
                isAwaited
            );
            Game.VanityItemManager.UpdateTrophies(reply.monsterTrophies);
            Update(Trophies, fisheryId, VanityItemType.BoatMonsterTrophy, reply.monsterTrophies);
        }

        /// <summary>What this version does not know is left out.</summary>
        void Update(BoatLooksModel looks, string fisheryId, VanityItemType type, List<SingleVanityItemInfo> infos)
        {
            // Ids must be unique within a type, or ToDictionary throws. An id that is not found
            // gives null, which OfType drops: of the ids a, x, b with x unknown, a and b remain,
            // in the order of the reply. A missing id is looked up as an empty one.
            var known = Game.VanityItemManager.AllVanityItemsOfType(type).ToDictionary(item => item.Id);
            looks.Update(
                fisheryId,
                infos.Select(info => known.GetValueOrDefault(info.id ?? "")).OfType<VanityItemModel>()
            );
        }

        /// <summary>
        /// Hands SetIfOwned the property to change and the request that tells the server. The
        /// trophy goes the same way with its own pair.
        /// </summary>
        public Task SetSkinIfOwned(string fisheryId, VanityItemModel? skin) =>
            SetIfOwned(
                fisheryId,
                skin,
                boat => boat.SkinId,
                id =>
                    SendRequest<SetBoatSkinReply>(
                        new SetBoatSkinRequest { fisheryId = fisheryId, skinId = id },
                        blockInput: false
                    )
            );

        public Task SetTrophyIfOwned(string fisheryId, VanityItemModel? trophy) =>
            SetIfOwned(
                fisheryId,
                trophy,
                boat => boat.TrophyId,
                id =>
                    SendRequest<SetBoatMonsterTrophyReply>(
                        new SetBoatMonsterTrophyRequest { fisheryId = fisheryId, monsterTrophyId = id },
                        blockInput: false
                    )
            );

        /// <summary>Seen at once. What she wears already needs no asking.</summary>
        async Task SetIfOwned(
            string fisheryId,
            VanityItemModel? item,
            Func<BoatModel, UpdatableModel<string>> worn,
            Func<string, Task> send
        )
        {
            // Null, an item not owned and a water without a boat all end here quietly, with
            // nothing changed or sent.
            if (item is not { IsOwned: true } || !Model.TryGetForFishery(fisheryId, out var boat))
                return;
            if (worn(boat).Value == item.Id)
                return;
            // Written before the request is sent, so the look changes at once, and a second call
            // with the same item stops at the check above while the first is still on its way.
            worn(boat).Value = item.Id;
            await Keep(fisheryId, send(item.Id));
        }

        /// <summary>Refused, she is again as the server knows her.</summary>
        async Task Keep(string fisheryId, Task sent)
        {
            try
            {
                await sent;
            }
            catch
            {
                // Not awaited, so the caller hears of the failure without waiting for the boat to
                // be fetched. The values set ahead of the request stay visible until that reply
                // overwrites them.
                MainThread.Forget(UpdateBoat(fisheryId));
                throw;
            }
        }

        /// <summary>Only seen until <see cref="SendStickers"/>. One that is on her already trades places.</summary>
        public void SetSticker(string fisheryId, string stickerId, int slotIndex)
        {
            if (
                !Model.TryGetForFishery(fisheryId, out var boat)
                || !boat.TryGetStickerWithIndex(slotIndex, out var target)
            )
                return;
            // The other slot must take over the target's sticker before the target is overwritten,
            // or that id is lost. With a in slot 0 and b in slot 1, putting a into slot 1 leaves b
            // in slot 0. If slot 1 was empty, slot 0 becomes empty.
            if (boat.TryGetStickerWithId(stickerId, out var from) && from != target)
                from.Update(target.StickerId);
            target.Update(stickerId);
        }

        /// <inheritdoc cref="SetSticker"/>
        public void ClearSticker(string fisheryId, int slotIndex)
        {
            if (Model.TryGetForFishery(fisheryId, out var boat))
                boat.ClearSticker(slotIndex);
        }

        public async Task SendStickers(string fisheryId)
        {
            if (!Model.TryGetForFishery(fisheryId, out var boat))
                return;
            // The whole arrangement is sent, not the last change. Empty slots are left out, yet
            // each sticker carries its index: a, nothing, b goes out as a at 0 and b at 2.
            var request = new SetBoatStickerRequest { fisheryId = fisheryId };
            request.stickers.AddRange(
                boat.Stickers.Where(slot => !slot.IsEmpty)
                    .Select(slot => new StickerPlacement { stickerId = slot.StickerId, index = slot.Index })
            );
            await Keep(fisheryId, SendRequest<SetBoatStickerReply>(request, blockInput: false));
        }

        /// <returns>False when no boat can be called so.</returns>
        public async Task<bool> SetBoatName(string fisheryId, string name)
        {
            if (!Model.TryGetForFishery(fisheryId, out var boat))
                return false;
            var reply = await SendRequest<SetBoatNameReply>(
                new SetBoatNameRequest { fisheryId = fisheryId, name = name }
            );
            // Unlike a skin, the name is not shown ahead of the answer, so a refusal leaves
            // nothing to take back.
            if (reply.success)
                boat.SetName(name);
            return reply.success;
        }

        /// <summary>She has been built on.</summary>
        public void NextLevel(string fisheryId, string? partId)
        {
            // Changes only the boat held here and sends nothing. Each call counts one level, so
            // call it once for each level built.
            if (Model.TryGetForFishery(fisheryId, out var boat))
                boat.NextLevel(partId);
        }
    }
}
