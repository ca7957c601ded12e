/*
 * Wraps the messages for clans, their chests, chats, automatic invitations and lure requests. Most
 * properties read the message on each access, while nested models are built at construction, where
 * a missing name or description length or an incomplete pair of help hours throws a
 * ContentLookupException. ClanSettingsContentModel also receives the chest table, which is a
 * separate part of the content, and sorts it once. A chest finds its booster through LiveContent
 * only when asked.
 */
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>The rules of clans.</summary>
public sealed class ClanSettingsContentModel(ClanSettingsProto message, IEnumerable<ClanChestProto> chests)
{
    public PriceContentModel CreatePrice { get; } = new(message.createPrice);

    /// <summary>What a clan may ask of new members.</summary>
    public List<long> RequiredPowerScoreThreshold => message.clanRequiredPowerScoreThresholds;
    public int MaxClanSize => message.clanSize;

    /// <summary>The easiest first.</summary>
    public List<ClanChestSettingsContentModel> Chests { get; } =
    [.. chests.Select(chest => new ClanChestSettingsContentModel(chest)).OrderBy(chest => chest.RequiredHooks)];
    /// <summary>
    /// Both lengths are mandatory. When the content has no clan settings at all, LiveContent
    /// supplies a message with these two filled in so that construction still succeeds.
    /// </summary>
    public MinMaxModel ClanNameLength { get; } = Required(message.clanNameLength, "names");
    public MinMaxModel ClanDescriptionLength { get; } = Required(message.clanDescriptionLength, "descriptions");
    public int MaxChatMessageLength => message.maxWallMessageLength;
    public int CardRequestReminderTime => message.cardRequestReminderTime;
    public int BoardMessageLimit => message.clanBoardMessageLimit;
    public int MaxPrestigePoints => message.clanSearchMaxPrestigePoints;
    public int PrestigePointsStep => message.clanSearchPrestigePointsStep;
    public bool ClanPacksEnabled => message.clanPackEnabled;
    public long PowerScorePointsStep => message.clanSearchPowerScoreStep;
    public long MaxPowerScorePoints => message.clanSearchMaxPowerScore;
    public bool IsChatTranslationSystemEnabled => message.translateClanChatMessages;
    public bool ReportClanChatButtonEnabled => message.reportClanChatButtonEnabled;
    public int ReportClanChatCooldownSeconds => message.reportClanChatCooldownSeconds;

    /// <summary>
    /// The second argument completes the sentence of the exception, as in "how long names may be".
    /// </summary>
    static MinMaxModel Required(MinMaxProto? length, string what) =>
        new(length ?? throw new ContentLookupException($"The clan settings do not say how long {what} may be"));
}

/// <summary>A chest that a clan opens when its members have collected enough hooks.</summary>
public sealed class ClanChestSettingsContentModel(ClanChestProto proto)
{
    public string Id => proto.id;
    /// <summary>
    /// The sort key of Chests. The sort is stable, so chests with equal hooks keep the table's
    /// order.
    /// </summary>
    public int RequiredHooks => proto.requiredHooks;
    /// <summary>
    /// Null in two cases: the reward is not found, or it holds no booster. The lookup is repeated
    /// on each access.
    /// </summary>
    public BoosterContentModel? Booster => LiveContent.GetReward(proto.reward)?.FirstBoosterItem;
}

/// <summary>The pace of chats, and when support answers.</summary>
public sealed class ChatSettingsContentModel(ChatSettingsProto proto)
{
    /// <summary>
    /// ShowHelpMessagePhraselId does not fall back on this by itself; it returns null when there is
    /// no help message.
    /// </summary>
    public const string DEFAULT_CHAT_HELP_MESSAGE_PHRASEL_ID = "settings_window_helpcenter";

    public float MinimalTimeBetweenChatMessages => proto.minimalTimeBetweenChatMessages;
    public float ShowBubbleTime => proto.showBubbleTime;
    public bool ShowHelpMessageWhenAccManagerOffline =>
        proto.helpMessage?.showHelpMessageWhenAccManagerOffline ?? false;
    public string? ShowHelpMessagePhraselId => proto.helpMessage?.helpMessagePhraselId;
    /// <summary>
    /// Null without a help message but an empty list when the message names no days, so test for
    /// null before going through it.
    /// </summary>
    public List<ChatSettingsHelpMessageDayContentModel>? ShowHelpDays { get; } =
        proto.helpMessage?.days.ConvertAll(day => new ChatSettingsHelpMessageDayContentModel(day));
}

/// <summary>The hours of one day in which the help message shows.</summary>
public sealed class ChatSettingsHelpMessageDayContentModel(ChatSettingsHelpMessageDaysProto proto)
{
    public readonly string showHelpMessageDayName = proto.helpMessageDayName;
    public readonly bool showHelpMessageWholeDay = proto.showHelpMessageWholeDay;
    /// <summary>
    /// Start and end must both be present even when showHelpMessageWholeDay is true, since these
    /// initializers do not look at that flag.
    /// </summary>
    public readonly TimestampModel showHelpMessageTimeStart = Required(proto.showHelpMessageTimeStart, proto);
    public readonly TimestampModel showHelpMessageTimeEnd = Required(proto.showHelpMessageTimeEnd, proto);

    /// <summary>
    /// The day is passed in only to name it in the exception; a field initializer cannot call an
    /// instance method.
    /// </summary>
    static TimestampModel Required(TimestampProto? time, ChatSettingsHelpMessageDaysProto day) =>
        new(time ?? throw new ContentLookupException($"The help hours of {day.helpMessageDayName} are not complete"));
}

/// <summary>Texts of the invitation that clans send out by themselves.</summary>
public sealed class ClanAutoInviteSettingsContentModel(ClanAutoInviteSettingsProto proto)
{
    public string TitleTranslationId => proto.titleTranslationId;
    public string DescriptionTranslationId => proto.descriptionTranslationId;
    public string ButtonJoinTranslationId => proto.buttonJoinTranslationId;
    public string ButtonApplyTranslationId => proto.buttonApplyTranslationId;
}

/// <summary>How many lures of a rarity a member may ask the clan for.</summary>
public sealed class ClanLureRequestLimitContentModel(ClanLureRequestLimitsPerRarityProto proto)
{
    // The two enums count differently.
    public LureRarity Rarity { get; set; } = Enum.Parse<LureRarity>(proto.id.ToString());
    /// <summary>
    /// Copied at construction like the amount below, so writing to either leaves the message
    /// unchanged.
    /// </summary>
    public int OneTimeLimit { get; set; } = proto.oneTimeLimit;
    public int RequestAmount { get; set; } = proto.requestAmount;
}
