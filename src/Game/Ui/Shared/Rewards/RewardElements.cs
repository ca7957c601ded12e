using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Rewards: <c>panel.Put(RewardElements.List, Fill)</c>.</summary>
public static class RewardElements
{
    /// <summary>Where a reward comes from, and how that is called.</summary>
    static readonly (string State, string Key)[] labels =
    [
        ("None", ""),
        ("SkillTree", "reward.fromSkill"),
        ("Vip", "reward.fromVip"),
        ("Duplicate", "reward.duplicate"),
        ("Coupon", "reward.fromCoupon"),
        ("Draft", "reward.draft"),
        ("Subscription", "reward.fromSubscription"),
    ];

    /// <summary>One reward, for an <see cref="Features.Rewards.IPackElementModel"/>.</summary>
    public static readonly Template<CompositeRewardElement> Element = new(
        "shared/reward",
        ui =>
        {
            ui.Place(Centre(180, 200));
            var tile = ui.Tile(Fill, Skin.Tile);
            tile.ClickSound = null;
            var icon = tile.IconElement(Fill.Inset(20, 14, 20, 52));
            var plate = tile.Panel(Top(36).Inset(14, 0, 14, 0).Up(16), Skin.Label).Node;
            var label = plate.Text(Fill.Inset(10, 0, 10, 0), Skin.Text.Small);
            return new()
            {
                icon = icon,
                button = tile,
                amountText = tile.Text(Bottom(46).Inset(12, 0, 12, 0).Up(6), Skin.Text.Value.Edged()),
                claimAnimation = ui.Sequence(
                    Step.Scale(tile, 1.18f, .12f, Curve.EaseOut),
                    Step.Scale(tile, 1, .2f, Curve.OutBack)
                ),
                labelStateSwitch = ui.Switch([.. labels.Select(l => l.State)])
                    .Show(plate, [.. labels.Skip(1).Select(l => l.State)])
                    .Change(
                        label.Node.Add(new PhraselText()),
                        t => t.TranslationId,
                        (t, key) => t.TranslationId = key,
                        null,
                        "",
                        labels
                    ),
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
