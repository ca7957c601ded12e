using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public GearManager GearManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Gear
{
    /// <summary>Everything that a player does with rods. The server decides; the rods change when it tells of them.</summary>
    public partial class GearManager : AbstractRequestGameManager
    {
        public const int MAX_ROD_LEVEL = 7;

        BackpackModel Backpack => Game.PlayerManager.Player.Backpack;

        /// <summary>Whether a rod can be used up to make another one of this level better.</summary>
        public static bool CanRodBeUsedAsUpgradeResource(RodModel rod, int level) =>
            rod.Level == level && !rod.IsFavourite;

        /// <summary>Explains a rod, whoever it belongs to.</summary>
        public void OpenRodInfo(RodModel rod) =>
            OpenRodInfo(
                rod,
                Backpack.TryGetRod(rod.InstanceId) == rod
                    ? Backpack.TryGetExtendedGear(rod.ExtendedGearId)?.Perks ?? []
                    : []
            );

        /// <param name="perks">What its owner's licence adds.</param>
        public void OpenRodInfo(RodModel rod, IReadOnlyList<BasePerkModel> perks) =>
            Game.GameStateMachine.ChangeState<RodInfoWindowState, RodInfoWindowModel>(new(rod, perks));

        /// <summary>Calls back in any case: nobody has to wait for a mark.</summary>
        public virtual void MarkRodsAsSeen(IEnumerable<RodModel> rods, Action? onDone)
        {
            var request = new MarkRodsAsSeenRequest();
            foreach (var rod in rods.Where(rod => rod.IsNew).ToList())
            {
                rod.MarkAsSeen();
                request.rods.Add(Describe(rod));
            }
            if (request.rods.Count == 0)
                onDone?.Invoke();
            else if (onDone is null)
                // The player looks around meanwhile.
                MainThread.Forget(AskUntilAnswered<MarkRodsAsSeenReply>(request));
            else
                SendGeneralRequest<MarkRodsAsSeenRequest, MarkRodsAsSeenReply>(request, onDone, onDone);
        }

        /// <summary>One level up; the others are used up.</summary>
        public virtual void EvolveRod(
            RodModel rod,
            IReadOnlyCollection<RodModel> resourceRods,
            Action? onOk,
            Action? onFail = null
        )
        {
            var request = new EvolveRodRequest { mainRodInstanceId = rod.InstanceId };
            request.resourceRodInstanceIds.AddRange(resourceRods.Select(each => each.InstanceId));
            SendGeneralRequest<EvolveRodRequest, EvolveRodReply>(
                request,
                _ =>
                {
                    Backpack.RemoveRods(resourceRods);
                    OnGeneralReply<EvolveRodReply>();
                },
                onOk,
                onFail
            );
        }

        /// <summary>Binds a lure to a rod; by itself it is used with the one that suits it best.</summary>
        public virtual void ForceAssignLure(
            string extendedGearId,
            RodModel rod,
            LureModel lure,
            Action? onOk,
            Action? onFail = null
        ) =>
            SendGeneralRequest<ForceAssignLureToRod, ForceAssignLureToRodReply>(
                new()
                {
                    extendedGearId = extendedGearId,
                    rodInstanceId = rod.InstanceId,
                    lureId = lure.Id,
                },
                onOk,
                onFail
            );

        public virtual void UnassignForcedLure(
            string extendedGearId,
            RodModel rod,
            LureModel lure,
            Action? onOk,
            Action? onFail = null
        ) =>
            SendGeneralRequest<UnassignForcedLureFromRod, UnassignForcedLureFromRodReply>(
                new()
                {
                    extendedGearId = extendedGearId,
                    rodInstanceId = rod.InstanceId,
                    lureId = lure.Id,
                },
                onOk,
                onFail
            );

        /// <summary>Shown at once, and taken back when the server refuses.</summary>
        public virtual void SetRodAsFavourite(
            RodModel rod,
            bool isFavourite,
            Action? onOk = null,
            Action? onFail = null
        )
        {
            var before = rod.IsFavourite;
            rod.SetAsFavourite(isFavourite);
            SendGeneralRequest<SetRodAsFavouriteRequest, SetRodAsFavouriteReply>(
                new() { rodInstance = Describe(rod), isFavourite = isFavourite },
                onOk,
                () =>
                {
                    rod.SetAsFavourite(before);
                    onFail?.Invoke();
                }
            );
        }

        /// <summary>The server tells of all rods only when it is asked. Meanwhile the player looks at those that are known.</summary>
        public async Task RequestAllRodsFromFishery(string fisheryId) =>
            Backpack.UpdateRodModels(
                (
                    await AskUntilAnswered<GetAllRodsAtFisheryReply>(
                        new GetAllRodsAtFisheryRequest { fisheryId = fisheryId }
                    )
                ).rods
            );

        static RodInstance Describe(RodModel rod) => new() { gearId = rod.ExtendedGearId, instanceId = rod.InstanceId };
    }
}
