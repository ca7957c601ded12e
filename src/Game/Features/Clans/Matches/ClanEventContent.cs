using System.Globalization;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Clans;

namespace Tarnhook.Features.Clans
{
    /// <summary>A league that clans reach by their prestige, where no season is played.</summary>
    public sealed class ClanLeagueContentModel(ClanLeagueProto proto, PrestigePointsLeagueProto? prestige) : IModel
    {
        public string Id => proto.id;
        public string Name => proto.name;
        public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
        public (int Min, int Max) PrestigePointsRange => (proto.min, proto.max);

        /// <summary>What a match brings for the league. The design names each place that there is.</summary>
        public int GetPrestigePointsForPlaceInEvent(int place) =>
            prestige?.clanEventRankingMap.Find(each => each.id == place)?.points
            ?? throw new ArgumentOutOfRangeException(nameof(place), place, $"Clan league {Id} has no such place");
    }

    /// <summary>What a match of clans consists of. When it is on, and how the clans stand, the server says.</summary>
    public sealed class ClanEventContentModel
    {
        readonly ClanEventProto record;
        readonly Dictionary<int, ClanEventThresholdsContentModel> thresholds = [];

        public ClanEventContentModel(ClanEventProto record)
        {
            this.record = record;
            Leagues =
            [
                .. record
                    .leagues.Select(league => new ClanEventLeagueInEventContentModel(league))
                    .OrderBy(league => league.League.PrestigePointsRange.Min),
            ];
            IntervalBundles = record.intervalBundles.ConvertAll(each => new ClanEventIntervalBundleContentModel(each));
            ClanEventSeasonLeagues = record.seasonLeagues.ConvertAll(each => new ClanEventSeasonLeagueContentModel(
                each
            ));
        }

        public string Id => record.id;
        public string TitleText
        {
            get => field ??= Phrasel.GetPhrasel(record.titleId);
        }
        public string DescriptionText
        {
            get => field ??= Phrasel.GetPhrasel(record.description);
        }
        public AssetBundleEntryModel Icon
        {
            get => field ??= AssetBundleEntryModel.Create(record.icon);
        }

        /// <summary>A view of where it is; most are wherever the player likes.</summary>
        public AssetBundleEntryModel Thumbnail
        {
            get => field ??= AssetBundleEntryModel.Create(record.thumbnail);
        }
        public int ShowPriority => record.showPriority;
        public int Difficulty => record.levelDifficulty;

        /// <summary>The main screen may point to it, once so many fish are caught.</summary>
        public bool IsArrowEnabled => record.arrowFishingAmountSpecified;
        public int ArrowFishingAmount => record.arrowFishingAmount;

        /// <summary>By the prestige that they ask for.</summary>
        public IReadOnlyList<ClanEventLeagueInEventContentModel> Leagues { get; }
        public IReadOnlyList<ClanEventIntervalBundleContentModel> IntervalBundles { get; }

        /// <summary>Where there are any, they take the place of <see cref="Leagues"/>.</summary>
        public IReadOnlyList<ClanEventSeasonLeagueContentModel> ClanEventSeasonLeagues { get; }

        /// <summary>Set for a match that belongs to a cup.</summary>
        public string CupId => record.cupId ?? "";

        /// <summary>What clans of this league play.</summary>
        public IEnumerable<ClanEventIntervalContentModel> GetIntervals(string? leagueId) =>
            record
                .BundlesIn(leagueId)
                .SelectMany(id => IntervalBundles.Where(bundle => bundle.Id == id))
                .SelectMany(bundle => bundle.Intervals);

        public bool TryGetThresholds(string? leagueId, out ClanEventThresholdsContentModel? thresholdsModel)
        {
            thresholdsModel = record.BarIn(leagueId) is { } known ? GetThresholds(known) : null;
            return thresholdsModel is not null;
        }

        public ClanEventThresholdsContentModel GetThresholds(int id)
        {
            if (!thresholds.TryGetValue(id, out var known))
                thresholds[id] = known = new(record.intervalThresholds.Find(each => each.id == id)!);
            return known;
        }

        public IReadOnlyList<ClanEventRewardForPlaceInLeagueContentModel> LegacyGetRewardsForLeague(string leagueId) =>
            Leagues.First(league => league.Id == leagueId).Rewards;
    }

    /// <summary>A league by prestige that takes part.</summary>
    public sealed class ClanEventLeagueInEventContentModel
    {
        /// <summary>So many places are listed, also those that win nothing.</summary>
        const int Places = 6;

        public ClanEventLeagueInEventContentModel(ClanEventLeagueProto record)
        {
            (Id, IntervalBundleId) = (record.id, record.intervalBundleId);
            ThresholdsId = record.intervalThresholdsIdSpecified ? record.intervalThresholdsId : null;
            League = LiveContent.GetClanLeague(Id);
            Rewards =
            [
                .. record.clanRewards.Select(reward => new ClanEventRewardForPlaceInLeagueContentModel(
                    reward.id,
                    League,
                    reward.rewardId
                )),
                .. Enumerable
                    .Range(record.clanRewards.Count + 1, Math.Max(0, Places - record.clanRewards.Count))
                    .Select(place => new ClanEventRewardForPlaceInLeagueContentModel(place, League, null)),
            ];
        }

        public string Id { get; }
        public int IntervalBundleId { get; }
        public int? ThresholdsId { get; }
        public ClanLeagueContentModel League { get; }
        public IReadOnlyList<ClanEventRewardForPlaceInLeagueContentModel> Rewards { get; }
    }

    public sealed record ClanEventRewardForPlaceInLeagueContentModel(
        int Place,
        ClanLeagueContentModel League,
        string? RewardId
    )
    {
        public RewardContentModel? Reward => RewardId is null ? null : LiveContent.GetReward(RewardId);
    }

    /// <summary>A league of the season that takes part.</summary>
    public sealed class ClanEventSeasonLeagueContentModel(ClanEventSeasonLeagueProto record)
    {
        public string Id => record.id!;
        public int IntervalBundleId => record.intervalBundleId;
        public int? ThresholdsId => record.intervalThresholdsIdSpecified ? record.intervalThresholdsId : null;
        public IReadOnlyList<ClanEventSeasonLeagueRewardContentModel> Rewards { get; } =
            record.rewards.ConvertAll(each => new ClanEventSeasonLeagueRewardContentModel(
                each.place,
                each.rewardId,
                each.tablePoints
            ));
    }

    /// <param name="TablePoints">That the place brings in the table of the league.</param>
    public sealed record ClanEventSeasonLeagueRewardContentModel(int Place, string? RewardId, int TablePoints)
    {
        public RewardContentModel? Reward => RewardId is null ? null : LiveContent.GetReward(RewardId);
    }

    public sealed class ClanEventIntervalBundleContentModel(ClanEventIntervalBundleProto record)
    {
        public int Id => record.id;
        public IReadOnlyList<ClanEventIntervalContentModel> Intervals { get; } =
            record.intervals.ConvertAll(each => new ClanEventIntervalContentModel(each));
    }

    /// <summary>A stage of the match with goals of its own.</summary>
    public sealed class ClanEventIntervalContentModel(ClanEventIntervalProto record)
    {
        public string Id => record.id;
        public IReadOnlyList<ClanEventGoalContentModel> Goals { get; } =
            record.goals.ConvertAll(goal => new ClanEventGoalContentModel(goal, record.isOnlyForChampions));
        public string TitleKey =>
            record.parametrizedTitle?.translationId is { Length: > 0 } key ? key : record.title ?? "";
        public string Title
        {
            get =>
                field ??=
                    record.parametrizedTitle?.translationId is { Length: > 0 }
                        ? DynamicTextBuilder.InstantCreate(record.parametrizedTitle)
                    : TitleKey.Length > 0 ? Phrasel.GetPhrasel(TitleKey)
                    : "";
        }
        public bool IsOnlyForChampions => record.isOnlyForChampions;
    }

    /// <summary>Something that everybody of a clan can do for it.</summary>
    public sealed class ClanEventGoalContentModel
    {
        static readonly (ShortcutParameterType Parameter, Func<GenericParamsContentModel, string?> Value)[] ways =
        [
            (ShortcutParameterType.FISH_ID, goal => goal.FishId),
            (ShortcutParameterType.FISHERY_ID, goal => goal.FisheryId),
            (ShortcutParameterType.RARITY, goal => goal.Rarity),
            (ShortcutParameterType.LURE_ID, goal => goal.LureId),
            (ShortcutParameterType.EXTENDED_GEAR_ID, goal => goal.ExtendedGearId),
            (ShortcutParameterType.CHALLENGE_ID, goal => goal.ChallengeId),
        ];

        readonly ClanEventGoalProto record;
        int edition;
        readonly GenericParamsContentModel parameters;

        /// <param name="isOnlyForChampions">So is all of its interval.</param>
        public ClanEventGoalContentModel(ClanEventGoalProto record, bool isOnlyForChampions)
        {
            this.record = record;
            parameters = new(record.@params);
            parameters.GetOptionalInt("score_per_contribution", out bool isSet, out int points);
            (PointsForContributionSpecified, PointsForContribution) = (isSet, points);
            IsOnlyForChampions = isOnlyForChampions || parameters.GetBool("only_for_champions", false);
            ChampionPlaces = parameters.GetIntArray("required_champion_places");
        }

        public string Id => record.id;
        public ClanEventGoalType Type => (ClanEventGoalType)record.goalType;

        /// <summary>Its points are kilos.</summary>
        public bool UseWeightUnit => Type == ClanEventGoalType.CATCH_FISH_SUMMARY;
        public bool ShowShortcut => record.showShortcut;

        /// <summary>Of the fish that count; none for all.</summary>
        public string? FishRarity => parameters.Rarity;
        public float PointsForContribution { get; }
        public bool PointsForContributionSpecified { get; }
        public bool IsOnlyForChampions { get; }

        /// <summary>None for all of them.</summary>
        public int[]? ChampionPlaces { get; }

        /// <summary>The way to where it can be done.</summary>
        public ShortcutContentModel Shortcut
        {
            get
            {
                if (field is not null)
                    return field;
                field =
                    record.shortcut?.type is { Length: > 0 } ? new(record.shortcut)
                    : LiveContent.ShortcutSettings.GetShortcutForClanEventGoal(Type) is { } usual ? new(usual)
                    : new(ShortcutType.NONE);
                if (!field.IsEmpty)
                    foreach (var (parameter, value) in ways)
                        field.SetParameterIfNotExist(parameter, value(parameters));
                return field;
            }
        }

        public TextWithParameters DescriptionWithParameters
        {
            get
            {
                // The player may have chosen other units since.
                if (field is not null && edition == Texts.Edition)
                    return field;
                edition = Texts.Edition;
                field = DynamicTextBuilder.CreateFromPhraselId(record.description);
                foreach (var (key, value) in parameters.Parameters)
                    AddTo(field, key, value);
                return field;
            }
        }

        static void AddTo(TextWithParameters text, string key, string value)
        {
            switch (key)
            {
                case "fish_id":
                    Name(key, LiveContent.GetFish(value, canBeNull: true)?.NameText);
                    Name("fish#" + key, LiveContent.GetFish(value, canBeNull: true)?.NameText);
                    break;
                case "lure_id":
                    Name(key, LiveContent.GetLure(value, canBeNull: true)?.NameText);
                    break;
                case "fishery":
                    Name(key, DynamicTextBuilder.FisheryName(value));
                    Name("fishery#" + key, DynamicTextBuilder.FisheryName(value));
                    break;
                case "fish_rarity":
                    text.AddParameter(key, value);
                    text.AddParameter("rarity#" + key, value);
                    break;
                // Named by the size, which begins with one star.
                case "fish_stars" when int.TryParse(value, CultureInfo.InvariantCulture, out int size):
                    Name(key, $"{size + 1}");
                    break;
                case "place" or "worst_place":
                    Name(key, value);
                    Name("challenge#" + key, value);
                    break;
                case "best_place":
                    Name(key, value);
                    break;
                case "gear_id":
                    Name(key, NameOf(LiveContent.GetExtendedGear(value, canBeNull: true)?.TranslationId));
                    break;
                case "booster_id":
                    Name(key, NameOf(LiveContent.GetBooster(value, canBeNull: true)?.TranslationId));
                    break;
                case "buff_id":
                    Name(key, NameOf(LiveContent.GetBuff(value, canBeNull: true)?.TranslationId));
                    break;
                case "resource_type":
                    Name(key, NameOf(LiveContent.GetEventCurrency(value)?.TranslationId));
                    break;
                case "last_fishery_order" when int.TryParse(value, CultureInfo.InvariantCulture, out int order):
                    Name(key, LiveContent.GetFisheryByOrder(order)?.Name);
                    break;
                case "weight" when float.TryParse(value, CultureInfo.InvariantCulture, out float weight):
                    Name(key, Phrasel.Values.SimpleWeightConverter.Convert(weight));
                    break;
                default:
                    DynamicTextBuilder.HandleParameterInTranslation(text, key, value);
                    break;
            }

            void Name(string place, string? name) => text.AddRawParameter(place, name ?? value);

            static string? NameOf(string? translationId) =>
                translationId is null ? null : Phrasel.GetPhrasel(translationId);
        }
    }

    /// <summary>What a clan's points bring to everybody who has helped, by the points.</summary>
    public sealed class ClanEventThresholdsContentModel(ClanEventThresholdsBundleProto record)
    {
        public int Id => record.id;
        public IReadOnlyList<EventThresholdRewardContentModel> Thresholds { get; } =
        [.. record.thresholds.Select(each => new EventThresholdRewardContentModel(each)).OrderBy(each => each.Goal)];
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly ContentTable<
            string,
            (ClanLeagueProto, PrestigePointsLeagueProto?),
            ClanLeagueContentModel
        > clanEventLeagues = new(
            55,
            "clanEventLeagues",
            c => c.clanLeagues.ConvertAll(each => (each, c.prestigePointsLeagueTable.Find(p => p.id == each.id))),
            r => r.Item1.id,
            r => new(r.Item1, r.Item2)
        );

        static readonly LazyContentTable<string, ClanEventProto, ClanEventContentModel> clanEvents = new(
            56,
            "clanEvents",
            c => c.ClanEvents,
            r => r.id,
            r => new(r)
        );

        public static ClanLeagueContentModel GetClanLeague(string id) => clanEventLeagues.Get(id);

        /// <summary>Of two that fit the lower one; beyond all of them the highest. None without any.</summary>
        public static ClanLeagueContentModel? GetClanLeagueFor(int prestigePoints) =>
            clanEventLeagues
                .All.Where(league =>
                    league.PrestigePointsRange.Min <= prestigePoints && prestigePoints <= league.PrestigePointsRange.Max
                )
                .MinBy(league => league.PrestigePointsRange.Min)
            ?? clanEventLeagues.All.OrderBy(league => league.PrestigePointsRange.Max).LastOrDefault();

        public static ClanEventContentModel? GetClanEvent(string? id, bool canBeNull = false) =>
            clanEvents.Get(id, canBeNull);
    }
}
