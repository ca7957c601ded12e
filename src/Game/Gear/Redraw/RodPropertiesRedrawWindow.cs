using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>Draws new values for what a rod is good at. It always keeps the best.</summary>
public sealed class RodPropertiesRedrawWindowState
    : BaseWindowState<
        RodPropertiesRedrawWindowState,
        RodPropertiesRedrawController,
        RodPropertiesRedrawMainView,
        RodModel,
        GearContext
    >,
        IPopup;

/// <summary>One property of the rod, and who draws for it.</summary>
/// <param name="Draw">One value, or several at once; gives all that were drawn, or nothing when it was not paid.</param>
public sealed record RodPropertyRedrawModel(
    RodPropertyModel Property,
    ResourcesModel Wallet,
    Func<bool, Task<List<float>>> Draw,
    Func<Task<List<float>>> DrawMax
) : IModel;

/// <inheritdoc cref="RodPropertiesRedrawWindowState"/>
public sealed class RodPropertiesRedrawController
    : BaseMainController<RodPropertiesRedrawMainView, RodModel, GearContext>
{
    readonly CurrencyPanelController currencyPanelController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        var resources = Context.Game.PlayerManager.Player.Resources;
        SetupChild(
            currencyPanelController,
            View.currencyPanelView,
            new CurrencyPanelModel(
                Model
                    .Properties.SelectMany(property =>
                        (PriceContentModel[])[property.Content!.RedrawPrice, property.Content.MultipleRedrawPrice]
                    )
                    .Select(price => price.DefaultPrice?.ResourceType.Id)
                    .OfType<string>()
                    .Distinct()
                    .Select(resources.GetOrCreateResource)
            )
        );
        View.viewContainer.Setup(
            new TkUniformListAdapter<RodPropertyRedrawModel>(
                RodPropertyRedrawView.Row,
                Model.Properties.Select(property => new RodPropertyRedrawModel(
                    property,
                    resources,
                    several => Draw(property, several),
                    () => Context.Game.GearManager.MaxOutRodPropertyAsync(Model, property)
                ))
            )
        );
    }

    Task<List<float>> Draw(RodPropertyModel property, bool several)
    {
        var end = new TaskCompletionSource<List<float>>();
        Context.Game.ShopManager.CheckResources(
            several ? property.Content!.MultipleRedrawPrice : property.Content!.RedrawPrice,
            price => MainThread.Forget(Send(price)),
            () => end.TrySetResult([]),
            ShopEnterModel.FromResourceDeficiency.ToRedrawRodProperty()
        );
        return end.Task;

        async Task Send(SinglePriceContentModel price)
        {
            try
            {
                end.TrySetResult(
                    await Context.Game.GearManager.RedrawRodPropertyAsync(Model, property, price, several)
                );
            }
            catch (Exception e)
            {
                end.TrySetException(e);
            }
        }
    }
}

/// <inheritdoc cref="RodPropertiesRedrawWindowState"/>
public sealed class RodPropertiesRedrawMainView : TkMainView<RodModel>
{
    public required ViewContainer viewContainer;
    public required LoadableImage rodPicture;
    public required CurrencyPanelView currencyPanelView;

    protected override void OnModelChanged(RodModel? oldModel, RodModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        rodPicture.Setup(newModel.Picture?.ToDefaultEntry());
    }

    [Window(typeof(RodPropertiesRedrawWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<RodPropertiesRedrawMainView> Window = new(
        "gear/redraw",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1420, 960), "rodRedraw.title", face: Ground.Wood);
            var sheet = popup.Panel(Fill.Inset(40, 306, 40, 40), Skin.Sheet);
            sheet.Phrase(
                Top(44).Inset(40, 16, 40, 0),
                Skin.Text.Value.Sized(28).In(Skin.Pencil),
                "rodPropertyLotteryDescription"
            );
            var rod = popup.Image(Spot(0, 1, 784, 172).Inset(50, 116, 0, 0));
            rod.Get<Picture>()!.Effect = PaintEffect.Raised;
            return new()
            {
                closeButton = popup.Close,
                rodPicture = rod,
                viewContainer = sheet.List(Fill.Inset(20, 66, 20, 14), Flow.Down(2, new(0, 4, 0, 4))),
                currencyPanelView = popup.Put(Currencies.Panel, Spot(1, 1, 520, 56).Inset(0, 170, 44, 0)),
            };
        }
    )
    {
        Open = Examples.Window<RodPropertiesRedrawWindowState, RodModel>(game =>
            game.PlayerManager.Player.Backpack.Rods.MaxBy(rod => rod.Level)!
        ),
    };
}

/// <summary>What a rod is good at, with the buttons that draw for it, and each value as it comes.</summary>
public sealed class RodPropertyRedrawView : BaseElement<RodPropertyRedrawModel>
{
    /// <summary>Seconds that one value is to be seen.</summary>
    const float Slow = 1;

    const float Fast = .45f;

    public required LoadableImage icon;
    public required Label nameText;
    public required Label valueText;
    public required Bar progressBar;
    public required Label drawnText;
    public required TkButton drawButton;
    public required GenericPriceElement drawPriceView;
    public required TkButton multiDrawButton;
    public required GenericPriceElement multiDrawPriceView;

    /// <summary>How often that button draws.</summary>
    public required Label drawOnceText;

    /// <inheritdoc cref="drawOnceText"/>
    public required Label drawSeveralText;
    public required TkButton drawMaxDebugButton;
    public required Node isMax;

    [States("better", "worse", "same")]
    public required TarnhookStateSwitch drawResultStateSwitch;

    RodPropertyModel Property => Model.Property;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(drawButton.OnClick, () => MainThread.Forget(Draw(() => Model.Draw(false), Slow)));
        Listen(multiDrawButton.OnClick, () => MainThread.Forget(Draw(() => Model.Draw(true), Fast)));
        Listen(drawMaxDebugButton.OnClick, () => MainThread.Forget(Draw(Model.DrawMax, Fast)));
    }

    protected override void OnModelChanged(RodPropertyRedrawModel? oldModel, RodPropertyRedrawModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var content = newModel.Property.Content!;
        icon.Setup(newModel.Property.WhiteIcon?.ToDefaultEntry());
        nameText.Text = newModel.Property.Translation;
        drawPriceView.Setup(new(content.RedrawPrice.DefaultPrice));
        multiDrawPriceView.Setup(new(content.MultipleRedrawPrice.DefaultPrice));
        drawOnceText.Text = Phrasel.GetPhrasel("rodRedraw.draws", 1);
        drawSeveralText.Text = Phrasel.GetPhrasel("rodRedraw.draws", content.Redraws);
        drawMaxDebugButton.Node.Active = Config.DebugButtonsShown;
        drawnText.Node.Active = false;
        ShowValue(newModel.Property.RawValue);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Wallet, ShowLack);
    }

    /// <summary>Each draw, of any property, leaves less to pay with.</summary>
    void ShowLack()
    {
        var content = Property.Content!;
        drawPriceView.ShowLack(Lacks(content.RedrawPrice));
        multiDrawPriceView.ShowLack(Lacks(content.MultipleRedrawPrice));
        bool Lacks(PriceContentModel price) =>
            price.DefaultPrice is { } amount && !new PriceModel(amount).IsPriceAffordable(Model.Wallet);
    }

    void ShowValue(float value)
    {
        float best = Property.Content!.Range.Max;
        valueText.Text = $"{Property.ToValueText(value)} {Phrasel.GetPhrasel("gear.of", Property.ToValueText(best))}";
        progressBar.Value = best > 0 ? value / best : 1;
        // Nothing better can come.
        var isBest = value >= best - 1e-4f;
        isMax.Active = isBest;
        // Not every design sells both.
        var content = Property.Content!;
        drawButton.Node.Active = !isBest && content.RedrawPrice.DefaultPrice is not null;
        multiDrawButton.Node.Active = !isBest && content.MultipleRedrawPrice.DefaultPrice is not null;
    }

    async Task Draw(Func<Task<List<float>>> draw, float seconds)
    {
        drawButton.Interactable = multiDrawButton.Interactable = drawMaxDebugButton.Interactable = false;
        drawnText.Node.Active = false;
        float before = Property.RawValue,
            best = before;
        try
        {
            var drawn = await draw();
            foreach (var value in drawn)
            {
                await Show(value, best, seconds);
                // Behind another window nobody sees them one by one.
                best = MathF.Max(best, this.Running ? value : drawn.Max());
                ShowValue(best);
                if (!this.Running)
                    break;
            }
            // The best of them can be read until the next draw.
            if (drawn.Count > 1)
                Tell(drawn.Max(), before);
        }
        finally
        {
            drawButton.Interactable = multiDrawButton.Interactable = drawMaxDebugButton.Interactable = true;
        }
    }

    /// <returns>Whether it is better.</returns>
    bool Tell(float value, float best)
    {
        var difference = MathF.Abs(value - best) < 1e-4f ? 0 : value.CompareTo(best);
        drawResultStateSwitch.ChangeState(
            difference == 0 ? "same"
            : difference > 0 ? "better"
            : "worse"
        );
        drawnText.Text = Property.ToValueText(value);
        drawnText.Node.Active = true;
        return difference > 0;
    }

    Task Show(float value, float best, float seconds)
    {
        Sound.PlaySmall(Tell(value, best) ? "booster-card-reveal" : "click");
        var end = new TaskCompletionSource();
        Sequence.Run(
            drawnText,
            Step.Scale(drawnText, .4f, 0),
            Step.Scale(drawnText, 1, .2f, Curve.OutBack),
            Step.Wait(seconds - .2f),
            Step.Call(end.SetResult)
        );
        return end.Task.WaitAsync(Node.Lifetime);
    }

    public static readonly Template<RodPropertyRedrawView> Row = new(
        "gear/redraw-row",
        ui =>
        {
            ui.Place(Centre(1290, 118));
            var row = ui.Child(Fill, "Row");
            GearLayout.Rule(row, 0);
            var bar = row.Bar(Left(440).High(20).Along(112).Up(-28), Skin.Green, isOnPaper: true);
            var one = row.Button(Spot(1, .5f, 220, 92).Inset(0, 0, 246, 0), Skin.Green);
            var several = row.Button(Spot(1, .5f, 220, 92).Inset(0, 0, 14, 0), Skin.Green);
            var word = Skin.Text.Small.Sized(25).Edged(Skin.Green.Deep);
            var drawn = row.Text(Left(130).Along(690), Skin.Text.Value.Sized(44).In(Colour.White));
            var most = row.Phrase(
                Right(420).Inset(0, 0, 20, 0),
                Skin.Text.Value.Sized(30).In(StrengthElement.Good),
                "rodRedraw.best"
            );
            return new()
            {
                icon = row.Image(Left(66).High(66).Along(24)),
                nameText = row.Text(
                    Left(440).High(44).Along(112).Up(18),
                    Skin.Text.Value.Sized(33).ToLeft.In(Skin.OnPaper)
                ),
                progressBar = bar,
                valueText = row.Text(
                    Left(170).High(44).Along(566).Up(-30),
                    Skin.Text.Small.Sized(26).ToLeft.In(Skin.Pencil)
                ),
                drawnText = drawn,
                drawButton = one,
                drawPriceView = one.Put(Prices.Tag, Bottom(46).Inset(14, 0, 14, 0).Up(8)),
                drawOnceText = one.Text(Top(32).Inset(10, 0, 10, 0).Up(-4), word),
                multiDrawButton = several,
                multiDrawPriceView = several.Put(Prices.Tag, Bottom(46).Inset(14, 0, 14, 0).Up(8)),
                drawSeveralText = several.Text(Top(32).Inset(10, 0, 10, 0).Up(-4), word),
                drawMaxDebugButton = row.RoundButton(Spot(1, .5f, 56, 56).Inset(0, 0, 476, 0), "up"),
                isMax = most.Node,
                drawResultStateSwitch = ui.Switch("better", "worse", "same")
                    .Tint(drawn, Skin.OnPaper, ("better", StrengthElement.Good), ("worse", StrengthElement.Bad)),
            };
        }
    );
}
