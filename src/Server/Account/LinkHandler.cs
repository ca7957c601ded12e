using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Account;

/// <summary>Pages that only the server knows. This one has none: an account lives on this machine.</summary>
public sealed class LinkHandler : Handler
{
    public ExternalHandleLinkReply Follow(Player player, ExternalHandleLinkRequest request) =>
        throw new RefusedException($"no page stands behind \"{request.linkValue}\"");
}
