using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Guests;
using Tarnhook.Features.MainScreen;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;
using static Tarnhook.Engine.At;

namespace Tarnhook.Tests.Play;

/// <summary>A slot machine of another design, with a scene of its own in front of the reels.</summary>
public sealed class SlotSceneTest : IDisposable
{
    /// <summary>Writes down all that it could play.</summary>
    sealed class Diary : Component
    {
        public static readonly List<SlotMachineHook> Heard = [];

        public static readonly Template<Diary> Scene = new(
            "tests/diary",
            ui =>
            {
                ui.Place(Fill);
                foreach (var hook in Enum.GetValues<SlotMachineHook>())
                    ui.Add(
                        new SlotMachineAnimationComponent { [hook] = ui.Sequence(Step.Call(() => Heard.Add(hook))) }
                    );
                return new();
            }
        );
    }

    readonly PlayedGame played;

    public SlotSceneTest()
    {
        Templates.Collect(typeof(Diary));
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        foreach (var machine in design.Root.slotMachinesTable)
        {
            var looks = machine.slotMachineAssets!;
            looks.foregroundPrefab = new() { bundleName = "tests", assetName = "diary" };
            looks.arrowIcon = new() { bundleName = "icons", assetName = "down" };
        }
        played = new(new Trial(Level: 30), design: design);
        ContentManager.PrepareAhead(Task.FromResult(design));
        played.ReachMainScreen();
    }

    public void Dispose() => played.Dispose();

    [Fact]
    public void It_plays_at_each_moment_from_the_pull_to_the_full_meter()
    {
        const int ThreeCrowns = 5;
        var game = played.Game;
        game.Command("Welcome.Call", ("guest", "slots"));
        played.Until(() => game.SlotMachineManager.Visit.IsOn);
        game.Command("Slots.Force", ("outcome", ThreeCrowns));
        game.Command("Slots.AlmostFull");
        game.SlotMachineManager.AvailableMachines.SlotMachines.ForEach(game.SlotMachineManager.NotifySlotMachineSeen);
        game.SlotMachineManager.OpenSlotMachineWindow();
        played.UntilOpen<SlotMachineWindowState>();
        played.Engine.Run(60);
        var view = played.Find<SlotMachineWindowView>();
        Assert.Null(SceneTree.Top.Below<SlotLights>());
        Assert.All(view.arrows, arrow => Assert.True(arrow.Node.ActiveInTree));
        Diary.Heard.Clear();
        played.Engine.Tap(view.drawButton.button);
        played.Until(() => Diary.Heard.Contains(SlotMachineHook.AfterStarMeterFill));
        // Those of single parts reach no other one.
        Assert.Equal(
            [
                SlotMachineHook.BeforeDraw,
                SlotMachineHook.BeforeDrawColumn,
                SlotMachineHook.AfterDrawColumn,
                SlotMachineHook.AfterDrawSlot,
                SlotMachineHook.AfterDraw,
                SlotMachineHook.BeforeSlotsMerge,
                SlotMachineHook.OnJackpot,
                SlotMachineHook.AfterSlotsMerge,
                SlotMachineHook.BeforeMoveToResourcePanel,
                SlotMachineHook.AfterMoveToResourcePanel,
                SlotMachineHook.BeforePointsMovedToStarMeter,
                SlotMachineHook.AfterPointsMovedToStarMeter,
                SlotMachineHook.BeforeSlotRewardClaimed,
                SlotMachineHook.BeforeMoveToRewardPanel,
                SlotMachineHook.AfterMoveToRewardPanel,
                SlotMachineHook.AfterSlotRewardClaimed,
                SlotMachineHook.AfterStarMeterFill,
            ],
            Diary.Heard.Distinct()
        );
    }
}
