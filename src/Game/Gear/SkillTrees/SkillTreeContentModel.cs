/*
 * Holds the fixed content of skill trees, read from protocol messages: sectors with their skills,
 * the token that pays for them, token packs and icons. A tree builds its sectors, which build
 * their skills with a reference back to the tree; from these it then makes the index by id that
 * GetSkill uses. Links to parent skills and to the fishery are looked up only when first asked
 * for, since they need objects that may not exist yet during construction.
 */
using System.Globalization;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>The skills of a fishery, and the tokens that pay for them.</summary>
public sealed class SkillTreeContentModel
{
    readonly Dictionary<string, SkillContentModel> skills;
    FisheryContentModel? fishery;

    public SkillTreeContentModel(SkillTreeProto proto)
    {
        Id = proto.id;
        Enabled = proto.enabled;
        SkillToken = new(proto);
        // The sectors get this tree while skills is still null, so nothing built here may call
        // GetSkill yet. Skills only keep the reference and their parents' ids.
        Sectors = [.. proto.treeSectors.Select(sector => new SkillTreeSectorContentModel(this, sector))];
        // Fish skills and regular ones of all sectors share one index, so a parent may be in
        // another sector or of the other kind.
        skills = Sectors
            .SelectMany(sector => sector.FishSkills.Concat(sector.RegularSkills))
            .ToDictionarySafe(skill => skill.Id, skill => skill);
    }

    public string Id { get; }
    public IReadOnlyList<SkillTreeSectorContentModel> Sectors { get; }
    public bool Enabled { get; }
    public SkillTokenContentModel SkillToken { get; }
    /// <summary>
    /// Found by reference, as the fishery points to its tree and not the other way round. A null is
    /// not kept, so the search runs again at the next call until a fishery matches.
    /// </summary>
    public FisheryContentModel? Fishery =>
        fishery ??= LiveContent.AllFisheries.FirstOrDefault(each => each.SkillTree == this);

    /// <summary>
    /// Null for an unknown id, which SkillContentModel.Parents passes on as a gap in its list.
    /// </summary>
    public SkillContentModel? GetSkill(string id) => skills.GetValueOrDefault(id);
}

/// <summary>Skills that are drawn together.</summary>
public sealed class SkillTreeSectorContentModel(SkillTreeContentModel skillTree, SkillTreeSectorProto proto)
{
    public IReadOnlyList<SkillContentModel> RegularSkills { get; } =
        proto.regularSkills.ReadAll(skill => new SkillContentModel(skillTree, skill));
    public IReadOnlyList<SkillContentModel> FishSkills { get; } =
        proto.fishSkills.ReadAll(skill => new SkillContentModel(skillTree, skill));
}

/// <summary>What the skills of a fishery are paid with.</summary>
public sealed class SkillTokenContentModel(SkillTreeProto proto)
{
    public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.skillTokenIcon);

    /// <summary>In hard currency, for a player who lacks some.</summary>
    public decimal? SupplyOfferHcTokenPrice { get; } =
        proto.supplyOfferHcTokenPriceSpecified
            ? decimal.Parse(proto.supplyOfferHcTokenPrice, CultureInfo.InvariantCulture)
            : null;
    public string TooltipTranslation => proto.skillTokenTooltipTranslation;
    public SinglePriceContentModel? SellPrice { get; } = proto.skillTokenSellPrice is { } price ? new(price) : null;
}

/// <summary>Tokens that are sold together.</summary>
public sealed class SkillTokenPackContentModel(SkillTokenPackProto proto)
{
    public string Id => proto.id;
    public string FisheryId => proto.fisheryId;
    public string TranslationId => proto.translationId;
    public int TokensCount => proto.tokenCount;
    public bool HasPurchaseLimit => proto.purchaseLimitSpecified;
    public int PurchaseLimit => proto.purchaseLimit;
    /// <summary>
    /// Decided by the start date alone.
    /// </summary>
    public bool HasTimeLimit => proto.startDate is not null;
    public bool MultiplePurchase => proto.multiplePurchase;
    public bool IsSkillTreePack => proto.triggerType == SkillTokenPackProto.TriggerTypeProto.SKILL_TREE;
}

/// <summary>The pictures of all skills.</summary>
public sealed class SkillTreeSettingsContentModel(SkillTreeSettingsProto proto)
{
    readonly Dictionary<SkillType, AssetBundleEntryModel> icons = proto.skillIcons.ToDictionarySafe(
        icon => (SkillType)icon.skillType,
        icon => AssetBundleEntryModel.Create(icon.skillIcon)
    );

    public AssetBundleEntryModel CompetitionSkillIcon { get; } =
        AssetBundleEntryModel.Create(proto.competitionSkillIcon);

    /// <summary>
    /// A type without a picture gets an entry created without arguments, so callers never receive
    /// null.
    /// </summary>
    public AssetBundleEntryModel GetIconForSkillType(SkillType type) =>
        icons.GetValueOrDefault(type) ?? AssetBundleEntryModel.Create();
}
