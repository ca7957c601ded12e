using Tarnhook.Content;
using Tarnhook.Features.PowerScore;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>Clans that ask the player to come. Three of them are shown.</summary>
public sealed record ClanAutoInviteModel(IReadOnlyList<ClanModel> Clans) : IModel;

/// <inheritdoc cref="ClanAutoInviteModel"/>
public sealed class ClanAutoInviteState
    : BaseWindowState<
        ClanAutoInviteState,
        ClanAutoInviteMainController,
        ClanAutoInviteMainView,
        ClanAutoInviteModel,
        TarnhookContext
    >;

/// <inheritdoc cref="ClanAutoInviteModel"/>
public sealed class ClanAutoInviteMainController
    : BaseMainController<ClanAutoInviteMainView, ClanAutoInviteModel, TarnhookContext>
{
    ClanManager Clans => Context.Game.ClanManager;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.GoToClanClicked, clan => Clans.OpenDetails(clan.Id, clan.Name));
        Dispatcher.RegisterEvent(View.JoinClicked, Join);
    }

    async Task Join(ClanModel clan)
    {
        if (Clans.HasClan && !await Ask())
            return;
        var result = await Clans.ApplyToClan(clan);
        // Nobody gives up his clan for one that would send him away.
        if (
            result == ApplyToClanResult.ErrorAlreadyInClan
            && (result = await Foresee(clan)) == ApplyToClanResult.Joined
        )
        {
            await Clans.LeaveClan();
            result = await Clans.ApplyToClan(clan);
        }
        Context.GoBackToPreviousState();
        if (result == ApplyToClanResult.Joined)
            await Clans.Open();
        else
            Clans.TellAnswer(clan, result);
    }

    /// <summary>What it would answer to somebody without a clan.</summary>
    async Task<ApplyToClanResult> Foresee(ClanModel clan) =>
        await Clans.GetClanInfo(clan.Id) switch
        {
            null => ApplyToClanResult.ErrorClanDoesntExist,
            { IsFull: true } => ApplyToClanResult.ErrorClanFull,
            { Type: not TypeOfClan.Open } => ApplyToClanResult.ErrorAlreadyInClan,
            { PowerScoreRequiredToJoinClan: var needed }
                when needed > Context.Game.PlayerManager.Player.Profile.PowerScoreModel.Points =>
                ApplyToClanResult.ErrornotEnoughPowerScorePoints,
            _ => ApplyToClanResult.Joined,
        };

    /// <summary>He has found one since.</summary>
    async Task<bool> Ask() =>
        await Context
            .Game.PopupsManager.OpenLossPopup(
                "clan_join_already_in_clan_title",
                "clan_join_already_in_clan_description"
            )
            .WaitForResult<PopupButtonType>() == PopupButtonType.Ok;

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Clans.ReportClanAutoInviteWindowClosed(Model.Clans);
    }
}

/// <inheritdoc cref="ClanAutoInviteModel"/>
public sealed class ClanAutoInviteMainView : TkMainView<ClanAutoInviteModel>
{
    const int Shown = 3;

    public required Label titleText;
    public required Label descriptionText;
    public required ViewContainer clanElements;

    public OrderedDelegate<ClanModel> JoinClicked { get; } = new();
    public OrderedDelegate<ClanModel> GoToClanClicked { get; } = new();

    protected override void OnModelChanged(ClanAutoInviteModel? oldModel, ClanAutoInviteModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var texts = LiveContent.ClanAutoInviteSettings;
        titleText.Text = Phrasel.GetPhrasel(texts.TitleTranslationId);
        descriptionText.Text = Phrasel.GetPhrasel(texts.DescriptionTranslationId);
        clanElements.Setup(
            new TkUniformListAdapter<ClanModel>(ClanInviteCardView.Card, [.. newModel.Clans.Take(Shown)]).WithAction(
                element =>
                {
                    var card = (ClanInviteCardView)element;
                    (card.JoinClicked, card.GoToClanClicked) = (JoinClicked.Invoke, GoToClanClicked.Invoke);
                }
            )
        );
    }

    [Window(typeof(ClanAutoInviteState), Size = WindowSize.POPUP)]
    public static readonly Template<ClanAutoInviteMainView> Window = new(
        "clans/invited",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1360, 880), face: Ground.Wood);
            return new()
            {
                titleText = popup.Title,
                descriptionText = popup.Text(Top(50).Inset(60, 104, 60, 0), Skin.Text.Value.Sized(32).Edged()),
                closeButton = popup.Close,
                clanElements = popup.List(Fill.Inset(34, 170, 34, 34), Flow.Right(24)),
            };
        }
    )
    {
        Open = Examples.In(game => MainThread.Forget(OpenSome(game))),
    };

    static async Task OpenSome(Game game) =>
        game.GameStateMachine.ChangeState<ClanAutoInviteState, ClanAutoInviteModel>(
            new([.. (await game.ClanManager.GetInitClanListForPlayer()).Take(Shown)])
        );
}

/// <summary>A clan that asks: what it says stands on its flag.</summary>
public sealed class ClanInviteCardView : BaseElement<ClanModel>
{
    public required ClanFlag flag;
    public required ClanAvatarView clanAvatar;
    public required Label clanName;
    public required Label clanDescription;
    public required Label clanMembers;
    public required TkButton infoButton;
    public required TkButton joinButton;
    public required Label joinButtonText;
    public required Label clanStatusText;
    public required Label powerScoreText;
    public required Node leagueElement;
    public required LoadableImage leagueBadgeImage;
    public required Label leagueNameText;

    /// <summary>Called like the leagues, without their number.</summary>
    [States("pearl", "gold", "silver", "copper", "green")]
    public required TarnhookStateSwitch leagueColorStateSwitch;

    public Action<ClanModel>? JoinClicked { get; set; }
    public Action<ClanModel>? GoToClanClicked { get; set; }

    public static readonly Template<ClanInviteCardView> Card = new(
        "clans/invited-card",
        ui =>
        {
            ui.Place(Centre(412, 660));
            var flag = ui.ClanFlag(Fill.Inset(12, 26, 12, 64), Skin.Grey);
            var plate = ui.Child(Fill.Inset(4, 4, 4, 4), "Words");
            var join = plate.Button(Bottom(92).Inset(40, 0, 40, 0).Up(10), Skin.Green);
            var facts = plate.Child(Top(40).Wide(290).Up(-304), "Facts");
            facts.Icon(Left(40).Along(116), "energy");
            var league = plate.Child(Top(44).Wide(260).Up(-350), "League");
            var leagueName = league.Text(Fill.Inset(54, 0, 0, 0), Skin.Text.Value.Sized(30).ToLeft.Edged());
            TextStyle In(string colour) => leagueName.Style.In(Colour.Hex(colour));
            return new()
            {
                flag = flag,
                clanAvatar = plate.Put(ClanAvatarView.Element, Top(170).Wide(170).Up(-30)),
                clanName = plate.Text(Top(56).Inset(18, 212, 18, 0), Skin.Text.Heading.Sized(42).Edged()),
                clanMembers = facts.Text(Left(110), Skin.Text.Value.Sized(30).Edged()),
                powerScoreText = facts.Text(Fill.Inset(160, 0, 0, 0), Skin.Text.Value.Sized(30).ToLeft.Edged()),
                clanStatusText = plate.Text(Top(34).Inset(18, 264, 18, 0), Skin.Text.Small.Sized(27).Edged()),
                leagueElement = league,
                leagueBadgeImage = league.Image(Left(44)),
                leagueNameText = leagueName,
                leagueColorStateSwitch = ui.Switch("pearl", "gold", "silver", "copper", "green")
                    .Change(
                        leagueName,
                        l => l.Style,
                        (l, style) => l.Style = style,
                        null,
                        leagueName.Style,
                        ("pearl", In("#FFE3EE")),
                        ("gold", In("#FFD35C")),
                        ("silver", In("#DCE8EC")),
                        ("copper", In("#FFB07A")),
                        ("green", In("#B4E072"))
                    ),
                clanDescription = plate.Text(
                    Top(104).Inset(36, 398, 36, 0),
                    Skin.Text.Body.Sized(30).Edged() with
                    {
                        Wrap = true,
                    }
                ),
                infoButton = plate.RoundButton(Spot(1, 1, 60, 60).Inset(0, 16, 16, 0), "info"),
                joinButton = join,
                joinButtonText = join.Text(Fill.Inset(16, 0, 16, 8), Skin.Text.Button.Edged(Skin.Green.Deep)),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(infoButton.OnClick, () => GoToClanClicked?.Invoke(Model));
        Listen(joinButton.OnClick, () => JoinClicked?.Invoke(Model));
    }

    protected override void OnModelChanged(ClanModel? oldModel, ClanModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        flag.Tone = ClanFlags.ClothOf(newModel.Avatar);
        clanAvatar.Setup(newModel.CreateBadge());
        clanName.Text = Label.Escape(newModel.Name);
        clanDescription.Text = Label.Escape(newModel.Description);
        clanMembers.Text = $"{newModel.MembersCount}/{newModel.MembersLimit}";
        clanStatusText.Text = Phrasel.GetPhrasel(ClanModelHelper.GetTranslation(newModel.Type));
        powerScoreText.Text = PowerScoreUtils.FormatPowerScorePoints(newModel.PowerScore, shorten: true);
        leagueElement.Active = newModel.League is not null;
        if (newModel.League is { } league)
        {
            leagueBadgeImage.Setup(league.BadgeIcon.ToDefaultEntry());
            leagueNameText.Text = Phrasel.GetPhrasel(league.NamePhraselId);
            leagueColorStateSwitch.ChangeState(league.Id[..^1]);
        }
        var texts = LiveContent.ClanAutoInviteSettings;
        joinButtonText.Text = Phrasel.GetPhrasel(
            newModel.Type == TypeOfClan.Open ? texts.ButtonJoinTranslationId : texts.ButtonApplyTranslationId
        );
        joinButton.Interactable = !newModel.IsFull;
    }
}
