namespace Tarnhook.Tools.Art;

/// <summary>
/// art [WORD ...]       paints what is older than its recipe, or of that only what has one of the words in its name
/// art sign [WORD ...]  accepts these pictures as they are, after a change that paints nothing else
/// art list             names what is old, and pictures without a recipe
/// </summary>
static class Program
{
    static int Main(string[] args)
    {
        string folder = Path.Combine(Home(), "art");
        var studio = new Studio(folder);
        string command = args is ["sign" or "list", ..] ? args[0] : "";
        string[] words = command == "" ? args : args[1..];
        var old = studio.Old.Where(r => words.Length == 0 || words.Any(w => r.Asset.Contains(w))).ToList();
        switch (command)
        {
            case "sign":
                studio.Sign(old);
                return 0;
            case "list":
                foreach (var recipe in old)
                    Console.WriteLine($"old: {recipe.Asset}");
                foreach (string asset in studio.Orphans)
                    Console.WriteLine($"without a recipe: {asset}");
                return 0;
            default:
                studio.WriteTexts();
                // Others may be working on this machine.
                return studio.Paint(old, Math.Min(4, Environment.ProcessorCount), Console.Out) ? 0 : 1;
        }
    }

    static string Home()
    {
        for (string? at = Environment.CurrentDirectory; at != null; at = Path.GetDirectoryName(at))
            if (File.Exists(Path.Combine(at, "Tarnhook.slnx")))
                return at;
        throw new InvalidOperationException("start it inside the project");
    }
}
