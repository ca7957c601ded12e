using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>Whether players may bring others, and what that pays.</summary>
public sealed class ViralitySettingsContentModel(ViralityProto proto)
{
    public bool Enabled => proto.enabled;
    public bool ShowHamburgerButton => !proto.showHamburgerButtonSpecified || proto.showHamburgerButton;
    public RewardContentModel? Reward =>
        string.IsNullOrEmpty(proto.reward) ? null : field ??= LiveContent.GetReward(proto.reward);
}

public static partial class LiveContent
{
    static readonly ContentRecord<ViralityProto, ViralitySettingsContentModel> viralitySettings = Record(
        206,
        "viralitySettings",
        // Without it nobody can be invited.
        c => c.viralitySettings ?? new() { id = "none" },
        r => new ViralitySettingsContentModel(r)
    );

    public static ViralitySettingsContentModel ViralitySettings => viralitySettings.Value;
}
