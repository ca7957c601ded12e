namespace Tarnhook.Ui.Shared;

/// <summary>Lists that are longer than their room.</summary>
public static class PagedLists
{
    /// <summary>Rests on whole rows when its room is some of them high.</summary>
    public static ViewContainer Paged(this ViewContainer list)
    {
        var anchor =
            list.Node.Get<ViewContainerAnchor>() ?? list.Node.Add(new ViewContainerAnchor { Container = list });
        anchor.ConstrainAnchoring = true;
        return list;
    }
}
