/*
 * Reaches a player's duel, skirmish, survival and battle royale state through Part, and tells from
 * three of these whether a match is on; RoyaleBook.Join refuses then, though a royale room still
 * filling does not count.
 */
using Tarnhook.Server.Duels;

namespace Tarnhook.Server.State;

public partial class Player
{
    public DuelBook DuelBook => Part<DuelBook>();
    public DuelSeasons DuelSeasons => Part<DuelSeasons>();
    public SkirmishBook SkirmishBook => Part<SkirmishBook>();
    public SurvivalBook SurvivalBook => Part<SurvivalBook>();
    public RoyaleBook RoyaleBook => Part<RoyaleBook>();
    public RoyaleDays RoyaleDays => Part<RoyaleDays>();

    /// <summary>Somebody has been found, so no other match can begin.</summary>
    public bool IsInMatch =>
        DuelBook.Now is { Stage: > DuelStage.Found }
        || SkirmishBook.Now is { IsFishing: true }
        || RoyaleBook.Now is { IsOn: true };
}
