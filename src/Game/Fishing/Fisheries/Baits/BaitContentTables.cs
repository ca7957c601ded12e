using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

// Baits, and the variants of fish that they bring.
public static partial class LiveContent
{
    static readonly ContentTable<string, BaitProto, BaitContentModel> baits = new(
        141,
        "baits",
        c => c.baitsTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, BaitLevelProto, BaitLevelContentModel> baitLevels = new(
        155,
        "baitLevels",
        c => c.baitLevelsTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentRecord<FishVariantsSettingsProto, FishVariantSettingsContentModel> fishVariantSettings =
        Record(156, "fishVariantSettings", c => c.fishVariantsSettings, r => new FishVariantSettingsContentModel(r));

    static readonly ContentTable<
        string,
        FishVariantDrawingConfigurationProto,
        FishVariantDrawingConfigurationContentModel
    > fishVariantsDrawingConfigurations = new(
        196,
        "fishVariantsDrawingConfigurations",
        c => c.fishVariantsDrawingConfigurationsTable,
        r => r.id,
        r => new(r)
    );

    static readonly RewardKind baitElements = new(
        PackElementType.BAIT_PE,
        id => GetBait(id, canBeNull: true) is { } bait ? new ProBaitElementContentModel(bait) : null
    )
    {
        Explain = static _ => Phrasel.GetPhrasel("variants.baits.for"),
        Title = "rewardKind.bait",
        Icon = "baits/worm",
        Read = static (part, from) => from.Baits(part.baits),
    };

    public static IReadOnlyCollection<BaitContentModel> Baits => baits.All;
    public static IReadOnlyCollection<BaitLevelContentModel> BaitLevels => baitLevels.All;
    public static FishVariantSettingsContentModel FishVariantSettings => fishVariantSettings.Value;

    public static BaitContentModel? GetBait(string? id, bool canBeNull = false) => baits.Get(id, canBeNull);

    public static FishVariantDrawingConfigurationContentModel? GetFishVariantDrawingConfiguration(
        string? id,
        bool canBeNull = false
    ) => fishVariantsDrawingConfigurations.Get(id, canBeNull);
}
