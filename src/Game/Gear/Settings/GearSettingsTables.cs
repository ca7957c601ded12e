using Tarnhook.Gear;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

// Scores of lures, and rods that are stronger for a while.
public static partial class LiveContent
{
    static readonly ContentRecord<
        RodSuperchargeSettingsProto,
        RodSuperchargeSettingsContentModel
    > rodSuperchargeSettings = new(109, "rodSuperchargeSettings", c => c.rodSuperchargeSettings, r => new(r ?? new()));

    static readonly ContentRecord<GearManagerSettingsProto, GearManagerSettingsContentModel> gearManagerSettings = new(
        147,
        "gearManagerSettings",
        c => c.gearManagerSettings,
        r => new(r ?? new())
    );

    static readonly LazyContentTable<
        string,
        GearManagerScoreSettingsProto,
        GearManagerScoreSettingsContentModel
    > gearManagerScoreSettings = new(
        148,
        "gearManagerScoreSettings",
        c => c.GearManagerScoreSettingsTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, SuperchargeVoucherProto, SuperchargeVoucherContentModel> superchargeVouchers =
        new(
            173,
            "superchargeVouchers",
            c => c.superchargeVouchersTable,
            r => r.id,
            r => new(r),
            // For rods of a rarity that this game does not have.
            r => !r.requiredRaritySpecified || Enum.IsDefined(r.requiredRarity)
        );

    static readonly ContentRecord<
        SuperchargeVoucherSettingsProto,
        SuperchargeVoucherSettingsContentModel
    > superchargeVoucherSettings = new(
        174,
        "superchargeVoucherSettings",
        c => c.superchargeVoucherSettings,
        r => new(r ?? new())
    );

    static readonly ContentTable<
        string,
        RodSuperchargeVariantProto,
        RodSuperchargeVariantContentModel
    > superchargeVariants = new(175, "superchargeVariant", FindSuperchargeVariants, r => r.id, r => new(r));

    public static RodSuperchargeSettingsContentModel RodSuperchargeSettings => rodSuperchargeSettings.Value;
    public static GearManagerSettingsContentModel GearManagerSettings => gearManagerSettings.Value;
    public static SuperchargeVoucherSettingsContentModel SuperchargeVoucherSettings => superchargeVoucherSettings.Value;

    public static GearManagerScoreSettingsContentModel GetGearManagerScoreSettings(string id) =>
        gearManagerScoreSettings.Get(id);

    public static SuperchargeVoucherContentModel? GetSuperchargeVoucher(string? id) =>
        superchargeVouchers.Get(id, canBeNull: true);

    public static RodSuperchargeVariantContentModel GetSuperchargeVariant(string id) => superchargeVariants.Get(id);

    public static RodSuperchargeVariantContentModel? GetSuperchargeVariant(string id, bool canBeNull) =>
        superchargeVariants.Get(id, canBeNull);

    /// <summary>Some stand where they are used, not in the table. Those count before it.</summary>
    static List<RodSuperchargeVariantProto> FindSuperchargeVariants(GameModelProto content) =>
        [
            .. content
                .superchargeVariantTable.Concat(
                    content
                        .superchargeVouchersTable.Select(voucher => voucher.superchargeVariant)
                        .OfType<RodSuperchargeVariantProto>()
                )
                .Concat(
                    (content.rodSuperchargeSettings?.variants ?? [])
                        .Select(each => each.variant)
                        .OfType<RodSuperchargeVariantProto>()
                )
                .GroupBy(variant => variant.id)
                .Select(same => same.Last()),
        ];
}
