using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using Effect = Tarnhook.Protocol.ExtendedGearPerkEffectTypeEnumProto;

namespace Tarnhook.Design.Gear;

/// <summary>Writes the voucher that draws a perk better than most, in any water.</summary>
sealed class VoucherTables : IContentPart
{
    public const string Perk = "voucher.perk";

    public void Write(ContentDraft draft)
    {
        draft.Root.licenceVoucherSettings = new() { enabled = true, durationOfExpireNotification = 86400 };
        draft.Root.abOptions.Add(new() { id = "vouchersNotificationEnabled", value = "true" });
        draft.Root.licenceVouchersTable.Add(
            new()
            {
                id = Perk,
                translationId = draft.Text(Perk, "Perk voucher"),
                duration = new() { timestamp = "30d" },
                icon = Asset("rewards", "licence-voucher"),
                alteredEffects = new()
                {
                    id = Perk,
                    effects =
                    {
                        PerkTables.Effect(Effect.GPE_FISH_PROBABILITY, 0.15, 0.25),
                        PerkTables.Effect(Effect.GPE_FISH_WEIGHT, 0.05, 0.08),
                        PerkTables.Effect(Effect.GPE_ROD_DAMAGE, 0.08, 0.12),
                    },
                },
            }
        );
    }
}
