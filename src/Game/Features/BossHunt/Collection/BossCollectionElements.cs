using Tarnhook.Features.Events;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

static class AlbumPages
{
    extension(INode ui)
    {
        /// <summary>Both pages of the open book; the left one is the one that is read first, also where that lies at the right.</summary>
        public (PanelFace Left, PanelFace Right) BookPages()
        {
            var look = Skin.Paper with { Radius = 14 };
            var halves = (
                ui.Child(Fill, "Left half").Panel(Fill, look),
                ui.Child(Fill, "Right half").Panel(Fill, look)
            );
            halves.Item1.Node.Parent!.AnchorBetween(0, .498f);
            halves.Item2.Node.Parent!.AnchorBetween(.502f, 1);
            return halves;
        }

        public Label PageNumber() => ui.Text(Bottom(34).Up(8), Skin.Text.OnPaper.Sized(22));
    }
}

/// <summary>Turns the pages, and counts what waits behind them.</summary>
public sealed class BossCollectionsWindowNavigationButton : Component
{
    public required TkButton button;
    public required Label notificationCountText;

    public OrderedDelegate OnClicked { get; } = new();

    protected override void WhenCreated()
    {
        base.WhenCreated();
        button.OnClick.AddListener(OnClicked.Invoke);
    }

    public void Show(bool isEnabled, int notifications)
    {
        button.Interactable = isEnabled;
        notificationCountText.Node.Parent!.Active = notifications > 0;
        notificationCountText.Text = $"{notifications}";
    }

    public static readonly Template<BossCollectionsWindowNavigationButton> Previous = Of("bosses/previous", 180);
    public static readonly Template<BossCollectionsWindowNavigationButton> Next = Of("bosses/next", 0);

    static Template<BossCollectionsWindowNavigationButton> Of(string name, float turned) =>
        new(
            name,
            ui =>
            {
                ui.Place(Centre(80, 80));
                var button = ui.Tile(Fill, Skin.Tile with { Radius = 999 });
                button.Icon(Fill.Inset(18, 18, 18, 18), "right").Node.Euler = new(0, 0, turned);
                return new() { button = button, notificationCountText = ui.Badge(Spot(1, 1, 38, 38).Up(6).Along(6)) };
            }
        );
}

/// <summary>All collections, and on the first page how far the player is with them.</summary>
public sealed class BossCollectionCollectionsOverviewPanel : BaseView<BossCollectionCollectionsOverviewPanelModel>
{
    public required Node progress;
    public required Bar progressBar;
    public required Label progressText;
    public required NextHuntElement nextHunt;
    public required ViewContainer leftCollections;
    public required ViewContainer rightCollections;
    public required Label leftPageNumber;
    public required Label rightPageNumber;

    public OrderedDelegate<BossCollectionModel> OnCollectionSelected { get; } = new();
    public OrderedDelegate<BossCollectionModel> OnDebugAddAllEntries { get; } = new();

    protected override void OnModelChanged(
        BossCollectionCollectionsOverviewPanelModel? oldModel,
        BossCollectionCollectionsOverviewPanelModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        progress.Active = newModel.ShowRightPageOnly;
        progressBar.Value = newModel.CompletedEntryCount / (float)Math.Max(1, newModel.TotalEntryCount);
        progressText.Text = $"{newModel.CompletedEntryCount}/{newModel.TotalEntryCount}";
        leftPageNumber.Text = $"{newModel.LeftPageNumber}/{newModel.PageCount}";
        rightPageNumber.Text = $"{newModel.RightPageNumber}/{newModel.PageCount}";
        leftCollections.Setup(List(newModel.LeftPageCollections));
        rightCollections.Setup(List(newModel.RightPageCollections));
    }

    TkUniformListAdapter<BossCollectionModel> List(IReadOnlyList<BossCollectionModel> collections) =>
        new TkUniformListAdapter<BossCollectionModel>(BossCollectionSimpleButtonElement.Card, collections).WithAction(
            card =>
            {
                var button = (BossCollectionSimpleButtonElement)card;
                (button.Clicked, button.AllAdded) = (OnCollectionSelected.Invoke, OnDebugAddAllEntries.Invoke);
            }
        );

    public static readonly Template<BossCollectionCollectionsOverviewPanel> Pages = new(
        "bosses/overview",
        ui =>
        {
            ui.Place(Centre(1640, 880));
            var (left, right) = ui.BookPages();
            // Below the first page, whose button it would cover: also an empty list takes presses.
            var collections = left.List(Fill.Inset(16, 26, 16, 44), Flow.Grid(380, 200));
            var progress = left.Child(Fill, "Progress");
            progress.Medal(Centre(220, 220).Up(190), "trophy");
            progress.Phrase(Centre(680, 80).Up(30), Skin.Text.Title.In(Skin.OnPaper), "bosses.title");
            progress.Phrase(Centre(640, 110).Up(-62), Skin.Text.OnPaper.Sized(30), "bosses.about");
            var bar = progress.Bar(Centre(560, 46).Up(-170), Skin.Gold);
            return new()
            {
                progress = progress,
                progressBar = bar,
                progressText = bar.Text(Fill, Skin.Text.Value.Sized(32).Edged()),
                nextHunt = progress.Put(NextHuntElement.OnPaper, Centre(640, 92).Up(-284)),
                leftCollections = collections,
                rightCollections = right.List(Fill.Inset(16, 26, 16, 44), Flow.Grid(380, 200)),
                leftPageNumber = left.PageNumber(),
                rightPageNumber = right.PageNumber(),
            };
        }
    );
}

/// <summary>When the next hunt begins; a way there while one is on.</summary>
public sealed class NextHuntElement : BaseUpdatableView<BossHuntEventModel>
{
    public required TimerTextCanvas begins;
    public required TkButton button;

    public OrderedDelegate<BossHuntEventModel> Chosen { get; } = new();

    /// <param name="hunt">None where nobody knows of one.</param>
    public void Show(BossHuntEventModel? hunt)
    {
        Node.Active = hunt is not null;
        if (hunt is not null)
            Setup(hunt);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Chosen.Invoke(Model));
    }

    public override void OnModelUpdated()
    {
        button.Node.Active = Model.Status.State == EventState.Active;
        begins.Node.Active = Model.Status.State == EventState.Approaching;
        begins.Setup(Model.Status.StartTime);
    }

    public static readonly Template<NextHuntElement> OnPaper = Of(
        "bosses/next-hunt",
        ui => ui.Text(Fill, Skin.Text.Value.Sized(32).In(Skin.OnPaper))
    );

    /// <summary>As a line among others that begin with an icon.</summary>
    public static readonly Template<NextHuntElement> Line = Of(
        "bosses/next-hunt-line",
        ui =>
        {
            var text = ui.Text(Fill.Inset(62, 0, 0, 0), Skin.Text.Value.Sized(32).ToLeft);
            text.Icon(Left(46).High(46).Along(-62), "timer");
            return text;
        }
    );

    static Template<NextHuntElement> Of(string name, Func<INode, Label> write) =>
        new(
            name,
            ui =>
            {
                ui.Place(Centre(490, 92));
                var text = write(ui);
                return new()
                {
                    begins = text.Node.Add(
                        new TimerTextCanvas
                        {
                            prefix = new()
                            {
                                normal = new() { phraselId = "bosses.next", appendixSpaces = 1 },
                            },
                        }
                    ),
                    button = ui.Button(Centre(400, 88), Skin.Green, "bosses.hunt"),
                };
            }
        );
}

/// <summary>A collection to be opened: how far it is, and what waits in it.</summary>
public sealed class BossCollectionSimpleButtonElement : BaseElement<BossCollectionModel>
{
    public required TkButton mainButton;
    public required LoadableImage background;
    public required PhraselText nameLabel;
    public required Node top;
    public required Node startsIn;
    public required TimerTextCanvas timer;
    public required Node collectionCompleted;
    public required Bar progressBar;
    public required Label progressLabel;
    public required Node newCollectionBadge;
    public required Node newBossBadge;
    public required LoadableImage rewardBadge;
    public required Node locked;
    public required TkButton debugAddAllEntries;

    public Action<BossCollectionModel>? Clicked { get; set; }
    public Action<BossCollectionModel>? AllAdded { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(mainButton.OnClick, () => Clicked?.Invoke(Model));
        Listen(debugAddAllEntries.OnClick, () => AllAdded?.Invoke(Model));
    }

    protected override void OnModelChanged(BossCollectionModel? oldModel, BossCollectionModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        background.Setup(newModel.Image.ToDefaultEntry());
        nameLabel.Setup(newModel.NameId);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        bool isAhead = Model.Status == CollectionStatus.Approaching;
        var time = isAhead ? Model.StartTime : Model.EndTime;
        bool isOver = Model.Status == CollectionStatus.Finished;
        top.Active = isAhead || isOver || Model.Status == CollectionStatus.Active && time is { TimeToEnd: > 0 };
        startsIn.Active = isAhead;
        if (isOver)
            timer.Text = Phrasel.GetPhrasel("events.over");
        else if (time is not null)
            timer.Setup(time);
        var reward = Model.HasReward ? Model.RewardToClaimModel : null;
        rewardBadge.Node.Parent!.Active = reward is not null;
        rewardBadge.Setup(reward?.Icon.ToDefaultEntry());
        newBossBadge.Active = reward is null && Model.HasNewBossEntry;
        newCollectionBadge.Active = reward is null && Model is { HasNewBossEntry: false, HasNewNotification: true };
        locked.Active = !Model.IsAccessible;
        collectionCompleted.Active = Model.IsCompleted;
        progressBar.Value = Model.CompletedEntryCount / (float)Math.Max(1, Model.EntriesNo);
        progressLabel.Text = $"{Model.CompletedEntryCount}/{Model.EntriesNo}";
        debugAddAllEntries.Node.Active = Config.DebugButtonsShown && !Model.IsCompleted;
    }

    public static readonly Template<BossCollectionSimpleButtonElement> Card = new(
        "bosses/collection",
        ui =>
        {
            ui.Place(Centre(380, 200));
            var button = ui.Tile(Fill.Inset(8, 8, 8, 8), Skin.Tile);
            var inside = button.Clip(Fill.Inset(6, 6, 6, 6));
            var picture = inside.Image(Fill);
            picture.Get<Picture>()!.Mode = PictureMode.Cover;
            button.Box(Bottom(92).Inset(6, 0, 6, 6).Up(6), Colour.Hex("#061A23B8"));
            var top = button.Child(Top(44).Inset(12, 0, 12, 0).Up(-10), "Time");
            var startsIn = top.Phrase(Fill.Inset(190, 0, 0, 0), Skin.Text.Small.ToLeft, "events.soon");
            var bar = button.Bar(Bottom(28).Inset(20, 0, 20, 0).Up(16), Skin.Gold);
            var reward = button.Panel(Spot(1, 1, 72, 72).Up(10).Along(10), Skin.Tile with { Radius = 999 });
            var newBoss = button.Panel(Spot(1, 1, 150, 40).Up(6).Along(6), Skin.Label);
            newBoss.Phrase(Fill.Inset(8, 0, 8, 0), Skin.Text.Small, "bosses.new.boss");
            var news = button.Badge(Spot(1, 1, 40, 40).Up(6).Along(6));
            return new()
            {
                mainButton = button,
                background = picture,
                nameLabel = button.Phrase(Bottom(44).Inset(20, 0, 20, 0).Up(50), Skin.Text.Value.Sized(32).Edged()),
                top = top,
                startsIn = startsIn.Node,
                timer = top.Put(Countdowns.Text, Left(180)),
                progressBar = bar,
                progressLabel = bar.Text(Fill, Skin.Text.Small.Sized(22).Edged()),
                rewardBadge = reward.Image(Fill.Inset(8, 8, 8, 8)),
                newBossBadge = newBoss.Node,
                newCollectionBadge = news.Node.Parent!,
                collectionCompleted = button.Icon(Spot(0, 1, 56, 56).Inset(12, 12, 0, 0), "check").Node,
                locked = button.Box(Fill, Skin.Locked).Node,
                debugAddAllEntries = button.Button(Spot(0, 1, 60, 50), Skin.Grey, "", "plus"),
            };
        }
    );
}

/// <summary>One collection: its story and rewards on the left, its bosses on the right.</summary>
public sealed class BossCollectionCollectionDetailsPanel : BaseView<BossCollectionCollectionDetailsPanelModel>
{
    public required PhraselText collectionNameText;
    public required PhraselText descriptionText;
    public required LoadableImage collectionIcon;
    public required Node ownRewards;
    public required BossCollectionRewardsProgressBarElement rewardsProgressBarElement;
    public required BossCollectionRewardsPreviewElement rewardsPreviewElement;
    public required ViewContainer bossEntries;
    public required TkButton closeButton;
    public required Label leftPageNumberText;
    public required Label rightPageNumberText;

    public OrderedDelegate<BossCollectionThresholdModel> OnClaimThreshold => rewardsPreviewElement.OnClaim;
    public OrderedDelegate<BossCollectionEntryModel> OnOpenEntry { get; } = new();
    public OrderedDelegate OnClose { get; } = new();
    public OrderedDelegate<BossCollectionEntryModel> OnDebugAddEntry { get; } = new();

    protected override void WhenCreated()
    {
        base.WhenCreated();
        rewardsProgressBarElement.SelectionChanged.Add(rewardsPreviewElement.Setup);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(closeButton.OnClick, OnClose.Invoke);
    }

    protected override void OnModelChanged(
        BossCollectionCollectionDetailsPanelModel? oldModel,
        BossCollectionCollectionDetailsPanelModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        leftPageNumberText.Text = $"{newModel.LeftPageNumber}/{newModel.PageCount}";
        rightPageNumberText.Text = $"{newModel.RightPageNumber}/{newModel.PageCount}";
        if (newModel.Collection is not { } collection)
            return;
        collectionNameText.Setup(collection.NameId);
        descriptionText.Setup(collection.StoryId);
        collectionIcon.Setup(collection.Image.ToDefaultEntry());
        ownRewards.Active = newModel.IsMyProfile && collection.Thresholds.Count > 0;
        if (ownRewards.Active)
            // Also the same one again: another of its rewards may wait by now.
            rewardsProgressBarElement.ForceSetup(collection);
        bossEntries.Setup(
            new TkUniformListAdapter<BossCollectionEntryModel>(
                BossCollectionBossEntryElement.Card,
                collection.Entries
            ).WithAction(card =>
            {
                var entry = (BossCollectionBossEntryElement)card;
                (entry.Opened, entry.Added) = (OnOpenEntry.Invoke, OnDebugAddEntry.Invoke);
            })
        );
    }

    public static readonly Template<BossCollectionCollectionDetailsPanel> Pages = new(
        "bosses/details",
        ui =>
        {
            ui.Place(Centre(1640, 880));
            var (left, right) = ui.BookPages();
            var picture = left.Clip(Top(190).Inset(28, 0, 28, 0).Up(-26)).Image(Fill);
            picture.Get<Picture>()!.Mode = PictureMode.Cover;
            var rewards = left.Child(Fill.Inset(28, 410, 28, 48), "Rewards");
            return new()
            {
                collectionIcon = picture,
                collectionNameText = left.Phrase(
                    Top(70).Inset(30, 0, 30, 0).Up(-226),
                    Skin.Text.Title.Sized(52).In(Skin.OnPaper)
                ),
                descriptionText = left.Phrase(Top(96).Inset(44, 0, 44, 0).Up(-302), Skin.Text.OnPaper.Sized(30)),
                ownRewards = rewards,
                rewardsProgressBarElement = rewards.Put(BossCollectionRewardsProgressBarElement.Element, Top(170)),
                rewardsPreviewElement = rewards.Put(BossCollectionRewardsPreviewElement.Element, Bottom(210)),
                bossEntries = right.List(Fill.Inset(16, 26, 16, 44), Flow.Grid(384, 396)),
                closeButton = left.RoundButton(Spot(0, 1, 70, 70).Inset(12, 10, 0, 0), "back"),
                leftPageNumberText = left.PageNumber(),
                rightPageNumberText = right.PageNumber(),
            };
        }
    );
}

/// <summary>The place of a boss: its shape until it is caught.</summary>
public sealed class BossCollectionBossEntryElement : BaseElement<BossCollectionEntryModel>
{
    static readonly PaintEffect unknown = PaintEffect.Silhouette(Colour.Hex("#4A4438"));

    public required LoadableImage iconContent;
    public required PhraselText nameText;
    public required TkButton button;
    public required TkButton debugAddEntry;

    public Action<BossCollectionEntryModel>? Opened { get; set; }
    public Action<BossCollectionEntryModel>? Added { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Opened?.Invoke(Model));
        Listen(debugAddEntry.OnClick, () => Added?.Invoke(Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        var boss = Content.LiveContent.GetBossHuntBoss(Model.Id);
        iconContent.Setup(boss.FishModel.ToDefaultEntry());
        iconContent.Component?.Effect = Model.IsCompleted ? null : unknown;
        nameText.Setup(Model.IsCompleted ? boss.NameId : "bosses.unknown");
        debugAddEntry.Node.Active = Config.DebugButtonsShown && !Model.IsCompleted;
    }

    public static readonly Template<BossCollectionBossEntryElement> Card = new(
        "bosses/entry",
        ui =>
        {
            ui.Place(Centre(384, 396));
            var button = ui.Tile(
                Fill.Inset(10, 10, 10, 10),
                Skin.Paper with
                {
                    Top = Colour.Hex("#F6E9C6"),
                    Bottom = Colour.Hex("#D8C396"),
                    Radius = 20,
                }
            );
            return new()
            {
                button = button,
                iconContent = button.Image(Top(280).Inset(14, 0, 14, 0).Up(-16)),
                nameText = button.Phrase(
                    Bottom(56).Inset(16, 0, 16, 0).Up(14),
                    Skin.Text.Value.Sized(34).In(Skin.OnPaper)
                ),
                debugAddEntry = button.Button(Spot(1, 1, 60, 50), Skin.Grey, "", "plus"),
            };
        }
    );
}

/// <summary>A reward along the bar, chosen or not.</summary>
public sealed class BossCollectionRewardsProgressBarRewardElementModel : UpdatableModel
{
    public BossCollectionRewardsProgressBarRewardElementModel(BossCollectionThresholdModel threshold)
    {
        ThresholdModel = threshold;
        threshold.Register(NotifyChanged);
    }

    public BossCollectionThresholdModel ThresholdModel { get; }
    public bool IsSelected { get; private set; }

    public void UpdateSelectedState(bool isSelected)
    {
        IsSelected = isSelected;
        NotifyChanged();
    }

    public override void Dispose()
    {
        ThresholdModel.Unregister(NotifyChanged);
        base.Dispose();
    }
}

/// <summary>How many bosses are caught, and the rewards on the way to all of them.</summary>
public sealed class BossCollectionRewardsProgressBarElement : BaseView<BossCollectionModel>
{
    public required Bar progressBar;
    public required Label progressText;

    /// <summary>As wide as the bar.</summary>
    public required Node rewardsContainer;

    readonly List<BossCollectionRewardsProgressBarRewardElementModel> models = [];

    public OrderedDelegate<BossCollectionThresholdModel> SelectionChanged { get; } = new();

    protected override void OnModelChanged(BossCollectionModel? oldModel, BossCollectionModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        int points = newModel.Entries.Count(entry => entry.IsCompleted);
        progressBar.Value = points / (float)Math.Max(1, newModel.EntriesNo);
        progressText.Text = $"{points}/{newModel.EntriesNo}";
        SetupThresholds(newModel.Thresholds, newModel.EntriesNo);
    }

    void SetupThresholds(IReadOnlyList<BossCollectionThresholdModel> thresholds, int total)
    {
        RemoveAll();
        foreach (var threshold in thresholds)
        {
            var model = new BossCollectionRewardsProgressBarRewardElementModel(threshold);
            models.Add(model);
            var element = BossCollectionRewardsProgressBarRewardElement.Element.Make(rewardsContainer);
            float at = threshold.Points / (float)Math.Max(1, total);
            element.Node.AnchorBetween(at, at);
            element.Node.AnchoredPosition = default;
            element.Clicked = Select;
            element.Setup(model);
        }
        if ((models.Find(each => !each.ThresholdModel.IsClaimed) ?? models.LastOrDefault()) is { } first)
            Select(first.ThresholdModel);
    }

    void Select(BossCollectionThresholdModel threshold)
    {
        foreach (var model in models)
            model.UpdateSelectedState(model.ThresholdModel == threshold);
        SelectionChanged.Invoke(threshold);
    }

    void RemoveAll()
    {
        foreach (var old in rewardsContainer.Children.ToArray())
            old.Destroy();
        models.ForEach(each => each.Dispose());
        models.Clear();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        models.ForEach(each => each.Dispose());
    }

    public static readonly Template<BossCollectionRewardsProgressBarElement> Element = new(
        "bosses/progress",
        ui =>
        {
            ui.Place(Centre(750, 170));
            var bar = ui.Bar(Bottom(40).Inset(30, 0, 60, 0).Up(12), Skin.Green);
            return new()
            {
                progressBar = bar,
                progressText = bar.Text(Fill, Skin.Text.Small.Sized(27).Edged()),
                rewardsContainer = ui.Child(Top(110).Inset(30, 0, 60, 0), "Rewards"),
            };
        }
    );
}

/// <inheritdoc cref="BossCollectionRewardsProgressBarRewardElementModel"/>
public sealed class BossCollectionRewardsProgressBarRewardElement
    : BaseUpdatableView<BossCollectionRewardsProgressBarRewardElementModel>
{
    public required LoadableImage icon;
    public required Label points;
    public required Node claimed;
    public required Node selected;
    public required TkButton button;

    public Action<BossCollectionThresholdModel>? Clicked { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model.ThresholdModel));
    }

    public override void OnModelUpdated()
    {
        icon.Setup(Model.ThresholdModel.Icon.ToDefaultEntry());
        points.Text = $"{Model.ThresholdModel.Points}";
        claimed.Active = Model.ThresholdModel.IsClaimed;
        selected.Active = Model.IsSelected;
    }

    public static readonly Template<BossCollectionRewardsProgressBarRewardElement> Element = new(
        "bosses/threshold",
        ui =>
        {
            ui.Place(Centre(104, 104));
            var ring = ui.Panel(Fill, Skin.Tile with { Top = Skin.Gold.Light, Bottom = Skin.Gold.Body, Radius = 999 });
            var button = ui.Tile(Fill.Inset(7, 7, 7, 7), Skin.Tile with { Radius = 999 });
            return new()
            {
                button = button,
                selected = ring.Node,
                icon = button.Image(Fill.Inset(10, 6, 10, 14)),
                points = button.Text(Bottom(30).Up(-6), Skin.Text.Small.Sized(27).Edged()),
                claimed = button.Icon(Spot(1, 1, 42, 42), "check").Node,
            };
        }
    );
}

/// <summary>What the chosen reward holds.</summary>
public sealed class BossCollectionRewardsPreviewElement : BaseUpdatableView<BossCollectionThresholdModel>
{
    public required ViewContainer rewardsContainer;
    public required TkButton claimButton;

    public OrderedDelegate<BossCollectionThresholdModel> OnClaim { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, () => OnClaim.Invoke(Model));
    }

    protected override void OnModelChanged(
        BossCollectionThresholdModel? oldModel,
        BossCollectionThresholdModel newModel
    )
    {
        rewardsContainer.Setup(
            new TkUniformListAdapter<Rewards.IPackElementModel>(
                RewardElements.Element,
                newModel.Reward is { } reward ? ModelHandlers.PackModelHandlerInstance.Convert(reward) : []
            )
        );
        base.OnModelChanged(oldModel, newModel);
    }

    public override void OnModelUpdated() =>
        claimButton.Interactable = Model is { ThresholdReached: true, IsClaimed: false };

    public static readonly Template<BossCollectionRewardsPreviewElement> Element = new(
        "bosses/reward",
        ui =>
        {
            ui.Place(Centre(750, 210));
            return new()
            {
                // The word on a reward stands out above it.
                rewardsContainer = ui.List(Left(430).Inset(0, -14, 0, -14), Flow.Right(12, new(10, 0, 10, 0))),
                claimButton = ui.Button(Right(290).High(88), Skin.Gold, "events.claim"),
            };
        }
    );
}
