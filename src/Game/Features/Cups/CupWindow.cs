using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Cups;

/// <summary>How the clan does in the cup: its matches, all clans, the ladder, the best anglers.</summary>
public sealed class CupWindowState
    : BaseWindowState<CupWindowState, CupController, CupView, CupModel, TarnhookContext>,
        IClearStackState;

/// <inheritdoc cref="CupWindowState"/>
public sealed class CupController : EventsTemplateMainController<CupView, CupModel>
{
    protected override IEnumerable<TabPage> Panels =>
        [
            TabPage.Of(CupPages.Matches, "cups.matches", CupMatchesView.Page, new CupMatchesController(), Model),
            TabPage.Of(CupPages.Clans, "cups.clans", CupClansView.Page, new CupClansController(), Model),
            TabPage.Of(CupPages.Ladder, "cups.ladder", CupLadderView.Page, new CupLadderController(), Model),
            TabPage.Of(CupPages.Anglers, "cups.anglers", CupAnglersView.Page, new CupAnglersController(), Model),
        ];

    protected override string? FirstPanel =>
        LiveContent.CupSettings.FirstPages.FirstOrDefault(page =>
            page != CupPages.Matches || Model.CurrentRound?.Mine is not null
        );

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.prizesButton.OnClick, () => CupPrizes.Show(Context.Game, Model.CurrentRound));
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(Context.Game.CupManager.Refresh());
    }
}

/// <summary>What a round of a cup brings: the first row to the clan that wins, the second to the other one.</summary>
static class CupPrizes
{
    public static void Show(Game game, CupRoundModel? round)
    {
        List<ShortEventRankingRewardModel> rows = [];
        if (round?.Content.WinReward is { } won)
            rows.Add(new(1, 1, won));
        if (round?.Content.LoseReward is { } lost)
            rows.Add(new(2, 2, lost));
        if (rows.Count > 0)
            game.GameStateMachine.ChangeState<RankingRewardWindowState, RankingRewardWindowModel>(
                new(rows),
                ChangeStateFlag.Add
            );
    }
}

/// <inheritdoc cref="CupWindowState"/>
public sealed class CupView : EventsTemplateMainView<CupModel>
{
    public required CupClanView clan;
    public required Label standing;
    public required Label nextAim;
    public required Node prize;
    public required CompositeRewardElement reward;
    public required CompositeRewardElement rewardToo;
    public required TkButton prizesButton;
    public required CupNews news;

    protected override void WhenStarted()
    {
        base.WhenStarted();
        news.Play(LiveContent.CupSettings.News);
    }

    public override void OnModelUpdated()
    {
        clan.Node.Active = Model.MyClan is not null;
        if (Model.MyClan is { } mine)
        {
            clan.Setup(new(mine.Clan, true));
            standing.Text = Phrasel.GetPhrasel("cups.standing", mine.Place, mine.Wins, mine.Losses);
        }
        nextAim.Text = Model.NextAim ?? "";
        prize.Active = Model.CurrentRound?.Mine is not null;
        var won = Model.CurrentRound?.Content.WinReward?.PackElementModels;
        reward.Show(won?.ElementAtOrDefault(0));
        rewardToo.Show(won?.ElementAtOrDefault(1));
    }

    [Window(typeof(CupWindowState))]
    public static readonly Template<CupView> Window = new(
        "cups/window",
        ui =>
        {
            var frame = ui.EventWindow("cups.cup");
            var about = frame.About.Child(Top(520).Up(-EventHeaderView.Height), "Standing");
            var prize = about.Child(Top(240).Up(-250), "Prize");
            prize.Phrase(Top(36).Inset(20, 0, 20, 0), Skin.Text.Label, "cups.prize");
            return new()
            {
                closeButton = frame.Close,
                header = frame.Header,
                panels = frame.Panels,
                clan = about.Put(CupClanView.Element, Top(64).Inset(60, 0, 30, 0).Up(-8)),
                standing = about.Text(Top(44).Inset(24, 0, 24, 0).Up(-84), Skin.Text.Label),
                nextAim = about.Text(
                    Top(90).Inset(30, 0, 30, 0).Up(-140),
                    Skin.Text.Label.In(Skin.Sun) with
                    {
                        Wrap = true,
                    }
                ),
                prize = prize,
                prizesButton = prize.RoundButton(Spot(1, 1, 52, 52).Inset(0, -8, 24, 0), "gift"),
                reward = Reward(-80),
                rewardToo = Reward(80),
                news = frame.About.Add(new CupNews { Strip = frame.About.Clip(Bottom(44).Inset(24, 0, 24, 0).Up(14)) }),
            };

            CompositeRewardElement Reward(float along)
            {
                var slot = prize.Put(RewardElements.Element, Top(200).Wide(180).Up(-30).Along(along));
                slot.Node.Scale = new(.8f, .8f, 1);
                return slot;
            }
        }
    )
    {
        Open = Examples.Window<CupWindowState, CupModel>(_ => CupExample.Model),
    };
}

/// <param name="IsMine">It stands out.</param>
public sealed record CupClanLineModel(Clans.SimpleClanModel Clan, bool IsMine) : IModel;

/// <summary>A clan by its sign and its name.</summary>
public sealed class CupClanView : BaseView<CupClanLineModel>
{
    public required ClanAvatarView avatar;
    public required Label nameText;

    public static readonly Template<CupClanView> Element = new(
        "cups/clan",
        ui =>
        {
            ui.Place(Centre(360, 64));
            return new()
            {
                avatar = ui.Put(ClanAvatarView.Element, Left(56).High(56)),
                nameText = ui.Text(Fill.Inset(68, 0, 0, 0), Skin.Text.Value.Sized(30).ToLeft),
            };
        }
    );

    protected override void OnModelChanged(CupClanLineModel? oldModel, CupClanLineModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        avatar.Setup(new(newModel.Clan));
        nameText.Text = Label.Escape(newModel.Clan.Name);
        nameText.Style = nameText.Style.In(newModel.IsMine ? Skin.Sun : Skin.Cream);
    }
}

/// <summary>The clan's matches: today's, the next one, and what is over.</summary>
public sealed class CupMatchesController : BaseController<CupMatchesView, CupModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
                View.matches.Setup(
                    new TkUniformListAdapter<CupMatchModel>(
                        CupMatchElement.Row,
                        from round in Model.Rounds
                        where round.Mine is not null
                        orderby round.State == EventState.Finished, Math.Abs(
                            round.Number - Model.CurrentRound?.Number ?? 0
                        )
                        select round.Mine
                    )
                )
        );
    }
}

/// <inheritdoc cref="CupMatchesController"/>
public sealed class CupMatchesView : BaseView<CupModel>
{
    public required ViewContainer matches;

    public static readonly Template<CupMatchesView> Page = new(
        "cups/matches",
        ui =>
        {
            ui.EventPage();
            return new() { matches = ui.List(Fill, Flow.Down(12)) };
        }
    );
}

/// <summary>A match with its two clans, and how it stands.</summary>
public sealed class CupMatchElement : BaseElement<CupMatchModel>
{
    public required Label day;
    public required Label state;
    public required TimerTextCanvas timer;
    public required CupClanView first;
    public required CupClanView second;
    public required Label score;

    public static readonly Template<CupMatchElement> Row = new(
        "cups/match",
        ui =>
        {
            ui.Place(Centre(1320, 180));
            var plate = ui.Panel(Fill.Inset(6, 4, 6, 4), Skin.Panel with { Nets = false, Shadow = 4 });
            return new()
            {
                day = plate.Text(Top(44).Inset(36, 16, 660, 0), Skin.Text.Label.ToLeft),
                state = plate.Text(Top(44).Inset(660, 16, 200, 0), Skin.Text.Label.ToRight),
                timer = plate.Put(Countdowns.Text, Spot(1, 1, 150, 40).Inset(0, 18, 36, 0)),
                first = plate.Put(CupClanView.Element, Bottom(72).Inset(60, 0, 760, 0).Up(28)),
                score = plate.Text(Bottom(72).Wide(220).Up(28), Skin.Text.Heading),
                second = plate.Put(CupClanView.Element, Bottom(72).Inset(820, 0, 20, 0).Up(28)),
            };
        }
    );

    protected override void OnModelChanged(CupMatchModel? oldModel, CupMatchModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var round = newModel.Round;
        day.Text = round.Content.Title;
        state.Text = Phrasel.GetPhrasel(
            round.State switch
            {
                EventState.Active => "cups.endsIn",
                EventState.Approaching => "events.beginsIn",
                _ when newModel.Winner!.IsMine => "cups.won",
                _ => "cups.lost",
            }
        );
        timer.Node.Active = round.State != EventState.Finished;
        timer.Setup(round.Until);
        first.Setup(new(newModel.First.Clan, newModel.First.IsMine));
        second.Setup(new(newModel.Second.Clan, newModel.Second.IsMine));
        score.Text = round.State == EventState.Approaching ? "–" : $"{newModel.First.Score} : {newModel.Second.Score}";
    }
}

/// <summary>All clans, as they stand after the days in which everybody fishes.</summary>
public sealed class CupClansController : BaseController<CupClansView, CupModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
                View.clans.Setup(
                    new TkUniformListAdapter<CupClanModel>(CupClanElement.Row, Model.Clans).WithAction(row =>
                        ((CupClanElement)row).Clicked = clan =>
                            Context.Game.EventSink.Invoke("Event_ClanInfoOpened", clan.Clan.ClanId)
                    )
                )
        );
    }
}

/// <inheritdoc cref="CupClansController"/>
public sealed class CupClansView : BaseView<CupModel>
{
    public required ViewContainer clans;

    public static readonly Template<CupClansView> Page = new(
        "cups/clans",
        ui =>
        {
            ui.EventPage();
            ui.Phrase(Top(44).Inset(20, 0, 20, 0), Skin.Text.Label, "cups.goOn");
            return new() { clans = ui.List(Fill.Inset(0, 56, 0, 0), Flow.Down(8)) };
        }
    );
}

/// <summary>A clan with its place. A press on it opens what is known of the clan.</summary>
public sealed class CupClanElement : BaseElement<CupClanModel>
{
    public required TkButton button;
    public required RankingPlaceElement place;
    public required CupClanView clan;
    public required Label matches;
    public required Label score;

    /// <summary>Below the last one that goes on.</summary>
    public required Node border;

    public Action<CupClanModel>? Clicked { get; set; }

    public static readonly Template<CupClanElement> Row = new(
        "cups/clan-row",
        ui =>
        {
            ui.Place(Centre(1320, 92));
            var plate = ui.Panel(Fill.Inset(6, 2, 6, 6), Skin.Well);
            return new()
            {
                button = plate.Button(Fill, Colour.White with { A = 0 }),
                place = plate.Put(RankingPlaceElement.Template, Left(64).High(64).Along(20)),
                clan = plate.Put(CupClanView.Element, Left(640).High(64).Along(110)),
                matches = plate.Text(Right(260).Along(-240), Skin.Text.Label.ToRight),
                score = plate.Text(Right(200).Along(-30), Skin.Text.Value.Sized(34).ToRight),
                border = ui.Box(Bottom(4).Inset(6, 0, 6, 0), Skin.Sun).Node,
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model));
    }

    protected override void OnModelChanged(CupClanModel? oldModel, CupClanModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        place.Setup(new(newModel.Place));
        clan.Setup(new(newModel.Clan, newModel.IsMine));
        matches.Text = Phrasel.GetPhrasel("cups.record", newModel.Wins, newModel.Losses);
        score.Text = $"{newModel.Score}";
        border.Active = newModel.IsLastInLadder;
    }
}

/// <summary>The best anglers of all clans.</summary>
public sealed class CupAnglersController : BaseController<CupAnglersView, CupModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
                View.page.Show(
                    this,
                    Context.Game,
                    Model.Anglers,
                    Model.Me,
                    from row in Model.AnglerRewards
                    where row.Reward is not null
                    select new ShortEventRankingRewardModel(row.MinPlace, row.MaxPlace, row.Reward!)
                )
        );
        MainThread.Forget(Context.Game.CupManager.LoadAnglers(Model));
    }
}

/// <inheritdoc cref="CupAnglersController"/>
public sealed class CupAnglersView : BaseView<CupModel>
{
    public required RankingPage page;

    public static readonly Template<CupAnglersView> Page = new("cups/anglers", ui => new() { page = ui.RankingPage() });
}
