using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Ui;

public sealed class TabTests : IDisposable
{
    sealed class Lock : UpdatableModel, ILockFeatureModel
    {
        public LockFeatureType Type => LockFeatureType.CLAN;
        public bool Locked { get; private set; } = true;
        public bool HideWhenLocked => false;
        public string Hint => "";
        public string Id => "CLAN";

        public void Open()
        {
            Locked = false;
            NotifyChanged();
        }
    }

    sealed class Later : Component
    {
        public required Action? Once;

        protected override void AfterFrames()
        {
            Once?.Invoke();
            Once = null;
        }
    }

    readonly Headless engine = new();
    readonly Node window;
    readonly UpdatableModel<string> selected = new("first");

    public TabTests()
    {
        window = SceneTree.Top.Child("Window");
        window.Add(new Canvas());
        window.Add(new CanvasWindow()).ControlAccess.SetupOverlay(Tooltips.Overlay.Make(window));
        engine.Run(2);
    }

    public void Dispose()
    {
        LockFeature.Source = null;
        engine.Dispose();
    }

    [Fact]
    public void Only_the_shared_value_says_which_tab_is_selected()
    {
        var first = window.Put(TabButtons.Tab, At.Centre(190, 66).Along(-200));
        var second = window.Put(TabButtons.Tab, At.Centre(190, 66));
        first.Setup(new TabButtonModel<string>("first", selected, "First"));
        second.Setup(new TabButtonModel<string>("second", selected, "Second"));
        engine.Run(2);
        Assert.True(first.button.IsToggled);

        engine.Tap(second.button);
        engine.Run(2);
        Assert.Equal("second", selected.Value);
        Assert.False(first.button.IsToggled);

        // Another tap leaves it selected.
        engine.Tap(second.button);
        engine.Run(2);
        Assert.True(second.button.IsToggled);
    }

    [Fact]
    public void A_tab_that_is_given_another_model_has_only_the_lock_of_that_one()
    {
        LockFeature.Source = _ => new Lock();
        var tab = window.Put(TabButtons.Tab, At.Centre(190, 66));
        tab.Setup(new TabButtonModel<string>("clan", selected, "Clan", LockFeatureType.CLAN));
        engine.Run(2);
        Assert.False(tab.button.Interactable);

        LockFeature.Source = null;
        tab.Setup(new TabButtonModel<string>("second", selected, "Second"));
        engine.Run(2);
        Assert.True(tab.button.Interactable);
        engine.Tap(tab.button);
        engine.Run(2);
        Assert.Equal("second", selected.Value);
    }

    [Fact]
    public void What_waits_behind_a_lock_is_seen_as_soon_as_that_opens()
    {
        var closed = new Lock();
        LockFeature.Source = _ => closed;
        var tab = window.Put(TabButtons.Tab, At.Centre(190, 66));
        tab.Setup(
            new TabButtonModel<string>("clan", selected, "Clan", LockFeatureType.CLAN).WithNotification(
                new SimpleAmountNotification { Value = 3 }
            )
        );
        engine.Run(2);
        Assert.False(tab.notification!.Node.Active);
        closed.Open();
        engine.Run(2);
        Assert.True(tab.notification.Node.Active);
    }

    [Fact]
    public void The_cup_opens_for_a_clan_that_plays()
    {
        bool plays = false;
        var tab = window.Put(TabButtons.CupTab, At.Centre(190, 66));
        tab.Setup(new CupTabButtonModel("cup", selected, "Cup").WithActiveMatchCheck(() => plays));
        engine.Run(2);
        engine.Tap(tab.button);
        engine.Run(2);
        Assert.Equal("first", selected.Value);

        plays = true;
        engine.Run(30);
        engine.Tap(tab.button);
        engine.Run(2);
        Assert.Equal("cup", selected.Value);
    }

    [Fact]
    public void Tabs_above_a_long_list_follow_whoever_moved_it_last()
    {
        var list = window.List(At.Centre(400, 300), Flow.Down());
        var anchor = list.Add(new ViewContainerAnchor { Pivot = new(.5f, 1), Target = new(.5f, 1) });
        anchor.Container = list;
        var buttons = window.Put(TabButtons.Row, At.Top(70));
        var tabs = buttons.Node.Add(new ListTabs { Tabs = buttons, List = anchor });
        list.Setup(
            new TkUniformListAdapter<TabButtonModel>(
                TabButtons.Tab,
                Enumerable.Range(0, 60).Select(i => new TabButtonModel<string>("row " + i, selected, "Row"))
            )
        );
        tabs.Setup([new("bait", "Bait", 0), new("rods", "Rods", 20), new("boats", "Boats", 40)]);
        engine.Run(3);
        void Choose(int tab)
        {
            Assert.True(buttons.TryGetCreateElement(tab, out var button));
            engine.Tap(button.Element.Get<NotificationTabButtonElement>()!.button);
        }

        // Changes his mind on the way.
        Choose(2);
        engine.Run(5);
        Choose(1);
        engine.Run(90);
        Assert.Equal(("rods", 20), (tabs.Selected, anchor.GetNearestElement()));

        // Turns the wheel on the way.
        Choose(2);
        engine.Run(3);
        var middle = list.Above<ScrollArea>()!.Viewport.ToScreen(default);
        engine.Scroll(middle, 100);
        engine.Run(40);
        Assert.Equal(("bait", 0), (tabs.Selected, anchor.GetNearestElement()));

        // Filled anew, it is led on once the tabs have had their turn in the frame, and is there with the end of that.
        tabs.Node.Add(
            new Later
            {
                Once = () =>
                {
                    list.Setup(list.newestAdapter!);
                    anchor.MoveToElementImmediately(40);
                },
            }
        );
        engine.Run(3);
        Assert.Equal(("boats", 40), (tabs.Selected, anchor.GetNearestElement()));
    }
}
