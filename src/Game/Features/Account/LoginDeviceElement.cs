using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Account;

/// <summary>Whether the player's account is tied to the service of his platform.</summary>
public sealed class LoginSocialModel : UpdatableModel
{
    bool isLogged;
    string playerName = "";

    public bool IsLogged
    {
        get => isLogged;
        set => UpdateValue(ref isLogged, value);
    }

    public string PlayerName
    {
        get => playerName;
        set => UpdateValue(ref playerName, value);
    }
}

/// <summary>What is said about a service, by whether the account is tied to it. "{USER_NAME}" stands for the player.</summary>
public sealed record LoginPlatform(
    string TitleConnected,
    string TitleDisconnected,
    string TextConnected,
    string TextDisconnected,
    string ButtonLogin,
    string ButtonLogout
);

/// <summary>Ties the account to the service of the platform, or unties it. Where there is none this is not there, either.</summary>
public sealed class LoginDeviceElement : BaseElement<LoginSocialModel>
{
    public required Label title;
    public required Label info;
    public required Label buttonText;
    public required ToggleButton linkButton;

    /// <summary>Set before the model. None without a service.</summary>
    public LoginPlatform? Platform { get; set; }

    public OrderedDelegate login { get; } = new();
    public OrderedDelegate logout { get; } = new();

    public static readonly Template<LoginDeviceElement> Row = new(
        "settings/login",
        ui =>
        {
            ui.Place(Centre(600, 82));
            var button = ui.Toggle(Spot(1, .5f, 108, 56));
            return new()
            {
                title = ui.Text(Top(44).Inset(0, 4, 290, 0), Skin.Text.Value.Sized(33).ToLeft),
                info = ui.Text(Bottom(30).Inset(0, 0, 130, 0).Up(4), Skin.Text.Label.Sized(24).ToLeft),
                buttonText = ui.Text(Top(44).Inset(300, 4, 130, 0), Skin.Text.Label.ToRight),
                linkButton = button,
            };
        }
    )
    {
        Example = row =>
        {
            row.Platform = new(
                "account.linked",
                "account.link",
                "account.linked.text",
                "account.link.text",
                "account.signIn",
                "account.signOut"
            );
            row.Setup(new LoginSocialModel { IsLogged = true, PlayerName = "Silver Otter" });
        },
    };

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(linkButton.OnClick, OnButtonClicked);
    }

    /// <summary>The switch has moved already.</summary>
    void OnButtonClicked()
    {
        ShowWhatItDoes();
        (linkButton.IsToggled ? login : logout).Invoke();
    }

    void ShowWhatItDoes() =>
        buttonText.Text = Phrasel.GetPhrasel(linkButton.IsToggled ? Platform!.ButtonLogout : Platform!.ButtonLogin);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        Node.Active = Platform is not null;
        if (Platform is not { } texts)
            return;
        var isLogged = linkButton.IsToggled = Model.IsLogged;
        title.Text = About(isLogged ? texts.TitleConnected : texts.TitleDisconnected);
        info.Text = About(isLogged ? texts.TextConnected : texts.TextDisconnected);
        ShowWhatItDoes();
    }

    string About(string key) => Phrasel.GetPhrasel(key).Replace("{USER_NAME}", Label.Escape(Model.PlayerName));
}
