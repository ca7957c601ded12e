using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>When a perk counts.</summary>
public enum ExtendedGearPerkType
{
    IN_CHAMPIONSHIP = 0,
    IN_DUEL = 1,
    FISH = 2,
}

/// <summary>What a perk makes better.</summary>
public enum ExtendedGearPerkEffectType
{
    GPE_FISH_PROBABILITY = 0,
    GPE_FISH_WEIGHT = 1,
    GPE_ROD_DAMAGE = 2,
}

/// <summary>A bonus for one fish, for duels or for championships.</summary>
public sealed class ExtendedGearPerkContentModel : IconItemContentModel, ILiveContentResolveStage
{
    static readonly AssetBundleEntryModel PerkIconFish = AssetBundleEntryModel.CreateFromResource("icons/fish");
    static readonly AssetBundleEntryModel PerkIconChampionship = AssetBundleEntryModel.CreateFromResource(
        "icons/trophy"
    );
    static readonly AssetBundleEntryModel PerkIconDuel = AssetBundleEntryModel.CreateFromResource("icons/duel");

    readonly ExtendedGearPerkProto proto;
    FishContentModel? fish;

    public ExtendedGearPerkContentModel(ExtendedGearPerkProto proto)
        : base(proto.id, proto.translationId, proto.iconAssetBundleEntry, proto.iconAssetBundleEntry)
    {
        this.proto = proto;
        Effects = proto.effects.ConvertAll(e => new ExtendedGearPerkEffectContentModel(e));
    }

    public IReadOnlyList<ExtendedGearPerkEffectContentModel> Effects { get; }
    public FishContentModel? Fish => fish ??= FishId is { Length: > 0 } id ? LiveContent.GetFish(id) : null;
    public ExtendedGearPerkType Type { get; private set; }
    public AssetBundleEntryModel? Icon { get; private set; }
    public Colour IconColor { get; private set; }

    string? FishId =>
        proto.conditions.Find(c => c.conditionType == ExtendedGearPerkConditionTypeEnumProto.GPC_FISH)?.value;

    /// <exception cref="InvalidOperationException">The perk has no such effect.</exception>
    public ExtendedGearPerkEffectContentModel GetEffect(ExtendedGearPerkEffectType type) =>
        Effects.First(e => e.Type == type);

    public void Resolve() =>
        (Type, Icon, IconColor) =
            Fish is not null ? (ExtendedGearPerkType.FISH, PerkIconFish, Colour.White)
            : proto.conditions.Exists(c =>
                c.conditionType == ExtendedGearPerkConditionTypeEnumProto.GPC_IN_CHAMPIONSHIP
            )
                ? (ExtendedGearPerkType.IN_CHAMPIONSHIP, PerkIconChampionship, Colour.Hex("FFED00FF"))
            : (ExtendedGearPerkType.IN_DUEL, PerkIconDuel, Colour.Hex("FF9A23FF"));
}

/// <summary>One thing that a perk makes better, and how much at least and at most.</summary>
public sealed class ExtendedGearPerkEffectContentModel(ExtendedGearPerkEffectProto proto)
{
    public ExtendedGearPerkEffectType Type { get; } = (ExtendedGearPerkEffectType)(int)proto.effectType;

    /// <summary>Shares: 0.05 is five per cent.</summary>
    public MinMaxModel EffectProperties { get; } = new(proto.effectProperties);
}
