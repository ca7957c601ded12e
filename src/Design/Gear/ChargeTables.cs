using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Gear;

/// <summary>
/// Writes how rods are charged: a good one uses up a lesser one, or a voucher, and for a while fish now and then outgrow
/// themselves on it.
/// </summary>
sealed class ChargeTables : IContentPart
{
    public const string Evening = "charge.evening";

    /// <summary>The least rod that can be charged.</summary>
    const int First = 4;

    const int Last = 7;

    /// <summary>How many weights are drawn for a fish that grows; the best counts.</summary>
    const int Draws = 3;

    /// <summary>What a rod of this level gives. Each level from <see cref="First"/> on can take one more of them.</summary>
    static readonly (int Level, int Minutes, double Chance)[] fuel = [(2, 30, 0.08), (3, 60, 0.12), (4, 120, 0.18)];

    static readonly (string Id, string Name, int Minutes, double Chance)[] vouchers =
    [
        ("charge.hour", "One-hour voucher", 60, 0.12),
        (Evening, "Evening voucher", 240, 0.15),
    ];

    public void Write(ContentDraft draft)
    {
        draft.Root.newRodsWindowSettings = new()
        {
            enabled = true,
            massAutoUpgradeEnabled = true,
            autoSelectInUpgradeWindowEnabled = true,
        };
        var settings = draft.Root.rodSuperchargeSettings = new() { enabled = true, autoSelectEnabled = true };
        for (var level = First; level <= Last; level++)
            foreach (var (from, minutes, chance) in fuel.Take(level - First + 1))
                settings.variants.Add(
                    new()
                    {
                        resourceRodLevel = from,
                        superchargedRodLevel = level,
                        variant = Variant($"charge.{level}.{from}", minutes, chance),
                    }
                );
        draft.Root.superchargeVoucherSettings = new() { enabled = true, durationOfExpireNotification = 86400 };
        foreach (var (id, name, minutes, chance) in vouchers)
            draft.Root.superchargeVouchersTable.Add(
                new()
                {
                    id = id,
                    translationId = draft.Text(id, name),
                    requiredRodLevel = First,
                    smallIcon = Asset("rewards", "supercharge-voucher"),
                    largeIcon = Asset("rewards", "supercharge-voucher"),
                    activationTime = new(),
                    superchargeVariant = Variant(id + ".variant", minutes, chance),
                }
            );
    }

    static RodSuperchargeVariantProto Variant(string id, int minutes, double chance) =>
        new()
        {
            id = id,
            superchargeTimerDuration = minutes * 60,
            dreamFishingChanceBonus = (float)chance,
            dreamFishingSimulations = Draws,
        };
}
