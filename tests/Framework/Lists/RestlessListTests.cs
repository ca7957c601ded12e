using System.Numerics;

namespace Tarnhook.Framework.Tests.Lists;

/// <summary>Lists to which everything happens at once: whatever it was, they show what their adapter has in the end.</summary>
public sealed class RestlessListTests : IDisposable
{
    sealed class Row : BaseElement<string>
    {
        protected override void OnModelChanged(string? oldModel, string newModel) =>
            Node.SetSize(null, 30 + newModel.Length * 7);

        public static readonly Template<Row> Template = new(
            "test/restless-row",
            ui =>
            {
                ui.Place(At.Centre(100, 50));
                return new();
            }
        );
    }

    static readonly Template<Box> Title = new(
        "test/restless-title",
        ui =>
        {
            ui.Place(At.Centre(100, 20));
            return ui.Add(new Box());
        }
    );

    static readonly Flow[] flows =
    [
        Flow.Down(5, new(3, 4, 5, 6)),
        Flow.Right(5),
        Flow.Grid(110, 90),
        Flow.Wrap(7, 8, JustifyContent.Center),
    ];

    readonly Headless engine = new(800, 600);

    public void Dispose() => engine.Dispose();

    public static TheoryData<int> Seeds => [.. Enumerable.Range(0, 48)];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void It_ends_up_with_what_there_is(int seed)
    {
        var dice = new Random(seed);
        var made = 0;
        var window = SceneTree.Top.Child("Window");
        window.Add(new Canvas());
        var list = window.List(At.Centre(400, 500), flows[seed % flows.Length]);
        var scroll = list.Above<ScrollArea>()!;
        list.Animations.Reorder = dice.Next(2) == 0 ? new ConstantTimeReorderAnimation(.1f) : null;
        list.Animations.Show = dice.Next(2) == 0 ? ViewContainerPerElementAnimation.Move(new(0, 70), .1f, .02f) : null;
        list.Animations.Hide = dice.Next(3) == 0 ? ViewContainerPerElementAnimation.Grow(.1f, .02f) : null;
        if (dice.Next(4) == 0)
            list.Snap();
        TkUniformListAdapter<string> rows = null!;
        Adapter shown = null!;
        Fill();

        for (var step = 0; step < 30; step++)
        {
            Happen(dice.Next(10));
            if (dice.Next(3) > 0)
                engine.Run(dice.Next(2) == 0 ? 1 : 30);
            if (dice.Next(4) == 0)
                Check();
        }
        Check();

        string New() => $"{made++}" + new string('x', dice.Next(8));

        void Fill()
        {
            rows = new(
                Row.Template,
                Enumerable.Range(0, dice.Next(60)).Select(_ => New()),
                dice.Next(2) == 0 ? SizeCacheType.PerItem : SizeCacheType.Never
            );
            list.Setup(shown = seed % 3 == 0 ? new HeadersListAdapter(Title, rows) : rows);
        }

        void Happen(int what)
        {
            if (what == 0)
                Fill();
            else if (what == 1)
                rows.AddElement(dice.Next(rows.Count + 1), New());
            else if (what == 2 && rows.Count > 0)
                rows.RemoveElement(dice.Next(rows.Count));
            else if (what == 3)
                rows.Reorder([.. rows.Models.Where(_ => dice.Next(3) > 0).OrderBy(_ => dice.Next()), New()]);
            else if (what == 4)
                scroll.Normalized = new(dice.NextSingle(), dice.NextSingle());
            else if (what == 5)
                scroll.Node.SetSize(200 + dice.Next(400), 200 + dice.Next(400));
            else if (what == 6)
                list.Node.Active = !list.Node.Active;
            else if (what == 7)
                window.Active = !window.Active;
            else if (what == 8)
                list.MeasureAgain();
            else
                list.Rebuild();
        }

        void Check()
        {
            window.Active = list.Node.Active = true;
            engine.Run(120);
            Assert.Same(shown, list.Adapter);
            Assert.Equal(shown.Count, list.ElementsCount);
            Rect own = list.Node.Rect,
                seen = scroll.Viewport.RectIn(list);
            // It only moves the way it scrolls.
            Assert.Equal(0, scroll.Horizontal ? own.Y - seen.Y : own.X - seen.X, .5f);
            for (var position = 0; position < shown.Count; position++)
            {
                var box = list.GetRectForElement(position);
                var place = new Rect(own.X + box.X, own.YMax - box.YMax, box.Width, box.Height);
                if (!list.TryGetCreateElement(position, out var view))
                {
                    Assert.False(place.Overlaps(seen));
                    continue;
                }
                var real = view.Element.RectIn(list);
                Assert.Equal(shown.GetModel(position), view.Element.Get<Row>()?.Model);
                Assert.InRange(Vector2.Distance(place.Min, real.Min) + Vector2.Distance(place.Size, real.Size), 0, 1);
            }
        }
    }
}
