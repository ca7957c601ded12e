using Tarnhook.Assets;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;

namespace Tarnhook.Features.Guests;

/// <summary>A guest at the shore, as one of the things that are on.</summary>
/// <param name="Open">Goes to him.</param>
public sealed class GuestVisit(string id, string titleKey, string aboutKey, string icon, Action open) : EventModel
{
    readonly Action open = open;
    readonly string icon = icon;

    bool isThere;

    public override string Title => Phrasel.GetPhrasel(titleKey);
    public override string Description => Phrasel.GetPhrasel(aboutKey);
    public override AssetBundleEntryModel? Icon => OwnIcon?.Invoke() ?? usual;

    readonly AssetBundleEntryModel usual = AssetBundleEntryModel.Create("icons", icon);

    /// <summary>That of the design, where it has one for the main screen.</summary>
    public Func<AssetBundleEntryModel?>? OwnIcon { get; init; }

    /// <summary>Behind what has goals.</summary>
    public override int ShowPriority => -1;
    public override bool ShowOnMainscreenEventsPanel => false;

    public override LockFeatureType LockedBy => LockFeatureType.NONE;

    /// <summary>What he has brought that nobody has looked at yet.</summary>
    public Func<int> News { get; init; } = static () => 0;

    public override int GetAmountNotification() => News();

    public TimeModel End => Status.EndTime;
    public bool IsOn => isThere && Status.State == EventState.Active;

    /// <summary>He has said when he comes.</summary>
    public bool IsExpected => isThere && Status.State == EventState.Approaching;

    OrderedDelegate Changed { get; } = new();

    /// <summary>The guest himself.</summary>
    public override AssetBundleEntryModel? Figure => AssetBundleEntryModel.Create("guests", id);

    /// <summary>While the player has something that he takes.</summary>
    public Tip? TipFor(Game game) =>
        IsOn && game.PlayerManager.Player.Resources.GetOrCreateResource("default").Amount is > 0 and var tokens
            ? new(
                Pull.Ending,
                icon,
                Phrasel.GetPhrasel("guests.tip", Title),
                Phrasel.GetPhrasel("guests.tip.tokens", tokens),
                open
            )
            {
                Picture = Icon?.ToDefaultEntry(),
                Until = Status.IsInfiniteEvent ? null : End,
            }
            : null;

    /// <summary>For the list of all that is on.</summary>
    public EventSource AsSource(Func<Task> refresh) =>
        new(
            () => IsOn || IsExpected ? [this] : [],
            Changed,
            refresh,
            asked =>
            {
                if (asked != this)
                    return false;
                if (IsOn)
                    open();
                else
                    Game.Instance.ToastManager.ShowTextToast("events.goalApproaching");
                return true;
            }
        );

    /// <param name="seconds">0 when nobody has said how long, none when he is not there.</param>
    public void Stays(long? seconds) =>
        Update(seconds is null ? EventState.Finished : EventState.Active, 0, seconds ?? 0);

    public void ComesIn(long seconds) => Update(EventState.Approaching, seconds, seconds);

    void Update(EventState state, long toStart, long toEnd)
    {
        var before = (IsOn, IsExpected);
        isThere = state != EventState.Finished;
        Status.Update(state, toStart, toEnd);
        NotifyChanged();
        if (before != (IsOn, IsExpected))
            Changed.Invoke();
    }

    public override string ToString() => id;

    /// <summary>For pictures of his window: calls him, and opens it when he is there.</summary>
    public static Action Example(Func<Game, GuestVisit> visit, Action<Game>? show = null) =>
        Examples.In(game => MainThread.Forget(Call(game, visit(game), show)));

    static async Task Call(Game game, GuestVisit visit, Action<Game>? show)
    {
        game.Command("Welcome.Call", ("guest", $"{visit}"));
        await Frames.Until(() => visit.IsOn);
        if (show is null)
            visit.open();
        else
            show(game);
    }
}
