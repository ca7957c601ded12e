/*
 * Builds what popups show between their text and their buttons, with a template for each kind of
 * content. The popup finds the template by its kind and hands its model to SetupElement. Contents
 * with a typed model go through PopupContent, which checks the type before Setup, and their
 * OnModelChanged then fills the labels. Plain contents ignore the model, while the delete
 * confirmation writes its answer into it. The required fields are set as the template creates the
 * element, so they are there before a model arrives.
 */
using System.Globalization;
using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>What stands between the text and the buttons of a popup.</summary>
public abstract class PopupContent<TModel> : BaseElement<TModel>, IDynamicSimplePopupElement
    where TModel : IModel
{
    /// <exception cref="ArgumentException">The model belongs to another content.</exception>
    public virtual void SetupElement(IModel? model)
    {
        // The pattern fails for null as well as for a foreign type, so a popup of this kind opened
        // without its model throws here instead of showing empty labels.
        if (model is not TModel own)
            throw new ArgumentException($"Invalid model type for {GetType().Name}", nameof(model));
        Setup(own);
    }
}

/// <summary>A content that says the same to everybody.</summary>
public sealed class PopupWords : Component, IDynamicSimplePopupElement
{
    /// <summary>
    /// Nothing depends on a model, since the phrase is already placed by the template that Words
    /// builds.
    /// </summary>
    public void SetupElement(IModel? model) { }
}

/// <summary>The player need not be asked the next time.</summary>
public sealed class BingoJokerElement : Component, IDynamicSimplePopupElement
{
    [OfPlayer]
    public const string PLAYER_PREFS_KEY = "BingoJokerPopupCheckbox";
    /// <summary>
    /// These words are what gets stored, so changing one makes choices that players have already
    /// saved unrecognisable to code that compares with the constants.
    /// </summary>
    public const string ACTIVE_STATE = "Active";
    public const string INACTIVE_STATE = "Inactive";

    public required ToggleButton toggleButton;

    public void SetupElement(IModel? model) { }

    /// <summary>
    /// Saves at every click on the toggle and not at the popup's button, so the choice is kept even
    /// if the player then closes the popup without confirming.
    /// </summary>
    protected override void WhenCreated() =>
        toggleButton.OnClick.AddListener(() =>
            Prefs.Set(PLAYER_PREFS_KEY, toggleButton.IsToggled ? ACTIVE_STATE : INACTIVE_STATE)
        );
}

/// <summary>Nobody deletes an account by a slip: a word has to be typed.</summary>
public sealed class DeleteAccountConfirmationElement : Component, IDynamicSimplePopupElement
{
    public required Label descText;
    public required TextField inputField;

    /// <summary>The word stands there.</summary>
    public bool IsMeant =>
        inputField.Text.Trim().Equals(Phrasel.GetPhrasel("delete"), StringComparison.OrdinalIgnoreCase);

    /// <param name="model">Hears whether it is meant.</param>
    public void SetupElement(IModel? model)
    {
        // Shows the same phrase that IsMeant compares with, so the word asked for and the word
        // accepted agree in every language. Case and outer blanks do not matter: if the phrase is
        // "DELETE", then " delete " counts too.
        descText.Text = Phrasel
            .GetPhrasel("delete_account_popup_confirmation_title")
            .Replace("{value}", Phrasel.GetPhrasel("delete"));
        // The model is told at each change of the text, so it turns false again when a letter is
        // removed. Nothing is written before the first change, so the model's starting value holds
        // until then. With any other model, or null, the field still works but nobody hears of it.
        if (model is UpdatableModel<bool> isMeant)
            inputField.Changed += _ => isMeant.Value = IsMeant;
        // Enter deletes nothing, and one can go on typing.
        inputField.Submitted += _ => inputField.Select();
    }

    /// <summary>Whoever has come so far can type at once.</summary>
    protected override void WhenStarted()
    {
        base.WhenStarted();
        inputField.Select();
    }
}

/// <inheritdoc cref="AccountAlertModel"/>
public sealed class AccountAlertElement : PopupContent<AccountAlertModel>
{
    public required PhraselText descText;
    public required Label gameCenterPlayerText;
    public required Label thisPlayerText;

    protected override void OnModelChanged(AccountAlertModel? oldModel, AccountAlertModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // Decides which account stands in which slot, so the field names fit only the false case.
        // With own at level 12 and other at level 30, false puts 12 into thisPlayerText and 30
        // into gameCenterPlayerText; true puts 30 into the first, as the old account, and 12 into
        // the second, as the new one.
        var isOther = newModel.OnlySaveStateToSocial;
        var own = (newModel.ThisPlayerLevel, newModel.ThisPlayerName);
        var other = (newModel.OtherPlayerLevel, newModel.OtherPlayerName);
        thisPlayerText.Text = isOther
            ? Line("syncWindow_oldAccount", other)
            : Line("account_alert_popup_device_player_level", own);
        gameCenterPlayerText.Text = isOther
            ? Line("syncWindow_newAccount", own)
            : Line("account_alert_popup_gc_player_level", other);
        descText.Setup(isOther ? "syncWindow_description" : "accountOverwriteWarning");
    }

    /// <summary>
    /// The name goes in last, so a player called "{LEVEL}" keeps that name instead of having it
    /// replaced by a number. It is escaped because players choose it and it could look like a tag.
    /// </summary>
    static string Line(string key, (int Level, string Name) player) =>
        Phrasel.GetPhrasel(key).Replace("{LEVEL}", $"{player.Level}").Replace("{NAME}", Label.Escape(player.Name));
}

/// <inheritdoc cref="StandaloneAccountLinkModel"/>
public sealed class StandaloneAccountLinkElement : PopupContent<StandaloneAccountLinkModel>
{
    const string TEXT_LID = "standalone_account_link_text";

    public required Label[] slots;

    protected override void OnModelChanged(StandaloneAccountLinkModel? oldModel, StandaloneAccountLinkModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // Runs over the slots and not over the accounts: with one account the second slot is
        // emptied, and accounts beyond the last slot are not shown. N0 groups the digits by the
        // current culture, so 12345 reads 12,345 in English.
        for (var i = 0; i < slots.Length; i++)
            slots[i].Text = newModel.Accounts.ElementAtOrDefault(i) is { } account
                ? Phrasel
                    .GetPhrasel(TEXT_LID)
                    .Replace("{name}", Label.Escape(account.Name))
                    .Replace("{level}", $"{account.Level}")
                    .Replace("{powerScore}", $"{account.PowerScore:N0}")
                : "";
    }
}

/// <inheritdoc cref="BackendPopupModel"/>
public sealed class InGameMessageElement : PopupContent<BackendPopupModel>
{
    [States("on", "off")]
    public required TarnhookStateSwitch graphicsModeStateSwitch;
    public required Label descText;
    public required LoadableImage iconImage;

    protected override void OnModelChanged(BackendPopupModel? oldModel, BackendPopupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // False for a missing icon as well as for an invalid one. The same value picks the layout
        // and guards the Setup below, which is why Icon can be used there without another null
        // check.
        var hasIcon = newModel.Icon is { IsValid: true };
        graphicsModeStateSwitch.ChangeState(TarnhookStateSwitch.Get(hasIcon));
        descText.Text = Phrasel.GetHashedPhrasel(newModel.Description);
        if (hasIcon)
            iconImage.Setup(newModel.Icon!.ToDefaultEntry());
    }
}

/// <inheritdoc cref="EndOfDuelSeasonModel"/>
public sealed class EndOfDuelSeasonElement : PopupContent<EndOfDuelSeasonModel>
{
    /// <summary>
    /// Durations of the counting numbers and of the flying icon. The flight is the shorter, so the
    /// icon arrives while a count started with it is still running.
    /// </summary>
    const float Counting = 1,
        Flying = .6f;

    public required RankingPlaceElement place;
    public required Label trophiesText;
    public required Label legendaryTrophiesText;

    /// <summary>Flies from the trophies to the legendary ones.</summary>
    public required Node elementToAnim;

    protected override void OnModelChanged(EndOfDuelSeasonModel? oldModel, EndOfDuelSeasonModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        place.Setup(new(newModel.Place));
        Count(trophiesText, newModel.BaseTrophies, newModel.FinalTrophies);
        Count(legendaryTrophiesText, newModel.BaseLegendaryTrophies, newModel.FinalLegendaryTrophies);
        // Home is a position, but from and to are kept as nodes so that their positions can be
        // read afresh at each step. Only their difference is added to home, so the icon may live
        // inside the trophies panel while the two panels are placed in their common parent. With
        // panels 400 apart, half the way is home plus 200.
        var (home, from, to) = (elementToAnim.Position, trophiesText.Node.Parent!, legendaryTrophiesText.Node.Parent!);
        // The icon is first set to half size in no time, then flies and grows together through
        // Join, and is hidden at the end, so the Call has to stay last.
        Sequence.Run(
            elementToAnim,
            Step.Scale(elementToAnim, .5f, 0),
            // The popup gets its width, and with it the length of the way, only once it is seen.
            Step.Value(
                0,
                1,
                Flying,
                part => elementToAnim.Position = home + part * (to.Position - from.Position),
                Curve.Line
            ),
            Step.Join(Step.Scale(elementToAnim, 1, Flying, Curve.OutBack)),
            Step.Call(() => elementToAnim.Active = false)
        );
    }

    /// <summary>
    /// Steps through fractions and rounds each for display, so only whole numbers are seen. It
    /// works downwards too: from 500 to 450 the label shows 475 halfway.
    /// </summary>
    void Count(Label label, int from, int to) =>
        Sequence.Run(
            this,
            Step.Value(
                from,
                to,
                Counting,
                value => label.Text = ((int)MathF.Round(value)).ToString("N0", CultureInfo.CurrentCulture),
                Curve.Line
            )
        );
}

/// <summary>The contents by their kinds: a popup looks them up at "popups/" and the name of its kind.</summary>
static class PopupContents
{
    static readonly Template<BingoJokerElement> bingoJoker = new(
        "popups/BingoJoker",
        ui =>
        {
            ui.Place(Fill);
            ui.Phrase(Top(130), Skin.Text.Body.Sized(34), "bingo_joker_popup_text");
            // The text leaves 140 free on its right for the toggle, which is 108 wide, so 32
            // remain between them. Change the two together.
            ui.Phrase(Bottom(56).Inset(0, 0, 140, 0).Up(30), Skin.Text.Label.ToRight, "bingo_joker_popup_checkbox");
            return new() { toggleButton = ui.Toggle(Spot(1, 0, 108, 56).Up(30)) };
        }
    );

    static readonly Template<PopupWords> deleteAccount = Words("DeleteAccount", "delete_account_popup_text");
    static readonly Template<PopupWords> loginRefused = Words(
        "GoogleAccountLoginRefuseConfirm",
        "googleAccountLoginRefused"
    );
    static readonly Template<PopupWords> restored = Words(
        "InAppPurchaseRestoreTransaction",
        "in_app_purchase_restore_transactions_text"
    );
    static readonly Template<PopupWords> linked = Words("ExternalLinkAccount", "external_account_link_text");

    static readonly Template<DeleteAccountConfirmationElement> deleteAccountConfirm = new(
        "popups/DeleteAccountConfirm",
        ui =>
        {
            ui.Place(Fill);
            var text = ui.Text(Top(130), Skin.Text.Body.Sized(34));
            // Hit box, label and text field share one node inside the panel. Limit has to be no
            // shorter than the longest translation of the word to type, or IsMeant could not
            // become true in that language.
            var well = ui.Panel(Bottom(92).Wide(520).Up(16), Skin.Well);
            var typed = well.Child(Fill.Inset(30, 0, 30, 0), "Word");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.Value.Sized(44) });
            return new() { descText = text, inputField = typed.Add(new TextField { Limit = 24 }) };
        }
    );

    static readonly Template<AccountAlertElement> accountAlert = new(
        "popups/AccountAlert",
        ui =>
        {
            ui.Place(Fill);
            var (first, second) = Two(ui);
            return new()
            {
                descText = ui.Phrase(Top(110), Skin.Text.Body.Sized(30)),
                // Each above the button that goes on with him.
                thisPlayerText = first,
                gameCenterPlayerText = second,
            };
        }
    );

    static readonly Template<StandaloneAccountLinkElement> accountLink = new(
        "popups/StandaloneAccountLink",
        ui =>
        {
            ui.Place(Fill);
            ui.Phrase(Top(90), Skin.Text.Body.Sized(30), "standalone_account_link_desc");
            // The order of the slots is the order of the model's accounts: the first goes to the
            // left and the second to the right.
            var (first, second) = Two(ui);
            return new() { slots = [first, second] };
        }
    );

    static readonly Template<InGameMessageElement> inGameMessage = new(
        "popups/InGameMessage",
        ui =>
        {
            ui.Place(Fill);
            // The icon takes 220 on the left, and in the "on" state the text keeps 244 free before
            // it, which leaves a gap of 24. A new icon width needs a new number there.
            var icon = ui.Image(Left(220));
            var text = ui.Text(Fill, Skin.Text.Body);
            return new()
            {
                iconImage = icon,
                descText = text,
                graphicsModeStateSwitch = ui.Switch("on", "off")
                    .Show(icon, "on")
                    .Change(text.Node, t => t.RoomBefore, (t, room) => t.RoomBefore = room, null, 0, ("on", 244)),
            };
        }
    );

    static readonly Template<EndOfDuelSeasonElement> endOfDuelSeason = new(
        "popups/EndOfDuelSeason",
        ui =>
        {
            ui.Place(Fill);
            ui.Phrase(Top(40), Skin.Text.Label.Sized(30), "leagueEndPopupPlace");
            // Moved down by 48 from the top, which clears the heading of 40 by 8.
            var place = ui.Put(RankingPlaceElement.Template, Spot(.5f, 1, 84, 84).Up(-48));
            var legendary = Amount(ui, 1, "crown");
            // What flies from it passes above the other.
            var trophies = Amount(ui, 0, "trophy");
            // A second trophy icon is laid exactly over the one that Amount has made, so when it
            // flies off, the panel still shows its own. Parent is the panel around the label,
            // which EndOfDuelSeasonElement relies on as well when it measures the way.
            return new()
            {
                place = place,
                trophiesText = trophies,
                legendaryTrophiesText = legendary,
                elementToAnim = trophies.Node.Parent!.Icon(Left(72).High(72).Along(-8), "trophy").Node,
            };

            // Returns the label and not the panel, so callers reach the panel through the label's
            // parent; another node between them would break the flight. The inset of 80 keeps the
            // number clear of the icon.
            static Label Amount(Node ui, float at, string icon)
            {
                var well = ui.Panel(Spot(at, 0, 370, 88).Up(6), Skin.Well);
                well.Icon(Left(72).High(72).Along(-8), icon);
                return well.Text(Fill.Inset(80, 0, 20, 0), Skin.Text.Value.Sized(44));
            }
        }
    );

    /// <summary>
    /// For contents that are one phrase and nothing else. The kind becomes the end of the
    /// template's path, so it has to match the name by which the popup looks it up.
    /// </summary>
    static Template<PopupWords> Words(string kind, string key) =>
        new(
            $"popups/{kind}",
            ui =>
            {
                ui.Place(Fill);
                ui.Phrase(Fill, Skin.Text.Body.Sized(34), key);
                return new();
            }
        );

    /// <summary>One above each of the two buttons.</summary>
    static (Label, Label) Two(Node ui) => (One(ui, 0), One(ui, 1));

    /// <summary>
    /// The position runs from 0 at the left edge to 1 at the right.
    /// </summary>
    static Label One(Node ui, float at) =>
        ui.Panel(Spot(at, 0, 376, 130), Skin.Well).Text(Fill.Inset(14, 8, 14, 8), Skin.Text.Body.Sized(30));
}
