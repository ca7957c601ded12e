using Tarnhook.Features.Events;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Cups;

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
