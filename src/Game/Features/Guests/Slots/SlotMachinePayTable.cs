using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>A row of the pay table: what the reels show, what that brings, and how often it comes.</summary>
public sealed record SlotMachinePayTableElementModel(
    IReadOnlyList<SlotMachineSymbolContentModel> Symbols,
    SlotMachineOutcomeContentModel Outcome,
    Chance? Chance,
    double Share
) : IModel;

/// <summary>Everything that a slot machine can bring, for whoever asks.</summary>
public sealed class SlotMachinePayTableState
    : BaseWindowState<
        SlotMachinePayTableState,
        SlotMachinePayTableController,
        SlotMachinePayTableView,
        SlotMachineModel,
        TarnhookContext
    >;

/// <inheritdoc cref="SlotMachinePayTableState"/>
public sealed class SlotMachinePayTableController
    : BaseMainController<SlotMachinePayTableView, SlotMachineModel, TarnhookContext>;

/// <inheritdoc cref="SlotMachinePayTableState"/>
public sealed class SlotMachinePayTableView : TkMainView<SlotMachineModel>
{
    public required Label title;
    public required Label points;
    public required ViewContainer rows;

    protected override void OnModelChanged(SlotMachineModel? oldModel, SlotMachineModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        (title.Text, points.Text) = (
            Phrasel.GetPhrasel(newModel.Content.LegendTitle),
            Phrasel.GetPhrasel(newModel.Content.LegendDescription)
        );
        rows.Setup(
            new TkUniformListAdapter<SlotMachinePayTableElementModel>(SlotMachinePayTableRow.Row, Rows(newModel.Config))
        );
    }

    /// <summary>The rarest first.</summary>
    static IEnumerable<SlotMachinePayTableElementModel> Rows(SlotMachineConfigContentModel config) =>
        config
            .Outcomes.Zip(config.Chances)
            .OrderBy(each => each.First.Reward is null)
            .ThenBy(each => each.Second)
            .Select(each => new SlotMachinePayTableElementModel(
                [.. each.First.Reels.Select(id => config.Symbols.Find(symbol => symbol.Id == id)!)],
                each.First,
                each.First.Reward?.FirstPackElement is { } won
                    ? new(ModelHandlers.PackModelHandlerInstance.Convert(won), each.Second)
                    : null,
                each.Second
            ));

    [Window(typeof(SlotMachinePayTableState), Size = WindowSize.POPUP)]
    public static readonly Template<SlotMachinePayTableView> Window = new(
        "guests/slots-pay-table",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1180, 880), head: Ground.Deck, thing: "slots");
            return new()
            {
                title = popup.Title,
                points = popup.Text(Bottom(44).Up(20), Skin.Text.Label),
                closeButton = popup.Close,
                rows = popup.List(Fill.Inset(36, 70, 36, 70), Flow.Grid(552, 92)),
            };
        }
    )
    {
        Open = GuestVisit.Example(
            game => game.SlotMachineManager.Visit,
            game =>
                game.GameStateMachine.ChangeState<SlotMachinePayTableState, SlotMachineModel>(
                    game.SlotMachineManager.AvailableMachines.SlotMachines[0]
                )
        ),
    };
}

/// <inheritdoc cref="SlotMachinePayTableElementModel"/>
public sealed class SlotMachinePayTableRow : BaseElement<SlotMachinePayTableElementModel>
{
    public required IReadOnlyList<LoadableImage> symbols;
    public required SimpleRewardElement reward;
    public required Label points;
    public required Label share;

    protected override void OnModelChanged(
        SlotMachinePayTableElementModel? oldModel,
        SlotMachinePayTableElementModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        foreach (var (image, symbol) in symbols.Zip(newModel.Symbols))
            image.Setup(symbol.Icon.ToDefaultEntry());
        reward.Node.Active = newModel.Chance is not null;
        if (newModel.Chance is { } won)
            reward.Setup(won.Reward);
        points.Text = $"+{newModel.Outcome.Points}";
        share.Text = Chance.Say(newModel.Share);
    }

    public static readonly Template<SlotMachinePayTableRow> Row = new(
        "guests/slots-pay-row",
        ui =>
        {
            ui.Place(Centre(552, 92));
            var plate = ui.Panel(Fill.Inset(5, 5, 5, 5), Skin.Well);
            var symbols = new LoadableImage[3];
            for (int i = 0; i < symbols.Length; i++)
                symbols[i] = plate.Image(Left(66).High(66).Along(14 + i * 70));
            var thing = plate.Child(Left(76).High(76).Along(256), "Reward");
            return new()
            {
                symbols = symbols,
                reward = thing.Add(
                    new WheelRewardElement
                    {
                        icon = thing.IconElement(Fill),
                        amountText = thing.Text(Bottom(32).Wide(90).Up(-6), Skin.Text.Value.Sized(26).Edged()),
                    }
                ),
                points = plate.Text(Right(70).Along(-118), Skin.Text.Value.Sized(30).In(Skin.Quiet)),
                share = plate.Text(Right(110).Along(-10), Skin.Text.Value.Sized(32).In(Skin.Sun)),
            };
        }
    );
}
