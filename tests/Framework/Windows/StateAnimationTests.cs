namespace Tarnhook.Framework.Tests.Windows;

public sealed class StateAnimationTests : IDisposable
{
    readonly Headless engine = new();

    public void Dispose() => engine.Dispose();

    sealed class Animated(IStateAnimation? own = null) : IAnimated
    {
        public bool MarkedToDestroy { get; init; }
        public bool IsForcedToBeOnTopDuringStateAnimation { get; set; }

        public string GetDefaultAnimationName(AnimationType type) => $"{type}";

        public IStateAnimation? GetAnimation(string name) => own;

        public void BeforeAnimation(AnimationType type) { }

        public void AfterAnimation(AnimationType type) { }

        public void AfterFullClose() { }
    }

    sealed class Manual(WindowOrder windowOrder, AnimationOrder animationOrder, string name = "") : IStateAnimation
    {
        public Action? End { get; private set; }
        public string Name => name;
        public WindowOrder WindowOrder => windowOrder;
        public AnimationOrder AnimationOrder => animationOrder;

        public void Run(IAnimated state, bool isMainAnimation, Action? onFinish) => End = onFinish;

        public void Cancel() { }
    }

    [Theory]
    [InlineData(WindowOrder.Derived, WindowOrder.Derived, false)]
    [InlineData(WindowOrder.Derived, WindowOrder.MeOnTop, false)]
    [InlineData(WindowOrder.Derived, WindowOrder.TheirOnTop, true)]
    [InlineData(WindowOrder.MeOnTop, WindowOrder.Derived, true)]
    [InlineData(WindowOrder.TheirOnTop, WindowOrder.Derived, false)]
    [InlineData(WindowOrder.OldOnTop, WindowOrder.MeOnTop, false)]
    [InlineData(WindowOrder.NewOnTop, WindowOrder.OldOnTop, true)]
    public void The_old_window_is_in_front_when_it_is_wished_and_no_longer(
        WindowOrder old,
        WindowOrder now,
        bool isOldOnTop
    )
    {
        var (goes, comes) = (new Manual(old, default), new Manual(now, default));
        var window = new Animated(goes);
        int told = 0;
        new StateAnimationProcessor().Animate(window, new Animated(comes), null, null, () => told++);
        Assert.Equal(isOldOnTop, window.IsForcedToBeOnTopDuringStateAnimation);
        goes.End!();
        goes.End();
        Assert.Equal(0, told);
        comes.End!();
        Assert.Equal(1, told);
        Assert.False(window.IsForcedToBeOnTopDuringStateAnimation);
    }

    [Fact]
    public void One_that_waits_comes_when_the_old_one_has_gone()
    {
        var (goes, comes) = (new Manual(default, AnimationOrder.Queued), new Manual(default, default));
        int told = 0;
        new StateAnimationProcessor().Animate(new Animated(goes), new Animated(comes), null, null, () => told++);
        Assert.Null(comes.End);
        goes.End!();
        comes.End!();
        Assert.Equal(1, told);
    }

    [Fact]
    public void A_window_without_its_own_animation_plays_the_global_one_of_that_name()
    {
        var processor = new StateAnimationProcessor();
        var pause = new Manual(default, default, nameof(AnimationType.PauseStateAnimation));
        processor.AddGlobal(pause);
        int told = 0;
        processor.Animate(new Animated(), new Animated(), null, null, () => told++);
        Assert.Equal(0, told);
        pause.End!();
        processor.AnimateReturn(new Animated(), new Animated(), () => told++);
        Assert.Equal(2, told);
    }
}
