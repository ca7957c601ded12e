using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>From where on a part of a window is there.</summary>
public sealed class UI_DisableElementContentModel(UI_DisableProto proto)
{
    public int MinLevel => proto.minLevel;
    public int MinFishCaught => proto.minFishCaught;

    public bool IsReachedBy(PlayerProfileModel player) =>
        player.Level >= MinLevel && player.CaughtFishAmount >= MinFishCaught;
}

public static partial class LiveContent
{
    static readonly ContentTable<string, UI_DisableProto, UI_DisableElementContentModel> uiDisableElements = new(
        42,
        "uiDisableElements",
        c => c.disable,
        r => r.id,
        r => new(r)
    );

    /// <summary>None for what is always there.</summary>
    public static UI_DisableElementContentModel? GetUIDisableElement(string id) =>
        uiDisableElements.Get(id, canBeNull: true);
}
