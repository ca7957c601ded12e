using System.Globalization;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>How the value of a rod's property is written.</summary>
public enum RodPropertyModificatorDisplay
{
    PERCENT = 0,
    NORMAL = 1,
    TIME = 2,
}

/// <summary>Something a rod can be good at, and how good.</summary>
public sealed class RodPropertyContentModel : TranslatableItemContentModel
{
    readonly Dictionary<string, List<RodModificatorTargetContentModel>> targets;

    public RodPropertyContentModel(RodPropertyProto proto)
        : base(proto.id, proto.translationId)
    {
        var modifier = proto.rodModificator ?? new();
        var price = LiveContent.GetPropertyRedrawPrice(proto.id);
        RedrawPrice = price.RedrawPrice;
        MultipleRedrawPrice = price.MultiRedrawPrice;
        Redraws = price.Redraws;
        var kind = modifier.modificatorType.ToString();
        ModificatorIconContent =
            // What counts for one rarity only may have pictures of its own.
            (
                modifier.raritiesList is [var rarity]
                    ? LiveContent.GetRodModificatorIcon($"{kind}.{rarity}", canBeNull: true)
                    : null
            ) ?? LiveContent.GetRodModificatorIcon(kind)!;
        DescriptionId = proto.descriptionId;
        Precision = modifier.increaseBy;
        DisplayType = (RodPropertyModificatorDisplay)(int)modifier.modificatorDisplay;
        if (!Enum.IsDefined(DisplayType))
            throw new ArgumentException("Wrong rod modificator display enum type " + modifier.modificatorDisplay);
        Translation = DynamicTextBuilder.CreateFromTranslationProto(proto.translation, proto.translationId);
        Range = new(modifier.range);
        Strength = modifier.modificatorType;
        IsWeightBonus = Strength == RodModificatorTypeEnumProto.ROD_WEIGHT_MODIFICATOR;
        Rarities = modifier.raritiesList.ConvertAll(r => Enum.Parse<LureRarity>(r.ToString()));
        ShowHackFactor = modifier.showHackFactor == 0 ? 1 : modifier.showHackFactor;
        targets = [];
        foreach (var candidate in modifier.possibleTargets)
            targets[candidate.id] = candidate.targets.ConvertAll(t => new RodModificatorTargetContentModel(t));
    }

    /// <summary>For one value drawn anew, and for several at once of which the best stays.</summary>
    public PriceContentModel RedrawPrice { get; }
    public PriceContentModel MultipleRedrawPrice { get; }
    public int Redraws { get; }
    public RodModificatorIconContentModel ModificatorIconContent { get; }
    public string DescriptionId { get; }

    /// <summary>The step between two possible values.</summary>
    public float Precision { get; }
    public RodPropertyModificatorDisplay DisplayType { get; }
    public TextWithParameters Translation { get; }
    public MinMaxModel Range { get; }
    public RodModificatorTypeEnumProto Strength { get; }
    public bool IsWeightBonus { get; }

    /// <summary>It counts with lures of these rarities only; none means all.</summary>
    public IReadOnlyList<LureRarity> Rarities { get; }
    public float ShowHackFactor { get; }
    public bool IsIntegerPrecision => Precision >= 0.01f;
    public AssetBundleEntryModel DefaultModificatorIcon => GetIcon(targets.Keys.FirstOrDefault() ?? "");
    public string Description =>
        Phrasel.GetPhrasel(DescriptionId).Replace("{min}", ToText(Range.Min)).Replace("{max}", ToText(Range.Max));

    public IReadOnlyCollection<string> GetTargetsIds() => targets.Keys;

    public List<string> GetTargetsSet(string setId) => Targets(setId).ConvertAll(t => t.Value);

    public List<string> GetTargetsSetByType(string setId, RodModificatorTargetContentModel.TargetType type) =>
        Targets(setId).Where(t => t.Type == type).Select(t => t.Value).ToList();

    public List<RodModificatorTargetContentModel.TargetType> GetTargetsSetTypes(string setId) =>
        Targets(setId).ConvertAll(t => t.Type);

    public AssetBundleEntryModel GetIcon(string setId) =>
        Targets(setId) is [var first, ..]
            ? ModificatorIconContent.GetIcon(first.Type)
            : ModificatorIconContent.DefaultIcon;

    public AssetBundleEntryModel GetWhiteIcon(string setId) =>
        ModificatorIconContent.GetIcon(
            Targets(setId) is [{ Type: RodModificatorTargetContentModel.TargetType.BUFF }, ..]
                ? RodModificatorTargetContentModel.TargetType.BUFF_WHITE
                : RodModificatorTargetContentModel.TargetType.WHITE
        );

    public static string ToValueText(
        float rawValue,
        float showFactor,
        RodPropertyModificatorDisplay displayType,
        bool integerPrecision
    )
    {
        var value = rawValue * showFactor;
        return displayType switch
        {
            RodPropertyModificatorDisplay.PERCENT => Phrasel.Values.Share(value, integerPrecision ? "0" : "0.0"),
            RodPropertyModificatorDisplay.TIME => value.ToString("G7", CultureInfo.CurrentCulture)
                + Phrasel.GetPhrasel("seconds_shortcut"),
            _ => value.ToString("G7", CultureInfo.CurrentCulture),
        };
    }

    string ToText(float value) => ToValueText(value, ShowHackFactor, DisplayType, IsIntegerPrecision);

    /// <summary>None for a set that the design has no more: rods that were drawn before still name it.</summary>
    List<RodModificatorTargetContentModel> Targets(string setId) => targets.GetValueOrDefault(setId) ?? [];
}

/// <summary>A fish, a tag or a buff that a property is meant for.</summary>
public sealed class RodModificatorTargetContentModel(RodModificatorTargetProto proto)
{
    public enum TargetType
    {
        TAG = 0,
        FISH = 1,
        BUFF = 2,
        WHITE = 3,
        BUFF_WHITE = 4,
    }

    public string Value => proto.value;
    public TargetType Type { get; } = ToContent(proto.type);

    /// <summary>The design data counts from 1.</summary>
    public static TargetType ToContent(RodModificatorTargetProto.TypeProto type) =>
        Enum.IsDefined((TargetType)((int)type - 1))
            ? (TargetType)((int)type - 1)
            : throw new ArgumentException($"RodModificatorTargetProto.Type {type} not specified");
}

/// <summary>The pictures of one kind of property.</summary>
public sealed class RodModificatorIconContentModel(RodModificatorIconProto proto) : ItemContentModel(proto.id)
{
    public AssetBundleEntryModel DefaultIcon { get; } = AssetBundleEntryModel.Create(proto.defaultIcon);
    public IReadOnlyDictionary<
        RodModificatorTargetContentModel.TargetType,
        AssetBundleEntryModel
    > ForcedIcons { get; } =
        proto.forcedTargetIcons.ToDictionarySafe(
            i => RodModificatorTargetContentModel.ToContent(i.targetType),
            i => AssetBundleEntryModel.Create(i.icon)
        );

    public AssetBundleEntryModel GetIcon(RodModificatorTargetContentModel.TargetType type) =>
        ForcedIcons.GetValueOrDefault(type, DefaultIcon);
}

/// <summary>What it costs to draw a property's value anew.</summary>
public sealed class PropertyRedrawPriceContentModel(PropertyRedrawPriceProto proto) : ItemContentModel(proto.id)
{
    public PriceContentModel RedrawPrice { get; set; } = new(proto.singlePriceModel);
    public PriceContentModel MultiRedrawPrice { get; set; } = new(proto.multiPriceModel);
    public int Redraws { get; set; } = proto.multiPriceModel?.redraws ?? 0;
}
