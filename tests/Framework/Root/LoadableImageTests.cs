using System.Reflection;

namespace Tarnhook.Framework.Tests.Root;

public sealed class LoadableImageTests : IDisposable
{
    /// <summary>Hands out a picture when the test says so.</summary>
    public class Shelf : DispatchProxy
    {
        public Dictionary<ILoadEntry, TaskCompletionSource<ILoadResult<Art>>> Asked { get; } = [];

        protected override object? Invoke(MethodInfo? method, object?[]? arguments) =>
            method!.Name == nameof(IAssetManager.LoadAsync) ? (Asked[(ILoadEntry)arguments![0]!] = new()).Task : null;
    }

    static readonly LoadEntry perch = LoadEntry.CreateFromResource("perch"),
        pike = LoadEntry.CreateFromResource("pike");

    readonly Headless engine = new();
    readonly Shelf shelf;
    readonly LoadableImage image;

    public LoadableImageTests()
    {
        var manager = DispatchProxy.Create<IAssetManager, Shelf>();
        Asset.RegisterManager(manager);
        shelf = (Shelf)(object)manager;
        image = SceneTree.Top.Child("Fish").Add(new LoadableImage());
        engine.Run();
    }

    public void Dispose()
    {
        engine.Dispose();
        Asset.RegisterManager(null);
    }

    Art Deliver(ILoadEntry entry)
    {
        var art = Art.FromPixels(1, 1, [1, 2, 3, 4]);
        shelf.Asked[entry].SetResult(new LoadResult<Art>(art, entry));
        engine.Run();
        return art;
    }

    [Fact]
    public void A_picture_that_is_wanted_again_before_the_next_has_come_stays()
    {
        image.Setup(perch);
        var shown = Deliver(perch);
        image.Setup(pike);
        Assert.False(image.Component!.On);
        image.Setup(perch);
        Assert.Equal((true, shown), (image.Component.On, image.Sprite));
        Deliver(pike);
        Assert.Equal((true, shown), (image.Component.On, image.Sprite));
    }

    [Fact]
    public void Without_an_entry_nothing_is_left_of_the_picture_before()
    {
        image.Setup(perch);
        Deliver(perch);
        image.Setup((ILoadEntry?)null);
        Assert.Null(image.Sprite);
    }

    [Fact]
    public void The_old_picture_does_not_come_back_while_the_next_one_loads()
    {
        image.Setup(perch);
        Deliver(perch);
        image.Setup(pike);
        image.Setup(pike);
        Assert.False(image.Component!.On);
        var shown = Deliver(pike);
        Assert.Equal((true, shown), (image.Component.On, image.Sprite));
    }
}
