using System.Numerics;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fight;

/// <summary>The strength of the fish. It goes with it.</summary>
public sealed class FishEnergyProgressElement : BaseUpdatableView<MinigameModel>
{
    const float FollowPace = 7;

    /// <summary>Of the whole bar in a second: a fish tires more slowly, and what the hand has done can be seen.</summary>
    const float ChangePace = .16f;

    /// <summary>It grows as the fish comes nearer.</summary>
    const float minScale = .9f;
    const float maxScale = 1;

    /// <summary>From the fish, clear of the ring that closes around it and of the button beside that.</summary>
    const float Before = -158;
    const float Beyond = 165;

    /// <summary>No ring yet: so much nearer it keeps off the boat.</summary>
    const float NearerAtBite = 62;

    /// <summary>Above the float on the bar, which stands higher in a contest, and between the combo and the reel.</summary>
    static readonly Vector2 Corner = new(300, 228);
    const float Reel = 380;

    /// <summary>What the first fight explains stands above the reel: so wide, and from so high on.</summary>
    static readonly Vector2 Lesson = new(680, 390);

    /// <summary>By then it has been painted, while the fish has just bitten.</summary>
    const float Rehearsed = .25f;

    /// <summary>It does not change its place for a little more room.</summary>
    const float Habit = 70;

    /// <summary>So close before the fish it is still clear of the ring once that has closed: it stays there as long as it can.</summary>
    const float Closest = 100;

    public required Node targetWidget;
    public required Bar progressBar;

    /// <summary>Behind it: for a moment it shows what has just gone, or come back.</summary>
    public required Bar changedBar;
    public required Label amountText;

    int lastBefore;
    int shownHp = -1;
    float strength = 1;
    bool placed;
    float apart = Before;

    /// <summary>It stands where else numbers fly off the fish.</summary>
    public bool IsBeyond => targetWidget.Active && apart != Before;

    public override void OnModelUpdated()
    {
        if (Model.Status != MinigameStatus.FIGHTING)
            lastBefore = Clock.Frame;
        var isSeen = Model.Status switch
        {
            // Two frames after the strike, which brings much at once.
            MinigameStatus.FIGHTING => targetWidget.Active || Clock.Frame > lastBefore + 2,
            MinigameStatus.WAIT_FOR_ACTION => Model.TimeInStatus > Rehearsed,
            _ => false,
        };
        var fish = isSeen ? Game.Instance.FishingManager.Scene.FishOnWater : null;
        targetWidget.Active = fish is not null;
        if (fish is not { } place)
        {
            placed = false;
            return;
        }
        Follow(place);
        targetWidget.Scale = new(float.Lerp(minScale, maxScale, Model.FishDamage.NormalizedProgress));
        ShowStrength(1 - Model.FishDamage.NormalizedProgress);
        // Nobody fights on with none.
        var hp = (int)MathF.Ceiling(Model.FishDamage.FishHP);
        if (hp == shownHp)
            return;
        shownHp = hp;
        amountText.Text = Phrasel.GetPhrasel("fight.strength", $"{hp:N0}", $"{Model.FishDamage.FishMaxHP:N0}");
    }

    void ShowStrength(float now)
    {
        var step = ChangePace * Clock.Delta;
        strength = placed ? Math.Clamp(now, strength - step, strength + step) : now;
        (progressBar.Value, changedBar.Value) = (Math.Min(now, strength), Math.Max(now, strength));
    }

    void Follow(Vector2 fish)
    {
        var room = Node.Rect;
        var half = targetWidget.Size / 2;
        var lowest = room.Min + half + Corner;
        var highest = room.Min + room.Size - half - new Vector2(Reel, 20);
        var goal = Node.FromScreen(fish);
        // Close to the boat there is no room before it. To its sides it would have to change with each turn of the fish.
        var wanted = goal.Y > lowest.Y + Closest + (placed && apart != Before ? Habit : 0) ? Before : Beyond;
        // It does not swim through the ring.
        placed &= wanted == apart;
        apart = wanted;
        goal.Y += apart;
        if (apart == Before && Model.Status == MinigameStatus.WAIT_FOR_ACTION)
            goal.Y += NearerAtBite;
        goal = Vector2.Clamp(goal, lowest, highest);
        if (Model.IsWarningTutorial && goal.Y + half.Y > room.Min.Y + Lesson.Y)
            goal = ClearOfLesson(goal, half, room);
        goal -= room.At(.5f, .5f);
        targetWidget.AnchoredPosition = placed
            ? Vector2.Lerp(targetWidget.AnchoredPosition, goal, 1 - MathF.Exp(-FollowPace * Clock.Delta))
            : goal;
        placed = true;
    }

    /// <summary>There is room to the side of it.</summary>
    Vector2 ClearOfLesson(Vector2 goal, Vector2 half, Rect room)
    {
        var width = half.X + Lesson.X;
        return goal with
        {
            X = Node.IsMirrored
                ? Math.Max(goal.X, room.Min.X + width)
                : Math.Min(goal.X, room.Min.X + room.Size.X - width),
        };
    }
}
