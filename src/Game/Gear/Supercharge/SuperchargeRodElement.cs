using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>How strong a charged rod is, and how long it still is; hidden for any other.</summary>
public sealed class SuperchargeRodElement : BaseElement<RodModel>
{
    public required Label dreamFishingChance;
    public required TimerTextCanvas timer;
    public required Node running;

    /// <summary>What is left of it.</summary>
    public required Bar progressBar;

    /// <summary>At its end: the part that a subscription has added.</summary>
    public required Box additionalProgress;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        running.Active = Model.IsSupercharged;
        if (Model.SuperchargedRodModel is not { } charge)
            return;
        timer.Setup(charge.EndTime);
        dreamFishingChance.Text = charge.ChanceText;
        float left = Math.Clamp(charge.EndTime.TimeToEnd / charge.Duration, 0, 1),
            added = Game.Instance.SubscriptionsManager.SuperchargeTimeIncrease;
        progressBar.Value = left;
        additionalProgress.Node.Active = added > 0;
        additionalProgress.Node.AnchorBetween(left * (1 - added), left);
    }

    public static readonly Template<SuperchargeRodElement> Strip = new(
        "gear/supercharged",
        ui =>
        {
            ui.Place(Centre(400, 56));
            var strip = ui.Panel(Fill, Skin.Label);
            strip.Icon(Left(40).High(40).Along(8), "energy");
            var bar = strip.Bar(Bottom(10).Inset(56, 0, 20, 0).Up(5), Skin.Blue);
            return new()
            {
                running = strip.Node,
                progressBar = bar,
                additionalProgress = bar.Box(Fill.Inset(0, 2, 0, 2), Skin.Gold.Body),
                dreamFishingChance = strip.Text(Fill.Inset(56, 0, 130, 12), Skin.Text.Small.Sized(26).ToLeft),
                timer = strip.Put(Countdowns.Text, Right(120).High(36).Along(-10).Up(6)),
            };
        }
    );
}
