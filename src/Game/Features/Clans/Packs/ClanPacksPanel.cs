using System.Globalization;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The packs of the clan, and who has brought how much for one of them.</summary>
public sealed class ClanPacksPanelController : BaseController<ClanPacksPanel, ClanPacksPanelModel, TarnhookContext>
{
    ClanPackSlotModel? shown;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        Context.Game.ClanPacksManager.CleanAndRefreshClanPacks();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        View.Show(Model.SlotModels);
        (shown, Model.Chosen) = (Model.Chosen ?? shown, null);
        ShowRanking(Model.SlotModels.Contains(shown) ? shown : Model.SlotModels.FirstOrDefault());
    }

    void ShowRanking(ClanPackSlotModel? pack)
    {
        shown = pack;
        View.rankingPanelSwitch.Show(pack is not null);
        if (pack is null)
            return;
        View.rankingTitle.Text = Phrasel.GetPhrasel(pack.ContentModel.TitlePhraselId);
        View.members.Setup(
            RankingRowController.List(
                this,
                pack.Contributors.Where(each => each.ContributionAmount > 0)
                    .Select(each => new RankingRowModel(
                        each.Place,
                        each.Member.Profile,
                        each.ContributionAmount.ToString(CultureInfo.InvariantCulture)
                    )
                    {
                        Reward = new(pack.ContentModel.GoalResourceIcon.ToDefaultEntry(), null, false),
                        HasLeft = each.Member.Role == RoleInClan.ExMember,
                    })
            )
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnRankingButtonClicked, ShowRanking);
        Dispatcher.RegisterEvent(
            View.OnClaimButtonClicked,
            pack => Context.Game.ClanPacksManager.OpenClanPack(pack.ContentModel.PackId)
        );
        Dispatcher.RegisterEvent(
            View.OnBoosterButtonClicked,
            pack =>
            {
                if (pack.CurrentLevelModel?.Booster is { } booster)
                    Context.Game.EventSink.Invoke(
                        "Event_BoosterTapped",
                        BoosterDetailsPopupModel.For(booster, Context.Game.PlayerManager.Player.Profile)
                    );
                else
                    Log.Warning(
                        $"Clan Pack {pack.ContentModel.PackId} has no Reward defined for the current level {pack.CurrentLevel}",
                        "CLAN_PACK"
                    );
            }
        );
    }
}

/// <inheritdoc cref="ClanPacksPanelController"/>
public sealed class ClanPacksPanel : BaseView<ClanPacksPanelModel>
{
    public required ViewContainer packs;
    public required Label rankingTitle;
    public required ViewContainer members;

    [States("on", "off")]
    public required TarnhookStateSwitch rankingPanelSwitch;

    public OrderedDelegate<ClanPackSlotModel> OnClaimButtonClicked { get; } = new();
    public OrderedDelegate<ClanPackSlotModel> OnRankingButtonClicked { get; } = new();
    public OrderedDelegate<ClanPackSlotModel> OnBoosterButtonClicked { get; } = new();

    public static readonly Template<ClanPacksPanel> Page = new(
        "clans/packs",
        ui =>
        {
            ui.Place(Centre(1848, 830));
            var ranking = ui.Child(Right(860), "Ranking");
            return new()
            {
                packs = ui.List(Left(960), Flow.Down(12)),
                rankingTitle = ranking.Text(Top(56), Skin.Text.Heading),
                members = ranking.List(Fill.Inset(0, 70, 0, 0), Flow.Down(8)),
                rankingPanelSwitch = ui.Switch("on", "off").Show(ranking, "on"),
            };
        }
    );

    public void Show(IReadOnlyList<ClanPackSlotModel> slots) =>
        packs.Setup(
            new TkUniformListAdapter<ClanPackSlotModel>(ClanPackSlotElement.Card, slots).WithAction(element =>
            {
                var card = (ClanPackSlotElement)element;
                card.ClaimClicked = OnClaimButtonClicked.Invoke;
                card.RankingClicked = OnRankingButtonClicked.Invoke;
                card.BoosterClicked = OnBoosterButtonClicked.Invoke;
            })
        );
}

/// <summary>A pack: how full it is, until when, and what the player can do with it.</summary>
public sealed class ClanPackSlotElement : BaseElement<ClanPackSlotModel>
{
    public required LoadableImage packIcon;
    public required TkButton boosterButton;
    public required Label title;
    public required Label description;
    public required Label levelText;
    public required LoadableImage resourceIcon;
    public required Bar progressBar;
    public required Label progressText;
    public required TimerTextCanvas timer;
    public required TkButton claimButton;
    public required TkButton rankingButton;
    public required Label reason;

    /// <summary>Says more about it.</summary>
    public required TkButton reasonButton;

    [States("NORMAL", "WAITING", "READY", "CLAIMED", "LOCKED")]
    public required TarnhookStateSwitch stateSwitch;

    public Action<ClanPackSlotModel>? ClaimClicked { get; set; }
    public Action<ClanPackSlotModel>? RankingClicked { get; set; }
    public Action<ClanPackSlotModel>? BoosterClicked { get; set; }

    public static readonly Template<ClanPackSlotElement> Card = new(
        "clans/pack",
        ui =>
        {
            ui.Place(Centre(940, 270));
            var plate = ui.Panel(Fill.Inset(4, 4, 4, 4), Skin.Panel with { Nets = false, Shadow = 4 });
            var icon = plate.Button(Left(190).High(190).Along(20), Colour.White with { A = 0 });
            var bar = plate.Bar(Bottom(38).Inset(284, 0, 280, 0).Up(30), Skin.Gold);
            var claim = plate.Button(Spot(1, 0, 236, 84).Inset(0, 0, 22, 20), Skin.Gold, "claim");
            var taken = plate.Icon(Spot(1, 0, 76, 76).Inset(0, 0, 96, 22), "check");
            var why = plate.Button(Spot(1, 0, 250, 90).Inset(0, 0, 16, 16), Colour.White with { A = 0 });
            var reason = why.Text(Fill, Skin.Text.Small with { Wrap = true });
            return new()
            {
                boosterButton = icon,
                packIcon = icon.Image(Fill),
                title = plate.Text(Top(52).Inset(230, 18, 280, 0), Skin.Text.Value.Sized(36).ToLeft),
                description = plate.Text(
                    Top(80).Inset(230, 72, 280, 0),
                    Skin.Text.Body.Sized(26).ToLeft with
                    {
                        Wrap = true,
                    }
                ),
                resourceIcon = plate.Image(Spot(0, 0, 46, 46).Inset(230, 0, 0, 26)),
                progressBar = bar,
                progressText = bar.Text(Fill, Skin.Text.Small.Edged()),
                levelText = plate.Text(Spot(0, 0, 240, 40).Inset(230, 0, 0, 74), Skin.Text.Label.ToLeft),
                timer = plate.Put(Countdowns.Text, Spot(1, 1, 236, 40).Inset(0, 22, 20, 0)),
                rankingButton = plate.RoundButton(Spot(1, 1, 64, 64).Inset(0, 76, 106, 0), "friends"),
                claimButton = claim,
                reason = reason,
                reasonButton = why,
                stateSwitch = ui.Switch("NORMAL", "WAITING", "READY", "CLAIMED", "LOCKED")
                    .Show(claim, "READY")
                    .Show(taken, "CLAIMED")
                    .Show(why, "LOCKED", "WAITING"),
            };
        }
    )
    {
        Example = view => view.Setup(Some()),
    };

    /// <summary>For pictures: the design that comes with the game has the chest in their place.</summary>
    internal static ClanPackSlotModel Some()
    {
        var proto = new Protocol.ClanPackProto
        {
            id = "example",
            titlePhraselId = "match.fish",
            descriptionPhraselId = "clan.chest.text",
            goalIconAssetBundleEntry = new() { bundleName = "icons", assetName = "fish" },
            clanPackLevels =
            {
                new()
                {
                    requiredAmount = 400,
                    largeIconAssetBundleEntry = new() { bundleName = "icons", assetName = "chest" },
                },
            },
        };
        var pack = new ClanPackSlotModel(new(proto));
        pack.Update(
            new()
            {
                canParticipate = true,
                currentAmount = 240,
                timeToEnd = 90_000,
            },
            _ => null
        );
        return pack;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, () => ClaimClicked?.Invoke(Model));
        Listen(rankingButton.OnClick, () => RankingClicked?.Invoke(Model));
        Listen(boosterButton.OnClick, () => BoosterClicked?.Invoke(Model));
        Listen(
            reasonButton.OnClick,
            () =>
            {
                if (StateOf(Model).Hint is { } hint)
                    ControlAccess?.Overlay?.ShowTooltip(
                        TooltipModel.CreateWithText(reasonButton, hint, true),
                        nonBlocking: true
                    );
            }
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        var level = Model.CurrentLevelModel;
        title.Text = Phrasel.GetPhrasel(Model.ContentModel.TitlePhraselId);
        description.Text = Phrasel.GetPhrasel(Model.ContentModel.DescriptionPhraselId);
        packIcon.Setup(level?.Icon.ToDefaultEntry());
        resourceIcon.Setup(Model.ContentModel.GoalResourceIcon.ToDefaultEntry());
        levelText.Text =
            Model.IsCompleted ? Phrasel.GetPhrasel("Clan_pack_completed")
            : Model is { Status: ClanPackStatus.ACTIVE, TimeToEnd.IsFinished: true }
                ? Phrasel.GetPhrasel("Clan_pack_finished_header")
            : LevelOf(Model);
        float needed = level?.RequiredAmount ?? 0;
        progressBar.Value = needed > 0 ? Math.Min(1, Model.CurrentContributionAmount / needed) : 1;
        progressText.Text = $"{Model.CurrentContributionAmount:0} / {needed:0}";
        bool waits = Model.Status == ClanPackStatus.APPROACHING;
        timer.Node.Active = Model.Status is ClanPackStatus.APPROACHING or ClanPackStatus.ACTIVE;
        timer.Setup(waits ? Model.TimeToNext : Model.TimeToEnd);
        var (state, why, _) = StateOf(Model);
        stateSwitch.ChangeState(state);
        reason.Text = why is null ? "" : Phrasel.GetPhrasel(why);
    }

    /// <summary>As the design calls it, else by its number.</summary>
    internal static string LevelOf(ClanPackSlotModel pack) =>
        pack.CurrentLevelModel?.PhraselId is { Length: > 0 } name
            ? Phrasel.GetPhrasel(name).Replace("{0}", $"{pack.CurrentLevel + 1}/{pack.TopLevel + 1}")
            : Phrasel.GetPhrasel("clan.chest", pack.CurrentLevel + 1, pack.TopLevel + 1);

    /// <summary>And why there is nothing to take, in a few words and in a sentence.</summary>
    internal static (string State, string? Reason, string? Hint) StateOf(ClanPackSlotModel pack) =>
        pack switch
        {
            { WasClaimed: true } => ("CLAIMED", null, null),
            { Status: ClanPackStatus.APPROACHING } => ("WAITING", "Clan_pack_timer_start1", null),
            { CanParticipate: false } => ("LOCKED", "Clan_pack_locked5", "Clan_pack_locked_tooltip"),
            { IsReady: true } or { IsCompleted: true, HasContributed: true } => ("READY", null, null),
            { IsCompleted: true, HasContributed: false } => (
                "LOCKED",
                "Clan_pack_no_contribution_header",
                "Clan_pack_no_contribution_tooltip"
            ),
            { TimeToEnd.IsFinished: true } => ("LOCKED", "Clan_pack_no_level_header", "Clan_pack_no_level_tooltip"),
            _ => ("NORMAL", null, null),
        };
}

/// <summary>The first pack, small, beside the wall.</summary>
public sealed class ClanPackWidgetElement : BaseElement<ClanPacksPanelModel>
{
    public required TkButton button;
    public required LoadableImage icon;
    public required Label packTitle;
    public required Label levelText;
    public required Bar progressBar;
    public required Label progressText;
    public required TimerTextCanvas timer;

    /// <summary>Why the player has nothing of it; then no time is shown.</summary>
    public required Label reason;
    public required TkButton claimButton;

    /// <summary>So many others there are.</summary>
    public required Label notificationText;

    public Action<ClanPackSlotModel>? ClaimClicked { get; set; }

    public static readonly Template<ClanPackWidgetElement> Small = new(
        "clans/pack-small",
        ui =>
        {
            ui.Place(Centre(514, 230));
            var plate = ui.Tile(Fill, Skin.Tile);
            var bar = plate.Bar(Top(38).Inset(176, 96, 24, 0), Skin.Gold);
            return new()
            {
                button = plate,
                icon = plate.Image(Left(140).High(140).Along(20).Up(10)),
                packTitle = plate.Text(Top(44).Inset(176, 16, 20, 0), Skin.Text.Value.Sized(30).ToLeft),
                levelText = plate.Text(Top(34).Inset(176, 58, 20, 0), Skin.Text.Small.ToLeft),
                progressBar = bar,
                progressText = bar.Text(Fill, Skin.Text.Small.Edged()),
                timer = plate.Put(Countdowns.Text, Bottom(40).Inset(176, 0, 16, 0).Up(18)),
                reason = plate.Text(
                    Bottom(76).Inset(176, 0, 20, 0).Up(12),
                    Skin.Text.Small.ToLeft with
                    {
                        Wrap = true,
                    }
                ),
                claimButton = plate.Button(Bottom(66).Inset(176, 0, 24, 0).Up(12), Skin.Gold, "clan.pack.ready"),
                notificationText = plate.Badge(Spot(1, 1, 34, 34).Up(6).Along(6)),
            };
        }
    )
    {
        Example = view =>
        {
            var packs = new ClanPacksPanelModel();
            var coming = new Protocol.ClanPackInfo
            {
                status = Protocol.ClanPackInfo.ClanPackStatus.APPROACHING,
                canParticipate = true,
                timeToNext = 90_000,
            };
            packs.Update([(coming, ClanPackSlotElement.Some().ContentModel)], _ => null, false);
            view.Setup(packs);
        },
    };

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, () => ClaimClicked?.Invoke(Model.SlotModels[0]));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        if (Model.SlotModels is not [var pack, ..])
            return;
        var level = pack.CurrentLevelModel;
        icon.Setup(level?.Icon.ToDefaultEntry());
        packTitle.Text = Phrasel.GetPhrasel(pack.ContentModel.TitlePhraselId);
        levelText.Text = ClanPackSlotElement.LevelOf(pack);
        var why = ClanPackSlotElement.StateOf(pack) is { State: "LOCKED" } locked ? locked.Reason : null;
        reason.Text = why is null ? "" : Phrasel.GetPhrasel(why);
        float needed = level?.RequiredAmount ?? 0;
        progressBar.Value = needed > 0 ? Math.Min(1, pack.CurrentContributionAmount / needed) : 1;
        progressText.Text = $"{pack.CurrentContributionAmount:0} / {needed:0}";
        var isReady = pack is { IsReady: true, WasClaimed: false };
        claimButton.Node.Active = isReady;
        // What is over without the player's help is nothing to look at.
        var others = Model
            .SlotModels.Skip(1)
            .Count(each => each.CanParticipate && (each.Status != ClanPackStatus.READY_TO_OPEN || each.HasContributed));
        notificationText.Node.Parent!.Active = others > 0;
        notificationText.Text = $"+{others}";
        timer.Node.Active =
            !isReady && why is null && pack.Status is ClanPackStatus.APPROACHING or ClanPackStatus.ACTIVE;
        bool waits = pack.Status == ClanPackStatus.APPROACHING;
        (timer.prefix.normal.phraselId, timer.prefix.normal.appendixSpaces) = (waits ? "events.beginsIn" : "endsIn", 1);
        timer.Setup(waits ? pack.TimeToNext : pack.TimeToEnd);
    }
}
