using System.Diagnostics.CodeAnalysis;
using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Village;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public FarmManager FarmManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Village
{
    /// <summary>Fetches what the farms have made, and buys what they will make.</summary>
    public sealed class FarmManager : AbstractRequestGameManager
    {
        readonly OrderedDictionary<string, FarmModel> farms = [];

        public IReadOnlyCollection<FarmModel> FarmModels => farms.Values;

        /// <summary>What the main screen has of them.</summary>
        public IEnumerable<Plank> Planks =>
            !Game.VillageManager.IsAvailable ? []
            : LiveContent.VillageSettings.VillageMainscreenWidgetEnabled ? FilterActiveAndBuiltFarms().Select(PlankOf)
            : PlankOfFarms() is { } all ? [all]
            : [];

        IEnumerable<FarmModel> FilterActiveAndBuiltFarms() =>
            farms.Values.Where(farm => farm.IsBuilt && Game.VillageManager.Model.IsHouseActive(farm.Id));

        /// <summary>As soon as one is half full, what they have made is fetched from here, without going there.</summary>
        Plank? PlankOfFarms()
        {
            var built = FilterActiveAndBuiltFarms().ToList();
            return built.Exists(farm =>
                farm.HasAnythingToClaim && farm.ProducedResources * 2 >= farm.CurrentStats.StorageCap
            )
                ? new(Door.Harbour, "village.farms", "timber", Fetch)
                {
                    // How much it is shows when it flies into the wallet.
                    Line = string.Join(
                        ", ",
                        built
                            .Where(farm => farm.HasAnythingToClaim)
                            .Select(farm => farm.ProducedResourceName)
                            .Distinct()
                    ),
                    Badge = built.Sum(farm => farm.GetAmountNotification()),
                }
                : null;
        }

        /// <summary>Where the design wants to see each farm at any time. Whichever is pressed, all are emptied.</summary>
        Plank PlankOf(FarmModel farm) =>
            new(Door.Harbour, farm.TitleId, "timber", Fetch)
            {
                Picture = farm.ProducedResourceIcon,
                Line =
                    $"{TextFormatUtils.GetShortFormat(farm.ProducedResources)} / {TextFormatUtils.GetShortFormat(farm.CurrentStats.StorageCap)}",
                Badge = farm.GetAmountNotification(),
            };

        void Fetch()
        {
            if (farms.Values.Any(farm => farm.HasAnythingToClaim))
                MainThread.Forget(ClaimAllResources());
        }

        public void AddFarm(FarmModel farm) => farms.Add(farm.Id, farm);

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            farms.Clear();
        }

        public bool TryGetFarmModel(string houseId, [NotNullWhen(true)] out FarmModel? farm) =>
            farms.TryGetValue(houseId, out farm);

        /// <summary>Of several the one that stands already.</summary>
        public bool TryGetFarmModelForResource(ResourceType type, [NotNullWhen(true)] out FarmModel? farm) =>
            (
                farm = farms
                    .Values.Where(each =>
                        each.ProducedResourceType == type && Game.VillageManager.Model.IsHouseActive(each.Id)
                    )
                    .OrderByDescending(each => each.IsBuilt)
                    .FirstOrDefault()
            )
                is not null;

        /// <summary>One tap empties all of them.</summary>
        public async Task ClaimAllResources()
        {
            var reply = await Game.VillageManager.Ask<ClaimAllFarmResourcesReply>(new ClaimAllFarmResourcesRequest());
            // Another device was quicker, or nobody says whose it was: what still seems to lie there does so no longer.
            if (reply.rewards.Count == 0 || reply.relatedFarmIds.Count == 0)
                MainThread.Forget(Game.VillageManager.RefreshOverview());
            if (reply.rewards.Count == 0)
                return;
            Sound.PlaySmall("goods");
            Game.RewardManager.SilentAutoClaim([.. reply.rewards.Select(reward => Game.RewardManager.Create(reward))]);
            foreach (string id in reply.relatedFarmIds)
                OnResourcesClaimed(id);
        }

        /// <summary>First those who let something fly out of the house, while there still is something.</summary>
        public void OnResourcesClaimed(string houseId)
        {
            if (!TryGetFarmModel(houseId, out var farm))
                return;
            Game.VillageManager.ResourcesClaimed.Invoke(houseId);
            farm.OnResourcesClaimed();
        }

        public async Task BuyFarmResources(FarmModel farm, int units)
        {
            var request = new BuyFarmResourcesRequest { houseId = farm.Id, multiplier = units };
            Game.RewardManager.SilentAutoClaim((await SendRequest<BuyFarmResourcesReply>(request)).reward);
        }
    }
}
