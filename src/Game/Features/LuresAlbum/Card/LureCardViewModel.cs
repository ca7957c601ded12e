using Tarnhook.Player;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>Where a lure card is shown.</summary>
public enum LureWindowContext
{
    LURE_ALBUM = 0,
    SINGLE_LURE = 1,
    REWARD = 2,
    OPEN_BOOSTER = 3,
    SHOP = 4,
    BONANZA = 5,
}

/// <summary>What a lure card shows.</summary>
public sealed class LureCardViewModel : UpdatableModel
{
    public LureModel? LureModel { get; init; }

    /// <summary>Copies that count towards the next level.</summary>
    public int ProgressBarCardAmount { get; set; }
    public UpdatableModel<bool> IsInShop { get; } = new(false);

    /// <summary>The lure looks as if it could be used, whatever holds it back.</summary>
    public UpdatableModel<bool> ForceActive { get; } = new(false);
    public UpdatableModel<bool> ShowAsNew { get; } = new(false);
    public UpdatableModel<LureWindowContext> LureWindowContext { get; } = new(default);

    /// <summary>Without locks, limits and what is in use.</summary>
    public UpdatableModel<bool> PreviewModeEnabled { get; } = new(false);

    /// <summary>The first copy is the lure itself.</summary>
    public int FixedAmount(int amount) => LureModel is null or { Level: 0 } ? amount : Math.Max(0, amount - 1);

    /// <summary>The copies that the next level takes, as they are shown; 0 at the last level.</summary>
    public int Goal =>
        LureModel?.NextUpgrade is { } next
            ? next.FusionQuantity + (LureModel is { Level: 0, IsUncovered: true } ? 1 : 0)
            : 0;
}
