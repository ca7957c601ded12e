using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Monsters;

/// <summary>All monsters of a water on the chart, and below them the stars of this hunt.</summary>
public sealed class AllMonstersController : BaseController<AllMonstersView, MonsterSpotModel, MonstersContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.AllMonstersModel, ShowMonsters);
        ModelObserver.Observe(Model.StarMeterModel, () => View.starMeter.Show(Model.StarMeterModel));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.starMeter.ClaimReward, RequestRewardClaim);
        Dispatcher.RegisterEvent(
            View.starMeter.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
    }

    /// <summary>Those that can be met now come first, and of them the rarest.</summary>
    void ShowMonsters() =>
        View.monstersContainer.Setup(
            new TkUniformListAdapter<MonsterTileController, MonsterTileView, MonsterModel, MonstersContext>(
                this,
                MonsterTileView.Tile,
                Model.AllMonstersModel.Monsters.Values.OrderDescending()
            )
        );

    async Task RequestRewardClaim(MonsterStarMeterSectionModel section)
    {
        var manager = Context.Game.MonstersManager;
        var reward = await manager.RequestClaimStarMeterReward(section, Model.Id);
        Model.StarMeterModel.Claim(section);
        MainThread.Forget(manager.RefreshMonsterSpots(Model.Id));
        await Context.Game.ClaimableRewardManager.ClaimRewardAsync(reward, autoClaim: false);
    }
}

/// <inheritdoc cref="AllMonstersController"/>
public sealed class AllMonstersView : BaseView<MonsterSpotModel>
{
    public required ViewContainer monstersContainer;
    public required MonsterStarMeterView starMeter;

    public static readonly Template<AllMonstersView> Page = new(
        "monsters/all",
        ui =>
        {
            ui.Place(Centre(848, 784));
            return new()
            {
                monstersContainer = MonsterTileView.Chart(ui, Fill.Inset(0, 0, 0, 196), 286, 10),
                starMeter = ui.Put(MonsterStarMeterView.Panel, Bottom(186)),
            };
        }
    );
}

/// <summary>One monster on the chart; a press enlarges it.</summary>
public sealed class MonsterTileController : BaseController<MonsterTileView, MonsterModel, MonstersContext>
{
    TimerTask? refreshTimerTask;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateViewModel);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.monsterButton.OnClick, () => Context.OpenMonsterDetailsView.Invoke(Model));
    }

    void UpdateViewModel()
    {
        View.Show(Model);
        refreshTimerTask?.Dispose();
        refreshTimerTask = null;
        if (!Model.LockModel.HasTimeLock)
            return;
        refreshTimerTask = new(RefreshMonsters, this, "MonsterTileRefreshTimer", TimerTaskType.OnlyFuture);
        refreshTimerTask.Schedule(Model.LockModel.ActivationTimer.TimeToEnd, autoStart: true, isRepeating: false);
    }

    void RefreshMonsters() => MainThread.Forget(Context.Game.MonstersManager.Refresh(Model.Content.FisheryId));

    protected override void OnReleaseState()
    {
        refreshTimerTask?.Dispose();
        base.OnReleaseState();
    }
}

/// <inheritdoc cref="MonsterTileController"/>
public sealed class MonsterTileView : BaseView<MonsterModel>
{
    public required TkButton monsterButton;
    public required LoadableImage monsterIcon;
    public required Label monsterName;
    public required StarRow stars;
    public required PhraselText rarity;
    public required Label about;
    public required Node padlock;
    public required LoadableImage trophyImage;

    public void Show(MonsterModel monster)
    {
        monsterIcon.Setup(monster.FishModel);
        monsterName.Text = monster.Name;
        stars.Node.Active = monster.Caught;
        stars.Most = monster.Stars.MaxStars;
        stars.Lit = monster.Stars.CurrentStarsCount;
        var why = MonsterLocks.Why(monster.LockModel);
        padlock.Active = why is not null;
        trophyImage.Node.Active = monster is { Caught: true, Trophy: not null };
        trophyImage.Setup(monster.Trophy?.Icon?.ToDefaultEntry());
        (rarity.TranslationId, about.Tint) = MonsterLooks.Rarity(monster.Content, isOnPaper: true);
        about.Node.Active = !monster.Caught;
        if (why is not null)
            about.Text = why;
    }

    /// <summary>Two beside each other; four are seen at once, more scroll.</summary>
    public static ViewContainer Chart(INode ui, At place, float high, float gap)
    {
        var grid = ui.Scroll(place).Content;
        grid.Add(
            new GridGroup
            {
                CellSize = new(416, high),
                Spacing = new(14, gap),
                Columns = 2,
            }
        );
        grid.Add(new FitContent { Height = true });
        return grid.Add(new LayoutGroupViewContainer());
    }

    public static readonly Template<MonsterTileView> Tile = new(
        "monsters/tile",
        ui =>
        {
            ui.Place(Centre(416, 286));
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            var about = ui.Phrase(Bottom(38).Up(4), Skin.Text.Small.Sized(28));
            return new()
            {
                monsterButton = button,
                monsterIcon = ui.Image(Fill.Inset(26, 0, 26, 92)),
                monsterName = ui.Text(Bottom(48).Up(42), Skin.Text.Heading.Sized(38).In(Skin.OnPaper)),
                stars = ui.Stars(Bottom(40).Wide(150).Up(2), 42, 0, of: StarRow.Usual),
                rarity = about,
                about = about.Get<Label>()!,
                padlock = ui.Icon(Spot(1, 0, 58, 58).Inset(0, 0, 18, 62), "lock").Node,
                trophyImage = ui.Image(Spot(1, 1, 84, 84).Inset(0, 4, 10, 0)),
            };
        }
    );
}

static class MonsterLocks
{
    /// <summary>When a monster comes, or after what; nothing for one that does already.</summary>
    public static string? Why(MonsterLockModel monster) =>
        monster.GetNotCompletedCondition() is { } condition ? condition.Translation.Text
        : !monster.HasTimeLock ? null
        : DateTime.Now.AddSeconds(monster.ActivationTimer.TimeToEnd).Date == DateTime.Today.AddDays(1)
            ? Phrasel.GetPhrasel("monsters.tomorrow")
        : Timer.RemainingTimeToString(monster.ActivationTimer.TimeToEnd, false);
}

/// <summary>The stars of this hunt, and what they bring.</summary>
public sealed class MonsterStarMeterView : BaseElement<MonsterStarMeterModel>
{
    const int Steps = 4;
    const float Left = 92;

    public required Label total;
    public required Bar slider;
    public required IReadOnlyList<MonsterStarMeterElement> sections;

    public OrderedDelegate<MonsterStarMeterSectionModel> ClaimReward { get; } = new();
    public OrderedDelegate<RewardData> RewardClicked { get; } = new();

    public void Show(MonsterStarMeterModel stars)
    {
        total.Text = $"{stars.TotalAcquiredPoints.Value}";
        var steps = stars.Thresholds;
        // Of a longer way the part that the player has before him.
        var first = Math.Clamp(steps.TakeWhile(step => step.IsClaimed).Count(), 0, Math.Max(0, steps.Count - Steps));
        int from = first > 0 ? steps[first - 1].AbsoluteRequiredPoints : 0,
            to = steps.Count > 0 ? steps[Math.Min(first + Steps, steps.Count) - 1].AbsoluteRequiredPoints : 1;
        slider.Value = Share(stars.TotalAcquiredPoints.Value);
        foreach (var (i, element) in sections.Index())
        {
            element.Node.Active = first + i < steps.Count;
            if (!element.Node.Active)
                continue;
            element.Show(steps[first + i]);
            element.Node.Onward =
                Left + Share(steps[first + i].AbsoluteRequiredPoints) * (Node.Size.X - Left - 50) - 20;
        }

        float Share(int points) => Math.Clamp((float)(points - from) / Math.Max(1, to - from), 0, 1);
    }

    protected override void Initialize()
    {
        base.Initialize();
        foreach (var element in sections)
        {
            element.ClaimReward.Add(ClaimReward.Invoke);
            element.reward.RewardClicked.Add(RewardClicked.Invoke);
        }
    }

    public static readonly Template<MonsterStarMeterView> Panel = new(
        "monsters/stars",
        ui =>
        {
            ui.Place(Centre(848, 186));
            var bar = ui.Bar(Bottom(34).Inset(Left - 20, 0, 20, 0).Up(44), Skin.Gold, isOnPaper: true);
            var star = ui.Icon(Spot(0, 0, 96, 96).Inset(0, 0, 0, 14), "star");
            return new()
            {
                total = star.Text(Fill.Inset(0, 6, 0, 0), Skin.Text.Title.Sized(40).Edged()),
                slider = bar,
                sections =
                [
                    .. Enumerable
                        .Range(0, Steps)
                        .Select(_ => ui.Put(MonsterStarMeterElement.Element, Spot(0, 0, 130, 186).Turn(.5f, 0))),
                ],
            };
        }
    );
}

/// <summary>One step of them.</summary>
public sealed class MonsterStarMeterElement : BaseElement<MonsterStarMeterSectionModel>
{
    public required RewardElementWithAction reward;
    public required TkButton claimRewardButton;
    public required Label finalPoints;

    [States("Normal", "ReadyToClaim", "Claimed")]
    public required TarnhookStateSwitch rewardStatusStateSwitch;

    MonsterStarMeterSectionModel? section;

    public OrderedDelegate<MonsterStarMeterSectionModel> ClaimReward { get; } = new();

    public void Show(MonsterStarMeterSectionModel shown)
    {
        section = shown;
        if (LiveContent.GetReward(shown.RewardId)?.FirstPackElement is { } element)
            reward.Setup(ModelHandlers.PackModelHandlerInstance.Convert(element));
        finalPoints.Text = $"{shown.AbsoluteRequiredPoints}";
        rewardStatusStateSwitch.ChangeState(
            shown.IsClaimed ? "Claimed"
            : shown.ReadyToClaim ? "ReadyToClaim"
            : "Normal"
        );
    }

    protected override void Initialize()
    {
        base.Initialize();
        claimRewardButton.OnClick.AddListener(() =>
        {
            if (section is { ReadyToClaim: true, IsClaimed: false })
                ClaimReward.Invoke(section);
        });
    }

    public static readonly Template<MonsterStarMeterElement> Element = new(
        "monsters/stars-step",
        ui =>
        {
            ui.Place(Centre(130, 186));
            var rays = ui.Rays(Spot(.5f, 1, 150, 150).Turn(.5f, .5f).Up(-56));
            var reward = ui.Put(RewardElements.Bare, Spot(.5f, 1, 180, 200).Turn(.5f, 1).Up(18));
            reward.Node.Scale = new(.66f);
            var tick = ui.Icon(Spot(1, 1, 46, 46).Along(-10).Up(-4), "check");
            var claim = ui.Button(Top(130), Colour.White with { A = 0 });
            return new()
            {
                reward = reward,
                claimRewardButton = claim,
                finalPoints = ui.Text(Bottom(40), Skin.Text.Value.Sized(32).In(Skin.OnPaper)),
                rewardStatusStateSwitch = ui.Switch("Normal", "ReadyToClaim", "Claimed")
                    .Show(rays, "ReadyToClaim")
                    .Show(claim, "ReadyToClaim")
                    .Show(tick, "Claimed"),
            };
        }
    );
}

/// <summary>A monster large on the chart: it can be turned. Of one that was never caught there is only the shape.</summary>
public sealed class MonsterDetailsController : BaseController<MonsterDetailsView, MonsterModel, MonstersContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, () => View.Show(Model));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.backButton.OnClick, Context.CloseDetailsView.Invoke);
    }
}

/// <inheritdoc cref="MonsterDetailsController"/>
public sealed class MonsterDetailsView : BaseView<MonsterModel>, ILiesAbove
{
    public required TkButton backButton;
    public required Label monsterName;
    public required Label description;
    public required PhraselText rarity;
    public required Label rarityText;
    public required ModelDisplay fishModel;
    public required StarRow stars;
    public required Label pointsText;
    public required Node lockPanel;
    public required Label lockDescription;
    public required TimerTextCanvas lockTimer;
    public required LoadableImage voucherIcon;
    public required LoadableImage trophy;
    public required Node trophyLocked;

    string shown = "";

    void ILiesAbove.PutAway() => backButton.OnClick.Invoke();

    public void Show(MonsterModel monster)
    {
        monsterName.Text = monster.Name;
        description.Text = Phrasel.GetPhrasel(
            monster.Caught ? monster.Content.DescriptionPhraselId : "monsters.unknown.about"
        );
        (rarity.TranslationId, rarityText.Tint) = MonsterLooks.Rarity(monster.Content, isOnPaper: true);
        stars.Most = monster.Stars.MaxStars;
        stars.Lit = monster.Stars.CurrentStarsCount;
        pointsText.Text = monster.Caught ? Phrasel.GetPhrasel("monsters.points", $"{monster.Points:N0}") : "";
        var why = MonsterLocks.Why(monster.LockModel);
        lockPanel.Active = why is not null;
        lockDescription.Text = why ?? "";
        lockTimer.Node.Active = monster.LockModel is { HasTimeLock: true, HasConditionLock: false };
        if (lockTimer.Node.Active)
            lockTimer.Setup(monster.LockModel.ActivationTimer);
        // Of a single kind of tickets nobody has to be told.
        voucherIcon.Node.Active =
            LiveContent.GetMonsterSpot(monster.Content.FisheryId, allowNoExisting: true)
                is { FishingVouchers.Count: > 1 };
        voucherIcon.Setup(monster.Content.VoucherIcon.ToDefaultEntry());
        trophy.Node.Active = monster.Trophy is not null;
        trophy.Setup(monster.Trophy?.Icon?.ToDefaultEntry());
        trophyLocked.Active = !monster.Caught;
        if (monster.FishModel.Path == shown)
            return;
        shown = monster.FishModel.Path;
        fishModel.Show(monster.Content, monster.FishModel);
    }

    public static readonly Template<MonsterDetailsView> Page = new(
        "monsters/details",
        ui =>
        {
            ui.Place(Centre(848, 784));
            var rarity = ui.Phrase(Top(40).Inset(100, 0, 160, 0).Up(-66), Skin.Text.Value.Sized(32));
            var locked = ui.Child(Bottom(100), "Lock");
            locked.Icon(Spot(0, .5f, 64, 64).Along(40), "lock");
            var trophy = ui.Image(Spot(1, 1, 150, 150));
            return new()
            {
                backButton = ui.RoundButton(Spot(0, 1, 70, 70), "back"),
                monsterName = ui.Text(Top(66).Inset(90, 0, 160, 0), Skin.Text.Title.Sized(56).In(Skin.OnPaper)),
                rarity = rarity,
                rarityText = rarity.Get<Label>()!,
                fishModel = ui.Child(Fill.Inset(30, 130, 30, 250), "Monster").Add(new ModelDisplay()),
                description = ui.Text(Bottom(90).Inset(40, 0, 40, 0).Up(156), Skin.Text.Body.In(Skin.OnPaper)),
                stars = ui.Stars(Bottom(60).Wide(230).Up(92), 64, 0, of: StarRow.Usual),
                pointsText = ui.Text(Bottom(50).Up(30), Skin.Text.Value.In(Skin.OnPaper)),
                lockPanel = locked,
                lockDescription = locked.Text(
                    Fill.Inset(120, 0, 240, 0),
                    Skin.Text.Value.Sized(34).ToLeft.In(Skin.OnPaper)
                ),
                lockTimer = locked.Put(Countdowns.Text, Spot(1, .5f, 220, 50)),
                voucherIcon = ui.Image(Spot(0, 1, 84, 84).Inset(0, 84, 0, 0)),
                trophy = trophy,
                trophyLocked = trophy.Node.Icon(Spot(1, 0, 54, 54), "lock").Node,
            };
        }
    );
}
