using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>Shows a boss as its design wants it.</summary>
public sealed class BossDisplay : Component
{
    public required ModelDisplay Model { get; init; }

    BossHuntBossContentModel? boss;

    /// <param name="isKnown">Else only its shape is seen.</param>
    public void Show(BossHuntBossContentModel? next, bool isKnown = true)
    {
        Model.Look = isKnown ? ModelLook.Shown : ModelLook.NotCaught;
        if (next == boss)
            return;
        boss = next;
        if (next is null)
        {
            Model.Clear();
            return;
        }
        Model.Node.Scale = new(next.Scale, next.Scale, 1);
        Model.Node.AnchoredPosition = new(next.MainWindowPositionOffset.X, next.MainWindowPositionOffset.Y);
        Model.Yaw = next.Rotation;
        MainThread.Forget(Appear(next));
    }

    async Task Appear(BossHuntBossContentModel next)
    {
        if (!await Model.Show(next.FishModel.ToDefaultEntry()) || boss != next)
            return;
        Model.Play("idle");
        // It comes out of the dark.
        Sequence.Run(
            Model.Node,
            Step.Scale(Model, .8f * next.Scale, 0),
            Step.Fade(Model, 0, 0),
            Step.Scale(Model, next.Scale, .5f, Curve.OutBack),
            Step.Join(Step.Fade(Model, 1, .35f))
        );
    }
}

static class BossBuilder
{
    extension(INode ui)
    {
        /// <summary>A boss as large as it is: it swims, and can be turned.</summary>
        public BossDisplay Boss(At at)
        {
            var place = ui.Child(at, "Boss");
            return place.Add(new BossDisplay { Model = place.Model(Fill) });
        }
    }
}
