using Tarnhook.Features.Events;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Cups;

/// <summary>Who meets whom once the loser is out.</summary>
public sealed class CupLadderController : BaseController<CupLadderView, CupModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        foreach (var (i, button) in View.prizeButtons.Index())
            Dispatcher.RegisterEvent(
                button.OnClick,
                () => CupPrizes.Show(Context.Game, Model.Rounds.Where(round => round.IsPlayoff).ElementAtOrDefault(i))
            );
    }
}

/// <inheritdoc cref="CupLadderController"/>
public sealed class CupLadderView : BaseUpdatableView<CupModel>
{
    const int Rounds = 4;
    const float Column = 338,
        Row = 96,
        Head = 66;

    public required Label[] titles;

    /// <summary>Until each round begins; of the one that is on, until it ends.</summary>
    public required TimerTextCanvas[] times;

    /// <summary>Of each round: what it brings.</summary>
    public required TkButton[] prizeButtons;

    /// <summary>Of each round, from top to bottom.</summary>
    public required CupPairView[][] pairs;

    public override void OnModelUpdated()
    {
        List<CupRoundModel> rounds = [.. Model.Rounds.Where(round => round.IsPlayoff)];
        for (int i = 0; i < Rounds; i++)
        {
            titles[i].Text = rounds.ElementAtOrDefault(i)?.Content.Title ?? "";
            prizeButtons[i].Node.Active = rounds.ElementAtOrDefault(i) is { Content.HasReward: true };
            times[i].Node.Active = rounds.ElementAtOrDefault(i) is { HasTime: true };
            if (times[i].Node.Active)
            {
                var word = rounds[i].State == EventState.Active ? "cups.endsIn" : "events.beginsIn";
                times[i].Prefix = $"{Phrasel.GetPhrasel(word)} ";
                times[i].Setup(rounds[i].Until);
            }
            for (int j = 0; j < pairs[i].Length; j++)
                pairs[i][j].Show(rounds.ElementAtOrDefault(i)?.Matches.ElementAtOrDefault(j), Expected(i, j));
        }

        string Expected(int round, int pair) =>
            round > 0 ? rounds.ElementAtOrDefault(round - 1)?.Content.Winners ?? ""
            : Model.Ladder.Count > pair * 2 + 1
                ? Phrasel.GetPhrasel("cups.places", Model.Ladder[pair * 2], Model.Ladder[pair * 2 + 1])
            : "";
    }

    public static readonly Template<CupLadderView> Page = new(
        "cups/ladder",
        ui =>
        {
            ui.EventPage();
            ui.Panel(Fill.Inset(-30, -12, -30, -12), Skin.Sheet);
            for (int i = 1; i < Rounds; i++)
            for (int j = 0; j < 1 << Rounds - 1 - i; j++)
            {
                // From the middles of the two matches before to the one that they lead to.
                float top = Middle(i - 1, j * 2),
                    bottom = Middle(i - 1, j * 2 + 1),
                    x = i * Column - 10;
                Line(x, top, 4, bottom - top);
                Line(x - 8, top, 8, 4);
                Line(x - 8, bottom - 4, 8, 4);
                Line(x, (top + bottom) / 2 - 2, 10, 4);
            }
            return new()
            {
                titles =
                [
                    .. Enumerable
                        .Range(0, Rounds)
                        .Select(i =>
                            ui.Text(
                                Spot(0, 1, Column - 66, 40).Inset(i * Column, 0, 0, 0),
                                Skin.Text.Value.Sized(28).In(Skin.OnPaper)
                            )
                        ),
                ],
                times =
                [
                    .. Enumerable
                        .Range(0, Rounds)
                        .Select(i =>
                            ui.Text(
                                    Spot(0, 1, Column - 66, 28).Inset(i * Column, 36, 0, 0),
                                    Skin.Text.Small.Sized(24).In(Skin.OnPaper)
                                )
                                .Node.Add(new TimerTextCanvas())
                        ),
                ],
                prizeButtons =
                [
                    .. Enumerable
                        .Range(0, Rounds)
                        .Select(i => ui.RoundButton(Spot(0, 1, 40, 40).Inset((i + 1) * Column - 58, 0, 0, 0), "gift")),
                ],
                pairs =
                [
                    .. Enumerable
                        .Range(0, Rounds)
                        .Select(i =>
                            Enumerable
                                .Range(0, 1 << Rounds - 1 - i)
                                .Select(j =>
                                    ui.Put(
                                        CupPairView.Element,
                                        Spot(0, 1, Column - 18, Row - 8)
                                            .Inset(i * Column, Middle(i, j) - (Row - 8) / 2, 0, 0)
                                    )
                                )
                                .ToArray()
                        ),
                ],
            };

            void Line(float x, float y, float width, float height) =>
                ui.Box(Spot(0, 1, width, height).Inset(x, y, 0, 0), Skin.OnPaper with { A = .4f });
        }
    );

    /// <summary>Each match stands in the middle beside the two that lead to it.</summary>
    static float Middle(int round, int pair) => Head + (Row - 8) / 2 + ((pair + .5f) * (1 << round) - .5f) * Row;
}

/// <summary>A match of the ladder, small.</summary>
public sealed class CupPairView : BaseView<CupMatchModel>
{
    static readonly PanelLook Note = Skin.Paper with
    {
        Top = Colour.White,
        Bottom = Colour.White,
        Radius = 14,
        Edge = 1.5f,
        EdgeColour = Skin.OnPaper with { A = .5f },
        Shadow = 3,
    };

    public required Node known;
    public required Label expected;
    public required CupClanView first;
    public required CupClanView second;
    public required Label firstScore;
    public required Label secondScore;

    /// <param name="match">None while nobody knows who gets there.</param>
    /// <param name="whoComes">Says until then who it will be.</param>
    public void Show(CupMatchModel? match, string whoComes)
    {
        known.Active = match is not null;
        expected.Text = match is null ? whoComes : "";
        if (match is not null)
            Setup(match);
    }

    public static readonly Template<CupPairView> Element = new(
        "cups/pair",
        ui =>
        {
            ui.Place(Centre(320, 90));
            var plate = ui.Panel(Fill, Note);
            var known = plate.Child(Fill, "Known");
            return new()
            {
                known = known,
                expected = plate.Text(Fill.Inset(12, 0, 12, 0), Skin.Text.Label.In(Skin.OnPaper) with { Wrap = true }),
                first = Line(0),
                second = Line(1),
                firstScore = Score(0),
                secondScore = Score(1),
            };

            CupClanView Line(int line)
            {
                var clan = known.Put(
                    CupClanView.Element,
                    Spot(0, 1, 370, 64).Inset(10, 2 + line * 43, 0, 0).Turn(0, 1)
                );
                clan.Node.Scale = new(.66f, .66f, 1);
                return clan;
            }

            Label Score(int line) =>
                known.Text(
                    Spot(1, 1, 60, 40).Inset(0, 3 + line * 43, 12, 0),
                    Skin.Text.Value.Sized(24).In(Skin.OnPaper).ToRight
                );
        }
    );

    protected override void OnModelChanged(CupMatchModel? oldModel, CupMatchModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Show(first, firstScore, newModel.First);
        Show(second, secondScore, newModel.Second);

        void Show(CupClanView line, Label score, CupSideModel side)
        {
            line.Setup(new(side.Clan, side.IsMine));
            score.Text = newModel.Round.State == EventState.Approaching ? "" : $"{side.Score:N0}";
            // Who is out steps back, and so do the points of who is behind.
            line.nameText.Tint = Pale(newModel.Winner is { } winner && winner != side);
            score.Tint = Pale(side.Score < Math.Max(newModel.First.Score, newModel.Second.Score));
        }

        static Colour Pale(bool isPale) => Colour.White with { A = isPale ? .5f : 1 };
    }
}
