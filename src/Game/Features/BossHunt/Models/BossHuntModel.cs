using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.BossHunt;

/// <summary>A hunt as it stands, and as the player has seen it last.</summary>
public sealed class BossHuntModel : UpdatableModel
{
    const string BOSS_NAME = "Boss_fish_name";

    readonly BossHuntContentModel content;
    readonly BossHuntBossContentModel introductionBoss;

    /// <summary>Of the stretches in what the server tells. One without a design isn't shown, but has its place there.</summary>
    readonly IReadOnlyList<int> places;
    bool isKnown;

    public BossHuntModel(
        BossHuntContentModel content,
        BossHuntSegmentContentModel segment,
        BossHuntBossContentModel introductionBoss,
        IReadOnlyList<BossHuntSectionContentModel> sections,
        IReadOnlyList<BossHuntBossContentModel?> featuredBosses,
        IEnumerable<BossHuntBossContentModel> rareBosses,
        ResourceModel ticketResource,
        BossHuntBossPassContentModel? bossPass,
        RewardContentModel? bossPassReward,
        BossHuntInfo info
    )
    {
        (this.content, SegmentContentModel, this.introductionBoss) = (content, segment, introductionBoss);
        places =
        [
            .. segment
                .SectionIds.Index()
                .Where(place => sections.Any(section => section.Id == place.Item))
                .Select(place => place.Index),
        ];
        Description = Phrasel.GetPhrasel(content.DescriptionId);
        SectionModels = CreateSections(sections, featuredBosses, info);
        PreviousSectionModel = CurrentSectionModel = FindSection(info.currentSectionId);
        RareBosses = [.. rareBosses];
        TicketResourceModel = ticketResource;
        if (bossPass is not null && bossPassReward is not null)
            BossHuntBossPassModel = new(this, bossPass, bossPassReward);
        Points = (int)info.points;
    }

    public string Id => content.Id;
    public string Description { get; }
    public AssetBundleEntryModel? Icon => content.Icon;
    public AssetBundleEntryModel? Thumbnail => content.Thumbnail;
    public int ShowPriority => content.Priority;

    /// <summary>It is on.</summary>
    public bool IsValid => BossHuntEventModel is { Status.State: EventState.Active };

    /// <summary>None where nobody has said when it ends.</summary>
    public TimeModel? EndTimeModel =>
        BossHuntEventModel is { Status.IsInfiniteEvent: false } known ? known.EndTimeModel : null;
    public BossHuntSegmentContentModel SegmentContentModel { get; }

    /// <summary>From the first one on.</summary>
    public IReadOnlyList<BossHuntSectionModel> SectionModels { get; }
    public BossHuntSectionModel? CurrentSectionModel { get; private set; }

    /// <summary>Where the player stands: who is through with all of them, at the end of the last one.</summary>
    public BossHuntSectionModel? OwnSection => CurrentSectionModel ?? SectionModels.LastOrDefault();

    /// <summary>As it was shown last, like <see cref="PreviousPoints"/>.</summary>
    public BossHuntSectionModel? PreviousSectionModel { get; private set; }

    /// <summary>A stretch that begins anew is no end, also while the player has yet to see that.</summary>
    public bool IsComplete => CurrentSectionModel is null or { IsCompleted: true, RequireRepeat: false };
    public IReadOnlyList<BossHuntBossContentModel> RareBosses { get; }

    /// <summary>Where the player is, it need not be the boss that he sees. The rare ones have a button of their own.</summary>
    public bool OthersBite =>
        CurrentSectionModel is { FeaturedBossId: { } shown } here
        && here.Bosses.Except(RareBosses.Select(boss => boss.Id)).Any(boss => boss != shown);

    /// <summary>The player has never caught the boss of that stretch, and can meet it where he is.</summary>
    public bool StillBites(BossHuntSectionModel? section) =>
        section is { IsFeaturedBossNew: true, FeaturedBossId: { } boss }
        && CurrentSectionModel?.Bosses.Contains(boss) == true;

    public int Points { get; private set; }
    public int PreviousPoints { get; private set; }
    public PlayerProfileModel? PlayerProfileModel { get; private set; }

    /// <summary>None where there is no pass to be had.</summary>
    public BossHuntBossPassModel? BossHuntBossPassModel { get; }
    public bool BossPassBought { get; private set; }
    public ResourceModel TicketResourceModel { get; }

    /// <summary>The event that it is; none until that has been made.</summary>
    public BossHuntEventModel? BossHuntEventModel { get; set; }

    /// <summary>The one that comes next; the first one also before the hunt begins.</summary>
    public BossHuntBossContentModel Boss => CurrentSectionModel?.FeaturedBoss ?? introductionBoss;
    public string Title => GetTitle(Boss);
    public string IntroTitle => GetTitle(introductionBoss);
    public BossHuntRankingsModel Rankings { get; set; } = BossHuntRankingsModel.MakeNoRankingsModel();

    string GetTitle(BossHuntBossContentModel boss)
    {
        var text = DynamicTextBuilder.CreateFromPhraselId(content.TitleId);
        text.AddParameter(BOSS_NAME, boss.NameId);
        return text.Text;
    }

    /// <summary>From the last one on, as each shows who waits in the next.</summary>
    List<BossHuntSectionModel> CreateSections(
        IReadOnlyList<BossHuntSectionContentModel> contents,
        IReadOnlyList<BossHuntBossContentModel?> bosses,
        BossHuntInfo info
    )
    {
        var sections = new List<BossHuntSectionModel>();
        for (int i = contents.Count - 1; i >= 0; i--)
            sections.Insert(
                0,
                new(
                    contents[i],
                    i,
                    string.IsNullOrEmpty(contents[i].FeaturedBossId)
                        ? null
                        : bosses.FirstOrDefault(boss => boss?.Id == contents[i].FeaturedBossId),
                    GetInfo(info, i),
                    sections.FirstOrDefault(),
                    i == contents.Count - 1
                )
            );
        return sections;
    }

    /// <summary>They belong together by their places.</summary>
    BossHuntSectionInfo GetInfo(BossHuntInfo info, int index) =>
        info.sections.ElementAtOrDefault(places[index]) ?? new();

    BossHuntSectionModel? FindSection(string? id) => SectionModels.FirstOrDefault(section => section.Id == id);

    public void Update(BossHuntInfo info, PlayerProfileModel profile)
    {
        PlayerProfileModel = profile;
        Points = (int)info.points;
        // The first state is no news. After it only the window that has shown the news moves what counts as shown.
        if (!isKnown)
            PreviousPoints = Points;
        BossPassBought = info.bossPassBought;
        foreach (var section in SectionModels)
            section.Update(GetInfo(info, section.Index), profile, Points, PreviousPoints, BossPassBought);
        CurrentSectionModel = FindSection(info.currentSectionId);
        if (!isKnown)
            PreviousSectionModel = CurrentSectionModel;
        isKnown = true;
        NotifyChanged();
    }

    /// <summary>The player has seen how far he has come.</summary>
    public void RefreshPreviousPoints()
    {
        (PreviousSectionModel, PreviousPoints) = (CurrentSectionModel, Points);
        foreach (var section in SectionModels)
            section.RefreshPreviousPoints();
    }

    public BossHuntSectionModel? GetNextSection(BossHuntSectionModel section) =>
        SectionModels.SkipWhile(each => each != section).Skip(1).FirstOrDefault();

    public void UnlockBossPass()
    {
        BossPassBought = true;
        foreach (var section in SectionModels)
            section.UpdateHasBossPass(BossPassBought);
        NotifyChanged();
    }
}
