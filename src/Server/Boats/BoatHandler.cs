using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Boats;

/// <summary>Boats are built, painted and called by a name, and their waters ranked.</summary>
public sealed class BoatHandler : Handler
{
    public GetBoatInfoReply Show(Player player, GetBoatInfoRequest request)
    {
        player.Boats.Of(request.fisheryId);
        return new() { boatInfo = player.Boats.Describe(request.fisheryId!) };
    }

    public BoatUpgradeReply Build(Player player, BoatUpgradeRequest request)
    {
        player.Boats.Build(request.fisheryId, request.level, request.partId);
        return new();
    }

    /// <summary>In the water that the player is at.</summary>
    [ForDevelopers]
    public void Count(Player player, SetMaxFisheryPowerFactorDebugRequest request)
    {
        var wanted = request.factor ?? throw new RefusedException("no factor is named");
        player.Boats.Count(player.Travels.Current, wanted.factor, wanted.score);
    }

    public ClaimFisheryPowerFactorRewardReply Claim(Player player, ClaimFisheryPowerFactorRewardRequest request) =>
        new() { reward = player.Boats.Claim(request.fisheryId, request.factorRewardId) };

    public GetBoatSkinsReply List(Player player, GetBoatSkinsRequest request)
    {
        var reply = new GetBoatSkinsReply();
        reply.skins.AddRange(player.Boats.List(VanityItemType.BOAT_SKIN, request.fisheryId));
        return reply;
    }

    public GetBoatStickersReply List(Player player, GetBoatStickersRequest request)
    {
        var reply = new GetBoatStickersReply();
        reply.stickers.AddRange(player.Boats.List(VanityItemType.BOAT_STICKER, request.fisheryId));
        return reply;
    }

    public GetBoatMonsterTrophiesReply List(Player player, GetBoatMonsterTrophiesRequest request)
    {
        var reply = new GetBoatMonsterTrophiesReply();
        reply.monsterTrophies.AddRange(player.Boats.List(VanityItemType.BOAT_MONSTER_TROPHY, request.fisheryId));
        return reply;
    }

    public SetBoatSkinReply Paint(Player player, SetBoatSkinRequest request)
    {
        player.Boats.WearPaint(request.fisheryId, request.skinId);
        return new();
    }

    public SetBoatStickerReply Place(Player player, SetBoatStickerRequest request)
    {
        player.Boats.PlaceStickers(request.fisheryId, request.stickers);
        return new();
    }

    public SetBoatMonsterTrophyReply Hang(Player player, SetBoatMonsterTrophyRequest request)
    {
        player.Boats.HangTrophy(request.fisheryId, request.monsterTrophyId);
        return new();
    }

    public SetBoatNameReply Call(Player player, SetBoatNameRequest request) =>
        new() { success = player.Boats.Call(request.fisheryId, request.name) };

    public FisheryPowerRankingReply Rank(Player player, FisheryPowerRankingRequest request)
    {
        player.Boats.Of(request.fisheryId);
        return player.Part<BoatSeasons>().Describe(request.fisheryId!);
    }

    public PlayerFisheryPowerReply Show(Player player, PlayerFisheryPowerRequest request)
    {
        player.Boats.Of(request.fisheryId);
        return new() { score = BoatShow.PowerOf(World, (int)request.playerId, request.fisheryId!) ?? 0 };
    }
}
