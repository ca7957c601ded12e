namespace Tarnhook.Benchmarks.Protocol;

/// <summary>The game's own content, repeated up to 2 MB: records written one after another are one record.</summary>
static class Content
{
    public static byte[] Make()
    {
        var model = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        return Enumerable.Repeat(model, 1 + 2_000_000 / model.Length).SelectMany(b => b).ToArray();
    }
}
