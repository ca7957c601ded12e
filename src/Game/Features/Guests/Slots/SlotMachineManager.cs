using Tarnhook.Content;
using Tarnhook.Features.Guests;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public SlotMachineManager SlotMachineManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Guests
{
    /// <summary>Knows the slot machines, and lets the server pull their levers.</summary>
    public sealed partial class SlotMachineManager : AbstractRequestGameManager
    {
        [OfPlayer]
        public const string WAS_SEEN_KEY = "slotMachineLegendSeen";

        public AvailableSlotMachinesModel AvailableMachines { get; } = new();
        public GuestVisit Visit { get; }

        public SlotMachineManager() =>
            Visit = new("slots", "slots.title", "slots.about", "slots", () => OpenSlotMachineWindow())
            {
                // Whoever has looked in has seen that there are others.
                News = () =>
                    !LiveContent.GetAbOption("newLabelOnSlots", false)
                    || AvailableMachines.SlotMachines.Exists(machine => machine.WasSeen)
                        ? 0
                        : AvailableMachines.GetAmountNotification(),
            };

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            // It is found by its name.
            Templates.Collect(typeof(SlotLights));
            AvailableMachines.RefreshNeeded.Add(() => MainThread.Forget(Refresh()));
            Game.MainScreenWindowManager.AddTip(() => Visit.TipFor(Game));
            Game.EventManager.AddSource(Visit.AsSource(() => Task.CompletedTask));
            Game.ShortcutManager.AddOpener(ShortcutType.SLOT_MACHINE, OpenShortcut);
        }

        protected override void OnPlayerInfo(PlayerInfo info)
        {
            base.OnPlayerInfo(info);
            Take(info.slotMachineList);
        }

        public async Task Refresh() =>
            Take((await AskUntilAnswered<GetSlotMachinesReply>(new GetSlotMachinesRequest())).slotMachineList);

        void Take(List<SlotMachine> machines)
        {
            AvailableMachines.Update(machines);
            foreach (var machine in AvailableMachines.SlotMachines)
            {
                if (!machine.WasSeen && Prefs.Int(GetWasSeenKey(machine)) == 1)
                    machine.NotifySeen();
                foreach (var resource in machine.TopBarResources)
                    Game.PlayerManager.Player?.Resources.GetOrCreateResource(resource);
            }
            var known = AvailableMachines.SlotMachines;
            if (known.Count == 0 && AvailableMachines.NextComes is { } next)
                Visit.ComesIn((long)MathF.Ceiling(next.TimeToEnd));
            else
                Visit.Stays(
                    known.Count > 0 ? (long)MathF.Ceiling(known.Max(machine => machine.EndTime.TimeToEnd)) : null
                );
        }

        public static string GetWasSeenKey(SlotMachineModel machine) =>
            $"{WAS_SEEN_KEY}#{machine.Id.Id}#{machine.Id.InstanceId}";

        public void NotifySlotMachineSeen(SlotMachineModel machine)
        {
            machine.NotifySeen();
            Prefs.Set(GetWasSeenKey(machine), 1);
            Prefs.Flush();
        }

        /// <exception cref="UnansweredException">It was refused, and nothing was paid.</exception>
        public async Task<SlotMachineDrawModel> Draw(
            SlotMachineModel machine,
            int multiplier,
            bool autoDraw,
            Content.SinglePriceContentModel price
        )
        {
            // The new state comes before the answer.
            var before = machine.Meter;
            var reply = await SendRequest<SlotMachineDrawReply>(
                new SlotMachineDrawRequest
                {
                    instanceId = machine.Id.InstanceId,
                    multiplier = multiplier,
                    priceId = price.Id,
                    autoDraw = autoDraw,
                },
                blockInput: false
            );
            return new(
                LiveContent.GetSlotMachineConfig(reply.configId!)!.Outcomes[reply.outcome],
                multiplier,
                before,
                ClaimableRewardModel.Create(reply.resourceReward),
                ClaimableRewardModel.Create(reply.nonResourceReward),
                [.. reply.scoreRewards.Select(each => ClaimableRewardModel.Create(each)).OfType<ClaimableRewardModel>()]
            );
        }

        /// <param name="id">The machine that is shown first; none for any.</param>
        public bool OpenSlotMachineWindow(string? id = null) =>
            Open(AvailableMachines.SlotMachines.Find(machine => machine.Id.Id == id));

        public bool OpenSlotMachineWindow(SlotMachineType type) =>
            Open(AvailableMachines.SlotMachines.Find(machine => machine.Type == type));

        bool Open(SlotMachineModel? wanted)
        {
            if ((wanted ?? AvailableMachines.SlotMachines.MinBy(machine => machine.Priority)) is not { } machine)
                return false;
            // Whoever stands before one of them turns to the other.
            var windows = Game.GameStateMachine;
            if (windows.CurrentState is SlotMachineWindowState open)
                open.ForceSelectSlotMachine(machine);
            else
                windows.ChangeState<SlotMachineWindowState, SlotMachineWindowModel>(
                    new(machine, [.. AvailableMachines.SlotMachines.OrderBy(each => each.Priority)])
                );
            return true;
        }

        bool OpenShortcut(ShortcutContentModel shortcut) =>
            shortcut.GetParameter(ShortcutParameterType.SLOT_MACHINE_TYPE) switch
            {
                nameof(SlotMachineEnum.NORMAL) => SlotMachineType.Normal,
                nameof(SlotMachineEnum.BAIT) => SlotMachineType.Bait,
                _ => default(SlotMachineType?),
            }
                is { } type
                ? OpenSlotMachineWindow(type)
                : shortcut.TryFind(
                    ShortcutParameterType.SLOT_MACHINE_ID,
                    wanted => AvailableMachines.SlotMachines.Exists(machine => machine.Id.Id == wanted),
                    out var id
                ) && OpenSlotMachineWindow(id);
    }
}
