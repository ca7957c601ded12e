namespace Tarnhook.Localization;

/// <summary>Brings a kept record up to date.</summary>
public interface IResourcePatcher<T>
{
    bool TryPatch(T patch, T cached, out T patched);
}

/// <summary>Applies a list of changes to a set of texts. Either all of them work, or the old set stays as it is.</summary>
public sealed class JsonTranslationsPatcher : IResourcePatcher<Translations>
{
    const string Tag = "LocalizationsService.Patcher";

    public bool TryPatch(Translations patch, Translations cached, out Translations patched)
    {
        patched = cached;
        if (patch.Count > 0)
        {
            Log.Info("Received full version of translations.", Tag);
            patched = patch with { language = patch.language ?? cached.language };
            return true;
        }
        if (patch.diffs is not { Count: > 0 } diffs)
        {
            Log.Info($"Did not receive anything. Will using cached version. Updating version to {patch.version}", Tag);
            patched.version = patch.version ?? cached.version;
            return true;
        }

        Log.Info($"Received diffs. Will patch cached version.\nCached:\n{cached}Patch:{patch}", Tag);
        var sentences = new Dictionary<string, string>(cached.Sentences);
        for (var i = 0; i < diffs.Count; i++)
            if (!Apply(diffs[i], sentences))
            {
                var text =
                    $"Failed to apply patch number {i} out of {diffs.Count}: {diffs[i]}. Will use cached version.";
                Log.Error(text, Tag);
                return false;
            }
        patched = patch;
        patched.language ??= cached.language;
        patched.sentences = sentences;
        patched.diffs = null;
        Log.Info($"Successfully applied {diffs.Count} patches.", Tag);
        return true;
    }

    static bool Apply(JsonPatchOperation change, Dictionary<string, string> sentences)
    {
        var id = Id(change.path);
        var source = Id(change.from);
        switch (change.op)
        {
            case "add":
                if (!sentences.TryAdd(id, change.value ?? ""))
                    return Fail($"Performing add: translations already contain {id} key.");
                return true;
            case "remove":
                return sentences.Remove(id) || Missing(id);
            case "replace":
                if (!sentences.ContainsKey(id))
                    return Missing(id);
                sentences[id] = change.value ?? "";
                return true;
            case "copy" or "move":
                if (!sentences.TryGetValue(source, out var text))
                    return Missing(source);
                if (change.op == "move")
                    sentences.Remove(source);
                sentences[id] = text;
                return true;
            default:
                return Fail($"Unknown JsonPatchOperation: '{change.op}'.");
        }

        bool Missing(string key) => Fail($"Performing {change.op}: translations do not contain {key} key.");
    }

    // A path is "/" and the id.
    static string Id(string? path) => path is { Length: > 0 } ? path[1..] : "";

    static bool Fail(string text)
    {
        Log.Error(text, Tag);
        return false;
    }
}
