using System.Diagnostics;
using System.Reflection;
using Tarnhook.Assets;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Content;

/// <summary>The game's design data, at hand everywhere. Each feature adds its own tables and getters in a file of its own.</summary>
public static partial class LiveContent
{
    // Late, so that the fields of every feature's file have their values.
    static readonly Lazy<ContentTable[]> tables = new(() =>
        [
            .. typeof(LiveContent)
                .GetFields(BindingFlags.Static | BindingFlags.NonPublic)
                .Where(f => f.FieldType.IsAssignableTo(typeof(ContentTable)))
                .Select(f => (ContentTable)f.GetValue(null)!)
                .OrderBy(t => t.Number),
        ]
    );

    /// <summary>In the order in which they are built.</summary>
    internal static IReadOnlyList<ContentTable> Tables => tables.Value;

    /// <summary>What the design has and has on, by its names in <see cref="Offering"/>.</summary>
    static HashSet<string> offered = [];

    public static bool Has(string feature) => offered.Contains(feature);

    /// <summary>All tables are there.</summary>
    public static bool IsInitialized { get; private set; }

    /// <summary>The tables are there, or are being built.</summary>
    public static bool IsValid { get; private set; }

    static readonly System.Threading.Lock building = new();

    /// <summary>The design data that the tables were built from ahead of its time.</summary>
    static GameModelProto? prepared;

    /// <summary>Builds the tables on any thread. Nobody may look at them before <see cref="Init"/> has the same data.</summary>
    public static void Prepare(GameModelProto gameModel)
    {
        lock (building)
        {
            if (IsValid)
                Reset();
            Build(gameModel);
            prepared = gameModel;
        }
    }

    public static void Init(GameModelProto gameModel)
    {
        if (prepared != gameModel)
        {
            Reset();
            IsValid = true;
            Build(gameModel);
        }
        prepared = null;
        IsValid = IsInitialized = true;
    }

    static void Build(GameModelProto gameModel)
    {
        var watch = Stopwatch.StartNew();
        Begin(gameModel);
        foreach (var table in tables.Value)
            table.Parse(gameModel);
        Resolve();
        Log.Info(
            $"[Init Content]All init content jobs are done in time: {watch.ElapsedMilliseconds}",
            LogTags.LIVE_CONTENT_TAG
        );
    }

    internal static void Begin(GameModelProto gameModel)
    {
        AssetBundleEntryModel.SetupTemplates(
            gameModel.assetBundleEntryTable.ToDictionarySafe(e => e.id, AssetBundleEntryModel.CreateTemplate)
        );
        offered = [.. Offering.Features.Where(gameModel.Has)];
        StrippedGameModel kept = new(gameModel);
        foreach (var table in tables.Value)
            table.Begin(kept);
    }

    internal static void Resolve()
    {
        foreach (var table in tables.Value)
            table.Resolve();
        LinkPredefinedRods();
        LinkFisheries();
    }

    /// <summary>
    /// The game has ended. Whatever still waits in it, as behind a window that closes late, reads on until the next content
    /// comes: what it does with that reaches nobody.
    /// </summary>
    public static void Retire() => IsInitialized = false;

    public static void Reset()
    {
        // Who builds ahead is waited for.
        lock (building)
        {
            IsInitialized = IsValid = false;
            prepared = null;
            foreach (var table in tables.Value)
                table.Clear();
        }
    }

    static partial void LinkPredefinedRods();

    static partial void LinkFisheries();
}
