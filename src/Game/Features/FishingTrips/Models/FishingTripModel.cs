using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.FishingTrips;

/// <summary>How far the player has come on a trip.</summary>
public sealed class FishingTripModel : UpdatableModel
{
    public const string ZOOM_LEVEL_KEY = "FishingTripZoomLevel";

    /// <summary>At first one sees all of the sea.</summary>
    const int FirstZoomLevel = 1;

    public FishingTripModel(FishingTripContentModel content)
    {
        Content = content;
        Title = Phrasel.GetPhrasel(content.TitleId);
        Description = Phrasel.GetPhrasel(content.DescriptionId);
        CurrentZoomLevel = Prefs.Int(ZOOM_LEVEL_KEY, FirstZoomLevel);
    }

    public FishingTripContentModel Content { get; }
    public string Title { get; }
    public string Description { get; }
    public string Id => Content.Id;
    public UpdatableModel<int> Points { get; } = new(0);

    /// <summary>Where the server has the boat.</summary>
    public FieldPosition CurrentField { get; set; }
    public bool WasRewardClaimed { get; set; }

    /// <summary>From 0 for near; the same for all trips, and kept on this machine.</summary>
    public int CurrentZoomLevel { get; private set; }

    public void Update(FishingTripBasicInfo info)
    {
        CurrentField = Content.MapContentModel.At(info.currentX, info.currentY);
        WasRewardClaimed = info.wasMainRewardClaimed;
        Points.Value = info.currentScore;
        NotifyChanged();
    }

    public void SaveCurrentZoomLevel(int level) => Prefs.Set(ZOOM_LEVEL_KEY, CurrentZoomLevel = level);
}
