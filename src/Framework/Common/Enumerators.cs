using System.Collections;

namespace Tarnhook.Framework.Common;

/// <summary>A cursor that can also step back.</summary>
public interface IBiDirectionalEnumerator<out T> : IEnumerator<T>
{
    bool MovePrevious();
    bool HasNext();
    bool HasPrevious();
}

/// <summary>Steps through a first value, that plus a difference, that plus the difference again, and so on.</summary>
public abstract class LinearSequenceBiDirectionalEnumerator<T>(T minValue, T delta, int elementsCount)
    : IBiDirectionalEnumerator<T>
{
    int currentIndex = -1;

    /// <summary>Fails before the first step.</summary>
    public T Current =>
        currentIndex >= 0 && currentIndex < elementsCount
            ? Add(minValue, Multiply(delta, currentIndex))
            : throw new ArgumentException("Bidirectional iterator in wrong state");

    object? IEnumerator.Current => Current;

    public bool HasNext() => currentIndex < elementsCount - 1;

    public bool HasPrevious() => currentIndex > 0;

    public bool MoveNext() => Step(HasNext(), 1);

    public bool MovePrevious() => Step(HasPrevious(), -1);

    public void Reset() => currentIndex = -1;

    public void Dispose() => GC.SuppressFinalize(this);

    protected abstract T Add(T a, T b);
    protected abstract T Multiply(T value, int times);

    bool Step(bool isPossible, int by)
    {
        if (isPossible)
            currentIndex += by;
        return isPossible;
    }
}

/// <inheritdoc/>
public sealed class IntLinearSequenceBiDirectionalEnumerator(int minValue, int delta, int elementsCount)
    : LinearSequenceBiDirectionalEnumerator<int>(minValue, delta, elementsCount)
{
    protected override int Add(int a, int b) => a + b;

    protected override int Multiply(int value, int times) => value * times;
}

/// <summary>Steps through an array, from the front or from the back.</summary>
public sealed class ArrayEnumerator<T> : IEnumerator<T>
{
    readonly T[] array;
    readonly bool reverse;
    int index;

    public ArrayEnumerator(T[] array, bool reverse = false)
    {
        this.array = array;
        this.reverse = reverse;
        Reset();
    }

    public T Current => array[index];
    object? IEnumerator.Current => Current;

    public bool MoveNext()
    {
        index += reverse ? -1 : 1;
        return index >= 0 && index < array.Length;
    }

    public void Reset() => index = reverse ? array.Length : -1;

    public void Dispose() { }
}
