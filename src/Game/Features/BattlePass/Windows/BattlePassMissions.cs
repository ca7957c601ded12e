using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BattlePass;

/// <summary>The title above missions that change together.</summary>
public sealed record MissionGroupHeaderModel(BattlePassMissionGroupModel Group, string TitleKey, string ResetKey)
    : IModel;

/// <summary>A mission on its paper, with the title of those that begin with it.</summary>
/// <param name="Until">For one that is gone before the others of its title.</param>
public sealed record MissionCardModel(
    BattlePassMissionModel Mission,
    MissionGroupHeaderModel? Header,
    TimeModel? Until = null
) : IModel;

/// <summary>What a pass asks for today and in this season, on papers side by side.</summary>
public sealed class MissionListView : BaseView<BattlePassModel>
{
    public required ViewContainer missionsContainer;

    public OrderedDelegate<BattlePassMissionModel> ShortcutClicked { get; } = new();
    public OrderedDelegate<BattlePassMissionModel> DebugClicked { get; } = new();

    public static readonly Template<MissionListView> List = new(
        "battle-pass/missions",
        ui =>
        {
            ui.Place(Centre(1920, MissionView.Height));
            return new() { missionsContainer = ui.List(Fill, Flow.Right(18, new(36, 0, 36, 0))) };
        }
    );

    protected override void SetupObserver()
    {
        base.SetupObserver();
        // Another pass is read from its beginning.
        missionsContainer.GoToInitialPosition();
        ModelObserver.Observe(Model.MissionListChanged, Refresh);
    }

    void Refresh()
    {
        List<MissionCardModel> cards =
        [
            .. Cards(Model.DailyMissions, "BP_daily_missions_title", "BP_DM_reset_in"),
            // They belong to those of the day, where there are any.
            .. Cards(
                Model.TimedMissions,
                Model.DailyMissions.MissionsCount == 0 ? "BP_daily_missions_title" : "",
                "BP_DM_reset_in"
            ),
            .. Cards(Model.SeasonMissions, "BP_season_missions_title", "BP_SM_next_in"),
        ];
        missionsContainer.Setup(
            new TkUniformListAdapter<MissionCardModel>(MissionView.Card, cards).WithAction(element =>
            {
                var card = (MissionView)element;
                (card.ShortcutClicked, card.DebugClicked) = (ShortcutClicked.Invoke, DebugClicked.Invoke);
            })
        );
    }

    static IEnumerable<MissionCardModel> Cards(BattlePassMissionGroupModel group, string title, string reset) =>
        group.Missions.Select(
            (mission, place) =>
                new MissionCardModel(
                    mission,
                    place == 0 && title.Length > 0 ? new(group, title, reset) : null,
                    title.Length == 0 ? group.TimeToNext : null
                )
        );
}

/// <inheritdoc cref="MissionGroupHeaderModel"/>
public sealed class MissionGroupHeaderElement : BaseElement<MissionGroupHeaderModel>
{
    public required Label tabTitleText;
    public required Label resetText;
    public required TimerTextCanvas timer;

    [States("on", "off")]
    public required TarnhookStateSwitch timerVisibleStateSwitch;

    public static readonly Template<MissionGroupHeaderElement> Row = new(
        "battle-pass/missions-header",
        ui =>
        {
            ui.Place(Centre(MissionView.Width, 50));
            ui.Add(
                new HorizontalGroup
                {
                    Spacing = 16,
                    Align = new(0, .5f),
                    ControlWidth = true,
                    ControlHeight = true,
                }
            );
            var title = ui.Text(Fill, Skin.Text.Heading.Sized(36).ToLeft.Edged());
            var until = ui.Child(Fill, "Until");
            until.Add(
                new HorizontalGroup
                {
                    Spacing = 8,
                    Align = new(0, .5f),
                    ControlWidth = true,
                    ControlHeight = true,
                }
            );
            var quiet = Skin.Text.Small.Sized(26).ToLeft.Edged();
            return new()
            {
                tabTitleText = title,
                resetText = until.Text(Fill, quiet),
                timer = until.Text(Fill, quiet).Node.Add(new TimerTextCanvas { includeSeconds = false }),
                timerVisibleStateSwitch = ui.Switch("on", "off").Show(until, "on"),
            };
        }
    );

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Group, ShowTime);
    }

    void ShowTime()
    {
        tabTitleText.Text = Phrasel.GetPhrasel(Model.TitleKey);
        resetText.Text = Phrasel.GetPhrasel(Model.ResetKey);
        var next = Model.Group.TimeToNext;
        timerVisibleStateSwitch.Show(next is { IsFinished: false });
        if (next is not null)
            timer.Setup(next);
    }
}

/// <summary>A mission: what is to be done, how far it is, the energy for it, and the way there.</summary>
public sealed class MissionView : BaseElement<MissionCardModel>
{
    public const float Height = 276;
    public const float Width = 352;

    /// <summary>For those that only the gold pass opens.</summary>
    static readonly PanelLook golden = Skin.Sheet with { Top = Skin.Gold.Light, Bottom = Skin.Gold.Body };

    public required MissionGroupHeaderElement header;
    public required TimerTextCanvas until;
    public required LoadableImage iconImage;
    public required Label descriptionText;
    public required Label energyToGainText;
    public required Label progressText;
    public required Bar bar;
    public required TkButton button;
    public required TkButton debugButton;

    /// <summary>It is done in duels.</summary>
    [States("on", "off")]
    public required TarnhookStateSwitch isDuelStateSwitch;

    [States("task_locked", "task_done_premium", "task_ready_premium", "task_done_free", "task_ready_free")]
    public required TarnhookStateSwitch missionStateSwitch;

    public Action<BattlePassMissionModel>? ShortcutClicked { get; set; }
    public Action<BattlePassMissionModel>? DebugClicked { get; set; }

    public static readonly Template<MissionView> Card = new(
        "battle-pass/mission",
        ui =>
        {
            ui.Place(Centre(Width, Height));
            var sheet = ui.Panel(Bottom(212).Up(4), Skin.Sheet);
            sheet.Node.Euler = new(0, 0, .6f);
            var ink = Skin.Text.Value.In(Skin.OnPaper);
            var bar = sheet.Bar(Bottom(20).Inset(22, 0, 110, 0).Up(26), Skin.Blue, isOnPaper: true);
            var below = Spot(1, 0, 72, 72).Inset(0, 0, 16, 16);
            var go = sheet.RoundButton(below, "right");
            var done = sheet.Icon(below, "check");
            var padlock = sheet.Icon(below.Inset(0, 0, 6, 0), "lock");
            return new()
            {
                // No wider than its paper: what stands beside that may be out of sight.
                header = ui.Put(MissionGroupHeaderElement.Row, Top(50).Inset(4, 0, 0, 0)),
                until = ui.Put(Countdowns.Edged, Spot(0, 1, 220, 40).Inset(6, 6, 0, 0)),
                iconImage = sheet.Image(Spot(1, 1, 54, 54).Inset(0, 18, 24, 0)),
                energyToGainText = sheet.Text(Spot(1, 1, 90, 34).Inset(0, 74, 6, 0), ink.Sized(28)),
                descriptionText = sheet.Text(
                    Top(112).Inset(22, 16, 104, 0),
                    ink.Sized(28).ToLeft with
                    {
                        Wrap = true,
                        Align = new(0, 1),
                    }
                ),
                bar = bar,
                progressText = sheet.Text(Spot(0, 0, 190, 32).Inset(22, 0, 0, 50), ink.Sized(26).ToLeft),
                button = go,
                isDuelStateSwitch = sheet
                    .Switch("on", "off")
                    .Show(sheet.Icon(Spot(0, 0, 40, 40).Inset(180, 0, 0, 48), "duel"), "on"),
                debugButton = sheet.RoundButton(Spot(0, 1, 40, 40).Up(28).Along(-14), "check"),
                missionStateSwitch = ui.Switch(
                        "task_locked",
                        "task_done_premium",
                        "task_ready_premium",
                        "task_done_free",
                        "task_ready_free"
                    )
                    .Show(go, "task_ready_premium", "task_ready_free")
                    .Show(done, "task_done_premium", "task_done_free")
                    .Show(padlock, "task_locked")
                    .Change(
                        sheet,
                        p => p.Look,
                        (p, look) => p.Look = look,
                        null,
                        sheet.Look,
                        ("task_locked", golden),
                        ("task_done_premium", golden),
                        ("task_ready_premium", golden)
                    ),
            };
        }
    );

    BattlePassMissionModel Mission => Model.Mission;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => ShortcutClicked?.Invoke(Mission));
        Listen(debugButton.OnClick, () => DebugClicked?.Invoke(Mission));
    }

    protected override void OnModelChanged(MissionCardModel? oldModel, MissionCardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        header.Node.Active = newModel.Header is not null;
        if (newModel.Header is { } group)
            header.Setup(group);
        until.Node.Active = newModel.Until is not null;
        if (newModel.Until is { } end)
            until.Setup(end);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Mission, UpdateElement);
    }

    void UpdateElement()
    {
        descriptionText.Text = Mission.Description;
        energyToGainText.Text = Phrasel.Values.BiggerAmountConverter.Convert(Mission.Energy);
        iconImage.Setup(Mission.EnergyIcon.ToDefaultEntry());
        progressText.Text = $"{Mission.Progress.Value} / {Mission.RequiredProgress}";
        bar.Value = (float)Mission.Progress.Value / Math.Max(1, Mission.RequiredProgress);
        missionStateSwitch.ChangeState(
            Mission.IsClosed ? "task_locked"
            : Mission.MissionType == BattlePassMissionSlotType.PREMIUM
                ? Mission.Completed ? "task_done_premium"
                    : "task_ready_premium"
            : Mission.Completed ? "task_done_free"
            : "task_ready_free"
        );
        isDuelStateSwitch.Show(Mission.Shortcut.Type == ShortcutType.DUEL);
        button.Node.Active = Mission is { IsClosed: false, Completed: false, Shortcut.Type: not ShortcutType.NONE };
        debugButton.Node.Active = Config.DebugButtonsShown && !Mission.Completed;
    }
}
