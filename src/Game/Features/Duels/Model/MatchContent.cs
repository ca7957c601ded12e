using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;

namespace Tarnhook.Features.Duels;

/// <summary>Where a match takes place and what is fished for, as far as this game knows what the server names.</summary>
static class MatchContent
{
    /// <summary>One without a water, or with an unknown one, is fished where the player is.</summary>
    public static FisheryContentModel Water(string? id) =>
        LiveContent.GetFishery(id, canBeNull: true)
        ?? Game.Instance.FisheryManager.CurrentFisheryModel?.ContentItem
        ?? LiveContent.AllFisheries.First();

    /// <summary>Those that have a lure.</summary>
    public static List<string> Known(IEnumerable<string> fishIds) => [.. fishIds.Where(id => LureOf(id) is not null)];

    /// <summary>The player's lure for each fish.</summary>
    public static List<LureModel> Lures(IEnumerable<string> fishIds) => [.. fishIds.Select(LureOf).OfType<LureModel>()];

    static LureModel? LureOf(string fishId) =>
        Game.Instance.PlayerManager.Player.Backpack.TryGetLure(LiveContent.GetFish(fishId, canBeNull: true)?.Lure?.Id);
}
