using Tarnhook.Assets;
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

    /// <summary>This kind of match allows it; in others the button tells about the lure.</summary>
    public bool IsAllowed { get; set; } = true;

    public static MatchUpgradeElement Build(INode ui, At at)
    {
        var button = ui.Button(at, Skin.Green);
        var (coin, price) = Prices.Row(button, "upgrade.button", Skin.Text.Button.Edged(Skin.Green.Deep).Sized(34));
        coin.Setup(LoadEntry.CreateFromResource("icons/coin"));
        return button.Node.Add(new MatchUpgradeElement { button = button, price = price });
    }

    /// <summary>Gone where there is nothing to be had. A price that he lacks is red, and leads to where it is had.</summary>
    public void Offer(Game game, LureModel? lure)
    {
        var cost = game.LureManager.GetOffer(lure);
        Node.Active = cost is not null;
        if (cost is null)
            return;
        price.Text = DuelSideElement.Figures(cost.Price);
        price.Tint = game.ShopManager.HasResources(cost) ? Colour.White : Prices.Lacking;
    }

    /// <param name="onDone">Called when the lure has become better, and not when it has not.</param>
    public void Buy(Game game, LureModel? lure, Action onDone)
    {
        if (lure is null || game.LureManager.WaitingForUpgradeReply)
            return;
        if (!IsAllowed)
        {
            CanvasWindow.GetActiveEventSink()?.Invoke("Event_LureInfo", lure);
            return;
        }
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
