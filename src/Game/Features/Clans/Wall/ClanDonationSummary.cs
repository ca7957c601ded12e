using Tarnhook.Content;
using Tarnhook.Features.Messages;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>Somebody who has given cards.</summary>
public sealed record DonationGiverModel(string Name, int Amount) : IModel;

/// <summary>All cards of a request have come.</summary>
public sealed record ClanDonationsFinishedModel(LureContentModel Lure, IReadOnlyList<DonationGiverModel> Givers)
    : IModel
{
    public int Amount => Givers.Sum(giver => giver.Amount);

    /// <summary>None for a lure that this version does not know.</summary>
    public static ClanDonationsFinishedModel? Of(ClanDonationGrantedMessage message) =>
        LiveContent.GetLure(message.lureId, canBeNull: true) is { } lure
            ? new(lure, message.givers.ConvertAll(giver => new DonationGiverModel(giver.name ?? "", giver.amount)))
            : null;
}

/// <inheritdoc cref="ClanDonationsFinishedModel"/>
public sealed class ClanDonationsFinishedMessage(ClanDonationsFinishedModel model)
    : AsynchronousPopupMessage<ClanDonationSummaryWindowState, ClanDonationsFinishedModel>(model)
{
    public override AsynchronousMessageType Type => AsynchronousMessageType.CLAN_DONATION_FINISHED;
}

/// <summary>Who has given how many cards.</summary>
public sealed class ClanDonationSummaryWindowState
    : BaseWindowState<
        ClanDonationSummaryWindowState,
        ClanDonationSummaryController,
        ClanDonationSummaryWindow,
        ClanDonationsFinishedModel,
        TarnhookContext
    >,
        IPopup;

/// <inheritdoc cref="ClanDonationSummaryWindowState"/>
public sealed class ClanDonationSummaryController
    : BaseMainController<ClanDonationSummaryWindow, ClanDonationsFinishedModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.okButton.OnClick, Context.GoBackToPreviousState);
    }
}

/// <inheritdoc cref="ClanDonationSummaryWindowState"/>
public sealed class ClanDonationSummaryWindow : TkMainView<ClanDonationsFinishedModel>
{
    const int MostGivers = 4;

    public required LureCardThumbnailElement lure;
    public required Label lureName;
    public required Label totalText;
    public required IReadOnlyList<Label> giverTexts;
    public required TkButton okButton;

    protected override void OnModelChanged(ClanDonationsFinishedModel? oldModel, ClanDonationsFinishedModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        lure.Setup(newModel.Lure);
        lureName.Text = newModel.Lure.NameText;
        totalText.Text = Phrasel.Values.BiggerAmountConverter.Convert(newModel.Amount);
        foreach (var (i, text) in giverTexts.Index())
            text.Text =
                i < newModel.Givers.Count
                    ? $"{Phrasel.Values.MultiplyConverter.Convert(newModel.Givers[i].Amount)} {Label.Escape(newModel.Givers[i].Name)}"
                    : "";
    }

    [Window(typeof(ClanDonationSummaryWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ClanDonationSummaryWindow> Window = new(
        "clans/cards-given",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(900, 560), "clan.granted");
            return new()
            {
                closeButton = popup.Close,
                lure = popup.Put(LureCardThumbnailElement.Element, Spot(0, 1, 190, 190).Inset(70, 100, 0, 0)),
                lureName = popup.Text(Spot(0, 1, 290, 44).Inset(20, 300, 0, 0), Skin.Text.Label),
                totalText = popup.Text(Spot(0, 1, 290, 64).Inset(20, 340, 0, 0), Skin.Text.Heading),
                giverTexts =
                [
                    .. Enumerable
                        .Range(0, MostGivers)
                        .Select(i => popup.Text(Top(56).Inset(330, 116 + i * 66, 50, 0), Skin.Text.Value.ToLeft)),
                ],
                okButton = popup.FootButton(Skin.Gold, "clan.granted.thanks"),
            };
        }
    )
    {
        Open = Examples.Window<ClanDonationSummaryWindowState, ClanDonationsFinishedModel>(game =>
            new(game.Lure().Content, [new("Lena Earlybird", 4), new("Oskar Nightcast", 3), new("Marit on Sundays", 3)])
        ),
    };
}
