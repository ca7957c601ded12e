using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>Something that has to succeed several times in a row.</summary>
public interface IStreakGoal : IUpdatableModel
{
    int CurrentStreak { get; }

    /// <summary>How many it needs; 0 where nothing is counted in a row.</summary>
    int StreaksCount { get; }
    bool IsFinished { get; }
}

/// <summary>For what counts in a row without a goal of an event.</summary>
public sealed class WinStreakModel(int streaksCount) : UpdatableModel, IStreakGoal
{
    public int CurrentStreak { get; private set; }
    public int StreaksCount => streaksCount;
    public bool IsFinished => false;

    /// <summary>False when it was so already.</summary>
    public bool TrySetCurrentStreak(int streak)
    {
        if (streak == CurrentStreak)
            return false;
        CurrentStreak = streak;
        NotifyChanged();
        return true;
    }
}

/// <summary>A slot for each time: empty, filled, or all of them done.</summary>
public sealed class WinStreakElement : BaseElement<IStreakGoal>
{
    public enum SlotState
    {
        Basic,
        Progress,
        Done,
    }

    public required Label amount;
    public required ViewContainer slots;

    public static readonly Template<WinStreakElement> Element = new(
        "events/streak",
        ui =>
        {
            ui.Place(Centre(600, 40));
            return new()
            {
                amount = ui.Text(Left(70), Skin.Text.Value.Sized(30).ToLeft),
                slots = ui.Child(Fill.Inset(76, 0, 0, 0), "Slots").List(Fill, Flow.Right(6)),
            };
        }
    )
    {
        Example = element =>
        {
            var streak = new WinStreakModel(3);
            streak.TrySetCurrentStreak(2);
            element.Setup(streak);
        },
    };

    public static IEnumerable<SlotState> SlotsOf(IStreakGoal goal) =>
        Enumerable
            .Range(0, goal.StreaksCount)
            .Select(slot =>
                goal.IsFinished || goal.CurrentStreak == goal.StreaksCount ? SlotState.Done
                : slot < goal.CurrentStreak ? SlotState.Progress
                : SlotState.Basic
            );

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
    }

    void OnModelUpdated()
    {
        Node.Active = Model.StreaksCount > 0;
        amount.Text = $"{Model.CurrentStreak}/{Model.StreaksCount}";
        slots.Setup(new TkUniformListAdapter<SlotState>(StreakSlotElement.Element, SlotsOf(Model)));
    }
}

/// <inheritdoc cref="WinStreakElement"/>
public sealed class StreakSlotElement : BaseElement<WinStreakElement.SlotState>
{
    [States("Basic", "Progress", "Done")]
    public required TarnhookStateSwitch stateSwitch;

    public static readonly Template<StreakSlotElement> Element = new(
        "events/streak-slot",
        ui =>
        {
            ui.Place(Centre(40, 40));
            ui.Panel(Fill, Skin.Well with { Radius = 999 });
            var won = ui.Panel(Fill.Inset(5, 5, 5, 5), Skin.Label with { Radius = 999 });
            var done = ui.Icon(Fill.Inset(3, 3, 3, 3), "check");
            return new()
            {
                // The first state is that of an empty model, too.
                ForceNextSetup = true,
                stateSwitch = ui.Switch("Basic", "Progress", "Done").Show(won, "Progress").Show(done, "Done"),
            };
        }
    )
    {
        Example = slot => slot.Setup(WinStreakElement.SlotState.Progress),
    };

    protected override void OnModelChanged(WinStreakElement.SlotState oldModel, WinStreakElement.SlotState newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        stateSwitch.ChangeState(newModel.ToString());
    }
}
