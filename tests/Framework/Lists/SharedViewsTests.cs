namespace Tarnhook.Framework.Tests.Lists;

/// <summary>Two lists in one have the same template, and with it the same views.</summary>
public sealed class SharedViewsTests : IDisposable
{
    sealed class Row : BaseView<string>
    {
        public required Label Text { get; init; }

        protected override void OnModelChanged(string? oldModel, string newModel) => Text.Text = newModel;

        public static readonly Template<Row> Template = new(
            "test/shared-row",
            ui =>
            {
                ui.Place(At.Centre(400, 50));
                return new Row { Text = ui.Text(At.Fill, new() { Size = 20 }) };
            }
        );
    }

    sealed class Plain : BaseController<Row, string, BaseContext>;

    readonly Headless engine = new(800, 600);

    public void Dispose() => engine.Dispose();

    [Fact]
    public void Each_shows_its_own()
    {
        var window = SceneTree.Top.Child("Window");
        window.Add(new Canvas());
        engine.Run();
        var list = window.List(At.Centre(400, 500), Flow.Down());
        var all = new Plain();
        all.Initialize(new());
        all.Setup(Row.Template.Make(window), "");
        all.ResumeState();
        list.Setup(CompoundAdapter.Concatenate(List("a", "b"), List("c"), List("d", "e")));
        engine.Run(2);
        var rows = new List<Row>();
        list.Node.All(rows);
        Assert.Equal(
            ["a", "b", "c", "d", "e"],
            rows.OrderByDescending(row => row.Node.AnchoredPosition.Y).Select(row => row.Text.Text)
        );

        Adapter List(params string[] names) =>
            new TkUniformListAdapter<Plain, Row, string, BaseContext>(all, Row.Template, names);
    }
}
