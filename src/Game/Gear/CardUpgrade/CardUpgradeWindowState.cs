using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Messages;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <param name="ForceSingleUpgradeAsFree">One level is given away, and the window stays until it is taken.</param>
/// <param name="CheckFreeUpgrade">New players get their first upgrades for nothing.</param>
/// <param name="UpgradeAtOnce">The player has pressed the price already.</param>
/// <param name="ComesByItself">He has not asked for it: whoever presses on with the space bar goes on, and buys nothing.</param>
public sealed record CardUpgradeWindowModel(
    LureModel Lure,
    bool ForceSingleUpgradeAsFree = false,
    bool CheckFreeUpgrade = true,
    bool UpgradeAtOnce = false,
    bool ComesByItself = false
) : IModel;

/// <summary>The services of the upgrade window.</summary>
public sealed class CardUpgradeContext : TarnhookContext;

/// <summary>Spare copies of a lure and some coins make it better.</summary>
public sealed class CardUpgradeWindowState
    : BaseWindowState<
        CardUpgradeWindowState,
        CardUpgradeMainController,
        CardUpgradeWindowMainView,
        CardUpgradeWindowModel,
        CardUpgradeViewModel,
        CardUpgradeContext
    >,
        IOneOfMany
{
    public override void OnNativeBackButtonClicked() => Controller.OnNativeBackButtonClicked();
}

/// <summary>What the upgrade window shows.</summary>
public sealed class CardUpgradeViewModel : UpdatableModel
{
    public LureModel LureModel { get; set; } = null!;

    /// <summary>The level that the window speaks of, whatever the lure does meanwhile.</summary>
    public CardUpgradeElement CardUpgradeElement { get; set; } = null!;

    /// <summary>
    /// One has been taken here: from now on the way back stands where it was paid, and the player reads that what costs
    /// something is a further one.
    /// </summary>
    public bool HasTaken { get; set; }

    /// <summary>What it has brought still stands there, beside what the next one would bring.</summary>
    public bool IsNext { get; set; }

    /// <summary>None until it has arrived, and for lures without.</summary>
    public UpdatableModel<FishScoreUIData?> FishScoreData { get; } = new(null);

    /// <summary>What the next level adds.</summary>
    public UpdatableModel<double> PowerScore { get; } = new(0);
}
