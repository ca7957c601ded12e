using Tarnhook.Content.Patches;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Content;

/// <summary>Turns the content that the server names at the login into the tables of <see cref="LiveContent"/>.</summary>
public sealed class ContentManager : AbstractGameManager
{
    /// <summary>The last content that a restart was tried for: a second failure is shown to the player.</summary>
    static string? restartedForHash;

    /// <summary>The tables of what came with the game, made while it starts. The first login takes them, if it means the same.</summary>
    static Task<GameContent>? ahead;

    /// <summary>What the server of this program plays with: the content that came with the game, and later packs.</summary>
    static Task<GameContent>? own;

    /// <summary>The tables are there. Told once, on the main thread.</summary>
    public readonly OrderedDelegate ContentModelAvailable = new();

    /// <summary>There is no content to play with: what came with the game is damaged.</summary>
    public event Action<Exception>? LoadingFailed;

    readonly CancellationTokenSource stopping = new();
    readonly ContentPatcher patcher = new();
    ContentCache cache = null!;
    Task worker = Task.CompletedTask;

    public string BuildInContentHash => cache.GetBuildInContentHash();
    public string PatchedContentHash => cache.GetPatchedContentHash();
    public byte[]? CachedContentPatch => cache.GetCachedContentPatch();

    /// <summary>Makes the tables on another thread before anybody asks for them.</summary>
    public static void PrepareAhead(Task<GameContent> design) =>
        own = ahead = Task.Run(async () =>
        {
            var content = await design;
            ContentPacks.Open(content);
            LiveContent.Prepare(content.Root);
            return content;
        });

    public override void OnCreated()
    {
        base.OnCreated();
        cache = new();
        ContentModelAvailable.Add(() => Game.OnContentModelAvailable());
    }

    /// <summary>A step under way ends before this returns; the next one does not begin.</summary>
    public override void OnGameCrashed()
    {
        base.OnGameCrashed();
        if (worker.IsCompleted)
            return;
        Log.Info("Cancelling async content loading because the client crashed", LogTags.LIVE_CONTENT_TAG);
        stopping.Cancel();
        Task.WaitAny(worker);
    }

    public override void OnGameStopped()
    {
        stopping.Cancel();
        base.OnGameStopped();
    }

    public void SetupModelType(ContentModelType modelType)
    {
        Log.Info($"Setting up '{modelType}' type of Model loading...", LogTags.LIVE_CONTENT_TAG);
        cache.ModelType = patcher.ModelType = modelType;
    }

    /// <summary>
    /// Takes the content that the login names from where it is: with the game, with the game and the patch that is
    /// kept, or from the server.
    /// </summary>
    public void LoadContent(LoginReply loginReply, Action? onFinish)
    {
        SetupModelType(loginReply.modelType.ToContentModelType());
        Log.Info($"Loading '{cache.ModelType}' Content...", LogTags.LIVE_CONTENT_TAG);
        // A server that names none can only mean what came with the game.
        if (string.IsNullOrEmpty(loginReply.modelMD5))
            loginReply.modelMD5 = BuildInContentHash;
        var serverHash = loginReply.modelMD5;
        Log.Info(
            $"Loading content, client hash: '{BuildInContentHash}', server hash: '{serverHash}'",
            LogTags.LIVE_CONTENT_TAG
        );
        if (serverHash == BuildInContentHash)
        {
            Log.Info("Content is up to date, read local", LogTags.LIVE_CONTENT_TAG);
            Setup(loginReply, null, onFinish);
        }
        else if (own is { } design)
            MainThread.Forget(Watch(LoadOwn(design, loginReply, onFinish)));
        else
            LoadLater(loginReply, onFinish);
    }

    /// <summary>Later packs lie beside the game, and the server has read the same.</summary>
    async Task LoadOwn(Task<GameContent> design, LoginReply loginReply, Action? onFinish)
    {
        var content = await design;
        if (content.Hash != loginReply.modelMD5 && ContentPack.FoldersIn(ContentPacks.Folders).Any())
        {
            // Some may have come since the program began; only its own server would have seen them.
            PrepareAhead(Task.Run(ContentPacks.Read));
            content = await own!;
        }
        if (content.Hash != loginReply.modelMD5)
        {
            LoadLater(loginReply, onFinish);
            return;
        }
        stopping.Token.ThrowIfCancellationRequested();
        Log.Info($"Content has {content.Added.Count} later packs", LogTags.LIVE_CONTENT_TAG);
        var root = content.Root;
        if (loginReply.modelPatchingInfo is { } patchingInfo && !ChangesNothing(patchingInfo))
        {
            // A copy, as the game's own server reads the same design.
            root = ProtoMessage.Parse<GameModelProto>(root.ToBytes());
            patcher.TryPatchingContent(Game, root, patchingInfo);
        }
        Init(root);
        ContentModelAvailable.InvokeAndClear();
        onFinish?.Invoke();
    }

    void LoadLater(LoginReply loginReply, Action? onFinish)
    {
        var serverHash = loginReply.modelMD5 ?? "";
        if (serverHash != PatchedContentHash || !TrySetupWithCachedPatch(loginReply, onFinish))
            MainThread.Forget(Watch(Download(loginReply, onFinish)));
    }

    /// <summary>Proves that the content is the one that the server means, and prepares it.</summary>
    /// <param name="patchData">Changes to the content that comes with the game; none when that is meant itself.</param>
    /// <exception cref="InvalidDataException">The patch is damaged, or leads to another content.</exception>
    public void SetupWithContentReply(
        byte[]? patchData,
        string serverHash,
        ModelPatchingInfo? patchingInfo,
        bool asyncLoading,
        Action? onFinish
    )
    {
        var buildIn = TkProfiler.Measure("CONTENT_READ_MODEL", cache.LoadBuildInContent);
        var model = buildIn;
        if (patchData is not null)
        {
            Log.Info($"Patch data present! Patch size: '{patchData.Length}' bytes...", LogTags.LIVE_CONTENT_TAG);
            try
            {
                model = TkProfiler.Measure("CONTENT_PATCH", () => TkVcDiffDecoderControl.Decode(buildIn, patchData));
            }
            catch (InvalidDataException e)
            {
                Log.Error(
                    $"Failed to decode patch data using TkVcDiffDecoderControl in SetupWithContentReply: {e}",
                    LogTags.LIVE_CONTENT_TAG
                );
                throw;
            }
            cache.TryCachingPatch(patchData);
        }
        else
            Log.Info("Using Cached model...", LogTags.LIVE_CONTENT_TAG);
        Log.Info(
            $"Final model size: {model.Length} bytes, origin model size: {buildIn.Length} bytes",
            LogTags.LIVE_CONTENT_TAG
        );
        var hash = patchData is null
            ? BuildInContentHash
            : TkProfiler.Measure("CONTENT_PATCH_HASH", () => ContentCache.HashOf(model));
        cache.TryCachingPatchHash(hash);
        Log.Info($"Server hash: '{serverHash}' client hash: '{hash}'", LogTags.LIVE_CONTENT_TAG);
        if (hash != serverHash)
            throw new InvalidDataException($"Server hash '{serverHash}' does not match client hash '{hash}'!");
        SetupWithContentData(
            model,
            patchingInfo,
            asyncLoading,
            () =>
            {
                cache.Clear();
                onFinish?.Invoke();
            }
        );
    }

    /// <summary>Builds the tables from the content's bytes, on another thread if asked to.</summary>
    public void SetupWithContentData(
        byte[] model,
        ModelPatchingInfo? patchingInfo,
        bool asyncLoading,
        Action? onFinish
    ) => MainThread.Forget(Watch(Prepare(model, patchingInfo, asyncLoading, onFinish)));

    async Task Prepare(byte[] model, ModelPatchingInfo? patchingInfo, bool asyncLoading, Action? onFinish)
    {
        Log.Info("Updating content...", LogTags.LIVE_CONTENT_TAG);
        Log.Info($"Async Content Loading Enabled: {asyncLoading}", LogTags.LIVE_CONTENT_TAG);
        var cancel = stopping.Token;
        var prepared = await TakePrepared(model, patchingInfo);
        try
        {
            if (prepared is not null)
                Init(prepared);
            else if (asyncLoading)
                await (worker = Task.Run(Work, cancel));
            else
                Work();
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            throw new InvalidDataException(
                $"Exception thrown by Content Manager while preparing content (async: {asyncLoading})",
                e
            );
        }
        cancel.ThrowIfCancellationRequested();
        ContentModelAvailable.InvokeAndClear();
        onFinish?.Invoke();

        void Work()
        {
            var content = TkProfiler.Measure("CONTENT_DECODE", () => ProtoMessage.Parse<GameModelProto>(model));
            cancel.ThrowIfCancellationRequested();
            TkProfiler.OnActionStarted("AB_PATCH");
            patcher.TryPatchingContent(Game, content, patchingInfo ?? new());
            TkProfiler.OnActionFinished("AB_PATCH");
            cancel.ThrowIfCancellationRequested();
            Init(content);
        }
    }

    static void Init(GameModelProto content)
    {
        TkProfiler.OnActionStarted("CONTENT_INIT");
        LiveContent.Init(content);
        TkProfiler.OnActionFinished("CONTENT_INIT");
    }

    static bool ChangesNothing(ModelPatchingInfo? patchingInfo) =>
        patchingInfo is null or { quenbyPatches.Count: 0, validate: false };

    /// <summary>None when nothing was prepared, or for other content than this.</summary>
    static async Task<GameModelProto?> TakePrepared(byte[] model, ModelPatchingInfo? patchingInfo)
    {
        if (ahead is not { } preparing)
            return null;
        ahead = null;
        try
        {
            var content = await preparing;
            return ChangesNothing(patchingInfo) && content.Hash == ContentCache.HashOf(model) ? content.Root : null;
        }
        catch (Exception e)
        {
            Log.Warning(e, LogTags.LIVE_CONTENT_TAG);
            return null;
        }
    }

    async Task Watch(Task loading)
    {
        try
        {
            await loading;
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            LoadingFailed?.Invoke(e);
            throw;
        }
    }

    void Setup(LoginReply reply, byte[]? patch, Action? onFinish) =>
        SetupWithContentReply(
            patch,
            reply.modelMD5 ?? "",
            reply.modelPatchingInfo,
            reply.asyncContentLoading,
            onFinish
        );

    bool TrySetupWithCachedPatch(LoginReply loginReply, Action? onFinish)
    {
        try
        {
            Log.Info(
                $"Loading content, patched client hash: '{PatchedContentHash}', server hash: '{loginReply.modelMD5}'",
                LogTags.LIVE_CONTENT_TAG
            );
            Setup(loginReply, CachedContentPatch, onFinish);
            Log.Info("Patched Content is up to date, read local", LogTags.LIVE_CONTENT_TAG);
            return true;
        }
        catch (InvalidDataException e)
        {
            Log.Warning(e, LogTags.LIVE_CONTENT_TAG);
            cache.ForgetPatch();
            return false;
        }
    }

    async Task Download(LoginReply reply, Action? onFinish)
    {
        var patch = await ContentRequestHelper.SendContentHttpRequest(
            reply,
            BuildInContentHash,
            Game.ConfigManager.HttpAddress,
            stopping.Token
        );
        try
        {
            Setup(reply, patch, onFinish);
        }
        catch (InvalidDataException e) when (restartedForHash != reply.modelMD5)
        {
            restartedForHash = reply.modelMD5;
            Game.Restart($"Content has changed since login{Environment.NewLine}{e}");
        }
    }
}
