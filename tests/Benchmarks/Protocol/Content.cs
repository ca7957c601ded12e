namespace Tarnhook.Benchmarks.Protocol;

static class Content
{
    /// <summary>What the game comes with.</summary>
    public static readonly string Shipped = Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes");

    /// <summary>The same, repeated up to 2 MB: records written one after another are one record.</summary>
    public static byte[] Grown()
    {
        var model = File.ReadAllBytes(Shipped);
        return Enumerable.Repeat(model, 1 + 2_000_000 / model.Length).SelectMany(b => b).ToArray();
    }
}
