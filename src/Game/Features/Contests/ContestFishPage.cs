using Tarnhook.Features.Events;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Contests;

/// <summary>The fish that count, and the player's best of each.</summary>
public sealed class ContestFishController : BaseController<ContestFishView, ContestModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
                View.fish.Setup(
                    new TkUniformListAdapter<ContestFishModel>(
                        Model.Fish.Count > 2 ? ContestFishElement.Column : ContestFishElement.Wide,
                        Model.Fish
                    ).WithAction(each => Connect((ContestFishElement)each))
                )
        );
    }

    /// <summary>
    /// Nobody is led to a catch that does not count. Each fish is pressed itself; the one that brings most wears the button.
    /// </summary>
    void Connect(ContestFishElement fish)
    {
        bool counts = Model is { Status.State: EventState.Active, IsViewer: false };
        fish.GoClicked = counts ? pressed => Context.Game.FishFor(Model, pressed) : null;
        fish.press.Node.Active = counts;
        fish.goButton.Node.Active = counts && fish.Model == Model.Target;
        var wanted = Model.Wanted(fish.Model.Fish);
        fish.variant.Setup(new() { HasBadge = wanted is not null, BadgeImage = wanted?.Badge.ToDefaultEntry() });
        fish.icon.Setup(Model.PictureOf(fish.Model)?.ToDefaultEntry());
    }
}

/// <inheritdoc cref="ContestFishController"/>
public sealed class ContestFishView : BaseView<ContestModel>
{
    public required ViewContainer fish;

    public static readonly Template<ContestFishView> Page = new(
        "contests/fish",
        ui =>
        {
            ui.Place(Centre(1920, 1080));
            var sheet = ui.Panel(Fill.Inset(32, 188, 32, 24), Skin.Sheet);
            return new() { fish = sheet.List(Fill.Inset(12, 12, 12, 12), Flow.Right(0).InMiddle()) };
        }
    );
}

/// <summary>A species that counts, and the player's best one. What he has not caught yet is a shape.</summary>
public sealed class ContestFishElement : BaseElement<ContestFishModel>
{
    /// <summary>Not caught yet.</summary>
    static readonly Colour pale = Colour.White with { A = .7f };

    /// <summary>The whole column.</summary>
    public required TkButton press;
    public required LoadableImage icon;
    public required Picture picture;

    /// <summary>The look that it must have to count.</summary>
    public required FishVariantBadgeElement variant;
    public required Label nameText;
    public required Label score;
    public required StarRow stars;
    public required TkButton goButton;

    public Action<ContestFishModel>? GoClicked { get; set; }

    public static readonly Template<ContestFishElement> Column = Of("contests/fish-column", 456, 240);

    /// <summary>Where one or two have the whole sheet.</summary>
    public static readonly Template<ContestFishElement> Wide = Of("contests/fish-wide", 900, 330);

    static Template<ContestFishElement> Of(string key, float width, float height) =>
        new(
            key,
            ui =>
            {
                ui.Place(Centre(width, 800));
                var press = ui.Child(Fill.Inset(12, 60, 12, 60), "Press");
                press.Add(new HitBox());
                var icon = ui.Image(Top(height).Inset(24, 350 - height, 24, 0));
                var text = Skin.Text.Value.In(Skin.OnPaper);
                // At the tail: fish look to the left in every language.
                var tail = (Layouts.RightToLeft ? -1 : 1) * (width / 2 - 90);
                return new()
                {
                    press = press.Add(new TkButton()),
                    variant = ui.Put(FishVariantBadgeElement.Element, Top(96).Wide(96).Along(tail).Up(-110)),
                    icon = icon,
                    picture = icon.Get<Picture>()!,
                    nameText = ui.Text(Top(60).Inset(24, 396, 24, 0), text.Sized(46)),
                    stars = ui.Stars(Top(60).Wide(300).Up(-464), 48, 0, 5),
                    score = ui.Text(Top(44).Inset(24, 536, 24, 0), text.Sized(31)),
                    goButton = ui.Button(Top(96).Wide(274).Up(-612), Skin.Red, "contests.go", "cast"),
                };
            }
        );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(goButton.OnClick, () => GoClicked?.Invoke(Model));
        Listen(press.OnClick, () => GoClicked?.Invoke(Model));
    }

    protected override void OnModelChanged(ContestFishModel? oldModel, ContestFishModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        picture.Tint = newModel.WasCatch ? Colour.White : pale;
        nameText.Text = newModel.Fish.NameText;
        score.Text = newModel.WasCatch
            ? Phrasel.GetPhrasel("contests.best", newModel.Score)
            : Phrasel.GetPhrasel("contests.noCatch");
        // In the place of the stars, where there are none.
        score.Node.Place(Top(44).Inset(24, newModel.WasCatch ? 536 : 472, 24, 0));
        stars.Node.Active = newModel.WasCatch;
        stars.Lit = newModel.Stars;
    }
}
