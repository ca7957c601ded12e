using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BattlePass;

/// <summary>The title above missions that change together.</summary>
public sealed record MissionGroupHeaderModel(BattlePassMissionGroupModel Group, string TitleKey, string ResetKey)
    : IModel;

/// <summary>What a pass asks for today and in this season.</summary>
public sealed class MissionListView : BaseView<BattlePassModel>
{
    public required ViewContainer missionsContainer;

    public OrderedDelegate<BattlePassMissionModel> ShortcutClicked { get; } = new();
    public OrderedDelegate<BattlePassMissionModel> DebugClicked { get; } = new();

    public static readonly Template<MissionListView> List = new(
        "battle-pass/missions",
        ui =>
        {
            ui.Place(Centre(530, 820));
            return new() { missionsContainer = ui.List(Fill, Flow.Down(8)) };
        }
    );

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.MissionListChanged, Refresh);
    }

    void Refresh()
    {
        List<Adapter> parts = [];
        var isDaily = Model.DailyMissions.MissionsCount > 0;
        if (isDaily)
            parts.Add(Header(Model.DailyMissions, "BP_daily_missions_title", "BP_DM_reset_in"));
        parts.Add(Rows(Model.DailyMissions));
        if (!isDaily && Model.TimedMissions.MissionsCount > 0)
            parts.Add(Header(Model.TimedMissions, "BP_daily_missions_title", "BP_DM_reset_in"));
        parts.Add(Rows(Model.TimedMissions));
        if (Model.SeasonMissions.MissionsCount > 0)
            parts.Add(Header(Model.SeasonMissions, "BP_season_missions_title", "BP_SM_next_in"));
        parts.Add(Rows(Model.SeasonMissions));
        missionsContainer.Setup(CompoundAdapter.Concatenate([.. parts]));
    }

    static Adapter Header(BattlePassMissionGroupModel group, string title, string reset) =>
        new TkUniformListAdapter<MissionGroupHeaderModel>(MissionGroupHeaderElement.Row, [new(group, title, reset)]);

    Adapter Rows(BattlePassMissionGroupModel group) =>
        new TkUniformListAdapter<BattlePassMissionModel>(MissionView.Row, group.Missions).WithAction(element =>
        {
            var row = (MissionView)element;
            (row.ShortcutClicked, row.DebugClicked) = (ShortcutClicked.Invoke, DebugClicked.Invoke);
        });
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
            ui.Place(Centre(520, 84));
            var until = ui.Child(Bottom(34).Inset(12, 0, 12, 0), "Until");
            return new()
            {
                tabTitleText = ui.Text(Top(46).Inset(12, 0, 12, 0), Skin.Text.Heading.Sized(34).ToLeft),
                resetText = until.Text(Left(290), Skin.Text.Small.ToLeft),
                timer = until.Put(Countdowns.Text, Right(200).High(32)),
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
public sealed class MissionView : BaseElement<BattlePassMissionModel>
{
    public required LoadableImage iconImage;
    public required Label descriptionText;
    public required Label energyToGainText;
    public required Label progressText;
    public required Bar bar;
    public required TkButton button;
    public required TkButton debugButton;

    [States("task_locked", "task_done_premium", "task_ready_premium", "task_done_free", "task_ready_free")]
    public required TarnhookStateSwitch missionStateSwitch;

    public Action<BattlePassMissionModel>? ShortcutClicked { get; set; }
    public Action<BattlePassMissionModel>? DebugClicked { get; set; }

    public static readonly Template<MissionView> Row = new(
        "battle-pass/mission",
        ui =>
        {
            ui.Place(Centre(520, 128));
            var plate = ui.Panel(Fill.Inset(2, 2, 2, 2), Skin.Panel with { Nets = false, Shadow = 4 });
            var bar = plate.Bar(Bottom(30).Inset(94, 0, 112, 0).Up(14), Skin.Blue);
            var go = plate.RoundButton(Right(76).High(76).Along(-18), "right");
            var done = plate.Icon(Right(64).High(64).Along(-24), "check");
            var padlock = plate.Icon(Right(50).High(50).Along(-30), "lock");
            var golden = plate.Look with { Top = Skin.Gold.Deep with { A = .95f } };
            return new()
            {
                iconImage = plate.Image(Left(58).High(58).Along(18).Up(14)),
                energyToGainText = plate.Text(Left(84).High(32).Along(6).Up(-36), Skin.Text.Value.Sized(28)),
                descriptionText = plate.Text(
                    Top(70).Inset(94, 8, 112, 0),
                    Skin.Text.Value.Sized(28).ToLeft with
                    {
                        Wrap = true,
                    }
                ),
                bar = bar,
                progressText = bar.Text(Fill, Skin.Text.Small.Sized(22).Edged()),
                button = go,
                debugButton = plate.RoundButton(Spot(1, 1, 40, 40).Up(4), "check"),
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
                        plate,
                        p => p.Look,
                        (p, look) => p.Look = look,
                        null,
                        plate.Look,
                        ("task_locked", golden),
                        ("task_done_premium", golden),
                        ("task_ready_premium", golden)
                    ),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => ShortcutClicked?.Invoke(Model));
        Listen(debugButton.OnClick, () => DebugClicked?.Invoke(Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        descriptionText.Text = Model.Description;
        energyToGainText.Text = Phrasel.Values.BiggerAmountConverter.Convert(Model.Energy);
        iconImage.Setup(Model.EnergyIcon.ToDefaultEntry());
        progressText.Text = $"{Model.Progress.Value}/{Model.RequiredProgress}";
        bar.Value = (float)Model.Progress.Value / Math.Max(1, Model.RequiredProgress);
        missionStateSwitch.ChangeState(
            Model.IsClosed ? "task_locked"
            : Model.MissionType == BattlePassMissionSlotType.PREMIUM
                ? Model.Completed ? "task_done_premium"
                    : "task_ready_premium"
            : Model.Completed ? "task_done_free"
            : "task_ready_free"
        );
        button.Node.Active &= Model.Shortcut.Type != ShortcutType.NONE;
        debugButton.Node.Active = Config.DebugControlsEnabled && !Model.Completed;
    }
}
