using System.Numerics;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>The fight with a boss.</summary>
public sealed class BossHuntMinigameWindowState
    : LineWindowState<
        BossHuntMinigameWindowState,
        BossHuntMinigameController,
        BossHuntMinigameWindow,
        BossHuntMinigameContext,
        BossHuntMinigameContext,
        FightContext
    >,
        IMinigameWindowState;

/// <inheritdoc cref="BossHuntMinigameWindowState"/>
public sealed class BossHuntMinigameController
    : BaseController<BossHuntMinigameWindow, BossHuntMinigameContext, FightContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        var fishing = Context.Game.FishingManager;
        Dispatcher.RegisterEvent(View.OnReelTensionChanged, fishing.TensionChanged);
        Dispatcher.RegisterEvent(View.OnSkipOutcome, fishing.SkipOutcome);
        Dispatcher.RegisterEvent(
            View.OnKillBoss,
            () => (fishing.CurrentProtocol as BossHuntMinigameProtocol)?.ForceEndMinigame()
        );
    }
}

/// <inheritdoc cref="BossHuntMinigameWindowState"/>
public sealed class BossHuntMinigameWindow : BaseUpdatableMainView<BossHuntMinigameContext>
{
    public required MinigameTensionElement tensionElement;
    public required ComboElement comboElement;
    public required BossHuntMinigameTakenDamageElement takenDamageElement;
    public required BossHuntMinigameBossHpElement bossHpElement;
    public required MinigameAnimatorElement minigameAnimatorElement;
    public required ComboGratificationMessage comboGratificationMessage;
    public required BiteElement biteElement;
    public required FishMoveElement moveElement;

    /// <summary>The whole water strikes and reels; once it is beaten, a tap hurries the lift along.</summary>
    public required TkButton water;
    public required TkButton blende;

    /// <summary>For developers.</summary>
    public required TkButton killBossButton;

    MinigameStatus currentStatus;

    public OrderedDelegate<Vector2> OnReelTensionChanged => tensionElement.reelTensionChangedEvent;
    public OrderedDelegate OnKillBoss { get; } = new();
    public OrderedDelegate OnSkipOutcome { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(killBossButton.OnClick, OnKillBoss.Invoke);
        Listen(blende.OnClick, OnSkipOutcome.Invoke);
    }

    protected override void OnModelChanged(BossHuntMinigameContext? oldModel, BossHuntMinigameContext newModel)
    {
        currentStatus = MinigameStatus.UNDEFINED;
        var fight = newModel.MinigameModel;
        foreach (
            var part in (BaseView<MinigameModel>[])
                [
                    tensionElement,
                    comboElement,
                    takenDamageElement.fishTakenDamage,
                    minigameAnimatorElement,
                    comboGratificationMessage,
                    biteElement,
                    moveElement,
                ]
        )
            part.Setup(fight);
        bossHpElement.Setup(newModel);
        base.OnModelChanged(oldModel, newModel);
    }

    public override void OnModelUpdated() => OnMinigameStatusChanged(Model.MinigameModel.Status);

    void OnMinigameStatusChanged(MinigameStatus status)
    {
        if (status == currentStatus)
            return;
        currentStatus = status;
        water.Node.Active = status is MinigameStatus.WAIT_FOR_ACTION or MinigameStatus.FIGHTING;
        blende.Node.Active = status is MinigameStatus.PULL_IN or MinigameStatus.PULL_OUT;
        // Then it hangs there itself, and needs the room.
        bossHpElement.Node.Active = status != MinigameStatus.PULL_OUT;
        killBossButton.Node.Active = Config.DebugButtonsShown && status == MinigameStatus.FIGHTING;
        if (status == MinigameStatus.PULL_IN)
            comboGratificationMessage.ShowMessage(
                Phrasel.GetPhrasel(Model.MinigameModel.Fishing.CongratulationText),
                Skin.Text.Praise.Colour
            );
    }

    [Window(typeof(BossHuntMinigameWindowState), ShowFishery = true, Toasts = ToastMode.BLOCK)]
    public static readonly Template<BossHuntMinigameWindow> Window = new(
        "hunt/battle",
        ui =>
        {
            ui.Place(Fill);
            var blende = ui.Button(Fill, Colour.White with { A = 0 });
            blende.ClickSound = null;
            var message = MinigameWindowLayout.Praise(ui.Child("Praise"));
            message.textContent.Node.Place(Top(120).Wide(1400).Up(-190));
            var warnings = MinigameWindowLayout.Warnings(ui, message);
            warnings.Node.SiblingIndex = 0;
            var water = ui.Button(Fill, Colour.White with { A = 0 });
            water.ClickSound = null;
            ui.FightPanels(FightStage.Fighting);
            var damage = ui.Child("Damage of the boss");
            var kill = ui.Button(Spot(0, 1, 200, 60).Inset(30, 30, 0, 0), Skin.Grey, "hunt.kill");
            return new()
            {
                minigameAnimatorElement = warnings,
                comboGratificationMessage = message,
                biteElement = MinigameWindowLayout.Bite(ui),
                moveElement = MinigameWindowLayout.Move(ui.Child("Moves")),
                takenDamageElement = damage.Add(
                    new BossHuntMinigameTakenDamageElement { fishTakenDamage = MinigameWindowLayout.Damage(damage) }
                ),
                comboElement = MinigameWindowLayout.Combo(ui),
                tensionElement = MinigameWindowLayout.Reel(ui, water),
                bossHpElement = ui.Put(BossHuntMinigameBossHpElement.Element, Top(132).Wide(1120).Up(-22)),
                water = water,
                blende = blende,
                killBossButton = kill,
            };
        }
    )
    {
        Open = BossHuntExamples.Fight(wins: true),
    };
}
