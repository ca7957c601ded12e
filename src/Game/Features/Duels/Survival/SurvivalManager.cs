using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public SurvivalManager SurvivalManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Duels
{
    /// <summary>Survival runs: when they are on, hearts, and a new beginning.</summary>
    public partial class SurvivalManager : AbstractRequestGameManager
    {
        TimerTask? updateAvailabilityTimerTask;

        public SurvivalAvailabilityModel Availability { get; } = new();
        public SurvivalModel Model { get; private set; } = null!;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Model = new(Availability, Game.PlayerManager.Player.Profile);
            updateAvailabilityTimerTask = TimerTask.Create(UpdateCurrentSurvival, "SurvivalManagerTimer", this);
            Register<CurrentSurvival>(OnCurrentSurvival);
            // What is on together with the events.
            Register<GetEventReply>(_ => UpdateCurrentSurvival());
            Register<SurvivalInfo>(OnSurvivalInfo);
            Game.ShortcutManager.AddOpener(ShortcutType.SURVIVAL_HUB, OpenFromShortcut);
            Game.MainScreenWindowManager.AddPlank(
                () =>
                    Availability is { IsAvailable: true, Content: { } run }
                        ? new(Door.Contests, run.TranslationId, "heart", () => MainThread.Forget(Open()))
                        {
                            Picture = run.Icon.ToDefaultEntry(),
                            Until = Model.TimeToEnd,
                            Line = Model is { IsFinished: true } or { LivesLeft: > 0 }
                                ? Phrasel.GetPhrasel("survival.wins", Model.Wins, Model.Content.MaxWins)
                                : "",
                        }
                        : null,
                isPassing: true
            );
            Game.MainScreenWindowManager.AddTip(() =>
                Availability.IsAvailable && Model is { IsFinished: false, LivesLeft: > 0, Content: { } run }
                    ? new(
                        Pull.Ending,
                        "heart",
                        Phrasel.GetPhrasel("survival.tip", Model.Wins + 1),
                        Phrasel.GetPhrasel("survival.tipWhy", run.MaxWins),
                        () => MainThread.Forget(Open())
                    )
                    {
                        Until = Model.TimeToEnd,
                    }
                    : null
            );
        }

        async Task<bool> OpenFromShortcut(ShortcutContentModel shortcut)
        {
            if (shortcut.GetParameter(ShortcutParameterType.SKIRMISH_ENCOUNTER_ID) is { Length: > 0 } encounter)
                return await Game.SkirmishManager.Meet(encounter, shortcut.Context);
            return Availability.IsAvailable && await Open();
        }

        /// <summary>Asks how the run stands, and shows it. False when there is none any more.</summary>
        public async Task<bool> Open()
        {
            await RefreshModel();
            if (Model.Content is null)
                return false;
            Game.GameStateMachine.ChangeState<SurvivalWindowState, SurvivalModel>(Model);
            return true;
        }

        public void UpdateCurrentSurvival() =>
            MainThread.Forget(AskUntilAnswered<CurrentSurvival>(new CurrentSurvivalRequest()));

        /// <summary>A survival that this client does not know is none.</summary>
        public void OnCurrentSurvival(CurrentSurvival record)
        {
            if (record.info is { } info && LiveContent.GetSurvival(info.id, canBeNull: true) is null)
                return;
            OnSurvivalInfo(record.info);
            Availability.Update(record);
            // 0 ends what was planned.
            updateAvailabilityTimerTask?.Schedule(record.timeToNextRequest);
        }

        public void OnSurvivalInfo(SurvivalInfo? info)
        {
            if (info is not null && LiveContent.GetSurvival(info.id, canBeNull: true) is not null)
                Model.Update(info, Game.OfferedBundleManager);
        }

        public async Task<SurvivalModel> RefreshModel()
        {
            OnSurvivalInfo((await SendRequest<SurvivalInfoReply>(new SurvivalInfoRequest())).info);
            return Model;
        }

        /// <param name="onFinish">Not called when the player lacks the money, nor when the server refuses.</param>
        public void BuyLife(PriceContentModel price, int amount, Action? onFinish) =>
            Game.ShopManager.CheckResources(
                price,
                paid => MainThread.Forget(RequestBuyLife(paid, amount, onFinish), isPressed: true),
                ShopEnterModel.FromResourceDeficiency.ToSurvivalBuyLife()
            );

        async Task RequestBuyLife(SinglePriceContentModel price, int amount, Action? onFinish)
        {
            var request = new SurvivalBuyLifeRequest { lifePriceId = price.Id, amount = amount };
            OnSurvivalInfo((await SendRequest<SurvivalBuyLifeReply>(request)).info);
            onFinish?.Invoke();
        }

        public async Task ShareResultToClanWall() =>
            OnSurvivalInfo(
                (await SendRequest<SendSurvivalResultToClanWallReply>(new SendSurvivalResultToClanWallRequest())).info
            );

        /// <summary>What the steps of the run have brought.</summary>
        public Task ClaimRewards() =>
            Game.ClaimableRewardManager.ClaimRewardsAsync(
                Model.GetRewardsToClaimAndClear().Select(record => Game.RewardManager.Create(record)),
                autoClaim: false
            );

        public virtual async Task ResetSurvival() =>
            OnSurvivalInfo((await SendRequest<SurvivalResetProgressReply>(new SurvivalResetProgressRequest())).info);
    }
}
