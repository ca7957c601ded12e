using System.Numerics;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Offers;

/// <summary>Which kind of window an offer is made for.</summary>
public enum OfferPackCustomPrefabType
{
    Default = 1,
    CustomCharacter = 2,
    ModernLayout = 3,
}

/// <summary>Where on an offer a label stands.</summary>
public enum OfferPackLabelType
{
    LabelA = 1,
    LabelB = 2,
    LabelC = 3,
    LabelD = 4,
    LabelCustom = 5,
}

public static class OfferPackEnumExtensions
{
    public static OfferPackCustomPrefabType FromProto(this OfferPackStyleProto.PrefabTypeEnumProto type) =>
        (OfferPackCustomPrefabType)type;

    public static OfferPackLabelType FromProto(this OfferPackLabelParamsProto.LabelTypeEnumProto type) =>
        (OfferPackLabelType)type;
}

/// <summary>Pictures, labels and words of an offer that has a look of its own.</summary>
public sealed class OfferPackStyle
{
    public OfferPackStyle(OfferPackStyleProto proto)
    {
        (ShowResult, PackClickable, InstantBuy) = (proto.showResult, proto.packClickable, proto.instantBuy);
        Icon = proto.icon is { } icon ? AssetBundleEntryModel.Create(icon) : null;
        IconTopBar = proto.iconTopBar is { } topBar ? AssetBundleEntryModel.Create(topBar) : null;
        Pack = AssetBundleEntryModel.Create(proto.pack);
        ShopItem = AssetBundleEntryModel.Create(proto.shopItem);
        HeroImage = AssetBundleEntryModel.Create(proto.heroImage);
        StyleAnimation = new(proto);
        TopBarImage = AssetBundleEntryModel.Create(proto.topBarImage);
        EventBackground = AssetBundleEntryModel.Create(proto.eventBackground);
        BuyButtonPosition = proto.buyButtonPosition.Convert();
        ShowRewardsOnIcon = proto.showRewardsOnIcon;
        PrefabType = proto.prefabTypeSpecified ? proto.prefabType.FromProto() : OfferPackCustomPrefabType.Default;
        LabelParams = proto.labelParams.FromProto();
        CharacterText = proto.characterTexts is { } texts ? new(texts) : null;
        ShowPotentialLureRibbon =
            PrefabType == OfferPackCustomPrefabType.CustomCharacter && proto.showPotentialLureRibbon;
        ModernStyle =
            PrefabType == OfferPackCustomPrefabType.ModernLayout && proto.modernLayout is not null ? new(proto) : null;
    }

    public bool ShowResult { get; }
    public bool PackClickable { get; }
    public bool InstantBuy { get; }
    public AssetBundleEntryModel? Icon { get; }
    public AssetBundleEntryModel? IconTopBar { get; }
    public AssetBundleEntryModel Pack { get; }
    public AssetBundleEntryModel ShopItem { get; }
    public AssetBundleEntryModel HeroImage { get; }
    public OfferPackStyleAnimationModel StyleAnimation { get; }
    public AssetBundleEntryModel TopBarImage { get; }
    public AssetBundleEntryModel EventBackground { get; }
    public Vector2? BuyButtonPosition { get; }
    public bool ShowRewardsOnIcon { get; }
    public OfferPackCustomPrefabType PrefabType { get; }
    public List<OfferPackLabelParamsModel> LabelParams { get; }
    public LoopedTextContentModel? CharacterText { get; }
    public bool ShowPotentialLureRibbon { get; }
    public OfferpackModernStyle? ModernStyle { get; }

    public static OfferPackStyle? FromProto(OfferPackStyleProto? proto) => proto is null ? null : new(proto);

    /// <summary>A new model for whoever shows the words; none when nobody says anything.</summary>
    public LoopedTextModel? GetCharacterText(bool startLooping) =>
        CharacterText is { HasAnyText: true } texts ? new(texts, startLooping) : null;
}

/// <summary>Where something stands, how it is turned, in degrees, and how large it is.</summary>
public readonly record struct TransformConfig(Vector3 Position, Vector3 Rotation, Vector3 Scale)
{
    /// <summary>As it is.</summary>
    public TransformConfig()
        : this(Vector3.Zero, Vector3.Zero, Vector3.One) { }

    /// <summary>Fish are shown a little from the side.</summary>
    public static readonly Vector3 DefaultFishRotation = new(0, 60, 0);
}

/// <summary>The moving thing on an offer: a fish, or a picture.</summary>
public sealed class OfferPackStyleAnimationModel
{
    public OfferPackStyleAnimationModel(OfferPackStyleProto proto)
    {
        if (proto.animatedPrefab is not { } animated)
            return;
        AnimatedPrefab = AssetBundleEntryModel.Create(animated.prefab);
        Is3dFishModel = animated.fishModelAnimation;
        AnimatedPrefabConfig = new(
            new(animated.offsetX, animated.offsetY, animated.offsetZ),
            new(
                animated.offsetRotationX,
                Is3dFishModel && animated.offsetRotationY < 1
                    ? TransformConfig.DefaultFishRotation.Y
                    : animated.offsetRotationY,
                animated.offsetRotationZ
            ),
            new(animated.scaleMultiplierX, animated.scaleMultiplierY, animated.scaleMultiplierZ)
        );
    }

    public AssetBundleEntryModel? AnimatedPrefab { get; }
    public bool Is3dFishModel { get; }
    public TransformConfig? AnimatedPrefabConfig { get; }
}

/// <summary>A label that tells what an offer is worth.</summary>
public sealed class OfferPackLabelParamsModel(OfferPackLabelParamsProto proto)
{
    public OfferPackLabelType LabelType { get; } =
        proto.labelTypeSpecified ? proto.labelType.FromProto() : OfferPackLabelType.LabelA;
    public Vector2? LabelPosition { get; } = proto.labelPosition.Convert();
    public string LabelTextKey => proto.labelTextKey;
    public string LabelValueKey => proto.labelValueKey;
    public Vector2? LabelScale { get; } = proto.labelScale.Convert();
    public AssetBundleEntryModel? LabelImage { get; } = OfferPackLabelParamsExtensions.ValidOrNone(proto.labelImage);
    public float? TextRotation { get; } = proto.textRotationSpecified ? proto.textRotation : null;

    /// <summary>The value, and below it what it means.</summary>
    public string TextFor(OfferValueMultiplier multiplier)
    {
        var value = multiplier.FormattedValue;
        if (LabelValueKey.Length > 0)
            value = Localization.Phrasel.GetPhrasel(LabelValueKey).Replace("{value}", value);
        return LabelTextKey.Length > 0 ? $"{value}\n{Localization.Phrasel.GetPhrasel(LabelTextKey)}" : value;
    }
}

public static class OfferPackLabelParamsExtensions
{
    public static List<OfferPackLabelParamsModel> FromProto(this List<OfferPackLabelParamsProto> labels) =>
        labels.ConvertAll(each => new OfferPackLabelParamsModel(each));

    internal static AssetBundleEntryModel? ValidOrNone(AssetBundleEntryProto? proto) =>
        AssetBundleEntryModel.Create(proto) is { IsValid: true } valid ? valid : null;
}
