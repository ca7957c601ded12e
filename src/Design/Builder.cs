using Tarnhook.Design.Content;
using Tarnhook.Design.Settings;
using Tarnhook.Design.Texts;
using Tarnhook.Protocol;

namespace Tarnhook.Design;

/// <summary>Makes the files that client and server read from the design, or says what is wrong with it.</summary>
public static class Builder
{
    /// <param name="root">The folder that holds <c>src</c>, <c>texts</c> and <c>art</c>.</param>
    /// <param name="output">Receives the files; nothing is written there when the design has a fault.</param>
    public static Report Build(string root, string output)
    {
        var report = new Report();
        var texts = new TextTable();
        texts.AddFolder(Path.Combine(root, "texts", "en-US"), report);
        var content = Draft(texts, report);
        ContentCheck.Check(content, texts, report);
        AssetCheck.Check(content, root, report);
        KeysInCode.Check(Path.Combine(root, "src", "Game"), texts, report);
        var languages = new TextFiles(texts, Path.Combine(root, "texts"), report);
        if (!report.IsEmpty)
            return report;

        languages.Write(Path.Combine(output, "HVN", "Localization"));
        // One file serves the three kinds of content that a server can announce: nothing here is left out of any.
        var bytes = content.ToBytes();
        foreach (var name in (string[])["model", "model_public", "model_ftue"])
            File.WriteAllBytes(Path.Combine(output, name + ".bytes"), bytes);
        return report;
    }

    /// <summary>The content as the parts of the design write it.</summary>
    public static GameModelProto Draft(TextTable texts, Report report)
    {
        var draft = new ContentDraft(texts, report);
        // The settings of the whole game come first, so that a feature can change what is its own in them.
        foreach (var part in Found.All<IContentPart>().OrderBy(part => part is not GlobalSettings))
            part.Write(draft);

        // Makers can have any of them.
        draft.Root.debugSettings = new() { id = "makers" };
        draft.Root.debugSettings.debugPackIds.AddRange(draft.Root.packTable.Select(pack => pack.id!));

        // The client makes a model of each settings record: an absent one would stop it, an empty one means "off".
        foreach (
            var record in typeof(GameModelProto)
                .GetProperties()
                .Where(p => p.PropertyType.IsAssignableTo(typeof(ProtoMessage)))
        )
            if (record.GetValue(draft.Root) is null)
                record.SetValue(draft.Root, Activator.CreateInstance(record.PropertyType));
        return draft.Root;
    }
}
