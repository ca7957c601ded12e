using System.Text.Json;

namespace Tarnhook.Localization;

/// <summary>Turns the records of texts into bytes and back.</summary>
public interface IResourceSerializer
{
    byte[] Serialize<T>(T obj);
    bool TryDeserialize<T>(ReadOnlySpan<byte> data, out T deserialized);
}

/// <inheritdoc/>
public sealed class JsonResourceSerializer : IResourceSerializer
{
    static readonly JsonSerializerOptions options = new() { IncludeFields = true };

    public byte[] Serialize<T>(T obj) => JsonSerializer.SerializeToUtf8Bytes(obj, options);

    /// <summary>The empty record when the data is none.</summary>
    public T Deserialize<T>(ReadOnlySpan<byte> data)
    {
        TryDeserialize<T>(data, out var deserialized);
        return deserialized;
    }

    public bool TryDeserialize<T>(ReadOnlySpan<byte> data, out T deserialized)
    {
        deserialized = default!;
        try
        {
            if (JsonSerializer.Deserialize<T>(data, options) is not { } value)
                return false;
            deserialized = value;
            return true;
        }
        catch (JsonException e)
        {
            Log.Error($"Deserialization of {typeof(T).Name} failed. Error: {e.Message}.");
            return false;
        }
    }
}
