namespace Tarnhook.Engine;

/// <summary>Where a layer of an animator is; the time is 0 to 1 for each pass of the clip.</summary>
public readonly record struct AnimatorState(string Name, float Time, float Length, bool Changing);

/// <summary>Clips as states, and the ways between them. The first state of a layer is the one it begins in.</summary>
public class Animator : Component, IPlaying
{
    readonly List<AnimatorLayer> layers = [];
    readonly Dictionary<string, float> values = [];
    readonly HashSet<string> known = [];

    /// <summary>A state was entered, by name.</summary>
    public event Action<string>? Entered;

    /// <summary>A state was left, by name.</summary>
    public event Action<string>? Left;

    bool IPlaying.Listed { get; set; }

    public Animator State(string name, Step[] clip, string layer = "", bool loop = false)
    {
        Layer(layer, true)!.States.Add(new AnimatorClip(name, new Timeline(clip), loop));
        return this;
    }

    /// <summary>A way between two states of a layer; those named first are tried first.</summary>
    /// <param name="from">"*" for any state.</param>
    /// <param name="to">The state it leads to.</param>
    /// <param name="on">A trigger or value that must be set, "!x" one that must not be; "" for the end of the clip.</param>
    /// <param name="blend">Seconds in which the old values change into those of the new clip.</param>
    public Animator Go(string from, string to, string on = "", float blend = 0)
    {
        var layer =
            layers.Find(l => l.Find(to) is not null)
            ?? throw new ArgumentException($"No state '{to}' yet.", nameof(to));
        layer.Ways.Add(new AnimatorWay(from, to, on.TrimStart('!'), on.StartsWith('!'), blend));
        if (on.Length > 0)
            known.Add(on.TrimStart('!'));
        return this;
    }

    /// <summary>Set until a way has used it.</summary>
    public void Trigger(string n) => values[n] = float.NaN;

    public void Reset(string n) => values.Remove(n);

    public void Set(string n, bool v) => values[n] = v ? 1 : 0;

    public void Set(string n, int v) => values[n] = v;

    public void Set(string n, float v) => values[n] = v;

    /// <summary>Some way asks for it, or it has been set.</summary>
    public bool Has(string n) => known.Contains(n) || values.ContainsKey(n);

    public float Get(string n) => values.TryGetValue(n, out var v) ? (float.IsNaN(v) ? 1 : v) : 0;

    /// <summary>Goes to a state at once; at 0.5 its clip is half over.</summary>
    public void Play(string state, string layer = "", float at = 0)
    {
        if (!IsDestroyed && Layer(layer, false) is { } found && found.Find(state) is { } clip)
            Enter(found, clip, 0, at);
    }

    public AnimatorState Current(string layer = "") =>
        Layer(layer, false) is { Now: { } now } found
            ? new AnimatorState(now.Name, found.Progress, now.Steps.Length, found.BlendLeft > 0)
            : new AnimatorState("", 0, 0, false);

    public float Weight(string layer) => Layer(layer, false)?.Weight ?? 0;

    /// <summary>For code that draws by it; clips take no notice.</summary>
    public void SetWeight(string layer, float weight) => Layer(layer, false)?.Weight = weight;

    bool IPlaying.Advance()
    {
        if (!Enabled)
            return false;
        for (var i = 0; i < layers.Count && Enabled; i++)
            Advance(layers[i]);
        return Enabled;
    }

    internal override void EnabledChanged()
    {
        if (Enabled)
            MotionLoop.Add(this);
    }

    void Advance(AnimatorLayer layer)
    {
        if (layer.Now is null)
        {
            if (layer.States.Count > 0)
                Enter(layer, layer.States[0], 0, 0);
            return;
        }
        if (!layer.Advance(Clock.Delta))
            return;
        foreach (var way in layer.Ways)
        {
            if (way.From != layer.Now.Name && (way.From != "*" || way.To == layer.Now.Name && way.On.Length == 0))
                continue;
            if (!IsOpen(way, layer))
                continue;
            if (!way.Not && values.TryGetValue(way.On, out var value) && float.IsNaN(value))
                values.Remove(way.On);
            // A value that stays set must not enter the same state again in every frame.
            else if (way.From == "*" && way.To == layer.Now.Name)
                continue;
            Enter(layer, layer.Find(way.To)!, way.Blend, 0);
            return;
        }
    }

    bool IsOpen(AnimatorWay way, AnimatorLayer layer) => way.On.Length == 0 ? layer.Ended : Get(way.On) != 0 != way.Not;

    void Enter(AnimatorLayer layer, AnimatorClip clip, float blend, float at)
    {
        var old = layer.Now;
        layer.Enter(clip, blend, at);
        if (old is not null)
            Tell(Left, old.Name);
        Tell(Entered, clip.Name);
    }

    void Tell(Action<string>? listeners, string state)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(state);
            }
            catch (Exception e)
            {
                EngineLog.Exception(e, this);
            }
        }
    }

    AnimatorLayer? Layer(string name, bool make)
    {
        foreach (var layer in layers)
            if (layer.Name == name)
                return layer;
        if (!make)
            return null;
        layers.Add(new AnimatorLayer(name));
        return layers[^1];
    }
}

sealed record AnimatorClip(string Name, Timeline Steps, bool Loop);

sealed record AnimatorWay(string From, string To, string On, bool Not, float Blend);

/// <summary>One state at a time out of several.</summary>
sealed class AnimatorLayer(string name)
{
    public string Name => name;
    public List<AnimatorClip> States { get; } = [];
    public List<AnimatorWay> Ways { get; } = [];
    public AnimatorClip? Now { get; private set; }
    public float Weight { get; set; } = 1;
    public float BlendLeft { get; private set; }

    /// <summary>The clip has come to its end at least once.</summary>
    public bool Ended { get; private set; }

    public float Progress => Now is { Steps.Length: > 0 } now ? now.Steps.At / now.Steps.Length : 1;

    public AnimatorClip? Find(string state)
    {
        foreach (var clip in States)
            if (clip.Name == state)
                return clip;
        return null;
    }

    public void Enter(AnimatorClip clip, float blend, float at)
    {
        Now?.Steps.Interrupt();
        Now = clip;
        BlendLeft = blend;
        clip.Steps.Begin();
        Ended = clip.Steps.Length <= 0;
        if (blend <= 0)
            clip.Steps.MoveTo(clip.Steps.Length * Math.Clamp(at, 0, 1));
    }

    /// <summary>False when a callback has changed the state meanwhile.</summary>
    public bool Advance(float seconds)
    {
        var steps = Now!.Steps;
        // Goes the part of the way that belongs to this frame, so that it arrives when the blend is over.
        var blend = BlendLeft > seconds ? seconds / BlendLeft : 1;
        BlendLeft = Math.Max(0, BlendLeft - seconds);
        var to = steps.At + seconds;
        if (to < steps.Length)
            return steps.MoveTo(to, blend);
        Ended = true;
        if (!Now.Loop || steps.Length <= 0)
            return steps.MoveTo(steps.Length, blend);
        if (!steps.MoveTo(steps.Length, blend))
            return false;
        steps.Again();
        return steps.MoveTo((to - steps.Length) % steps.Length, blend);
    }
}
