/*
 * Draws a small panel about a fish that counts for something: an icon, a title, a gain and a line
 * of text, with an optional way onward. CatchNewsView builds the layout and fills it from each new
 * CatchNews, while CatchNewsPanel binds view, model and controller to the fight panels for
 * features to derive from. Whether the panel can be pressed depends only on the model's Open.
 */
using Tarnhook.Fishing.Fight;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>That a fish counts somewhere, what there is to beat, and afterwards what it has brought.</summary>
public sealed record CatchNews(ILoadEntry? Icon, string Title, string Gain, string Text) : IModel
{
    /// <summary>Where a press leads, if there is something to do now.</summary>
    public Action? Open { get; init; }
}

/// <inheritdoc cref="CatchNews"/>
public sealed class CatchNewsView : BaseView<CatchNews>
{
    public required LoadableImage icon;
    public required Label title;
    public required Label gain;
    public required Label text;
    public required TkButton way;

    public static readonly Template<CatchNewsView> Element = new(
        "events/catch",
        ui =>
        {
            ui.Place(Centre(640, 96));
            var plate = ui.Panel(Fill, Skin.Small);
            // Invisible but as large as the plate, so a press anywhere on it counts. The arrow is
            // its child and comes and goes with it.
            var way = plate.Button(Fill, Colour.White with { A = 0 });
            way.Icon(Right(44).High(44).Along(-28), "right");
            return new()
            {
                icon = plate.Image(Left(62).High(62).Along(20)),
                title = plate.Text(Top(42).Inset(98, 8, 200, 0), Skin.Text.Value.Sized(30).ToLeft),
                gain = plate.Text(Top(42).Inset(380, 8, 28, 0), Skin.Text.Value.Sized(34).ToRight.In(Skin.Sun)),
                text = plate.Text(Bottom(38).Inset(98, 0, 28, 8), Skin.Text.Label.Sized(26).ToLeft),
                way = way,
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        // Reads Model at the moment of the press, so this one listener also serves models that
        // arrive later.
        Listen(way.OnClick, () => Model.Open?.Invoke());
    }

    protected override void OnModelChanged(CatchNews? oldModel, CatchNews newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Icon);
        // Without an action both the arrow and the pressable area disappear, and the panel only
        // informs.
        way.Node.Active = newModel.Open is not null;
        (title.Text, gain.Text, text.Text) = (newModel.Title, newModel.Gain, newModel.Text);
    }
}

/// <inheritdoc cref="CatchNews"/>
public sealed class CatchNewsController : BaseController<CatchNewsView, CatchNews, TarnhookContext>;

/// <summary>A panel that tells them; the feature marks it with <see cref="FightPanelAttribute"/>.</summary>
public abstract class CatchNewsPanel
    : FightPanel<CatchNewsView, CatchNews, CatchNews, CatchNewsController, TarnhookContext>
{
    protected sealed override Template<CatchNewsView> Template => CatchNewsView.Element;
}
