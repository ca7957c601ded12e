using System.Globalization;
using Tarnhook.Debug;
using Tarnhook.Engine;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Net;

/// <summary>For makers who have named no server: on which one to play.</summary>
public sealed record ChooseConfigModel(
    IReadOnlyList<ConfigModel> productionConfigs,
    IReadOnlyList<ConfigModel> customConfigs,
    IReadOnlyList<ConfigModel> downloadedConfigs,
    IReadOnlyList<ConfigModel> savedConfigs,
    string? lastForcedAuth
) : IModel
{
    public static ChooseConfigModel Of(ConfigManager servers) =>
        new(
            servers.ProductionConfigs,
            servers.CustomConfigs,
            servers.DownloadedConfigs,
            servers.SavedConfigs,
            servers.GetLastForcedAuth()
        );

    public IEnumerable<ConfigModel> All =>
        [.. productionConfigs, .. customConfigs, .. downloadedConfigs, .. savedConfigs];
}

/// <inheritdoc cref="ChooseConfigModel"/>
public sealed class ChooseConfigState
    : BaseWindowState<ChooseConfigState, ChooseConfigController, ChooseConfigWindow, ChooseConfigModel, TarnhookContext>
{
    protected override bool CloseOnNativeBackButtonClicked => false;

    protected override void OnStartState()
    {
        base.OnStartState();
        Context.Game.SplashScreenManager.HideSplashScreen();
    }
}

/// <inheritdoc cref="ChooseConfigModel"/>
public sealed class ChooseConfigController : BaseMainController<ChooseConfigWindow, ChooseConfigModel, TarnhookContext>
{
    ConfigManager Servers => Context.Game.ConfigManager;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.onConfigsRefreshed, Refresh);
        Dispatcher.RegisterEvent<ConfigModel>(
            View.onConfigSelected,
            config => Servers.SaveSelectedConfigName(config.ServerName)
        );
        Dispatcher.RegisterEvent<ConfigModel>(View.onConfigSaved, Save);
        Dispatcher.RegisterEvent<ConfigModel>(View.onCreate8ClansClicked, CreateClans);
        Dispatcher.RegisterEvent<ConfigModel>(
            View.onConfigChosen,
            config => Context.Game.GameStateMachine.Play(config, View.ForcedAuth)
        );
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        if (Servers.GetLastSelectedConfig() is { } last)
            View.SetConfig(last);
    }

    void Save(ConfigModel config)
    {
        Servers.SaveConfig(config);
        View.Setup(ChooseConfigModel.Of(Servers));
    }

    /// <summary>Nobody can begin to play meanwhile.</summary>
    async Task CreateClans(ConfigModel server)
    {
        View.create8clansButton.Interactable = View.loginButton.Interactable = false;
        try
        {
            await EightClansScenario.OnCreate8ClansAsync(server, Context.Game);
        }
        finally
        {
            if (Status != Status.Destroyed)
                View.create8clansButton.Interactable = View.loginButton.Interactable = true;
        }
    }

    async Task Refresh()
    {
        await Servers.RefreshConfigs();
        View.Setup(ChooseConfigModel.Of(Servers));
    }
}

/// <inheritdoc cref="ChooseConfigModel"/>
public sealed class ChooseConfigWindow : BaseMainView<ChooseConfigModel>
{
    /// <summary>The list follows what is typed, but not each letter.</summary>
    const float AfterTyping = .3f;
    const float RowHeight = 64;

    public required Node list;
    public required TextField searchField;
    public required TextField authInput;
    public required Label configNameText;
    public required TextField tcpServerUrlText;
    public required TextField tcpServerPortText;
    public required TextField pathText;
    public required TextField phraselText;
    public required TextField assetBundleNameText;
    public required TextField saveAsText;
    public required ToggleButton secureToggle;
    public required Label buildText;
    public required TkButton saveAsButton;
    public required TkButton loginButton;
    public required TkButton refreshButton;
    public required TkButton create8clansButton;

    ConfigModel? config;
    float? searchAt;

    public OrderedDelegate onConfigsRefreshed { get; } = new();
    public OrderedDelegate<ConfigModel> onConfigSelected { get; } = new();
    public OrderedDelegate<ConfigModel> onConfigChosen { get; } = new();
    public OrderedDelegate<ConfigModel> onConfigSaved { get; } = new();
    public OrderedDelegate<ConfigModel> onCreate8ClansClicked { get; } = new();

    /// <summary>The account to play with; none for the player's own.</summary>
    public string? ForcedAuth => string.IsNullOrWhiteSpace(authInput.Text) ? null : authInput.Text.Trim();

    [Window(typeof(ChooseConfigState))]
    public static readonly Template<ChooseConfigWindow> Window = new(
        "net/choose-server",
        ui =>
        {
            ui.Box(Fill, Skin.Ink);
            var servers = ui.Panel(Left(780).Inset(30, 30, 0, 30), Skin.Panel);
            var rows = servers.Scroll(Fill.Inset(20, 110, 20, 20)).Content;
            rows.Add(
                new VerticalGroup
                {
                    Spacing = 8,
                    ControlWidth = true,
                    ExpandWidth = true,
                }
            );
            rows.Add(new FitContent { Height = true });
            var form = ui.Panel(Fill.Inset(840, 30, 30, 30), Skin.Panel);
            // On a very wide screen there is just room for all of them.
            float Down(int row) => 96 + row * 68;
            TextField Line(int row, string title)
            {
                form.Text(Spot(0, 1, 240, 60).Inset(30, Down(row), 0, 0), Skin.Text.Label.ToLeft, title);
                return Field(form, Top(60).Inset(290, Down(row), 30, 0));
            }
            TkButton Below(int place, Tone tone) =>
                form.Button(Spot(0, 0, 236, 84).Inset(30 + place * 252, 0, 0, 24), tone);
            var view = new ChooseConfigWindow
            {
                list = rows,
                searchField = Field(servers, Top(70).Inset(20, 20, 20, 0)),
                configNameText = form.Text(Top(70).Inset(30, 20, 30, 0), Skin.Text.Value.Sized(40).ToLeft),
                tcpServerUrlText = Line(0, "Server"),
                tcpServerPortText = Line(1, "Port"),
                pathText = Line(2, "Path"),
                phraselText = Line(3, "Web address"),
                assetBundleNameText = Line(4, "Pictures"),
                authInput = Line(5, "Play as"),
                saveAsText = Line(6, "Save as"),
                secureToggle = form.Toggle(Spot(0, 1, 120, 60).Inset(290, Down(7), 0, 0)),
                buildText = form.Text(Top(60).Inset(440, Down(7), 30, 0), Skin.Text.Small.ToLeft),
                refreshButton = Below(0, Skin.Blue),
                create8clansButton = Below(1, Skin.Blue),
                saveAsButton = Below(2, Skin.Blue),
                loginButton = Below(3, Skin.Gold).AsMain(),
            };
            form.Text(Spot(0, 1, 240, 60).Inset(30, Down(7), 0, 0), Skin.Text.Label.ToLeft, "Encrypted");
            view.searchField.Placeholder = "Search";
            foreach (
                var (button, text) in ((TkButton, string)[])
                    [
                        (view.refreshButton, "Refresh"),
                        (view.create8clansButton, "8 clans"),
                        (view.saveAsButton, "Save"),
                        (view.loginButton, "Play"),
                    ]
            )
                button.Text(Fill.Inset(10, 0, 10, 6), Skin.Text.Button.Edged(), text);
            return view;
        }
    )
    {
        Example = static view =>
        {
            var server = new ConfigModel
            {
                ServerName = "Harbour",
                TcpServerUrl = "harbour.example",
                TcpServerPort = 443,
            };
            view.Setup(new([server], [server with { ServerName = "local" }], [], [], null));
            view.SetConfig(server);
        },
    };

    static TextField Field(INode ui, At at)
    {
        var typed = ui.Panel(at, Skin.Well).Child(Fill.Inset(20, 0, 20, 0), "Line");
        typed.Add(new HitBox());
        typed.Add(new Label { Style = Skin.Text.Value.Sized(28).ToLeft });
        return typed.Add(new TextField());
    }

    public void SetConfig(ConfigModel config)
    {
        this.config = config;
        configNameText.Text = Label.Escape(config.ServerName);
        tcpServerUrlText.Text = config.TcpServerUrl;
        tcpServerPortText.Text = config.TcpServerPort.ToString(CultureInfo.InvariantCulture);
        secureToggle.IsToggled = config.TcpServerProtocol == ServerProtocol.SSL;
        (pathText.Text, phraselText.Text) = (config.TcpServerPath, config.HttpServerUrl);
        (assetBundleNameText.Text, saveAsText.Text) = (config.AssetBundleServerUrl, config.ServerName);
        var since = DateTimeOffset.FromUnixTimeSeconds(config.ServerTime).LocalDateTime;
        buildText.Text = Label.Escape(
            $"Server {config.ServerBranch} {config.ServerHash}, process {config.ServerPid}, since {since:yyyy-MM-dd HH:mm:ss}\n"
                + $"Content {config.ContentBranch} {config.ContentHash}"
        );
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(refreshButton.OnClick, onConfigsRefreshed.Invoke);
        Listen(loginButton.OnClick, () => Offer(config?.ServerName, onConfigChosen));
        Listen(create8clansButton.OnClick, () => Offer(config?.ServerName, onCreate8ClansClicked));
        Listen(saveAsButton.OnClick, () => Offer(saveAsText.Text.Trim(), onConfigSaved));
        searchField.Changed += _ => searchAt = Clock.Now + AfterTyping;
    }

    protected override void OnModelChanged(ChooseConfigModel? oldModel, ChooseConfigModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (authInput.Text.Length == 0)
            authInput.Text = newModel.lastForcedAuth ?? "";
        ShowList();
    }

    protected override void EachFrame()
    {
        base.EachFrame();
        if (searchAt is not { } time || Clock.Now < time)
            return;
        searchAt = null;
        ShowList();
    }

    void ShowList()
    {
        foreach (var row in list.Children.ToArray())
            row.Destroy();
        var wanted = searchField.Text.Trim();
        foreach (var each in Model.All)
        {
            if (!each.ServerName.Contains(wanted, StringComparison.OrdinalIgnoreCase))
                continue;
            var row = list.Tile(Top(RowHeight), Skin.Tile);
            row.Text(Fill.Inset(20, 0, 20, 0), Skin.Text.Value.Sized(30).ToLeft, Label.Escape(each.ServerName));
            row.OnClick.AddListener(() =>
            {
                onConfigSelected.Invoke(each);
                SetConfig(each);
            });
        }
    }

    /// <summary>Nothing without a name, or with a port that is none.</summary>
    void Offer(string? name, OrderedDelegate<ConfigModel> to)
    {
        if (
            string.IsNullOrEmpty(name)
            || !ushort.TryParse(tcpServerPortText.Text, CultureInfo.InvariantCulture, out var port)
        )
            return;
        // By that name the game finds its own server, whatever port that has.
        var own = ConfigManager.LocalServer;
        if (name == own.ServerName && (tcpServerUrlText.Text, port) != (own.TcpServerUrl, own.TcpServerPort))
            name = $"{tcpServerUrlText.Text}:{port}";
        config = new()
        {
            ServerName = name,
            ServerId = string.Concat(name.Where(letter => char.IsAsciiLetterOrDigit(letter) || letter is '-' or '_')),
            TcpServerUrl = tcpServerUrlText.Text,
            TcpServerPort = port,
            TcpServerPath = pathText.Text,
            TcpServerProtocol = secureToggle.IsToggled ? ServerProtocol.SSL : ServerProtocol.NORMAL,
            HttpServerUrl = phraselText.Text,
            AssetBundleServerUrl = assetBundleNameText.Text,
            IsProduction = config?.IsProduction == true,
        };
        to.Invoke(config);
    }
}
