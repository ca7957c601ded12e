using Tarnhook.Protocol;

namespace Tarnhook.Tests.Content;

/// <summary>The design data as the game ships it; each call gives a copy that a test may change.</summary>
static class ShippedContent
{
    static readonly byte[] bytes = File.ReadAllBytes(
        Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes")
    );

    public static GameModelProto Read() => ProtoMessage.Parse<GameModelProto>(bytes);
}
