using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Rewards: <c>panel.Put(RewardElements.List, Fill)</c>.</summary>
public static class RewardElements
{
    /// <summary>One reward, for an <see cref="Features.Rewards.IPackElementModel"/>.</summary>
    public static readonly Template<CompositeRewardElement> Element = new(
        "shared/reward",
        ui =>
        {
            ui.Place(Centre(180, 200));
            var tile = ui.Tile(Fill, Skin.Tile);
            tile.ClickSound = null;
            var icon = tile.IconElement(Fill.Inset(20, 14, 20, 52));
            var label = tile.Badge(Spot(1, 1, 34, 34).Inset(0, -8, -8, 0), "");
            return new()
            {
                icon = icon,
                button = tile,
                amountText = tile.Text(Bottom(46).Inset(12, 0, 12, 0).Up(6), Skin.Text.Value.Edged()),
                claimAnimation = ui.Sequence(
                    Step.Scale(tile, 1.18f, .12f, Curve.EaseOut),
                    Step.Scale(tile, 1, .2f, Curve.OutBack)
                ),
                labelStateSwitch = ui.Switch("None", "SkillTree", "Vip", "Duplicate", "Coupon", "Draft", "Subscription")
                    .Show(label.Node.Parent!, "SkillTree", "Vip", "Duplicate", "Coupon", "Draft", "Subscription"),
            };
        }
    );

    /// <summary>A row in the middle of its place, for a <see cref="RewardListController"/>.</summary>
    public static readonly Template<RewardListView> List = new(
        "shared/reward-list",
        ui =>
        {
            ui.Place(Centre(1000, 200));
            ui.Add(new HorizontalGroup { Spacing = 20, Align = new(.5f, .5f) });
            return new() { rewardElement = Element, rewardsContainer = ui.Add(new LayoutGroupViewContainer()) };
        }
    );
}
