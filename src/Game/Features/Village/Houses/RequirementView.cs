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
    public required Label amount;
    public required TkButton goToButton;

    [States("on", "off")]
    public required TarnhookStateSwitch isFulfilledStateSwitch;

    public Action<RequirementModel>? GoToClicked { get; set; }

    /// <summary>The rows of a list, as they are given.</summary>
    public static Adapter List(
        IEnumerable<RequirementModel> requirements,
        Action<RequirementModel> goTo,
        bool isNarrow = false
    ) =>
        new TkUniformListAdapter<RequirementModel>(isNarrow ? Narrow : Row, [.. requirements]).WithAction(row =>
            ((RequirementView)row).GoToClicked = goTo
        );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(goToButton.OnClick, () => GoToClicked?.Invoke(Model));
    }

    protected override void OnModelChanged(RequirementModel? oldModel, RequirementModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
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
        Model?.Detach();
    }

    void UpdateElement()
    {
        icon.Node.Active = Model is PriceRequirementModel;
        houseIcon.Node.Active = !icon.Node.Active;
        isFulfilledStateSwitch.ChangeStateImmediately(TarnhookStateSwitch.Get(Model.Fulfilled));
        switch (Model)
        {
            case PriceRequirementModel price:
                string id = price.Price.ResourceId!;
                icon.Setup(LiveContent.GetResourcePackElement(id)?.SmallIcon?.ToDefaultEntry());
                nameText.Text = Phrasel.GetPhrasel(id.ToLowerInvariant());
                amount.Text = $"{Short(price.Resources.GetResource(id)?.Amount ?? 0)}/{Short(price.Price.Amount)}";
                break;
            case HouseLevelRequirementModel house:
                nameText.Text = Phrasel
                    .GetPhrasel("village_house_name_level")
                    .Replace("{house_id}", Phrasel.GetPhrasel(house.HouseId))
                    .Replace("{level}", house.Level.ToString(CultureInfo.InvariantCulture));
                amount.Text = "";
                break;
            case ResearchFieldLevelRequirementModel field:
                nameText.Text = Phrasel.GetPhrasel(field.Field.TitleId);
                amount.Text = "";
                break;
        }

        static string Short(int n) => TextFormatUtils.GetRoundedFormat(n, 3);
    }

    public static readonly Template<RequirementView> Row = new("village/requirement", ui => Build(ui, 520));

    /// <summary>For cards.</summary>
    public static readonly Template<RequirementView> Narrow = new("village/requirement-narrow", ui => Build(ui, 388));

    static RequirementView Build(Node ui, float width)
    {
        ui.Place(Centre(width, 58));
        ui.Panel(Fill, Skin.Well with { Radius = 18 });
        var done = ui.Icon(Right(38).High(38).Along(-14), "check");
        var more = ui.RoundButton(Right(46).High(46).Along(-9), "right");
        var amount = ui.Text(Right(130).Along(-62), Skin.Text.Value.Sized(27).ToRight);
        return new()
        {
            icon = ui.Image(Left(46).High(46).Along(12)),
            houseIcon = ui.Icon(Left(40).High(40).Along(14), "home"),
            nameText = ui.Text(Fill.Inset(68, 0, width > 400 ? 196 : 150, 0), Skin.Text.Value.Sized(27).ToLeft),
            amount = amount,
            goToButton = more,
            isFulfilledStateSwitch = ui.Switch("on", "off")
                .Show(done, "on")
                .Show(more, "off")
                .Change(
                    amount,
                    l => l.Tint,
                    (l, v) => l.Tint = v,
                    Blends.Colour,
                    Colour.White,
                    ("off", Prices.Lacking)
                ),
        };
    }
}
