using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Looks;

/// <summary>How layouts say what the looks of an element differ in.</summary>
public static class SwitchBuilder
{
    extension(INode ui)
    {
        /// <summary>Named looks for this element.</summary>
        public TarnhookStateSwitch Switch(params string[] states) => ui.Add(new TarnhookStateSwitch(states));
    }

    extension<T>(T on)
        where T : StateSwitchPro
    {
        /// <summary>The part is there only in these looks, and on the way to and from them.</summary>
        public T Show(INode part, params string[] states) =>
            on.Change(
                part.Node,
                static n => n.Active,
                static (n, v) => n.Active = v,
                on.IsFree ? null : static (a, b, t) => t < .99f ? a || b : b,
                false,
                [.. states.Select(s => (s, true))]
            );

        /// <summary>The component works only in these looks.</summary>
        public T Enable(Component part, params string[] states) =>
            on.Change(
                part,
                static c => c.On,
                static (c, v) => c.On = v,
                null,
                false,
                [.. states.Select(s => (s, true))]
            );

        public T Place(INode part, Vector2 otherwise, params (string State, Vector2 Value)[] values) =>
            on.Change(
                part.Node,
                static n => n.AnchoredPosition,
                static (n, v) => n.AnchoredPosition = v,
                Blends.Pair,
                otherwise,
                values
            );

        public T Size(INode part, Vector2 otherwise, params (string State, Vector2 Value)[] values) =>
            on.Change(
                part.Node,
                static n => n.Size,
                static (n, v) => n.SetSize(v.X, v.Y),
                Blends.Pair,
                otherwise,
                values
            );

        public T Scale(INode part, float otherwise, params (string State, float Value)[] values) =>
            on.Change(
                part.Node,
                static n => n.Scale.X,
                static (n, v) => n.Scale = new(v, v, 1),
                Blends.Number,
                otherwise,
                values
            );

        public T Tint(Visual part, Colour otherwise, params (string State, Colour Value)[] values) =>
            on.Change(part, static p => p.Tint, static (p, v) => p.Tint = v, Blends.Colour, otherwise, values);

        /// <summary>Another switch follows this one; with an empty value it stays as it is.</summary>
        public T Inner(StateSwitchPro inner, string otherwise, params (string State, string Value)[] values) =>
            on.Change(
                inner,
                static s => s.CurrentState ?? "",
                static (s, v) =>
                {
                    if (!string.IsNullOrWhiteSpace(v))
                        s.ChangeState(v);
                },
                null,
                otherwise,
                values
            );

        /// <summary>Any other property of a part.</summary>
        /// <param name="blend">See <see cref="Blends"/>; without it the value jumps half-way through a transition.</param>
        public T Change<TTarget, TValue>(
            TTarget part,
            Func<TTarget, TValue> get,
            Action<TTarget, TValue> set,
            Func<TValue, TValue, float, TValue>? blend,
            TValue otherwise,
            params (string State, TValue Value)[] values
        )
            where TTarget : class
        {
            on.Add(new Parameter<TTarget, TValue>(part, get, set, blend, otherwise, values));
            return on;
        }

        /// <summary>Every change takes this long.</summary>
        public T Blend(float seconds, Curve? curve = null) => on.Blend(null, null, seconds, curve);

        /// <param name="from">Null for any look.</param>
        /// <param name="to">Null for any look.</param>
        public T Blend(string? from, string? to, float seconds, Curve? curve = null)
        {
            on.Add(new StateAnimation(from, to, seconds, curve ?? Curve.Line));
            return on;
        }
    }
}
