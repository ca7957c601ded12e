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
            Game.MainScreenWindowManager.AddPlank(() =>
                Game.ShortcutManager.HasOpener(ShortcutType.MONSTERS_HUB)
                && GetSpotModelForFishery(Game.FisheryManager.CurrentFisheryModel?.Id) is { } spot
                    ? PlankOf(spot)
                    : null
            );
        }

        /// <summary>There until its time is over.</summary>
        Plank? PlankOf(MonsterSpotModel spot)
        {
            var now = spot.AvailabilityModel;
            return now.Status.Value is MonsterSpotStatus.ACTIVE or MonsterSpotStatus.FINISHED
                ? new(
                    Door.Contests,
                    "monsters.title",
                    "fish",
                    () => Game.ShortcutManager.Open(ShortcutContentModel.ToMonstersHub(spot.Id))
                )
                {
                    Until = now.Status.Value == MonsterSpotStatus.ACTIVE ? now.CurrentTimer.Value : null,
                    Badge = spot.Notifications.GetAmountNotification(),
                }
                : null;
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
}
