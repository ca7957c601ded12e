using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Fishing.Fisheries;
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
