namespace Tarnhook.Framework.Tests.Root;

public class ServicesTests
{
    interface IService;

    class Base : IService;

    sealed class Derived : Base;

    class Parent : IResolvable
    {
        [Inject]
        IService? Service { get; set; }
        public IService? Seen => Service;
    }

    sealed class Child : Parent
    {
        [Inject]
        public string? Absent { get; private set; }

        [Inject]
        public Derived? Exact { get; private set; }
    }

    [Fact]
    public void Properties_are_filled_by_class_base_or_interface_also_inherited_private_ones()
    {
        var resolver = new BaseResolver();
        var derived = new Derived();
        resolver.Register<IService>(derived, false).Register(new Base(), false);
        var child = new Child();
        resolver.Resolve(child);
        Assert.Same(derived, child.Seen);
        Assert.Same(derived, child.Exact);
        Assert.Null(child.Absent);

        var other = new Base();
        resolver.Register(other, true);
        var second = new Derived();
        resolver.Register(second, true);
        resolver.Resolve(child);
        Assert.Same(second, child.Exact);
    }

    sealed class Processor(Action<LogLevel, string> log) : ILogProcessor
    {
        public void Log(LogLevel logType, string message) => log(logType, message);
    }

    [Fact]
    public void A_failing_log_processor_is_reported_once_and_the_next_one_still_hears()
    {
        var lines = new List<string>();
        var active = true;
        Log.Logger.AddLogProcessor(
            new Processor(
                (_, m) =>
                {
                    if (active && m.Contains("perch"))
                        throw new InvalidOperationException("planned");
                }
            )
        );
        Log.Logger.AddLogProcessor(new Processor((level, m) => lines.Add(level + " " + m.Split('\n')[0])));
        Log.Logger.Initialize(LogLevel.Info);
        Log.Logger.Initialize(LogLevel.Info);
        Log.Debug("perch unheard");
        Log.Info("perch", "Lake");
        active = false;
        Log.Logger.Initialize(LogLevel.Info);
        Assert.Equal(["Error [HVN] [LoggerManager] Exception while logging message: ", "Debug [Lake] perch"], lines);
    }
}
