using Tarnhook.Design;
using Tarnhook.Design.Later;
using Tarnhook.Design.Trips;

switch (args)
{
    case ["build", var root, var output]:
        return Say(Builder.Build(root, output));
    case ["pack", var root, var water, var output]:
        return Say(PackBuilder.Build(root, water, output));
    case ["sea", var folder, .. var seed]:
        new FishingTripMapContentGenerator
        {
            mapSeed = seed is [var text] && int.TryParse(text, out int n) ? n : 111,
        }.Generate(folder);
        return 0;
    default:
        Console.Error.WriteLine(
            """
            build ROOT OUTPUT         writes the files that client and server read
            pack ROOT WATER OUTPUT    writes a water that comes after the release, for the folder "packs" beside the game
            sea FOLDER [SEED]         draws the fields of a new sea for trips, as mapData.xml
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
