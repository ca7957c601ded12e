using Tarnhook.Design;
using Tarnhook.Design.Later;

switch (args)
{
    case ["build", var root, var output]:
        return Say(Builder.Build(root, output));
    case ["pack", var root, var water, var output]:
        return Say(PackBuilder.Build(root, water, output));
    default:
        Console.Error.WriteLine(
            """
            build ROOT OUTPUT         writes the files that client and server read
            pack ROOT WATER OUTPUT    writes a water that comes after the release, for the folder "packs" beside the game
            """
        );
        return 2;
}

static int Say(Report report)
{
    foreach (var line in report.Lines)
        Console.WriteLine(line);
    return report.IsEmpty ? 0 : 1;
}
