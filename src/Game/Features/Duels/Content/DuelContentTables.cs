using Tarnhook.Features.Duels;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

// Duels, and the leagues that their trophies lead through.
public static partial class LiveContent
{
    static readonly ContentRecord<DuelSettingsProto, DuelSettingsModel> duelSettings = Record(
        40,
        "duelSettings",
        c => c.duelSettings,
        r => new DuelSettingsModel(r)
    );

    static readonly ContentTable<string, (LeagueProto Proto, int Number, bool IsHighest), LeagueContentModel> leagues =
        new(
            62,
            "leagues",
            c =>
                [
                    .. c
                        .leagueTable.OrderBy(r => r.pointRange?.min ?? 0)
                        .Select((r, index) => (r, index + 1, index + 1 == c.leagueTable.Count)),
                ],
            r => r.Proto.id,
            r => new(r.Proto, r.Proto.minimalFishery, r.Number, r.IsHighest)
        );

    public static DuelSettingsModel DuelSettings => duelSettings.Value;

    /// <summary>From the lowest to the highest.</summary>
    public static IReadOnlyCollection<LeagueContentModel> Leagues => leagues.All;

    public static LeagueContentModel GetLeague(string? id) => leagues.Get(id);

    /// <summary>None for somebody who is in no league.</summary>
    public static LeagueContentModel? FindLeague(string? id) => leagues.Get(id, canBeNull: true);
}
