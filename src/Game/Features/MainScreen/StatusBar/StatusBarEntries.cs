using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>The entries of a status bar: a picture, an amount, and a plus where more can be had.</summary>
static class StatusBarEntries
{
    extension(Node bar)
    {
        /// <summary>One button, however many parts it has.</summary>
        public SingleResourceView Resource(float width)
        {
            var pill = bar.Pill(Centre(width, 56), "");
            var plus = pill.Plus!.Node;
            plus.Remove(pill.Plus);
            return pill.Node.Add(
                new SingleResourceView
                {
                    resourceAmountText = pill.Value,
                    icon = pill.Icon.Node.Add(new LoadableImage()),
                    plus = plus,
                    button = pill.Button(Fill, Colour.White with { A = 0 }),
                }
            );
        }
    }
}
