/*
 * Gives the gallery pages one palette, three text styles and extension methods that lay out
 * captioned samples. A page calls Grid for the layout, then Cell on that grid for a sample, and
 * draws into the node that Cell returns. Press turns both a click and a submit into one delegate
 * call.
 */
using Tarnhook.Engine;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>Colours, text styles and small parts that the pages share.</summary>
static class Look
{
    public static readonly Colour Ink = Colour.Hex("#061A23"),
        Deep = Colour.Hex("#082632"),
        Panel = Colour.Hex("#1B5468"),
        Well = Colour.Hex("#04182199"),
        Cream = Colour.Hex("#FFF6E0"),
        Quiet = Colour.Hex("#A9CBD0"),
        Red = Colour.Hex("#EC4A24"),
        Green = Colour.Hex("#62AC2E"),
        Blue = Colour.Hex("#2596BA"),
        Gold = Colour.Hex("#FFC23C");

    /// <summary>
    /// Static fields are set in the order they stand, and these styles read Cream and Quiet, so
    /// they must stay below the colours.
    /// </summary>
    public static readonly TextStyle Text = new() { Size = 28, Colour = Cream },
        Note =
            new()
            {
                Size = 22,
                Colour = Quiet,
                Align = new(0, 1),
            },
        Caption =
            new()
            {
                Size = 22,
                Colour = Quiet,
                Align = new(0.5f, 0),
            };

    /// <summary>A cell with a caption at its foot; what is shown goes into the node returned.</summary>
    public static Node Cell(this INode grid, string caption)
    {
        var cell = grid.Box(Centre(100, 100), Well);
        cell.Radius = 22;
        cell.Text(Bottom(44).Inset(8, 0, 8, 10), Caption with { MinSize = 12 }, caption);
        // The inset of 56 at the foot clears the caption's strip of 44 with 12 to spare; a taller
        // caption needs a larger inset here.
        return cell.Child(Fill.Inset(24, 24, 24, 56));
    }

    public static Node Grid(this INode page, At at, float width, float height)
    {
        var grid = page.Child(at, "Grid");
        grid.Add(new GridGroup { CellSize = new(width, height), Spacing = new(20) });
        return grid;
    }
}

/// <summary>The least that makes something a button.</summary>
sealed class Press : Component, IPointerClick, ISubmit
{
    public required Action Pressed { get; init; }

    public void PointerClick(PointerEvent e) => Pressed();

    public void Submit(PointerEvent e) => Pressed();
}
