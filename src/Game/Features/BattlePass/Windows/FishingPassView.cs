using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BattlePass;

/// <summary>Beside the bar of a fishing pass: stars that still count today, and the reward at its end.</summary>
public sealed class FishingPassView : BaseUpdatableView<BattlePassModel>
{
    public required CompositeRewardElement featuredReward;
    public required LoadableImage energyIcon;
    public required Label capacityValue;
    public required Bar capacityBar;
    public required TimerTextCanvas refillTimer;
    public required Node refill;

    [States("on", "off")]
    public required TarnhookStateSwitch hasCapacityStateSwitch;

    public static readonly Template<FishingPassView> Panel = new(
        "battle-pass/stars",
        ui =>
        {
            ui.Place(Centre(530, 820));
            var today = ui.Panel(Top(400), Skin.Panel);
            today.Phrase(Top(80).Inset(30, 26, 30, 0), Skin.Text.Label with { Wrap = true }, "pass.stars.today");
            var bar = today.Bar(Top(40).Inset(40, 0, 40, 0).Up(-216), Skin.Gold);
            var refill = today.Child(Bottom(90).Inset(40, 0, 40, 0).Up(26), "Refill");
            refill.Phrase(Top(40), Skin.Text.Small, "pass.stars.refill");
            var last = ui.Panel(Fill.Inset(0, 416, 0, 0), Skin.Panel with { Nets = false });
            last.Phrase(Top(60).Inset(20, 20, 20, 0), Skin.Text.Label, "pass.stars.last");
            return new()
            {
                energyIcon = today.Image(Spot(.5f, 1, 84, 84).Up(-110)),
                capacityBar = bar,
                capacityValue = bar.Text(Fill, Skin.Text.Small.Edged()),
                refill = refill,
                refillTimer = refill.Put(Countdowns.Text, Bottom(40).Wide(200)),
                hasCapacityStateSwitch = ui.Switch("on", "off").Show(today, "on"),
                featuredReward = last.Put(RewardElements.Element, Spot(.5f, .5f, 180, 200).Up(-20)),
            };
        }
    );

    public override void OnModelUpdated()
    {
        energyIcon.Setup(Model.Content.EnergyIcon.ToDefaultEntry());
        hasCapacityStateSwitch.Show(Model.HasCapacity);
        capacityBar.Value = (float)Model.Value / Math.Max(1, Model.Capacity);
        capacityValue.Text = Model.CapacityText;
        refill.Active = Model.NextFillUpIn is not null;
        if (Model.NextFillUpIn is { } full)
            refillTimer.Setup(full);
        var featured = Model.FeaturedThreshold?.Reward.FirstPackElement;
        featuredReward.Node.Active = featured is not null;
        if (featured is not null)
            featuredReward.Setup(ModelHandlers.PackModelHandlerInstance.Convert(featured));
    }
}
