using Tarnhook.Content;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Rewards;

/// <summary>Makes items from what the server sends. What the game or the backpack does not know is left out.</summary>
public sealed class ClaimableRewardItemReader(
    BackpackModel backpack,
    IReadOnlyDictionary<string, SkillTokenModel>? skillTokens = null
)
{
    /// <summary>Things that the design data alone knows: <c>from.Items(part.bossPasses, i => Pass(i.id) is { } pass ? new(pass, i.amount) : null)</c>.</summary>
    public IEnumerable<TItem> Items<TItem>(List<ClaimableRewardItem> from, Func<ClaimableRewardItem, TItem?> read)
        where TItem : ClaimableRewardItemModel => Known(from, read);

    /// <summary>The same, with the element of each thing: <c>from.Items(part.coupons, PackElementType.COUPON, (id, amount, element) => …)</c>.</summary>
    public IEnumerable<TItem> Items<TItem>(
        List<ClaimableRewardItem> from,
        PackElementType type,
        Func<string, int, PackElementContentModel?, TItem?> read
    )
        where TItem : ClaimableRewardItemModel =>
        Known(from, i => i.id is { } id ? read(id, i.amount, Find(type, id)) : null);

    public List<ClaimableRewardLureItemModel> Lures(List<ClaimableRewardItem> from, bool isVip) =>
        Known(from, i => Lure(i.id, i.amount, isVip, false));

    public List<ClaimableRewardBuffItemModel> Buffs(
        List<ClaimableRewardItem> from,
        bool isVip = false,
        bool isCoupon = false
    ) =>
        Known(
            from,
            i =>
                backpack.TryGetBuff(i.id) is { } buff
                    ? new ClaimableRewardBuffItemModel(
                        buff,
                        i.amount,
                        Find(PackElementType.BUFF, i.id),
                        isVip,
                        isCoupon
                    )
                    : null
        );

    public List<ClaimableRewardResourceItemModel> Resources(
        List<ClaimableRewardResourceItem> from,
        bool isVip = false,
        bool isCoupon = false
    ) =>
        Known(
            from,
            i =>
                i.type?.id is { Length: > 0 } id
                    ? new ClaimableRewardResourceItemModel(
                        new(id),
                        i.amount,
                        LiveContent.GetResourcePackElement(id),
                        isVip,
                        isCoupon
                    )
                    : null
        );

    public List<ClaimableRewardExtendedGearItemModel> Gears(List<ClaimableRewardItem> from, bool isPremium) =>
        Known(
            from,
            i =>
                backpack.TryGetExtendedGear(i.id) is { } gear
                    ? new ClaimableRewardExtendedGearItemModel(
                        gear,
                        i.amount,
                        Find(isPremium ? PackElementType.PREMIUM_GEAR : PackElementType.GEAR, i.id),
                        isPremium
                    )
                    : null
        );

    public List<ClaimableRewardSkillTokenItemModel> SkillTokens(List<ClaimableRewardItem> from, bool isExtra = false) =>
        Known(from, i => SkillToken(i.id, i.amount, isExtra));

    public List<ClaimableRewardRodItemModel> Rods(List<Rod> from) => Known(from, Rod);

    public List<ClaimableRewardProBaitItemModel> Baits(List<ClaimableRewardItem> from) =>
        Known(
            from,
            i =>
                LiveContent.GetBait(i.id, canBeNull: true) is { } bait
                    ? new ClaimableRewardProBaitItemModel(bait, i.amount, Find(PackElementType.BAIT_PE, i.id))
                    : null
        );

    public ClaimableRewardDraftItemModel Draft(ClaimableRewardSingleDraftLures from)
    {
        IEnumerable<ClaimableRewardLureItemModel?> Candidates(int amount, bool isVip) =>
            from.lures.Select(l => Lure(l.lureId, amount, isVip, l.fishInChampionship || l.fishInChallenge));
        return new(
            from.draftId,
            Candidates(from.amount, false),
            from.vipBonus > 0 ? Candidates(from.vipBonus, true) : null
        );
    }

    public ClaimableRewardDraftItemModel Draft(ClaimableRewardSingleDraftRods from) =>
        new(from.draftId, from.rod.Select(Rod));

    public ClaimableRewardDraftItemModel Draft(ClaimableRewardSingleDraftSkillTokens from) =>
        new(from.draftId, from.fisheries.Select(id => SkillToken(id, from.amount, false)));

    ClaimableRewardSkillTokenItemModel? SkillToken(string? id, int amount, bool isExtra) =>
        id is not null && skillTokens?.GetValueOrDefault(id) is { } token
            ? new(token, amount, Find(PackElementType.SKILL_TOKEN, id), isExtra)
            : null;

    ClaimableRewardLureItemModel? Lure(string? id, int amount, bool isVip, bool isInChampionship) =>
        backpack.TryGetLure(id) is { } lure
            ? new(lure, amount, Find(PackElementType.LURE, lure.Id), isVip, isInChampionship)
            : null;

    ClaimableRewardRodItemModel? Rod(Rod from) =>
        LiveContent.GetRod(from.contentId, canBeNull: true) is { } rod
            ? new(backpack.CreateRodModel(from), 1, Find(PackElementType.ROD, rod.Id))
            : null;

    static PackElementContentModel? Find(PackElementType type, string? id) =>
        id is null ? null : LiveContent.GetPackElement(type, id);

    static List<TItem> Known<TFrom, TItem>(List<TFrom> from, Func<TFrom, TItem?> read)
        where TItem : class => [.. from.Select(read).OfType<TItem>()];
}
