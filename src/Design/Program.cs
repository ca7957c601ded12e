using Tarnhook.Design;
using Tarnhook.Design.Bench;

switch (args)
{
    case ["build", var root, var output]:
        var report = Builder.Build(root, output);
        foreach (var line in report.Lines)
            Console.WriteLine(line);
        return report.IsEmpty ? 0 : 1;
    case ["play", ..]:
        FirstHours.Print(new(Builder.Draft(new(), new())), args.Length > 1 ? int.Parse(args[1]) : 3);
        return 0;
    default:
        Console.Error.WriteLine("build ROOT OUTPUT   writes the files that client and server read");
        Console.Error.WriteLine("play [HOURS]        plays the first hours many times and prints how they went");
        return 2;
}
