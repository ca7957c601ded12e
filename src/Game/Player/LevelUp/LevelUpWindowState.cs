using Tarnhook.Assets;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>A new level and what it brings.</summary>
public sealed class LevelUpModel(LevelUpMessage message, ClaimableRewardModel? reward) : IModel
{
    public int Level { get; set; } = message.currentLevel;
    public ClaimableRewardModel? Reward { get; set; } = reward;
}

/// <summary>Celebrates a new level and hands out its reward.</summary>
public sealed class LevelUpWindowState
    : BaseWindowState<
        LevelUpWindowState,
        LevelUpWindowController,
        LevelUpWindowView,
        LevelUpModel,
        LevelUpWindowViewModel,
        LevelUpWindowContext
    >,
        IHandsOut
{
    public override void OnNativeBackButtonClicked() => Controller.Claim();
}

/// <summary>The services of the level window.</summary>
public sealed class LevelUpWindowContext : Ui.Shared.TarnhookContext;

/// <summary>What the level window shows.</summary>
public sealed class LevelUpWindowViewModel : IModel
{
    public string LevelText { get; set; } = "";

    /// <summary>What the level opens, a water, too; else the one that comes next.</summary>
    public string News { get; set; } = "";
    public ILoadEntry? Hero { get; set; }

    /// <summary>The water that comes next; none: where the player is.</summary>
    public AssetBundleEntryModel? Water { get; set; }

    /// <summary>What is new, unless the level brings a water.</summary>
    public FirstTime? First { get; set; }

    /// <summary>It is there now, or will be in a moment.</summary>
    public bool CanTry { get; set; }
}
