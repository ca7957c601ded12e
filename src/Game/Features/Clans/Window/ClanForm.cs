using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>How a clan shall be: a new one, or one that is changed.</summary>
public sealed class CreateClanModel : IModel
{
    public CreateClanModel() => Avatar = LiveContent.AllClanAvatars.First();

    public CreateClanModel(ClanModel clan)
    {
        (Name, Description, ClanType) = (clan.Name, clan.Description, clan.Type);
        (Avatar, Country) = (clan.Avatar ?? LiveContent.AllClanAvatars.First(), clan.Country);
        RequiredPowerscore = clan.PowerScoreRequiredToJoinClan;
    }

    public string Name { get; set; } = "";
    public string Description { get; set; } = "";
    public ClanAvatarContentModel Avatar { get; set; }
    public CountryContentModel? Country { get; set; } = CountryContentModel.PlayerCountry;
    public TypeOfClan ClanType { get; set; } = TypeOfClan.Open;

    /// <summary>Of whoever wants to come in.</summary>
    public long RequiredPowerscore { get; set; }
}

/// <summary>The fields of a clan: its sign, what it is like, who can come in.</summary>
public sealed class ClanFormController : BaseController<ClanFormView, CreateClanModel, TarnhookContext>
{
    readonly ComboBoxController<TypeOfClan> clanType = new();
    readonly ComboBoxController<long> requiredPowerScore = new();

    static ClanSettingsContentModel Rules => LiveContent.ClanSettings;

    /// <summary>With whether everything is long enough.</summary>
    public OrderedDelegate<bool> Changed { get; } = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(
            clanType,
            View.clanTypeComboBox,
            [
                .. Enum.GetValues<TypeOfClan>()
                    .Select(type => new ComboBoxItem<TypeOfClan>(
                        Phrasel.GetPhrasel(ClanModelHelper.GetTranslation(type)),
                        type
                    )),
            ]
        );
        clanType.Select(Model.ClanType);
        SetupChild(requiredPowerScore, View.requiredPowerScoreComboBox, PowerScoreItems);
        // A clan can need something that the design no longer offers. What is shown is what it will need.
        if (PowerScoreItems.MinBy(each => Math.Abs(each.Data - Model.RequiredPowerscore)) is { } nearest)
            requiredPowerScore.Select(Model.RequiredPowerscore = nearest.Data);
        View.powerScoreStateSwitch.Show(Context.Game.PlayerManager.Player.Profile.IsPowerScoreEnabled);
        Fill(View.nameInput, Model.Name, Rules.ClanNameLength, "clan.name");
        Fill(View.descriptionInput, Model.Description, Rules.ClanDescriptionLength, "clan.about");
        Show();
    }

    internal static IReadOnlyList<ComboBoxItem<long>> PowerScoreItems =>
        [
            .. Rules.RequiredPowerScoreThreshold.Select(points => new ComboBoxItem<long>(
                points == 0
                    ? Phrasel.GetPhrasel("clan.needsNothing")
                    : points.ToString("N0", System.Globalization.CultureInfo.CurrentCulture),
                points
            )),
        ];

    static void Fill(TextField field, string text, MinMaxModel length, string placeholder) =>
        (field.Limit, field.Text, field.Placeholder) = ((int)length.Max, text, Phrasel.GetPhrasel(placeholder));

    void Show()
    {
        View.avatar.Setup(Model.Avatar.Icon.ToDefaultEntry());
        View.countryText.Text = Model.Country is { } country ? Phrasel.GetPhrasel(country.TranslationId) : "";
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        View.nameInput.Changed += Take;
        View.descriptionInput.Changed += Take;
        Dispatcher.RegisterEvent(clanType.SelectionChanged, type => Model.ClanType = type);
        Dispatcher.RegisterEvent(requiredPowerScore.SelectionChanged, points => Model.RequiredPowerscore = points);
        Dispatcher.RegisterEvent(View.chooseAvatarButton.OnClick, ChooseAvatar);
        Dispatcher.RegisterEvent(View.chooseCountryButton.OnClick, ChooseCountry);
    }

    void Take(string typed)
    {
        (Model.Name, Model.Description) = (View.nameInput.Text, View.descriptionInput.Text);
        Changed.Invoke(IsComplete);
    }

    public bool IsComplete =>
        (!View.CanBeNamed || Fits(Model.Name, Rules.ClanNameLength))
        && Fits(Model.Description, Rules.ClanDescriptionLength);

    static bool Fits(string text, MinMaxModel length) =>
        text.Trim().Length is var letters && letters >= length.Min && letters <= length.Max;

    async Task ChooseAvatar()
    {
        if (await Context.Game.ClanManager.OpenChooseClanAvatarPopup() is not { } chosen || Status == Status.Destroyed)
            return;
        Model.Avatar = chosen;
        Show();
    }

    async Task ChooseCountry()
    {
        if (
            await Context.Game.ClanManager.OpenChooseCountryPopup(Model.Country) is not { } chosen
            || Status == Status.Destroyed
        )
            return;
        Model.Country = chosen;
        Show();
    }

    /// <summary>The server reads it first.</summary>
    public void Check(Action onAccepted) =>
        Context.Game.CensorshipManager.Accept(
            View.CanBeNamed ? $"{Model.Description} {Model.Name}" : Model.Description,
            isAcceptable =>
            {
                if (isAcceptable)
                    onAccepted();
                else
                    Context.Game.ToastManager.ShowTextToast("messageCensored");
            }
        );
}

/// <inheritdoc cref="ClanFormController"/>
public sealed class ClanFormView : BaseView<CreateClanModel>
{
    public required TkButton chooseAvatarButton;
    public required LoadableImage avatar;
    public required TextField nameInput;

    /// <summary>Whatever an old name is like, it stays.</summary>
    public required bool CanBeNamed;
    public required TextField descriptionInput;
    public required ComboBoxView clanTypeComboBox;
    public required ComboBoxView requiredPowerScoreComboBox;
    public required TkButton chooseCountryButton;
    public required Label countryText;

    [States("on", "off")]
    public required TarnhookStateSwitch powerScoreStateSwitch;

    public const float Width = 1020,
        Height = 480;

    public static readonly Template<ClanFormView> Fields = new("clans/form", ui => Build(ui, canBeNamed: true));

    /// <summary>A clan keeps its name.</summary>
    public static readonly Template<ClanFormView> FieldsOfKnown = new(
        "clans/form-known",
        ui => Build(ui, canBeNamed: false)
    );

    static ClanFormView Build(Node ui, bool canBeNamed)
    {
        ui.Place(Centre(Width, Height));
        var sign = ui.Tile(Spot(0, 1, 230, 230), Skin.Tile);
        ui.Phrase(Spot(0, 1, 230, 36).Inset(0, 238, 0, 0), Skin.Text.Small, "clan.sign");
        var name = Line(ui, 0);
        name.Node.Parent!.Active = canBeNamed;
        var about = Line(ui, canBeNamed ? Step : 0);
        about.IsMultiline = true;
        float choices = canBeNamed ? 2 * Step + 4 : Step + 4;
        var country = ui.Button(Row(ui, choices + Step, "clan.edit.where"), Skin.Blue);
        var power = ui.Child(Fill, "Power");
        return new()
        {
            chooseAvatarButton = sign,
            avatar = sign.Image(Fill.Inset(20, 20, 20, 20)),
            nameInput = name,
            CanBeNamed = canBeNamed,
            descriptionInput = about,
            clanTypeComboBox = ui.Put(ComboBoxView.Element, Row(ui, choices, "clan.edit.who")),
            chooseCountryButton = country,
            countryText = country.Text(Fill.Inset(16, 0, 16, 6), Skin.Text.Button.Sized(32).Edged(Skin.Blue.Deep)),
            requiredPowerScoreComboBox = power.Put(ComboBoxView.Element, Row(power, choices + 2 * Step, "clan.needs")),
            powerScoreStateSwitch = ui.Switch("on", "off").Show(power, "on"),
        };
    }

    const float Step = 98;

    static At Row(INode ui, float top, string key)
    {
        ui.Phrase(Spot(0, 1, 300, 76).Inset(270, top, 0, 0), Skin.Text.Label.ToLeft, key);
        return Spot(1, 1, 440, 76).Inset(0, top, 0, 0);
    }

    static TextField Line(INode ui, float top)
    {
        var typed = ui.Panel(Top(84).Inset(270, top, 0, 0), Skin.Well).Child(Fill.Inset(28, 0, 28, 0), "Line");
        typed.Add(new HitBox());
        typed.Add(new Label { Style = Skin.Text.Value.Sized(32).ToLeft });
        return typed.Add(new TextField { Kind = TypeKind.Name });
    }
}
