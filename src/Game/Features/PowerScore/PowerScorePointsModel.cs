using Tarnhook.Localization;

namespace Tarnhook.Features.PowerScore;

/// <summary>One number that says how strong a player or a clan is.</summary>
public partial class PowerScorePointsModel(long points) : UpdatableModel
{
    long points = points;

    public long Points => points;
    public string FormattedPoints => TextFormatUtils.GetRoundedFormat(points, 3);

    /// <summary>Off until the feature is there: then every profile shows it.</summary>
    public bool PowerScoreEnabled => false;

    public void Update(long total) => UpdateValue(ref points, total);
}
