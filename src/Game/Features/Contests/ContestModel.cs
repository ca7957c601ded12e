using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Contests;

/// <summary>A species that counts, with the player's best catch.</summary>
/// <param name="Score">0 before the first one.</param>
public sealed record ContestFishModel(FishContentModel Fish, int Score, int Stars) : IModel
{
    public bool WasCatch => Score > 0;
}

/// <param name="IsMe">The player himself.</param>
public sealed record ContestEntryModel(int Place, int Score, PlayerProfileModel Player, bool IsMe) : IModel
{
    /// <summary>The rod that he has fished with; none where nobody knows it.</summary>
    public RodModel? Rod { get; init; }

    /// <summary>Set when his fish is not like others of its kind.</summary>
    public FishVariantContentModel? FishVariant { get; init; }
    public string? FishId { get; init; }

    /// <summary>Of his licence, for his rod.</summary>
    public IReadOnlyList<BasePerkModel>? Perks { get; init; }
}

/// <summary>A contest of the best catches: who takes part, which fish count, and what the best win.</summary>
public abstract class ContestModel : EventModel
{
    public int Score { get; protected set; }
    public IReadOnlyList<ContestFishModel> Fish { get; protected set; } = [];
    public IReadOnlyList<ContestEntryModel> Ranking { get; protected set; } = [];
    public IReadOnlyList<RankingRewardContentModel> Rewards { get; protected set; } = [];

    /// <summary>The ids of the first three, as the player has seen them last.</summary>
    public IReadOnlyList<string> SeenPodium { get; set; } = [];

    public override AssetBundleEntryModel? Thumbnail => Fish.FirstOrDefault()?.Fish.Fishery?.SmallIcon;
    public override Door Door => Door.Contests;
    public override int ShowPriority => 0;
    public override bool ShowOnMainscreenEventsPanel => false;

    /// <summary>The player follows it without taking part.</summary>
    public virtual bool IsViewer => false;

    /// <summary>The rarest of its fish.</summary>
    public override AssetBundleEntryModel? Figure => Fish.MaxBy(each => each.Fish.Rarity)?.Fish.AssetModel ?? Icon;

    /// <summary>The nearest one above the player; none for the first, and before the first catch.</summary>
    public ContestEntryModel? Next =>
        MyPlace > 1 ? Ranking.Where(each => !each.IsMe && each.Score > Score).MinBy(each => each.Score) : null;

    /// <summary>The fish with which he gains most; before his first catch the one that he has the best lure for.</summary>
    public virtual ContestFishModel? Target => Fish.MaxBy(UsualPoints);

    /// <summary>As it has to look to count.</summary>
    public AssetBundleEntryModel? PictureOf(ContestFishModel fish) => Wanted(fish.Fish)?.Model ?? fish.Fish.AssetModel;

    /// <summary>The look that a fish must have to count; none where each one counts.</summary>
    public virtual FishVariantContentModel? Wanted(FishContentModel fish) => null;

    /// <summary>What brings such a look; none where any will do.</summary>
    public virtual BaitModel? BaitFor(FishContentModel fish) => null;

    /// <summary>Why the player stands where he stands, as far as he can change it; none where there is nothing to say.</summary>
    public abstract string? Advice { get; }

    /// <summary>What a usual one brings, with the lure that the player has for it now.</summary>
    protected static float UsualPoints(ContestFishModel fish) =>
        Game.Instance.PlayerManager.Player.Backpack?.TryGetLure(fish.Fish.Lure?.Id)?.CurrentUpgrade.Points ?? 0;

    /// <summary>What the server says after a catch, or at any other time.</summary>
    protected void Rise(int score, int place)
    {
        Gain(score - Score);
        (Score, MyPlace) = (score, place);
    }

    public override string? NextAim =>
        IsViewer ? Phrasel.GetPhrasel("contests.viewer")
        : MyPlace == 0 ? Phrasel.GetPhrasel("contests.begin")
        : Next is { } next ? Phrasel.GetPhrasel("contests.next", next.Score - Score + 1, Label.Escape(next.Player.Name))
        : Phrasel.GetPhrasel("contests.first");

    public RankingRewardContentModel? RewardFor(int place) =>
        Rewards.FirstOrDefault(row => place >= row.MinPlace && place <= row.MaxPlace);

    internal static AssetBundleEntryModel? IconOf(string name) =>
        AssetBundleEntryModel.Create(new AssetBundle { bundleName = "icons", assetName = name });

    protected static int StarsOf(string? sizeId) => LiveContent.FindFishSizeCategory(sizeId)?.StarsCount ?? 0;

    protected static ContestEntryModel Entry(
        int place,
        int points,
        PlayerGeneralInfo who,
        ExtendedGearSimpleInfo? gear,
        PlayerProfileModel me
    )
    {
        bool isMe = who.id == me.Id;
        return new(place, points, isMe ? me : new(who), isMe)
        {
            Rod = RodModel.CreateFromRodInfo(gear?.rod, checkIfUnlocked: true),
            Perks = gear is null ? null : BasePerkModel.CreateFromSimpleExtendedGearInfo(gear),
        };
    }
}
