using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Duels;

/// <summary>Duels, from the search to the last word.</summary>
public sealed class DuelHandler : Handler
{
    public EnterToDuelReply Enter(Player player, EnterToDuelRequest request)
    {
        player.DuelBook.Enter(request);
        return new() { result = true };
    }

    public ExitDuelReply Leave(Player player, ExitDuelRequest request) => new() { result = player.DuelBook.Leave() };

    public ConfirmDuelReply Confirm(Player player, ConfirmDuelRequest request)
    {
        player.DuelBook.Confirm();
        return new();
    }

    public SelectDuelFishReply Choose(Player player, SelectDuelFishRequest request)
    {
        player.DuelBook.Choose(request.fishId);
        return new();
    }

    public DuelRefreshReply Refresh(Player player, DuelRefreshRequest request)
    {
        if (player.DuelBook.Now is { Stage: DuelStage.Fishing })
            player.DuelBook.TellStatus();
        return new();
    }

    public InstantLooseReply GiveUp(Player player, InstantLooseRequest request)
    {
        player.DuelBook.Finish(givesUp: true);
        return new() { result = true };
    }

    [ForDevelopers]
    public EndDuelReply End(Player player, EndDuelRequest request)
    {
        player.DuelBook.Finish();
        return new() { result = true };
    }

    [ForDevelopers]
    public void Add(Player player, AddThrophiesRequest request) =>
        player.DuelBook.Place((int)Math.Clamp(player.DuelBook.Trophies + (long)(int)request.amount, 0, int.MaxValue));

    [ForDevelopers]
    public void Add(Player player, AddHooksRequest request) => player.HookPack.Add((int)request.amount);

    /// <summary>In whichever match he is.</summary>
    public SendDuelChatReply Say(Player player, SendDuelChatRequest request)
    {
        if (player.RoyaleBook.Now is { IsOn: true })
            player.RoyaleBook.Say(request.id);
        else if (player.SkirmishBook.Now is { IsFishing: true })
            player.SkirmishBook.Say(request.id);
        else
            player.DuelBook.Say(request.id);
        return new() { result = true };
    }

    public SendDuelResultToClanWallReply Share(Player player, SendDuelResultToClanWallRequest request)
    {
        player.DuelBook.Share(request.message ?? "");
        return new() { result = true };
    }

    /// <summary>For makers, who choose those of the next duel.</summary>
    public GetFishForDuelResponse Fish(Player player, GetFishForDuelRequest request)
    {
        var reply = new GetFishForDuelResponse();
        reply.fishIds.AddRange(
            from water in player.Travels.Fisheries.Keys
            from fish in World.Content.FishIn(World.Content.Fisheries[water])
            where fish.rank != nameof(RarityEnumProto.SPECIAL)
            select fish.id
        );
        return reply;
    }

    /// <summary>Those around the player: nobody has to catch up with the best of all time.</summary>
    public GetDuelRankingReply Rank(Player player, GetDuelRankingRequest request)
    {
        var all = player.DuelBook.Rank();
        var countrymen = all.AtHome();
        bool isWorld = request.mode == GetDuelRankingRequest.Mode.GLOBAL;
        var reply = new GetDuelRankingReply
        {
            hasGlobalRanking = isWorld,
            hasCountryRanking = !isWorld,
            hasPlayerData = request.playerData,
            timeToEnd = Run.Seconds(player.DuelSeasons.Left),
        };
        (isWorld ? reply.global : reply.country).AddRange(
            (isWorld ? all : countrymen).Select(each => new DuelRankingEntry
            {
                place = each.Place,
                playerInfo = each.Who,
                points = each.Points,
            })
        );
        // Somebody may have stopped playing since.
        reply.previousLeague.AddRange(
            from best in player.DuelSeasons.LastBest.Index()
            let who = best.Item.Number == player.Profile.Number
                ? player.Profile.Describe()
                : World.Crowd.Find(best.Item.Number)?.Describe()
            where who != null
            select new DuelRankingEntry
            {
                place = best.Index + 1,
                playerInfo = who,
                points = best.Item.Trophies,
            }
        );
        reply.hasPreviousLeague = reply.hasPreviousLeagueRanking = reply.previousLeague.Count > 0;
        if (request.playerData)
        {
            var own = all.First(each => each.IsPlayer);
            (reply.myPlace, reply.points) = (own.Place, own.Points);
            reply.myLocalPlace = countrymen.First(each => each.IsPlayer).Place;
        }
        return reply;
    }
}
