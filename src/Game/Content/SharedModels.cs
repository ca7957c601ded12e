using Tarnhook.Assets;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>A least and a greatest value.</summary>
public sealed class MinMaxModel(float min, float max)
{
    public MinMaxModel(MinMaxProto? proto)
        : this(proto?.min ?? 0, proto?.max ?? 0) { }

    public MinMaxModel(float value)
        : this(value, value) { }

    public float Min { get; set; } = min;
    public float Max { get; set; } = max;

    /// <summary>Another one each time, both ends included.</summary>
    public float Random => Dice.Common.Range(Min, Max);

    public bool Accept(float value) => Min <= value && value <= Max;

    public MinMaxModel Multiply(int amount) => new(Min * amount, Max * amount);

    /// <summary>What several come to together.</summary>
    public static MinMaxModel Accumulate(IEnumerable<MinMaxModel> models)
    {
        var sum = new MinMaxModel(0);
        foreach (var model in models)
            sum = new(sum.Min + model.Min, sum.Max + model.Max);
        return sum;
    }
}

/// <summary>A sound and how it is played.</summary>
public sealed class SoundContentModel(SoundProto proto)
{
    public AssetBundleEntryModel Clip { get; } = AssetBundleEntryModel.Create(proto.clip);
    public float Pitch => proto.pitch;
    public float Volume => proto.volume;
}
