/*
 * Describes reward items that start a feature, and hooks them into the reward system.
 * FeatureItemContentModel wraps the design record and borrows its icon and texts from the happy
 * hours popup of the same id, on first need. FeaturePackElementContentModel presents such an item
 * as something a reward holds. The LiveContent part keeps the table of items and the RewardKind
 * that explains them, opens their details on a tap and reads them from the triggers of a reward.
 */
using Tarnhook.Assets;
using Tarnhook.Features.HappyHours;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>What a feature item begins. The design data has others, which show nothing.</summary>
public enum FeaturePackElementType
{
    HappyHour = 1,
}

/// <summary>Begins something for the player when it is claimed, such as an hour with a bonus.</summary>
public sealed class FeatureItemContentModel(FeaturePackElementProto proto)
{
    /// <summary>
    /// This and the three texts below stay null until a getter asks for one of them and the popup
    /// is found.
    /// </summary>
    AssetBundleEntryModel? itemIcon;
    string? namePhraselId;
    string? itemDescriptionPhraselId;
    string? itemEffectPhraselId;

    public string Id => proto.id;
    /// <summary>
    /// The cast goes by number and checks nothing, so a number without a name here is kept as it
    /// is. FillValuesForFeatureType then leaves such an item empty.
    /// </summary>
    public FeaturePackElementType Type { get; } = (FeaturePackElementType)(int)proto.type;
    public string FeatureToTriggerId => proto.featureToTriggerId;

    /// <summary>There is something to begin.</summary>
    public bool IsValid => LiveContent.GetHappyHoursPopup(Id) is not null;

    public AssetBundleEntryModel? ItemIcon => Filled(ref itemIcon);
    public string? NamePhraselId => Filled(ref namePhraselId);
    public string? ItemDescriptionPhraselId => Filled(ref itemDescriptionPhraselId);
    public string? ItemEffectPhraselId => Filled(ref itemEffectPhraselId);

    /// <summary>Takes pictures and texts from what the item begins.</summary>
    public void FillValuesForFeatureType(FeaturePackElementType type)
    {
        // Leaves the fields untouched for another type or when no popup has this id, so the
        // getters give null and do not throw.
        if (type != FeaturePackElementType.HappyHour || LiveContent.GetHappyHoursPopup(Id) is not { } hours)
            return;
        // All four are set together, so the first getter that finds the popup fills the others as
        // well.
        itemIcon = hours.MainscreenButtonImage;
        namePhraselId = hours.TitleTextId;
        itemDescriptionPhraselId = hours.ItemDescriptionPhraselId;
        itemEffectPhraselId = hours.ItemEffectPhraselId;
    }

    /// <summary>
    /// The value must come by ref: it is the field itself, so what FillValuesForFeatureType writes
    /// there is seen by the return below. A plain parameter would still hold the old null.
    /// </summary>
    T? Filled<T>(ref T? value)
        where T : class
    {
        // A null is not remembered as an answer. Each read tries again while the field is empty,
        // so a popup that turns up later is still picked up.
        if (value is null)
            FillValuesForFeatureType(Type);
        return value;
    }
}

/// <summary>A feature item, as rewards show it.</summary>
public sealed class FeaturePackElementContentModel(FeatureItemContentModel item)
    : PackElementContentModel(item.Id, item.NamePhraselId ?? "", item.ItemIcon, item.ItemIcon)
{
    public override PackElementType Type => PackElementType.FEATURE_PE;
    /// <summary>
    /// Name and icon were handed to the base when this object was made and stay as they were then.
    /// The effect text and IsValid are read through the item and can still change.
    /// </summary>
    public FeatureItemContentModel FeatureItem => item;
}

public static partial class LiveContent
{
    static readonly ContentTable<string, FeaturePackElementProto, FeatureItemContentModel> featurePackElements = new(
        166,
        "featurePackElements",
        c => c.featurePackElementsTable,
        r => r.id,
        r => new(r)
    );

    /// <summary>
    /// Unknown ids yield null at creation, and Read drops them: GetFeaturePackElement gives null
    /// for a trigger without a record, and OfType passes over nulls. Each item that is left counts
    /// as an amount of 1.
    /// </summary>
    static readonly RewardKind featureElements = new(
        PackElementType.FEATURE_PE,
        id => GetFeaturePackElement(id, canBeNull: true) is { } item ? new FeaturePackElementContentModel(item) : null
    )
    {
        Explain = static reward =>
            reward.FeatureItem?.ItemEffectPhraselId is { Length: > 0 } effect ? Phrasel.GetPhrasel(effect) : null,
        Title = "rewardKind.happyHour",
        Icon = "rewards/happy-hour",
        Tap = static (game, reward) =>
        {
            // IsValid is asked at the moment of the tap, since the details popup is of use only
            // while there is something to begin. False tells the caller that no popup was opened.
            if (reward.PackElement is not FeaturePackElementContentModel { FeatureItem: { IsValid: true } item })
                return false;
            game.GameStateMachine.ChangeState<FeatureItemDetailsPopupState, FeatureItemDetailsPopupModel>(new(item));
            return true;
        },
        Read = static (part, _) =>
            part
                .triggers.Select(id => GetFeaturePackElement(id, canBeNull: true))
                .OfType<FeatureItemContentModel>()
                .Select(item => new ClaimableRewardFeatureItemModel(
                    item,
                    1,
                    GetPackElement(PackElementType.FEATURE_PE, item.Id)
                )),
    };

    public static FeatureItemContentModel? GetFeaturePackElement(string? id, bool canBeNull = false) =>
        featurePackElements.Get(id, canBeNull);
}
