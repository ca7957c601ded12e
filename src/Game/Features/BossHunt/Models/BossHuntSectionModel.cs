using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Protocol;
using static Tarnhook.Features.BossHunt.BossHuntMilestoneModel;

namespace Tarnhook.Features.BossHunt;

/// <summary>
/// A stretch of the path: how far the player is, and how far he was when he saw it last. A window shows the way from one to
/// the other, and then says so.
/// </summary>
public sealed class BossHuntSectionModel : UpdatableModel
{
    readonly BossHuntSectionContentModel content;
    readonly int span;
    bool isFeaturedBossNew;
    bool isKnown;

    public BossHuntSectionModel(
        BossHuntSectionContentModel content,
        int index,
        BossHuntBossContentModel? featuredBoss,
        BossHuntSectionInfo info,
        BossHuntSectionModel? next,
        bool isLast
    )
    {
        if (content.Milestones.Count == 0)
            throw new ArgumentException($"The stretch {content.Id} leads nowhere");
        (this.content, Index, FeaturedBoss, IsLastSection) = (content, index, featuredBoss, isLast);
        int last = content.Milestones.Count - 1;
        Milestones =
        [
            .. content.Milestones.Select(
                (each, i) =>
                    new BossHuntMilestoneModel(
                        each,
                        i == 0 ? MilestoneType.First
                            : i == last ? MilestoneType.Last
                            : MilestoneType.Default,
                        FeaturedBossIcon,
                        next?.FeaturedBossIcon
                    )
            ),
        ];
        span = Milestones[^1].OriginalPoints - Milestones[0].OriginalPoints;
        Apply(info, 0);
    }

    public int Index { get; }
    public string Id => content.Id;
    public bool IsLastSection { get; }

    /// <summary>The player has come to its first milestone.</summary>
    public bool IsUnlocked { get; set; }
    public bool IsCompleted { get; set; }
    public IReadOnlyList<BossHuntBetContentModel> Bets => content.Bets;
    public string CurrentBetId { get; set; } = "";
    public AssetBundleEntryModel? Background => content.Background;
    public BossHuntBossContentModel? FeaturedBoss { get; }
    public string? FeaturedBossId => FeaturedBoss?.Id;
    public AlbumMaterialSettingsContentModel? FeaturedBossMaterialSettings =>
        LiveContent.FindAlbumMaterialSettings(content.FeaturedBossMaterialId);
    public AssetBundleEntryModel? FeaturedBossIcon => FeaturedBoss?.Assets.Icon;

    /// <summary>Whoever may bite here.</summary>
    public IReadOnlyList<string> Bosses => content.Bosses;

    /// <summary>The player has never caught it.</summary>
    public bool IsFeaturedBossNew
    {
        get => isFeaturedBossNew;
        set => UpdateValue(ref isFeaturedBossNew, value);
    }

    public IReadOnlyList<BossHuntMilestoneModel> Milestones { get; }
    public bool Repeatable => content.Repeatable;

    /// <summary>0 and 1 mean the first time.</summary>
    public int RepetitionNo { get; set; }
    public int PreviousRepetitionNo { get; set; }

    /// <summary>What is shown belongs to an earlier time.</summary>
    public bool RequireRepeat => Repeatable && PreviousRepetitionNo < RepetitionNo;
    public long MinSectionPoints => Milestones[0].Points;
    public long MaxSectionPoints => Milestones[^1].Points;
    public long PlayerPoints { get; set; }
    public long PlayerPreviousPoints { get; set; }

    /// <summary>Along the stretch, from 0 to 1.</summary>
    public float Progress { get; set; }
    public float PreviousProgress { get; set; }
    public PlayerProfileModel? PlayerProfileModel { get; set; }
    public bool HasBossPass { get; set; }

    /// <summary>What is new is measured on the old thresholds, so that the old time is first shown to its end.</summary>
    public void Update(
        BossHuntSectionInfo info,
        PlayerProfileModel profile,
        long points,
        long previousPoints,
        bool hasBossPass
    )
    {
        (PlayerProfileModel, HasBossPass) = (profile, hasBossPass);
        Apply(info, points);
        // The first state is no news. After it only who has shown the news moves what counts as shown.
        if (!isKnown)
            Show();
        isKnown = true;
        (PlayerPreviousPoints, PlayerPoints) = (previousPoints, points);
        Open();
        (PreviousProgress, Progress) = (GetProgress(previousPoints), GetProgress(points));
        NotifyChanged();
    }

    void Apply(BossHuntSectionInfo info, long points)
    {
        CurrentBetId = info.currentBetId ?? "";
        RepetitionNo = info.repetitionNo;
        int accumulation = RepetitionNo < 2 ? 0 : span * (RepetitionNo - 1);
        foreach (var milestone in Milestones)
            milestone.Update(points, accumulation);
    }

    void Show()
    {
        PreviousRepetitionNo = RepetitionNo;
        foreach (var milestone in Milestones)
            milestone.RefreshPreviousPoints();
    }

    void Open() =>
        (IsUnlocked, IsCompleted) = (
            PlayerPoints >= Milestones[0].PreviousPoints,
            PlayerPoints >= Milestones[^1].PreviousPoints
        );

    float GetProgress(long points)
    {
        if (points <= Milestones[0].PreviousPoints)
            return 0;
        if (points >= Milestones[^1].PreviousPoints)
            return 1;
        int i = Milestones.Count - 2;
        while (Milestones[i].PreviousPoints > points)
            i--;
        var (from, to) = (Milestones[i], Milestones[i + 1]);
        return from.DisplayPosition
            + (float)(points - from.PreviousPoints)
                / (to.PreviousPoints - from.PreviousPoints)
                * (to.DisplayPosition - from.DisplayPosition);
    }

    /// <summary>All has been shown.</summary>
    public void RefreshPreviousPoints()
    {
        Show();
        Open();
        PreviousProgress = Progress = GetProgress(PlayerPoints);
        PlayerPreviousPoints = PlayerPoints;
    }

    /// <summary>The old time has been shown to its end: the new one begins.</summary>
    public void RefreshForRepeat()
    {
        Show();
        Open();
        (PreviousProgress, Progress) = (0, GetProgress(PlayerPoints));
        PlayerPreviousPoints = Milestones[0].PreviousPoints;
    }

    public void UpdateHasBossPass(bool has)
    {
        HasBossPass = has;
        NotifyChanged();
    }
}
