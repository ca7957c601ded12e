using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>Shows a boss as its design wants it. Another one comes when it has swum off.</summary>
public sealed class BossDisplay : Component
{
    public required FishModelRenderer Swimming { get; init; }

    /// <summary>Where it swims: each boss has its own size and place.</summary>
    public required Node Room { get; init; }

    BossHuntBossContentModel? boss;

    /// <summary>In its own colours, whatever water it comes from.</summary>
    public void Show(BossHuntBossContentModel known) =>
        Show(known, isKnown: true, FishPaint.Of(known.FishMaterialSettings));

    /// <param name="isKnown">Else only its shape is seen.</param>
    /// <param name="paint">How the water paints it.</param>
    public void Show(BossHuntBossContentModel? next, bool isKnown, FishPaint? paint)
    {
        boss = next;
        var look = isKnown ? ModelLook.Shown : ModelLook.NotCaught;
        // Two bosses may be the same fish, one larger than the other.
        if (!Swimming.Setup(next?.FishModel.ToDefaultEntry(), look, paint) && Swimming.ContentLoaded)
            Fit();
    }

    /// <summary>Something is there, and nobody has said what.</summary>
    public void ShowMystery()
    {
        boss = null;
        Swimming.Setup(someShape, ModelLook.NotCaught);
    }

    static readonly ILoadEntry someShape = LoadEntry.CreateFromResource("fish/nightwhale");

    protected override void WhenBuilt()
    {
        base.WhenBuilt();
        // The one before has left by then.
        Swimming.ElementContentLoaded.Add(Fit);
    }

    void Fit()
    {
        var size = boss?.Scale ?? 1;
        Room.Scale = new(size, size, 1);
        Room.AnchoredPosition = boss is null
            ? default
            : new(boss.MainWindowPositionOffset.X, boss.MainWindowPositionOffset.Y);
        Swimming.TargetYaw = boss?.Rotation;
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
            var room = place.Child(Fill, "Room");
            var fish = room.Model(Fill);
            var swimming = room.Add(new FishModelRenderer { Fish = fish, Group = fish.Node.Add(new CanvasGroup()) });
            return place.Add(new BossDisplay { Swimming = swimming, Room = room });
        }
    }
}
