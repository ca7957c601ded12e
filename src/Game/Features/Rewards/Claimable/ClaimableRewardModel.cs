using System.Globalization;
using Tarnhook.Features.TimedBoosters;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Rewards;

/// <summary>What a feature knows of a reward besides its contents.</summary>
public abstract class ClaimableRewardAdditionalInfoModel;

/// <summary>Everything in a reward, as windows list it.</summary>
public sealed record ClaimableRewardSummaryModel(List<ClaimableRewardItemModel> Items);

/// <summary>A reward that the server has granted and that the player claims part by part.</summary>
public sealed class ClaimableRewardModel : IModel
{
    static RewardManagerBase? rewardManager;

    readonly List<ClaimableRewardAdditionalInfoModel> infos = [];

    public ClaimableRewardModel(
        ClaimableReward proto,
        PlayerModel player,
        params ReadOnlySpan<ClaimableRewardAdditionalInfoModel> infos
    )
    {
        this.infos.AddRange(infos);
        Id = proto.id;
        Source = proto.source ?? "";
        BundleId = proto.bundleId ?? "";
        var description = DynamicTextBuilder.CreateFromParametrizedTranslation(proto.description);
        ClaimableRewardPartModel Part(ClaimableRewardPart part, bool isMain = false, bool isMagic = false) =>
            new(part, player, isMain, isMagic, description, "", rewardManager?.SkillTokens);

        MainPart = Part(proto.mainPart ?? new(), isMain: true);
        Boosters = proto.boosters.ConvertAll(p => Part(p));
        RandomLures = proto.randomLures.ConvertAll(p => Part(p));
        MagicItemsParts = proto.magicItems.ConvertAll(p => Part(p, isMagic: true));
        Parts = [.. new[] { MainPart }.Concat(Boosters).Concat(RandomLures).Concat(MagicItemsParts).OrderBy(p => p.Id)];
        FullClaimed = Parts.TrueForAll(p => p.IsClaimed);
        Summary = GenerateSummary();
        description.AddRawParameter("itemCount", MainPart.AllItems.Count.ToString(CultureInfo.InvariantCulture));
    }

    public long Id { get; }

    /// <summary>What has granted it, as the server names that.</summary>
    public string Source { get; }

    /// <summary>The offer that it belongs to.</summary>
    public string BundleId { get; }
    public ClaimableRewardPartModel MainPart { get; }
    public List<ClaimableRewardPartModel> Boosters { get; }
    public List<ClaimableRewardPartModel> MagicItemsParts { get; }
    List<ClaimableRewardPartModel> RandomLures { get; }

    /// <summary>In the order in which they are claimed.</summary>
    public List<ClaimableRewardPartModel> Parts { get; }
    public ClaimableRewardSummaryModel Summary { get; }
    public bool FullClaimed { get; private set; }
    public bool IsEmpty => Parts.TrueForAll(p => p.IsEmpty);
    public int SC => MainPart.SC;
    public int HC => MainPart.HC;
    public int EXP => MainPart.EXP;
    public TimedBoosterContentModel? TimedBooster => MainPart.TimedBooster;
    public ClaimableRewardAdditionalInfoModel? FirstInfo => infos.FirstOrDefault();

    /// <summary>Who is told of each new reward.</summary>
    public static void SetupManager(RewardManagerBase manager) => rewardManager = manager;

    /// <summary>A reward whose items wait to be claimed from now on; none without a record.</summary>
    public static ClaimableRewardModel? Create(
        ClaimableReward? proto,
        params ReadOnlySpan<ClaimableRewardAdditionalInfoModel> infos
    ) => proto is null ? null : rewardManager!.Create(proto, infos);

    public T? GetAdditionalInfo<T>()
        where T : ClaimableRewardAdditionalInfoModel => infos.OfType<T>().FirstOrDefault();

    public ClaimableRewardPartModel? GetNextPartToClaim() => Parts.Find(p => !p.IsClaimed);

    public void AutoChooseDrafts() => Parts.ForEach(p => p.AutoChooseDrafts());

    public void OverrideTitle(string title, string subtitle)
    {
        OverrideTitle(title, isRaw: true);
        OverrideSubtitle(subtitle);
    }

    public void OverrideTitle(string title, bool isRaw) => MainPart.Description = new(title, isRaw);

    public void OverrideSubtitle(string subtitle) => MainPart.Subtitle = subtitle;

    /// <summary>The server has given the player a part.</summary>
    public void Update(ClaimRewardPartReply proto)
    {
        if (Parts.Find(p => p.Id == proto.claimedPartId && !p.IsClaimed) is not { } part)
            return;
        part.NotifyClaimed();
        FullClaimed = Parts.TrueForAll(p => p.IsClaimed);
    }

    ClaimableRewardSummaryModel GenerateSummary() =>
        new([
            .. MainPart.AllItems,
            .. Boosters
                .Select(p => p.BoosterInfo.Booster)
                .OfType<BoosterContentModel>()
                .GroupBy(b => b.Id)
                .Select(same => new ClaimableRewardBoosterItemModel(
                    same.First(),
                    same.Count(),
                    Content.LiveContent.GetPackElement(Content.PackElementType.BOOSTER, same.Key)
                )),
            .. RandomLures
                .SelectMany(p => p.Lures)
                .GroupBy(l => l.Item.Rarity)
                .Select(same => new ClaimableRewardRandomLureItemModel(same.Key, same.Sum(l => l.Amount))),
            .. MagicItemsParts
                .SelectMany(p => p.Of<ClaimableRewardMagicItemModel>())
                .GroupBy(i => i.Item)
                .Select(same => new ClaimableRewardMagicItemModel(same.Key, same.Count(), same.First().PackElement)),
        ]);
}
