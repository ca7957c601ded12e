using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>The next reward that does not need luck, and how far it is.</summary>
public sealed class SurePanel : Component
{
    public required SimpleRewardElement reward;
    public required Label title;
    public required Label left;
    public required Bar bar;
    public required Label progress;

    /// <summary>To those that come after it.</summary>
    public required TkButton all;

    public void Tell(float done, int of)
    {
        bar.Value = of > 0 ? done / of : 0;
        progress.Text = $"{(int)done} / {of}";
    }
}

public static class SurePanels
{
    public static SurePanel SurePanel(this Node ui, string heading)
    {
        var panel = ui.Panel(Fill, Skin.Panel);
        panel.Phrase(Top(50).Up(-14), Skin.Text.Value.In(Skin.Sun), heading);
        panel.Rays(Spot(.5f, 1, 300, 300).Up(-34));
        var thing = panel.Child(Spot(.5f, 1, 170, 170).Up(-92), "Reward");
        thing.Add(new HitBox());
        var bar = panel.Bar(Bottom(40).Inset(28, 0, 110, 0).Up(34), Skin.Gold);
        return panel.Node.Add(
            new SurePanel
            {
                reward = thing.Add(
                    new WheelRewardElement
                    {
                        icon = thing.IconElement(Fill),
                        amountText = thing.Text(Bottom(54).Wide(170).Up(-16), Skin.Text.Heading.Edged()),
                        button = thing.Add(new TkButton { ClickSound = null }),
                    }
                ),
                title = panel.Text(Bottom(48).Inset(20, 0, 20, 0).Up(134), Skin.Text.Value),
                left = panel.Text(Bottom(38).Inset(20, 0, 20, 0).Up(92), Skin.Text.Label),
                bar = bar,
                progress = bar.Text(Fill, Skin.Text.Small.Edged()),
                all = panel.RoundButton(Spot(1, 0, 68, 68).Inset(0, 0, 24, 20), "gift"),
            }
        );
    }
}
