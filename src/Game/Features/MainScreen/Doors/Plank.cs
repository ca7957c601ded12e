using Tarnhook.Localization;

namespace Tarnhook.Features.MainScreen;

/// <summary>What the main screen leads to stands behind one of these, which lie below each other in this order.</summary>
public enum Door
{
    Menu,
    Events,
    Contests,
    Clan,
    Harbour,
}

/// <summary>
/// A way into a feature: a plank on the signpost behind its door. The main screen asks for it anew each second, so it says
/// how things stand now. See <see cref="MainScreenWindowManager.AddPlank"/>.
/// </summary>
/// <param name="Key">Of its name.</param>
/// <param name="Icon">Of the thing that hangs on it.</param>
/// <param name="Open">Runs when it is pressed; the signpost goes when the window is there.</param>
public sealed record Plank(Door Door, string Key, string Icon, Action Open)
{
    /// <summary>For what has a name of its own.</summary>
    public string Name
    {
        get => field ?? Phrasel.GetPhrasel(Key);
        init;
    }

    /// <summary>A few words about what to do now, or how the player stands. The time that is left follows by itself.</summary>
    public string Line { get; init; } = "";

    /// <summary>When it is over.</summary>
    public TimeModel? Until { get; init; }

    /// <summary>When it begins, or comes, while it is ahead.</summary>
    public TimeModel? Begins { get; init; }

    /// <summary>How much can be taken or done now. The door calls for it until the player has seen this sign.</summary>
    public int Badge { get; init; }

    /// <summary>Its thing hops now and then, to be noticed.</summary>
    public bool Hops { get; init; }

    /// <summary>Who only looks what is behind the door is in no match yet: also alone this one waits to be chosen.</summary>
    public bool BeginsMatch { get; init; }

    /// <summary>Until this feature opens the plank wears its padlock, or is not there yet.</summary>
    public LockFeatureType Lock { get; init; }

    /// <summary>The level with which it comes, where no lock says that: it hangs behind those that were there before.</summary>
    public int Since { get; init; }

    /// <summary>In place of the icon.</summary>
    public ILoadEntry? Picture { get; init; }

    /// <summary>The picture is of a place: it hangs there in a round frame.</summary>
    public bool IsView { get; init; }

    /// <summary>Shown on the main screen itself, unless another one ends sooner.</summary>
    public Goal? Goal { get; init; }

    /// <summary>Where the design may have an arrow for this: it stands at the door, and behind that at the plank.</summary>
    public string Hint { get; init; } = "";

    internal ILoadEntry Thing => Hang(Picture, Icon);
    internal bool IsLocked => LockFeature.GetLockModel(Lock).Locked;
    internal bool IsHidden => LockFeature.GetLockModel(Lock) is { Locked: true, HideWhenLocked: true };

    /// <summary>The icon also where the design names no picture that is there.</summary>
    internal static ILoadEntry Hang(ILoadEntry? picture, string icon) =>
        picture?.IsValid() == true ? picture : LoadEntry.CreateFromResource($"icons/{icon}");
}

/// <summary>How far the player is on the way to a reward.</summary>
/// <param name="Prize">None where nobody knows it yet.</param>
public sealed record Goal(int Points, int Of, ILoadEntry? Prize = null)
{
    /// <summary>What is counted here, in a few words; none where the plank's name says it.</summary>
    public string? Task { get; init; }
}
