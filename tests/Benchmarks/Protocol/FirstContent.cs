using System.Diagnostics;
using System.Globalization;
using Tarnhook.Benchmarks.Play;
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Protocol;

namespace Tarnhook.Benchmarks.Protocol;

/// <summary>
/// What the player waits for: the first content record of a fresh process. Starts this program again and again, each
/// time for one of the two codecs. Publish it precompiled first (-p:PublishReadyToRun=true), as the game is: else it
/// measures the compiler. Counts the time that the thread has worked, and the best of all starts: whatever else the machine
/// does only adds to it.
/// </summary>
static class FirstContent
{
    const int Rounds = 9;

    public static int Run(string[] args)
    {
        switch (args)
        {
            case ["ours", var file]:
                return Measure(file, data => ProtoMessage.Parse<GameModelProto>(data));
            case ["google", var file]:
                return Measure(file, GoogleContent.Decode);
            case ["tables", var file]:
                return Measure(
                    file,
                    data =>
                    {
                        var content = ProtoMessage.Parse<GameModelProto>(data);
                        LiveContent.Init(content);
                        return content;
                    }
                );
        }
        var grown = Path.GetTempFileName();
        File.WriteAllBytes(grown, Content.Grown());
        Compare("the game's own content", Content.Shipped);
        Compare("grown to 2 MB", grown);
        File.Delete(grown);
        double tables = Enumerable.Range(0, Rounds).Min(_ => Start("tables", Content.Shipped));
        Console.WriteLine($"the game's own content, read and made into tables: {tables:0} ms");
        return 0;
    }

    /// <summary>In turn, so that whatever else the machine does slows both.</summary>
    static void Compare(string what, string file)
    {
        double ours = double.MaxValue,
            google = double.MaxValue;
        for (int round = 0; round < Rounds; round++)
        {
            ours = Math.Min(ours, Start("ours", file));
            google = Math.Min(google, Start("google", file));
        }
        Console.WriteLine(
            $"{what}: ours {ours:0.0} ms, Google.Protobuf {google:0.0} ms: {ours / google:0.00} of its time"
        );
    }

    static int Measure(string file, Func<byte[], object> decode)
    {
        // The log would stand among the figures.
        EngineLog.IsQuiet = true;
        var data = File.ReadAllBytes(file);
        double start = Hitches.WorkTime();
        decode(data);
        Console.WriteLine((Hitches.WorkTime() - start).ToString(CultureInfo.InvariantCulture));
        return 0;
    }

    /// <summary>A start that somebody ends, as a full machine does, says nothing and does not count.</summary>
    static double Start(string codec, string file)
    {
        string[] args = [typeof(FirstContent).Assembly.Location, nameof(FirstContent), codec, file];
        using var process = Process.Start(new ProcessStartInfo("dotnet", args) { RedirectStandardOutput = true })!;
        var said = process.StandardOutput.ReadToEnd();
        return double.TryParse(said, CultureInfo.InvariantCulture, out var time) ? time : double.MaxValue;
    }
}
