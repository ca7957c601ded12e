using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

public sealed record ClanListTitleModel(string Text) : IModel;

/// <summary>Stands above a part of a list.</summary>
public sealed class ClanListTitleElement : BaseElement<ClanListTitleModel>
{
    public required Label title;

    public static readonly Template<ClanListTitleElement> Line = new(
        "clans/list-title",
        ui =>
        {
            ui.Place(Centre(1200, 60));
            return new() { title = ui.Text(Fill.Inset(16, 6, 16, 0), Skin.Text.Value.Sized(32).ToLeft.Edged()) };
        }
    )
    {
        Example = view => view.Setup(new("Larch Lake")),
    };

    /// <summary>For a list of several adapters.</summary>
    public static Adapter Above(string text) => new TkUniformListAdapter<ClanListTitleModel>(Line, [new(text)]);

    protected override void OnModelChanged(ClanListTitleModel? oldModel, ClanListTitleModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        title.Text = newModel.Text;
    }
}
