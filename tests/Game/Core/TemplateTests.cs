namespace Tarnhook.Tests.Core;

public sealed class TemplateTests : IDisposable
{
    readonly Headless engine = new();

    public void Dispose() => engine.Dispose();

    /// <summary>Every layout can be built, and has the looks that the code behind it asks for.</summary>
    [Fact]
    public void Every_template_is_whole()
    {
        Templates.Collect(typeof(Game).Assembly);
        Assert.Empty(Templates.All.SelectMany(TemplateCheck.Faults));
        Assert.Distinct(Templates.All.Select(template => template.Address));
    }

    /// <summary>A tab that nobody opened must not hold its pictures for the rest of the evening.</summary>
    [Fact]
    public void What_was_never_shown_gives_its_pictures_back()
    {
        Templates.Collect(typeof(Game).Assembly);
        // Some belong to all, and stay.
        Build();
        var before = Held();
        Build();
        List<string> more = [];
        // Other threads may still be at work on some of them.
        engine.Until(() => (more = Added()).Count == 0);
        Assert.True(more.Count == 0, string.Join(", ", more));

        void Build()
        {
            foreach (var template in Templates.All)
                template.Make(null).Node.DestroyNow();
            engine.Until(() => !AssetFiles.IsReading);
            engine.Run(10);
        }
        static Dictionary<string, int> Held() =>
            AssetFiles.HeldNow<Art>().ToDictionary(held => held.Path, held => held.Users);

        List<string> Added() =>
            [
                .. from held in Held()
                where held.Value > before.GetValueOrDefault(held.Key)
                select $"{held.Key} {held.Value} times",
            ];
    }

    /// <summary>"./play shots FOLDER" shows every window filled: with <c>Example</c>, or by <c>Open</c>.</summary>
    [Fact]
    public void Every_window_has_an_example()
    {
        var windows = new StatesContainer().Collect(typeof(Game).Assembly).States;
        Assert.Empty(
            from window in windows.SelectMany(state => state.Windows.Values)
            where window.Template is { HasExample: false, Open: null }
            select window.Template.Address
        );
    }

    /// <summary>A state without a layout of its own opens with a plain screen.</summary>
    [Fact]
    public void Every_window_state_has_a_window()
    {
        var states = typeof(Game)
            .Assembly.GetTypes()
            .Where(t =>
                t is { IsAbstract: false, ContainsGenericParameters: false } && typeof(IWindowState).IsAssignableFrom(t)
            );
        foreach (var state in states)
        {
            var entry = GameWindows.States.GetWindowEntry(state);
            Assert.NotNull(entry);
            Assert.Empty(TemplateCheck.Faults(entry.Template));
        }
    }
}
