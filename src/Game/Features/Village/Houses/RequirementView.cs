/*
 * Draws one requirement as a row: a picture, a text, and either a check mark or a button that
 * leads to what is missing. Setting a model attaches the row to it; from then on changes of the
 * model, and for a price those of the resources too, run UpdateElement, which renews pictures,
 * switch and text together. Attaching is counted in the model, so each Attach here needs its
 * Detach, when the model is swapped or the row destroyed. List gives all rows the same callback,
 * and the templates share Build, differing in name and size.
 */
using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>Something that a house or a field needs first, whether it is there, and a way to it.</summary>
public sealed class RequirementView : BaseElement<RequirementModel>
{
    public required LoadableImage icon;
    public required Picture houseIcon;
    public required Label nameText;
    public required TkButton goToButton;

    [States("on", "off")]
    public required TarnhookStateSwitch isFulfilledStateSwitch;

    public Action<RequirementModel>? GoToClicked { get; set; }

    /// <summary>The rows of a list, as they are given.</summary>
    public static Adapter List(
        IEnumerable<RequirementModel> requirements,
        Action<RequirementModel> goTo,
        Template<RequirementView>? template = null
    ) =>
        new TkUniformListAdapter<RequirementModel>(template ?? Row, [.. requirements]).WithAction(row =>
            ((RequirementView)row).GoToClicked = goTo
        );

    /// <summary>A button whose price stands among them is grey while something lacks; a press says what.</summary>
    public static void Offer(TkButton button, bool hasAll) =>
        button.Get<ButtonFace>()!.Tone = hasAll ? Skin.Green : Skin.Grey;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        // Callback and model are both read at the moment of the press, so List may set GoToClicked
        // after the events are registered, and a reused row reports the model it shows now.
        Listen(goToButton.OnClick, () => GoToClicked?.Invoke(Model));
    }

    protected override void OnModelChanged(RequirementModel? oldModel, RequirementModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // The old model loses this row before the new one gains it. A model that other rows show
        // as well goes on watching its source, as its count stays above zero.
        oldModel?.Detach();
        newModel.Attach();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
        // What there is changes more often than whether it is enough.
        if (Model is PriceRequirementModel price)
            ModelObserver.Observe(price.Resources, UpdateElement);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        // A row can be destroyed before it was given a model; then there is nothing to detach.
        Model?.Detach();
    }

    void UpdateElement()
    {
        // Exactly one of the two pictures is active: the fixed home icon for a house level, the
        // loaded image for the rest. Only the Describe methods load that image.
        houseIcon.Node.Active = Model is HouseLevelRequirementModel;
        icon.Node.Active = !houseIcon.Node.Active;
        isFulfilledStateSwitch.ChangeStateImmediately(TarnhookStateSwitch.Get(Model.Fulfilled));
        nameText.Text = Model switch
        {
            PriceRequirementModel price => Describe(price),
            HouseLevelRequirementModel house => Phrasel
                .GetPhrasel("village_house_name_level")
                .Replace("{house_id}", Phrasel.GetPhrasel(house.HouseId))
                .Replace("{level}", house.Level.ToString(CultureInfo.InvariantCulture)),
            ResearchFieldLevelRequirementModel field => Describe(field),
            _ => "",
        };
    }

    string Describe(ResearchFieldLevelRequirementModel field)
    {
        // Besides returning the text, both Describe methods set the picture, so they must run
        // whenever the model changes.
        icon.Setup(field.Field.Icon);
        return field.Field.GetNameWithLevel(field.Level);
    }

    /// <summary>While there is too little, both numbers take the room of the name: the picture says that.</summary>
    string Describe(PriceRequirementModel price)
    {
        // A price requirement must name its resource: the id finds the picture, the stock and the
        // phrase.
        string id = price.Price.ResourceId!;
        icon.Setup(LiveContent.GetResourcePackElement(id)?.SmallIcon?.ToDefaultEntry());
        // A resource that the stock does not list counts as 0.
        int has = price.Resources.GetResource(id)?.Amount ?? 0;
        var needed = Short(price.Price.Amount);
        // With 120 of 500 the row pairs both numbers, stock first; once fulfilled it gives the 500
        // and the resource's name.
        return price.Fulfilled ? $"{needed} {Phrasel.GetPhrasel(id.ToLowerInvariant())}" : $"{Short(has)}/{needed}";

        static string Short(int n) => TextFormatUtils.GetShortFormat(n);
    }

    /// <summary>The lines of a page.</summary>
    public static readonly Template<RequirementView> Row = new("village/requirement", ui => Build(ui, 520, 62, 33));

    /// <summary>Two beside each other on a note.</summary>
    public static readonly Template<RequirementView> OnNote = new(
        "village/requirement-note",
        ui => Build(ui, 288, 62, 30)
    );

    /// <summary>For plans of houses.</summary>
    public static readonly Template<RequirementView> Narrow = new(
        "village/requirement-narrow",
        ui => Build(ui, 372, 54, 29)
    );

    static RequirementView Build(Node ui, float width, float height, float size)
    {
        ui.Place(Centre(width, height));
        var done = ui.Icon(Right(38).High(38).Along(-8), "check");
        var more = ui.RoundButton(Right(50).High(50).Along(-2), "right");
        // The left inset clears the picture and the right one the check mark or button: at 520 by
        // 62 the name starts at 66 and has 520 - 66 - 60 = 394 left.
        var name = ui.Text(Fill.Inset(height + 4, 0, 60, 0), Skin.Text.Value.Sized(size).ToLeft.In(Colour.White));
        return new()
        {
            icon = ui.Image(Left(height - 8).High(height - 8)),
            houseIcon = ui.Icon(Left(height - 14).High(height - 14).Along(3), "home"),
            nameText = name,
            goToButton = more,
            isFulfilledStateSwitch = ui.Switch("on", "off")
                .Show(done, "on")
                .Show(more, "off")
                .Tint(name, Skin.OnPaper, ("off", LackingOnPaper)),
        };
    }

    static readonly Colour LackingOnPaper = Colour.Hex("#B4321A");
}
