using Tarnhook.Content;
using Tarnhook.Features.Guests;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public WheelOfFortuneManager WheelOfFortuneManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Guests
{
    /// <summary>Knows which wheels of fortune there are, and lets the server spin them.</summary>
    public sealed partial class WheelOfFortuneManager : AbstractRequestGameManager
    {
        TimerTask? scheduleTask;

        /// <summary>A spin was asked for, or answered, for a wheel that is not there any more.</summary>
        public OrderedDelegate notifyCurrentWheelNoLongerActive { get; } = new();
        public OrderedDelegate<List<SingleWheelOfFortuneModel>> notifyAvailableWheelListChanged { get; } = new();
        public OrderedDelegate<SpinWheelReply, SingleWheelOfFortuneModel> onSpinWheelReply { get; } = new();
        public OrderedDelegate<MultiSpinWheelReply, SingleWheelOfFortuneModel> onMultiRandomSpinWheelReply { get; } =
            new();

        /// <summary>The first wheel, or none when the guest has gone.</summary>
        public OrderedDelegate<SingleWheelOfFortuneModel?> onScheduleReceived { get; } = new();
        public OrderedDelegate onDebugGetAllWheelRewardsReply { get; } = new();

        /// <summary>The server has refused a spin, or has not answered: nothing was paid.</summary>
        public OrderedDelegate SpinFailed { get; } = new();

        /// <summary>What the fields of the last reply have brought.</summary>
        public List<ClaimableRewardModel> CurrentFieldRewardsToClaim { get; set; } = [];
        public List<SingleWheelOfFortuneModel> AvailableWheels { get; private set; } = [];
        public SingleWheelOfFortuneModel? FirstAvailableWheel => AvailableWheels.FirstOrDefault();
        public GuestVisit Visit { get; }

        public WheelOfFortuneManager() =>
            Visit = new(
                "wheel",
                SingleWheelOfFortuneModel.DEFAULT_WHEEL_TRANSLATION_ID,
                "wheel.about",
                "wheel",
                () => OpenWheelOfFortuneWindow()
            )
            {
                // Whoever has looked in has seen that there are others.
                News = () => AvailableWheels.Count == 0 || AvailableWheels.Exists(wheel => wheel.WasSeen) ? 0 : 1,
            };

        /// <summary>For pictures of windows about a wheel.</summary>
        internal static Action Example(Action<Game, SingleWheelOfFortuneModel> show) =>
            GuestVisit.Example(
                game => game.WheelOfFortuneManager.Visit,
                game => MainThread.Forget(ShowFirst(game, show))
            );

        static async Task ShowFirst(Game game, Action<Game, SingleWheelOfFortuneModel> show) =>
            show(game, (await game.WheelOfFortuneManager.SendGetWheelsListRequestAsModels())[0]);

        public override void OnGameStarted()
        {
            Register<FortuneWheelStatusReply>(OnScheduleReceived);
            scheduleTask = TimerTask.Create(
                SendScheduleRequest,
                "WheelOfFortuneManagerScheduleTimer",
                this,
                TimerTaskType.OnlyFuture
            );
            base.OnGameStarted();
            Game.MainScreenWindowManager.AddTip(() => Visit.TipFor(Game));
            Game.EventManager.AddSource(Visit.AsSource(Refresh));
            Game.ShortcutManager.AddOpener(
                ShortcutType.WHEEL_OF_FORTUNE,
                shortcut =>
                    shortcut.TryFind(
                        ShortcutParameterType.WHEEL_OF_FORTUNE_ID,
                        wanted => AvailableWheels.Exists(wheel => wheel.ChainId == wanted),
                        out var chainId
                    )
                        ? Open(chainId)
                        : Task.FromResult(false)
            );
        }

        /// <summary>The answer comes to <see cref="OnScheduleReceived"/>, as what the server tells by itself.</summary>
        public void SendScheduleRequest() =>
            MainThread.Forget(AskUntilAnswered<FortuneWheelStatusReply>(new FortuneWheelStatusRequest()));

        Task Refresh()
        {
            SendScheduleRequest();
            return Task.CompletedTask;
        }

        public void OnScheduleReceived(FortuneWheelStatusReply reply)
        {
            Visit.Stays(reply.activeSchedules.Max(each => (long?)each.secondsToScheduleEnd));
            if (reply.activeSchedules.Count > 0)
                MainThread.Forget(SendGetWheelsListRequestAsModels(blockInput: false));
            else
                onScheduleReceived.Invoke(null);
            if (reply.secondsToNextSchedule > 0)
                StartScheduleRequestTask(reply.secondsToNextSchedule);
        }

        public void StartScheduleRequestTask(float delay) => scheduleTask?.Schedule(delay + 1);

        public async Task<List<FortuneWheel>> SendGetWheelsListRequest(bool blockInput = true) =>
            (
                blockInput
                    ? await SendRequest<FortuneWheelReply>(new FortuneWheelRequest())
                    : await AskUntilAnswered<FortuneWheelReply>(new FortuneWheelRequest())
            ).wheel;

        /// <param name="blockInput">False for what nobody has asked for.</param>
        public async Task<List<SingleWheelOfFortuneModel>> SendGetWheelsListRequestAsModels(bool blockInput = true)
        {
            var models = new List<SingleWheelOfFortuneModel>();
            foreach (var wheel in await SendGetWheelsListRequest(blockInput))
                if (LiveContent.GetWheelOfFortune(wheel.chainId) is { } chain)
                    // One that the design does not know must not keep the others away.
                    Faults.Run(models, (wheel, chain), static (all, each) => all.Add(new(each.wheel, each.chain)));
            if (models.Count > 0)
                onScheduleReceived.Invoke(models[0]);
            // All has been won: nobody is led to wheels that don't turn.
            if (!models.Exists(each => each.IsActive))
                Visit.Stays(null);
            CheckNotifyAvailableWheelListChanged(models);
            return models;
        }

        public void CheckNotifyAvailableWheelListChanged(List<SingleWheelOfFortuneModel> models)
        {
            AvailableWheels = models;
            notifyAvailableWheelListChanged.Invoke(models);
        }

        /// <param name="onLeft">Who has gone by the time the server answers gets what he has won where he is.</param>
        public void SendSpinWheelRequest(SingleWheelOfFortuneModel? wheel, CancellationToken onLeft)
        {
            if (wheel is not { IsActive: true })
                notifyCurrentWheelNoLongerActive.Invoke();
            else
                Send<SpinWheelRequest, SpinWheelReply>(
                    new() { chainId = wheel.ChainId, wheelId = wheel.WheelId },
                    reply => HandleSpinWheelReply(wheel, reply, onLeft)
                );
        }

        /// <inheritdoc cref="SendSpinWheelRequest"/>
        public void SendMultiSpinWheelRequest(
            SingleWheelOfFortuneModel wheel,
            WheelMultiSpinDefinitionModel multispinDefinition,
            CancellationToken onLeft
        )
        {
            if (!wheel.IsActive)
                notifyCurrentWheelNoLongerActive.Invoke();
            else
                Send<MultiSpinWheelRequest, MultiSpinWheelReply>(
                    new()
                    {
                        chainId = wheel.ChainId,
                        wheelId = wheel.WheelId,
                        multiSpinId = multispinDefinition.Id,
                    },
                    reply => HandleMultiRandomSpinWheelReply(wheel, reply, onLeft)
                );
        }

        public void SendDebugGetAllWheelRewardsRequest(SingleWheelOfFortuneModel wheel)
        {
            if (!wheel.IsActive)
                notifyCurrentWheelNoLongerActive.Invoke();
            else
                Send<DebugGetAllFortuneWheelRewardsRequest, DebugGetAllFortuneWheelRewardsReply>(
                    new() { chainId = wheel.ChainId, wheelId = wheel.WheelId },
                    reply => HandleDebugGetAllWheelRewardsReply(wheel, reply)
                );
        }

        void Send<TRequest, TReply>(TRequest request, Action<TReply> handle)
            where TRequest : ProtoMessage
            where TReply : ProtoMessage =>
            SendGeneralRequest(request, blockInput: false, handle, null, SpinFailed.Invoke);

        public void HandleSpinWheelReply(
            SingleWheelOfFortuneModel initialWheel,
            SpinWheelReply reply,
            CancellationToken onLeft
        )
        {
            if (
                reply
                is not {
                    result: not (SpinWheelReply.Result.NO_WHEEL or SpinWheelReply.Result.WRONG_WHEEL),
                    spinResult: { } spin
                }
            )
            {
                notifyCurrentWheelNoLongerActive.Invoke();
                return;
            }
            CurrentFieldRewardsToClaim = [.. Create([spin.reward], [spin.fieldId], initialWheel)];
            Apply(reply.wheel, initialWheel);
            initialWheel.UpdateGuaranteedReward(spin);
            if (onLeft.IsCancellationRequested)
                HandOver(initialWheel);
            else
                onSpinWheelReply.Invoke(reply, initialWheel);
        }

        public void HandleMultiRandomSpinWheelReply(
            SingleWheelOfFortuneModel wofModel,
            MultiSpinWheelReply reply,
            CancellationToken onLeft
        )
        {
            if (reply.result is MultiSpinWheelReply.Result.NO_WHEEL or MultiSpinWheelReply.Result.WRONG_WHEEL)
            {
                notifyCurrentWheelNoLongerActive.Invoke();
                return;
            }
            CurrentFieldRewardsToClaim = [.. Create(reply.reward, reply.fieldIds, wofModel)];
            Apply(reply.wheel, wofModel);
            wofModel.UpdateGuaranteedReward(reply);
            if (onLeft.IsCancellationRequested)
                HandOver(wofModel);
            else
                onMultiRandomSpinWheelReply.Invoke(reply, wofModel);
        }

        void HandOver(SingleWheelOfFortuneModel wheel) =>
            Game.ClaimableRewardManager.ShowRewards(
                [.. CurrentFieldRewardsToClaim, .. wheel.GuaranteedRewardsToClaim],
                autoClaim: false,
                groupUp: true
            );

        public void HandleDebugGetAllWheelRewardsReply(
            SingleWheelOfFortuneModel wofModel,
            DebugGetAllFortuneWheelRewardsReply reply
        )
        {
            if (
                reply.result
                is DebugGetAllFortuneWheelRewardsReply.Result.NO_WHEEL
                    or DebugGetAllFortuneWheelRewardsReply.Result.WRONG_WHEEL
            )
            {
                notifyCurrentWheelNoLongerActive.Invoke();
                return;
            }
            CurrentFieldRewardsToClaim = [.. Create(reply.reward, reply.fieldIds, wofModel)];
            if (reply.wheel is { } wheel && wheel.wheelId == wofModel.WheelId)
                wofModel.Update(wheel);
            wofModel.UpdateGuaranteedReward(reply);
            onDebugGetAllWheelRewardsReply.Invoke();
        }

        /// <summary>Each of several spins knows for itself whether it was the jackpot, where there is a reward for each.</summary>
        IEnumerable<ClaimableRewardModel> Create(
            IReadOnlyCollection<ClaimableReward?> rewards,
            IReadOnlyList<string?> fields,
            SingleWheelOfFortuneModel wheel
        )
        {
            var jackpots = fields
                .Select(id => wheel.Fields.Find(field => field.Id == id)?.Rarity == WheelFieldType.JACKPOT)
                .ToList();
            return rewards
                .Select(
                    (reward, index) =>
                        reward is null
                            ? null
                            : Game.RewardManager.Create(
                                reward,
                                new JackpotAdditionalInfo(
                                    rewards.Count == jackpots.Count ? jackpots[index] : jackpots.Contains(true)
                                )
                            )
                )
                .OfType<ClaimableRewardModel>();
        }

        static void Apply(FortuneWheel? told, SingleWheelOfFortuneModel wheel)
        {
            if (told is not null && told.wheelId == wheel.WheelId)
                wheel.Update(told);
            else
                wheel.MarkAsInactive();
        }

        public void OpenWheelOfFortuneWindow() => OpenWheelOfFortuneWindow(null, null);

        /// <param name="specificWheelId">The chain whose wheel is shown first; none for any.</param>
        public void OpenWheelOfFortuneWindow(string? specificWheelId, Action? onNoMatchingId) =>
            MainThread.Forget(OpenOr(specificWheelId, onNoMatchingId));

        async Task OpenOr(string? specificWheelId, Action? onNoMatchingId)
        {
            if (!await Open(specificWheelId) && specificWheelId is not null)
                onNoMatchingId?.Invoke();
        }

        async Task<bool> Open(string? chainId)
        {
            var wheels = await SendGetWheelsListRequestAsModels();
            if ((chainId is null ? wheels.FirstOrDefault() : wheels.Find(w => w.ChainId == chainId)) is not { } first)
                return false;
            var machine = Game.GameStateMachine;
            if (machine.CurrentState is WheelOfFortuneWindowState open)
                open.ForceSelectWheelOfFortune(first);
            else
                machine.ChangeState<WheelOfFortuneWindowState, WheelOfFortuneMainModel>(new(wheels, first));
            SendWindowOpenRequest(first.WheelId);
            return true;
        }

        public void SendWindowOpenRequest(string wheelId) =>
            SendNotification(new OpenScheduleWindowRequest { wheelId = wheelId });

        public void SendWindowCloseRequest(SingleWheelOfFortuneModel wheel) =>
            SendNotification(new CloseWheelWindowRequest { chainId = wheel.ChainId });

        public void NotifyWheelSeen(SingleWheelOfFortuneModel wheel)
        {
            wheel.NotifySeen();
            SendNotification(new FortuneWheelSeenRequest { chainId = wheel.ChainId, wheelId = wheel.WheelId });
        }
    }
}
