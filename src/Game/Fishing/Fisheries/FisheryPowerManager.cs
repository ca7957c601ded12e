using System.Diagnostics.CodeAnalysis;
using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public FisheryPowerManager FisheryPowerManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Fishing.Fisheries
{
    /// <summary>What the player's boat and gear amount to in one fishery.</summary>
    public partial class FisheryPowerModel(string fisheryId) : UpdatableModel
    {
        long total;
        long maximum;

        public string FisheryId { get; } = fisheryId;
        public long Total => total;
        public long Maximum => maximum;

        public void Update(FisheryPowerNotification message)
        {
            total = message.scores?.total ?? 0;
            maximum = message.maxScores?.total ?? 0;
            NotifyChanged();
        }

        /// <summary>Places for perks; what the best power ever has opened stays open.</summary>
        public IReadOnlyList<FisheryPowerLicenceSlotRewardModel> GetLicenceSlots() =>
            [
                .. (LiveContent.GetFisheryPowerSettings(FisheryId)?.LicenceSlots ?? []).Select(
                    slot => new FisheryPowerLicenceSlotRewardModel(slot.Level, slot.PlaceId, maximum >= slot.Power)
                ),
            ];
    }

    /// <summary>A place for a perk that enough power opens.</summary>
    /// <param name="LicenceId">The place.</param>
    public sealed record FisheryPowerLicenceSlotRewardModel(int RequiredLevel, string LicenceId, bool IsUnlocked);

    /// <summary>The power in each fishery for which the server has told one; a game without boats has none.</summary>
    public sealed class FisheryPowerManager : AbstractGameManager
    {
        readonly Dictionary<string, FisheryPowerModel> models = [];

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<FisheryPowerNotification>(Update);
            Register<FisheryPowersNotification>(message => message.fisheries.ForEach(Update));
            Game.MainScreenWindowManager.AddPlank(() =>
                Game.ShortcutManager.HasOpener(ShortcutType.BOAT_HUB)
                && Game.FisheryManager.CurrentFisheryModel?.Id is { } water
                && TryGetModel(water, out var power)
                    ? new(
                        Door.Harbour,
                        "boats.title",
                        "boat",
                        () => Game.ShortcutManager.Open(ShortcutContentModel.ToBoatHub(water))
                    )
                    {
                        Line = Phrasel.GetPhrasel("boats.power", TextFormatUtils.GetRoundedFormat(power.Total, 3)),
                    }
                    : null
            );
        }

        public bool TryGetModel(string fisheryId, [NotNullWhen(true)] out FisheryPowerModel? model) =>
            models.TryGetValue(fisheryId, out model);

        void Update(FisheryPowerNotification message)
        {
            if (message.scores?.fisheryId is not { Length: > 0 } id)
                return;
            if (!models.TryGetValue(id, out var model))
                models.Add(id, model = new(id));
            model.Update(message);
            Game.PlayerManager.Player.Backpack.UpdateFisheryPowerLicence(id, model.GetLicenceSlots());
        }
    }
}
