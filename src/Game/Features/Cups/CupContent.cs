using Tarnhook.Features.Cups;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, CupProto, CupContentModel> cups = new(
            219,
            "cups",
            c => c.CupTable,
            r => r.id,
            r => new(r)
        );

        static readonly ContentRecord<CupSettingsProto, CupSettingsContentModel> cupSettings = new(
            220,
            "cupSettings",
            c => c.cupSettings,
            r => new(r)
        );

        public static CupSettingsContentModel CupSettings => cupSettings.Value;

        public static CupContentModel? GetCup(string? id) => cups.Get(id, canBeNull: true);
    }
}

namespace Tarnhook.Features.Cups
{
    using Tarnhook.Content;

    /// <summary>What a cup is made of: its rounds, and what the best anglers win.</summary>
    public sealed class CupContentModel(CupProto proto)
    {
        /// <summary>In their order; those of the ladder come last.</summary>
        public IReadOnlyList<CupRoundContentModel> Rounds { get; } =
        [
            .. (proto.regularPhase?.rounds ?? [])
                .Concat(proto.playoffPhase?.rounds ?? [])
                .Select(round => new CupRoundContentModel(round)),
        ];

        /// <summary>Explains it; none where its window says enough.</summary>
        public string? InfoPopupId { get; } = proto.infoPopupId is { Length: > 0 } pages ? pages : null;

        /// <summary>The places that meet in the first round of the ladder, pair by pair.</summary>
        public IReadOnlyList<int> Ladder { get; } = proto.playoffPhase?.ladder ?? [];

        public IReadOnlyList<RankingRewardContentModel> PlayerRewards { get; } = Rows(proto.playerRankingRewards);

        /// <inheritdoc cref="CupModel.ClanRewards"/>
        public IReadOnlyList<RankingRewardContentModel> ClanRewards { get; } =
            Rows(proto.regularPhase?.rankingRewards ?? []);

        /// <summary>Each begins where the one before it ends.</summary>
        static List<RankingRewardContentModel> Rows(List<RankingRewardProto> rows) =>
            [
                .. rows.Select(
                    (row, i) =>
                        new RankingRewardContentModel(row.rewardId, i == 0 ? 1 : rows[i - 1].rangeMax + 1, row.rangeMax)
                ),
            ];

        public RankingRewardContentModel? RewardFor(int place) =>
            PlayerRewards.FirstOrDefault(row => place >= row.MinPlace && place <= row.MaxPlace);
    }

    public sealed class CupRoundContentModel(CupRoundProto proto)
    {
        public string Title => Phrasel.GetPhrasel(proto.titleId);

        /// <summary>Who comes out of it, while nobody knows.</summary>
        public string Winners => Phrasel.GetPhrasel(proto.titleId + "_winners");
        public RewardContentModel? WinReward => LiveContent.GetReward(proto.winRewardId);
        public RewardContentModel? LoseReward => LiveContent.GetReward(proto.loseRewardId);
        public bool HasReward => (WinReward ?? LoseReward) is not null;
    }

    /// <summary>The pages of the cup's window.</summary>
    public static class CupPages
    {
        public const string Matches = "matches",
            Tasks = "tasks",
            Clans = "clans",
            Ladder = "ladder",
            Anglers = "anglers";
    }

    /// <summary>How the window of a cup behaves.</summary>
    public sealed class CupSettingsContentModel(CupSettingsProto? proto)
    {
        /// <summary>The first of these that has something to show is seen when the window opens.</summary>
        public IReadOnlyList<string> FirstPages { get; } =
        [
            .. (proto?.tabPriorities ?? []).Select(page =>
                page switch
                {
                    CupSettingsProto.CupTabProto.GAME => CupPages.Matches,
                    CupSettingsProto.CupTabProto.PLAYOFFS => CupPages.Ladder,
                    CupSettingsProto.CupTabProto.PLAYERS_RANKING => CupPages.Anglers,
                    _ => CupPages.Clans,
                }
            ),
        ];

        /// <summary>Whoever stands further down has no number.</summary>
        public int MaxRankingPlaceToShow { get; } =
            proto?.maxRankingPlaceToShow is > 0 and var most ? most : int.MaxValue;

        /// <summary>0 for none.</summary>
        public int PlaceToShow(int place) => place > MaxRankingPlaceToShow ? 0 : place;

        public CupNewsContentModel News { get; } =
            new(proto?.bottomNews?.delay ?? 0, proto?.bottomNews?.interval ?? 0, proto?.bottomNews?.messages ?? []);
    }

    /// <param name="Delay">Seconds before the line comes for the first time.</param>
    /// <param name="Interval">Seconds until it comes again.</param>
    /// <param name="Messages">Keys of texts.</param>
    public sealed record CupNewsContentModel(float Delay, float Interval, IReadOnlyList<string> Messages);
}
