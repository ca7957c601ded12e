using System.Numerics;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fight;

/// <summary>The strength of the fish. It goes with it.</summary>
public sealed class FishEnergyProgressElement : BaseUpdatableView<MinigameModel>
{
    const float FollowPace = 7;

    /// <summary>It grows as the fish comes nearer.</summary>
    const float minScale = .9f;
    const float maxScale = 1;

    /// <summary>On the water before the fish, clear of its splashes.</summary>
    static readonly Vector2 Beside = new(0, -130);
    const float LeftOfRing = -305;
    const float RightOfButton = 340;

    /// <summary>So much of the way down may be missing before it reaches into the ring.</summary>
    const float Overlap = 45;

    /// <summary>Above the bar and what is said about it.</summary>
    const float LowestPlace = 282;

    public required Node targetWidget;
    public required Bar progressBar;
    public required Label amountText;

    int lastBefore;
    int shownHp = -1;
    bool placed;

    public override void OnModelUpdated()
    {
        if (Model.Status != MinigameStatus.FIGHTING)
            lastBefore = Clock.Frame;
        // Two frames after the strike, which brings much at once.
        var fish = Clock.Frame > lastBefore + 2 ? Game.Instance.FishingManager.Scene.FishOnWater : null;
        targetWidget.Active = fish is not null;
        if (fish is not { } place)
        {
            placed = false;
            return;
        }
        Follow(place);
        targetWidget.Scale = new(float.Lerp(minScale, maxScale, Model.FishDamage.NormalizedProgress));
        progressBar.Value = 1 - Model.FishDamage.NormalizedProgress;
        var hp = (int)Model.FishDamage.FishHP;
        if (hp == shownHp)
            return;
        shownHp = hp;
        amountText.Text = Phrasel.GetPhrasel("fight.strength", $"{hp:N0}", $"{Model.FishDamage.FishMaxHP:N0}");
    }

    void Follow(Vector2 fish)
    {
        var room = Node.Rect;
        var half = targetWidget.Size / 2;
        var lowest = room.Min + half + new Vector2(20, LowestPlace);
        var goal = Node.FromScreen(fish) + Beside;
        // Close to the boat there is no room below the ring: then left of it, or else beyond the button at its right.
        if (goal.Y < lowest.Y - Overlap)
            goal.X += goal.X + LeftOfRing > lowest.X ? LeftOfRing : RightOfButton;
        goal = Vector2.Clamp(goal, lowest, room.Min + room.Size - half - new Vector2(20));
        goal -= room.At(.5f, .5f);
        targetWidget.AnchoredPosition = placed
            ? Vector2.Lerp(targetWidget.AnchoredPosition, goal, 1 - MathF.Exp(-FollowPace * Clock.Delta))
            : goal;
        placed = true;
    }
}
