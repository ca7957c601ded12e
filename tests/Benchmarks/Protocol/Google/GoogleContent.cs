using Assets.Code.Model.Proto.Content;
using Google.Protobuf;

namespace Tarnhook.Benchmarks.Protocol;

/// <summary>Google's codec behind two methods, since its names meet those of the schema's parser.</summary>
public static class GoogleContent
{
    public static object Decode(byte[] data) => GameModelProto.Parser.ParseFrom(data);

    public static byte[] Encode(object record) => ((GameModelProto)record).ToByteArray();
}
