using System.Globalization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>On a button that casts again: which helpers that uses up, and how many of each are left.</summary>
public sealed class HelpersAlong : BaseElement<MinigameModel>
{
    const float Size = 40;

    /// <summary>More of them don't fit on the button.</summary>
    const int Most = 4;

    static readonly PanelLook plate = Skin.Tile with { Radius = 999, Edge = 0, Shadow = 0 };

    public required IReadOnlyList<(Node Node, LoadableImage Icon, Label Left)> helpers;

    /// <summary>Over the upper edge of the button, at its end.</summary>
    public static HelpersAlong Build(Node button)
    {
        var ui = button.Panel(Spot(1, 1, Size, Size).Turn(1, .5f).Inset(0, -26, 18, 0), plate);
        ui.Add(
            new HorizontalGroup
            {
                Padding = new(10, 0, 12, 0),
                Spacing = 6,
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        ui.Add(new FitContent { Width = true });
        return ui.Add(new HelpersAlong { helpers = [.. Enumerable.Range(0, Most).Select(_ => Helper(ui))] });
    }

    static (Node Node, LoadableImage Icon, Label Left) Helper(Node ui)
    {
        var helper = ui.Child(Fill, "Helper");
        helper.Add(new LayoutItem { Preferred = new(66, Size) });
        return (helper, helper.Image(Left(32).High(32)), helper.Text(Fill.Inset(36, 0, 0, 0), Skin.Text.Small.ToLeft));
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        var used = Game.Instance.MultiFishingManager.PriceOf(newModel).Take(Most).ToList();
        Node.Active = used.Count > 0;
        foreach (var (place, (node, icon, left)) in helpers.Index())
        {
            node.Active = place < used.Count;
            if (place >= used.Count)
                continue;
            icon.Setup(used[place].Helper.IconFor(false)?.ToDefaultEntry());
            left.Text = used[place].Helper.Amount.ToString(CultureInfo.CurrentCulture);
        }
    }
}
