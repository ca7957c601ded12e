using Tarnhook.Features.Ranks;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The chest of the week: how full it is, and when it can be opened.</summary>
public sealed class ClanChestElement : BaseElement<ClanChestModel>
{
    public required LoadableImage icon;
    public required Label levelText;
    public required Bar progressBar;
    public required Label progressText;
    public required Label timerLabel;
    public required TimerTextCanvas timer;

    /// <summary>On one of which the player gets nothing.</summary>
    public required Node locked;

    /// <summary>Behind it while it can be opened.</summary>
    public Node? rays;

    public static readonly Template<ClanChestElement> Small = new(
        "clans/chest",
        ui =>
        {
            ui.Place(Centre(514, 230));
            var plate = ui.Panel(Fill, Skin.Well);
            var bar = plate.Bar(Top(38).Inset(176, 78, 24, 0), Skin.Gold);
            return new()
            {
                icon = plate.Image(Left(140).High(140).Along(20).Up(10)),
                locked = plate.Icon(Left(56).High(56).Along(104).Up(-40), "lock").Node,
                levelText = plate.Text(Top(46).Inset(176, 22, 20, 0), Skin.Text.Value.Sized(32).ToLeft),
                progressBar = bar,
                progressText = bar.Text(Fill, Skin.Text.Small.Edged()),
                timerLabel = plate.Text(Bottom(40).Inset(24, 0, 230, 0).Up(18), Skin.Text.Small.ToLeft),
                timer = plate.Put(Countdowns.Text, Spot(1, 0, 200, 40).Along(-16).Up(18)),
            };
        }
    );

    /// <summary>The chest itself, on wood.</summary>
    public static readonly Template<ClanChestElement> Large = new(
        "clans/chest-large",
        ui =>
        {
            ui.Place(Centre(500, 350));
            var rays = ui.Rays(Centre(520, 520).Up(60));
            var bar = ui.Bar(Bottom(38).Inset(40, 0, 40, 0).Up(46), Skin.Gold);
            return new()
            {
                rays = rays.Node,
                icon = ui.Image(Top(224).Wide(224)),
                locked = ui.Icon(Top(84).Wide(84).Along(70).Up(-134), "lock").Node,
                levelText = ui.Text(Bottom(46).Up(86), Skin.Text.Value.Sized(36).Edged()),
                progressBar = bar,
                progressText = bar.Text(Fill, Skin.Text.Small.Sized(28).Edged()),
                timerLabel = ui.Text(Bottom(40).Inset(0, 0, 240, 0), Skin.Text.Value.Sized(28).ToRight.Edged()),
                timer = ui.Put(Countdowns.Edged, Spot(1, 0, 220, 40)),
            };
        }
    );

    /// <summary>A button that opens it may stand there instead.</summary>
    public void ShowProgress(bool isShown) =>
        progressBar.Node.Active = timerLabel.Node.Active = timer.Node.Active = isShown;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        rays?.Active = Model.CanBeOpened;
        icon.Setup(Model.Booster?.LargeIcon?.ToDefaultEntry());
        locked.Active = !Model.CanParticipate;
        levelText.Text = Model.CanParticipate
            ? Phrasel.GetPhrasel("clan.chest", Model.Level, Model.Levels.Count)
            : Phrasel.GetPhrasel("clan.chest.locked");
        progressBar.Value = Model.IsFull
            ? 1
            : (float)Model.CurrentLevelCrowns / Math.Max(1, Model.CurrentLevelRequiredCrowns);
        progressText.Text = Model.IsFull
            ? Phrasel.GetPhrasel("clan.chest.hooks", Model.Crowns)
            : Phrasel.GetPhrasel("clan.chest.ofHooks", Model.CurrentLevelCrowns, Model.CurrentLevelRequiredCrowns);
        timerLabel.Text = Phrasel.GetPhrasel(
            Model.Status switch
            {
                ClanChestStatus.Active => "clan.chest.opensIn",
                ClanChestStatus.ReadyToClaim => "clan.chest.ready",
                _ => "clan.chest.next",
            }
        );
        var until = Model.Status == ClanChestStatus.Approaching ? Model.NextTime : Model.EndTime;
        if (until is not null)
            timer.Setup(until);
    }
}

/// <summary>Who fills the chest, and the chest itself.</summary>
public sealed class ClanChestPanelController : BaseController<ClanChestPanel, ClanModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.boosterButton.OnClick,
            () =>
            {
                if (Model.Chest.Booster is { } booster)
                    Context.Game.EventSink.Invoke(
                        "Event_BoosterTapped",
                        BoosterDetailsPopupModel.For(booster, Context.Game.PlayerManager.Player.Profile)
                    );
            }
        );
        Dispatcher.RegisterEvent(View.openButton.OnClick, Context.Game.ClanManager.OpenChest);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Chest, ShowMembers);
    }

    void ShowMembers() =>
        View.members.Show(
            this,
            [.. Model.Chest.Members.Where(each => each.Member is not null).Select(Row)],
            Model.Chest.Members.FirstOrDefault(each => each.Member is { IsMe: true }) is { } me ? Row(me) : null
        );

    static RankingRowModel Row(ClanMemberBoosterModel each) => new(each.Place, each.Member!.Profile, $"{each.Crowns}");
}

/// <inheritdoc cref="ClanChestPanelController"/>
public sealed class ClanChestPanel : BaseUpdatableView<ClanModel>
{
    public required ClanChestElement chest;
    public required TkButton openButton;

    /// <summary>Tells what the chest holds now.</summary>
    public required TkButton boosterButton;
    public required PaperRankList members;

    public static readonly Template<ClanChestPanel> Page = new(
        "clans/chest-page",
        ui =>
        {
            ui.Place(Centre(1848, 722));
            var sheet = ui.Panel(Left(1130), Skin.Sheet);
            var side = ui.Child(Right(690), "Chest");
            sheet.Phrase(Top(60).Inset(40, 16, 40, 0), Skin.Text.Value.Sized(32).In(Skin.OnPaper), "clan.chest.text");
            var chest = side.Put(ClanChestElement.Large, Centre(500, 350).Up(-6));
            chest.Node.Scale = new(1.25f);
            return new()
            {
                boosterButton = chest.Node.Button(Top(230), Colour.White with { A = 0 }),
                chest = chest,
                openButton = side.Button(Bottom(96).Wide(420).Up(4), Skin.Gold, "clan.chest.open"),
                members = PaperRankList.Build(sheet, Fill.Inset(189, 84, 189, 12)),
            };
        }
    );

    public override void OnModelUpdated()
    {
        chest.Node.Active = Model.Chest.IsEnabled;
        if (Model.Chest.IsEnabled)
            chest.Setup(Model.Chest);
        openButton.Node.Active = Model.Chest.CanBeOpened;
    }
}
