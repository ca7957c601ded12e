using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

/// <summary>Whether a survival is on.</summary>
public sealed class SurvivalAvailabilityModel : UpdatableModel
{
    string id = "";
    TimerTask? timerTask;

    /// <summary>In the past while it is not known.</summary>
    public TimeModel TimeToEnd { get; private set; } = TimeModel.FromSecondsFromNowPast(1);
    public bool IsAvailable => id.Length > 0;
    public SurvivalContentModel Content => LiveContent.GetSurvival(id)!;

    public void Update(CurrentSurvival record)
    {
        id = record.info?.id ?? "";
        TimeToEnd = record.timeToEndSpecified
            ? TimeModel.FromSecondsFromNow(record.timeToEnd)
            : TimeModel.FromSecondsFromNowPast(1);
        timerTask ??= TimerTask.Create(OnEnded, "SurvivalAvailabilityModelTimer", this);
        timerTask.Schedule(TimeToEnd.TimeToEnd);
        NotifyChanged();
    }

    void OnEnded()
    {
        id = "";
        NotifyChanged();
    }
}

/// <summary>A heart of a run, and whether it has just come or gone.</summary>
public sealed class SurvivalHeartModel(int number) : IModel
{
    /// <summary>From 1 on.</summary>
    public int Number => number;
    public bool IsOn { get; internal set; }
    public bool AnimateGain { get; internal set; }
    public bool AnimateLose { get; internal set; }
}

/// <summary>A step of a run: so many wins.</summary>
public sealed class SurvivalThresholdModel(SurvivalContentModel survival, int wins) : IModel
{
    public int WinsRequired => wins;

    /// <summary>None for a step without a reward.</summary>
    public SurvivalThresholdContentModel? Content { get; } =
        survival.Thresholds.FirstOrDefault(each => each.WinsRequired == wins);
    public SurvivalContentModel Survival => survival;
    public bool IsAchieved { get; internal set; }
    public bool AnimateAchieved { get; internal set; }

    /// <summary>Its reward came before the run was begun anew, and does not come again.</summary>
    public bool IsAchievedInPreviousSurvival { get; internal set; }
    public bool HasReward => Content is not null;
    public bool IsLast => wins == survival.MaxWins;
}

/// <summary>The player's run: wins, hearts, and what they bring.</summary>
public sealed class SurvivalModel : UpdatableModel
{
    const int Unlimited = -1;

    readonly HistoricVariable<int> historicWins = new(),
        historicLivesLeft = new();
    readonly PlayerProfileModel? playerProfile;
    List<ClaimableReward> rewardsToClaim = [];

    public SurvivalModel(SurvivalAvailabilityModel? availability = null, PlayerProfileModel? profile = null)
    {
        (Availability, playerProfile) = (availability ?? new(), profile);
        Availability.Register(NotifyChanged);
    }

    public SurvivalAvailabilityModel Availability { get; }
    public string Id { get; private set; } = "";
    public SurvivalContentModel Content { get; private set; } = null!;

    /// <summary>One for each win.</summary>
    public IReadOnlyList<SurvivalThresholdModel> Thresholds { get; private set; } = [];
    public IReadOnlyList<SurvivalHeartModel> Hearts { get; private set; } = [];
    public ShopBundleModel? ShopBundle { get; private set; }
    public int LifePurchasesLeft { get; private set; }
    public PriceContentModel? LifePrice { get; private set; }
    public bool ResultSharedToClanWall { get; private set; }
    public int WinStreak { get; private set; }
    public bool AllowReset { get; private set; }

    public TimeModel TimeToEnd => Availability.TimeToEnd;
    public int Wins => historicWins.Value;
    public int LivesLeft => historicLivesLeft.Value;
    public bool HasRewardsToClaim => rewardsToClaim.Count > 0;
    public bool IsFinished => Content is not null && Wins >= Content.MaxWins;
    public bool HasUnlimitedLifePurchases => LifePurchasesLeft == Unlimited;

    /// <summary>At once: a full set, as far as there are any left.</summary>
    public int MostLivesToBuy => HasUnlimitedLifePurchases ? Hearts.Count : Math.Min(Hearts.Count, LifePurchasesLeft);

    /// <summary>Not before the first win, while a new beginning gives the same for nothing.</summary>
    public bool CanBuyLife => !IsFinished && LivesLeft == 0 && LifePurchasesLeft != 0 && (Wins > 0 || !AllowReset);

    public bool CanShareResultToClanWall =>
        IsFinished && !ResultSharedToClanWall && playerProfile is { IsInClan: true };
    public SkirmishContentModel Skirmish => Content.Skirmish;
    public string TranslationId => Content.TranslationId;

    /// <summary>The one whose reward comes next, or the last that had one.</summary>
    public SurvivalThresholdModel? NextReward =>
        Thresholds.FirstOrDefault(each => each.HasReward && each.WinsRequired > Wins)
        ?? Thresholds.LastOrDefault(each => each.HasReward);

    /// <summary>Of a longer run than there is room for one sees the part around the next match.</summary>
    /// <param name="most">Steps that are seen at once.</param>
    /// <returns>The place of the first one.</returns>
    public int FirstInSight(int most) => Math.Clamp(Wins - most / 2, 0, Math.Max(0, Thresholds.Count - most));

    void Init(string id)
    {
        (Id, Content) = (id, LiveContent.GetSurvival(id)!);
        Thresholds =
        [
            .. Enumerable.Range(1, Content.MaxWins).Select(wins => new SurvivalThresholdModel(Content, wins)),
        ];
        Hearts = [.. Enumerable.Range(1, Content.MaxLives).Select(number => new SurvivalHeartModel(number))];
    }

    public void Update(SurvivalInfo info, OfferedBundleManager? bundles)
    {
        if (info.id != Id)
            Init(info.id!);
        historicWins.Update(info.wins);
        historicLivesLeft.Update(info.livesLeft);
        foreach (var step in Thresholds)
        {
            step.IsAchieved = Wins >= step.WinsRequired;
            step.IsAchievedInPreviousSurvival =
                !IsFinished && step.Content is { } content && info.reachedThresholds.Contains(content.Id);
        }
        foreach (var heart in Hearts)
            heart.IsOn = LivesLeft >= heart.Number;
        LifePurchasesLeft = info.lifePurchasesLeft;
        LifePrice = string.IsNullOrEmpty(info.currentThresholdId)
            ? Content.GetLifePrice(info.lifePriceId)
            : Content.Thresholds.FirstOrDefault(each => each.Id == info.currentThresholdId)?.GetPrice(info.lifePriceId);
        (ResultSharedToClanWall, WinStreak) = (info.resultSharedToClanWall, info.winStreak);
        rewardsToClaim.AddRange(info.rewardsToClaim);
        ShopBundle = bundles?.ShopBundles.FirstOrDefault(bundle => bundle.Id == Content.ShopBundleId);
        AllowReset = info.progressResetsLeft > 0;
        NotifyChanged();
    }

    public List<ClaimableReward> GetRewardsToClaimAndClear()
    {
        var all = rewardsToClaim;
        rewardsToClaim = [];
        return all;
    }

    /// <summary>Marks what has been reached since it was last shown, and answers the wins of then.</summary>
    public int PrepareThresholdsAnimation()
    {
        int before = historicWins.GetPreviousAndForget();
        foreach (var step in Thresholds)
            step.AnimateAchieved = before < step.WinsRequired && Wins >= step.WinsRequired;
        return before;
    }

    /// <inheritdoc cref="PrepareThresholdsAnimation"/>
    public void PrepareHeartsAnimation()
    {
        int before = historicLivesLeft.GetPreviousAndForget();
        foreach (var heart in Hearts)
        {
            heart.AnimateGain = before < heart.Number && LivesLeft >= heart.Number;
            heart.AnimateLose = before >= heart.Number && LivesLeft < heart.Number;
        }
    }
}
