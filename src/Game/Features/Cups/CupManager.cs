using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Cups;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public CupManager CupManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Cups
{
    /// <summary>The cup in which the player's clan is. The server tells when one begins; the window asks how it stands.</summary>
    public sealed class CupManager : AbstractRequestGameManager
    {
        /// <summary>As the server calls it where it pays for it.</summary>
        const string Prize = "cup.title";

        CupModel? cup;

        public OrderedDelegate Changed { get; } = new();

        public CupModel? CurrentCup => cup is { Status.State: EventState.Active } ? cup : null;

        /// <summary>What can be done for it today.</summary>
        public ClanEventModel? CurrentMatch =>
            Game.ClanEventManager.AllEvents.FirstOrDefault(match =>
                match.IsPartOfCup && match.CupId == CurrentCup?.Id && match.Status.State == EventState.Active
            );

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            cup = null;
            Register<CupNotification>(message => OnCup(message.cup));
            Register<ShortEventRewardsMessage>(OnPaid);
            Game.MainScreenWindowManager.AddCheck(MainScreenCheck.CupEnded, ShowEnded);
            Game.EventManager.AddSource(new(() => CurrentCup is { } current ? [current] : [], Changed, Refresh, Open));
            Game.MainScreenWindowManager.AddTip(GetTip);
            Game.ShortcutManager.AddOpener(ShortcutType.OPEN_CUP, _ => CurrentCup is { } current && Open(current));
        }

        /// <summary>While the player can do something for the day's match.</summary>
        Tip? GetTip() =>
            CurrentCup is { CurrentRound: { Mine: { } match, Until: var end }, NextAim: { } aim } cup
            && CurrentMatch?.TargetGroups.Any(group => group.Goals.Any(goal => goal.CanBeDone)) == true
                ? new(
                    match.IsBehind ? Pull.Ending : Pull.Near,
                    "trophy",
                    aim,
                    Phrasel.GetPhrasel("cups.tipWhy"),
                    () => Open(cup)
                )
                {
                    Until = end,
                }
                : null;

        void OnCup(CupInfo? info)
        {
            // The content of an older client may not know it.
            if (info is null || LiveContent.GetCup(info.id) is not { } content)
                return;
            // How it has ended comes when its own clock has run out already, and whoever looks at it wants to see that.
            if (cup is { } known && known.Id == info.id && (known == CurrentCup || info.timeToPlayoffPhaseEnd <= 0))
                known.Update(info);
            else
                cup = new(info, content);
            Changed.Invoke();
        }

        /// <summary>Only who has taken part hears of it.</summary>
        void OnPaid(ShortEventRewardsMessage message)
        {
            if (
                cup is { Status.State: EventState.Finished } over
                && message.rewards.Find(each => each.transactionId == Prize) is { rankingReward: { } own }
                && new CupEndedModel(over, own.place) is { Winner: not null } ended
            )
                Game.MessagesManager.AddMessage(new CupEndedMessage(ended));
        }

        /// <summary>Whoever was away for days hears everything in one window.</summary>
        bool ShowEnded()
        {
            var messages = Game.MessagesManager;
            if (Game.HomecomingManager.IsBack)
                messages.DequeueMessage(each => each is CupEndedMessage);
            if (!messages.HasMessage(AsynchronousMessageType.CUP_ENDED))
                return false;
            messages.ShowMessagesOfTypes(AsynchronousMessageType.CUP_ENDED);
            return true;
        }

        public Task Refresh() => CurrentCup is { } known ? RefreshCup(known.Id) : Task.CompletedTask;

        public async Task RefreshCup(string id) =>
            OnCup((await SendRequest<CupRefreshReply>(new CupRefreshRequest { cupId = id }, false)).cup);

        public async Task LoadAnglers(CupModel asked)
        {
            // After its end they stay as they were.
            if (asked == CurrentCup)
                asked.Update(
                    await SendRequest<CupPlayerRankingReply>(new CupPlayerRankingRequest { cupId = asked.Id }, false),
                    Game.PlayerManager.Player.Profile
                );
        }

        bool Open(EventModel model)
        {
            if (model is not CupModel asked)
                return false;
            Game.GameStateMachine.ChangeState<CupWindowState, CupModel>(asked);
            return true;
        }
    }
}
