using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>Who else may bite: mostly for who bets much.</summary>
public sealed class BossHuntRareEncounterChancePopupWindowState
    : BaseWindowState<
        BossHuntRareEncounterChancePopupWindowState,
        BossHuntRareEncounterChancePopupController,
        BossHuntRareEncounterChancePopupWindow,
        BossHuntRareEncounterChancePopupWindowModel,
        TarnhookContext
    >;

/// <inheritdoc cref="BossHuntRareEncounterChancePopupWindowState"/>
public sealed class BossHuntRareEncounterChancePopupController
    : BaseMainController<
        BossHuntRareEncounterChancePopupWindow,
        BossHuntRareEncounterChancePopupWindowModel,
        TarnhookContext
    >;

/// <inheritdoc cref="BossHuntRareEncounterChancePopupWindowState"/>
public sealed class BossHuntRareEncounterChancePopupWindowModel : IModel
{
    public List<BossHuntRareEncounterChancePopupBossElementModel> Bosses { get; } = [];
    public ResourceModel? TicketResourceModel { get; set; }
}

/// <param name="IsInCollection">The player has caught it.</param>
public sealed record BossHuntRareEncounterChancePopupBossElementModel(
    BossHuntBossContentModel Boss,
    bool IsInCollection
) : IModel;

/// <inheritdoc cref="BossHuntRareEncounterChancePopupWindowState"/>
public sealed class BossHuntRareEncounterChancePopupWindow : TkMainView<BossHuntRareEncounterChancePopupWindowModel>
{
    public required ViewContainer bosses;
    public required LoadableImage ticketsIcon;

    protected override void OnModelChanged(
        BossHuntRareEncounterChancePopupWindowModel? oldModel,
        BossHuntRareEncounterChancePopupWindowModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        bosses.Setup(
            new TkUniformListAdapter<BossHuntRareEncounterChancePopupBossElementModel>(
                BossHuntRareEncounterChancePopupBossElement.Card,
                newModel.Bosses
            )
        );
        if (newModel.TicketResourceModel is { } tickets)
            ticketsIcon.Setup(BossHuntTicketCurrencyElement.IconOf(tickets.Id));
    }

    [Window(typeof(BossHuntRareEncounterChancePopupWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<BossHuntRareEncounterChancePopupWindow> Window = new(
        "hunt/rare",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(980, 720), "hunt.rare.title", thing: "eye");
            popup.Phrase(Bottom(110).Inset(170, 0, 50, 0).Up(36), Skin.Text.Body.ToLeft, "hunt.rare.about");
            return new()
            {
                closeButton = popup.Close,
                bosses = popup.List(Fill.Inset(40, 70, 40, 170), Flow.Right(24).InMiddle()),
                ticketsIcon = popup.Image(Spot(0, 0, 100, 100).Inset(50, 0, 0, 40)),
            };
        }
    )
    {
        Open = Examples.In(BossHuntExamples.OpenRare),
    };
}

/// <summary>A rare boss, and whether it is caught.</summary>
public sealed class BossHuntRareEncounterChancePopupBossElement
    : BaseElement<BossHuntRareEncounterChancePopupBossElementModel>
{
    public required LoadableImage icon;
    public required PhraselText nameText;
    public required Node isInCollection;

    protected override void OnModelChanged(
        BossHuntRareEncounterChancePopupBossElementModel? oldModel,
        BossHuntRareEncounterChancePopupBossElementModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Boss.Assets.Icon.ToDefaultEntry());
        nameText.Setup(newModel.Boss.NameId);
        isInCollection.Active = newModel.IsInCollection;
    }

    public static readonly Template<BossHuntRareEncounterChancePopupBossElement> Card = new(
        "hunt/rare-boss",
        ui =>
        {
            ui.Place(Centre(400, 440));
            var plate = ui.Panel(Fill.Inset(6, 10, 6, 10), Skin.Tile);
            return new()
            {
                icon = plate.Image(Top(300).Wide(300).Up(-24)),
                nameText = plate.Phrase(Bottom(64).Inset(20, 0, 20, 0).Up(20), Skin.Text.Heading),
                isInCollection = plate.Icon(Spot(1, 1, 72, 72).Along(-12).Up(-12), "check").Node,
            };
        }
    );
}
