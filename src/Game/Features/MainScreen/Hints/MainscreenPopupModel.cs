using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.MainScreen;

/// <summary>A message that a server puts on the main screen: to read, with a link, or with a gift.</summary>
public sealed class MainscreenPopupModel(MainscreenMessageProto proto) : IModel
{
    const string DEFAULT_TITLE = "MainscreenMessageDefaultTitle";
    const string DEFAULT_DESCRIPTION = "MainscreenMessageDefaultDescription";
    const string DEFAULT_BUTTON_TRANSLATION = "ok";
    const string DEFAULT_PLAYER_ID_PREFIX = "?guid=";

    public bool IdSpecified => proto.idSpecified;
    public string Id => proto.id;
    public string Title { get; } = OrDefault(proto.title, DEFAULT_TITLE);
    public string Description { get; } = OrDefault(proto.description, DEFAULT_DESCRIPTION);

    /// <summary>Of two values for one name the first counts.</summary>
    public IReadOnlyDictionary<string, string> DescriptionParams { get; } =
        proto
            .descriptionParams.DistinctBy(each => each.key)
            .ToDictionary(each => each.key ?? "", each => each.value ?? "");
    public string Link => proto.link;
    public bool HasLink => proto.linkSpecified;
    public string PackId => proto.packId;
    public bool HasPack => PackId.Length > 0;

    /// <summary>Ask <see cref="HasPack"/> first.</summary>
    public RewardContentModel Pack => LiveContent.GetReward(PackId)!;
    public string ButtonTranslation { get; } = OrDefault(proto.buttonTranslation, DEFAULT_BUTTON_TRANSLATION);

    /// <summary>The link ends with the player's id, between these two.</summary>
    public bool AttachPlayerId => proto.attachPlayerId;
    public string PlayerIdPrefix { get; } =
        proto.playerIdPrefixSpecified ? proto.playerIdPrefix : DEFAULT_PLAYER_ID_PREFIX;
    public string PlayerIdSuffix => proto.playerIdSuffix;
    public string? PlayerId { get; set; }
    public AssetBundleEntryModel? Banner { get; set; } =
        AssetBundleEntryModel.Create(proto.banner) is { IsValid: true } banner ? banner : null;
    public bool IsNewInfoPopup => proto.isNewInfoPopup;
    public string NewInfoPopupId => proto.newInfoPopupId;

    static string OrDefault(string text, string otherwise) => text.Length > 0 ? text : otherwise;
}
