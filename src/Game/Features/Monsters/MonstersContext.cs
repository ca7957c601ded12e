using Tarnhook.Content;
using Tarnhook.Features.Tutorials;
using Tarnhook.Fishing.Fight;

namespace Tarnhook.Features.Monsters;

/// <summary>What the windows of the monsters need, and what the parts of their hub tell each other.</summary>
public sealed class MonstersContext : FightContext
{
    public const string MONSTERS_HUNTER_TUTORIAL = "monsters_hunter_tutorial";

    public string FisheryId { get; set; } = "";

    /// <summary>The one whose details are open.</summary>
    public UpdatableModel<MonsterModel?> CurrentlySelectedMonster { get; } = new(null);
    public OrderedDelegate<MonsterModel> OpenMonsterDetailsView { get; } = new();
    public OrderedDelegate<MonsterSpotContractModel> OpenContractDetailsView { get; } = new();

    /// <summary>A fight begins: what lies over the hub is done.</summary>
    public OrderedDelegate MinigameStarted { get; } = new();
    public OrderedDelegate CloseDetailsView { get; } = new();

    /// <summary>Explains the hunt, from this page on.</summary>
    public void ShowTutorial(string? tabId = null)
    {
        if (LiveContent.GetFeatureTutorialWindowContentModel(MONSTERS_HUNTER_TUTORIAL) is { } help)
            this.ChangeState<FeatureTutorialWindowState, FeatureTutorialWindowContentModel>(help).SetInitialTab(tabId);
        else
            Log.Error($"Invalid Tutorial phrasel ID {MONSTERS_HUNTER_TUTORIAL}", "HVN");
    }

    /// <summary>Before the very first one.</summary>
    public async Task ExplainFight(MonsterSpotContentModel? spot)
    {
        var monsters = Game.MonstersManager;
        if (spot is null || monsters.WasEntranceWindowShown)
            return;
        var lesson = this.ChangeState<MonsterFirstMinigameTutorialState, MonsterSpotContentModel>(spot);
        await Frames.Until(() => lesson.IsDestroyed);
        monsters.NotifyEntranceWindowShown();
    }

    /// <summary>From what a catch has brought back to where it was begun. The first of its kind has a window of its own before.</summary>
    public void LeaveCatch(MonstersMinigameModel hunt)
    {
        if (hunt.IsFirstCatch)
            this.ChangeState<MonsterCaughtWindowState, MonstersMinigameModel>(hunt, ChangeStateFlag.Replace);
        else
            GoBackToPreviousState();
    }

    /// <summary>Takes what a full set brings.</summary>
    public async Task Claim(MonsterSpotContractModel set)
    {
        var reward = await Game.MonstersManager.ClaimContractReward(set.Id);
        set.UpdateIsClaimed(true);
        await Game.ClaimableRewardManager.ClaimRewardAsync(reward, autoClaim: false);
    }

    /// <summary>Where more tickets are had.</summary>
    void OpenTickets() =>
        Game.BossHuntManager.OpenTicketsPurchaseWindow(
            Game.PlayerManager.Player.Resources.GetOrCreateResource("TICKET")
        );

    /// <summary>Where more is had of what a price asks for.</summary>
    public void OpenMissing(string resourceId)
    {
        if (resourceId == "TICKET")
            OpenTickets();
        else
            Game.ShopManager.OpenResourcePopup(resourceId);
    }

    /// <summary>The water that one looks at has no monsters any more.</summary>
    public void HandleUnavailableStatus() =>
        Game.PopupsManager.OpenOkPopup(
            "monsters_unavailable_popup_title",
            "monsters_unavailable_popup_description",
            ChangeStateFlag.Replace
        );
}
