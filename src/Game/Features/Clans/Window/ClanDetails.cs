using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>A clan that the player might join.</summary>
public sealed class ClanDetailWindowState
    : BaseWindowState<ClanDetailWindowState, ClanDetailController, ClanDetailWindow, ClanModel, TarnhookContext>;

/// <inheritdoc cref="ClanDetailWindowState"/>
public sealed class ClanDetailController : BaseMainController<ClanDetailWindow, ClanModel, TarnhookContext>
{
    ClanManager Clans => Context.Game.ClanManager;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        View.Show(Model, !Clans.HasClan && !Context.Game.LockFeatureManager.IsLocked(LockFeatureType.CLAN));
        View.members.Setup(ClanMemberController.List(this, Model.Members, ClanMemberView.Stranger));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.joinButton.OnClick, Join);
        // Another one has taken him in, or his own has sent him away.
        Dispatcher.RegisterEvent(Clans.MyClanChanged, _ => Show());
    }

    async Task Join()
    {
        var result = await Clans.ApplyToClan(Model);
        if (Status == Status.Destroyed)
            return;
        if (result == ApplyToClanResult.Joined)
            await Clans.GoInside();
        else
            Clans.TellAnswer(Model, result);
    }
}

/// <summary>Why a clan has not taken somebody.</summary>
public static class ApplyToClanResultHelper
{
    public static string GetTranslation(ApplyToClanResult result) =>
        result switch
        {
            ApplyToClanResult.ErrorClanFull => "errorClanFull",
            ApplyToClanResult.ErrornotEnoughPoints => "errornotEnoughPoints",
            ApplyToClanResult.ErrornotEnoughPowerScorePoints => "errornotEnoughPowerScore",
            ApplyToClanResult.ErrorClanDoesntExist => "errorClanDoesntExist",
            ApplyToClanResult.ErrorAlreadyInClan => "errorAlreadyInClan",
            ApplyToClanResult.ErrorClanClosed => "errorClanClosed",
            ApplyToClanResult.ErrorRequestAlreadySend => "errorRequestAlreadySend",
            _ => "ok",
        };
}

/// <inheritdoc cref="ClanDetailWindowState"/>
public sealed class ClanDetailWindow : TkMainView<ClanModel>
{
    public required ClanFlag flag;
    public required ClanAvatarView crest;
    public required LoadableImage leagueBadge;
    public required Label leagueName;

    /// <summary>Where no season is played.</summary>
    public required ClanEventLeagueSimpleElement legacyLeague;
    public required ClanSummaryView summary;
    public required Label title;
    public required ViewContainer members;
    public required TkButton joinButton;
    public required Label joinText;

    /// <summary>Above it: why one would want to.</summary>
    public required Node gives;

    public void Show(ClanModel clan, bool canJoin)
    {
        summary.Setup(clan);
        flag.Tone = ClanFlags.ClothOf(clan.Avatar);
        crest.Setup(clan.CreateBadge());
        title.Text = Label.Escape(clan.Name);
        leagueBadge.Setup(clan.League?.BadgeIcon.ToDefaultEntry());
        leagueName.Text = clan.League is { } league ? Phrasel.GetPhrasel(league.NamePhraselId) : "";
        legacyLeague.Node.Active = clan is { League: null, LegacyLeague: not null };
        if (clan is { League: null, LegacyLeague: { } legacy })
            legacyLeague.Setup(legacy);
        joinButton.Node.Active = gives.Active = canJoin;
        // One that has asked before may have opened its door since.
        bool waits = clan is { ApplicationSend: true, Type: not TypeOfClan.Open };
        joinButton.Interactable = !clan.IsFull && !waits;
        joinText.Text = Phrasel.GetPhrasel(
            clan.IsFull ? "clan.full"
            : waits ? "clan.asked"
            : clan.Type == TypeOfClan.Open ? "clan.join"
            : "clan.apply"
        );
    }

    [Window(typeof(ClanDetailWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ClanDetailWindow> Window = new(
        "clans/details",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1580, 980), face: Ground.Wood);
            var flag = popup.ClanFlag(Top(136).Inset(40, 0, 60, 0), Skin.Grey);
            var sheet = popup.Panel(Spot(0, 1, 570, ClanSummaryView.Height + 44).Inset(40, 212, 0, 0), Skin.Sheet);
            var join = popup.Button(Spot(0, 0, 420, 92).Inset(114, 0, 0, 50), Skin.Green).AsMain();
            return new()
            {
                closeButton = popup.Close,
                flag = flag,
                crest = popup.Put(ClanAvatarView.Element, Spot(0, 1, 200, 200).Inset(80, -26, 0, 0)),
                title = popup.Text(Top(78).Inset(306, 14, 460, 0), Skin.Text.Title.Sized(66).ToLeft.Edged()),
                leagueBadge = popup.Image(Spot(1, 1, 64, 64).Inset(0, 26, 390, 0)),
                leagueName = popup.Text(Spot(1, 1, 270, 64).Inset(0, 26, 106, 0), Skin.Text.Value.ToLeft.Edged()),
                legacyLeague = popup.Put(ClanEventLeagueSimpleElement.Line, Spot(1, 1, 350, 44).Inset(0, 36, 106, 0)),
                summary = sheet.Put(ClanSummaryView.Facts, Top(ClanSummaryView.Height).Inset(26, 22, 26, 0)),
                members = popup.List(Fill.Inset(640, 168, 40, 40), Flow.Down(8)),
                gives = popup
                    .Phrase(
                        Spot(0, 0, 470, 76).Inset(90, 0, 0, 148),
                        Skin.Text.Value.Sized(26).In(Colour.White).Edged() with
                        {
                            Wrap = true,
                        },
                        "clan.gives"
                    )
                    .Node,
                joinButton = join.AsMain(),
                joinText = join.Text(Fill.Inset(20, 0, 20, 8), Skin.Text.Button.Edged(Skin.Green.Deep)),
            };
        }
    )
    {
        Open = Examples.In(game => MainThread.Forget(game.ClanManager.OpenDetails(3))),
    };
}
