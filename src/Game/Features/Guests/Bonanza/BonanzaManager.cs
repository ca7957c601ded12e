using Tarnhook.Content;
using Tarnhook.Features.Guests;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Rules.Guests;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public BonanzaManager BonanzaManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Guests
{
    /// <summary>Begins rounds of bonanza and tells the server what the player does in them; what comes of it the server decides.</summary>
    public sealed class BonanzaManager : AbstractRequestGameManager
    {
        const string Tokens = "default";

        public BonanzaEventAvailabilityModel EventAvailabilityModel { get; private set; } = new();

        /// <summary>The round that is open; none before the first and after the reward.</summary>
        public BonanzaRoundModel? CurrentRound { get; private set; }
        public GuestVisit Visit { get; }

        /// <summary>What he takes, and what tokens are bought with.</summary>
        public IEnumerable<ResourceModel> Money => [Wallet.GetOrCreateResource(Tokens), Wallet.HardCurrency];

        ResourcesModel Wallet => Game.PlayerManager.Player.Resources;

        /// <summary>Whether the player wants to pay for a round, as long as he is asked.</summary>
        ConfirmBuyPopupModel? question;

        public BonanzaManager() =>
            Visit = new("bonanza", "bonanza.title", "bonanza.about", "bonanza", () => OnBonanzaClicked());

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            EventAvailabilityModel = new();
            EventAvailabilityModel.OnEndTimeReached.Add(() =>
                SendNotification(new BonanzaEventRefreshAvailabilityNotification())
            );
            Register<BonanzaEventAvailabilityNotification>(OnAvailability);
            Register<BonanzaRoundNotification>(OnRound);
            Game.MainScreenWindowManager.AddTip(() => Visit.TipFor(Game));
            Game.EventManager.AddSource(Visit.AsSource(() => Task.CompletedTask));
            Game.ShortcutManager.AddOpener(ShortcutType.BONANZA, _ => Open());
        }

        void OnAvailability(BonanzaEventAvailabilityNotification message)
        {
            var availability = message.availability!;
            EventAvailabilityModel.Update(availability);
            bool isOn = availability.status == BonanzaEventAvailability.Status.AVAILABLE;
            if (!isOn)
                question?.IsOver.Value = true;
            if (availability.status == BonanzaEventAvailability.Status.APPROACHING)
                Visit.ComesIn(availability.timeToEnd);
            else
                Visit.Stays(isOn ? availability.timeToEnd : null);
        }

        /// <summary>Whether a round ends with the visit is the server's affair: then it has no cards any more, and is paid.</summary>
        void OnRound(BonanzaRoundNotification message)
        {
            if (message.round!.fishes.Count > 0)
                Take(message.round);
            else
                CurrentRound = null;
        }

        /// <summary>Also one that was left open before a restart.</summary>
        BonanzaRoundModel Take(BonanzaRound record)
        {
            if (CurrentRound is { } known && known.RoundId == record.roundId)
                known.Update(record);
            else
                CurrentRound = new(
                    record,
                    EventAvailabilityModel.EventId ?? "bonanza",
                    Game.PlayerManager.Player.Backpack
                );
            return CurrentRound;
        }

        public void OnBonanzaClicked() => MainThread.Forget(Open());

        async Task<bool> Open()
        {
            if (CurrentRound is null && !EventAvailabilityModel.EventPlayable)
                return false;
            if (CurrentRound is null && !await WantsToPay())
                return true;
            var round = CurrentRound ?? await Start();
            // The round takes him to other waters.
            Game.OwnLureManager.Keep();
            EventAvailabilityModel.LockUpdates();
            Game.GameStateMachine.ChangeState<BonanzaRoundWindowState, BonanzaRoundModel>(round);
            return true;
        }

        /// <summary>The round that is open, or a new one, which is paid for.</summary>
        internal async Task<BonanzaRoundModel> Start() =>
            Take(
                (
                    await SendRequest<BonanzaRoundStartReply>(
                        new BonanzaRoundStartRequest { eventId = EventAvailabilityModel.EventId }
                    )
                ).round!
            );

        /// <summary>
        /// Where a round costs tokens he is asked first; whoever has too few hears where they come from.
        /// </summary>
        async Task<bool> WantsToPay()
        {
            int price = LiveContent.GetAbOption("bonanzaPrice", 0);
            if (price <= 0)
                return true;
            // He may have pressed twice: then there are two questions.
            var asked = question = new(
                new PriceModel(price, Tokens),
                Phrasel.GetPhrasel("bonanza.title"),
                Phrasel.GetPhrasel("bonanza.rules")
            )
            {
                Until = Visit.End,
            };
            var answer = await Game
                .GameStateMachine.ChangeState<ConfirmBuyPopupState, ConfirmBuyPopupModel>(asked)
                .WaitForResult<ConfirmBuyPopupResult>();
            if (asked.IsOver.Value)
                Game.ToastManager.ShowTextToast("bonanza.gone");
            if (question == asked)
                question = null;
            return answer == ConfirmBuyPopupResult.Buy;
        }

        /// <summary>Turns the next card.</summary>
        public async Task OnRoundDrawFishStart()
        {
            var round = CurrentRound!;
            var reply = await SendRequest<BonanzaRoundDrawFishReply>(
                new BonanzaRoundDrawFishRequest { roundId = round.RoundId }
            );
            round.CreateRedrawState(reply.redrawState!);
        }

        public async Task OnRoundRedrawFishRequest()
        {
            var round = CurrentRound!;
            var reply = await SendRequest<BonanzaRoundRedrawFishReply>(
                new BonanzaRoundRedrawFishRequest { roundId = round.RoundId }
            );
            round.UpdateRedrawState(reply.redrawState!);
        }

        /// <summary>Goes to the water of this fish, with its lure; the next cast brings it.</summary>
        /// <returns>False when the player could not get there: the card lies as it lay.</returns>
        public async Task<bool> OnRoundRedrawFishChosen(string fishId)
        {
            var round = CurrentRound!;
            if (LureFor(fishId) is { } lure && !await GoTo(lure))
            {
                Game.ToastManager.ShowTextToast("refused");
                return false;
            }
            SendNotification(
                new BonanzaRoundRedrawFishChosenNotification { roundId = round.RoundId, chosenFishId = fishId }
            );
            await SendRequest<BonanzaFishingStartReply>(new BonanzaFishingStartRequest { roundId = round.RoundId });
            round.GetCurrentBonanzaRoundFish()?.Choose(fishId);
            round.DisposeRedrawState();
            return true;
        }

        /// <summary>Its own; while that one cannot be used, another of the same water.</summary>
        public LureModel? LureFor(string fishId) =>
            Game.PlayerManager.Player.Backpack.TryGetLure(LiveContent.GetFish(fishId, canBeNull: true)?.Lure?.Id)
                is not { } own
                ? null
            : own.IsAvailable ? own
            : Game.FisheryManager.GetFishery(own.Fishery?.Id)?.AvailableLures.FirstOrDefault() ?? own;

        /// <summary>What so many points of a fish count in a round of this player.</summary>
        public static int Counted(FishContentModel fish, int points)
        {
            return fish.Fishery is { } home && LiveContent.GetAbOption("bonanzaLevelsWaters", false)
                ? BonanzaRules.Counted(
                    points,
                    WealthOf(home),
                    Game.Instance.FisheryManager.AllFisheries.Where(water => water.IsUnlocked)
                        .Max(water => WealthOf(water.ContentItem))
                )
                : points;

            static float WealthOf(FisheryContentModel water) => water.Fish.Min(each => each.MaxPoints);
        }

        /// <summary>Fishing must not begin while the water still changes.</summary>
        Task<bool> GoTo(LureModel lure)
        {
            var arrived = new TaskCompletionSource<bool>();
            Game.LureManager.EquipLureAndChangeFishery(
                lure,
                () => arrived.TrySetResult(true),
                () => arrived.TrySetResult(false)
            );
            return arrived.Task;
        }

        /// <summary>
        /// Whichever way the player has left the cards, the news of the visit reach him again. Who has turned none has his
        /// tokens back, and pays when he comes again. To a guest who has gone no way leads back: what was reached is paid.
        /// </summary>
        public void GoBack()
        {
            EventAvailabilityModel.UnlockUpdates();
            if (CurrentRound is not { } round || Game.GameStateMachine.IsReleased)
                return;
            if (round.IsUntouched)
                MainThread.Forget(GiveBack());
            else if (!EventAvailabilityModel.EventPlayable)
                MainThread.Forget(OnCloseButtonClick());
        }

        async Task GiveBack()
        {
            await OnCloseButtonClick();
            Game.ToastManager.ShowTextToast("bonanza.untouched");
        }

        /// <summary>Gives the round up; what was reached comes on the main screen.</summary>
        public async Task OnCloseButtonClick()
        {
            if (CurrentRound is not { } round)
                return;
            await SendRequest<BonanzaRoundGiveUpReply>(new BonanzaRoundGiveUpRequest { roundId = round.RoundId });
            CurrentRound = null;
        }

        /// <exception cref="UnansweredException">It was refused, and the reward waits with the round.</exception>
        public async Task<ClaimableRewardModel?> OnClaimRewardsButtonClick()
        {
            var round = CurrentRound!;
            var reply = await SendRequest<BonanzaRoundClaimRewardsReply>(
                new BonanzaRoundClaimRewardsRequest { roundId = round.RoundId }
            );
            CurrentRound = null;
            return ClaimableRewardModel.Create(reply.rewards);
        }

        /// <summary>Lets the chosen fish go: its card counts for nothing.</summary>
        public async Task OnBonanzaFishingForceEnd()
        {
            if (CurrentRound is { } round)
                await SendRequest<BonanzaFishingForceEndReply>(
                    new BonanzaFishingForceEndRequest { roundId = round.RoundId }
                );
        }
    }
}
