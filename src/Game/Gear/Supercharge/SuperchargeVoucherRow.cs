using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <param name="Amount">How many of them the player has.</param>
public sealed record SuperchargeVoucherRowModel(
    SuperchargeVoucherModel Voucher,
    int Amount,
    UpdatableModel<SuperchargeVoucherModel?> Selected
) : IModel;

/// <summary>A voucher to choose, or one that says why it can't be chosen.</summary>
public sealed class SuperchargeVoucherRow : BaseElement<SuperchargeVoucherRowModel>
{
    public required LoadableImage icon;
    public required Label nameText;
    public required Label effectText;
    public required TkButton button;

    [States("on", "off")]
    public required TarnhookStateSwitch isSelectedStateSwitch;

    public required TkButton infoButton;

    /// <summary>How long it keeps, in red when that is not long; most of them keep for ever.</summary>
    public required TimerTextCanvas expiringTimeText;

    public Action? Clicked { get; set; }
    public Action<SuperchargeVoucherModel>? Explain { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            button.OnClick,
            () =>
            {
                Model.Selected.Value = Model.Selected.Value == Model.Voucher ? null : Model.Voucher;
                Clicked?.Invoke();
            }
        );
        Listen(infoButton.OnClick, () => Explain?.Invoke(Model.Voucher));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Selected, selected => isSelectedStateSwitch.Show(selected == Model.Voucher));
    }

    protected override void OnModelChanged(SuperchargeVoucherRowModel? oldModel, SuperchargeVoucherRowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var (voucher, design) = (newModel.Voucher, newModel.Voucher.ContentModel);
        icon.Setup(design.SmallIcon.ToDefaultEntry());
        nameText.Text = Phrasel.GetPhrasel(design.TranslationId) + (newModel.Amount > 1 ? $" ×{newModel.Amount}" : "");
        effectText.Text = voucher.ReasonText is { Length: > 0 } reason
            ? reason
            : $"{SuperchargeVoucherUtils.ChanceText(design.SuperchargeVariant)} · {SuperchargeVoucherUtils.DurationText(design.SuperchargeVariant)}";
        bool isUsable = voucher.TemporaryLockedReason == SuperchargeVoucherModel.LockedReason.None;
        button.Interactable = isUsable;
        // Why it can't be used is read on a dark card.
        nameText.Tint = isUsable ? Skin.OnPaper : Colour.White;
        effectText.Tint = isUsable ? Skin.Pencil : Colour.White;
        expiringTimeText.Node.Active = voucher.SecondsToExpire is not null;
        if (voucher.SecondsToExpire is { } end)
            expiringTimeText.Setup(end);
        expiringTimeText.TextComponent!.Tint = voucher is { NotificationEnabled: true, IsExpiring: true }
            ? StrengthElement.Bad
            : Skin.OnPaper;
    }

    public static readonly Template<SuperchargeVoucherRow> Row = new(
        "gear/charge-voucher",
        ui =>
        {
            ui.Place(Centre(330, 216));
            var tile = ui.Tile(Fill, Skin.Sheet);
            var chosen = tile.ChosenRim(10);
            var keeps = tile.Child(Spot(0, 1, 92, 78).Inset(8, 14, 0, 0), "Keeps");
            keeps.Icon(Top(42), "timer");
            return new()
            {
                icon = tile.Image(Top(96).Wide(130).Up(-12)),
                expiringTimeText = keeps.Add(
                    new TimerTextCanvas
                    {
                        TextComponent = keeps.Text(Bottom(34), Skin.Text.Value.Sized(23).In(Colour.White)),
                    }
                ),
                infoButton = tile.RoundButton(Spot(1, 1, 48, 48).Inset(0, 10, 10, 0), "info"),
                nameText = tile.Text(Bottom(42).Inset(14, 0, 14, 0).Up(56), Skin.Text.Value.Sized(30).In(Colour.White)),
                effectText = tile.Text(
                    Bottom(40).Inset(14, 0, 14, 0).Up(16),
                    Skin.Text.Label.Sized(25).In(Colour.White)
                ),
                button = tile,
                isSelectedStateSwitch = ui.Switch("on", "off").Show(chosen, "on"),
            };
        }
    )
    {
        Example = view =>
            view.Setup(
                new(
                    new(
                        new(
                            new()
                            {
                                id = "example",
                                translationId = "supercharge.vouchers",
                                smallIcon = new() { bundleName = "rewards", assetName = "supercharge-voucher" },
                                superchargeVariant = new()
                                {
                                    id = "example",
                                    superchargeTimerDuration = 14_400,
                                    dreamFishingChanceBonus = .15f,
                                },
                            }
                        ),
                        new() { secondsToExpire = 90_000 }
                    ),
                    1,
                    new(null)
                )
            ),
    };

    /// <summary>Between those of use and the others.</summary>
    public static readonly Template<GroupTitleElement> Title = new(
        "gear/charge-title",
        ui =>
        {
            ui.Place(Centre(190, 216));
            ui.Hint(Bottom(48).Wide(48).Up(26), "voucher_supercharge_unavailable_tooltip", TooltipPosition.AboveMiddle);
            return new() { titleText = ui.Phrase(Fill.Inset(8, 0, 8, 50), Skin.Text.Body.Sized(28), "") };
        }
    );
}
