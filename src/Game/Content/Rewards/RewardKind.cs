using Tarnhook.Assets;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Content;

/// <summary>
/// One kind of thing that can be won. A feature declares one beside its content tables; every list, window and claim of
/// rewards knows it then.
/// </summary>
/// <param name="create">Makes a thing when it is first asked for; nothing for an id that the design data does not have.</param>
public sealed class RewardKind(PackElementType type, Func<string, PackElementContentModel?> create)
    : ContentTable(int.MaxValue, type.ToString())
{
    /// <summary>How a reward lists its things.</summary>
    static readonly PackElementType[] order =
    [
        PackElementType.RESOURCE,
        PackElementType.BUFF,
        PackElementType.GEAR,
        PackElementType.PREMIUM_GEAR,
        PackElementType.TIMED_BOOSTER,
        PackElementType.VANITY_AVATAR,
        PackElementType.GOLD_PASS,
        PackElementType.SKILL_TOKEN,
        PackElementType.DUEL_HOOK,
        PackElementType.COUPON,
        PackElementType.MAGIC_ITEM,
        PackElementType.BOSS_PASS,
        PackElementType.LICENCE_VOUCHER,
        PackElementType.BATTLE_PASS_ENERGY,
        PackElementType.SUPERCHARGE_VOUCHER,
        PackElementType.BAIT_PE,
        PackElementType.FEATURE_PE,
    ];

    readonly Dictionary<string, PackElementContentModel> elements = [];

    /// <summary>What a granted reward holds of this kind. Without it the server has no way to grant it.</summary>
    public Func<
        ClaimableRewardPart,
        ClaimableRewardItemReader,
        IEnumerable<ClaimableRewardItemModel>
    >? Read { get; init; }

    /// <summary>The key of what things of this kind are called; for those without a name of their own.</summary>
    public string Title { get; init; } = "";

    /// <summary>Such as "rewards/coupon"; for things without a picture of their own.</summary>
    public string Icon { get; init; } = "";

    public AssetBundleEntryModel? IconEntry =>
        Icon.Length == 0 ? null : AssetBundleEntryModel.CreateFromAssetBundlePath(Icon);

    /// <summary>
    /// For the slots of rewards: makes a <see cref="BasePreviewElement{TModel}"/> of an <see cref="IPackElementModel"/>.
    /// Without it they show the icon.
    /// </summary>
    public ITemplate? Picture { get; init; }

    /// <summary>Opens what tells more about a thing. False where its tooltip says enough.</summary>
    public Func<Game, IPackElementModel, bool>? Tap { get; init; }

    /// <summary>What a thing is good for, as it is shown below its name. None where the name says it.</summary>
    public Func<IPackElementModel, string?>? Explain { get; init; }

    /// <summary>What nobody has given a place comes last.</summary>
    internal int Place => Array.IndexOf(order, type) is >= 0 and var place ? place : order.Length;

    public PackElementType Type => type;

    internal override bool IsLazy => true;

    public PackElementContentModel? Find(string id)
    {
        Note();
        if (!elements.TryGetValue(id, out var element) && create(id) is { } made)
            elements[id] = element = made;
        return element;
    }

    internal override void Clear() => elements.Clear();
}

// What rewards can hold.
public static partial class LiveContent
{
    static readonly ContentRecord<GameModelProto, Dictionary<string, ResourcePackElementContentModel>> resourceIcons =
        new(
            0,
            "resourceIcons",
            c => c,
            c =>
            {
                // Of two icons for one resource the later counts.
                Dictionary<string, ResourcePackElementContentModel> byId = [];
                foreach (var icon in c!.resourceIconTable)
                    byId[icon.id] = new(icon);
                return byId;
            }
        );

    static readonly RewardKind resourceElements = new(
        PackElementType.RESOURCE,
        id => resourceIcons.ValueOrNone?.GetValueOrDefault(id)
    )
    {
        Title = "rewardKind.resource",
        Icon = "icons/chest",
        Read = static (part, from) => from.Resources(part.resources),
    };

    static readonly RewardKind gearElements = new(
        PackElementType.GEAR,
        id => GetExtendedGear(id, canBeNull: true) is { } gear ? new ExtendedGearPackElementContentModel(gear) : null
    )
    {
        Title = "rewardKind.licence",
        Icon = "rewards/licence",
        Read = static (part, from) => from.Gears(part.extendedGears, false),
    };

    static readonly RewardKind premiumGearElements = new(
        PackElementType.PREMIUM_GEAR,
        id => GetExtendedGear(id, canBeNull: true) is { } gear ? new ExtendedGearPackElementContentModel(gear) : null
    )
    {
        Title = "rewardKind.licence",
        Icon = "rewards/licence",
        Read = static (part, from) => from.Gears(part.premiumExtendedGears, true),
    };

    static readonly RewardKind lureElements = new(
        PackElementType.LURE,
        id => GetLure(id, canBeNull: true) is { } lure ? new LurePackElementContentModel(lure) : null
    )
    {
        // One that nobody has seen yet stays a secret.
        Tap = static (game, reward) =>
        {
            if (reward.Lure is not { IsMysteriousLure: false } lure)
                return false;
            game.GameStateMachine.ChangeState<LureCardPopupState, LureCardPopupWindowModel>(new(lure, reward.Amount));
            return true;
        },
        Explain = static reward =>
            reward.Lure is { IsUncovered: false } lure
                ? Phrasel.GetPhrasel(lure.IsReadyToUncover ? "packs.uncover" : "MF_album_collect_info_main")
                : null,
        Title = "rewardKind.lure",
        Icon = "icons/lure",
    };

    static readonly RewardKind buffElements = new(
        PackElementType.BUFF,
        id => buffs!.Get(id, canBeNull: true) is { } buff ? new BuffPackElementContentModel(buff) : null
    )
    {
        Title = "rewardKind.helper",
        Icon = "icons/energy",
        Explain = static reward => buffs!.Get(reward.ItemId, canBeNull: true)?.ModifierText,
        Read = static (part, from) => from.Buffs(part.buffs),
    };

    static readonly RewardKind boosterElements = new(
        PackElementType.BOOSTER,
        id => GetBooster(id, canBeNull: true) is { } booster ? new BoosterPackElementContentModel(booster) : null
    )
    {
        Title = "rewardKind.pack",
        Icon = "packs/pack.small",
    };

    static readonly RewardKind rodElements = new(
        PackElementType.ROD,
        id => GetRod(id, canBeNull: true) is { } rod ? new RodPackElementContentModel(rod) : null
    )
    {
        Explain = static reward =>
            string.Join(
                '\n',
                (reward.Rod?.Properties ?? []).Select(property => $"{property.Translation} {property.ValueText}")
            ),
        // One that is still to be drawn has nothing to tell.
        Tap = static (game, reward) =>
        {
            if (reward.Rod is not { CurrentLevel: not null } rod)
                return false;
            game.GearManager.OpenRodInfo(rod);
            return true;
        },
        Title = "rewardKind.rod",
        Icon = "icons/rod",
    };

    static readonly RewardKind vipPointElements = new(
        PackElementType.VIP_POINTS,
        _ => new VipPointsPackElementContentModel()
    )
    {
        Title = "rewardKind.vip",
        Icon = "rewards/vip",
    };

    static readonly Lazy<Dictionary<PackElementType, RewardKind>> rewardKinds = new(() =>
        tables.Value.OfType<RewardKind>().ToDictionary(table => table.Type)
    );

    static readonly Lazy<RewardKind[]> inOrder = new(() =>
        [.. tables.Value.OfType<RewardKind>().OrderBy(kind => kind.Place)]
    );

    /// <summary>In the order in which a reward lists its things.</summary>
    public static IReadOnlyList<RewardKind> RewardKinds => inOrder.Value;

    /// <summary>None for a kind that no feature brings.</summary>
    public static RewardKind? GetRewardKind(PackElementType? type) =>
        type is { } known ? rewardKinds.Value.GetValueOrDefault(known) : null;

    static readonly LazyContentTable<string, PackProto, RewardContentModel> rewards = new(
        26,
        "rewards",
        c => c.PackTable,
        r => r.id,
        r => new(r)
    );

    /// <summary>The same object for the same kind and id; none when the design data does not have it.</summary>
    public static PackElementContentModel? GetPackElement(PackElementType type, string id)
    {
        if (type is PackElementType.RANDOM_LURES or PackElementType.FORTUNE_WHEEL || !Enum.IsDefined(type))
            Log.Warning($"LiveContent: GetPackElement type '{type}' for id '{id}' invalid!", LogTags.LIVE_CONTENT_TAG);
        return rewardKinds.Value.GetValueOrDefault(type)?.Find(id);
    }

    /// <summary>Whether an event gives this currency out now; set by whoever knows the player.</summary>
    public static Func<string, bool> IsEventCurrencyActive { get; set; } = static _ => false;

    public static ResourcePackElementContentModel? GetResourcePackElement(string resourceId) =>
        (ResourcePackElementContentModel?)GetPackElement(PackElementType.RESOURCE, resourceId);

    public static ResourcePackElementContentModel? GetResourcePackElement(ResourceType resource) =>
        GetResourcePackElement(resource.Id);

    /// <summary>None for an unknown or empty id.</summary>
    public static RewardContentModel? GetReward(string? id) => rewards.Get(id, canBeNull: true);
}
