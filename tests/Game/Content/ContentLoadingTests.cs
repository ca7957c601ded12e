using System.Net;
using System.Security.Cryptography;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Content;

public sealed class ContentLoadingTests : IDisposable
{
    readonly string home = Directory.CreateTempSubdirectory("tarnhook-content").FullName;
    readonly ContentManager manager;
    int finished;

    public ContentLoadingTests()
    {
        Files.Use(home);
        AssetFiles.AddRoot(Path.Combine(AppContext.BaseDirectory, "resources"));
        manager = NextStart();
    }

    public void Dispose()
    {
        LiveContent.Reset();
        Directory.Delete(home, recursive: true);
    }

    static ContentManager NextStart()
    {
        LiveContent.Reset();
        var manager = new ContentManager();
        manager.OnCreated();
        manager.SetupModelType(ContentModelType.FULL);
        return manager;
    }

    static LoginReply Login(string hash) => new() { modelMD5 = hash, modelPatchingInfo = new() };

    /// <summary>Other content than the game came with, and a patch that simply holds all of it.</summary>
    static (string Hash, byte[] Patch) Newer()
    {
        var content = ShippedContent.Read();
        content.settings!.minFishWeight = 0.125f;
        var bytes = content.ToBytes();
        byte[] instructions = [1, .. Integer(bytes.Length)];
        byte[] body =
        [
            .. Integer(bytes.Length),
            0,
            .. Integer(bytes.Length),
            (byte)instructions.Length,
            0,
            .. bytes,
            .. instructions,
        ];
        return (
            Convert.ToHexStringLower(MD5.HashData(bytes)),
            [0xd6, 0xc3, 0xc4, 0, 0, 0, .. Integer(body.Length), .. body]
        );

        static byte[] Integer(int v) =>
            [(byte)(v >> 21 | 0x80), (byte)(v >> 14 | 0x80), (byte)(v >> 7 | 0x80), (byte)(v & 0x7f)];
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_content_that_came_with_the_game_is_ready_when_the_call_returns(bool isNamed)
    {
        manager.LoadContent(isNamed ? Login(manager.BuildInContentHash) : new(), () => finished++);

        Assert.True(LiveContent.IsInitialized);
        Assert.Equal(1, finished);
        Assert.Equal(manager.BuildInContentHash, manager.PatchedContentHash);
        Assert.Null(manager.CachedContentPatch);
    }

    [Fact]
    public void A_patch_is_kept_for_the_next_start()
    {
        var (hash, patch) = Newer();
        manager.SetupWithContentReply(patch, hash, null, false, () => finished++);
        Assert.Equal(0.125f, LiveContent.Settings.MinFishWeight);

        var next = NextStart();
        Assert.Equal(hash, next.PatchedContentHash);
        next.LoadContent(Login(hash), () => finished++);
        Assert.Equal(0.125f, LiveContent.Settings.MinFishWeight);
        Assert.Equal(2, finished);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_kept_patch_that_is_damaged_or_gone_is_chosen_only_once(bool gone)
    {
        var (hash, patch) = Newer();
        manager.SetupWithContentReply(patch, hash, null, false, null);
        var file = Path.Combine(Files.Private, "contentPatch.dat");
        if (gone)
            File.Delete(file);
        else
            File.WriteAllBytes(file, patch[..^9]);

        var next = NextStart();
        next.LoadContent(Login(hash), () => finished++);
        Assert.False(LiveContent.IsInitialized);
        Assert.Equal(0, finished);
        Assert.Equal(next.BuildInContentHash, NextStart().PatchedContentHash);
    }

    [Fact]
    public void Content_that_is_not_what_the_server_means_is_refused()
    {
        Assert.Throws<InvalidDataException>(() => manager.SetupWithContentReply(null, "other", null, false, null));
        Assert.False(LiveContent.IsInitialized);
    }

    [Fact]
    public void Live_patches_change_single_fields_before_the_tables_are_built()
    {
        var login = Login(manager.BuildInContentHash);
        var fish = ShippedContent.Read().fishTable[1].id;
        login.modelPatchingInfo!.quenbyPatches.Add(
            new()
            {
                patches =
                {
                    "settings:minFishWeight=0,25",
                    $"fishTable:id@{fish}:hp=77",
                    "lureTable:0:translationId=a:b",
                },
            }
        );
        manager.LoadContent(login, null);

        Assert.Equal(0.25f, LiveContent.Settings.MinFishWeight);
        Assert.Equal(77, LiveContent.GetFish(fish)!.Hp);
        Assert.Equal("a:b", LiveContent.AllLures.First().TranslationId);
    }

    [Theory]
    [InlineData("settings:noSuchField=1")]
    [InlineData("fishTable:id@nobody:hp=1")]
    [InlineData("fishTable=1")]
    [InlineData("settings:minFishWeight=heavy")]
    [InlineData("settings")]
    public void A_live_patch_that_cannot_be_applied_stops_the_load(string patch)
    {
        var login = Login(manager.BuildInContentHash);
        login.modelPatchingInfo!.quenbyPatches.Add(new() { patches = { patch } });
        manager.LoadContent(login, () => finished++);
        Assert.Equal(0, finished);
        Assert.False(LiveContent.IsInitialized);
    }

    [Fact]
    public async Task A_patch_may_trickle_in_for_longer_than_a_line_may_be_silent()
    {
        var (service, address) = LocalService.Listen();
        var usual = ContentRequestHelper.LongestSilence;
        ContentRequestHelper.LongestSilence = TimeSpan.FromMilliseconds(500);
        using var enough = new CancellationTokenSource(TimeSpan.FromSeconds(60));
        try
        {
            _ = Serve();
            var patch = await ContentRequestHelper.SendContentHttpRequest(
                Login("newer"),
                "shipped",
                address,
                enough.Token
            );
            Assert.Equal([0, 1, 2, 3, 4, 5, 6, 7], patch);
        }
        finally
        {
            ContentRequestHelper.LongestSilence = usual;
            service.Close();
        }

        async Task Serve()
        {
            // Nobody ever answers the first.
            _ = await service.GetContextAsync();
            while (true)
            {
                var response = (await service.GetContextAsync()).Response;
                try
                {
                    for (byte part = 0; part < 8; part++)
                    {
                        await response.OutputStream.WriteAsync(new[] { part });
                        await response.OutputStream.FlushAsync();
                        await Task.Delay(100);
                    }
                    response.Close();
                }
                catch (HttpListenerException)
                {
                    // The line was too slow even for this, and the game asks again.
                }
            }
        }
    }
}
