/*
 * Joins the fixed design data of a season with the timing that the server reports, so that callers
 * can ask at any moment whether it is on or over. LiveContent finds the design by id and
 * SeasonModel wraps it. UpdateInfo stores the reported seconds along with the moment they came in,
 * and IsActive and IsCompleted compare them with the time passed since. The stored state moves on
 * only when UpdateState is called, so that call has to be repeated.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries
{
    /// <summary>A time in which some fisheries are open that are closed otherwise.</summary>
    public sealed class SeasonContentModel(SeasonProto proto)
    {
        public string Id => proto.id;
        public string TranslationId => proto.translationId;
        public DateTime StartTime { get; } = proto.startTime.ToDateTime();
        public DateTime EndTime { get; } = proto.endTime.ToDateTime();
        public LevelRangeContentModel LevelRange { get; } = new(proto.levelRange);
        /// <summary>
        /// A set makes the check for a fishery id quick and drops an id that is listed twice.
        /// </summary>
        public IReadOnlySet<string> Fisheries { get; } = proto.fisheries.Select(fishery => fishery.id).ToHashSet();
        public SeasonAssetsContentModel? Assets { get; } = proto.assets is { } assets ? new(assets) : null;
    }

    /// <summary>What the program shows while it loads during a season.</summary>
    public sealed class SeasonAssetsContentModel(SeasonAssetsProto proto)
    {
        public AssetBundleEntryModel? LoadingScreen { get; } =
            proto.loadingScreen is { } screen ? AssetBundleEntryModel.Create(screen) : null;
        public bool IsAnimated => proto.isAnimated;
    }

    public enum SeasonState
    {
        /// <summary>
        /// Also the state of a season that has not begun, since the field starts with this value.
        /// </summary>
        InProgress = 0,
        IsCompleted = 1,
    }

    /// <summary>A season with the time that the server has told of it.</summary>
    public class SeasonModel(SeasonContentModel content) : UpdatableModel
    {
        SeasonState state;
        float startTime = Clock.Now;
        /// <summary>
        /// Until the first UpdateInfo both counts lie out of reach, so the season is neither active
        /// nor completed.
        /// </summary>
        int timeToStart = int.MaxValue;
        int timeToEnd = int.MaxValue;

        public SeasonContentModel Content => content;
        public string Id => content.Id;
        public string TranslationId => content.TranslationId;
        public LevelRangeContentModel LevelRange => content.LevelRange;
        public IReadOnlySet<string> Fisheries => content.Fisheries;

        /// <summary>As the server said, <see cref="SecondsSinceUpdate"/> ago.</summary>
        public float TimeToStart => timeToStart;

        /// <inheritdoc cref="TimeToStart"/>
        public float TimeToEnd => timeToEnd;
        public float SecondsSinceUpdate => Clock.Now - startTime;
        /// <summary>
        /// With a start of 10 and an end of 100 this holds between 10 and 100 seconds after the
        /// update, both ends excluded. A negative start counts as already past.
        /// </summary>
        public bool IsActive => SecondsSinceUpdate > timeToStart && SecondsSinceUpdate < timeToEnd;
        public bool IsCompleted => SecondsSinceUpdate > timeToStart && SecondsSinceUpdate > timeToEnd;

        /// <summary>
        /// The three change together, because the counts mean something only from the moment at
        /// which they came in.
        /// </summary>
        public void UpdateInfo(SeasonInfo info) =>
            (startTime, timeToStart, timeToEnd) = (Clock.Now, info.timeToStart, info.timeToEnd);

        /// <summary>Tells once when the season is over.</summary>
        public void UpdateState()
        {
            if (state == SeasonState.InProgress && IsCompleted)
                UpdateValue(ref state, SeasonState.IsCompleted);
        }
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, SeasonProto, SeasonContentModel> seasons = new(
            106,
            "seasons",
            c => c.SeasonsTable,
            r => r.id,
            r => new(r)
        );

        /// <summary>None for a season that the design does not know.</summary>
        public static SeasonContentModel? GetSeason(string? id) => seasons.Get(id, canBeNull: true);
    }
}
