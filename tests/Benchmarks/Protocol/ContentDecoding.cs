using BenchmarkDotNet.Attributes;
using Tarnhook.Protocol;

namespace Tarnhook.Benchmarks.Protocol;

/// <summary>The game's content, decoded and encoded again and again.</summary>
[MemoryDiagnoser]
public class ContentDecoding
{
    readonly byte[] _data = Content.Make();
    readonly GameModelProto _ours;
    readonly object _theirs;

    public ContentDecoding()
    {
        _ours = ProtoMessage.Parse<GameModelProto>(_data);
        _theirs = GoogleContent.Decode(_data);
    }

    [Benchmark]
    public object Decode() => ProtoMessage.Parse<GameModelProto>(_data);

    [Benchmark]
    public object DecodeWithGoogle() => GoogleContent.Decode(_data);

    [Benchmark]
    public byte[] Encode() => _ours.ToBytes();

    [Benchmark]
    public byte[] EncodeWithGoogle() => GoogleContent.Encode(_theirs);
}
