using Tarnhook.Content;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>The look of one star in a row.</summary>
public enum StarState
{
    ACTIVE = 0,
    DISABLED = 1,
    LAST_STAR = 2,

    /// <summary>The next upgrade brings it.</summary>
    UPGRADE = 3,
    LAST_STAR_DISABLED = 4,
    LAST_STAR_UPGRADE = 5,
    NEW_STAR = 6,
}

/// <summary>One star of a row.</summary>
public sealed record StarModel(StarState State, bool IsLast, bool AllowNewStar) : IModel;

/// <summary>How many stars there are, were and will be.</summary>
public sealed class StarsModel(
    int maxStars = StarsModel.NOT_SET,
    int currentStars = 0,
    int newStars = StarsModel.NOT_SET
) : IModel
{
    public const int NOT_SET = -1;

    public int CurrentStarsCount { get; set; } = currentStars;
    public int StarsToAnimateCount { get; set; }
    public int UpgradableStarsCount { get; set; }
    public int NewStars => newStars;
    public int MaxStars => maxStars;
    public bool IsMaxSet => maxStars != NOT_SET;

    /// <summary>One model for each place of the row.</summary>
    /// <param name="usualCount">From this place on the stars are the last ones.</param>
    public List<StarModel> Create(int count, int usualCount = StarRow.Usual, bool allowNewStar = false)
    {
        var stars = new List<StarModel>();
        for (int i = 0; i < count; i++)
        {
            bool isLast = i >= usualCount,
                isActive = i < CurrentStarsCount,
                isUpgrade = !isActive && i < CurrentStarsCount + UpgradableStarsCount,
                isNew = isActive && allowNewStar && NewStars != NOT_SET && i >= CurrentStarsCount - NewStars;
            var state = isUpgrade
                ? isLast
                    ? StarState.LAST_STAR_UPGRADE
                    : StarState.UPGRADE
                : isNew
                    ? StarState.NEW_STAR
                    : isActive
                        ? isLast
                            ? StarState.LAST_STAR
                            : StarState.ACTIVE
                        : isLast
                            ? StarState.LAST_STAR_DISABLED
                            : StarState.DISABLED;
            stars.Add(new(state, isLast, allowNewStar));
        }
        return stars;
    }
}

/// <summary>A star that can appear.</summary>
public sealed class LevelStarElement : BaseElement<StarModel>
{
    [States("ACTIVE", "DISABLED", "LAST_STAR", "UPGRADE", "LAST_STAR_DISABLED", "LAST_STAR_UPGRADE", "NEW_STAR")]
    public required TarnhookStateSwitch starStateSwitch;
    public required Sequence newAnimation;

    /// <summary>For the last star of a row.</summary>
    public required Sequence upgradeAnimation;

    /// <summary>Ends when the star has its new look, also when it is hidden meanwhile.</summary>
    public async Task AnimateNewStar()
    {
        starStateSwitch.ChangeState(nameof(StarState.DISABLED));
        await (Model.IsLast ? upgradeAnimation : newAnimation).PlayAsync();
        if (!IsDestroyed)
            starStateSwitch.ChangeState(GetNewStarState().ToString());
    }

    public StarState GetNewStarState() =>
        (Model.IsLast, Model.AllowNewStar) switch
        {
            (true, true) => StarState.LAST_STAR_UPGRADE,
            (true, false) => StarState.LAST_STAR,
            (false, true) => StarState.NEW_STAR,
            _ => StarState.UPGRADE,
        };

    protected override void OnModelChanged(StarModel? oldModel, StarModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        starStateSwitch.ChangeState(newModel.State.ToString());
    }

    protected override void WhenDisabled()
    {
        newAnimation.Complete();
        upgradeAnimation.Complete();
        base.WhenDisabled();
    }
}

/// <summary>A row of stars that animates the newest of them.</summary>
public sealed class StarsView : BaseView<StarsModel>
{
    public required ViewContainer starsContainer;
    public int DefaultStarCount = StarRow.Usual;
    public bool AllowNewStar;

    /// <summary>One star for each size that a fish can have, less those that need the village's baits.</summary>
    internal static int GetMaxStarsCount(int usual) =>
        LiveContent.IsInitialized && LiveContent.AllFishSizeCategories.Count is > 0 and var sizes
            ? sizes
                - (
                    LiveContent.VillageSettings is { Enabled: false } village
                        ? village.StarsToHideIfVillageIsDisabled
                        : 0
                )
            : usual;

    public async Task AnimateStars()
    {
        List<LevelStarElement> coming = [];
        for (int i = Math.Max(0, Model.CurrentStarsCount - Model.StarsToAnimateCount); i < Model.CurrentStarsCount; i++)
            if (starsContainer.TryGetCreateElement(i, out var star))
                coming.Add(star.Element.Get<LevelStarElement>()!);
        // Each is dark until its turn comes.
        foreach (var star in coming)
            star.starStateSwitch.ChangeState(nameof(StarState.DISABLED));
        foreach (var star in coming)
            if (!IsDestroyed)
                await star.AnimateNewStar();
    }

    protected override void OnModelChanged(StarsModel? oldModel, StarsModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        starsContainer.Setup(
            new TkUniformListAdapter<StarModel>(
                StarElements.Star,
                newModel.Create(
                    newModel.IsMaxSet ? newModel.MaxStars : GetMaxStarsCount(DefaultStarCount),
                    DefaultStarCount,
                    AllowNewStar
                )
            )
        );
    }
}

/// <summary>Rows of stars: <c>ui.Put(StarElements.Row, Top(48)).Setup(new StarsModel(5, 3))</c>.</summary>
public static class StarElements
{
    static readonly PaintEffect dark = PaintEffect.Silhouette(Colour.Hex("#0A2A38"));
    static readonly PaintEffect coming = PaintEffect.Silhouette(Colour.Hex("#C0E66C"));

    /// <summary>For a <see cref="StarModel"/>.</summary>
    public static readonly Template<LevelStarElement> Star = new(
        "shared/star",
        ui =>
        {
            ui.Place(Centre(44, 44));
            var star = ui.Icon(Fill, "star");
            return new()
            {
                starStateSwitch = ui.Switch([.. Enum.GetNames<StarState>()])
                    .Change(
                        star,
                        s => s.Effect,
                        (s, v) => s.Effect = v,
                        null,
                        null,
                        (nameof(StarState.DISABLED), dark),
                        (nameof(StarState.LAST_STAR_DISABLED), dark),
                        (nameof(StarState.UPGRADE), coming),
                        (nameof(StarState.LAST_STAR_UPGRADE), coming),
                        (nameof(StarState.NEW_STAR), PaintEffect.Glowing)
                    )
                    .Tint(star, Colour.White, (nameof(StarState.LAST_STAR), StarRow.Last)),
                newAnimation = ui.Sequence(Step.Scale(star, 1.5f, .12f, Curve.EaseOut), Step.Scale(star, 1, .18f)),
                upgradeAnimation = ui.Sequence(
                    Step.Scale(star, 1.9f, .16f, Curve.EaseOut),
                    Step.Scale(star, 1, .3f, Curve.OutBack)
                ),
            };
        }
    );

    public static readonly Template<StarsView> Row = new(
        "shared/stars",
        ui =>
        {
            ui.Place(Centre(460, 44));
            ui.Add(new HorizontalGroup { Spacing = 2, Align = new(.5f, .5f) });
            return new() { starsContainer = ui.Add(new LayoutGroupViewContainer()) };
        }
    );
}
