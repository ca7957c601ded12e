using Tarnhook.Features.ChainOffers;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Shop;
using Tarnhook.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Gear;

/// <summary>Every button of these windows can be reached with the arrow keys.</summary>
public sealed class KeyboardTests : IDisposable
{
    static readonly KeyCode[] arrows = [KeyCode.Left, KeyCode.Right, KeyCode.Up, KeyCode.Down];

    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void Album() =>
        Walk<LuresAlbumMainView>(album => album.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new()));

    [Fact]
    public void Album_of_a_fish() =>
        Walk<LuresAlbumMainView>(album =>
            album.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(played.Lure("roach.lure"), false))
        );

    [Fact]
    public void Gear() => Walk<GearMainView>(gear => gear.ChangeState<GearWindowState, GearStateModel>(new()));

    [Fact]
    public void Shop()
    {
        played
            .Game.ShopCategoriesManager.GetCategory("offers")!
            .Add([new ChainOfferShopItemModel(ChainExamples.Chain("chain.tide"))]);
        Walk<ShopWindow>(shop =>
            shop.ChangeState<ShopWindowState, ShopWindowModel>(new(played.Game.ShopTabsManager.ShopTabs))
        );
    }

    void Walk<TView>(Func<GameStateMachine, IState> open)
        where TView : Component
    {
        var window = open(played.Game.GameStateMachine);
        played.Until(() => window.IsActive);
        played.UntilCalm();
        played.Engine.Tap(KeyCode.Tab);
        var reached = new HashSet<Node> { Keyboard.Focus! };
        WalkOn(reached, reached);
        // Some buttons come with an answer of the server.
        if (Missed<TView>(reached).Count > 0)
            WalkOn(reached, reached);
        // Others belong to what is chosen now, and walking on chooses something else.
        for (int step = 0; step < 4 && Missed<TView>(reached).Count > 0; step++)
            WalkOn(reached, [Keyboard.Focus!]);
        Assert.InRange(reached.Count, 12, 200);
        Assert.Empty(Missed<TView>(reached));
    }

    void WalkOn(HashSet<Node> reached, IEnumerable<Node> start)
    {
        var next = new Queue<Node>(start);
        while (next.TryDequeue(out var from))
            foreach (var arrow in arrows)
            {
                Keyboard.Focus = from;
                played.Engine.Run(12);
                played.Engine.Tap(arrow);
                played.Engine.Run(2);
                if (Keyboard.Focus is { } to && reached.Add(to))
                    next.Enqueue(to);
            }
    }

    List<string> Missed<TView>(HashSet<Node> reached)
        where TView : Component
    {
        var buttons = new List<TkButton>();
        played.View<TView>().All(buttons);
        return
        [
            .. buttons
                .Where(b => b.Interactable && b.Node.ActiveInTree && !reached.Contains(b.Node))
                .Select(b => b.Node.Parent!.Name + "/" + b.Node.Name),
        ];
    }
}
