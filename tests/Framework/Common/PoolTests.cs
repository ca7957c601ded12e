using System.Numerics;

namespace Tarnhook.Framework.Tests.Common;

public sealed class PoolTests : IDisposable
{
    readonly Headless engine = new();

    public void Dispose() => engine.Dispose();

    sealed class Coin : BaseElement<int>, IReleaseOrGetFromGlobalPool
    {
        public static readonly Template<Coin> Template = new(
            "test/coin",
            ui =>
            {
                ui.Place(At.Centre(100, 100));
                return new();
            }
        );

        public string Heard = "";

        void IReleaseOrGetFromGlobalPool.OnReleaseMeAndChildrenToPool() => Heard += "back ";

        void IReleaseOrGetFromGlobalPool.OnGetFromPool() => Heard += "out ";
    }

    [Fact]
    public void A_pool_gives_out_what_came_back_but_nothing_twice()
    {
        var pool = new MultiTypePool(SceneTree.Top.Child());
        pool.Alloc(Coin.Template);
        var first = pool.Pop(Coin.Template, out var wasCreated);
        Assert.False(wasCreated);
        var second = pool.Pop(Coin.Template);
        pool.Push(first);
        pool.Push(first);
        Assert.Same(first, pool.Pop(Coin.Template));
        Assert.NotSame(first, pool.Pop(Coin.Template));
        second.DestroyNow();
        pool.PushAll();
        Assert.False(first.Active);
        Assert.Equal("back out back out back ", first.Get<Coin>()!.Heard);

        var foreign = Coin.Template.Make(null).Node;
        pool.TransferToPool(Coin.Template, foreign);
        Assert.Same(foreign, pool.Pop(Coin.Template, out wasCreated));
        Assert.True(wasCreated);
        pool.Push(foreign);
        pool.Pop(Coin.Template, out wasCreated);
        Assert.False(wasCreated);
    }

    [Fact]
    public void The_shared_pool_lets_go_of_what_is_long_unused()
    {
        var pool = SceneTree.Top.Child().Add(new GlobalPool());
        pool.CreatePoolFor(
            Coin.Template,
            new PoolObjectTypeSettings
            {
                MaxCount = 2,
                TimeToDestroyInMaxPolicy = 1,
                LifeCyclePolicy = PoolObjectTypeSettings.PoolElementLifeCyclePolicy.TimeNotUsedPolicy,
                TimeToDestroyInPoolLifecycleTimePolicy = 3,
            }
        );
        var coins = Enumerable.Range(0, 4).Select(_ => pool.Pop(Coin.Template)).ToArray();
        foreach (var coin in coins[1..])
            pool.Push(coin);
        engine.Run(50);
        Assert.All(coins, c => Assert.False(c.IsDestroyed));
        engine.Run(20);
        Assert.Equal([false, true, true, false], coins.Select(c => c.IsDestroyed));
        engine.Run(130);
        Assert.Equal([false, true, true, true], coins.Select(c => c.IsDestroyed));
    }

    [Fact]
    public void What_an_owner_has_borrowed_outlives_him()
    {
        var pool = SceneTree.Top.Child().Add(new GlobalPool());
        var owner = SceneTree.Top.Child();
        var borrowed = PoolProxy.CreatePoolProxy(owner.Child());
        var coin = borrowed.Pop(Coin.Template);
        Assert.Same(borrowed.Node, coin.Parent);
        owner.DestroyNow();
        Assert.False(coin.IsDestroyed || coin.Active || coin.Get<Coin>()!.IsDestroyed);
        Assert.Same(coin, pool.Pop(Coin.Template));
        engine.Run();
        Assert.True(coin.Get<Coin>()!.Running);
    }

    [Fact]
    public void A_placeholder_has_its_part_made_once_somebody_asks()
    {
        SceneTree.Top.Child().Add(new GlobalPool());
        var place = SceneTree.Top.Child().Proxy(At.Centre(80, 80), Coin.Template);
        Assert.Null(place.GetTargetProxyNode());
        var coin = place.GetTargetProxyComponent<Coin>()!;
        Assert.Same(coin, place.GetTargetProxyComponent<Coin>());
        Assert.Same(place.Node, coin.Node.Parent);
        coin.Node.AnchoredPosition = new(500, 0);
        place.Release();
        Assert.False(coin.Node.Active);

        var other = SceneTree.Top.Child().Proxy(At.Centre(80, 80), Coin.Template);
        var coming = other.GetTargetProxyComponentAsync<Coin>();
        Assert.Null(other.GetTargetProxyNode());
        engine.Await(coming);
        Assert.Same(coin, coming.Result);
        Assert.Equal(Vector2.Zero, coin.Node.AnchoredPosition);

        place.CreateMode = ProxyCreateMode.Instance;
        var own = place.GetTargetProxyComponent<Coin>()!;
        place.Release();
        engine.Run();
        Assert.True(own.IsDestroyed);
        Assert.Empty(place.Node.Children);
    }
}
