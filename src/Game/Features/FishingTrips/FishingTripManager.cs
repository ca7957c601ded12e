using Tarnhook.Features.Events;
using Tarnhook.Features.FishingTrips;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public FishingTripManager FishingTripManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.FishingTrips
{
    /// <summary>
    /// The way to trips: which there are, what each is about, and where the boat lies. It changes nothing by itself; the
    /// server tells how things stand after whatever the player does.
    /// </summary>
    public sealed partial class FishingTripManager : AbstractRequestGameManager
    {
        /// <summary>Until a trip that nobody could describe is asked for again.</summary>
        const float PauseAfterSilence = 10;

        readonly Dictionary<string, FishingTripContentModel> contentModels = [];
        readonly Dictionary<string, Task> underWay = [];
        readonly Dictionary<string, float> silentUntil = [];

        /// <summary>News of trips have been taken in.</summary>
        public OrderedDelegate EventListChanged { get; } = new();

        public AvailableFishingTripsModel AvailableTrips { get; private set; } = null!;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            AvailableTrips = new(CreateEventModel);
            Game.EventManager.AddSource(new(() => AvailableTrips.AllEvents, EventListChanged, RefreshAll, Open));
            Register<FishingTripInfoNotification>(info => MainThread.Forget(UpdateInfo(info)));
            Register<FishingTripTargetProgressNotification>(OnFishingTripTargetProgressNotification);
            Game.MainScreenWindowManager.AddTip(TipOfBuoy);
        }

        /// <summary>Who has fished for a buoy hears that his boat can sail on.</summary>
        Tip? TipOfBuoy() =>
            AvailableTrips.AllEvents.FirstOrDefault(trip => trip.GetAmountNotification() > 0) is { } trip
                ? new(
                    Pull.Ready,
                    "boat",
                    Phrasel.GetPhrasel("trip.tip"),
                    Phrasel.GetPhrasel("trip.tipWhy"),
                    () => OpenFishingTrip(trip.Id)
                )
                : null;

        async Task UpdateInfo(FishingTripInfoNotification message)
        {
            await AvailableTrips.Update(message.basicInfos);
            Game.FishingTripRewardManager.UpdateModel(message.rewardsInfos);
            Game.FishingTripTargetManager.UpdateTargetModels(message.targetsInfos);
            EventListChanged.Invoke();
        }

        void OnFishingTripTargetProgressNotification(FishingTripTargetProgressNotification news)
        {
            AvailableTrips.SetProgressChanged(news.fishingTripId ?? "");
            Game.FishingTripTargetManager.UpdateTargetProgress(news);
        }

        public void ClearProgressChangedDetails() => AvailableTrips.ClearProgressChangedDetails();

        /// <summary>None for a trip that nobody can describe.</summary>
        public async Task<FishingTripEventModel?> CreateEventModel(FishingTripBasicInfo info)
        {
            if (await GetFishingTripContent(info.id ?? "") is not { } content)
                return null;
            Game.FishingTripTargetManager.GetFishingTripTargetsModel(content.Id, out var targets);
            return new(new(content), info, targets);
        }

        /// <inheritdoc cref="CreateEventModel"/>
        public async Task<FishingTripContentModel?> GetFishingTripContent(string fishingTripId)
        {
            if (!contentModels.ContainsKey(fishingTripId) && silentUntil.GetValueOrDefault(fishingTripId) <= Clock.Now)
            {
                // Whoever comes meanwhile waits for the same answer.
                if (!underWay.TryGetValue(fishingTripId, out var asked))
                    underWay[fishingTripId] = asked = CreateFishingTripModels(fishingTripId);
                try
                {
                    await asked;
                }
                finally
                {
                    underWay.Remove(fishingTripId);
                }
                if (!contentModels.ContainsKey(fishingTripId))
                    silentUntil[fishingTripId] = Clock.Now + PauseAfterSilence;
            }
            return contentModels.GetValueOrDefault(fishingTripId);
        }

        async Task CreateFishingTripModels(string fishingTripId) =>
            Learn(
                await AskUntilAnswered<FishingTripDynamicModelReply>(
                    new FishingTripDynamicModelRequest { fishingTripIds = { fishingTripId } }
                )
            );

        /// <summary>What trips are about.</summary>
        public void Learn(FishingTripDynamicModelReply reply)
        {
            foreach (var chunk in reply.fishingTripModelsBytes)
                Add(() => Packed.Parse<FishingTripDynamicModel>(chunk));
            foreach (var record in reply.fishingTripModels)
                Add(() => record);
        }

        /// <summary>One that can't be read must not keep the others away.</summary>
        void Add(Func<FishingTripDynamicModel> read)
        {
            try
            {
                var record = read();
                contentModels[record.id ?? ""] = new(record);
                Game.FishingTripRewardManager.CreateAndAdd(record);
                Game.FishingTripTargetManager.CreateAndAdd(record);
            }
            catch (Exception e)
            {
                Log.Error(
                    $"Error during decompression or deserialization of a chunk: {e.Message}",
                    LogTags.FISHING_TRIP
                );
            }
        }

        public Task RefreshAll() => Refresh(AvailableTrips.AllEvents);

        /// <summary>What is over changes no more.</summary>
        public Task Refresh(IEnumerable<EventModel> events) =>
            Task.WhenAll(
                events
                    .Where(trip => trip.Status.State != EventState.Finished)
                    .Select(async trip =>
                        await Take(
                            await AskUntilAnswered<FishingTripRefreshReply>(
                                new FishingTripRefreshRequest { fishingTripId = trip.Id }
                            )
                        )
                    )
                    .ToList()
            );

        public async Task RefreshSingleInfo(string fishingTripId) =>
            await Take(
                await SendRequest<FishingTripRefreshReply>(
                    new FishingTripRefreshRequest { fishingTripId = fishingTripId }
                )
            );

        Task Take(FishingTripRefreshReply reply) =>
            reply.basicInfo is { } info ? AvailableTrips.Update(info) : Task.CompletedTask;

        bool Open(EventModel model)
        {
            if (model is not FishingTripEventModel)
                return false;
            if (model.Status.State == EventState.Approaching)
                Game.PopupsManager.OpenPopup(
                    BasePopupModel.CreateOkPopupModel(
                        Phrasel.GetPhrasel("trip.soon"),
                        Phrasel.GetPhrasel(
                            "trip.soon.about",
                            Timer.RemainingTimeToString(model.Status.StartTime.TimeToEnd, false)
                        ),
                        PopupType.Info,
                        "ok"
                    )
                );
            else
                OpenFishingTrip(model.Id);
            return true;
        }

        public void OpenFishingTrip(string fishingTripId) =>
            MainThread.Forget(RefreshAndOpen(fishingTripId, force: false), isPressed: true);

        /// <summary>For examples: the trip has only just been called.</summary>
        internal async Task OpenWhenThereIsOne()
        {
            FishingTripEventModel? trip = null;
            await Frames.Until(() => (trip = AvailableTrips.GetFirstActiveOrDefault()) is not null);
            // Nobody has to explain it.
            trip!.HasBeenSeenInCurrentSession = true;
            OpenFishingTrip(trip.Id);
        }

        /// <param name="force">Also when it is open: the new window has the boat where the server has it.</param>
        public async Task RefreshAndOpen(string fishingTripId, bool force)
        {
            await RefreshSingleInfo(fishingTripId);
            if (AvailableTrips.TryGet(fishingTripId, out var trip) && trip.Status.State == EventState.Finished)
            {
                if (!force)
                    Game.ToastManager.ShowTextToast("events.over");
                return;
            }
            await Game.FishingTripTargetManager.UpdateTimeLockedTargets(fishingTripId);
            InternalOpenFishingTrip(fishingTripId, force);
        }

        void InternalOpenFishingTrip(string fishingTripId, bool force)
        {
            if (!AvailableTrips.TryGet(fishingTripId, out var trip))
            {
                Log.Error($"Invalid Fishing Trip ID {fishingTripId}", "HVN");
                return;
            }
            if (
                trip.Status.State != EventState.Active
                || !Game.FishingTripTargetManager.GetFishingTripTargetsModel(fishingTripId, out var targets)
                || !Game.FishingTripRewardManager.GetFishingTripRewardsModel(fishingTripId, out var rewards)
            )
                return;
            var machine = Game.GameStateMachine;
            if (force || machine.GoBackTo<FishingTripWindowState>(open => open.MapId == fishingTripId) is null)
                machine.ChangeState<FishingTripWindowState, FishingTripWindowModel>(new(trip, targets, rewards));
        }

        /// <summary>Tells the server. When the boat can't have sailed there, the map opens anew, for who is still there.</summary>
        public async Task OnBoatMoved(string fishingTripId, FieldPosition start, FieldPosition end)
        {
            var reply = await SendRequest<FishingTripChangePositionReply>(
                new FishingTripChangePositionRequest
                {
                    fishingTripId = fishingTripId,
                    startX = start.X,
                    startY = start.Y,
                    endX = end.X,
                    endY = end.Y,
                },
                // The next press may stop the boat.
                blockInput: false
            );
            if (!reply.isPossible && Game.GameStateMachine.HasState<FishingTripWindowState>())
                await RefreshAndOpen(fishingTripId, force: true);
        }

        public void SendFishingTripSeenNotification(string fishingTripId) =>
            SendNotification(new FishingTripSeenRequest { fishingTripId = fishingTripId });
    }
}
