using Tarnhook.Player;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>Waters that stand together in the collection: those of the season, those that stay, and those that come again.</summary>
/// <param name="titleId">On its tab.</param>
public sealed class FisheryGroupModel(
    string titleId,
    FisheryGroupHeaderModel header,
    IReadOnlyList<FisheryModel> fisheries
)
{
    public string TitleId => titleId;
    public FisheryGroupHeaderModel Header => header;
    public IReadOnlyList<FisheryModel> Fisheries => fisheries;

    /// <summary>The first of them has a picture of its own.</summary>
    public bool IsFeatured { get; private init; }

    /// <summary>The lures of all of them that can be made better.</summary>
    public AmountNotificationCounter Notification { get; } = new(fisheries.Select(fishery => fishery.Notification));

    public static List<FisheryGroupModel> Of(IReadOnlyList<FisheryModel> fisheries)
    {
        var bySeason = fisheries.ToLookup(fishery =>
            fishery.Type == FisheryType.SEASONAL ? fishery.IsPartOfSeason : (bool?)null
        );
        List<FisheryModel> now = [.. bySeason[true]],
            later = [.. bySeason[false]];
        // A season of one water may have no name but that of the water.
        var season = now.FirstOrDefault()?.Season?.TranslationId;
        if (season == now.FirstOrDefault()?.ContentItem.NoNumberTranslationId)
            season = null;
        List<FisheryGroupModel> groups = [];
        if (now.Count > 0)
            groups.Add(
                new(
                    "fishery_collection_season_button",
                    new("fishery_collection_season", season, "fishery_collection_season_tooltip"),
                    now
                )
                {
                    IsFeatured = true,
                }
            );
        groups.Add(
            new(
                "fishery_collection_level_button",
                new(null, "fishery_collection_level_title", "fishery_collection_regular_tooltip"),
                [.. bySeason[null]]
            )
        );
        if (later.Count > 0)
            groups.Add(
                new(
                    "fishery_collection_seasonal_button",
                    new(null, "fishery_collection_seasonal_title", "fishery_collection_seasonal_tooltip"),
                    later
                )
            );
        return groups;
    }
}
