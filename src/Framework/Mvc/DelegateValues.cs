namespace Tarnhook.Framework.Mvc;

/// <summary>The values of one invocation. They travel as a struct, so that firing an event creates no garbage.</summary>
public interface IDelegateValues<TSelf, TAction>
    where TSelf : struct, IDelegateValues<TSelf, TAction>
    where TAction : Delegate
{
    void Call(TAction listener);
    bool Test(Delegate condition);
    object?[] ToArray();
    static abstract TSelf From(object?[] values);

    /// <summary>A listener of another type, called with the values as they are, or with the first ones if it wants fewer.</summary>
    static abstract TAction Adapt(Delegate listener);
}

/// <summary>No value.</summary>
public readonly struct NoValues : IDelegateValues<NoValues, Action>
{
    public void Call(Action listener) => listener();

    public bool Test(Delegate condition) => condition is Func<bool> test ? test() : (bool)condition.DynamicInvoke()!;

    public object?[] ToArray() => [];

    public static NoValues From(object?[] values) => default;

    public static Action Adapt(Delegate listener) => () => listener.DynamicInvoke();
}

/// <summary>One value.</summary>
public readonly struct Values<T>(T value) : IDelegateValues<Values<T>, Action<T>>
{
    public void Call(Action<T> listener) => listener(value);

    public bool Test(Delegate condition) =>
        condition is Func<T, bool> test ? test(value) : (bool)condition.DynamicInvoke(value)!;

    public object?[] ToArray() => [value];

    public static Values<T> From(object?[] values) => new((T)values[0]!);

    public static Action<T> Adapt(Delegate listener) => v => Loosely.Call(listener, v);
}

/// <summary>Two values.</summary>
public readonly struct Values<T1, T2>(T1 value1, T2 value2) : IDelegateValues<Values<T1, T2>, Action<T1, T2>>
{
    public void Call(Action<T1, T2> listener) => listener(value1, value2);

    public bool Test(Delegate condition) =>
        condition is Func<T1, T2, bool> test ? test(value1, value2) : (bool)condition.DynamicInvoke(value1, value2)!;

    public object?[] ToArray() => [value1, value2];

    public static Values<T1, T2> From(object?[] values) => new((T1)values[0]!, (T2)values[1]!);

    public static Action<T1, T2> Adapt(Delegate listener) => (a, b) => Loosely.Call(listener, a, b);
}

/// <summary>Three values.</summary>
public readonly struct Values<T1, T2, T3>(T1 value1, T2 value2, T3 value3)
    : IDelegateValues<Values<T1, T2, T3>, Action<T1, T2, T3>>
{
    public void Call(Action<T1, T2, T3> listener) => listener(value1, value2, value3);

    public bool Test(Delegate condition) =>
        condition is Func<T1, T2, T3, bool> test
            ? test(value1, value2, value3)
            : (bool)condition.DynamicInvoke(value1, value2, value3)!;

    public object?[] ToArray() => [value1, value2, value3];

    public static Values<T1, T2, T3> From(object?[] values) => new((T1)values[0]!, (T2)values[1]!, (T3)values[2]!);

    public static Action<T1, T2, T3> Adapt(Delegate listener) => (a, b, c) => Loosely.Call(listener, a, b, c);
}

/// <summary>Four values.</summary>
public readonly struct Values<T1, T2, T3, T4>(T1 value1, T2 value2, T3 value3, T4 value4)
    : IDelegateValues<Values<T1, T2, T3, T4>, Action<T1, T2, T3, T4>>
{
    public void Call(Action<T1, T2, T3, T4> listener) => listener(value1, value2, value3, value4);

    public bool Test(Delegate condition) =>
        condition is Func<T1, T2, T3, T4, bool> test
            ? test(value1, value2, value3, value4)
            : (bool)condition.DynamicInvoke(value1, value2, value3, value4)!;

    public object?[] ToArray() => [value1, value2, value3, value4];

    public static Values<T1, T2, T3, T4> From(object?[] values) =>
        new((T1)values[0]!, (T2)values[1]!, (T3)values[2]!, (T4)values[3]!);

    public static Action<T1, T2, T3, T4> Adapt(Delegate listener) => (a, b, c, d) => Loosely.Call(listener, a, b, c, d);
}

static class Loosely
{
    public static void Call(Delegate listener, params object?[] values)
    {
        int wanted = listener.GetType().GetMethod("Invoke")!.GetParameters().Length;
        listener.DynamicInvoke(wanted < values.Length ? values[..wanted] : values);
    }
}
