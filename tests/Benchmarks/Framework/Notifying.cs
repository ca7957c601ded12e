using BenchmarkDotNet.Attributes;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Benchmarks.Framework;

/// <summary>Ten listeners hear of a change: beside the events of the language, which know no order and no failures.</summary>
[MemoryDiagnoser]
public class Notifying
{
    readonly OrderedDelegate<int> ordered = new();
    readonly UpdatableModel model = new();
    int heard;

    event Action<int>? Plain;

    public Notifying()
    {
        for (var i = 0; i < 10; i++)
        {
            Plain += Hear;
            ordered.Add(Hear);
            model.Register(Hear);
        }
    }

    [Benchmark(Baseline = true)]
    public void Event() => Plain!(1);

    [Benchmark]
    public void OrderedDelegate() => ordered.Invoke(1);

    [Benchmark]
    public void Model() => model.NotifyChanged();

    void Hear(int value) => heard += value;

    void Hear() => heard++;
}
