/*
 * Keeps the global and the local ranking side by side, each null until its reply has been given to
 * Update. PowerScoreManager.GetRanking asks HasRanking first and fetches only the missing one, so
 * a model that is kept serves as a cache.
 */
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.PowerScore;

public enum PowerScoreRankingType
{
    Global = 0,
    Local = 1,
}

/// <summary>The strongest players, as far as they have been asked for.</summary>
public sealed class PowerScoreRankingModel
{
    public PowerScoreRankingEntriesModel? Global { get; private set; }
    public PowerScoreRankingEntriesModel? Local { get; private set; }

    /// <summary>
    /// Whatever is not Global reads as Local, so a new ranking type needs a case here and in
    /// GetRanking.
    /// </summary>
    public PowerScoreRankingEntriesModel? this[PowerScoreRankingType type] =>
        type == PowerScoreRankingType.Global ? Global : Local;

    public bool HasRanking(PowerScoreRankingType type) => this[type] is not null;

    /// <summary>What is not given stays.</summary>
    public void Update(GetPowerScoreGlobalRankingReply? global, GetPowerScoreLocalRankingReply? local)
    {
        // Replaces the whole ranking with a new object; entries are never merged into an older
        // list.
        if (global is not null)
            Global = new(global.entries, global.me);
        if (local is not null)
            Local = new(local.entries, local.me);
    }
}

/// <inheritdoc cref="PowerScoreRankingModel"/>
public sealed class PowerScoreRankingEntriesModel(
    IEnumerable<PowerScoreRankingEntry> entries,
    PowerScoreRankingEntry? me
)
{
    public List<PowerScoreRankingEntryModel> Entries { get; } =
    [.. entries.Select(each => new PowerScoreRankingEntryModel(each))];
    /// <summary>
    /// Null when the reply has no entry for the player himself.
    /// </summary>
    public PowerScoreRankingEntryModel? Me { get; } = me is null ? null : new(me);
}

/// <summary>Somebody among the strongest.</summary>
public sealed class PowerScoreRankingEntryModel(PowerScoreRankingEntry entry)
{
    public int Place => entry.place;
    public int Points => entry.points;
    public PlayerProfileModel Player { get; } = new(entry.playerInfo);
    public bool IsMe => Player.IsCurrentPlayer;
}
