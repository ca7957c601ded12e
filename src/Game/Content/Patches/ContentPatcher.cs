/*
 * Patches the content in place and, when the server wants a validation and a game is present,
 * compares the outcome with the server. The patched records are gathered into a diff whose hash
 * goes out as a request; on a match the reply handler only logs, on any other status it also sends
 * the diff bytes. ModelType decides the strictness and is named in the request, so it is set
 * before patching.
 */
using Tarnhook.Protocol;

namespace Tarnhook.Content.Patches;

/// <summary>Applies the login's live patches, and proves to the server that they led to the same.</summary>
sealed class ContentPatcher
{
    public ContentModelType ModelType { get; set; }

    public void TryPatchingContent(Game? game, GameModelProto content, ModelPatchingInfo info)
    {
        // A failing patch throws through to the caller, and the changes of the patches before it
        // stay in the content.
        var patched = QuenbyPatcher.Patch(content, info.quenbyPatches, ModelType.IsStrictPatching);
        if (info.validate && game is not null)
            ValidateAbPatch(game, QuenbyPatcher.CreateProtoDiff(patched).ToBytes());
    }

    /// <summary>Loading does not wait for the answer: the content stays as it is, whatever the server says.</summary>
    void ValidateAbPatch(Game game, byte[] diff)
    {
        var hash = ContentCache.HashOf(diff);
        var request = new ModelPatchingValidationRequest { clientHash = hash, modelType = ModelType.ToMessage() };
        Log.Info($"Content AB validation request sent for hash: '{hash}'", LogTags.LIVE_CONTENT_TAG);
        MainThread.Now(() =>
            game.ConnectionManager.SendDataAndRegisterForAsynchronousReply<
                ModelPatchingValidationRequest,
                ModelPatchingValidationReply
            >(request, reply => OnValidated(game, reply, hash, diff))
        );
    }

    /// <summary>
    /// The hash and diff come from the closure of the request, so the notification carries the
    /// bytes that were hashed.
    /// </summary>
    static void OnValidated(Game game, ModelPatchingValidationReply reply, string hash, byte[] diff)
    {
        if (reply.status == ModelPatchingValidationReply.Status.MODELS_MATCH)
        {
            Log.Info($"Content AB validation success for hash: '{hash}'", LogTags.LIVE_CONTENT_TAG);
            return;
        }
        Log.Error(
            $"Content AB validation failed for hash: '{hash}', status: '{reply.status}'{Environment.NewLine}"
                + $"Sending diagnostic Content AB diff notification, diff size: {diff.Length * 0.001f} KB",
            LogTags.LIVE_CONTENT_TAG
        );
        game.ConnectionManager.SendData(
            new ModelPatchingClientDiffNotification { clientHash = hash, clientBytes = diff }
        );
    }
}
