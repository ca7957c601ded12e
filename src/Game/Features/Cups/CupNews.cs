using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Cups;

/// <summary>What there is to know about a cup: a sentence now and then, each time the next one.</summary>
public sealed class CupNews : Component
{
    const float ToRead = 7,
        Fading = .4f;

    Label? line;

    /// <summary>Where it is seen.</summary>
    public required Node Strip { get; init; }

    public void Play(CupNewsContentModel news)
    {
        if (news.Messages.Count == 0)
            return;
        line ??= Strip.Text(Fill, Skin.Text.Value.Sized(28).Edged());
        Sequence.Run(line, Step.Fade(line.Node, 0, 0), Step.Wait(news.Delay), Step.Call(() => Tell(news, 0)));
    }

    void Tell(CupNewsContentModel news, int message)
    {
        line!.Text = Phrasel.GetPhrasel(news.Messages[message]);
        Sequence.Run(
            line,
            Step.Fade(line.Node, 1, Fading),
            Step.Wait(ToRead),
            Step.Fade(line.Node, 0, Fading),
            Step.Wait(news.Interval),
            Step.Call(() => Tell(news, (message + 1) % news.Messages.Count))
        );
    }
}
