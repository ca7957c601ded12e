using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Contests;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Ranks;
using Tarnhook.Features.Shop;
using Tarnhook.Fishing.Fisheries;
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
    /// <summary>Those of the day for which the tabs were made.</summary>
    ClanEventIntervalModel? tasks;

    protected override IEnumerable<TabPage> Panels
    {
        get
        {
            var match = Context.Game.CupManager.CurrentMatch;
            tasks = match?.TargetGroups.FirstOrDefault();
            yield return TabPage.Of(
                CupPages.Matches,
                "cups.matches",
                CupMatchesView.Page,
                new CupMatchesController(),
                Model
            );
            foreach (var (index, group) in (match?.TargetGroups ?? []).Index())
            {
                var page = TabPage.Of(
                    index == 0 ? CupPages.Tasks : $"{CupPages.Tasks}.{index + 1}",
                    "cups.tasks",
                    ClanEventTasksPanelView.Page,
                    new ClanEventTasksPanelController(match!),
                    group
                );
                // One needs no name.
                if (match!.TargetGroups.Count > 1)
                    page.Text = group.GroupTitle;
                yield return page;
            }
            yield return TabPage.Of(CupPages.Clans, "cups.clans", CupClansView.Page, new CupClansController(), Model);
            yield return TabPage.Of(
                CupPages.Ladder,
                "cups.ladder",
                CupLadderView.Page,
                new CupLadderController(),
                Model
            );
            yield return TabPage.Of(
                CupPages.Anglers,
                "cups.anglers",
                CupAnglersView.Page,
                new CupAnglersController(),
                Model
            );
        }
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.Game.ClanEventManager.EventListChanged, FollowTasks);
    }

    /// <summary>Another day has begun. Until then the player can read what was to do.</summary>
    void FollowTasks()
    {
        if (Context.Game.CupManager.CurrentMatch?.TargetGroups is [var now, ..] && now != tasks)
            RenewPanels();
    }

    protected override string? FirstPanel =>
        LiveContent.CupSettings.FirstPages.FirstOrDefault(page =>
            page != CupPages.Matches || Model.CurrentRound?.Mine is not null
        ) ?? CupPages.Clans;

    /// <summary>Where a sheet reaches down to it, half a sentence would be left.</summary>
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            View.panels.Selected,
            page => View.news.Strip.Active = page is not (CupPages.Clans or CupPages.Anglers)
        );
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        FollowTasks();
        MainThread.Forget(Context.Game.CupManager.Refresh());
        MainThread.Forget(Context.Game.ClanEventManager.Refresh(blockInput: false));
    }
}

/// <summary>What places, and rounds, of a cup bring.</summary>
static class CupPrizes
{
    /// <summary>The first row is for the clan that wins, the second for the other one.</summary>
    public static void Show(Game game, CupRoundModel? round) =>
        Show(
            game,
            [
                .. round?.Content.WinReward is { } won ? new ShortEventRankingRewardModel[] { new(1, 1, won) } : [],
                .. round?.Content.LoseReward is { } lost ? new ShortEventRankingRewardModel[] { new(2, 2, lost) } : [],
            ]
        );

    public static void Show(Game game, IEnumerable<RankingRewardContentModel> places) =>
        Show(
            game,
            [
                .. from row in places
                where row.Reward is not null
                select new ShortEventRankingRewardModel(row.MinPlace, row.MaxPlace, row.Reward!),
            ]
        );

    static void Show(Game game, List<ShortEventRankingRewardModel> rows)
    {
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
    public required CupNews news;

    protected override void WhenStarted()
    {
        base.WhenStarted();
        news.Play(LiveContent.CupSettings.News);
    }

    public override void OnModelUpdated() { }

    [Window(typeof(CupWindowState))]
    public static readonly Template<CupView> Window = new(
        "cups/window",
        ui =>
        {
            var frame = ui.FullWindow("cup.title", Ground.CutWater);
            frame.Ground.Line = .61f;
            var stage = frame.Stage;
            // Lists lie over it.
            var strip = stage.Child(Bottom(36).Inset(460, 0, 460, 0), "News");
            var room = stage.Child(Fill.Inset(285, 222, 285, 22), "Page");
            return new()
            {
                closeButton = frame.Close,
                header = EventHeaderView.OnWater(stage, null, at: Spot(0, 1, 300, 60).Inset(690, 36, 0, 0)),
                panels = stage.Add(
                    new TabPages
                    {
                        Room = room,
                        Tabs = stage.Put(TabButtons.Row, Spot(0, 1, 600, 76).Turn(0, .5f).Along(44).Up(-126)),
                    }
                ),
                news = stage.Add(new CupNews { Strip = strip }),
            };
        }
    )
    {
        Open = Examples.Window<CupWindowState, CupModel>(_ => CupExample.Model),
    };
}

/// <param name="IsMine">It stands out.</param>
public sealed record CupClanLineModel(Clans.SimpleClanModel Clan, bool IsMine) : IModel;

/// <summary>A clan by its sign and its name, on paper.</summary>
public sealed class CupClanView : BaseView<CupClanLineModel>
{
    /// <summary>The player's own on paper: gold, as red would say that he loses.</summary>
    internal static readonly Colour Own = Colour.Hex("#B8720A");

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
        nameText.Style = nameText.Style.In(newModel.IsMine ? Own : Skin.OnPaper);
    }
}

/// <summary>Today's match on the board; a press on the pennant of another day shows that.</summary>
public sealed class CupMatchesController : BaseController<CupMatchesView, CupModel, TarnhookContext>
{
    CupMatchModel? chosen;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.prizesButton.OnClick, () => CupPrizes.Show(Context.Game, Model.CurrentRound));
    }

    void Show()
    {
        var matches = Model.Rounds.Select(round => round.Mine).OfType<CupMatchModel>().ToList();
        // What was chosen may stand otherwise now.
        var shown =
            matches.Find(match => match.Round.Number == chosen?.Round.Number)
            ?? Model.CurrentRound?.Mine
            ?? matches.Find(match => match.Round.State == EventState.Approaching)
            ?? matches.LastOrDefault();
        View.Show(Model, shown);
        View.rounds.Setup(
            new TkUniformListAdapter<CupMatchModel>(
                CupPennantElement.Element,
                matches.Where(match => match != shown).OrderByDescending(match => match.Round.Number)
            ).WithAction(element =>
                ((CupPennantElement)element).Clicked = match =>
                {
                    chosen = match;
                    Show();
                }
            )
        );
    }
}

/// <summary>A clan on the board, and its net under water.</summary>
public sealed class CupSideElement : Component
{
    /// <summary>Cards of a score.</summary>
    const int Fewest = 2;

    public required ClanAvatarView crest;
    public required CupDigits score;
    public required Label nameText;
    public required KeepNet net;

    /// <param name="side">-1 for the left one.</param>
    public static CupSideElement Build(INode board, int side)
    {
        var all = board.Node.Child(Fill, "Side");
        return all.Add(
            new CupSideElement
            {
                crest = all.Put(ClanAvatarView.Element, Spot(.5f, 0, 270, 270).Along(side * 572).Up(488)),
                score = CupDigits.Build(all, Spot(.5f, 0, 320, 190).Along(side * 240).Up(526)),
                net = KeepNet.Build(all, Spot(.5f, 0, KeepNet.Width, KeepNet.Height).Along(side * 330).Up(62)),
                nameText = all.Text(
                    Spot(.5f, 0, 420, 56).Along(side * 330).Up(40),
                    Skin.Text.Heading.Sized(40).Edged()
                ),
            }
        );
    }

    /// <param name="most">Of both: then the net is full.</param>
    public void Show(CupSideModel side, int most, bool hasBegun)
    {
        crest.Setup(new(side.Clan));
        nameText.Text = Label.Escape(side.Clan.Name);
        nameText.Tint = side.IsMine ? Skin.Sun : Colour.White;
        score.Show(hasBegun ? side.Score : null, Math.Max(Fewest, $"{most}".Length));
        score.Tint = side.IsMine ? CupClanView.Own : Skin.OnPaper;
        net.Show(most == 0 ? 0 : (float)side.Score / most);
    }
}

/// <inheritdoc cref="CupMatchesController"/>
public sealed class CupMatchesView : BaseView<CupModel>
{
    public required Node board;
    public required CupSideElement own;
    public required CupSideElement other;
    public required Label day;
    public required Label state;
    public required TimerTextCanvas timer;
    public required Label place;
    public required Label standing;
    public required Label nextAim;
    public required Node prize;
    public required CompositeRewardElement reward;
    public required CompositeRewardElement rewardToo;
    public required TkButton prizesButton;
    public required ViewContainer rounds;

    /// <param name="match">None when the clan has none at all.</param>
    public void Show(CupModel cup, CupMatchModel? match)
    {
        var mine = cup.MyClan;
        place.Text = mine is null ? "" : Phrasel.GetPhrasel("events.place", mine.Place);
        standing.Text = mine is null ? "" : Phrasel.GetPhrasel("cups.record", mine.Wins, mine.Losses);
        nextAim.Text = cup.NextAim ?? "";
        prize.Active = cup is { IsLeft: false, CurrentRound: { Mine: not null, Content.HasReward: true } };
        var won = cup.CurrentRound?.Content.WinReward?.PackElementModels;
        reward.Show(won?.ElementAtOrDefault(0));
        rewardToo.Show(won?.ElementAtOrDefault(1));
        board.Active = match is not null;
        if (match is null)
            return;
        var round = match.Round;
        var hasBegun = round.State != EventState.Approaching;
        var (near, far) = match.Second.IsMine ? (match.Second, match.First) : (match.First, match.Second);
        var most = Math.Max(near.Score, far.Score);
        own.Show(near, most, hasBegun);
        other.Show(far, most, hasBegun);
        day.Text = round.Content.Title;
        state.Text = Phrasel.GetPhrasel(
            round.State switch
            {
                EventState.Active or EventState.Approaching when !round.HasTime => "",
                EventState.Active => "cups.endsIn",
                EventState.Approaching => "events.beginsIn",
                _ when match.Winner!.IsMine => "cups.won",
                _ => "cups.lost",
            }
        );
        timer.Node.Active = round.HasTime;
        timer.Setup(round.Until);
    }

    public static readonly Template<CupMatchesView> Page = new(
        "cups/matches",
        ui =>
        {
            ui.EventPage();
            var stand = ui.Child(Bottom(785).Wide(1574).Up(-22), "Match");
            stand.Picture(Fill, "ui/scoreboard").CatchesPointer = false;
            var board = stand.Child(Fill, "Board");
            board.Text(Spot(.5f, 0, 60, 160).Up(540), Skin.Text.Hero.Sized(130).In(Skin.Cream), ":");
            var small = Skin.Text.Value.Sized(32).Edged();
            var prize = stand.Child(Spot(1, 0, 330, 330).Along(160).Up(70), "Prize");
            prize.Phrase(Top(44), small, "cups.prize");
            return new()
            {
                board = board,
                own = CupSideElement.Build(board, -1),
                other = CupSideElement.Build(board, 1),
                day = board.Text(Spot(.5f, 0, 400, 44).Along(-250).Up(466), small),
                state = board.Text(Spot(.5f, 0, 200, 44).Along(110).Up(466), small.ToRight),
                timer = board.Put(Countdowns.Edged, Spot(.5f, 0, 200, 44).Along(330).Up(466)),
                place = stand.Text(Spot(0, 0, 300, 70).Along(-146).Up(300), Skin.Text.Title.Sized(54).Edged()),
                standing = stand.Text(Spot(0, 0, 300, 80).Along(-146).Up(222), small with { Wrap = true }),
                nextAim = stand.Text(
                    Spot(.5f, 0, 250, 150).Up(170),
                    Skin.Text.Heading.In(Skin.Sun).Edged() with
                    {
                        Wrap = true,
                    }
                ),
                prize = prize,
                prizesButton = prize.RoundButton(Bottom(64).Wide(64).Up(6), "gift"),
                reward = Reward(-76),
                rewardToo = Reward(76),
                rounds = Line(),
            };

            ViewContainer Line()
            {
                // It ends at the edge of the screen, however wide that is.
                var line = ui.Child(Spot(1, 1, 900, 108).Along(285).Up(108), "Line");
                line.Rope(Top(10));
                return line.List(Fill.Inset(0, 6, 0, 0), Flow.Right(10));
            }

            CompositeRewardElement Reward(float along)
            {
                var slot = prize.Put(RewardElements.Bare, Top(200).Wide(180).Up(-30).Along(along));
                slot.Node.Scale = new(.72f, .72f, 1);
                return slot;
            }
        }
    );
}

/// <summary>A day of the cup on a line: green when it was won, red when it was lost.</summary>
public sealed class CupPennantElement : BaseElement<CupMatchModel>
{
    public required TkButton button;
    public required Picture won;
    public required Picture lost;
    public required ClanAvatarView rival;
    public required Label day;
    public required Label result;

    public Action<CupMatchModel>? Clicked { get; set; }

    public static readonly Template<CupPennantElement> Element = new(
        "cups/pennant",
        ui =>
        {
            ui.Place(Centre(198, 100));
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            var text = Skin.Text.Value.Sized(26).ToLeft.Edged();
            return new()
            {
                button = button,
                won = button.Picture(Fill, "ui/pennant"),
                lost = button.Picture(Fill, "ui/pennant-lost"),
                rival = button.Put(ClanAvatarView.Element, Left(58).High(58).Along(10)),
                day = button.Text(Top(40).Inset(74, 12, 24, 0), text),
                result = button.Text(Bottom(36).Inset(74, 0, 24, 16), text.Sized(23)),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model));
    }

    protected override void OnModelChanged(CupMatchModel? oldModel, CupMatchModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var winner = newModel.Winner;
        day.Text = newModel.Round.Content.Title;
        var isToCome = newModel.Round.State == EventState.Approaching;
        result.Text =
            isToCome ? Phrasel.GetPhrasel("cups.toCome")
            : winner is null ? $"{newModel.First.Score:N0} : {newModel.Second.Score:N0}"
            : Phrasel.GetPhrasel(winner.IsMine ? "cups.won" : "cups.lost");
        (won.Node.Active, lost.Node.Active) = (winner is not { IsMine: false }, winner is { IsMine: false });
        won.Tint = isToCome ? Colour.Hex("#7F8F9C") : Colour.White;
        rival.Setup(new((newModel.First.IsMine ? newModel.Second : newModel.First).Clan));
    }
}

/// <summary>All clans, as they stand after the days in which everybody fishes.</summary>
public sealed class CupClansController : BaseController<CupClansView, CupModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.prizesButton.OnClick, () => CupPrizes.Show(Context.Game, Model.ClanRewards));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        View.prizesButton.Node.Active = Model.ClanRewards.Count > 0;
        ModelObserver.Observe(
            Model,
            () =>
            {
                View.Show(Model);
                // New points don't take anybody away from what he reads.
                var readsOn = View.anchor.IsReadOn(this);
                View.clans.Setup(
                    new TkUniformListAdapter<CupClanModel>(CupClanElement.Row, Model.Clans).WithAction(row =>
                        ((CupClanElement)row).Clicked = clan =>
                            Context.Game.EventSink.Invoke("Event_ClanInfoOpened", clan.Clan.ClanId)
                    )
                );
                if (!readsOn && Model.MyClan is { } mine)
                    View.anchor.OpenAt(Model.Clans.ToList().IndexOf(mine), this);
            }
        );
    }
}

/// <inheritdoc cref="CupClansController"/>
public sealed class CupClansView : BaseView<CupModel>
{
    /// <summary>How many of them get into the ladder, and until when.</summary>
    public required Label goOn;
    public required TimerTextCanvas goOnUntil;
    public required ViewContainer clans;
    public required ViewContainerAnchor anchor;
    public required TkButton prizesButton;

    public void Show(CupModel cup)
    {
        goOn.Node.Active = goOnUntil.Node.Active = cup.Ladder.Count > 0 && !cup.LadderBegins.IsFinished;
        goOn.Text = Phrasel.GetPhrasel("cups.goOn", cup.Ladder.Count);
        goOnUntil.Setup(cup.LadderBegins);
    }

    public static readonly Template<CupClansView> Page = new(
        "cups/clans",
        ui =>
        {
            ui.EventPage();
            var sheet = ui.Panel(Fill.Inset(-30, -12, -30, 0), Skin.Sheet);
            var clans = sheet.List(Fill.Inset(30, 74, 30, 12), Flow.Down(2));
            var until = sheet.Put(Countdowns.Text, Spot(1, 1, 220, 40).Inset(0, 20, 110, 0));
            until.TextComponent!.Tint = Skin.OnPaper;
            return new()
            {
                goOn = sheet.Text(Top(44).Inset(40, 18, 340, 0), Skin.Text.Value.In(Skin.OnPaper)),
                goOnUntil = until,
                clans = clans,
                anchor = clans.Node.Add(new ViewContainerAnchor { Container = clans }),
                prizesButton = sheet.RoundButton(Spot(1, 1, 64, 64).Inset(0, 12, 22, 0), "gift"),
            };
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
            var plate = ui.Child(Fill, "Line");
            plate.Box(Bottom(2).Inset(20, 0, 20, 0), Skin.OnPaper with { A = .14f }).CatchesPointer = false;
            return new()
            {
                button = plate.Button(Fill, Colour.White with { A = 0 }),
                place = plate.Put(RankingPlaceElement.Template, Left(64).High(64).Along(20)),
                clan = plate.Put(CupClanView.Element, Left(640).High(64).Along(110)),
                matches = plate.Text(Right(300).Along(-240), Skin.Text.Value.Sized(30).In(Skin.OnPaper).ToRight),
                score = plate.Text(Right(200).Along(-30), Skin.Text.Value.Sized(36).In(Skin.OnPaper).ToRight),
                border = ui.Rope(Bottom(14).Up(-8)).Node,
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
        place.Setup(new(LiveContent.CupSettings.PlaceToShow(newModel.Place)));
        clan.Setup(new(newModel.Clan, newModel.IsMine));
        matches.Text = Phrasel.GetPhrasel("cups.record", newModel.Wins, newModel.Losses);
        score.Text = $"{newModel.Score:N0}";
        border.Active = newModel.IsLastInLadder;
    }
}

/// <summary>The best anglers of all clans.</summary>
public sealed class CupAnglersController : BaseController<CupAnglersView, CupModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        View.prizesButton.Node.Active = Model.AnglerRewards.Count > 0;
        ModelObserver.Observe(Model, () => View.anglers.Show(this, Model.Anglers, Model.Me, isNews: true));
    }

    /// <summary>Each time that it is looked at.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(Context.Game.CupManager.LoadAnglers(Model));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.prizesButton.OnClick, () => CupPrizes.Show(Context.Game, Model.AnglerRewards));
    }
}

/// <inheritdoc cref="CupAnglersController"/>
public sealed class CupAnglersView : BaseView<CupModel>
{
    public required PaperRankList anglers;
    public required TkButton prizesButton;

    public static readonly Template<CupAnglersView> Page = new(
        "cups/anglers",
        ui =>
        {
            ui.EventPage();
            var sheet = ui.Panel(Centre(PaperRankList.Width + 60, 842).Up(6), Skin.Sheet);
            sheet.Phrase(Top(50).Inset(100, 18, 100, 0), Skin.Text.Value.In(Skin.OnPaper).Sized(36), "cups.best");
            return new()
            {
                anglers = PaperRankList.Build(sheet, Fill.Inset(30, 78, 30, 16)),
                prizesButton = sheet.RoundButton(Spot(1, 1, 64, 64).Inset(0, 12, 22, 0), "gift"),
            };
        }
    );
}
