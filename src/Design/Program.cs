using Tarnhook.Design;

switch (args)
{
    case ["build", var root, var output]:
        var report = Builder.Build(root, output);
        foreach (var line in report.Lines)
            Console.WriteLine(line);
        return report.IsEmpty ? 0 : 1;
    default:
        Console.Error.WriteLine("build ROOT OUTPUT   writes the files that client and server read");
        return 2;
}
