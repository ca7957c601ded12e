using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Contests;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Cups;

/// <param name="IsMine">The player fishes for it.</param>
public sealed record CupSideModel(SimpleClanModel Clan, int Score, bool IsMine);

/// <summary>Two clans on one day of a cup.</summary>
public sealed record CupMatchModel(CupRoundModel Round, CupSideModel First, CupSideModel Second) : IModel
{
    public bool IsMine => First.IsMine || Second.IsMine;

    /// <summary>The others are ahead of the player's clan.</summary>
    public bool IsBehind => First.IsMine ? First.Score < Second.Score : Second.Score < First.Score;

    /// <summary>None before the day is over. Of equals the one that stands first has won.</summary>
    public CupSideModel? Winner =>
        Round.State != EventState.Finished ? null
        : Second.Score > First.Score ? Second
        : First;
}

/// <param name="Number">From 0 on.</param>
/// <param name="Until">Its end while it is on, before that its start.</param>
public sealed record CupRoundModel(
    int Number,
    CupRoundContentModel Content,
    bool IsPlayoff,
    EventState State,
    TimeModel Until
)
{
    /// <summary>By their place in the round; none where nobody knows yet who meets. Before the ladder only the player's own.</summary>
    public IReadOnlyList<CupMatchModel?> Matches { get; init; } = [];

    /// <summary>It is known when it ends, or begins.</summary>
    public bool HasTime => State != EventState.Finished && !Until.IsFinished;
    public CupMatchModel? Mine => Matches.FirstOrDefault(match => match is { IsMine: true });
}

/// <summary>A clan among all after the days in which everybody fishes.</summary>
public sealed record CupClanModel(
    int Place,
    SimpleClanModel Clan,
    int Wins,
    int Losses,
    int Score,
    bool IsMine,
    bool IsLastInLadder
) : IModel;

/// <summary>A week in which clans meet day by day.</summary>
public sealed class CupModel : EventModel
{
    readonly CupContentModel content;

    public CupModel(CupInfo info, CupContentModel content)
    {
        this.content = content;
        Id = info.id ?? "";
        Update(info);
    }

    public override Door Door => Door.Clan;
    public override LockFeatureType LockedBy => LockFeatureType.CLAN;
    public override string Title => Phrasel.GetPhrasel("cup.title");
    public override string Description => Phrasel.GetPhrasel("cup.about");
    public override string? InfoPopupId => content.InfoPopupId;
    public override AssetBundleEntryModel? Icon => ContestModel.IconOf("trophy");
    public override int ShowPriority => 0;
    public override bool ShowOnMainscreenEventsPanel => false;

    public IReadOnlyList<CupRoundModel> Rounds { get; private set; } = [];
    public IReadOnlyList<CupClanModel> Clans { get; private set; } = [];
    public CupClanModel? MyClan => Clans.FirstOrDefault(each => each.IsMine);

    /// <summary>The best anglers, once somebody has asked for them.</summary>
    public IReadOnlyList<RankingRowModel> Anglers { get; private set; } = [];
    public RankingRowModel? Me { get; private set; }
    public IReadOnlyList<RankingRewardContentModel> AnglerRewards => content.PlayerRewards;

    /// <summary>For the places of the clans once the ladder begins.</summary>
    public IReadOnlyList<RankingRewardContentModel> ClanRewards => content.ClanRewards;

    public IReadOnlyList<int> Ladder => content.Ladder;

    /// <summary>Until then each clan can still get into it.</summary>
    public TimeModel LadderBegins { get; private set; } = TimeModel.FromSecondsFromNow(0);

    public CupRoundModel? CurrentRound => Rounds.FirstOrDefault(round => round.State == EventState.Active);

    /// <summary>The day's match decides. Between two of them the week is what is left.</summary>
    public override TimeModel NextEnd => CurrentRound is { Until: { IsFinished: false } end } ? end : base.NextEnd;

    /// <summary>The clan has lost in the ladder, or has not got there.</summary>
    public bool IsOut => CurrentRound is { IsPlayoff: true, Mine: null };

    /// <summary>The player has left the clan for which he began.</summary>
    public bool IsLeft { get; private set; }

    public override string? NextAim =>
        IsLeft ? Phrasel.GetPhrasel("cups.left")
        : IsOut ? Phrasel.GetPhrasel("cups.out")
        : CurrentRound?.Mine is not { } match ? null
        : (match.First.IsMine ? match.First.Score - match.Second.Score : match.Second.Score - match.First.Score) switch
        {
            > 0 and var lead => Phrasel.GetPhrasel("cups.ahead", lead),
            0 => Phrasel.GetPhrasel("cups.even"),
            var lead => Phrasel.GetPhrasel("cups.behind", -lead),
        };

    public void Update(CupInfo info)
    {
        Status.Update(
            info.timeToPlayoffPhaseEnd > 0 ? EventState.Active : EventState.Finished,
            0,
            info.timeToPlayoffPhaseEnd
        );
        LadderBegins = TimeModel.FromSecondsFromNow(info.timeToRegularPhaseEnd);
        IsLeft = !info.available;
        // A round that the content does not know has no name and no prize.
        Rounds = [.. info.rounds.Take(content.Rounds.Count).Select((round, i) => RoundOf(info, round, i))];
        // A server may tell only of the first ones: the player's clan stands behind them then.
        var mine = info.myClan is { clan.id: > 0 } own ? own : null;
        Clans =
        [
            .. info
                .regularPhaseRanking.Concat(mine is null ? [] : [mine])
                .DistinctBy(row => row.clan?.id)
                .OrderBy(row => row.place)
                .Select(row => new CupClanModel(
                    row.place,
                    ClanOf(row.clan),
                    row.wins,
                    row.losses,
                    row.score,
                    row.clan?.id == mine?.clan!.id,
                    row.place == content.Ladder.Count
                )),
        ];
        NotifyChanged();
    }

    CupRoundModel RoundOf(CupInfo info, CupRound round, int number)
    {
        // When all is over the last one stays the current one.
        bool isOn = number == info.currentRound - 1 && info.timeToPlayoffPhaseEnd > 0;
        var model = new CupRoundModel(
            number,
            content.Rounds[number],
            round.isPlayoff,
            isOn ? EventState.Active
                : number < info.currentRound ? EventState.Finished
                : EventState.Approaching,
            TimeModel.FromSecondsFromNow(isOn ? info.timeToCurrentRoundEnd : round.timeToStart)
        );
        return model with
        {
            Matches =
            [
                .. round.clanEvents.Select(match =>
                    match.scores is [{ clan.id: > 0 } first, { clan.id: > 0 } second]
                        ? new CupMatchModel(model, SideOf(first), SideOf(second))
                        : null
                ),
            ],
        };
    }

    static CupSideModel SideOf(CupClanEventScore score) => new(ClanOf(score.clan), score.score, score.isMyClan);

    static SimpleClanModel ClanOf(ClanInfo? clan) =>
        new(clan?.id ?? 0, clan?.name ?? "", LiveContent.FindClanAvatar(clan?.badge ?? 0), null);

    public void Update(CupPlayerRankingReply reply, PlayerProfileModel me)
    {
        Anglers = [.. reply.ranking.OrderBy(entry => entry.place).Select(Row)];
        Me = reply.me is { } own ? Row(own) : null;
        NotifyChanged();

        RankingRowModel Row(CupPlayerRankingEntry entry) =>
            new(
                LiveContent.CupSettings.PlaceToShow(entry.place),
                entry.playerInfo?.id == me.Id ? me : new(entry.playerInfo),
                Phrasel.GetPhrasel("cups.points", entry.score)
            )
            {
                Prizes = content.RewardFor(entry.place)?.Reward,
            };
    }
}
