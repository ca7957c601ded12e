using Tarnhook.Engine;

namespace Tarnhook.Framework.Mvc;

/// <summary>How layouts say in which way a window comes and goes.</summary>
public static class WindowMotion
{
    sealed class Shows(Sequence sequence) : ShowAnimation
    {
        public override Task RunAsync() => sequence.PlayAsync();
    }

    sealed class Hides(Sequence sequence) : HideAnimation
    {
        public override Task RunAsync() => sequence.PlayAsync();
    }

    extension(INode ui)
    {
        /// <summary>Plays when the window of this root opens; its input waits for the end.</summary>
        public Sequence Opens(params Step[] steps)
        {
            var sequence = ui.Add(new Sequence(steps));
            ui.Add(new Shows(sequence));
            return sequence;
        }

        /// <summary>Plays when the window of this root closes, before it goes.</summary>
        public Sequence Closes(params Step[] steps)
        {
            var sequence = ui.Add(new Sequence(steps));
            ui.Add(new Hides(sequence));
            return sequence;
        }
    }
}
