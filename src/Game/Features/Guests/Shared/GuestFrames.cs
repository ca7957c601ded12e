using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>The frame of a guest's window: as any other, but the money is that which he takes, and whoever leaves takes his winnings with him.</summary>
/// <param name="Above">Over everything else, for what flies.</param>
public sealed record GuestFrame(
    Node Stage,
    Node Room,
    TkButton Close,
    Label Title,
    CurrencyPanelView Money,
    GroundFace Ground
)
{
    public Node Above => Stage.Find("Above")!;
}

public static class GuestFrames
{
    extension(INode ui)
    {
        public GuestFrame GuestWindow(string titleKey = "", Ground ground = Ui.Shared.Ground.Deck)
        {
            var place = ui.Ground(Fill, ground);
            var stage = ui.Stage();
            var room = stage.Child(Fill.Inset(36, 122, 36, 30), "Room");
            var close = stage.RoundButton(Spot(0, 1, 80, 80).Inset(28, 26, 0, 0), "back");
            var title = stage.Says(Spot(0, 1, 760, 80).Inset(134, 26, 0, 0), Skin.Text.Title.ToLeft.Edged(), titleKey);
            var money = stage.Put(Currencies.Panel, Spot(1, 1, 800, 56).Inset(0, 38, 46, 0));
            money.closeButton = close;
            stage.Child(Fill, "Above");
            return new(stage, room, close, title, money, place);
        }

        /// <summary>Where the guest stands; his window says who he is.</summary>
        public GuestFigure Guest(At at) => ui.Child(at, "Guest").Add(new GuestFigure());
    }
}
