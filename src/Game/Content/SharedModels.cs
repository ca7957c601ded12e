using Tarnhook.Assets;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>A least and a greatest value.</summary>
public sealed class MinMaxModel(float min, float max)
{
    public MinMaxModel(MinMaxProto? proto)
        : this(proto?.min ?? 0, proto?.max ?? 0) { }

    public float Min { get; set; } = min;
    public float Max { get; set; } = max;
}

/// <summary>A sound and how it is played.</summary>
public sealed class SoundContentModel(SoundProto proto)
{
    public AssetBundleEntryModel Clip { get; } = AssetBundleEntryModel.Create(proto.clip);
    public float Pitch => proto.pitch;
    public float Volume => proto.volume;
}
