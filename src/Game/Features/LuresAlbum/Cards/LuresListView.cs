using Tarnhook.Player;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>A row of lure cards that comes to rest with one of them in the middle.</summary>
public sealed class LuresListView : BaseView<LuresListViewModel>, IDragBegin, IDragEnd
{
    /// <summary>Units in a second: slower than this the player reads the card in the middle.</summary>
    const float ReadingSpeed = 900;

    public required RecycleViewContainer luresContainer;
    public required ViewContainerAnchor anchor;
    public required ScrollArea scrollRect;
    public required Template<LureCardMainView> cardTemplate;

    bool isDragged;

    /// <summary>In each frame in which the row moves, and once it rests.</summary>
    public OrderedDelegate OnScrollValueChanged { get; } = new();

    /// <summary>The player is led to this one.</summary>
    public OrderedDelegate<LureModel> Led { get; } = new();

    /// <summary>The player came for a certain lure, or has looked for one himself: nothing leads him away from it.</summary>
    public bool HasOwnChoice { get; set; }

    /// <summary>The row has another width: other cards stand in the middle now.</summary>
    public OrderedDelegate OnResized { get; } = new();

    /// <summary>It is dragged, or still flies.</summary>
    public bool IsInPlayersHand => isDragged || IsFlying;

    /// <summary>Too fast to read a card.</summary>
    public bool IsFlying => MathF.Abs(scrollRect.Velocity.X) > ReadingSpeed;

    /// <summary>The wheel moves it.</summary>
    public bool IsWheeled => scrollRect.IsGliding;

    public void ScrollTo(int index) => anchor.MoveToElement(index);

    public void ScrollImmediatelyTo(int index) => anchor.MoveToElementImmediately(index);

    /// <summary>The first card in the row whose lure is such a one.</summary>
    public Node? CardWhere(Predicate<LureModel> isWanted)
    {
        var cards = new List<LureCardMainView>();
        luresContainer.All(cards);
        // Of several the first, as the player sees them: that one is in view.
        return cards
            .Where(card => card.Model?.LureModel is { } lure && isWanted(lure))
            .MinBy(card => card.Node.RectIn(Node).X * (Node.IsMirrored ? -1 : 1))
            ?.Node;
    }

    /// <summary>
    /// A card for a hint to stand above: none while it is far off, as at the edge the hint would point at another one. Who has
    /// chosen nothing yet is led to it.
    /// </summary>
    public Node? LeadTo(Node? card)
    {
        // So many cards from the middle it is whole in any window, and so is the hint.
        const int Near = 2;
        if (card?.Get<LureCardMainView>()?.Model?.LureModel is not { } lure)
            return null;
        var place = Model.Lures.IndexOf(lure);
        var isNear = Math.Abs(place - GetCurrentIndex()) <= Near;
        if (!isNear && !HasOwnChoice && !anchor.IsUnderWay)
            Led.Invoke(lure);
        return isNear ? card : null;
    }

    /// <summary>The one in the middle.</summary>
    public LureModel? Chosen => Model?.Lures.ElementAtOrDefault(GetCurrentIndex());

    public int GetCurrentIndex() => anchor.GetNearestElement();

    void IDragBegin.DragBegin(PointerEvent e) => isDragged = HasOwnChoice = true;

    void IDragEnd.DragEnd(PointerEvent e)
    {
        isDragged = false;
        OnScrollValueChanged.Invoke();
    }

    protected override void OnModelChanged(LuresListViewModel? oldModel, LuresListViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        luresContainer.Setup(newModel.LuresAdapter);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        scrollRect.Moved += OnMoved;
    }

    protected override void UnregisterEvents()
    {
        base.UnregisterEvents();
        scrollRect.Moved -= OnMoved;
        isDragged = false;
    }

    protected override void WhenResized()
    {
        base.WhenResized();
        OnResized.Invoke();
    }

    void OnMoved(System.Numerics.Vector2 place)
    {
        HasOwnChoice |= IsWheeled;
        OnScrollValueChanged.Invoke();
    }
}
