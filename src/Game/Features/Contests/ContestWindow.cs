using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Contests;

/// <summary>A championship or a challenge: which fish count, who leads, what the best win.</summary>
public sealed class ContestWindowState
    : BaseWindowState<ContestWindowState, ContestController, ContestView, ContestModel, TarnhookContext>,
        IClearStackState;

/// <inheritdoc cref="ContestWindowState"/>
public sealed class ContestController : EventsTemplateMainController<ContestView, ContestModel>
{
    readonly ChallengePickerController picker = new();
    UpdatableModel<ChallengeModel>? selected;

    protected override IEnumerable<TabPage> Panels
    {
        get
        {
            yield return TabPage.Of(
                "ranking",
                "contests.ranking",
                ContestRankingView.Page,
                new ContestRankingController(),
                Model
            );
            yield return TabPage.Of("fish", "contests.fish", ContestFishView.Page, new ContestFishController(), Model);
            // Whoever was away when it ended can see here how it went.
            if (
                Model is ChampionshipModel
                && Context.Game.ChampionshipManager.LastChampionship is { } last
                && last != Model
            )
                yield return TabPage.Of(
                    "last",
                    "contests.last",
                    ContestRankingView.Page,
                    new ContestRankingController(),
                    last
                );
        }
    }

    /// <summary>Who has caught nothing yet wants to know what to fish for.</summary>
    protected override string FirstPanel => Model.MyPlace == 0 ? "fish" : "ranking";

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Those of the clan and for VIPs are on at the same time.
        IReadOnlyList<ChallengeModel> challenges =
            Model is ChallengeModel ? Context.Game.ChallengesManager.Current : [];
        View.picker.Node.Active = challenges.Count > 1;
        if (Model is ChallengeModel shown && challenges.Count > 1)
            SetupChild(picker, View.picker, new PickerModel<ChallengeModel>(challenges, selected = new(shown)));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        if (selected is not null)
            ModelObserver.Observe(selected, Turn);
    }

    void Turn(ChallengeModel challenge)
    {
        if (challenge != Model)
            Context.Game.EventManager.OpenEventWindow(challenge);
    }

    protected override void SendEventSeenNotification()
    {
        if (Model is ChallengeModel challenge)
            Context.Game.ChallengesManager.SendWindowEnterNotification(challenge);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.claimButton.OnClick, Claim);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(
            Model is ChallengeModel challenge
                ? Context.Game.ChallengesManager.GetCurrentRanking(challenge)
                : Context.Game.ChampionshipManager.GetRanking()
        );
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        if (Model is ChampionshipModel)
            Context.Game.WindowIntroductionManager.IntroduceOnce(
                Context.Game.WindowIntroductionManager.GetChampionshipsIntroductionModel(),
                "contests.championship",
                "trophy"
            );
    }

    /// <summary>What was won is shown on the main screen.</summary>
    async Task Claim()
    {
        await Context.Game.ChallengesManager.ClaimReward((ChallengeModel)Model);
        Context.GoBackToPreviousState();
    }
}

/// <summary>Chooses among the challenges that are on.</summary>
public sealed class ChallengePickerController : BasePickerController<ChallengeModel>
{
    protected override PickerElementModel Describe(ChallengeModel challenge, UpdatableModel<ChallengeModel> selected) =>
        new(
            new TabButtonModel<ChallengeModel>(challenge, selected, challenge.Title).WithNotification(
                new AmountNotificationCounter(challenge)
            ),
            challenge.Badge?.ToDefaultEntry(),
            challenge.CanClaim ? null : new(challenge.Status.EndTime.TimeToEnd)
        )
        {
            AdditionalText =
                challenge.CanClaim ? Phrasel.GetPhrasel("contests.claim")
                : challenge.MyPlace > 0 ? Phrasel.GetPhrasel("contests.place", challenge.MyPlace)
                : "",
        };
}

/// <inheritdoc cref="ContestWindowState"/>
public sealed class ContestView : EventsTemplateMainView<ContestModel>
{
    public required Label title;
    public required Label placeText;
    public required Label points;
    public required Label nextAim;
    public required Label advice;
    public required CompositeRewardElement reward;
    public required TkButton claimButton;
    public required PickerView picker;

    public override void OnModelUpdated()
    {
        title.Text = Phrasel.GetPhrasel(Model is ChallengeModel ? "contests.challenge" : "contests.championship");
        var isOn = Model.Status.State == EventState.Active;
        placeText.Text = Model.MyPlace > 0 ? Phrasel.GetPhrasel("contests.place", Model.MyPlace) : "";
        points.Text = Phrasel.GetPhrasel("contests.points", Model.Score);
        nextAim.Text = isOn ? Model.NextAim ?? "" : "";
        advice.Text = isOn ? Model.Advice ?? "" : "";
        // Before his first catch he sees what the best wins.
        reward.Show(Model.RewardFor(Math.Max(1, Model.MyPlace))?.Reward?.FirstPackElement);
        claimButton.Node.Active = Model is ChallengeModel { CanClaim: true };
        // Where nothing is left to aim at, the button has the room below.
        reward.Node.Place(Top(200).Wide(180).Up(isOn ? -280 : -130));
    }

    [Window(typeof(ContestWindowState))]
    public static readonly Template<ContestView> Window = new(
        "contests/window",
        ui =>
        {
            var frame = ui.EventWindow("");
            var about = frame.About.Child(Top(520).Up(-EventHeaderView.Height), "Standing");
            return new()
            {
                closeButton = frame.Close,
                title = frame.Title,
                header = frame.Header,
                panels = frame.Panels,
                placeText = about.Text(Top(38).Inset(24, 0, 24, 0).Up(-50), Skin.Text.Value.Sized(30)),
                points = about.Text(Top(42).Inset(24, 0, 24, 0).Up(-4), Skin.Text.Value),
                nextAim = about.Text(
                    Top(90).Inset(30, 0, 30, 0).Up(-100),
                    Skin.Text.Label.In(Skin.Sun) with
                    {
                        Wrap = true,
                    }
                ),
                advice = about.Text(
                    Top(70).Inset(30, 0, 30, 0).Up(-192),
                    Skin.Text.Label.Sized(26) with
                    {
                        Wrap = true,
                    }
                ),
                reward = about.Put(RewardElements.Element, Top(200).Wide(180).Up(-280)),
                picker = frame.Panels.Node.Put(PickerView.Element, Spot(1, 1, 440, 84).Up(8)),
                claimButton = frame.About.Button(Bottom(84).Inset(50, 0, 50, 0).Up(16), Skin.Gold, "contests.claim"),
            };
        }
    )
    {
        Open = Examples.In(game =>
        {
            game.Command("Championship.Shine", ("share", ".5"));
            MainThread.Forget(OpenWhenRanked(game));
        }),
    };

    static async Task OpenWhenRanked(Game game)
    {
        await Frames.Until(() => game.ChampionshipManager.CurrentChampionship is { MyPlace: > 0 });
        game.EventManager.OpenEventWindow(game.ChampionshipManager.CurrentChampionship!);
    }
}

/// <summary>Who leads, and what is sold to whoever wants to.</summary>
public sealed class ContestRankingController : BaseController<ContestRankingView, ContestModel, TarnhookContext>
{
    readonly RewardListController kit = new();

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowRanking);
    }

    void ShowRanking()
    {
        var rows = Model.Ranking.Select(Row).ToList();
        View.page.Show(
            this,
            Context.Game,
            rows,
            rows.Find(row => row.Player.IsCurrentPlayer),
            from row in Model.Rewards
            where row.Reward is not null
            select new ShortEventRankingRewardModel(row.MinPlace, row.MaxPlace, row.Reward!)
        );
        ShowBundle();
    }

    void ShowBundle()
    {
        var bundle = Model is ChallengeModel { IsViewer: false, CanClaim: false } challenge ? challenge.Bundle : null;
        View.bundle.Show(bundle, () => MainThread.Forget(Buy(bundle!)));
        if (View.bundle.Node.Active)
            SetupChild(kit, View.bundle.rewards, RewardListModel.CreateFromRewardContentModel(bundle!.Reward));
    }

    async Task Buy(ShopBundleModel bundle)
    {
        var game = Context.Game;
        if (
            await game.ShopManager.Buy(new ShopBundleShopItemModel(bundle), PurchaseSourceType.SHOP_DIRECT)
            is not { } reward
        )
            return;
        await game.ClaimableRewardManager.ClaimRewardAsync(reward, autoClaim: false);
        if (Status != Status.Destroyed)
            ShowBundle();
    }

    RankingRowModel Row(ContestEntryModel entry) =>
        new(entry.Place, entry.Player, $"{entry.Score:N0}")
        {
            Prizes = Model.RewardFor(entry.Place)?.Reward,
            Rod = entry.Rod,
            Perks = entry.Perks,
            FishId = entry.FishId,
            Variant = entry.FishVariant?.Badge.ToDefaultEntry(),
        };
}

/// <inheritdoc cref="ContestRankingController"/>
public sealed class ContestRankingView : BaseView<ContestModel>
{
    public required RankingPage page;
    public required SurvivalBundleElement bundle;

    public static readonly Template<ContestRankingView> Page = new(
        "contests/ranking",
        ui =>
            new()
            {
                page = ui.RankingPage(),
                bundle = SurvivalBundleElement.Build(ui, Spot(1, 0, 360, 282).Inset(0, 0, 40, 4)),
            }
    );
}

/// <summary>The fish that count, with the way to their lures.</summary>
public sealed class ContestFishController : BaseController<ContestFishView, ContestModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
                View.fish.Setup(
                    new TkUniformListAdapter<ContestFishModel>(ContestFishElement.Row, Model.Fish).WithAction(row =>
                        ((ContestFishElement)row).GoClicked = Go
                    )
                )
        );
    }

    void Go(ContestFishModel fish) =>
        Context.Game.ShortcutManager.Open(
            new ShortcutContentModel(ShortcutType.CARD_ALBUM).SetParameter(ShortcutParameterType.FISH_ID, fish.Fish.Id),
            () => Context.Game.ToastManager.ShowTextToast("events.notThere")
        );
}

/// <inheritdoc cref="ContestFishController"/>
public sealed class ContestFishView : BaseView<ContestModel>
{
    public required ViewContainer fish;

    public static readonly Template<ContestFishView> Page = new(
        "contests/fish",
        ui =>
        {
            ui.EventPage();
            return new() { fish = ui.List(Fill, Flow.Down(12)) };
        }
    );
}

/// <summary>A species that counts, and the player's best one.</summary>
public sealed class ContestFishElement : BaseElement<ContestFishModel>
{
    public required LoadableImage icon;
    public required Label nameText;
    public required Label score;
    public required StarRow stars;
    public required TkButton goButton;

    public Action<ContestFishModel>? GoClicked { get; set; }

    public static readonly Template<ContestFishElement> Row = new(
        "contests/fish-row",
        ui =>
        {
            ui.Place(Centre(1320, 168));
            var plate = ui.Panel(Fill.Inset(6, 4, 6, 4), Skin.Panel with { Nets = false, Shadow = 4 });
            return new()
            {
                icon = plate.Image(Left(220).High(136).Along(24)),
                nameText = plate.Text(Top(56).Inset(280, 22, 520, 0), Skin.Text.Heading.ToLeft),
                score = plate.Text(Bottom(44).Inset(280, 0, 520, 0).Up(24), Skin.Text.Label.ToLeft),
                stars = plate.Stars(Right(240).High(60).Along(-260), 48, 0, 5),
                goButton = plate.Button(Right(200).High(80).Along(-24), Skin.Blue, "events.go"),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(goButton.OnClick, () => GoClicked?.Invoke(Model));
    }

    protected override void OnModelChanged(ContestFishModel? oldModel, ContestFishModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup((newModel.Fish.SmallIcon)?.ToDefaultEntry());
        nameText.Text = newModel.Fish.NameText;
        score.Text = newModel.WasCatch
            ? Phrasel.GetPhrasel("contests.best", newModel.Score)
            : Phrasel.GetPhrasel("contests.noCatch");
        stars.Node.Active = newModel.WasCatch;
        stars.Lit = newModel.Stars;
    }
}
