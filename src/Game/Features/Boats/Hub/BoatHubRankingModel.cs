using Tarnhook.Content;
using Tarnhook.Features.Vanity;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Boats;

/// <param name="Card">With the boat that he has in this water.</param>
public sealed record BoatHubRankingEntryModel(int Place, long Points, PlayerCardModel Card);

/// <summary>Who fishes in a water, the strongest first, and what the first ones win.</summary>
public sealed class BoatHubRankingModel : UpdatableModel
{
    public IReadOnlyList<BoatHubRankingEntryModel> Entries { get; private set; } = [];
    public BoatHubRankingEntryModel? PlayerEntry { get; private set; }
    public TimeModel? RankingTimer { get; private set; }
    public IReadOnlyList<RankingRewardContentModel> RankingRewards { get; private set; } = [];
    public string FisheryId { get; private set; } = "";
    public bool IsModelLoaded { get; private set; }

    /// <summary>Else one sees how it has ended.</summary>
    public bool IsRankingActive => RankingTimer is not null;

    public void Update(
        FisheryPowerRankingReply reply,
        PlayerCardModel own,
        IReadOnlyList<RankingRewardContentModel> rewards,
        string fisheryId
    )
    {
        FisheryId = fisheryId;
        Entries =
        [
            .. reply
                .ranking.Where(each => each.playerInfo is not null)
                .Select(each =>
                {
                    var card = new PlayerCardModel(each.playerInfo!);
                    // Of whom nothing is told of his, he has her as she was launched.
                    if (card.BoatModel is null && LiveContent.TryGetBoatForFishery(fisheryId, out var boat))
                        card.BoatModel = new(boat);
                    return new BoatHubRankingEntryModel(
                        each.place,
                        each.points,
                        card.Profile is { IsCurrentPlayer: true } ? own : card
                    );
                }),
        ];
        PlayerEntry = new(reply.myPlace, reply.myScore, own);
        RankingTimer = reply.timeToEnd > 0 ? TimeModel.FromSecondsFromNow(reply.timeToEnd) : null;
        RankingRewards = rewards;
        IsModelLoaded = true;
        NotifyChanged();
    }

    /// <summary>It is another water's.</summary>
    public void Clear() => IsModelLoaded = false;
}
