namespace Tarnhook.Content.Patches;

enum QuenbyNodeOperationType
{
    NONE = 0,
    FIND_VALUE = 1,
    ASSIGN_VALUE = 2,
}

/// <summary>One step on the way to a field: its name, and the value to look for there or to put there.</summary>
readonly record struct QuenbyPatchNode(QuenbyNodeOperationType Operation, string Name, string Value)
{
    public static QuenbyPatchNode Parse(string text)
    {
        int mark = text.IndexOfAny(['@', '=']);
        return mark < 0
            ? new(QuenbyNodeOperationType.NONE, text.Trim(), "")
            : new(
                text[mark] == '@' ? QuenbyNodeOperationType.FIND_VALUE : QuenbyNodeOperationType.ASSIGN_VALUE,
                text[..mark].Trim(),
                text[(mark + 1)..].Trim()
            );
    }
}

/// <summary>A patch as text, such as <c>fishTable:id@perch:hp=120</c>, and its steps.</summary>
sealed class QuenbyPatchInstruction
{
    public QuenbyPatchInstruction(string patch)
    {
        FullPatch = patch;
        int assignment = patch.IndexOf('=');
        if (assignment < 0)
            throw new FormatException($"The patch '{patch}' assigns nothing");
        // The value may have colons of its own.
        int last = patch.LastIndexOf(':', assignment);
        string[] path = last < 0 ? [] : patch[..last].Split(':');
        Nodes = [.. path.Select(QuenbyPatchNode.Parse), QuenbyPatchNode.Parse(patch[(last + 1)..])];
    }

    public string FullPatch { get; }
    public IReadOnlyList<QuenbyPatchNode> Nodes { get; }
}

/// <summary>What a patch has changed: a field of the root record, and the record below it that holds the change.</summary>
readonly record struct QuenbyPatchedPropertyData(string PropertyName, object PropertyValue);
