using static Tarnhook.Engine.Step;

namespace Tarnhook.Ui.Shared;

/// <summary>How popups come and go.</summary>
public static class PopupMotion
{
    extension(INode window)
    {
        /// <summary>The panel grows into its place when the window opens, and shrinks away when it closes.</summary>
        public void PopsUp(INode panel)
        {
            window.Opens(
                Call(Swoosh),
                Scale(panel.Node, .9f, 0),
                Fade(panel.Node, 0, 0),
                Scale(panel.Node, 1, .22f, Curve.OutBack),
                Join(Fade(panel.Node, 1, .12f))
            );
            window.Closes(Call(Swoosh), Scale(panel.Node, .9f, .14f, Curve.EaseIn), Join(Fade(panel.Node, 0, .14f)));
        }
    }

    static void Swoosh() => Sound.PlaySoundEffect(SoundName.SWOOSH_1);
}
