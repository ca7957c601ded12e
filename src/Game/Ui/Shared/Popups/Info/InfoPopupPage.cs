/*
 * Shows one page of an info popup and the lines on it. InfoPopupSingleWindowAdapter makes the
 * pages and joins their next and claim clicks to the window's callbacks. A page's controller
 * builds the view model, with a second adapter inside for the lines, and a line's controller opens
 * the line's shortcut. A claim travels from the page's model through the controller to the view
 * model, where the view observes it and swaps the buttons, while the controller rebuilds the
 * reward panel. States are passed as strings, so their names must match those of the switches in
 * the templates.
 */
using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>
/// Fixed once it is made, but for IsRewardClaimed, which can change while the page is open.
/// </summary>
public sealed class InfoPopupSingleWindowViewModel : IModel
{
    /// <summary>
    /// Keys of the usual button texts, for pages whose data brings none of its own.
    /// </summary>
    public const string INFO_POPUP_LAST_BUTTON_TEXT = "info_popup_last_button_text";
    public const string INFO_POPUP_NEXT_BUTTON_TEXT = "info_popup_next_button_text";
    public const string INFO_POPUP_CLAIM_BUTTON_TEXT = "info_popup_claim_button_text";

    public string TitleDescriptionId { get; init; } = "";
    public Colour TitleDescriptionColor { get; init; } = Colour.White;
    public ILoadEntry? Image { get; init; }
    public ILoadEntry? BackgroundImage { get; init; }
    /// <summary>
    /// Null on a page with a reward, which shows the reward panel in place of lines.
    /// </summary>
    public Adapter? DescriptionsAdapter { get; init; }
    public string NextButtonTextId { get; init; } = INFO_POPUP_NEXT_BUTTON_TEXT;
    public string ClaimButtonTextId { get; init; } = INFO_POPUP_CLAIM_BUTTON_TEXT;
    public string ImageState => TarnhookStateSwitch.Get(HasImage);
    public string TitleDescriptionState => TarnhookStateSwitch.Get(TitleDescriptionId.Length > 0);
    /// <summary>
    /// These have to be the state names of layoutType.
    /// </summary>
    public string WindowLayout => HasReward ? "reward" : "description";
    public bool HasReward { get; init; }
    /// <summary>
    /// Has no setter: the controller puts the first value into this same object, and later ones
    /// too, so the view's observer stays attached.
    /// </summary>
    public UpdatableModel<bool> IsRewardClaimed { get; } = new(false);
    public bool HasImage => Image is not null;
}

/// <summary>One page: perhaps a picture, and lines or a reward. Its title stands on the plate of the window.</summary>
public sealed class InfoPopupSingleWindowView : BaseView<InfoPopupSingleWindowViewModel>
{
    /// <summary>As wide as the window through which one page is seen.</summary>
    public const float Width = 1100,
        Height = 624;

    public required PhraselText titleDescription;
    /// <summary>
    /// The label on the same node as titleDescription: that one takes the key, this one the colour.
    /// </summary>
    public required Label titleDescriptionText;
    public required TkButton nextButton;
    public required PhraselText nextButtonText;
    public required TkButton claimButton;
    public required PhraselText claimButtonText;

    [States("on", "off")]
    public required TarnhookStateSwitch claimButtonStateSwitch;
    public required LoadableImage image;
    public required LoadableImage backgroundImage;
    public required ViewContainer descriptions;

    [States("normal_image", "no_image")]
    public required TarnhookStateSwitch imageState;

    [States("on", "off")]
    public required TarnhookStateSwitch titleDescriptionState;

    [States("reward", "description")]
    public required TarnhookStateSwitch layoutType;
    public required InfoPopupRewardPanelView rewardView;

    public OrderedDelegate OnNextButtonClicked { get; } = new();
    public OrderedDelegate OnClaimButtonClicked { get; } = new();

    public static readonly Template<InfoPopupSingleWindowView> Page = new(
        "popups/info-page",
        ui =>
        {
            ui.Place(Centre(Width, Height));
            // Pale, so that what stands on it can be read.
            var view = ui.Clip(Fill.Inset(10, 84, 10, 104));
            // Rounds the pane that the background picture is cut to.
            view.Radius = 24;
            var ground = view.Image(Fill);
            (ground.Get<Picture>()!.Mode, ground.Get<Picture>()!.Tint) = (
                PictureMode.Cover,
                Colour.White with
                {
                    A = .22f,
                }
            );
            var subtitle = ui.Phrase(Top(44).Inset(60, 32, 60, 0), Skin.Text.Label.Sized(32).In(Colour.White));
            var picture = ui.Child(Left(380).Inset(10, 92, 0, 112), "Picture");
            picture.Rays(Fill.Inset(-40, -40, -40, -40));
            var image = picture.Image(Fill.Inset(34, 24, 34, 24));
            image.Get<Picture>()!.Effect = PaintEffect.Raised;
            // Starts 10 from the left, and imageState moves that to 410 when there is a picture,
            // so that the lines stand beside it. The height left is 624 - 92 - 112 = 420, just
            // enough for four small lines: 4 × 96 + 3 × 12.
            var lines = ui.Child(Fill.Inset(10, 92, 10, 112), "Lines");
            // Lies over the same area as the lines; layoutType shows one of the two.
            var reward = ui.Put(InfoPopupRewardPanelView.Panel, Fill.Inset(10, 90, 10, 120));
            var buttons = ui.ButtonRow(Bottom(92).Up(6));
            // Claim and next share the row, but the switch below shows one at a time, which the
            // row then centres. Their texts are set from the view model.
            var claim = buttons.Button(Centre(340, 92), Skin.Gold);
            var next = buttons.Button(Centre(340, 92), Skin.Green).AsMain();
            return new()
            {
                titleDescription = subtitle,
                titleDescriptionText = subtitle.Node.Get<Label>()!,
                nextButton = next,
                nextButtonText = next.Phrase(Fill.Inset(22, 0, 22, 4), Skin.Text.Button.Edged(Skin.Green.Deep)),
                claimButton = claim,
                claimButtonText = claim.Phrase(Fill.Inset(22, 0, 22, 4), Skin.Text.Button.Edged(Skin.Gold.Deep)),
                // Nobody goes on without what lies here for him.
                claimButtonStateSwitch = ui.Switch("on", "off").Show(claim, "on").Show(next, "off"),
                image = image,
                backgroundImage = ground,
                descriptions = lines.List(Fill, Flow.Down(12)),
                imageState = ui.Switch("normal_image", "no_image")
                    .Show(picture, "normal_image")
                    .Change(
                        lines,
                        l => l.RoomBefore,
                        (l, room) => l.RoomBefore = room,
                        null,
                        10,
                        ("normal_image", 410)
                    ),
                titleDescriptionState = ui.Switch("on", "off").Show(subtitle, "on"),
                layoutType = ui.Switch("reward", "description").Show(lines, "description").Show(reward, "reward"),
                rewardView = reward,
            };
        }
    )
    {
        // Builds the lines from view models without controllers. The second line leaves the states
        // at their defaults, small and without a button.
        Example = view =>
            view.Setup(
                new()
                {
                    TitleDescriptionId = "album.inPacks",
                    Image = LoadEntry.CreateFromResource("icons/boat"),
                    DescriptionsAdapter = new TkUniformListAdapter<InfoPopupDescriptionViewModel>(
                        InfoPopupDescriptionView.Line,
                        [
                            new()
                            {
                                DescriptionId = "resource_shop_sc_description",
                                Icon = LoadEntry.CreateFromResource("icons/coin"),
                                ButtonState = "on",
                                SizeState = "medium",
                            },
                            new()
                            {
                                DescriptionId = "resource_shop_hc_description",
                                Icon = LoadEntry.CreateFromResource("icons/pearl"),
                            },
                        ]
                    ),
                }
            ),
    };

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        // Passed on as events of the view, so that the adapter can listen without knowing the
        // buttons.
        Listen(nextButton.OnClick, OnNextButtonClicked.Invoke);
        Listen(claimButton.OnClick, OnClaimButtonClicked.Invoke);
    }

    /// <summary>
    /// Sets what stays the same while the page is shown. Which button is visible depends on the
    /// claim as well, so that is left to SetupObserver.
    /// </summary>
    protected override void OnModelChanged(
        InfoPopupSingleWindowViewModel? oldModel,
        InfoPopupSingleWindowViewModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        titleDescriptionState.ChangeState(newModel.TitleDescriptionState);
        // Key and colour are set just when the switch shows the line; a hidden one needs neither.
        if (newModel.TitleDescriptionId.Length > 0)
        {
            titleDescription.Setup(newModel.TitleDescriptionId);
            titleDescriptionText.Tint = newModel.TitleDescriptionColor;
        }
        imageState.ChangeState(newModel.HasImage ? "normal_image" : "no_image");
        // A page without a picture hides the image's node, so there is nothing to load.
        if (newModel.HasImage)
            image.Setup(newModel.Image);
        backgroundImage.Setup(newModel.BackgroundImage);
        descriptions.Setup(newModel.DescriptionsAdapter);
        nextButtonText.Setup(newModel.NextButtonTextId);
        claimButtonText.Setup(newModel.ClaimButtonTextId);
        layoutType.ChangeState(newModel.WindowLayout);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        // Claim shows when there is a reward and it is not claimed yet. A page without a reward,
        // or with a claimed one, gets the next button instead.
        ModelObserver.Observe(
            Model.IsRewardClaimed,
            claimed => claimButtonStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.HasReward && !claimed))
        );
    }
}

/// <inheritdoc cref="InfoPopupSingleWindowView"/>
public sealed class InfoPopupSingleWindowController
    : BaseViewModelController<
        InfoPopupSingleWindowView,
        InfoPopupSingleWindowModel,
        InfoPopupSingleWindowViewModel,
        InfoPopupContext
    >
{
    readonly InfoPopupRewardPanelController rewardController = new();

    /// <summary>
    /// Picks the next button's text in three steps: the page's own, else the usual text for a last
    /// page, else the usual one for going on. Lines differ in height, so the list asks HeightOf for
    /// the size of each one. Without a model the defaults apply.
    /// </summary>
    protected override InfoPopupSingleWindowViewModel CreateViewModel() =>
        Model is null
            ? new()
            : new()
            {
                TitleDescriptionId = Model.TitleDescriptionId,
                TitleDescriptionColor = Model.TitleDescriptionColor,
                Image = Model.Image,
                BackgroundImage = Model.BackgroundImage,
                DescriptionsAdapter = Model.HasReward
                    ? null
                    : new TkUniformListAdapter<
                        InfoPopupDescriptionController,
                        InfoPopupDescriptionView,
                        InfoPopupDescriptionModel,
                        InfoPopupDescriptionViewModel,
                        InfoPopupContext
                    >(
                        this,
                        InfoPopupDescriptionView.Line,
                        Model.Descriptions,
                        SizeCacheType.Custom
                    ).WithElementSizeSource(line =>
                        new(
                            InfoPopupDescriptionView.Width,
                            InfoPopupDescriptionView.HeightOf(Model.Descriptions.ElementAt(line).Size)
                        )
                    ),
                NextButtonTextId =
                    Model.NextButtonTextId is { Length: > 0 } next ? next
                    : Model.IsLastPopup ? InfoPopupSingleWindowViewModel.INFO_POPUP_LAST_BUTTON_TEXT
                    : InfoPopupSingleWindowViewModel.INFO_POPUP_NEXT_BUTTON_TEXT,
                ClaimButtonTextId = Model.ClaimButtonTextId is { Length: > 0 } claim
                    ? claim
                    : InfoPopupSingleWindowViewModel.INFO_POPUP_CLAIM_BUTTON_TEXT,
                HasReward = Model.HasReward,
                IsRewardClaimed = { Value = Model.IsRewardClaimed.Value },
            };

    protected override void SetupObserver()
    {
        base.SetupObserver();
        // The model's flag is observed here and the view model's in the view; OnClaimed carries
        // the value from one to the other.
        ModelObserver.Observe(Model.IsRewardClaimed, OnClaimed);
    }

    void OnClaimed(bool isClaimed)
    {
        // Wakes the view's observer, which swaps claim for next.
        ViewModel.IsRewardClaimed.Value = isClaimed;
        // RewardsOf takes the flag, so the parts are made anew with each change of it. A page
        // without a reward has its panel hidden and skips this.
        if (Model.HasReward)
            SetupChild(
                rewardController,
                View.rewardView,
                InfoPopupRewardPanelController.RewardsOf(Model.RewardId, isClaimed)
            );
    }
}

/// <summary>The pages, with what their buttons do.</summary>
public sealed class InfoPopupSingleWindowAdapter(
    IController window,
    IEnumerable<InfoPopupSingleWindowModel> pages,
    Action? nextButtonClicked,
    Action? claimButtonClicked
)
    : TkUniformListAdapter<
        InfoPopupSingleWindowController,
        InfoPopupSingleWindowView,
        InfoPopupSingleWindowModel,
        InfoPopupSingleWindowViewModel,
        InfoPopupContext
    >(window, InfoPopupSingleWindowView.Page, pages)
{
    /// <summary>
    /// The base binds the page's controller first; then the clicks are joined to the window's
    /// callbacks. Release has to undo what is added here.
    /// </summary>
    public override void Setup(Node element, int position)
    {
        base.Setup(element, position);
        var page = element.Get<InfoPopupSingleWindowView>()!;
        page.OnNextButtonClicked.Add(OnNextClicked);
        page.OnClaimButtonClicked.Add(OnClaimClicked);
    }

    /// <summary>
    /// Takes off the handlers that Setup added. If they stayed, an element that is set up again
    /// would run the callback twice for one click.
    /// </summary>
    public override void Release(Node element, int position)
    {
        base.Release(element, position);
        var page = element.Get<InfoPopupSingleWindowView>()!;
        page.OnNextButtonClicked.Remove(OnNextClicked);
        page.OnClaimButtonClicked.Remove(OnClaimClicked);
    }

    /// <summary>
    /// A method of its own and not a lambda, so that Remove gets a delegate equal to the one added.
    /// It also lets the callback be null, and the click then does nothing.
    /// </summary>
    void OnNextClicked() => nextButtonClicked?.Invoke();

    void OnClaimClicked() => claimButtonClicked?.Invoke();
}

/// <summary>
/// The defaults describe a small white line without a button.
/// </summary>
public sealed class InfoPopupDescriptionViewModel : IModel
{
    public ILoadEntry? Icon { get; init; }
    public string DescriptionId { get; init; } = "";

    /// <summary>"on" when the line leads somewhere.</summary>
    public string ButtonState { get; init; } = TarnhookStateSwitch.Off;
    public Colour DescriptionColor { get; init; } = Colour.White;
    /// <summary>
    /// One of the states of sizeStateSwitch, in lower case.
    /// </summary>
    public string SizeState { get; init; } = "small";
}

/// <summary>One line, with a button when it leads somewhere.</summary>
public sealed class InfoPopupDescriptionView : BaseView<InfoPopupDescriptionViewModel>
{
    /// <summary>
    /// The room beside a picture: the page's 1100, less 410 before the lines and 10 behind them.
    /// </summary>
    internal const float Width = 680;

    /// <summary>For one line of text, for three, and for more.</summary>
    internal static float HeightOf(InfoPopupDescriptionSize size) =>
        size switch
        {
            InfoPopupDescriptionSize.Small => 96,
            InfoPopupDescriptionSize.Medium => 128,
            _ => 176,
        };

    public required LoadableImage icon;
    /// <summary>
    /// There are two pairs of text and label: this one stands beside the icon, the scaled one takes
    /// the whole line. The size decides which of them is shown and filled.
    /// </summary>
    public required Label descriptionText;
    public required PhraselText description;
    public required Label scaledDescriptionText;
    public required PhraselText scaledDescription;
    public required TkButton actionButton;

    [States("on", "off")]
    public required TarnhookStateSwitch actionButtonEnabled;

    [States("small", "medium", "large", "scaled")]
    public required TarnhookStateSwitch sizeStateSwitch;

    /// <summary>
    /// Raised by the button; the line's controller answers it with the shortcut.
    /// </summary>
    public OrderedDelegate OnActionButtonClicked { get; } = new();

    public static readonly Template<InfoPopupDescriptionView> Line = new(
        "popups/info-line",
        ui =>
        {
            // Starts at the small height; sizeStateSwitch sets the height for the other sizes.
            ui.Place(Centre(Width, HeightOf(InfoPopupDescriptionSize.Small)));
            var icon = ui.Image(Left(72).High(72).Along(10));
            // Begins at 98, past the icon, which ends at 10 + 72 = 82. With the button on, the
            // room behind grows from 18 to 156: the button takes 132 + 12 = 144, and a gap of 12
            // remains.
            var text = ui.Phrase(Fill.Inset(98, 6, 18, 6), Skin.Text.Body.ToLeft.In(Colour.White).Edged());
            // Leaves no room for an icon or a button. The size switch hides the icon, and the
            // controller keeps the button off for this size.
            var scaled = ui.Phrase(Fill.Inset(24, 8, 24, 8), Skin.Text.Body.Sized(32).In(Colour.White));
            // It leaves the page, so it looks like none of the arrows that turn it.
            var action = ui.Button(Right(132).High(68).Along(-12), Skin.Blue, "events.go");
            // The heights in the size switch come from HeightOf, as do those that the page's list
            // reserves. Both must keep the same source, or lines would overlap or leave gaps.
            return new()
            {
                icon = icon,
                description = text,
                descriptionText = text.Node.Get<Label>()!,
                scaledDescription = scaled,
                scaledDescriptionText = scaled.Node.Get<Label>()!,
                actionButton = action,
                actionButtonEnabled = ui.Switch("on", "off")
                    .Show(action, "on")
                    .Change(text.Node, t => t.RoomBehind, (t, room) => t.RoomBehind = room, null, 18, ("on", 156)),
                sizeStateSwitch = ui.Switch("small", "medium", "large", "scaled")
                    .Show(icon, "small", "medium", "large")
                    .Show(text, "small", "medium", "large")
                    .Show(scaled, "scaled")
                    .Change(
                        ui,
                        u => u.Size.Y,
                        (u, height) => u.SetSize(u.Size.X, height),
                        null,
                        HeightOf(InfoPopupDescriptionSize.Small),
                        ("medium", HeightOf(InfoPopupDescriptionSize.Medium)),
                        ("large", HeightOf(InfoPopupDescriptionSize.Large)),
                        ("scaled", HeightOf(InfoPopupDescriptionSize.Scaled))
                    ),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(actionButton.OnClick, OnActionButtonClicked.Invoke);
    }

    protected override void OnModelChanged(
        InfoPopupDescriptionViewModel? oldModel,
        InfoPopupDescriptionViewModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Icon);
        // Shows the text that belongs to this size and sets the line's height; the choice of label
        // below must follow the same rule.
        sizeStateSwitch.ChangeState(newModel.SizeState);
        actionButtonEnabled.ChangeState(newModel.ButtonState);
        // Without a key there is no text to set; the icon, the size and the button are already
        // done.
        if (newModel.DescriptionId.Length == 0)
            return;
        // Picks the pair that sizeStateSwitch shows: the scaled one for "scaled", the one beside
        // the icon for the rest.
        var (text, label) =
            newModel.SizeState == "scaled"
                ? (scaledDescription, scaledDescriptionText)
                : (description, descriptionText);
        text.Setup(newModel.DescriptionId);
        label.Tint = newModel.DescriptionColor;
    }
}

/// <inheritdoc cref="InfoPopupDescriptionView"/>
public sealed class InfoPopupDescriptionController
    : BaseViewModelController<
        InfoPopupDescriptionView,
        InfoPopupDescriptionModel,
        InfoPopupDescriptionViewModel,
        InfoPopupContext
    >
{
    /// <summary>
    /// The state's name is the size's name in lower case, so Medium gives "medium", and renaming a
    /// size means renaming the state in the template. A scaled line gets no button even when its
    /// action is enabled, since its text fills the line.
    /// </summary>
    protected override InfoPopupDescriptionViewModel CreateViewModel() =>
        Model is null
            ? new()
            : new()
            {
                Icon = Model.Icon,
                DescriptionId = Model.DescriptionId,
                ButtonState = TarnhookStateSwitch.Get(
                    Model is { ActionEnabled: true, Size: not InfoPopupDescriptionSize.Scaled }
                ),
                DescriptionColor = Model.DescriptionColor,
                SizeState = Model.Size.ToString().ToLowerInvariant(),
            };

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        // Reads the model at the click, not when it is registered. The button shows just for lines
        // with their action enabled, and those are the ones whose shortcut is taken from the data.
        Dispatcher.RegisterEvent(View.OnActionButtonClicked, () => Context.Game.ShortcutManager.Open(Model.Shortcut));
    }
}
