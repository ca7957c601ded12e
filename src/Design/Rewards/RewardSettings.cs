using Tarnhook.Design.Content;

namespace Tarnhook.Design.Rewards;

/// <summary>Who has several packs can open them all at once, and sees then what was in them.</summary>
sealed class RewardSettings : IContentPart
{
    public void Write(ContentDraft draft)
    {
        draft.Root.quickClaimSettings = new()
        {
            enabled = true,
            translationIdButton = draft.Text("rewards.openAll", "Open all at once"),
            translationIdDraftBoosterSkip = draft.Text("rewards.choicesLeft", "You still choose what you keep"),
            translationIdClaimTooltip = draft.Text(
                "quick_rewards_claim_tooltip",
                "Opens all packs and lists what was in them. If a pack lets you pick a card, you still pick."
            ),
        };
        draft.Root.boosterSummaryWindowSettings = new() { enabled = true };
    }
}
