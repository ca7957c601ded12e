using Tarnhook.Protocol;

namespace Tarnhook.Content;

public static partial class LiveContent
{
    static readonly ContentRecord<SettingsProto, SettingsContentModel> settings = new(
        7,
        "settings",
        c => c.settings,
        r => new(r ?? throw new ContentLookupException("The content has no settings"))
    );

    public static SettingsContentModel Settings => settings.Value;
}

/// <summary>The values and switches of the design data that belong to no table.</summary>
public partial class SettingsContentModel(SettingsProto proto)
{
    public float MinFishWeight => proto.minFishWeight;
    public float AddedFishWeight => proto.fishWeightAdded;
    public bool StarsOnThumbnailEnabled => proto.starsOnThumbnailEnabled;
}
