using System.Globalization;
using Tarnhook.Features.Events;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The rounds until Friday, one at a time.</summary>
public sealed class ClanGamesRoundScheduleController
    : BaseController<ClanGamesRoundScheduleView, ClanGamesDashboardModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        if (Model.SelectedRound is { } round)
            View.Show(round, Model.RegularRoundsTotalCount);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.backButton.OnClick, () => Go(-1));
        Dispatcher.RegisterEvent(View.nextButton.OnClick, () => Go(1));
        Dispatcher.RegisterEvent(View.ClanClicked, clan => Context.Game.ClanManager.OpenDetails(clan.ClanId));
    }

    /// <summary>A round that is still to come says when.</summary>
    void Go(int step)
    {
        if (Model.RegularRounds.ElementAtOrDefault((Model.SelectedRound?.RoundIndex ?? 0) + step) is not { } round)
            return;
        if (round.Status == ClanGamesRoundEntryStatus.UPCOMING_ROUND)
        {
            Context.Game.ClanSeasonManager.RefreshDynamicLeagueRoundsNotification();
            Context.Game.ToastManager.ShowTextToast(
                Phrasel
                    .GetPhrasel("new_tournament_setup_next_match_tooltip")
                    .Replace(
                        "{timer}",
                        round.TimeToStart.IsFinished
                            ? Phrasel.GetPhrasel("new_tournament_setup_soon")
                            : Timer.RemainingTimeToString(round.TimeToStart.TimeToEnd)
                    )
            );
        }
        else
            Model.UpdateSelectedRound(round);
    }
}

/// <inheritdoc cref="ClanGamesRoundScheduleController"/>
public sealed class ClanGamesRoundScheduleView : BaseView<ClanGamesDashboardModel>
{
    public required Label matchText;
    public required TkButton backButton;
    public required TkButton nextButton;
    public required TimerTextCanvas timerText;
    public required ViewContainer matchesLayout;

    [States("Live", "Finished", "Upcoming")]
    public required TarnhookStateSwitch activityPanelSwitch;

    public OrderedDelegate<ClanGamesClanInfoModel> ClanClicked { get; } = new();

    public void Show(ClanGamesRoundEntryModel round, int rounds)
    {
        matchText.Text = Phrasel
            .GetPhrasel("new_tournament_setup_match_day")
            .Replace("{value}", (round.RoundIndex + 1).ToString(CultureInfo.InvariantCulture));
        backButton.Interactable = round.RoundIndex > 0;
        nextButton.Interactable = round.RoundIndex + 1 < rounds;
        activityPanelSwitch.ChangeState(
            round.Status switch
            {
                ClanGamesRoundEntryStatus.LIVE_ROUND => "Live",
                ClanGamesRoundEntryStatus.FINISHED_ROUND => "Finished",
                _ => "Upcoming",
            }
        );
        // Not every server says when a round ends.
        var time = round.Status == ClanGamesRoundEntryStatus.UPCOMING_ROUND ? round.TimeToStart : round.TimeToEnd;
        timerText.Node.Active = round.Status != ClanGamesRoundEntryStatus.FINISHED_ROUND && !time.IsFinished;
        timerText.Setup(time);
        matchesLayout.Setup(
            new TkUniformListAdapter<ClanGamesClanMatchModel>(ClanGamesClanMatchView.Row, round.Matches).WithAction(
                element => ((ClanGamesClanMatchView)element).ClanClicked = ClanClicked.Invoke
            )
        );
    }

    public static readonly Template<ClanGamesRoundScheduleView> Page = new(
        "clans/rounds",
        ui =>
        {
            ui.EventPage();
            var head = ui.Panel(Top(88).Inset(4, 0, 4, 0), Skin.Small);
            var timer = head.Put(Countdowns.Text, Centre(220, 40).Along(240));
            var live = head.Phrase(Centre(160, 40).Along(90), Skin.Text.Value.Sized(30).In(Skin.Sun), "league.live");
            var over = head.Phrase(Centre(260, 40).Along(170), Skin.Text.Label, "league.finished");
            var soon = head.Phrase(Centre(200, 40).Along(90), Skin.Text.Label, "league.upcoming");
            return new()
            {
                backButton = head.RoundButton(Left(68).High(68).Along(16), "back"),
                nextButton = head.RoundButton(Right(68).High(68).Along(-16), "right"),
                matchText = head.Text(Centre(260, 56).Along(-120), Skin.Text.Heading),
                timerText = timer,
                matchesLayout = ui.List(Fill.Inset(0, 104, 0, 0), Flow.Down(10)),
                activityPanelSwitch = ui.Switch("Live", "Finished", "Upcoming")
                    .Show(live, "Live")
                    .Show(over, "Finished")
                    .Show(soon, "Upcoming"),
            };
        }
    );
}
