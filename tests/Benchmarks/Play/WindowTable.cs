using System.Diagnostics;
using SkiaSharp;
using Tarnhook.App;
using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;
using Tarnhook.Framework.Root;

namespace Tarnhook.Benchmarks.Play;

/// <summary>
/// Opens all windows of one game, one after the other: what each asks of the main thread from the frame on in which it is
/// called for, without the fight or draw that leads to it, what it costs when it is left open, and how much memory is in
/// use after it. Nobody opens more in an evening.
/// </summary>
static class WindowTable
{
    const int Dearest = 25;

    /// <param name="only">Parts of the names of those that are to be opened, with commas between them.</param>
    /// <param name="level">Of the player.</param>
    public static int Print(int width, int height, string? only, int level)
    {
        PictureMemory.GiveBack();
        Templates.Collect(typeof(Game).Assembly);
        var windows = Templates
            .All.Where(each => each.Open is not null && (only is null || only.Split(',').Any(each.Address.Contains)))
            .ToArray();
        using var game = new ShownGame(width, height, hasServerApart: true, level);
        var rest = new Rest(width, height);
        var file = Path.GetTempFileName();
        var rows = new List<(double Work, double Longest, long Memory, string Name)>();
        var resting = new List<(double Share, double Thinking, string Name)>
        {
            (rest.Measure(), rest.Thinking, "main screen"),
        };
        if (only is not null)
            PrintChanges(resting[^1].Name);
        long before = Memory();
        Console.WriteLine($"{before} MB on the main screen; {Parts()}");
        foreach (var window in windows)
        {
            try
            {
                game.Engine.Png(file);
                var (began, longest) = (Hitches.WorkTime(), 0.0);
                double last = began;
                game.Open(
                    window,
                    isComing =>
                    {
                        double now = Hitches.WorkTime();
                        if (isComing)
                            longest = Math.Max(longest, now - last);
                        else
                            began = now;
                        last = now;
                    }
                );
                double work = last - began;
                game.Engine.Png(file);
                resting.Add((rest.Measure(), rest.Thinking, window.Address));
                if (only is not null)
                    PrintChanges(window.Address);
                game.Settle();
                long used = Memory();
                rows.Add((work, longest, used - before, window.Address));
                before = used;
            }
            catch (TimeoutException e)
            {
                Console.WriteLine($"{window.Address}: {e.Message}");
            }
            if (rows.Count % 20 == 0)
                Console.WriteLine($"{before, 6} MB after {rows.Count} windows");
        }
        File.Delete(file);
        Console.WriteLine($"{before, 6} MB after all {rows.Count} windows; {Parts()}");
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Console.WriteLine($"{Memory(), 6} MB after all objects that nobody holds are gone; {Parts()}");
        var pictures = AssetFiles.HeldNow<Art>();
        Console.WriteLine(
            $"\n{pictures.Sum(held => held.Asset.Weight) >> 20} MB in {pictures.Count} pictures that somebody holds"
        );
        foreach (var (path, users, art) in pictures.OrderByDescending(held => held.Asset.Weight).Take(Dearest))
            Console.WriteLine($"{art.Weight / 1e6, 7:0.0} MB, {users, 3} times   {path}");
        Console.WriteLine("\nmost work until it stands");
        foreach (var row in rows.OrderByDescending(row => row.Work).Take(Dearest))
            Console.WriteLine($"{row.Work, 7:0} ms, longest frame {row.Longest, 5:0}   {row.Name}");
        Console.WriteLine("\nmost of a core when it is left open (without painting)");
        foreach (var row in resting.OrderByDescending(row => row.Share).Take(Dearest))
            Console.WriteLine($"{row.Share, 7:0.00} ({row.Thinking:0.00})   {row.Name}");
        Console.WriteLine("\nmost memory");
        foreach (var row in rows.OrderByDescending(row => row.Memory).Take(Dearest))
            Console.WriteLine($"{row.Memory, 7} MB   {row.Name}");
        return 0;

        void PrintChanges(string name)
        {
            Console.WriteLine(
                $"{name} at rest: {resting[^1].Share:0.00} of a core, {rest.Changes.Painted:0} % painted"
            );
            foreach (var line in rest.Changes.Most(12).Concat(PaintCost.Dearest(FrameLoop.Shown, 25)))
                Console.WriteLine("    " + line);
        }
    }

    static long Memory()
    {
        using var own = Process.GetCurrentProcess();
        return own.WorkingSet64 >> 20;
    }

    static string Parts()
    {
        var heap = GC.GetGCMemoryInfo();
        return $"{heap.HeapSizeBytes >> 20} for objects, of {heap.TotalCommittedBytes >> 20} set aside, {SKGraphics.GetResourceCacheTotalBytesUsed() >> 20} for pictures in other sizes";
    }
}
