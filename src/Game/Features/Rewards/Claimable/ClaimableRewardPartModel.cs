using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.TimedBoosters;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Rewards;

/// <summary>One part of a reward, which is claimed as a whole: the main part, a pack, or some other cards.</summary>
/// <remarks>What the game does not know is left out.</remarks>
public sealed class ClaimableRewardPartModel : UpdatableModel
{
    /// <summary>Of what everybody gets. More than that is shown as the gift that it is.</summary>
    const float LeastGift = .1f;

    readonly Dictionary<string, int> gainedLuresAmount = [];
    readonly Dictionary<string, int> walletBefore = [];

    public ClaimableRewardPartModel(
        ClaimableRewardPart proto,
        PlayerModel player,
        bool isMainPart,
        bool isMagicItemsPart,
        TextWithParameters description,
        string subtitle,
        IReadOnlyDictionary<string, SkillTokenModel>? skillTokenModels = null
    )
    {
        var from = new ClaimableRewardItemReader(player.Backpack, skillTokenModels);
        Id = proto.id;
        BoosterInfo = new(proto.boosterInfo);
        DraftLures = proto.draftLures.ConvertAll(from.Draft);
        DraftRods = proto.rodDrafts.ConvertAll(from.Draft);
        DraftSkillTokens = proto.skillTokenDrafts.ConvertAll(from.Draft);
        Rods = [.. from.Rods(proto.rods).OrderBy(r => r.Item.Level)];
        Description = description;
        Subtitle = subtitle;

        // What is extra comes after all that everybody gets.
        List<ClaimableRewardItemModel> usual = [];
        foreach (var kind in LiveContent.RewardKinds)
            Faults.Run(kind, k => usual.AddRange(k.Read?.Invoke(proto, from) ?? []));
        var vipBuffs = from.Buffs(proto.vipBuffs, isVip: true);
        var vipResources = from.Resources(proto.vipResources, isVip: true);
        vipResources.RemoveAll(each => Joins(each, usual));
        var couponResources = from.Resources(proto.couponResources, isCoupon: true);
        var couponBuffs = from.Buffs(proto.couponBuffs, isCoupon: true);
        List<ClaimableRewardItemModel> last =
        [
            .. from.SkillTokens(proto.extraSkillTokens, isExtra: true),
            .. from.Resources(proto.bonusResources),
        ];
        Lures =
        [
            .. from.Lures(proto.lures, false)
                .Concat(from.Lures(proto.vipLures, true))
                .OrderByDescending(l => l.Item.Rarity)
                .ThenBy(l => l.Item.NameText, StringComparer.CurrentCulture)
                .ThenBy(l => l.IsVipItem),
        ];
        List<ClaimableRewardItemModel> extra = [.. vipResources, .. couponResources, .. vipBuffs, .. couponBuffs];
        AllItemsWithoutLuresAndRodsAndDrafts = [.. usual, .. extra, .. last];
        AllItems = [.. usual, .. DraftSkillTokens, .. Rods, .. DraftRods, .. DraftLures, .. extra, .. Lures, .. last];
        Drafts = [.. DraftLures, .. DraftRods, .. DraftSkillTokens];
        IsMainPart = isMainPart;
        IsMagicItemsPart = isMagicItemsPart;
        IsClaimed = proto.isClaimed;
    }

    ClaimableRewardPartModel(List<ClaimableRewardItemModel> items, AssetBundleEntryModel? packIcon)
    {
        BoosterInfo = new(packIcon);
        Lures = [.. items.OfType<ClaimableRewardLureItemModel>().OrderByDescending(l => l.Item.Rarity)];
        Rods = [.. items.OfType<ClaimableRewardRodItemModel>().OrderBy(r => r.Item.Level)];
        AllItemsWithoutLuresAndRodsAndDrafts = [.. items.Except(Lures).Except(Rods)];
        AllItems = [.. AllItemsWithoutLuresAndRodsAndDrafts, .. Rods, .. Lures];
        DraftLures = DraftRods = DraftSkillTokens = Drafts = [];
        Description = new("", isRaw: true);
        Subtitle = "";
        IsClaimed = true;
        AutoSaveGainedLureAmount();
    }

    public int Id { get; }

    /// <summary>The pack that this part opens.</summary>
    public ClaimableRewardBoosterInfoModel BoosterInfo { get; }

    /// <summary>The rarest first.</summary>
    public List<ClaimableRewardLureItemModel> Lures { get; }

    /// <summary>The lowest level first.</summary>
    public List<ClaimableRewardRodItemModel> Rods { get; }
    public List<ClaimableRewardDraftItemModel> DraftLures { get; }
    public List<ClaimableRewardDraftItemModel> DraftRods { get; }
    public List<ClaimableRewardDraftItemModel> DraftSkillTokens { get; }
    public List<ClaimableRewardDraftItemModel> Drafts { get; }
    public List<ClaimableRewardItemModel> AllItems { get; }
    public List<ClaimableRewardItemModel> AllItemsWithoutLuresAndRodsAndDrafts { get; }
    public bool IsClaimed { get; private set; }
    public bool IsMainPart { get; }
    public bool IsMagicItemsPart { get; }

    /// <summary>The title of the reward: all its parts share it.</summary>
    public TextWithParameters Description { get; set; }
    public string Subtitle { get; set; }

    /// <summary>What may have added to it; known as soon as the pack is looked at.</summary>
    public Coupons.CouponModel? ActiveCoupon { get; private set; }

    public void SetupActiveCoupon(Coupons.CouponModel? coupon) => ActiveCoupon = coupon;

    /// <summary>The things of one kind.</summary>
    public List<T> Of<T>()
        where T : ClaimableRewardItemModel => [.. AllItems.OfType<T>()];

    public bool IsDraft => Drafts.Count > 0;

    /// <summary>The player may still say what he keeps.</summary>
    public bool HasOpenChoice =>
        !IsClaimed && Drafts.Exists(draft => draft is { IsChosen: false, DraftItems.Count: > 1 });
    public bool IsRods => Rods.Count > 0 || DraftRods.Count > 0;
    public bool IsEmpty => AllItems.Count == 0;
    public int SC => GetAmount(ResourceType.SOFT_CURRENCY);
    public int HC => GetAmount(ResourceType.HARD_CURRENCY);
    public int EXP => GetAmount(ResourceType.EXPERIENCE);

    /// <summary>The first pack that takes its time to open.</summary>
    public TimedBoosterContentModel? TimedBooster =>
        Of<ClaimableRewardTimedBoosterContentModel>().FirstOrDefault()?.Item;

    /// <summary>All skill tokens, whichever of them the player chooses.</summary>
    public int SkillTokensWithDraftsAmount =>
        Of<ClaimableRewardSkillTokenItemModel>().Sum(token => token.Amount)
        + DraftSkillTokens.Sum(draft => draft.DraftItems.FirstOrDefault()?.Amount ?? 0);
    public List<ClaimableRewardRodItemModel?> DraftRodsChoices =>
        DraftRods.ConvertAll(d => d.Chosen as ClaimableRewardRodItemModel);

    /// <summary>What several parts have brought, once everything in them is chosen.</summary>
    public static ClaimableRewardPartModel Together(IReadOnlyCollection<ClaimableRewardPartModel> claimed) =>
        new(
            claimed.SelectMany(part => part.GetItemsToSummary()).Sum(),
            claimed.Select(part => part.BoosterInfo.LargeIcon).FirstOrDefault(icon => icon is not null)
        );

    public void NotifyClaimed() => IsClaimed = true;

    /// <summary>Packs of which the player has chosen his cards a moment ago: they are not his yet.</summary>
    public IReadOnlyList<ClaimableRewardPartModel> Earlier { get; set; } = [];

    /// <summary>The cards that this part has given so far, as the screens of the pack have counted them.</summary>
    public int GetGainedLureAmount(LureModel lure) => gainedLuresAmount.GetValueOrDefault(lure.Id);

    public void SaveGainedLureAmount(LureModel lure, int gainedAmount) =>
        gainedLuresAmount[lure.Id] = GetGainedLureAmount(lure) + gainedAmount;

    /// <summary>Before the server is asked: it fills the wallet first, and answers then.</summary>
    public void SaveWallet(ResourcesModel wallet)
    {
        foreach (var item in Of<ClaimableRewardResourceItemModel>())
            walletBefore.TryAdd(item.Item.Id, wallet.GetResource(item.Item)?.Amount ?? 0);
    }

    /// <summary>What the player had of a resource; null as long as nobody has claimed this part.</summary>
    public int? GetAmountBefore(string resource) => walletBefore.TryGetValue(resource, out var had) ? had : null;

    public void AutoSaveGainedLureAmount()
    {
        foreach (var item in AllItems)
            if (item.Lure is { } lure && GetGainedLureAmount(lure) == 0)
                SaveGainedLureAmount(lure, item.Amount);
    }

    /// <summary>Chance chooses where the player has not.</summary>
    public void AutoChooseDrafts()
    {
        foreach (var draft in Drafts)
        {
            if (draft.IsChosen)
                continue;
            draft.Random();
            if (draft.Chosen?.Lure is not { } lure)
                continue;
            SaveGainedLureAmount(lure, draft.Chosen.Amount + (draft.ChosenVip?.Amount ?? 0));
        }
    }

    /// <summary>
    /// What the player has got, when the pack is open and everything is chosen; what was both drawn and chosen stands there
    /// once. The lures that he has chosen himself come before the others: many do not fit into the window.
    /// </summary>
    public List<ClaimableRewardItemModel> GetItemsToSummary() =>
        new[]
        {
            AllItemsWithoutLuresAndRodsAndDrafts,
            Rods.Concat(DraftRodsChoices.OfType<ClaimableRewardRodItemModel>()).OrderBy(r => r.Item.Level).Reverse(),
            DraftLures.Select(d => d.Chosen).OfType<ClaimableRewardItemModel>(),
            DraftLures.Select(d => d.ChosenVip).OfType<ClaimableRewardItemModel>(),
            Lures,
            DraftSkillTokens.Select(d => d.Chosen).OfType<ClaimableRewardItemModel>(),
        }
            .SelectMany(each => each)
            .Sum();

    public override string ToString() => $"[ClaimableRewardPartModel: Id={Id}]";

    /// <summary>A few coins more are no gift of their own: they join the sum that they belong to.</summary>
    internal static bool IsTrifle(int more, int sum) => more < sum * LeastGift;

    static bool Joins(ClaimableRewardResourceItemModel more, List<ClaimableRewardItemModel> usual)
    {
        var sum = usual.OfType<ClaimableRewardResourceItemModel>().FirstOrDefault(each => each.Item == more.Item);
        if (sum is null || !IsTrifle(more.Amount, sum.Amount))
            return false;
        sum.UpdateAmount(sum.Amount + more.Amount);
        return true;
    }

    int GetAmount(ResourceType resource) =>
        Of<ClaimableRewardResourceItemModel>().Find(r => r.Item == resource)?.Amount ?? 0;
}

/// <summary>How the pack of a part looks.</summary>
public sealed class ClaimableRewardBoosterInfoModel : UpdatableModel
{
    public ClaimableRewardBoosterInfoModel(ClaimableRewardBoosterInfo? proto)
    {
        if (proto is null or { boosterId: "", translationId: "" })
            return;
        Booster = LiveContent.GetBooster(proto.boosterId, canBeNull: true);
        Model = Booster is null ? AssetBundleEntryModel.Create(proto.model) : Booster.AssetModel;
        LargeIcon = Booster is null ? AssetBundleEntryModel.Create(proto.largeIcon) : Booster.LargeIcon;
        TranslationId = Booster is null ? proto.translationId : Booster.TranslationId;
    }

    /// <summary>Several packs that have no name together.</summary>
    internal ClaimableRewardBoosterInfoModel(AssetBundleEntryModel? largeIcon) => LargeIcon = largeIcon;

    /// <summary>None for a pack that the design data does not have.</summary>
    public BoosterContentModel? Booster { get; }
    public AssetBundleEntryModel? Model { get; }
    public AssetBundleEntryModel? LargeIcon { get; }
    public string? TranslationId { get; }
}
