using System.Numerics;
using Tarnhook.Assets;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Vip;

/// <summary>One thing that a card makes better: "+5%", "for a catch".</summary>
public sealed record CardGain(ILoadEntry Icon, string Figure, string Label);

/// <summary>An embossed card of metal, as members and guests of honour carry it. Its size is that of its picture.</summary>
public sealed class MetalCard : Component
{
    public const float Width = 420,
        Height = 658;
    const int MostGains = 3;

    /// <summary>The metals, each with the colour of what is engraved in it.</summary>
    static readonly Dictionary<string, Colour> engraved = new()
    {
        ["bronze"] = Colour.Hex("#3A1405"),
        ["silver"] = Colour.Hex("#2E3D45"),
        ["gold"] = Colour.Hex("#522A02"),
        ["sea"] = Colour.Hex("#06372E"),
        ["ruby"] = Colour.Hex("#400803"),
        ["tin"] = Colour.Hex("#1E2B32"),
    };

    public required Picture Face { get; init; }
    public required Label Title { get; init; }

    /// <summary>How long it lasts.</summary>
    public required Label Time { get; init; }

    /// <summary>In its place, where it runs out.</summary>
    public required TimerTextCanvas TimeLeft { get; init; }
    public required IReadOnlyList<(Node Place, LoadableImage Icon, Label Figure, Label Label)> Gains { get; init; }

    Art? art;

    /// <param name="metal">bronze, silver, gold, sea, ruby or tin.</param>
    public void Show(string metal, string title, IReadOnlyList<CardGain> gains)
    {
        if (art is not null)
            AssetFiles.Release(art);
        Face.Art = art = AssetFiles.Load<Art>("ui/card-" + metal);
        Title.Text = title;
        foreach (var (place, slot) in Gains.Index())
        {
            slot.Place.Active = place < gains.Count;
            if (!slot.Place.Active)
                continue;
            slot.Icon.Setup(gains[place].Icon);
            slot.Figure.Text = gains[place].Figure;
            slot.Label.Text = gains[place].Label;
        }
        foreach (
            var text in Gains
                .SelectMany(gain => new[] { gain.Figure, gain.Label })
                .Concat([Title, Time, TimeLeft.Get<Label>()!])
        )
            text.Style = text.Style with { Colour = engraved[metal] };
    }

    protected override void WhenFreed()
    {
        base.WhenFreed();
        if (art is not null)
            AssetFiles.Release(art);
    }

    internal static MetalCard Build(Node ui)
    {
        // The lower edge of an engraving catches the light.
        static TextStyle Engraved(TextStyle style) =>
            style with
            {
                Shadow = new Vector2(1, -1.6f),
                ShadowColour = Colour.White with { A = .6f },
            };

        var face = ui.Picture(Fill);
        (face.Mode, face.CatchesPointer, face.Effect) = (PictureMode.Contain, false, PaintEffect.Raised);
        var row = ui.Child(Bottom(180).Inset(20, 0, 20, 0).Up(38), "Gains");
        row.Add(
            new HorizontalGroup
            {
                Spacing = 4,
                Align = new(.5f, .5f),
                ControlWidth = true,
                ExpandWidth = true,
            }
        );
        var gains = new (Node, LoadableImage, Label, Label)[MostGains];
        for (var i = 0; i < MostGains; i++)
        {
            var gain = row.Child(Centre(120, 180), "Gain");
            gains[i] = (
                gain,
                gain.Image(Spot(.5f, 1, 70, 70)),
                gain.Text(Top(46).Up(-72), Engraved(Skin.Text.Value.Sized(38))),
                gain.Text(
                    Top(62).Inset(2, 116, 2, 0),
                    Engraved(Skin.Text.Small.Sized(24)) with
                    {
                        Wrap = true,
                        Align = new(.5f, 1),
                    }
                )
            );
        }
        var time = Top(36).Inset(44, 402, 44, 0);
        var left = ui.Text(time, Engraved(Skin.Text.Value.Sized(28)));
        left.Node.Active = false;
        return ui.Add(
            new MetalCard
            {
                Face = face,
                Title = ui.Text(Top(64).Inset(44, 344, 44, 0), Engraved(Skin.Text.Heading.Sized(48))),
                Time = ui.Text(time, Engraved(Skin.Text.Value.Sized(28))),
                TimeLeft = left.Node.Add(new TimerTextCanvas { includeSeconds = false }),
                Gains = gains,
            }
        );
    }
}

static class MetalCards
{
    public static MetalCard MetalCard(this INode ui, At at) => Vip.MetalCard.Build(ui.Child(at, "Card"));
}
