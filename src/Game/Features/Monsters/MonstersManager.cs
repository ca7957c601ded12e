using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Monsters;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public MonstersManager MonstersManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Monsters
{
    /// <summary>Knows in which waters a monster can be hunted, and when.</summary>
    public sealed class MonstersManager : AbstractRequestGameManager
    {
        readonly Dictionary<string, MonsterSpotModel> spots = [];

        /// <summary>Another water has a monster now, or one has none any more.</summary>
        public OrderedDelegate SpotsChanged { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<MonstersNotification>(OnMonstersNotification);
        }

        public bool FisheryHasMonster(string? fisheryId) => GetSpotModelForFishery(fisheryId) is not null;

        public MonsterSpotModel? GetSpotModelForFishery(string? fisheryId) =>
            fisheryId is null ? null : spots.GetValueOrDefault(fisheryId);

        /// <summary>It names all that there are.</summary>
        void OnMonstersNotification(MonstersNotification notification)
        {
            foreach (var gone in spots.Keys.Except(notification.spots.Select(spot => spot.id ?? "")).ToList())
            {
                spots[gone].Dispose();
                spots.Remove(gone);
            }
            foreach (var spot in notification.spots)
                if (spots.TryGetValue(spot.id ?? "", out var known))
                    known.UpdateModel(spot);
                else
                    spots.Add(spot.id ?? "", new(spot));
            SpotsChanged.Invoke();
        }
    }

    /// <summary>The monster of this water, until its time is over. It leads there, once there is a way.</summary>
    [MainScreenElement(ElementType.MonstersButton)]
    sealed class MonstersButton() : RoundButtonFacade<MonstersButtonController>("fish");

    /// <inheritdoc cref="MonstersButton"/>
    sealed class MonstersButtonController : RoundButtonController
    {
        MonsterSpotModel? spot;

        string? Fishery => Context.Game.FisheryManager.CurrentFisheryModel?.Id;

        protected override void CreateDispatcher()
        {
            base.CreateDispatcher();
            Dispatcher.RegisterEvent(Context.Game.FisheryManager.FisherySceneChangedEvent, Refresh);
            Dispatcher.RegisterEvent(Context.Game.MonstersManager.SpotsChanged, Refresh);
        }

        protected override void Fill(RoundButtonViewModel viewModel)
        {
            Follow(
                Context.Game.ShortcutManager.HasOpener(ShortcutType.MONSTERS_HUB)
                    ? Context.Game.MonstersManager.GetSpotModelForFishery(Fishery)
                    : null
            );
            var status = spot?.AvailabilityModel.Status.Value;
            SetActiveState(status is MonsterSpotStatus.ACTIVE or MonsterSpotStatus.FINISHED);
            viewModel.Until =
                status == MonsterSpotStatus.ACTIVE ? spot?.AvailabilityModel.CurrentTimer.Value?.Timestamp : null;
            viewModel.Notification = spot?.Notifications;
        }

        void Follow(MonsterSpotModel? next)
        {
            if (next == spot)
                return;
            spot?.AvailabilityModel.Unregister(Refresh);
            spot = next;
            spot?.AvailabilityModel.Register(Refresh);
        }

        protected override void OnClicked() =>
            Context.Game.ShortcutManager.Open(ShortcutContentModel.ToMonstersHub(Fishery));

        protected override void OnReleaseState()
        {
            Follow(null);
            base.OnReleaseState();
        }
    }
}
