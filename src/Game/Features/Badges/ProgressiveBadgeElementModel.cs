/*
 * Holds one badge ready for drawing: the chosen pictures, the parsed colours, the progress and the
 * flags that views read. Both constructors fill it through Update, and its owner calls Update
 * again on the same object when the level or the value changes. Achieved, blocked and grey are not
 * stored but follow from the ratio, the level and IsCurrent. ShowWayTo may be called after Update
 * to aim the progress at the next level. The card model at the end adds a name and a description.
 */
using Tarnhook.Assets;
using Tarnhook.Features.Vanity;

namespace Tarnhook.Features.Badges;

/// <summary>One badge as it is drawn: its pictures and colours, and how far it is to the next level.</summary>
public sealed class ProgressiveBadgeElementModel : UpdatableModel
{
    public ProgressiveBadgeElementModel(
        ProgressiveBadgeLevelContentModel levelContentModel,
        VanityItemStatModel vanityItemStatModel,
        long value,
        int previousLevelThreshold,
        bool useLargeImages,
        bool isProfileOfCurrentPlayer,
        bool isCurrent,
        bool showLevelNumber,
        bool showProgressElement
    ) =>
        Update(
            levelContentModel,
            vanityItemStatModel,
            value,
            previousLevelThreshold,
            useLargeImages,
            isProfileOfCurrentPlayer,
            isCurrent,
            showLevelNumber,
            showProgressElement
        );

    /// <summary>Without progress.</summary>
    public ProgressiveBadgeElementModel(
        ProgressiveBadgeLevelContentModel levelContentModel,
        VanityItemStatModel vanityItemStatModel,
        bool useLargeImages,
        bool isProfileOfCurrentPlayer,
        bool isCurrent
    )
    {
        // The zeros stand for a progress that is not known. For a level whose threshold is 0 they
        // would still give a ratio of 1, and it would count as achieved; so the ratio is set back
        // to 0 afterwards.
        Update(
            levelContentModel,
            vanityItemStatModel,
            0,
            0,
            useLargeImages,
            isProfileOfCurrentPlayer,
            isCurrent,
            false,
            false
        );
        (ProgressLevelRatio, ShowProgress) = (0, false);
    }

    /// <summary>
    /// Declared with null! because Update sets it, together with the pictures, before either
    /// constructor is done.
    /// </summary>
    public ProgressiveBadgeLevelContentModel LevelContentModel { get; private set; } = null!;
    public AssetBundleEntryModel FrameImageModel { get; private set; } = null!;
    public AssetBundleEntryModel IconImageModel { get; private set; } = null!;
    public Colour FrameColor { get; private set; }
    public Colour IconColor { get; private set; }
    public int Level => LevelContentModel.Level;

    /// <summary>From the threshold before this level to its own.</summary>
    public float ProgressLevelRatio { get; private set; }

    /// <summary>The player is working for this level, or wears it.</summary>
    public bool IsCurrent { get; private set; }
    public bool IsProfileOfCurrentPlayer { get; private set; }
    /// <summary>
    /// Stays true unless the element was made by the constructor without progress. Update does not
    /// touch it.
    /// </summary>
    public bool ShowProgress { get; private set; } = true;
    public bool ShowLevelNumber { get; private set; }
    public bool ShowProgressElement { get; private set; }
    public bool IsDescending { get; private set; }

    /// <summary>The ring stays empty until it has been seen to fill.</summary>
    public bool SkipShowProgress { get; set; }

    /// <summary>
    /// The ratio is held between 0 and 1, so this means exactly full. After ShowWayTo the ratio
    /// speaks of the next level, and so does this.
    /// </summary>
    public bool IsAchieved => ProgressLevelRatio >= 1;
    /// <summary>
    /// Not a step made towards it, and not the level being worked for. A current level with a ratio
    /// of 0 is therefore not blocked.
    /// </summary>
    public bool IsBlocked => ProgressLevelRatio <= 0 && !IsCurrent;

    /// <summary>Nobody is proud of what everybody has.</summary>
    public bool IsGrey => Level == 1 || IsBlocked;

    public void Update(
        ProgressiveBadgeLevelContentModel levelContentModel,
        VanityItemStatModel vanityItemStatModel,
        long value,
        int previousLevelThreshold,
        bool useLargeImages,
        bool isProfileOfCurrentPlayer,
        bool isCurrent,
        bool showLevelNumber,
        bool showProgressElement
    )
    {
        // Held until all values are set, so that nobody draws the new pictures with the old
        // progress.
        Lock();
        LevelContentModel = levelContentModel;
        FrameImageModel = useLargeImages ? levelContentModel.LargeFrame : levelContentModel.SmallFrame;
        IconImageModel = useLargeImages ? levelContentModel.LargeIcon : levelContentModel.SmallIcon;
        (FrameColor, IconColor) = (Parse(levelContentModel.FrameColor), Parse(levelContentModel.IconColor));
        // Set before the ratio, and kept because ShowWayTo needs it later.
        IsDescending = vanityItemStatModel.ContentModel.Descending;
        // The share of the way from the previous threshold to this one. From 10 to 50 a value of
        // 30 gives 20 / 40 = .5. With falling thresholds, from 100 to 60, a value of 80 gives -20
        // / -40 = .5 as well. Values outside the way are cut to 0 or 1, and equal thresholds give
        // 1 instead of a division by zero.
        ProgressLevelRatio = CalculateProgressLevelRatio(
            value,
            previousLevelThreshold,
            levelContentModel.Threshold,
            IsDescending
        );
        (IsProfileOfCurrentPlayer, IsCurrent) = (isProfileOfCurrentPlayer, isCurrent);
        (ShowLevelNumber, ShowProgressElement) = (showLevelNumber, showProgressElement);
        Unlock();
    }

    /// <summary>The badge stays as it is; its bar leads to the next level.</summary>
    internal void ShowWayTo(ProgressiveBadgeLevelContentModel next, int previousLevelThreshold, long value)
    {
        // Only the ratio changes; level, pictures and colours remain those of the worn badge. The
        // next Update overwrites it, so this has to be called again after each one.
        ProgressLevelRatio = CalculateProgressLevelRatio(value, previousLevelThreshold, next.Threshold, IsDescending);
        NotifyChanged();
    }

    /// <summary>Where less is better the thresholds fall, and the same rule holds.</summary>
    public static float CalculateProgressLevelRatio(
        long valueSum,
        int previousLevelThreshold,
        int currentLevelThreshold,
        bool descending
    ) =>
        previousLevelThreshold == currentLevelThreshold
            ? 1
            : Math.Clamp(
                (valueSum - (float)previousLevelThreshold) / ((float)currentLevelThreshold - previousLevelThreshold),
                0,
                1
            );

    /// <summary>
    /// Null, empty or blank text gives white and does not reach Colour.Hex.
    /// </summary>
    static Colour Parse(string hex) => string.IsNullOrWhiteSpace(hex) ? Colour.White : Colour.Hex(hex);
}

/// <summary>A badge with its name, as cards show it.</summary>
public sealed class ProfileCardProgressiveBadgeElementModel(
    ProgressiveBadgeElementModel progressiveBadgeElementModel,
    string nameTranslationId,
    string descriptionTranslationId
) : UpdatableModel
{
    /// <summary>
    /// The three values are fixed when the card is made. What changes later changes inside this
    /// element, which does its own notifying.
    /// </summary>
    public ProgressiveBadgeElementModel ProgressiveBadgeElementModel => progressiveBadgeElementModel;
    public string NameTranslationId => nameTranslationId;
    public string DescriptionTranslationId => descriptionTranslationId;
}
