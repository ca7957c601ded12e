using System.Text.Json;
using Tarnhook.Net;
using Tarnhook.Rules.Content;

namespace Tarnhook.Content;

/// <summary>Fetches what has come after the release from a web server that holds the folders of packs.</summary>
public static class PackDownloads
{
    const int Attempts = 4;

    /// <summary>For the list of packs: the machine may find its network some minutes after the game has begun.</summary>
    const int PatientAttempts = 20;
    const int FilesAtOnce = 5;

    static readonly HttpClient client = new(new ReportingHandler { LargestAnswer = ContentPack.LargestFile })
    {
        Timeout = TimeSpan.FromSeconds(60),
        MaxResponseContentBufferSize = ContentPack.LargestFile,
    };

    /// <summary>Between two attempts.</summary>
    public static TimeSpan Pause { get; set; } = TimeSpan.FromSeconds(2);

    /// <summary>
    /// A pack appears in the folder only when it is whole. What a broken line has left is taken up at the next start.
    /// </summary>
    /// <param name="server">Ends with a slash.</param>
    /// <returns>The packs that have come.</returns>
    public static async Task<IReadOnlyList<string>> Fetch(Uri server, string folder, CancellationToken cancel = default)
    {
        List<string> come = [];
        try
        {
            // Asked for anew each time: what stands between may still hold the list of yesterday.
            var now = DateTimeOffset.UtcNow.ToUnixTimeSeconds();
            var packs = await Get(new(server, $"{ContentPack.IndexName}?{now}"), cancel, isPatient: true);
            foreach (var (name, print) in ContentPack.ReadList(packs))
                if (await FetchPack(server, folder, name, print, cancel))
                    come.Add(name);
        }
        catch (Exception e) when (IsTrouble(e))
        {
            Tell(AssetBundleLogType.Error, "", $"No packs from {server}: {e.Message}");
        }
        return come;
    }

    static async Task<bool> FetchPack(Uri server, string folder, string name, string print, CancellationToken cancel)
    {
        try
        {
            if (name.Length == 0 || name[0] == '.' || name != Path.GetFileName(name))
                throw new InvalidDataException("this is no name for a pack");
            var (place, coming) = (Path.Combine(folder, name), Path.Combine(folder, "." + name));
            Directory.CreateDirectory(folder);
            using var claim = await Claim(coming + ".lock", cancel);
            if (await Task.Run(() => IsWhole(place, print), cancel))
                return false;
            var from = new Uri(server, Uri.EscapeDataString(name) + "/");
            Tell(AssetBundleLogType.StartLoading, name, $"[{from}]");
            var list = await GetWhole(from, ContentPack.ListName, print, cancel);
            var files = ContentPack.ReadList(list);
            await FetchFiles(from, coming, files, cancel);
            await File.WriteAllBytesAsync(Path.Combine(coming, ContentPack.ListName), list, cancel);
            if (Directory.Exists(place))
                Directory.Delete(place, recursive: true);
            Directory.Move(coming, place);
            Tell(AssetBundleLogType.FinishLoading, name, "The pack has come");
            return true;
        }
        catch (Exception e) when (IsTrouble(e))
        {
            Tell(AssetBundleLogType.Error, name, $"The pack has not come: {e.Message}");
            return false;
        }
    }

    /// <summary>Two games that fetch the same pack would take its files away from each other.</summary>
    /// <exception cref="IOException">The other one is still at it, and brings the pack.</exception>
    static async Task<FileStream> Claim(string path, CancellationToken cancel)
    {
        for (int attempt = 1; ; attempt++)
            try
            {
                return new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (attempt < Attempts)
            {
                // A game that starts anew lets go in a moment.
                await Task.Delay(Pause, cancel);
            }
    }

    /// <summary>After one that does not come no other is begun: thousands that are missing would hold up the next packs.</summary>
    static async Task FetchFiles(Uri from, string folder, Dictionary<string, string> files, CancellationToken cancel)
    {
        using var places = new SemaphoreSlim(FilesAtOnce);
        using var begins = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        await Task.WhenAll(files.Select(file => Fetch(file.Key, file.Value)));

        async Task Fetch(string name, string print)
        {
            await places.WaitAsync(begins.Token);
            try
            {
                // Thousands that wait are sent away one by one, and meanwhile places get free.
                begins.Token.ThrowIfCancellationRequested();
                await FetchFile(from, folder, name, print, cancel);
            }
            catch
            {
                begins.Cancel();
                throw;
            }
            finally
            {
                places.Release();
            }
        }
    }

    static async Task FetchFile(Uri from, string folder, string name, string print, CancellationToken cancel)
    {
        var path = ContentPack.PathOf(folder, name);
        if (Has(path, print))
            return;
        var bytes = await GetWhole(from, name, print, cancel);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        await File.WriteAllBytesAsync(path, bytes, cancel);
    }

    /// <summary>All is there as it came: a disk may have lost some of it since.</summary>
    static bool IsWhole(string pack, string print)
    {
        var list = Path.Combine(pack, ContentPack.ListName);
        return Has(list, print)
            && ContentPack
                .ReadList(File.ReadAllBytes(list))
                .All(file => Has(ContentPack.PathOf(pack, file.Key), file.Value));
    }

    static bool Has(string path, string print) =>
        File.Exists(path) && ContentPack.Print(File.ReadAllBytes(path)) == print;

    /// <summary>What comes damaged is asked for again, as what doesn't come at all.</summary>
    static async Task<byte[]> GetWhole(Uri from, string name, string print, CancellationToken cancel)
    {
        // With its print in the address no cache on the way gives an older file of this name.
        var path = string.Join('/', name.Split('/').Select(Uri.EscapeDataString));
        var address = new Uri(from, $"{path}?hash={print}");
        for (int attempt = 1; ; attempt++)
        {
            var bytes = await Get(address, cancel);
            if (ContentPack.Print(bytes) == print)
                return bytes;
            if (attempt == Attempts)
                throw new InvalidDataException($"{name} is damaged");
            await Task.Delay(Pause, cancel);
        }
    }

    /// <param name="isPatient">Tries more often, with a longer pause after each failure.</param>
    static async Task<byte[]> Get(Uri address, CancellationToken cancel, bool isPatient = false)
    {
        for (int attempt = 1; ; attempt++)
            try
            {
                return await client.GetByteArrayAsync(address, cancel);
            }
            catch (Exception e)
                when (attempt < (isPatient ? PatientAttempts : Attempts)
                    && e is HttpRequestException or TaskCanceledException
                    && !cancel.IsCancellationRequested
                )
            {
                Tell(AssetBundleLogType.Error, "", $"{address} has not come: {e.Message}");
                await Task.Delay(isPatient ? Pause * attempt : Pause, cancel);
            }
    }

    static void Tell(AssetBundleLogType type, string pack, string line) =>
        AssetBundlePipelineLogger.Log(type, nameof(PackDownloads), pack, line);

    static bool IsTrouble(Exception e) =>
        e
            is HttpRequestException
                or OperationCanceledException
                or IOException
                or InvalidDataException
                or UnauthorizedAccessException
                or JsonException
                // Names that are none, for the disk or for the net.
                or ArgumentException
                or FormatException;
}
