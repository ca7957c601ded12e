using Tarnhook.Protocol;

namespace Tarnhook.Server.Wire;

static class Shortcuts
{
    /// <summary>A way that the design names, as clients are told of it: without its parameters it can lead nowhere.</summary>
    public static ShortcutModel Tell(this ShortcutProto way)
    {
        var told = new ShortcutModel
        {
            type = way.type,
            descriptionId = way.descriptionIdSpecified ? way.descriptionId : null,
        };
        told.parameters.AddRange(
            way.parameters.Select(each => new ShortcutModelParameter { type = each.type, value = each.value })
        );
        return told;
    }
}
