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

    /// <param name="of">0 when there is no other one ahead.</param>
    public void Tell(float done, int of)
    {
        bar.Value = of > 0 ? done / of : 1;
        progress.Text = of > 0 ? $"{(int)done} / {of}" : $"{(int)done}";
    }
}

public static class SurePanels
{
    public static SurePanel SurePanel(this Node ui, string heading)
    {
        var panel = ui.Child(Fill, "Sure");
        panel.Phrase(Top(44), Skin.Text.Value.In(Skin.Sun).Edged(), heading);
        var thing = panel.Child(Spot(.5f, 1, 136, 136).Up(-44), "Reward");
        thing.Add(new HitBox());
        var bar = panel.Bar(Bottom(38).Inset(44, 0, 84, 0).Up(8), Skin.Gold);
        return panel.Add(
            new SurePanel
            {
                reward = thing.Add(
                    new WheelRewardElement
                    {
                        icon = thing.IconElement(Fill),
                        amountText = thing.Text(Bottom(50).Wide(200).Up(10).Along(40), Skin.Text.Heading.Edged()),
                        button = thing.Add(new TkButton { ClickSound = null }),
                    }
                ),
                title = panel.Text(Bottom(38).Up(89), Skin.Text.Value.Sized(30).Edged()),
                left = panel.Text(Bottom(36).Up(54), Skin.Text.Label.In(Skin.Cream).Edged()),
                bar = bar,
                progress = bar.Text(Fill, Skin.Text.Small.Edged()),
                all = panel.RoundButton(Spot(1, 0, 62, 62).Inset(0, 0, 6, 0), "gift"),
            }
        );
    }
}
