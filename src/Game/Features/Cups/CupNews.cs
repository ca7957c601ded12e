using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Cups;

/// <summary>What there is to know about a cup, in a line that wanders past now and then.</summary>
public sealed class CupNews : Component
{
    /// <summary>Units a second.</summary>
    const float Speed = 100;

    Label? line;

    /// <summary>Where it is seen.</summary>
    public required Node Strip { get; init; }

    public void Play(CupNewsContentModel news)
    {
        if (news.Messages.Count == 0)
            return;
        line ??= Strip.Text(Left(0), Skin.Text.Label.ToLeft);
        line.Text = string.Join("\u2003·\u2003", news.Messages.Select(key => Phrasel.GetPhrasel(key)));
        float width = line.Measure().X,
            room = Strip.Size.X;
        line.Node.SizeDelta = new(width, 0);
        line.Node.AnchoredPosition = new(room, 0);
        Sequence.Run(Node, Step.Wait(news.Delay), Step.Call(() => Pass(width, room, news.Interval)));
    }

    void Pass(float width, float room, float interval)
    {
        line!.Node.AnchoredPosition = new(room, 0);
        Sequence.Run(
            Node,
            Step.Anchored(line.Node, new(-width, 0), (width + room) / Speed, Curve.Line),
            Step.Wait(interval),
            Step.Call(() => Pass(width, room, interval))
        );
    }
}
