using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>
/// Makes the lure on the line better between two casts. A better one brings heavier fish at once, so it is offered as soon
/// as it can be paid.
/// </summary>
public sealed class MatchUpgradeElement : Component
{
    public required TkButton button;
    public required Label price;

    /// <summary>This kind of match allows it.</summary>
    public bool IsAllowed { get; set; } = true;

    public static MatchUpgradeElement Build(INode ui, At at)
    {
        var button = ui.Button(at, Skin.Green);
        button.Icon(Left(46).High(46).Along(20), "up");
        button.Icon(Left(46).High(46).Along(72), "coin");
        return button.Node.Add(
            new MatchUpgradeElement
            {
                button = button,
                price = button.Text(Fill.Inset(124, 0, 18, 6), Skin.Text.Button.Sized(36).ToLeft),
            }
        );
    }

    /// <summary>Gone where there is nothing to be had.</summary>
    public void Offer(Game game, LureModel? lure)
    {
        var cost =
            IsAllowed
            && lure is { UpgradeableStatus: UpgradeableStatus.UPGRADEABLE, IsMysteriousLure: false }
            && lure.NextUpgrade?.UpgradePrice.DefaultPrice is { } next
            && game.ShopManager.HasResources(next)
                ? next.Price
                : (int?)null;
        Node.Active = cost is not null;
        price.Text = DuelSideElement.Figures(cost ?? 0);
    }

    /// <param name="onDone">Called when the lure has become better, and not when it has not.</param>
    public void Buy(Game game, LureModel? lure, Action onDone)
    {
        if (lure is null || game.LureManager.WaitingForUpgradeReply)
            return;
        // It may have become better elsewhere since it was offered.
        if (lure.UpgradeableStatus != UpgradeableStatus.UPGRADEABLE)
        {
            Offer(game, lure);
            return;
        }
        game.LureManager.UpgradeLure(
            lure,
            () =>
            {
                Sound.PlaySoundEffect(SoundName.LURE_UPGRADE);
                onDone();
                Offer(game, lure);
            },
            () => Offer(game, lure)
        );
    }
}
