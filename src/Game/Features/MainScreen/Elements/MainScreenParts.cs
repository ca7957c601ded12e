using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>Parts that several elements of the main screen have.</summary>
static class MainScreenParts
{
    extension(INode ui)
    {
        /// <summary>
        /// A button without a plate. The thing that lies there is built into its own node, and shrinks a little when it is
        /// pressed.
        /// </summary>
        public (TkButton Button, Node Thing) Thing(At at)
        {
            var button = ui.Button(at, Colour.White with { A = 0 });
            var thing = button.Child(Fill, "Thing");
            button.stateSwitch = button
                .Node.Add(new TarnhookStateSwitch("normal", "disabled", "pressed", "longpressed"))
                .Change(thing, t => t.Scale.X, (t, size) => t.Scale = new(size), Blends.Number, 1, ("pressed", .94f));
            return (button, thing);
        }

        /// <summary>A red badge with a number, gone while that is 0.</summary>
        public NotificationElement Notification(At at)
        {
            var label = ui.Badge(at);
            var badge = label.Node.Parent!;
            return ui.Node.Add(
                new NotificationElement
                {
                    notificationText = label,
                    graphicRoot = badge,
                    // Beyond that nobody counts: it only shouts.
                    maxValue = 9,
                }
            );
        }
    }
}
