using System.Numerics;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>The way from the source to the target.</summary>
public enum PathMode
{
    /// <summary>Straight.</summary>
    Lerp = 0,

    /// <summary>Bent.</summary>
    Slerp = 1,
}

/// <summary>Something small that flies to where it is counted.</summary>
public abstract class BaseUITargetParticle : Component
{
    public bool IsAlive => Node.ActiveInTree;
    public abstract void SetIcon(Art? sprite);
    public abstract void SetPosition(Vector2 position);
    public abstract void SetAlive(bool isAlive);
}

/// <inheritdoc/>
public sealed class UITargetParticle : BaseUITargetParticle
{
    public required Picture icon;

    public static readonly Template<UITargetParticle> Icon = new(
        "shared/particle",
        ui =>
        {
            ui.Place(Centre(72, 72));
            return new() { icon = ui.Icon(Fill, "") };
        }
    );

    public override void SetIcon(Art? sprite) => icon.Art = sprite;

    public override void SetPosition(Vector2 position) =>
        Node.WorldPosition = new(position.X, position.Y, Node.WorldPosition.Z);

    public override void SetAlive(bool isAlive) => Node.Active = isAlive;
}

/// <summary>One particle of a wave.</summary>
public sealed class ParticleData
{
    public required float startTime { get; init; }
    public required float endTime { get; init; }
    public required Vector2 startPosition { get; init; }
    public bool isAlive { get; internal set; }

    /// <summary>It can be seen.</summary>
    public bool isInstanceSet { get; internal set; }
    public BaseUITargetParticle? particle { get; internal set; }
}

/// <summary>
/// Lets icons fly from a gain to the counter that adds it up: <c>var flights = ui.Flights()</c> in the layout,
/// <c>flights.GetBuilder(from, to, 10).SetIcon(art).Build().Start()</c>.
/// </summary>
public sealed class UITargetParticleAnimation : Component
{
    public const int NOT_DEFINED = -1;

    public Template<UITargetParticle> template = UITargetParticle.Icon;

    /// <summary>The most that one wave has.</summary>
    public int amount = 10;
    public Node? start;
    public Node? end;

    /// <summary>Seconds of a wave.</summary>
    public float duration = 1;
    public float delay;

    /// <summary>Seconds in which all set off.</summary>
    public float spawningTime = 0.5f;

    /// <summary>So far around the source they begin.</summary>
    public float spawningRadius = 60;
    public PathMode mode;
    public Curve particleCurve = Curve.EaseIn;
    public int poolSize = 20;

    Pool? pool;

    /// <summary>The things of all waves.</summary>
    public sealed class Pool(UITargetParticleAnimation owner)
    {
        readonly BaseUITargetParticle[] particles =
        [
            .. Enumerable
                .Range(0, owner.poolSize)
                .Select(_ => owner.template.Make(owner, particle => particle.SetAlive(false))),
        ];

        /// <summary>None when all are on their way.</summary>
        public BaseUITargetParticle? Rent() => Array.Find(particles, particle => !particle.IsAlive);

        public void Dispose() => Array.ForEach(particles, particle => particle.Live?.Node.Destroy());
    }

    public void Init() => pool ??= new(this);

    public void Clear()
    {
        pool?.Dispose();
        pool = null;
    }

    /// <summary>From the one marker to the other.</summary>
    public UITargetParticleAnimationInstance Play(int particlesCount) =>
        GetBuilder(PlaceOf(start), PlaceOf(end), particlesCount).Build().Start();

    public UITargetParticleAnimationInstance.Builder GetBuilder(
        Vector2 startWorldPosition,
        Vector2 endWorldPosition,
        int particlesCount
    )
    {
        Init();
        UpdateRects(startWorldPosition, endWorldPosition);
        return new UITargetParticleAnimationInstance.Builder(pool!, Math.Clamp(particlesCount, 1, amount))
            .SetStart(startWorldPosition)
            .SetEnd(endWorldPosition)
            .SetPathMode(mode)
            .SetEasing(particleCurve)
            .SetDuration(duration)
            .SetDelay(delay)
            .SetSpawningTime(spawningTime)
            .SetSpawningRadius(spawningRadius)
            .SetLink(this);
    }

    public void UpdateRects(Vector2 startWorldPosition, Vector2 endWorldPosition)
    {
        Place(start, startWorldPosition);
        Place(end, endWorldPosition);
    }

    /// <summary>How many fly for a share of all; at least one.</summary>
    public int GetParticlesAmount(float percent) =>
        Math.Max(1, percent == NOT_DEFINED ? amount : (int)(amount * percent));

    protected override void WhenCreated() => Init();

    protected override void WhenDestroyed() => Clear();

    static Vector2 PlaceOf(Node? marker) =>
        marker.Live is { } node ? new(node.WorldPosition.X, node.WorldPosition.Y) : default;

    static void Place(Node? marker, Vector2 at)
    {
        if (marker.Live is { } node)
            node.WorldPosition = new(at.X, at.Y, node.WorldPosition.Z);
    }
}

/// <summary>One wave of particles.</summary>
public sealed class UITargetParticleAnimationInstance
{
    readonly Builder from;
    readonly ParticleData[] particles;

    UITargetParticleAnimationInstance(Builder builder)
    {
        from = builder;
        Icon = builder.icon;
        particles = new ParticleData[builder.amount];
    }

    public Action<ParticleData> onParticleCreate { get; set; } = static _ => { };
    public Action<ParticleData> onParticleReachedTarget { get; set; } = static _ => { };
    public Art? Icon { get; set; }
    public Sequence? Tween { get; private set; }

    public UITargetParticleAnimationInstance Start()
    {
        var flies = from.duration - from.spawningTime;
        for (var i = 0; i < particles.Length; i++)
        {
            var leaves = from.spawningTime * i / particles.Length;
            particles[i] = new()
            {
                startTime = leaves,
                endTime = leaves + flies,
                startPosition = from.start + Around() * from.spawningRadius,
            };
        }
        Tween = new Flight
        {
            Count = particles.Length,
            Leaves = i => particles[i].startTime,
            Takes = i => particles[i].endTime - particles[i].startTime,
            Rent = Rent,
            GiveBack = static node => node.Get<BaseUITargetParticle>()!.SetAlive(false),
            Show = (node, i, progress) =>
                node.Get<BaseUITargetParticle>()!.SetPosition(At(particles[i].startPosition, progress)),
            Left = i => onParticleCreate(particles[i]),
            Arrived = i =>
            {
                (particles[i].isAlive, particles[i].particle) = (false, null);
                onParticleReachedTarget(particles[i]);
            },
        }.Start(from.link!, from.delay, from.duration);
        return this;
    }

    /// <summary>Ends when all have arrived. Cancelling ends the wave.</summary>
    public async Task WaitForComplete(CancellationToken token = default)
    {
        if (Tween.Live is not { IsPlaying: true } tween)
            return;
        await Frames.Until(() => token.IsCancellationRequested || tween.IsGone || !tween.IsPlaying);
        if (!token.IsCancellationRequested)
            return;
        tween.Live?.Kill();
        foreach (var particle in particles)
            particle.particle.Live?.SetAlive(false);
        token.ThrowIfCancellationRequested();
    }

    Node? Rent(int i)
    {
        var (data, rented) = (particles[i], from.pool.Rent());
        (data.isAlive, data.isInstanceSet, data.particle) = (true, rented is not null, rented);
        if (rented is null)
            return null;
        rented.SetAlive(true);
        if (Icon is not null)
            rented.SetIcon(Icon);
        return rented.Node;
    }

    Vector2 At(Vector2 start, float progress)
    {
        var share = Math.Clamp(from.curve.At(progress), 0, 1);
        return from.mode == PathMode.Slerp ? Slerp(start, from.end, share) : Vector2.Lerp(start, from.end, share);
    }

    /// <summary>Direction and length change evenly.</summary>
    static Vector2 Slerp(Vector2 a, Vector2 b, float share)
    {
        var (first, last) = (a.Length(), b.Length());
        if (first < 0.001f || last < 0.001f)
            return Vector2.Lerp(a, b, share);
        var angle = MathF.Atan2(a.X * b.Y - a.Y * b.X, Vector2.Dot(a, b)) * share;
        var turned = Vector2.Transform(a / first, Matrix3x2.CreateRotation(angle));
        return turned * (first + (last - first) * share);
    }

    /// <summary>A point in a disc of radius 1.</summary>
    static Vector2 Around()
    {
        var (angle, distance) = (Dice.Common.Range(0f, MathF.Tau), MathF.Sqrt(Dice.Common.Range(0f, 1f)));
        return new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * distance;
    }

    /// <summary>What a wave is like.</summary>
    public sealed class Builder(UITargetParticleAnimation.Pool pool, int amount)
    {
        internal readonly UITargetParticleAnimation.Pool pool = pool;
        internal readonly int amount = amount;
        internal Art? icon;
        internal PathMode mode;
        internal Curve curve = Curve.Line;
        internal float duration = 1,
            delay,
            spawningTime,
            spawningRadius;
        internal INode? link;
        internal Vector2 start,
            end;

        public Builder SetIcon(Art? sprite) => With(() => icon = sprite);

        public Builder SetPathMode(PathMode pathMode) => With(() => mode = pathMode);

        public Builder SetEasing(Curve animationCurve) => With(() => curve = animationCurve);

        public Builder SetDuration(float seconds) => With(() => duration = seconds);

        public Builder SetDelay(float seconds) => With(() => delay = seconds);

        /// <summary>The wave ends with it.</summary>
        public Builder SetLink(INode owner) => With(() => link = owner);

        public Builder SetSpawningRadius(float radius) => With(() => spawningRadius = radius);

        public Builder SetSpawningTime(float seconds) => With(() => spawningTime = seconds);

        public Builder SetStart(Vector2 position) => With(() => start = position);

        public Builder SetEnd(Vector2 position) => With(() => end = position);

        public UITargetParticleAnimationInstance Build() => new(this);

        Builder With(Action change)
        {
            change();
            return this;
        }
    }
}

/// <summary>Flights in layouts.</summary>
public static class FlightBuilders
{
    /// <summary>Above all that stands in the window, below its tooltips.</summary>
    const int Order = 50;

    extension(INode ui)
    {
        /// <summary>Icons that fly over the whole window.</summary>
        public UITargetParticleAnimation Flights()
        {
            var above = ui.Child(Fill, "Flights");
            above.Add(new CanvasChild { LocalSortingOrder = Order, OverrideSortingOrder = true });
            return above.Add(new UITargetParticleAnimation());
        }

        /// <summary>What is won flies to the player's money: <c>wins.Run("SOFT_CURRENCY", 100, icon)</c>.</summary>
        public ResourceParticleAnimation ResourceFlights()
        {
            var particles = ui.Flights();
            return particles.Node.Add(new ResourceParticleAnimation { particleAnimation = particles });
        }
    }
}
