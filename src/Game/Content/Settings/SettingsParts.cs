using Tarnhook.Assets;
using Tarnhook.Features.Buffs;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>Looks of the button that opens the player's equipment.</summary>
public enum EquipmentButtonIconType
{
    EQUIPMENT_BUTTON_OLD = 0,
    EQUIPMENT_BUTTON_GREEN = 1,
    EQUIPMENT_BUTTON_BLUE = 2,
}

/// <summary>Where the icon of the gear stands.</summary>
public enum GearIconPlacementType
{
    GEAR_ICON_PLACEMENT_OLD = 0,
    GEAR_ICON_PLACEMENT_NEW = 1,
}

/// <summary>When the drawing gets simpler or richer by itself.</summary>
public sealed class QualityAdaptContentModel(QualityAdaptProto proto)
{
    /// <summary>Frames that each judgement looks back on.</summary>
    public int NumberOfSamplesToAdopt { get; set; } = proto.numberOfSamplesToAdopt;
    public int LowerFPSThreshold { get; set; } = proto.lowerFPSThreshold;

    /// <summary>Frames a second that may be missing from the goal for a step up.</summary>
    public int UpperTargetFPSMaxOffset { get; set; } = proto.UpperTargetFPSMaxOffset;

    /// <summary>Judgements that have to agree before a level is kept.</summary>
    public int RequiredStabilityLevel { get; set; } = proto.requiredStabilityLevel;
}

/// <summary>Where the levels of other players are kept hidden.</summary>
public sealed class PlayersLevelVisibility(PlayersLevelVisibilityProto? proto)
{
    public bool PlayerCardHide { get; } = proto?.playerCardHide ?? false;
    public bool OtherPlayerProfilesHide { get; } = proto?.otherPlayerProfilesHide ?? false;
    public bool ChampionshipsRankingHide { get; } = proto?.championshipsRankingHide ?? false;
    public bool EventsRankingHide { get; } = proto?.eventsRankingHide ?? false;
    public bool DuelRankingHide { get; } = proto?.duelRankingHide ?? false;
    public bool FishRankingHide { get; } = proto?.fishRankingHide ?? false;
    public bool FishRankingListHide { get; } = proto?.fishRankingListHide ?? false;
}

/// <summary>How a player is called who was last seen between so many seconds ago.</summary>
public sealed class LastActivityLevelContentModel
{
    public LastActivityLevelContentModel(LastActivityLevelProto proto)
    {
        var range = proto.range ?? throw new ContentLookupException($"Activity level {proto.id} has no range");
        Id = proto.id;
        State = proto.state;
        // A range without end stays the longest one: the conversion ends at the largest number.
        MinRange = (int)range.min;
        MaxRange = (int)range.max;
    }

    public string Id { get; set; }
    public string State { get; set; }
    public int MinRange { get; set; }
    public int MaxRange { get; set; }
}

/// <summary>What the crash popup says, as keys of texts.</summary>
public sealed class CrashWindowSettingsContentModel(CrashWindowSettingsProto proto)
{
    public string TitlePhraselId => proto.titlePhraselId;
    public string DescriptionPhraselId => proto.descriptionPhraselId;
    public string ExplanationPhraselId => proto.explanationPhraselId;
}

/// <summary>The chat for the best customers.</summary>
public sealed class VipChatSettingsContentModel(VipChatSettingsProto proto)
{
    public NotificationButtonContentModel VipChatButton { get; } =
        new(proto.vipChatButton ?? throw new ContentLookupException("The VIP chat has no button"));
}

/// <summary>A button of the main screen that shows up when there is news.</summary>
public sealed class NotificationButtonContentModel(NotificationButtonProto proto)
{
    public bool IsEnabled => proto.isEnabled;

    /// <summary>A design that says nothing of it has not switched it off.</summary>
    public bool IsOff => proto is { isEnabledSpecified: true, isEnabled: false };

    /// <inheritdoc cref="IsOff"/>
    public bool OnlyWhileWaiting => proto is { typeSpecified: true, type: NotificationButtonTypeEnumProto.CONTEXTUAL };
    public AssetBundleEntryModel? Icon { get; } =
        proto.icon is { assetNameSpecified: true } icon ? AssetBundleEntryModel.Create(icon) : null;
    public NotificationButtonTypeEnumProto Type => proto.type;
}

/// <summary>Asks players for their e-mail address.</summary>
public sealed class EmailAcquisitionSettingsContentModel(EmailAcquisitionSettingsProto proto)
{
    public bool ShowEmailCollectionButton => proto.showEmailCollectionButton;
    public string EmailRewardId => proto.emailRewardId;
}

/// <summary>Further lines that explain buffs to players who have come far enough.</summary>
public sealed class BuffAdditionalInfoSettingsContentModel(BuffAdditionalInfoSettingsProto proto)
{
    public bool Enabled => proto.enabled;
    public int MinLevel => proto.minLevel;
    public List<BuffTypeAdditionalInfoContentModel> AdditionalInfo { get; } =
        proto.textTable.ConvertAll(entry => new BuffTypeAdditionalInfoContentModel(entry));

    /// <summary>The key of the text, or an empty one.</summary>
    public string GetAdditionalPhrasel(int currentPlayerLevel, BuffType buffType) =>
        Enabled && currentPlayerLevel >= MinLevel
            ? AdditionalInfo.Find(entry => entry.BuffType == buffType)?.PhraselId ?? ""
            : "";
}

/// <summary>The explanation of one kind of buff.</summary>
public sealed class BuffTypeAdditionalInfoContentModel(BuffTypeAdditionalInfoProto proto)
{
    // The design data numbers the types in its own way.
    public BuffType BuffType { get; } = Enum.Parse<BuffType>(proto.buffType.ToString());
    public string PhraselId => proto.additionalInfoId;
}
