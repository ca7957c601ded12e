using System.Numerics;
using static Tarnhook.Engine.At;

namespace Tarnhook.Engine.Tests;

public class PictureTests
{
    sealed class Card : Component
    {
        public required Label title;
    }

    static readonly Template<Card> Cards = new(
        "test/card",
        ui =>
        {
            ui.Place(Centre(860, 400));
            ui.Add(
                new Box
                {
                    Tint = Colour.Hex("#1B5468"),
                    Radius = 30,
                    Border = 4,
                    BorderColour = Colour.Hex("#061A23"),
                }
            );
            var bar = ui.Box(Top(80).Inset(20, 20, 20, 0), Colour.Hex("#2596BA"));
            bar.Radius = 20;
            var title = bar.Text(
                Fill,
                new TextStyle
                {
                    Size = 48,
                    Bold = true,
                    Outline = 4,
                },
                "Northern Pike"
            );
            ui.Text(
                Fill.Inset(40, 120, 40, 30),
                new TextStyle { Size = 30, Align = new Vector2(0, 1) },
                "It waits between the reeds, and takes the lure when it falls. A long sentence that has to be broken into some lines to fit the width of this card."
            );
            return new Card { title = title };
        }
    );

    [Fact]
    public void A_template_is_drawn_without_a_display()
    {
        string file = Path.Combine(Path.GetTempPath(), $"tarnhook-{Environment.ProcessId}.png");
        Headless.Png(Cards, file, c => c.title.Text = "Zander");
        Assert.True(new FileInfo(file).Length > 5000);
        File.Delete(file);
    }
}
