/*
 * Tells the player that a card request of his has been filled, and by whom. Of turns the server's
 * message into a model, which the popup message carries to the window state. The view writes the
 * total and the rows of givers as soon as its model changes. The controller adds what the model
 * doesn't hold, which is the avatars from the clan and the player's own card of the lure. Names
 * and faces are filled in separate steps, and both sort through Largest so that they meet in the
 * same row.
 */
using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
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
    /// <summary>
    /// Sums over all givers, also those for whom the window has no row, so the total can exceed
    /// what the rows add up to.
    /// </summary>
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

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Without a clan the list is empty, the lookup below finds nobody, and each face falls
        // back to the common picture.
        var people = Context.Game.ClanManager.MyClanModel?.Members ?? [];
        // A giver is known by name alone, so the name is what links him to a member. It is
        // compared unescaped, as it came in the message.
        View.ShowFaces(Model, name => people.FirstOrDefault(one => one.Profile.Name == name)?.Profile.Avatar);
        var lure = Context.Game.PlayerManager.Player.Backpack.Lures.FirstOrDefault(each => each.Id == Model.Lure.Id);
        // Set in both directions, so that a card hidden for one model comes back for the next. The
        // card shows the lure from the backpack; without one there, the texts and faces stand
        // alone.
        View.lure.Node.Active = lure is not null;
        if (lure is null)
            return;
        var card = new LureCardViewModel { LureModel = lure };
        card.ProgressBarCardAmount = card.FixedAmount(lure.Amount);
        View.lure.Setup(card);
    }
}

/// <inheritdoc cref="ClanDonationSummaryWindowState"/>
public sealed class ClanDonationSummaryWindow : TkMainView<ClanDonationsFinishedModel>
{
    /// <summary>
    /// Builds as many names as faces, sets from where the others are counted, and places their line
    /// under the last row: 140 + 4 * 88 = 492.
    /// </summary>
    const int MostGivers = 4;

    public required LureCardMainView lure;
    public required Label totalText;

    /// <summary>For those whose gifts were smaller.</summary>
    public required Label othersText;
    public required IReadOnlyList<Label> giverTexts;
    public required IReadOnlyList<LoadableImage> faces;
    public required TkButton okButton;

    protected override void OnModelChanged(ClanDonationsFinishedModel? oldModel, ClanDonationsFinishedModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        totalText.Text = $"+{newModel.Amount:N0}";
        var largest = Largest(newModel);
        foreach (var (i, text) in giverTexts.Index())
        {
            text.RightToLeft = Layouts.RightToLeft;
            // Rows past the last giver are emptied, or they would keep the text of an earlier
            // model. The name is escaped because a player chose it and the label would read markup
            // in it.
            text.Text = i < largest.Count ? $"+{largest[i].Amount:N0}  {Label.Escape(largest[i].Name)}" : "";
        }
        // Six givers leave two for this line; four or fewer leave it empty.
        othersText.Text =
            largest.Count > MostGivers ? Phrasel.GetPhrasel("packs.more", largest.Count - MostGivers) : "";
    }

    /// <summary>
    /// The sort is stable: givers of equal amounts keep the order of the message. Two separate
    /// calls therefore give the same rows, which the pairing of faces and names rests on.
    /// </summary>
    static List<DonationGiverModel> Largest(ClanDonationsFinishedModel gift) =>
        [.. gift.Givers.OrderByDescending(giver => giver.Amount)];

    /// <param name="faceOf">None of somebody who has left meanwhile.</param>
    public void ShowFaces(ClanDonationsFinishedModel gift, Func<string, ILoadEntry?> faceOf)
    {
        var largest = Largest(gift);
        foreach (var (i, face) in faces.Index())
        {
            face.Node.Active = i < largest.Count;
            // Only a row that is shown has a giver; asking for largest[i] in a hidden one would
            // run past the end of the list.
            if (face.Node.Active)
                face.Setup(faceOf(largest[i].Name) ?? LoadEntry.CreateFromResource("icons/friends"));
        }
    }

    [Window(typeof(ClanDonationSummaryWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ClanDonationSummaryWindow> Window = new(
        "clans/cards-given",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1000, 660), "clan.granted", face: Ground.Water);
            var card = popup.Put(LureCards.Card, Spot(0, 1, CardParts.Width, CardParts.Height).Inset(36, 130, 0, 0));
            card.Node.Euler = new(0, 0, 4);
            card.SetIsClickable(false);
            return new()
            {
                closeButton = popup.Close,
                lure = card,
                totalText = Gear.Packs.BoosterCards.Gained(card),
                othersText = popup.Text(
                    Top(50).Inset(370, 140 + MostGivers * 88, 50, 0),
                    Skin.Text.Value.ToLeft.Edged()
                ),
                giverTexts =
                [
                    .. Enumerable
                        .Range(0, MostGivers)
                        .Select(i =>
                            popup.Text(Top(66).Inset(462, 140 + i * 88, 50, 0), Skin.Text.Heading.ToLeft.Edged())
                        ),
                ],
                faces =
                [
                    .. Enumerable
                        .Range(0, MostGivers)
                        .Select(i => popup.Image(Spot(0, 1, 80, 80).Inset(368, 133 + i * 88, 0, 0), "Face")),
                ],
                okButton = popup.FootButton(Skin.Gold, "clan.granted.thanks"),
            };
        }
    )
    {
        // Shows +10 in total and three rows, with Oskar before Marit since equal gifts keep their
        // order. The fourth row and the line for the others stay empty.
        Open = Examples.Window<ClanDonationSummaryWindowState, ClanDonationsFinishedModel>(game =>
            new(game.Lure().Content, [new("Lena Earlybird", 4), new("Oskar Nightcast", 3), new("Marit on Sundays", 3)])
        ),
    };
}
