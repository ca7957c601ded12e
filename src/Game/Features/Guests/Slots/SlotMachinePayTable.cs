using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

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

    /// <summary>Of a machine without a table.</summary>
    public required LoadableImage icon;

    protected override void OnModelChanged(SlotMachineModel? oldModel, SlotMachineModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        (title.Text, points.Text) = (
            Phrasel.GetPhrasel(newModel.Content.LegendTitle),
            Phrasel.GetPhrasel(newModel.Content.LegendDescription)
        );
        rows.Setup(
            new TkUniformListAdapter<SlotMachinePayTableElementModel>(
                SlotMachinePayTableElementView.Row,
                newModel.Content.PayTable?.PayTableElements.Select(row => new SlotMachinePayTableElementModel(
                    row,
                    newModel.Config
                ))
            )
        );
        icon.Setup(newModel.Content.PayTable is null ? newModel.Content.LegendIcon?.ToDefaultEntry() : null);
    }

    [Window(typeof(SlotMachinePayTableState), Size = WindowSize.POPUP)]
    public static readonly Template<SlotMachinePayTableView> Window = new(
        "guests/slots-pay-table",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1180, 900), head: Ground.Deck, thing: "slots");
            return new()
            {
                title = popup.Title,
                points = popup.Text(Bottom(44).Up(20), Skin.Text.Label),
                closeButton = popup.Close,
                icon = popup.Image(Fill.Inset(36, 70, 36, 70)),
                rows = popup.List(Fill.Inset(36, 70, 36, 70), Flow.Down(6)),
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

/// <summary>A symbol, and how often it comes at the moment.</summary>
public sealed record SlotMachinePayTableElementModel(
    SlotMachinePayTableElementContentModel Content,
    SlotMachineConfigContentModel Config
) : IModel;

/// <inheritdoc cref="SlotMachinePayTableElementModel"/>
public sealed class SlotMachinePayTableElementView : BaseElement<SlotMachinePayTableElementModel>
{
    const float Slot = 480;

    public required LoadableImage symbol;
    public required ViewContainer rewardSlots;

    [States("on", "off")]
    public required TarnhookStateSwitch highlightedStateSwitch;

    protected override void OnModelChanged(
        SlotMachinePayTableElementModel? oldModel,
        SlotMachinePayTableElementModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        var (content, config) = newModel;
        symbol.Setup(content.Symbol.Icon.ToDefaultEntry());
        highlightedStateSwitch.Show(content.Highlighted);
        rewardSlots.Setup(
            new TkUniformListAdapter<PayTableElementSlotModel>(
                PayTableElementSlot.Template,
                content.PayoutSlots.Select(slot => new PayTableElementSlotModel(
                    slot,
                    config.ChanceOf(content.Symbol.Id, slot.Order)
                ))
            )
        );
    }

    public static readonly Template<SlotMachinePayTableElementView> Row = new(
        "guests/slots-pay-row",
        ui =>
        {
            ui.Place(Centre(2 * Slot + 120, 98));
            var gold = ui.Panel(Fill, Skin.Well with { Rim = Skin.Gold.Body, Edge = 3, EdgeColour = Skin.Gold.Body });
            ui.Panel(Fill.Inset(3, 3, 3, 3), Skin.Well);
            return new()
            {
                symbol = ui.Image(Left(80).High(80).Along(20)),
                rewardSlots = ui.List(Fill.Inset(116, 0, 0, 0), Flow.Right(0)),
                highlightedStateSwitch = ui.Switch("on", "off").Show(gold, "on"),
            };
        }
    );
}

/// <param name="Chance">As a part of 1.</param>
public sealed record PayTableElementSlotModel(PayTableElementSlotContentModel Content, double Chance) : IModel;

/// <summary>What so many of a symbol bring, and how often they come.</summary>
public sealed class PayTableElementSlot : BaseElement<PayTableElementSlotModel>
{
    public required Label order;
    public required SimpleRewardElement rewardElement;
    public required Label energyBonus;
    public required Label chance;

    /// <summary>Around what is golden.</summary>
    public required Node gold;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            rewardElement.button!.OnClick,
            () => Game.Instance.RewardManager.OnRewardClick(new(rewardElement, rewardElement.Model), ControlAccess)
        );
    }

    protected override void OnModelChanged(PayTableElementSlotModel? oldModel, PayTableElementSlotModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var content = newModel.Content;
        order.Text = $"×{content.Order}";
        energyBonus.Text = content.EnergyBonus > 0 ? $"+{content.EnergyBonus}" : "";
        chance.Text = Chance.Say(newModel.Chance);
        rewardElement.Node.Active = content.Reward is not null;
        gold.Active = content.Reward?.FirstPackElement is { IsGold: true };
        if (content.Reward?.FirstPackElement is { } won)
            rewardElement.Setup(ModelHandlers.PackModelHandlerInstance.Convert(won));
    }

    public static readonly Template<PayTableElementSlot> Template = new(
        "guests/slots-pay-slot",
        ui =>
        {
            ui.Place(Centre(480, 98));
            var gold = ui.Panel(Left(96).High(92).Along(100), Skin.Well with { Edge = 3, EdgeColour = Skin.Gold.Body });
            var thing = ui.Child(Left(84).High(84).Along(106), "Reward");
            thing.Add(new HitBox());
            return new()
            {
                order = ui.Text(Left(80).Along(10), Skin.Text.Heading),
                rewardElement = thing.Add(
                    new WheelRewardElement
                    {
                        icon = thing.IconElement(Fill),
                        amountText = thing.Text(Bottom(34).Wide(110).Up(-6), Skin.Text.Value.Sized(28).Edged()),
                        button = thing.Add(new TkButton { ClickSound = null }),
                    }
                ),
                energyBonus = ui.Text(Left(90).Along(216), Skin.Text.Value.In(Skin.Quiet)),
                gold = gold.Node,
                chance = ui.Text(Left(130).Along(320), Skin.Text.Value.In(Skin.Sun)),
            };
        }
    );
}
