using Tarnhook.Content;

namespace Tarnhook.Features.PowerScore;

/// <summary>One number that says how strong a player or a clan is.</summary>
public partial class PowerScorePointsModel(long points) : UpdatableModel
{
    long points = points;

    public long Points => points;
    public string FormattedPoints => PowerScoreUtils.FormatPoints(points, PowerScoreFormat.SCORE, shorten: true);

    /// <summary>Every profile shows it once it is open to the player; then it stays.</summary>
    public bool PowerScoreEnabled =>
        field
        || (
            field =
                LiveContent.PowerScoreGlobalSettings.Enabled
                && !LockFeature.GetLockModel(LockFeatureType.POWER_SCORE).Locked
        );

    public void Update(long total) => UpdateValue(ref points, total);
}
