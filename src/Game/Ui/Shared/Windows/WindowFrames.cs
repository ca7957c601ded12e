using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>What every window that fills the screen has.</summary>
/// <param name="Stage">The whole window.</param>
/// <param name="Room">What is free below the title.</param>
public sealed record WindowFrame(Node Stage, Node Room, TkButton Close, Label Title, GroundFace Ground)
{
    /// <summary>Where the window has more than coins and pearls to show.</summary>
    public Wallet? Wallet { get; init; }
}

/// <summary>The frames of windows, for layouts: the first line of each.</summary>
public static class WindowFrames
{
    /// <summary>All that lies over the water comes up from so far below when a window opens.</summary>
    const float Rise = 50;

    extension(INode ui)
    {
        /// <summary>A place: <c>ui.Ground(Fill, Ground.Wood)</c>.</summary>
        public GroundFace Ground(At at, Ground ground, float radius = 0) =>
            ui.Child(at, "Ground").Add(new GroundFace(ground) { Radius = radius });

        /// <summary>A place, a way back, a title, the player's money.</summary>
        /// <param name="folded">More resources, in a list that folds out beside the money.</param>
        public WindowFrame FullWindow(
            string titleKey,
            Ground ground = Shared.Ground.Deep,
            Func<Game, DropDownModel?>? folded = null
        )
        {
            var place = ui.Ground(Fill, ground);
            var stage = ui.Stage();
            var close = stage.RoundButton(Spot(0, 1, 80, 80).Inset(28, 26, 0, 0), "back");
            var title = stage.Says(Spot(0, 1, 700, 80).Inset(134, 26, 0, 0), Skin.Text.Title.ToLeft.Edged(), titleKey);
            var room = stage.Child(Fill.Inset(36, 122, 36, 30), "Room");
            // It folds out over the room.
            var purse = Spot(1, 1, 800, 56).Inset(0, 38, 46, 0);
            ui.Opens(
                Step.Anchored(stage, new(0, -Rise), 0),
                Step.Fade(stage, 0, 0),
                Step.Anchored(stage, default, .2f, Curve.EaseOut),
                Step.Join(Step.Fade(stage, 1, .14f))
            );
            if (folded is null)
                stage.Money(purse);
            return new(stage, room, close, title, place)
            {
                Wallet = folded is null ? null : stage.Wallet(purse, folded),
            };
        }

        /// <summary>
        /// Hides the head of the window below, for those that show money or a line of text there: it stands elsewhere.
        /// </summary>
        public void HeadShade()
        {
            var head = ui.Box(Top(230), Colour.White);
            var shade = Skin.Shade with { A = .96f };
            (head.Ramp, head.RampAngle) = (new((0, shade), (.55f, shade), (1, shade with { A = 0 })), -90);
            head.CatchesPointer = false;
        }

        /// <summary>A panel with a title over a shade; it pops up.</summary>
        /// <param name="closesOutside">A press beside the panel closes it, too: for what is only looked at.</param>
        /// <param name="face">What it is about is seen in this place, and the title stands on it.</param>
        /// <param name="head">For lists and texts: the place that only rises over the upper edge.</param>
        /// <param name="thing">An icon at the corner of that, for what it is about.</param>
        public PopupPanel PopupWindow(
            At at,
            string titleKey = "",
            bool closesOutside = false,
            Ground? face = null,
            Ground head = Shared.Ground.Water,
            string thing = ""
        )
        {
            var shade = ui.Box(Fill, Skin.Shade);
            var stage = ui.Stage();
            var popup = face is { } place
                ? stage.Popup(at, titleKey, place)
                : stage.Popup(at.Up(-PopupPanel.Above / 2), titleKey, head, thing);
            if (closesOutside)
                shade.Node.Add(new TkButton { ClickSound = null }).OnClick.AddListener(popup.Close.Press);
            ui.PopsUp(popup);
            return popup;
        }

        /// <summary>A plain plate over a shade: for questions and errors, and for whatever is only typed or chosen.</summary>
        public PopupPanel QuestionWindow(At at, string titleKey = "")
        {
            ui.Box(Fill, Skin.Shade);
            var popup = ui.Stage().Popup(at, titleKey);
            ui.PopsUp(popup);
            return popup;
        }
    }
}
