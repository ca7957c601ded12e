using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Ranks;
using Tarnhook.Features.Shop;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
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
    IReadOnlyList<ChallengeModel> challenges = [];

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
    protected override string FirstPanel => Model is { MyPlace: 0, IsViewer: false } ? "fish" : "ranking";

    protected override void SetupControllers()
    {
        base.SetupControllers();
        ShowPicker();
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        if (Model is not ChallengeModel)
            return;
        LifeTimeDispatcher.RegisterEvent(Context.Game.ChallengesManager.StatusReceived, FollowChallenges);
        LifeTimeDispatcher.RegisterEvent(Context.Game.MessagesManager.NewMessage, LeaveForPrize);
    }

    /// <summary>His own and those for VIPs stand together; those of his clan have a door of their own.</summary>
    void ShowPicker()
    {
        challenges = Model is ChallengeModel ? Context.Game.ChallengesManager.Current : [];
        var choice = challenges.Where(each => each.Door == Model.Door).ToList();
        View.picker.Node.Active = choice.Count > 1;
        if (Model is not ChallengeModel shown || choice.Count <= 1)
            return;
        var selected = new UpdatableModel<ChallengeModel>(shown);
        SetupChild(picker, View.picker, new PickerModel<ChallengeModel>(choice, selected));
        // After the picker itself: another choice closes this window.
        ModelObserver.Observe(selected, Turn);
    }

    /// <summary>Once one of them is over and has brought nothing, there is nothing to stay for.</summary>
    void FollowChallenges()
    {
        if (challenges.Any(each => each.State == Protocol.ChallengeStatusMessagePart.State.UNASSIGNED))
            MainThread.Forget(Leave());
        else
            ShowPicker();
    }

    /// <summary>What was won is shown on the main screen.</summary>
    void LeaveForPrize()
    {
        if (Context.Game.MessagesManager.HasMessage(AsynchronousMessageType.CHALLENGE_REWARD))
            MainThread.Forget(Leave());
    }

    /// <summary>Whoever is in the shop meanwhile, or looks at a rival, is not disturbed there.</summary>
    async Task Leave()
    {
        if (await IsBackOnTop())
            Context.BackToMainScreen();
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
        Context.Game.LevelManager.FirstTimes.Find(Model.GetType().Name);
        if (Model is ChampionshipModel)
            Context.Game.WindowIntroductionManager.IntroduceOnce(
                Context.Game.WindowIntroductionManager.GetChampionshipsIntroductionModel(),
                "contests.championship",
                "trophy",
                Model.Figure?.ToDefaultEntry().Path
            );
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
            challenge.CanClaim || challenge.Status.IsInfiniteEvent ? null : new(challenge.Status.EndTime.TimeToEnd)
        );

    protected override string TextOf(ChallengeModel challenge) =>
        challenge.CanClaim ? Phrasel.GetPhrasel("contests.claim")
        : challenge.MyPlace > 0 ? Phrasel.GetPhrasel("contests.place", challenge.MyPlace)
        : "";
}

/// <inheritdoc cref="ContestWindowState"/>
public sealed class ContestView : EventsTemplateMainView<ContestModel>
{
    /// <summary>Of the planks on which the podium stands.</summary>
    public const float Jetty = 144;

    /// <summary>Of the sheet at the right.</summary>
    public const float Sheet = 796;

    public required Label title;
    public required Label about;
    public required PickerView picker;

    public override void OnModelUpdated()
    {
        title.Text = Model.PlankName;
        about.Text =
            Model is ChallengeModel
                ? string.Join(": ", new[] { Model.Title, Model.Description }.Where(part => part.Length > 0))
                : Model.Description;
    }

    [Window(typeof(ContestWindowState))]
    public static readonly Template<ContestView> Window = new(
        "contests/window",
        ui =>
        {
            var frame = ui.FullWindow("", Ground.Water);
            var stage = frame.Stage;
            var planks = stage.Picture(Bottom(Jetty), "ui/deck");
            (planks.Mode, planks.CatchesPointer) = (PictureMode.Cover, false);
            stage.Box(Bottom(6).Up(Jetty - 3), Skin.Ink).CatchesPointer = false;
            // The sheets of the pages are drawn over their feet.
            var tabs = stage.Put(TabButtons.PaperRow, Spot(1, 1, 600, 76).Turn(0, .5f).Along(592 - Sheet).Up(-116));
            var page = stage.Child(Fill, "Page");
            // Beside the tabs.
            var picker = stage.Put(PickerView.Element, Spot(1, 1, 440, 84).Turn(1, .5f).Along(-32).Up(-100));
            picker.Node.Scale = new(.88f);
            return new()
            {
                closeButton = frame.Close,
                title = frame.Title,
                header = EventHeaderView.OnWater(stage, null),
                about = stage.Text(
                    Spot(0, 1, 650, 60).Inset(416, EventHeaderView.BelowTitle, 0, 0),
                    Skin.Text.Value.Sized(28).ToLeft.Edged()
                ),
                panels = stage.Add(
                    new TabPages
                    {
                        AreOfPaper = true,
                        Room = page,
                        Tabs = tabs,
                    }
                ),
                picker = picker,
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

/// <summary>Who leads, where the player stands among the others, and with which fish he gains most.</summary>
public sealed class ContestRankingController : BaseController<ContestRankingView, ContestModel, TarnhookContext>
{
    readonly RewardListController kit = new();
    readonly PodiumStepController[] podium;

    public ContestRankingController() =>
        podium = [.. Enumerable.Range(0, 3).Select(_ => new PodiumStepController { PrizesClicked = ShowPrizes })];

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowRanking);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.claimButton.OnClick, Claim);
        Dispatcher.RegisterEvent(
            View.fishButton.OnClick,
            () =>
            {
                if (Model.Target is { } fish)
                    Context.Game.FishFor(Model, fish);
            }
        );
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        // The winner comes last.
        foreach (var (index, step) in View.podium.Index())
            step.Rise((View.podium.Count - index) * .12f);
    }

    void ShowRanking()
    {
        var rows = Model.Ranking.Select(Row).ToList();
        foreach (var (index, step) in podium.Index())
            SetupChild(
                step,
                View.podium[index],
                new PodiumStepModel(index + 1, rows.ElementAtOrDefault(index), Model.RewardFor(index + 1)?.Reward)
            );
        ShowLeaps();
        View.list.Show(this, [.. rows.Skip(podium.Length)], Own(rows), isNews: true);
        // The first ones are rivals, too.
        View.list.Empty.Node.Active &= rows.Count == 0;
        View.Show(Model);
        ShowBundle();
    }

    /// <summary>Whoever has passed another one of the first three changes places with him, once.</summary>
    void ShowLeaps()
    {
        const float OnceTheyStand = .9f;
        string[] now = [.. Model.Ranking.Take(podium.Length).Select(entry => entry.Player.Id)];
        foreach (var (place, who) in now.Index())
            if (Model.SeenPodium.ToList().IndexOf(who) is >= 0 and var before && before != place)
                View.podium[place].LeapFrom(View.podium[before], OnceTheyStand);
        Model.SeenPodium = now;
    }

    /// <summary>Also before his first catch: then it says how he gets a place.</summary>
    RankingRowModel? Own(List<RankingRowModel> rows)
    {
        if (Model.IsViewer)
            return null;
        var own = rows.Find(row => row.Player.IsCurrentPlayer);
        var isOn = Model.Status.State == EventState.Active;
        if (own is null && Model.MyPlace == 0 && !isOn)
            return null;
        // A server may list only the first ones.
        var me = Context.Game.PlayerManager.Player.Profile;
        return (own ?? (Model.MyPlace > 0 ? Row(new(Model.MyPlace, Model.Score, me, IsMe: true)) : new(0, me, ""))) with
        {
            Rod = null,
            Aim = isOn ? Model.NextAim : null,
        };
    }

    void ShowPrizes() =>
        Context.ChangeState<RankingRewardWindowState, RankingRewardWindowModel>(
            new([
                .. from row in Model.Rewards
                where row.Reward is not null
                select new ShortEventRankingRewardModel(row.MinPlace, row.MaxPlace, row.Reward!),
            ]),
            ChangeStateFlag.Add
        );

    Task Claim() => Context.Game.ChallengesManager.ClaimReward((ChallengeModel)Model);

    void ShowBundle()
    {
        var bundle = Model is ChallengeModel { IsViewer: false, CanClaim: false } challenge ? challenge.Bundle : null;
        View.bundle.Show(bundle, () => MainThread.Forget(Buy(bundle!)));
        if (View.bundle.Node.Active)
            SetupChild(kit, View.bundle.rewards, RewardListModel.CreateFromRewardContentModel(bundle!.Reward));
    }

    async Task Buy(ShopBundleModel bundle)
    {
        await Context.Game.ShopManager.BuyBundle(
            bundle,
            LiveContent.PaymentGlobalSettings.PurchaseChallengeBundleDirectlyEnabled,
            ShopEnterModel.FromChallenge(Model.Id)
        );
        if (Status != Status.Destroyed)
            ShowBundle();
    }

    RankingRowModel Row(ContestEntryModel entry) =>
        new(entry.Place, entry.Player, $"{entry.Score:N0}")
        {
            Prizes = Model.RewardFor(entry.Place)?.Reward,
            HidesLevels = LiveContent.Settings.PlayersLevelVisibility.ChampionshipsRankingHide,
            Rod = entry.Rod,
            Perks = entry.Perks,
            FishId = entry.FishId,
            Variant = entry.FishVariant?.Badge.ToDefaultEntry(),
        };
}

/// <inheritdoc cref="ContestRankingController"/>
public sealed class ContestRankingView : BaseView<ContestModel>
{
    public required IReadOnlyList<PodiumStepView> podium;
    public required PaperRankList list;
    public required Label standing;
    public required SwimmingFish fish;
    public required Label advice;

    /// <summary>For who only watches.</summary>
    public required Label condition;
    public required TkButton fishButton;
    public required TkButton claimButton;
    public required SurvivalBundleElement bundle;

    public void Show(ContestModel contest)
    {
        var isOn = contest.Status.State == EventState.Active;
        var canClaim = contest is ChallengeModel { CanClaim: true };
        // How many there are is known once he is among them: a server may list only the first ones.
        standing.Text =
            contest.MyPlace == 0 ? Phrasel.GetPhrasel("contests.ranking")
            : contest.Ranking.Any(entry => entry.IsMe)
                ? Phrasel.GetPhrasel("contests.standing", contest.MyPlace, contest.Ranking.Count)
            : Phrasel.GetPhrasel("contests.place", contest.MyPlace);
        var target = isOn && !contest.IsViewer ? contest.Target : null;
        fishButton.Node.Active = target is not null && !canClaim;
        fish.Show(fishButton.Node.Active ? contest.PictureOf(target!) : null);
        claimButton.Node.Active = canClaim;
        advice.Text = isOn && !contest.IsViewer ? contest.Advice ?? "" : "";
        condition.Text = isOn && contest is ChallengeModel { IsViewer: true, Condition: var what } ? what : "";
        // Where nothing is left to do, the ranking has the whole sheet.
        list.Node.Place(Fill.Inset(22, 74, 22, isOn || canClaim ? 236 : 22));
    }

    public static readonly Template<ContestRankingView> Page = new(
        "contests/ranking",
        ui =>
        {
            ui.Place(Centre(1920, 1080));
            var steps = PodiumStepView.BuildAll(ui, Spot(0, 0, 906, 386).Along(84).Up(ContestView.Jetty));
            var sheet = ui.Panel(Right(ContestView.Sheet).Inset(0, 188, 32, 24), Skin.Sheet);
            var text = Skin.Text.Value.In(Skin.OnPaper).ToLeft;
            sheet.Box(Bottom(3).Inset(36, 0, 36, 0).Up(226), Skin.OnPaper with { A = .25f }).CatchesPointer = false;
            return new()
            {
                podium = steps,
                standing = sheet.Text(Top(50).Inset(44, 16, 40, 0), text.Sized(38)),
                list = PaperRankList.Build(sheet, Fill.Inset(22, 74, 22, 236)),
                fish = SwimmingFish.Build(sheet, Spot(0, 0, 440, 130).Along(30).Up(82)),
                advice = sheet.Text(Spot(0, 0, 440, 44).Along(40).Up(28), text.Sized(29)),
                condition = sheet.Text(
                    Bottom(170).Inset(40, 0, 40, 0).Up(28),
                    Skin.Text.Body.Sized(34).In(Skin.OnPaper).ToLeft
                ),
                fishButton = sheet
                    .Button(Spot(1, 0, 274, 100).Along(-30).Up(30), Skin.Red, "contests.go", "cast")
                    .AsMain(),
                claimButton = sheet.Button(Spot(1, 0, 340, 100).Along(-30).Up(30), Skin.Gold, "contests.claim"),
                bundle = SurvivalBundleElement.BuildFlat(ui, Spot(0, 0, 906, 124).Along(84).Up(10)),
            };
        }
    );
}

/// <summary>The fish that count, and the player's best of each.</summary>
public sealed class ContestFishController : BaseController<ContestFishView, ContestModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
                View.fish.Setup(
                    new TkUniformListAdapter<ContestFishModel>(
                        Model.Fish.Count > 2 ? ContestFishElement.Column : ContestFishElement.Wide,
                        Model.Fish
                    ).WithAction(each => Connect((ContestFishElement)each))
                )
        );
    }

    /// <summary>
    /// Nobody is led to a catch that does not count. Each fish is pressed itself; the one that brings most wears the button.
    /// </summary>
    void Connect(ContestFishElement fish)
    {
        bool counts = Model is { Status.State: EventState.Active, IsViewer: false };
        fish.GoClicked = counts ? pressed => Context.Game.FishFor(Model, pressed) : null;
        fish.press.Node.Active = counts;
        fish.goButton.Node.Active = counts && fish.Model == Model.Target;
        var wanted = Model.Wanted(fish.Model.Fish);
        fish.variant.Setup(new() { HasBadge = wanted is not null, BadgeImage = wanted?.Badge.ToDefaultEntry() });
        fish.icon.Setup(Model.PictureOf(fish.Model)?.ToDefaultEntry());
    }
}

/// <inheritdoc cref="ContestFishController"/>
public sealed class ContestFishView : BaseView<ContestModel>
{
    public required ViewContainer fish;

    public static readonly Template<ContestFishView> Page = new(
        "contests/fish",
        ui =>
        {
            ui.Place(Centre(1920, 1080));
            var sheet = ui.Panel(Fill.Inset(32, 188, 32, 24), Skin.Sheet);
            return new() { fish = sheet.List(Fill.Inset(12, 12, 12, 12), Flow.Right(0).InMiddle()) };
        }
    );
}

/// <summary>A species that counts, and the player's best one. What he has not caught yet is a shape.</summary>
public sealed class ContestFishElement : BaseElement<ContestFishModel>
{
    /// <summary>Not caught yet.</summary>
    static readonly Colour pale = Colour.White with { A = .7f };

    /// <summary>The whole column.</summary>
    public required TkButton press;
    public required LoadableImage icon;
    public required Picture picture;

    /// <summary>The look that it must have to count.</summary>
    public required FishVariantBadgeElement variant;
    public required Label nameText;
    public required Label score;
    public required StarRow stars;
    public required TkButton goButton;

    public Action<ContestFishModel>? GoClicked { get; set; }

    public static readonly Template<ContestFishElement> Column = Of("contests/fish-column", 456, 240);

    /// <summary>Where one or two have the whole sheet.</summary>
    public static readonly Template<ContestFishElement> Wide = Of("contests/fish-wide", 900, 330);

    static Template<ContestFishElement> Of(string key, float width, float height) =>
        new(
            key,
            ui =>
            {
                ui.Place(Centre(width, 800));
                var press = ui.Child(Fill.Inset(12, 60, 12, 60), "Press");
                press.Add(new HitBox());
                var icon = ui.Image(Top(height).Inset(24, 350 - height, 24, 0));
                var text = Skin.Text.Value.In(Skin.OnPaper);
                // At the tail: fish look to the left in every language.
                var tail = (Layouts.RightToLeft ? -1 : 1) * (width / 2 - 90);
                return new()
                {
                    press = press.Add(new TkButton()),
                    variant = ui.Put(FishVariantBadgeElement.Element, Top(96).Wide(96).Along(tail).Up(-110)),
                    icon = icon,
                    picture = icon.Get<Picture>()!,
                    nameText = ui.Text(Top(60).Inset(24, 396, 24, 0), text.Sized(46)),
                    stars = ui.Stars(Top(60).Wide(300).Up(-464), 48, 0, 5),
                    score = ui.Text(Top(44).Inset(24, 536, 24, 0), text.Sized(31)),
                    goButton = ui.Button(Top(96).Wide(274).Up(-612), Skin.Red, "contests.go", "cast"),
                };
            }
        );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(goButton.OnClick, () => GoClicked?.Invoke(Model));
        Listen(press.OnClick, () => GoClicked?.Invoke(Model));
    }

    protected override void OnModelChanged(ContestFishModel? oldModel, ContestFishModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        picture.Tint = newModel.WasCatch ? Colour.White : pale;
        nameText.Text = newModel.Fish.NameText;
        score.Text = newModel.WasCatch
            ? Phrasel.GetPhrasel("contests.best", newModel.Score)
            : Phrasel.GetPhrasel("contests.noCatch");
        // In the place of the stars, where there are none.
        score.Node.Place(Top(44).Inset(24, newModel.WasCatch ? 536 : 472, 24, 0));
        stars.Node.Active = newModel.WasCatch;
        stars.Lit = newModel.Stars;
    }
}

static class ContestFishing
{
    extension(Game game)
    {
        /// <summary>With the bait that it takes, where only one colour counts.</summary>
        public void FishFor(ContestModel contest, ContestFishModel fish)
        {
            if (contest.BaitFor(fish.Fish) is { Amount: > 0, IsEquipped: false } bait)
                game.BaitManager.EquipBait(bait);
            game.FishFor(fish.Fish);
        }

        /// <summary>To its water with the lure for it; who lacks that sees how it is won.</summary>
        public void FishFor(FishContentModel fish)
        {
            var lure = fish.Lure is { } wanted ? game.PlayerManager.Player.Backpack.TryGetLure(wanted.Id) : null;
            if (lure is { IsAvailable: true, Fishery: not null })
                game.LureManager.GoFishing(lure);
            else
                game.ShortcutManager.Open(
                    new ShortcutContentModel(ShortcutType.CARD_ALBUM).SetParameter(
                        ShortcutParameterType.FISH_ID,
                        fish.Id
                    )
                );
        }
    }
}
