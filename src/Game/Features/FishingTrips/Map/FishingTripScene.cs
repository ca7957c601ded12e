using System.Numerics;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Toolkit;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.FishingTrips;

/// <summary>
/// The sea that is seen below the window of a trip. One drags it, and comes nearer by the wheel, with two fingers or by
/// buttons.
/// </summary>
public sealed partial class FishingTripScene : Component, IPointerClick
{
    public const string FISHING_TRIP_SCENE_ROOT = "fishingTripScene";

    /// <summary>From near to far, where the window is no larger than the map.</summary>
    static readonly float[] scales = [1.6f, 1.22f, 1];

    const float ZoomSeconds = .3f;

    readonly List<(Node Node, int Row)> things = [];
    readonly Dictionary<string, MapTargetController> tasks = [];
    readonly Dictionary<string, MapRewardController> rewards = [];
    MapModel map = null!;
    PathFindingHelper paths = null!;
    MapProtocol protocol = null!;
    ScrollArea area = null!;
    ZoomWithPinchOrMouseScroll zoom = null!;
    Node view = null!;
    Node sea = null!;
    SeaMarks marks = null!;
    Picture chosen = null!;
    Node? hand;
    Node? askedFor;
    Sequence? blend;
    Art? ground;
    bool isPlaced;

    public static int MaxCameraIndex => scales.Length - 1;

    public PlayerMovementAnimationSystem Boat { get; private set; } = null!;
    public PlayerMovementSystem Movement { get; private set; } = null!;

    /// <summary>Room for the player's face, which sails with his boat.</summary>
    public PlayerAvatarView Face { get; private set; } = null!;

    /// <summary>It hangs on no window yet.</summary>
    public static FishingTripScene Make(
        MapModel map,
        PathFindingHelper paths,
        MapProtocol protocol,
        MapAssetController assets
    )
    {
        var root = new Node(FISHING_TRIP_SCENE_ROOT);
        root.Place(Fill);
        var scene = new FishingTripScene
        {
            map = map,
            paths = paths,
            protocol = protocol,
            view = root,
        };
        scene.Build(assets);
        return root.Add(scene);
    }

    void Build(MapAssetController assets)
    {
        view.Add(new HitBox());
        sea = view.Child(Centre(map.Size.X, map.Size.Y), "Sea");
        // Wheel and fingers are on the map, not only on what lies in it.
        sea.Add(new HitBox());
        // A map is no text: west stays at the left.
        sea.KeepsSides = true;
        area = view.Add(
            new ScrollArea
            {
                Content = sea,
                Viewport = view,
                Horizontal = true,
                Vertical = true,
                Edge = ScrollEdge.Clamped,
            }
        );
        zoom = sea.Add(
            new ZoomWithPinchOrMouseScroll
            {
                scrollView = area,
                // Fingers that part, and a wheel that is turned away, bring it nearer.
                zoomSpeed = -.004f,
                zoomSpeedMouse = -.12f,
            }
        );
        zoom.Zoomed.Add(OnZoomed);
        ground = SeaGround.Paint(map, assets);
        var water = sea.Picture(Fill);
        (water.Art, water.CatchesPointer) = (ground, false);
        marks = sea.Child(Fill, "Marks").Add(new SeaMarks { Map = map, Assets = assets });
        chosen = sea.Picture(Spot(0, 0, SeaGround.FieldPicture.X, SeaGround.FieldPicture.Y));
        (chosen.Art, chosen.CatchesPointer) = (assets.Get("trip/mark-chosen"), false);
        chosen.Node.Active = false;
        var on = sea.Child(Fill, "Things");
        foreach (var field in map.Fields)
            Furnish(on, field, assets);
        LaunchBoat(on, assets);
        Movement = new(map, paths, protocol, Boat);
        Movement.ActionFieldSelected.Add(Select);
        Movement.WalkableFieldSelected.Add(OnWalkableFieldSelected);
        Movement.ArrivedAtTarget.Add(OnArrivedAtTarget);
        protocol.ActivateTarget.Add(id => tasks.GetValueOrDefault(id)?.OnActivated());
        protocol.ClaimReward.Add((id, then) => MainThread.Forget(Claim(id, then)));
        protocol.ChangeZoom.Add(ChangeZoomLevel);
        map.FieldsUpdated.Add(ShowReach);
        if (!map.HasTutorialBeenSeen && map.TutorialField is { } first)
            hand = Point(first);
        ShowReach();
    }

    void Furnish(Node on, FieldData field, MapAssetController assets)
    {
        var content = map.Content;
        int row = field.Position.X;
        if (field.Reward is { } reward)
        {
            var marker = Put(on.Put(MapRewardController.Marker, SeaGround.Thing), field);
            marker.Clicked.Add(() => OnFieldClicked(field.Id));
            marker.Setup(reward);
            rewards[reward.Id] = marker;
        }
        if (field.Target is { } target)
        {
            var marker = Put(on.Put(MapTargetController.Marker, SeaGround.Thing), field);
            marker.Clicked.Add(() => OnFieldClicked(field.Id));
            if (target.IsMain)
                marker.Node.Scale = new(1.2f);
            marker.Setup(target);
            tasks[target.Id] = marker;
        }
        var look =
            field.IsWalkableType || map.IsInMist(field) ? null
            : field.FieldAsset >= content.Fields.Count
                ? content.DecoratedFields[field.FieldAsset - content.Fields.Count]
            : field.Decoration >= 0 ? content.Decorations[field.Decoration]
            : null;
        if (look is null || assets.Get(MapAssetController.PathOf(look)) is not { } art)
            return;
        var thing = Put(on.Picture(SeaGround.Thing), field);
        (thing.Art, thing.CatchesPointer) = (art, false);
    }

    T Put<T>(T thing, FieldData field)
        where T : INode
    {
        // What a template has made did not know yet that it lies on a map.
        thing.Node.Place(SeaGround.Thing);
        thing.Node.AnchoredPosition = map.PlaceOf(field.Id);
        things.Add((thing.Node, field.Position.X));
        return thing;
    }

    void LaunchBoat(Node on, MapAssetController assets)
    {
        var place = on.Child(Spot(0, 0, 200, 180).Turn(.5f, 68 / 180f), "Boat");
        var hull = place.Picture(Fill);
        hull.CatchesPointer = false;
        Face = place.Put(PlayerAvatarView.Element, Spot(.5f, 1, 62, 62).Up(-14));
        (Face.ignoreClick, Face.enableButton) = (true, false);
        Face.Node.Add(new CanvasGroup { BlocksPointer = false });
        Boat = place.Add(
            new PlayerMovementAnimationSystem
            {
                Map = map,
                Boat = hull,
                Ways = assets.Player,
            }
        );
        Boat.Moved.Add(SortBoat);
        SortBoat();
    }

    /// <summary>What stands further down hides it.</summary>
    void SortBoat()
    {
        float y = Boat.Node.AnchoredPosition.Y;
        Boat.Node.SiblingIndex = things.Count(thing => thing.Node.AnchoredPosition.Y >= y - 1);
    }

    /// <summary>For whoever is here for the first time, or looks for something.</summary>
    Node Point(FieldData field)
    {
        var hand = sea.Child(Spot(0, 0, 70, 70), "Hand");
        hand.AnchoredPosition = map.PlaceOf(field.Id) + new Vector2(0, 190);
        var arrow = hand.Icon(Fill, "down");
        arrow.Tint = Skin.Sun;
        hand.Add(
            new Sequence(
                Step.By(arrow, new(0, 16), .4f, Curve.EaseInOut),
                Step.By(arrow, new(0, -16), .4f, Curve.EaseInOut)
            )
            {
                Loops = -1,
                Auto = true,
            }
        );
        return hand;
    }

    /// <summary>
    /// He wants to begin a task far away: he sees which one it is, and the boat sails there. False when something bars its way.
    /// </summary>
    public bool LeadTo(FieldPosition position)
    {
        const float Seconds = 4;
        if (!map.TryGetField(position, out var field) || field.Target is not { } target)
            return false;
        askedFor.Live?.Destroy();
        var arrow = askedFor = Point(field);
        Sequence.Run(arrow, Step.Wait(Seconds), Step.Call(arrow.Destroy));
        tasks[target.Id].Select();
        Follow(field.Id);
        if (paths.CalculatePath(map.CurrentField, field).Count == 0)
            return false;
        protocol.GoToTarget.Invoke(target.Id);
        return true;
    }

    void IPointerClick.PointerClick(PointerEvent e) => OnFieldClicked(map.FieldAt(OnMap(e.In(sea))));

    Vector2 OnMap(Vector2 inSea) => inSea - sea.Rect.Min;

    void OnFieldClicked(int field) => Movement.OnFieldClicked(field);

    /// <summary>What stands beside the way: one gets there, too.</summary>
    HashSet<int> shores = [];

    /// <summary>Nothing bars the boat's way to this task.</summary>
    public bool HasWayTo(FieldPosition position) =>
        map.TryGetField(position, out var field) && shores.Contains(field.Id);

    void ShowReach()
    {
        var reach = paths.Reach;
        shores = map
            .Fields.Where(field => field is { IsWalkableType: true, IsWalkable: false })
            .Where(field => paths.IsBeside(field.Id, reach))
            .Select(field => field.Id)
            .ToHashSet();
        marks.Show(reach.Concat(shores));
        foreach (var (id, marker) in tasks)
            if (map.FieldOf(id) is { } field)
                marker.Show(shores.Contains(field.Id), PriceOf(field));
        protocol.ReachChanged.Invoke();
    }

    /// <summary>What it costs to begin there; none where it is free.</summary>
    Content.SinglePriceContentModel? PriceOf(FieldData field) =>
        map.Content.MapFields.FirstOrDefault(each => each.Position == field.Position) is { } water
            ? map.Content.UnlockPrices.FirstOrDefault(price => price.Id == water.UnlockId && price.Price > 0)
            : null;

    void Select(int index)
    {
        chosen.Node.Active = false;
        if (!map.TryGetField(index, out var field))
            return;
        if (field.Target is { } target)
            tasks[target.Id].Select();
        else if (field.Reward is { } reward)
            rewards[reward.Id].Select();
    }

    void OnWalkableFieldSelected(int index, bool isInRange)
    {
        // He knows how to sail.
        hand.Live?.Destroy();
        chosen.Node.Active = true;
        chosen.Node.AnchoredPosition =
            map.PlaceOf(index) - SeaGround.FieldPicture / 2 * (Vector2.One - 2 * chosen.Node.Pivot);
        chosen.Tint = isInRange ? Colour.White : Skin.Hot;
        if (isInRange)
        {
            Follow(index);
            return;
        }
        Sound.PlaySmall("denied");
        Sequence.Run(chosen, Step.Punch(chosen, .08f, .3f), Step.Call(() => chosen.Node.Active = false));
    }

    void Follow(int field, float seconds = .8f) => area.MoveTo(ShareOf(field), seconds);

    /// <summary>How far to scroll to have a field in the middle.</summary>
    Vector2 ShareOf(int field)
    {
        var size = map.Size * sea.Scale.X;
        var room = Vector2.Max(size - view.Size, Vector2.One);
        return Vector2.Clamp((map.PlaceOf(field) * sea.Scale.X - view.Size / 2) / room, Vector2.Zero, Vector2.One);
    }

    /// <summary>One that is only to begin there has nothing to show yet.</summary>
    void OnArrivedAtTarget(string id)
    {
        if (tasks.GetValueOrDefault(id) is not { Model.IsCompleted: true } marker)
            return;
        MainThread.Forget(marker.OnCompleted());
        protocol.CompletedTargetsSeen.Invoke([id]);
    }

    /// <summary>Whoever waits hears of the end in any case.</summary>
    async Task Claim(string id, Action then)
    {
        try
        {
            if (rewards.GetValueOrDefault(id) is { } marker)
                await marker.AnimateClaimed();
        }
        finally
        {
            then();
        }
    }

    /// <summary>A reward that could not be fetched stands there again.</summary>
    public void PutBack(string rewardId) => rewards.GetValueOrDefault(rewardId)?.PutBack();

    /// <summary>The window pixel where the middle of a field is seen.</summary>
    public Vector2 OnScreen(FieldPosition position) =>
        sea.ToScreen(new(sea.Rect.Min + map.PlaceOf(map.GetFieldIndex(position)), 0));

    /// <summary>Where something on the sea is seen, for what speaks of it.</summary>
    public Node? PlaceOf(FieldPosition position) =>
        !map.TryGetField(position, out var field) ? null
        : field.Target is { } target ? tasks[target.Id].Node
        : field.Reward is { } reward ? rewards[reward.Id].Node
        : null;

    /// <summary>One step after the other: what is asked for on the way is not done.</summary>
    void ChangeZoomLevel(int delta)
    {
        if (blend.Live is { IsPlaying: true })
            return;
        map.UpdateCurrentZoomLevel(delta, MaxCameraIndex);
        protocol.OnZoomLevelChanged.Invoke(map.CurrentZoomLevel);
        float from = sea.Scale.X,
            to = ScaleOf(map.CurrentZoomLevel);
        blend = Sequence.Run(
            view,
            Step.Value(from, to, ZoomSeconds, scale => zoom.ZoomTo(scale, Middle), Curve.EaseInOut)
        );
    }

    /// <summary>The buttons go on from the nearest step.</summary>
    void OnZoomed(float scale)
    {
        blend.Live?.Kill();
        int nearest = Enumerable.Range(0, scales.Length).MinBy(level => MathF.Abs(ScaleOf(level) - scale));
        if (nearest == map.CurrentZoomLevel)
            return;
        map.UpdateCurrentZoomLevel(nearest - map.CurrentZoomLevel, MaxCameraIndex);
        protocol.OnZoomLevelChanged.Invoke(nearest);
    }

    Vector2 Middle => view.Rect.At(.5f, .5f);

    /// <summary>The map always fills the window.</summary>
    float ScaleOf(int level) =>
        scales[level] * Math.Max(1, Math.Max(view.Size.X / map.Size.X, view.Size.Y / map.Size.Y));

    protected override void WhenEnabled() => Fit();

    protected override void WhenResized() => Fit();

    void Fit()
    {
        if (view.Size is not { X: > 0, Y: > 0 })
            return;
        (zoom.minZoom, zoom.maxZoom) = (ScaleOf(MaxCameraIndex), ScaleOf(0));
        zoom.ZoomTo(ScaleOf(map.CurrentZoomLevel), Middle);
        if (isPlaced)
            return;
        isPlaced = true;
        Follow(map.CurrentFieldIndex, 0);
    }

    protected override void WhenDestroyed() => ground?.Dispose();
}
