namespace Tarnhook.Rendering;

/// <summary>Shortcuts for layouts.</summary>
public static class RenderingBuilders
{
    extension(INode ui)
    {
        /// <summary>The bow of the boat, in what a scene holds.</summary>
        public BoatView Boat() => ui.Child(BoatView.Place, "Boat").Add(new BoatView());

        /// <summary>A place where a fish, a lure or a rod is shown.</summary>
        public ModelDisplay Model(At at) => ui.Child(at, "Model").Add(new ModelDisplay());
    }
}
