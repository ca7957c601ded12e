/*
 * Keeps everything a profile shows of one badge: the drawn badge, an entry for each level, and
 * which entries are current, previous and first to be opened. The constructor fills it through
 * Take and then registers with the badge and its statistic; from then on a change of either runs
 * Update, which repeats Take under a lock. Elements and entries are updated in place, so those who
 * hold one need not fetch it again. Each entry works out whether an upgrade or a reward is
 * waiting, and the badge adds these up for its notification. Dispose ends both registrations.
 */
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vanity;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Badges;

/// <summary>One badge of a profile: the level that is worn, the one that comes next, and what waits to be collected.</summary>
public sealed class ProfileWindowProgressiveBadgeElementModel : UpdatableModel, IAmountNotification
{
    public ProfileWindowProgressiveBadgeElementModel(
        ProgressiveBadgeModel progressiveBadgeModel,
        VanityItemStatModel vanityItemStatModel,
        bool isProfileOfCurrentPlayer,
        bool showProgressElement,
        bool showLevelNumber
    )
    {
        ProgressiveBadgeModel = progressiveBadgeModel;
        VanityItemStatModel = vanityItemStatModel;
        IsProfileOfCurrentPlayer = isProfileOfCurrentPlayer;
        (ShowProgressElement, ShowLevelNumber) = (showProgressElement, showLevelNumber);
        // Runs before the registrations, so that the properties declared with null! are filled
        // before a change can arrive or a caller can read them.
        Take();
        progressiveBadgeModel.Register(Update);
        vanityItemStatModel.Register(Update);
    }

    public ProgressiveBadgeModel ProgressiveBadgeModel { get; }
    public VanityItemStatModel VanityItemStatModel { get; }
    public bool IsProfileOfCurrentPlayer { get; }
    public bool ShowLevelNumber { get; }
    public bool ShowProgressElement { get; }
    /// <summary>
    /// The id of the statistic, not of the badge.
    /// </summary>
    public string Id => VanityItemStatModel.Id;
    public VanityStatType StatType => ProgressiveBadgeModel.Type;

    /// <summary>As the profile draws it.</summary>
    public ProgressiveBadgeElementModel ProgressiveBadgeElementModel { get; private set; } = null!;

    /// <summary>The player works for it; somebody else has it.</summary>
    public ProgressiveBadgeLevelContentModel CurrentLevel { get; private set; } = null!;
    public List<ProgressiveBadgeElementModel> LevelElementModels { get; } = [];
    public List<ProgressiveBadgeLevelElementAndButtonModel> LevelElementAndButtonModels { get; } = [];
    public ProgressiveBadgeLevelElementAndButtonModel CurrentLevelElementAndButtonModel { get; private set; } = null!;
    public ProgressiveBadgeLevelElementAndButtonModel? PreviousLevelElementAndButtonModel { get; private set; }

    /// <summary>With which the levels begin when they are opened.</summary>
    public ProgressiveBadgeLevelElementAndButtonModel StartLevelElementAndButtonModel { get; private set; } = null!;

    /// <summary>
    /// While the current level is the first there is no previous entry, and the answer is false
    /// whatever the entries say. Take relies on this too and must set the previous entry before it
    /// asks.
    /// </summary>
    public bool HasPendingUpgradeOrReward() =>
        PreviousLevelElementAndButtonModel is not null
        && LevelElementAndButtonModels.Exists(level => level.HasPendingUpgradeOrReward());

    /// <summary>
    /// Each entry gives 0 or 1, so three levels with something to collect give 3. On somebody
    /// else's profile there is nothing for the player to collect.
    /// </summary>
    public int GetAmountNotification() =>
        IsProfileOfCurrentPlayer ? LevelElementAndButtonModels.Sum(level => level.GetAmountNotification()) : 0;

    public override void Dispose()
    {
        base.Dispose();
        ProgressiveBadgeModel.Unregister(Update);
        VanityItemStatModel.Unregister(Update);
    }

    void Update()
    {
        // Take changes many properties one by one, and halfway through the current level may be
        // new while its entry is still the old one. The lock keeps the change together until all
        // of them fit.
        Lock();
        Take();
        Unlock();
    }

    void Take()
    {
        // Sorted because the code below takes levels[0] as the lowest and levels[^1] as the
        // highest. A badge without levels would fail here.
        var levels = ProgressiveBadgeModel.ContentModel.Levels.OrderBy(level => level.Level).ToList();
        // The player's own badge goes by the live progress. For somebody else only the level id
        // and the value stored with the statistic are used.
        var (worn, value) = IsProfileOfCurrentPlayer
            ? (ProgressiveBadgeModel.LastAchievedLevelModel?.ContentModel, ProgressiveBadgeModel.Progress)
            : (
                levels.Find(level => level.Id == VanityItemStatModel.ProgressiveBadgeLevelId),
                VanityItemStatModel.Value
            );
        // Nothing achieved yet, or an id that is not among the levels: the first level is worn.
        worn ??= levels[0];
        // For the player this is the level being worked for, or the last one when none is left.
        // For others it is simply the worn one.
        CurrentLevel = IsProfileOfCurrentPlayer
            ? ProgressiveBadgeModel.CurrentLevelModel?.ContentModel ?? levels[^1]
            : worn;
        // The nearest level below the current one, thanks to the sorting. At the first level it is
        // null, and the first threshold then serves as the start of the way.
        var previous = levels.FindLast(level => level.Level < CurrentLevel.Level);
        var first = levels[0].Threshold;
        // Take thresholds 0, 10 and 50 and an own value of 30: level 2 is worn, level 3 is current
        // and level 2 is also the previous one. Draw then measures from 10 to 10 and gives 1;
        // ShowWayTo replaces that with (30 - 10) / (50 - 10) = .5. With the last level reached
        // ShowWayTo is skipped and the full bar remains.
        ProgressiveBadgeElementModel = Draw(
            ProgressiveBadgeElementModel,
            worn,
            value,
            previous?.Threshold ?? first,
            false,
            IsProfileOfCurrentPlayer,
            true,
            ShowLevelNumber,
            ShowProgressElement
        );
        // The worn level is done; what the player wants to know is how far the next one is.
        if (IsProfileOfCurrentPlayer && ProgressiveBadgeModel.CurrentLevelModel is not null)
            ProgressiveBadgeElementModel.ShowWayTo(CurrentLevel, previous?.Threshold ?? first, value);
        // Needs CurrentLevel, and must run before the lookups below: on the first call the list of
        // entries is still empty.
        TakeLevels(value, first);
        // Must be found, so the badge's LevelModels have to contain each level that can become
        // current.
        CurrentLevelElementAndButtonModel = Entry(CurrentLevel)!;
        PreviousLevelElementAndButtonModel = Entry(previous);
        StartLevelElementAndButtonModel = CurrentLevelElementAndButtonModel;
        if (!HasPendingUpgradeOrReward())
            return;
        CurrentLevelElementAndButtonModel.ElementModel.SkipShowProgress = true;
        // The levels open at the previous one only if that one itself is unclaimed. With level 4
        // current and only level 2 waiting, they still open at level 4.
        if (PreviousLevelElementAndButtonModel is { ProgressiveBadgeLevelModel.RewardsClaimed: false } reached)
        {
            reached.ElementModel.SkipShowProgress = true;
            StartLevelElementAndButtonModel = reached;
        }
    }

    /// <summary>
    /// The first call creates an element and an entry for each level, later calls refresh them by
    /// index. LevelModels must therefore keep its order, and that order must rise by level, since
    /// each threshold is the start for the next. Thresholds 0, 10 and 50 with a value of 30 give 1,
    /// 1 and .5.
    /// </summary>
    void TakeLevels(long value, int threshold)
    {
        var states = ProgressiveBadgeModel.LevelModels;
        for (int i = 0; i < states.Count; i++)
        {
            var level = states[i].ContentModel;
            // The levels are drawn large and as the player's own, also on somebody else's profile.
            var drawn = Draw(
                LevelElementModels.ElementAtOrDefault(i),
                level,
                value,
                threshold,
                true,
                true,
                level.Level == CurrentLevel.Level,
                true,
                true
            );
            // Moved on only after the drawing, which needs the threshold of the level before.
            threshold = level.Threshold;
            if (i < LevelElementModels.Count)
            {
                // Draw has already refreshed the element that this entry holds; only the value is
                // left to pass on.
                LevelElementAndButtonModels[i].Update(value);
                continue;
            }
            LevelElementModels.Add(drawn);
            LevelElementAndButtonModels.Add(
                new(states[i], drawn, value, ProgressiveBadgeModel.ContentModel)
                {
                    IsLastElement = i == states.Count - 1,
                }
            );
        }
    }

    /// <summary>
    /// Hands back the same object once there is one. The entries have registered with their element
    /// and would hear nothing more from a replacement.
    /// </summary>
    ProgressiveBadgeElementModel Draw(
        ProgressiveBadgeElementModel? drawn,
        ProgressiveBadgeLevelContentModel level,
        long value,
        int previousThreshold,
        bool isLarge,
        bool isOwn,
        bool isCurrent,
        bool showLevelNumber,
        bool showProgressElement
    )
    {
        if (drawn is null)
            return new(
                level,
                VanityItemStatModel,
                value,
                previousThreshold,
                isLarge,
                isOwn,
                isCurrent,
                showLevelNumber,
                showProgressElement
            );
        drawn.Update(
            level,
            VanityItemStatModel,
            value,
            previousThreshold,
            isLarge,
            isOwn,
            isCurrent,
            showLevelNumber,
            showProgressElement
        );
        return drawn;
    }

    ProgressiveBadgeLevelElementAndButtonModel? Entry(ProgressiveBadgeLevelContentModel? level) =>
        LevelElementAndButtonModels.Find(entry => entry.ProgressiveBadgeLevelModel.Id == level?.Id);
}

/// <summary>One level of a badge among its others.</summary>
public sealed class ProgressiveBadgeLevelElementAndButtonModel : UpdatableModel, IAmountNotification
{
    readonly ProgressiveBadgeContentModel contentModel;
    bool isSelected;
    /// <summary>
    /// As counted, even beyond the threshold. With a threshold of 10 and 30 counted, Value gives
    /// 10, but 30 on the last level. Where less is better, 7 counted against 10 likewise gives 10.
    /// </summary>
    long valueUnclamped;

    public ProgressiveBadgeLevelElementAndButtonModel(
        ProgressiveBadgeLevelModel progressiveBadgeLevelModel,
        ProgressiveBadgeElementModel progressiveBadgeElementModel,
        long value,
        ProgressiveBadgeContentModel contentModel
    )
    {
        ProgressiveBadgeLevelModel = progressiveBadgeLevelModel;
        ElementModel = progressiveBadgeElementModel;
        valueUnclamped = value;
        this.contentModel = contentModel;
        // Changes of the level, such as a claimed reward, and of its drawing are passed on as
        // changes of this entry, so a view has to observe only one model.
        progressiveBadgeLevelModel.Register(NotifyChanged);
        progressiveBadgeElementModel.Register(NotifyChanged);
    }

    public ProgressiveBadgeLevelModel ProgressiveBadgeLevelModel { get; }
    public ProgressiveBadgeElementModel ElementModel { get; }
    public ProgressiveBadgeContentModel Badge => contentModel;
    public bool IsLastElement { get; init; }
    public bool IsSelected
    {
        get => isSelected;
        set => UpdateValue(ref isSelected, value);
    }

    public RewardContentModel? Reward => ProgressiveBadgeLevelModel.ContentModel.Reward;
    public bool HasReward => Reward is not null;
    public int Threshold => ProgressiveBadgeLevelModel.ContentModel.Threshold;

    /// <summary>Everybody begins with the first level. Where less is better, the last one may be at nought.</summary>
    public bool HasThreshold => Threshold > 0 || ElementModel.Level > 1;
    public string LevelNameTranslationId => ProgressiveBadgeLevelModel.ContentModel.LevelNameTranslationId;

    /// <summary>What has gone beyond a level counts for the next; only the last one shows all of it.</summary>
    public long Value =>
        !IsLastElement && (ElementModel.IsDescending ? valueUnclamped < Threshold : valueUnclamped > Threshold)
            ? Threshold
            : valueUnclamped;

    public void Update(long value)
    {
        valueUnclamped = value;
        NotifyChanged();
    }

    /// <summary>
    /// The first level is left out because nobody has to reach it.
    /// </summary>
    public bool HasPendingUpgrade() =>
        !ProgressiveBadgeLevelModel.RewardsClaimed && ElementModel is { Level: not 1, IsAchieved: true };

    /// <summary>
    /// Unlike an upgrade this can hold for the first level as well, if it has a reward.
    /// </summary>
    public bool HasUnclaimedReward() =>
        !ProgressiveBadgeLevelModel.RewardsClaimed && ElementModel.IsAchieved && HasReward;

    public bool HasPendingUpgradeOrReward() => HasPendingUpgrade() || HasUnclaimedReward();

    public int GetAmountNotification()
    {
        // With neither flag set, both kinds count; otherwise only the kinds that are set. A
        // reached, unclaimed level 3 without a reward gives 1 with no flags, but 0 if only the
        // reward flag is set. An upgrade and a reward together still give 1.
        var (update, reward) = (contentModel.UpdateNotification, contentModel.RewardNotification);
        if (!update && !reward)
            return HasPendingUpgradeOrReward() ? 1 : 0;
        return (update && HasPendingUpgrade()) || (reward && HasUnclaimedReward()) ? 1 : 0;
    }
}
