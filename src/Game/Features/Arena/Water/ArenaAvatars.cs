/*
 * Puts the faces of some of the arena's participants on the water. The view lays out tagged
 * places, and the controller puts one avatar, hidden at first, in each of them and tells the model
 * how many there are, which caps the model's visible list. Each change of the model starts Show,
 * which frees the slots of those no longer visible, waits, and gives free slots to newcomers. The
 * model decides who ought to be seen, while the slots record who is on screen, so the two may
 * differ for as long as the wait lasts.
 */
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Arena;

/// <summary>A place on the water at which somebody can be seen who fishes there, too.</summary>
public interface IArenaAvatarPlacement
{
    Node Root { get; }

    /// <summary>Makes the face that appears there.</summary>
    ArenaAvatarView Fill(Template<ArenaAvatarView> template) => template.Make(Root);
}

/// <summary>Marks such a place.</summary>
public sealed class ArenaAvatarTag : Component, IArenaAvatarPlacement
{
    public Node Root => Node;
}

/// <summary>Somebody on the water: he comes and goes.</summary>
public sealed class ArenaAvatarView : Component
{
    public required PlayerAvatarView Avatar { get; init; }
    public required Sequence Entering { get; init; }
    public required Sequence Leaving { get; init; }

    public void PlayEnterAnimation()
    {
        // Both sequences drive the scale and alpha of the same body, so the other one is stopped
        // before this one starts.
        Leaving.Kill();
        Entering.Play();
    }

    public void PlayExitAnimation()
    {
        Entering.Kill();
        Leaving.Play();
    }

    public static readonly Template<ArenaAvatarView> Element = new(
        "arena/avatar",
        ui =>
        {
            ui.Place(Centre(96, 120));
            var body = ui.Child(Fill, "Body");
            // The body is transparent until Entering fades it in, so a place without a player
            // shows nothing.
            body.Add(new CanvasGroup { Alpha = 0 });
            // A float holds his face above the water.
            body.Panel(Bottom(40).Wide(74).Up(2), Skin.Label with { Radius = 999 });
            // Entering first snaps the body to .4 of its size in zero seconds, so it begins alike
            // in a new slot and in one just left. Leaving takes .35 seconds, which fits into the
            // second that Show waits.
            return new()
            {
                Avatar = body.Put(PlayerAvatarView.Element, Top(92).Wide(92)),
                Entering = ui.Sequence(
                    Step.Scale(body, .4f, 0),
                    Step.Scale(body, 1, .5f, Curve.OutBack),
                    Step.Join(Step.Fade(body, 1, .25f))
                ),
                Leaving = ui.Sequence(Step.Scale(body, .4f, .35f, Curve.EaseIn), Step.Join(Step.Fade(body, 0, .35f))),
            };
        }
    );
}

/// <summary>Those who fish in the arena now, as far as there are places for them.</summary>
public sealed class ArenaAvatarsView : BaseView<ArenaLiveUpdateModel>
{
    /// <summary>Places on the water that neither list nor rod nor buttons cover, further ones smaller.</summary>
    static readonly (float X, float Y, float Size)[] places =
    [
        (.3f, .46f, .66f),
        (.41f, .5f, .5f),
        (.5f, .43f, .68f),
        (.58f, .5f, .5f),
        (.88f, .47f, .62f),
    ];

    public static readonly Template<ArenaAvatarsView> Element = new(
        "arena/avatars",
        ui =>
        {
            ui.Place(Fill);
            foreach (var (x, y, size) in places)
            {
                // The place has the size of the avatar's own template, and its scale shrinks
                // whatever is put into it: at .66 the 96 by 120 become about 63 by 79.
                var place = ui.Child(Spot(x, y, 96, 120), "Place");
                place.Scale = new(size, size, 1);
                place.Add(new ArenaAvatarTag());
            }
            return new();
        }
    );
}

/// <inheritdoc cref="ArenaAvatarsView"/>
public sealed class ArenaAvatarsController : BaseController<ArenaAvatarsView, ArenaLiveUpdateModel, ArenaContext>
{
    sealed class AvatarSlot(ArenaAvatarView view)
    {
        public ArenaAvatarView View => view;
        public PlayerAvatarController Controller { get; } = new();

        /// <summary>None while it is free.</summary>
        public PlayerProfileModel? Player { get; set; }
    }

    /// <summary>Seconds between who leaves and who comes.</summary>
    const float Gap = 1;

    readonly List<AvatarSlot> slots = [];

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // A second setup must not put another avatar into each place.
        if (slots.Count > 0)
            return;
        List<IArenaAvatarPlacement> placements = [];
        View.Node.All(placements);
        slots.AddRange(placements.Select(place => new AvatarSlot(place.Fill(ArenaAvatarView.Element))));
        // The model's limit is zero until this call, so nobody becomes visible before the slots
        // exist.
        Model.SetNumberOfVisiblePlayers(slots.Count);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, () => MainThread.Forget(Show()));
    }

    /// <summary>
    /// Runs can overlap when the model changes during the wait. Nothing is awaited after it, and
    /// each run then looks for the player's Id in the slots, so nobody gets two of them.
    /// </summary>
    async Task Show()
    {
        foreach (var slot in slots.Where(slot => slot.Player is { } player && Model.ShouldBeRemoved(player)))
        {
            slot.Player = null;
            slot.View.PlayExitAnimation();
        }
        await Frames.Seconds(Gap);
        if (Status == Status.Destroyed || View.IsDestroyed)
            return;
        // The list is read after the wait, so whoever dropped out meanwhile gets no slot. If A's
        // time is up while F is queued, the model swaps them in one update: A's slot is freed at
        // once, and F gets a free one a second later.
        foreach (var player in Model.VisiblePlayers)
            if (
                !slots.Exists(slot => slot.Player?.PlayerId == player.PlayerId)
                && slots.Find(slot => slot.Player is null) is { } free
            )
            {
                free.Player = player;
                SetupChild(free.Controller, free.View.Avatar, player);
                free.View.PlayEnterAnimation();
            }
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        // Empties the queue and the visible list but keeps the participants. It does not notify,
        // so it starts no further Show.
        Model.Clear();
    }
}
