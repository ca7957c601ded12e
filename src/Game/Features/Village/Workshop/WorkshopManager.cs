using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Village;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public WorkshopManager WorkshopManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Village
{
    /// <summary>Gives orders to the workshop, and fetches what is ready.</summary>
    public sealed class WorkshopManager : AbstractRequestGameManager
    {
        [OfPlayer]
        const string NEW_WORKSHOP_ITEM_SEEN_KEY = "newWorkshopItemSeen#";

        /// <summary>None where the design has no workshop.</summary>
        public WorkshopModel? WorkshopModel { get; private set; }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.MainScreenWindowManager.AddPlank(
                () =>
                    !Game.VillageManager.IsAvailable || WorkshopModel is not { IsBuilt: true } workshop ? null
                    : workshop.HasAnythingToClaim ? PlankOfItems(workshop)
                    : LiveContent.VillageSettings.VillageMainscreenWidgetEnabled ? PlankOfQueue(workshop)
                    : null,
                isPassing: true
            );
        }

        Plank PlankOfItems(WorkshopModel workshop)
        {
            var ready = workshop.QueueSlots.FindAll(slot => slot.IsClaimable);
            return new(Door.Harbour, workshop.TitleId, "gear", () => MainThread.Forget(ClaimWorkshopItems()))
            {
                Line = string.Join(", ", ready.Select(slot => Phrasel.GetPhrasel(slot.ItemId)).Distinct()),
                Picture = ready[0].Item?.IconAsset?.ToDefaultEntry(),
                Badge = ready.Count,
            };
        }

        /// <summary>Where the design wants to see the workshop at any time.</summary>
        Plank PlankOfQueue(WorkshopModel workshop) =>
            new(Door.Harbour, workshop.TitleId, "gear", Show)
            {
                Line = $"{workshop.CurrentQueueSize} / {workshop.CurrentStats.QueueSize}",
                Picture = workshop.CurrentlyCraftedItem?.Item?.IconAsset?.ToDefaultEntry(),
                Until = workshop.CurrentlyCraftedItem is { } item
                    ? TimeModel.FromTimestamp(item.TimeToCraft.EndTimestamp)
                    : null,
            };

        /// <summary>What the player comes for, as ids of its rewards: the first that can be made is chosen for him.</summary>
        public IReadOnlyList<string> Wanted { get; set; } = [];

        public void Show() => Show([]);

        /// <summary>The bench; how long it still grows, or the way to it where there is none yet.</summary>
        /// <inheritdoc cref="Wanted" path="/summary"/>
        public void Show(IReadOnlyList<string> wanted)
        {
            Wanted = wanted;
            if (WorkshopModel is { IsBuilt: true, DuringUpgrade: true, AccessibleDuringUpgrade: false } growing)
                Game.VillageManager.Navigator.FocusOnHouse(growing, openUpgrade: true);
            else if (WorkshopModel is { IsBuilt: true } workshop)
                Game.VillageManager.Navigator.OpenHouseDetails(workshop);
            else if (WorkshopModel is { } missing)
                Game.VillageQuestManager.SetupTutorialForHouseLevel(missing.Id);
        }

        public void SetupModel(WorkshopModel model)
        {
            WorkshopModel = model;
            model.RefreshNeeded.Add(() =>
                MainThread.Forget(Game.VillageManager.RefreshHouseDetails(model.Id, blockInput: false))
            );
            model.NewItemsArrived.Add(RestoreSeen);
        }

        public async Task AddItemToQueue(string itemId)
        {
            var reply = await Ask<AddItemToWorkshopQueueReply>(new AddItemToWorkshopQueueRequest { itemId = itemId });
            VillageManager.PlayHammer();
            Apply(reply.workshopDetails);
        }

        public async Task RemoveItemFromQueue(int slotIndex) =>
            Apply(
                (
                    await Ask<RemoveItemFromWorkshopQueueReply>(
                        new RemoveItemFromWorkshopQueueRequest { slotIndex = slotIndex }
                    )
                ).workshopDetails
            );

        public async Task ClearQueue() =>
            Apply((await Ask<ClearWorkshopQueueReply>(new ClearWorkshopQueueRequest())).workshopDetails);

        public async Task SpeedUpItemCrafting()
        {
            var reply = await Ask<SpeedUpWorkshopItemCraftingReply>(new SpeedUpWorkshopItemCraftingRequest());
            Receive(reply.workshopDetails, reply.reward);
        }

        /// <param name="isPressed">False for what comes by itself: refused, it is asked for again.</param>
        public async Task ClaimWorkshopItems(bool isPressed = true)
        {
            var request = new ClaimWorkshopItemsRequest();
            var reply = isPressed
                ? await Ask<ClaimWorkshopItemsReply>(request)
                : await AskUntilAnswered<ClaimWorkshopItemsReply>(request);
            Receive(reply.workshopDetails, reply.reward);
        }

        /// <summary>What flies out of the house is shown while it is still there.</summary>
        void Receive(WorkshopDetails? details, ClaimableReward? reward)
        {
            if (reward is not null)
                Game.VillageManager.ResourcesClaimed.Invoke(WorkshopModel!.Id);
            Apply(details);
            if (reward is not null)
                Game.ClaimableRewardManager.ClaimReward(Game.RewardManager.Create(reward));
        }

        Task<Reply> Ask<Reply>(ProtoMessage request)
            where Reply : ProtoMessage => Game.VillageManager.Ask<Reply>(request);

        void Apply(WorkshopDetails? details)
        {
            if (details is not null)
                WorkshopModel!.Update(details);
            else
                MainThread.Forget(Game.VillageManager.RefreshOverview());
        }

        public void NotifyNewItemSeen(WorkshopItemModel item)
        {
            Prefs.Set(NEW_WORKSHOP_ITEM_SEEN_KEY + item.Id, 1);
            Prefs.Flush();
            item.NotifySeen();
        }

        /// <summary>What was seen before this evening is new no more.</summary>
        void RestoreSeen()
        {
            foreach (var item in WorkshopModel!.Items)
                if (item.IsNew && Prefs.Int(NEW_WORKSHOP_ITEM_SEEN_KEY + item.Id) == 1)
                    item.NotifySeen();
        }
    }
}
