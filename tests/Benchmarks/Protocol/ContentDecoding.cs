using BenchmarkDotNet.Attributes;
using Tarnhook.Protocol;

namespace Tarnhook.Benchmarks.Protocol;

/// <summary>The game's content, decoded and encoded again and again.</summary>
[MemoryDiagnoser]
public class ContentDecoding
{
    readonly byte[] data = Content.Grown();
    readonly GameModelProto ours;
    readonly object theirs;

    public ContentDecoding()
    {
        ours = ProtoMessage.Parse<GameModelProto>(data);
        theirs = GoogleContent.Decode(data);
    }

    [Benchmark]
    public object Decode() => ProtoMessage.Parse<GameModelProto>(data);

    [Benchmark]
    public object DecodeWithGoogle() => GoogleContent.Decode(data);

    [Benchmark]
    public byte[] Encode() => ours.ToBytes();

    [Benchmark]
    public byte[] EncodeWithGoogle() => GoogleContent.Encode(theirs);
}
