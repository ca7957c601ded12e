using System.Numerics;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>The doors along the right edge. What is behind one stands on a signpost that comes at a press.</summary>
[MainScreenElement(ElementType.Doors)]
sealed class DoorsFacade : DefaultElementFacadeBehaviour<DoorsView, DoorsViewModel, DoorsController, MainScreenContext>
{
    protected override Template<DoorsView> Template => DoorsView.Element;
}

public sealed class DoorsViewModel : BaseDynamicWindowElementViewModel
{
    public IReadOnlyList<Plank> Planks { get; set; } = [];

    /// <summary>How much waits behind each door that the player has not seen there yet.</summary>
    public IReadOnlyDictionary<Door, int> Calls { get; set; } = new Dictionary<Door, int>();

    /// <summary>None while the signpost is gone.</summary>
    public Door? Open { get; set; }

    /// <summary>What hangs on the signpost.</summary>
    public IReadOnlyList<Plank> Shown { get; set; } = [];
}

/// <inheritdoc cref="DoorsFacade"/>
public sealed class DoorsController
    : BaseDynamicWindowElementController<DoorsView, MainScreenModel, DoorsViewModel, MainScreenContext>
{
    /// <summary>The planks behind the open door as they hung when it opened: none moves away from under a finger.</summary>
    readonly List<string> order = [];

    /// <summary>Those that have made room for others.</summary>
    int passed;

    /// <summary>A plank was pressed: until its window stands, the signpost does.</summary>
    bool isLeaving;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Context.Planks, _ => Refresh());
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent<Door>(View.DoorClicked, OnDoorClicked);
        Dispatcher.RegisterEvent<Door>(
            Context.DataContainer.OnRequestOpenDoor,
            door =>
            {
                if (ViewModel.Open != door && Context.Planks.Value.Any(plank => plank.Door == door))
                    OnDoorClicked(door);
            }
        );
        Dispatcher.RegisterEvent<Plank>(View.signpost.Clicked, OnPlankClicked);
        Dispatcher.RegisterEvent(View.behind.clicked, Close);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(ShowArrivals());
    }

    /// <summary>After a match the screen is made anew, and nobody sees its doors yet: what flew then would be gone.</summary>
    async Task ShowArrivals()
    {
        await Frames.Until(() => Status != Status.Active || View.Node.ActiveInTree);
        if (Status != Status.Active)
            return;
        foreach (var (from, to, take) in Context.Game.MainScreenWindowManager.Arrivals)
            View.FlyIn(take(), from, to);
    }

    /// <summary>Another window has come over it.</summary>
    protected override void OnPauseState()
    {
        base.OnPauseState();
        if (!isLeaving)
            Close();
    }

    void OnDoorClicked(Door door)
    {
        if (ViewModel.Open == door)
        {
            Close();
            return;
        }
        var planks = Context.Planks.Value.Where(plank => plank.Door == door).ToList();
        if (planks.All(plank => plank.IsLocked))
        {
            View.Explain(View.doors[(int)door], planks[0].Lock);
            return;
        }
        if (planks is [{ BeginsMatch: false } only])
        {
            Context.Game.MainScreenWindowManager.LookAt(planks);
            Leave(only);
            return;
        }
        (ViewModel.Open, passed) = (door, 0);
        Swell.IsDim = true;
        order.Clear();
        Refresh();
    }

    void Close()
    {
        ViewModel.Open = null;
        Swell.IsDim = false;
        ViewModel.NotifyChanged();
    }

    void OnPlankClicked(Plank plank)
    {
        if (plank.IsLocked)
        {
            View.Explain(View.signpost.planks.First(each => each.Shown == plank), plank.Lock);
            return;
        }
        if (plank.Key == More)
            plank.Open();
        else
            Leave(plank);
    }

    void Leave(Plank plank)
    {
        MainThread.Forget(CloseInTime());
        plank.Open();
    }

    /// <summary>
    /// As soon as another window lies over the main screen, so that this does not shine up before: some are loaded first,
    /// some ask the server. What opens none doesn't keep the signpost.
    /// </summary>
    async Task CloseInTime()
    {
        const int Calm = 2;
        if (isLeaving)
            return;
        var (machine, windows) = (Context.Game.GameStateMachine, Context.Game.WindowManager);
        isLeaving = true;
        machine.AfterStateChanged += OnChanged;
        for (var calm = 0; isLeaving && calm < Calm; )
        {
            await Frames.Next();
            calm = machine.IsChanging || windows.IsBlocking ? 0 : calm + 1;
        }
        machine.AfterStateChanged -= OnChanged;
        if (isLeaving)
            End();

        void OnChanged(IState? state)
        {
            if (isLeaving && state is IWindowState)
                End();
        }

        void End()
        {
            isLeaving = false;
            Close();
        }
    }

    const string More = "mainScreen.more";

    void Refresh()
    {
        ViewModel.Planks = Context.Planks.Value;
        if (ViewModel.Open is { } door)
        {
            ViewModel.Shown = Behind(door);
            // The last one has ended while it hung there.
            if (ViewModel.Shown.Count == 0)
            {
                Close();
                return;
            }
            Context.Game.MainScreenWindowManager.LookAt(ViewModel.Shown);
        }
        // Before the first fish nothing lures away from the water.
        var calling = Context.Game.PlayerManager.Player.Profile.CaughtFishAmount > 0 ? ViewModel.Planks : [];
        ViewModel.Calls = calling
            .GroupBy(plank => plank.Door)
            .ToDictionary(signs => signs.Key, Context.Game.MainScreenWindowManager.CountUnseen);
        ViewModel.NotifyChanged();
    }

    List<Plank> Behind(Door door)
    {
        var all = ViewModel.Planks.Where(plank => plank.Door == door).ToList();
        order.AddRange(all.Select(plank => plank.Name).Except(order).ToList());
        // Those behind the last press may be over by now.
        if (passed >= all.Count)
            passed = 0;
        var shown = all.OrderBy(plank => order.IndexOf(plank.Name)).Skip(passed).ToList();
        if (shown.Count <= Signpost.MostPlanks)
            return shown;
        const int Room = Signpost.MostPlanks - 1;
        var others = shown.Skip(Room).ToList();
        return
        [
            .. shown.Take(Room),
            new(
                door,
                More,
                "right",
                () =>
                {
                    passed += Room;
                    Refresh();
                    View.signpost.Swing();
                }
            )
            {
                Name = Phrasel.GetPhrasel(More, others.Count),
                Badge = others.Sum(plank => plank.Badge),
            },
        ];
    }
}

/// <inheritdoc cref="DoorsFacade"/>
public sealed class DoorsView : BaseDynamicWindowElementView<DoorsViewModel>
{
    /// <summary>On one side of the signpost are the doors, on the other the line with the advice.</summary>
    const float Beside = 174 + 574;

    public required IReadOnlyList<DoorButton> doors;
    public required Signpost signpost;

    /// <summary>Dims the rest while the signpost stands there; a press on that closes it.</summary>
    public required FullscreenBlendeElement behind;
    public required CanvasChild above;

    Door? open;

    public OrderedDelegate<Door> DoorClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        foreach (var (number, door) in doors.Index())
            Listen(door.button.OnClick, () => DoorClicked.Invoke((Door)number));
    }

    public override void OnModelUpdated()
    {
        foreach (var (number, door) in doors.Index())
            door.Show(
                [.. Model.Planks.Where(plank => plank.Door == (Door)number)],
                Model.Open == (Door)number,
                Model.Calls.GetValueOrDefault((Door)number)
            );
        if (Model.Open is not null)
            signpost.Show(Model.Shown);
        if (Model.Open == open)
            return;
        above.OverrideSortingOrder = Model.Open is not null;
        if (Model.Open is null)
        {
            behind.Hide();
            signpost.Sink();
        }
        else
        {
            behind.Show();
            if (open is null)
            {
                Fit();
                signpost.Rise();
            }
            signpost.Swing();
        }
        open = Model.Open;
    }

    /// <summary>On a narrow screen its planks would lie on the advice.</summary>
    void Fit()
    {
        if (this.Above<MainScreenElementsContainer>() is { Node.Size.X: var width })
            signpost.Node.Scale = new(Math.Clamp((width - Beside) / Signpost.Width, .8f, 1));
    }

    public void FlyIn(IReadOnlyList<ILoadEntry?> things, Door from, Door to)
    {
        const float Size = 96,
            Bend = 130;
        var (start, end) = (doors[(int)from].Node, doors[(int)to].button.Node);
        if (things.Count == 0 || !start.ActiveInTree || !end.ActiveInTree)
            return;
        new Flight
        {
            Count = things.Count,
            Leaves = i => .3f * i,
            Takes = _ => .8f,
            Rent = i =>
            {
                var thing = this.Image(Centre(Size, Size));
                thing.Setup(things[i]);
                return thing.Node;
            },
            GiveBack = thing => thing.Destroy(),
            Show = (thing, _, at) =>
            {
                thing.WorldPosition =
                    Vector3.Lerp(start.WorldPosition, end.WorldPosition, at)
                    - new Vector3(Bend * 4 * at * (1 - at), 0, 0);
                thing.Scale = new(1 + 1.2f * at * (1 - at));
            },
            Arrived = _ =>
            {
                Sound.PlaySoundEffect(SoundName.CLAIM_REWARD);
                Sequence.Run(end, Step.Punch(end, .2f, .3f));
            },
        }.Start(this);
    }

    /// <summary>From which level on it is open.</summary>
    public void Explain(INode locked, LockFeatureType feature)
    {
        var model = LockFeature.GetLockModel(feature);
        ControlAccess?.Overlay?.ToggleTooltip(
            TooltipModel.CreateWithText(
                locked,
                Phrasel.GetPhrasel(model.Hint, model.UnlockValue),
                false,
                TooltipPosition.BelowMiddle
            ),
            nonBlocking: true
        );
    }

    public static readonly Template<DoorsView> Element = new(
        "main-screen/doors",
        ui =>
        {
            ui.Place(Fill);
            var behind = ui.Blende(Skin.Shade with { A = .42f });
            // Its planks end where the doors begin.
            var signpost = ui.Put(
                Signpost.Element,
                Spot(1, 1, Signpost.Width, Signpost.Height).Inset(0, 117, 143, 0).Turn(1, 1)
            );
            // Those that are not there leave no gap.
            var column = ui.Child(Fill.Inset(0, 118, 0, 0), "Column");
            column.Add(new VerticalGroup { Spacing = 47, Align = new(.5f, 1) });
            return new()
            {
                behind = behind,
                above = ui.Add(new CanvasChild { LocalSortingOrder = 10 }),
                signpost = signpost,
                doors =
                [
                    DoorButton.Build(ui, Top(76).Wide(76).Along(3), "menu"),
                    DoorButton.Build(column, Centre(94, 94), "calendar", "mainScreen.events"),
                    DoorButton.Build(column, Centre(94, 94), "duel", "mainScreen.contests"),
                    DoorButton.Build(column, Centre(94, 94), "clan", "mainScreen.clan"),
                    DoorButton.Build(column, Centre(94, 94), "boat", "mainScreen.harbour"),
                ],
            };
        }
    );
}

/// <summary>
/// A round button with the name of its door, and a red dot while something waits behind it of which the player doesn't know.
/// </summary>
public sealed class DoorButton : Component
{
    public required TkButton button;
    public required NotificationElement badge;
    public required Node padlock;
    public required Box chosen;
    public required ArrowView arrow;
    public required Sequence hop;

    readonly SimpleAmountNotification waiting = new();

    public void Show(IReadOnlyList<Plank> planks, bool isOpen, int calls)
    {
        Node.Active = planks.Count > 0;
        var isLocked = planks.All(plank => plank.IsLocked);
        padlock.Active = isLocked;
        chosen.Node.Active = isOpen;
        arrow.Placement = isOpen ? "" : planks.FirstOrDefault(plank => plank.Hint.Length > 0)?.Hint ?? "";
        var before = waiting.Value;
        waiting.Value = calls;
        if (waiting.Value > before)
            hop.Play();
    }

    protected override void WhenCreated() => badge.Setup(waiting);

    public static DoorButton Build(Node ui, At at, string icon, string key = "")
    {
        var room = ui.Child(at, icon);
        var button = room.RoundButton(Fill, icon).Once();
        if (key.Length > 0)
            // Whoever presses the word means the door.
            button.Says(Bottom(36).Wide(146).Up(-38), Skin.Text.Value.Sized(30).Edged(), key).CatchesPointer = true;
        var chosen = button.ChosenRim(999);
        var badge = button.Notification(Spot(1, 1, 34, 34).Up(6).Along(6));
        // How much can be taken there, its planks say.
        badge.hideAmount = true;
        badge.graphicRoot.Scale = new(.8f);
        // From the side: above it stands the name of the next one.
        var arrow = room.Child(Left(60).High(60).Along(-66), "Arrow");
        arrow.Euler = new(0, 0, arrow.IsMirrored ? -90 : 90);
        return room.Add(
            new DoorButton
            {
                button = button,
                badge = badge,
                padlock = button.Icon(Spot(1, 0, 44, 44).Along(8), "lock").Node,
                chosen = chosen,
                arrow = arrow.HintArrow("", Fill),
                hop = badge.graphicRoot.Sequence(Step.Punch(badge.graphicRoot, .4f, .4f)),
            }
        );
    }
}
