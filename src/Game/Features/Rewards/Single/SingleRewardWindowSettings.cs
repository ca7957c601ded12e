using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Rewards
{
    /// <summary>Whether all waiting rewards are listed in one window, and what it calls those without a name.</summary>
    public sealed class SingleRewardWindowSettingsContentModel(SingleRewardWindowSettingsProto proto)
    {
        public bool Enabled => proto.enabled;
        public string FallbackTitleId => proto.fallbackTitleTranslationId;
        public string FallbackSubTitleId => proto.fallbackSubTitleTranslationId;
        public string FallbackUnclaimedRewardTitleId => proto.fallbackUnclaimedRewardTranslationId;
        public IReadOnlySet<string> SourcesWithAutomaticGrouping { get; } =
            proto.rewardGroups.Where(group => group.groupUp).Select(group => group.source).ToHashSet();
    }

    /// <summary>The button that opens all packs of a reward at once.</summary>
    public sealed class QuickClaimContentModel(QuickClaimSettingsProto proto)
    {
        public readonly bool Enabled = proto.enabled;
        public readonly string ButtonTranslationId = proto.translationIdButton;
        public readonly string DraftBoosterSkipTranslationId = proto.translationIdDraftBoosterSkip;
        public readonly string ClaimTooltipTranslationId = proto.translationIdClaimTooltip;
    }
}

namespace Tarnhook.Content
{
    // How rewards are listed and claimed. Without a record both ways are off.
    public static partial class LiveContent
    {
        static readonly ContentRecord<QuickClaimSettingsProto, QuickClaimContentModel> quickClaimSettings = new(
            136,
            "quickClaimSettings",
            c => c.quickClaimSettings,
            r => new(r ?? new())
        );

        static readonly ContentRecord<
            SingleRewardWindowSettingsProto,
            SingleRewardWindowSettingsContentModel
        > singleRewardWindowSettings = new(
            162,
            "singleRewardWindowSettings",
            c => c.singleRewardWindowSettings,
            r => new(r ?? new())
        );

        public static QuickClaimContentModel QuickClaimSettings => quickClaimSettings.Value;
        public static SingleRewardWindowSettingsContentModel SingleRewardWindowSettings =>
            singleRewardWindowSettings.Value;
    }
}
