using System.Net;
using System.Text;
using System.Text.Json;
using Tarnhook.Content;
using Tarnhook.Rules.Content;

namespace Tarnhook.Tests.Content;

public sealed class PackDownloadsTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-fetched-").FullName;
    readonly HttpListener service;
    readonly Uri address;
    readonly Dictionary<string, byte[]> files = [];
    readonly List<string> asked = [];

    /// <summary>What stands between keeps each address as it was when it was first asked for.</summary>
    Dictionary<string, byte[]>? cache;
    int refusals,
        damages;

    /// <summary>Happens while a picture is on its way.</summary>
    Func<Task>? meanwhile;

    public PackDownloadsTests()
    {
        PackDownloads.Pause = TimeSpan.Zero;
        (service, var at) = LocalService.Listen();
        address = new(at + "shelf/");
        _ = Task.Run(Answer);
    }

    public void Dispose()
    {
        service.Close();
        Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData("", "marsh came, marsh failed, fen refused")]
    [InlineData("Error", "marsh failed, fen refused")]
    [InlineData("Error, marsh", "marsh failed")]
    [InlineData("ContentPacks", "fen refused")]
    [InlineData("bog", "")]
    public void Makers_choose_which_lines_about_packs_they_read(string words, string lines)
    {
        var filter = AssetBundlePipelineLoggerFilter.Read(words);
        (AssetBundleLogType Type, string Sender, string Pack, string What)[] all =
        [
            (AssetBundleLogType.FinishLoading, nameof(PackDownloads), "marsh", "came"),
            (AssetBundleLogType.Error, nameof(PackDownloads), "marsh", "failed"),
            (AssetBundleLogType.Error, nameof(ContentPacks), "fen", "refused"),
        ];
        var written = all.Where(each => filter.Passes(each.Type, each.Sender, each.Pack));
        Assert.Equal(lines, string.Join(", ", written.Select(each => $"{each.Pack} {each.What}")));
    }

    async Task Answer()
    {
        while (service.IsListening)
        {
            var call = await service.GetContextAsync();
            var name = call.Request.Url!.AbsolutePath["/shelf/".Length..];
            asked.Add(name);
            if (meanwhile is { } other && name.EndsWith(".webp", StringComparison.Ordinal))
            {
                meanwhile = null;
                _ = AnswerAfter(other(), call.Response, files[name]);
                continue;
            }
            if (refusals-- > 0)
                call.Response.StatusCode = 503;
            else if (files.TryGetValue(name, out var bytes))
            {
                // The list is asked for with the time, and the test is quicker than a second.
                if (cache?.TryAdd(call.Request.RawUrl!, bytes) == false && !call.Request.RawUrl!.Contains(".json?1"))
                    bytes = cache[call.Request.RawUrl!];
                if (name.EndsWith(".webp", StringComparison.Ordinal) && damages-- > 0)
                    bytes = [.. bytes.Skip(1)];
                call.Response.OutputStream.Write(bytes);
            }
            else
                call.Response.StatusCode = 404;
            call.Response.Close();
        }
    }

    static async Task AnswerAfter(Task other, HttpListenerResponse response, byte[] bytes)
    {
        await other;
        response.Close(bytes, willBlock: true);
    }

    /// <summary>Puts a pack on the shelf.</summary>
    void Offer(string pack, params (string Name, string Text)[] content)
    {
        var prints = new Dictionary<string, string>();
        foreach (var (name, text) in content)
        {
            files[$"{pack}/{name}"] = Encoding.UTF8.GetBytes(text);
            prints[name] = ContentPack.Print(files[$"{pack}/{name}"]);
        }
        files[$"{pack}/{ContentPack.ListName}"] = JsonSerializer.SerializeToUtf8Bytes(prints);
        var index = files.TryGetValue(ContentPack.IndexName, out var known) ? ContentPack.ReadList(known) : [];
        index[pack] = ContentPack.Print(files[$"{pack}/{ContentPack.ListName}"]);
        files[ContentPack.IndexName] = JsonSerializer.SerializeToUtf8Bytes(index);
    }

    Task<IReadOnlyList<string>> Fetch() => PackDownloads.Fetch(address, folder, TestContext.Current.CancellationToken);

    string Read(string name) => File.ReadAllText(Path.Combine(folder, name));

    [Fact]
    public async Task What_the_server_has_comes_once_and_again_when_it_has_changed()
    {
        cache = [];
        Offer("marsh", ("content.bytes", "rows"), ("art/sky.webp", "blue"));
        refusals = 6;
        Assert.Equal(["marsh"], await Fetch());
        Assert.Equal("blue", Read("marsh/art/sky.webp"));
        Assert.Equal([Path.Combine(folder, "marsh")], ContentPack.FoldersIn(folder));

        asked.Clear();
        Assert.Empty(await Fetch());
        Assert.Equal([ContentPack.IndexName], asked);

        Offer("marsh", ("content.bytes", "rows"), ("art/sky.webp", "grey"));
        Assert.Equal(["marsh"], await Fetch());
        Assert.Equal("grey", Read("marsh/art/sky.webp"));

        // The power fails, and a file has only its name.
        File.WriteAllText(Path.Combine(folder, "marsh/art/sky.webp"), "");
        Assert.Equal(["marsh"], await Fetch());
        Assert.Equal("grey", Read("marsh/art/sky.webp"));
    }

    [Fact]
    public async Task A_file_that_comes_damaged_is_asked_for_again()
    {
        Offer("marsh", ("content.bytes", "rows"), ("art/sky.webp", "blue"));
        damages = 2;
        Assert.Equal(["marsh"], await Fetch());
        Assert.Equal("blue", Read("marsh/art/sky.webp"));
    }

    [Fact]
    public async Task A_pack_that_breaks_off_is_not_seen_and_goes_on_the_next_time()
    {
        Offer("marsh", ("content.bytes", "rows"), ("art/sky.webp", "blue"));
        Offer("tarn", ("content.bytes", "other rows"));
        files.Remove("marsh/art/sky.webp", out var sky);
        Assert.Equal(["tarn"], await Fetch());
        Assert.Equal([Path.Combine(folder, "tarn")], ContentPack.FoldersIn(folder));

        files["marsh/art/sky.webp"] = Encoding.UTF8.GetBytes("damaged");
        Assert.Empty(await Fetch());

        files["marsh/art/sky.webp"] = sky!;
        asked.Clear();
        Assert.Equal(["marsh"], await Fetch());
        Assert.DoesNotContain("marsh/content.bytes", asked);
    }

    [Fact]
    public async Task Of_two_games_that_fetch_at_once_none_breaks_the_pack_of_the_other()
    {
        Offer("marsh", ("content.bytes", "rows"), ("art/sky.webp", "blue"));
        meanwhile = Fetch;
        await Fetch();
        Assert.Equal("rows", Read("marsh/content.bytes"));
        Assert.Equal("blue", Read("marsh/art/sky.webp"));
    }

    [Theory]
    [InlineData("../outside", "content.bytes")]
    [InlineData("marsh", "../../outside")]
    [InlineData(".hidden", "content.bytes")]
    [InlineData("marsh", "a\0b")]
    [InlineData("mar\0sh", "content.bytes")]
    public async Task A_name_that_means_harm_writes_nothing_outside_its_folder_and_holds_up_no_other(
        string pack,
        string file
    )
    {
        Offer(pack, (file, "evil"));
        Offer("tarn", ("content.bytes", "rows"));
        files["marsh/../../outside"] = files["outside"] = Encoding.UTF8.GetBytes("evil");
        Assert.Equal(["tarn"], await Fetch());
        Assert.False(File.Exists(Path.Combine(folder, "..", "outside")));
        Assert.Equal([Path.Combine(folder, "tarn")], ContentPack.FoldersIn(folder));
    }

    [Fact]
    public async Task Of_a_thousand_files_that_are_missing_few_are_asked_for()
    {
        Offer("marsh", [.. Enumerable.Range(0, 1000).Select(number => ($"{number}", "rows"))]);
        for (int number = 0; number < 1000; number++)
            files.Remove($"marsh/{number}");
        Assert.Empty(await Fetch());
        Assert.InRange(asked.Count, 2, 100);
    }

    [Fact]
    public async Task Without_a_server_the_game_goes_on()
    {
        service.Close();
        Assert.Empty(await Fetch());
    }
}
