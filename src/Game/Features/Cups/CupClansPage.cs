using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Cups;

/// <summary>All clans, as they stand after the days in which everybody fishes.</summary>
public sealed class CupClansController : BaseController<CupClansView, CupModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.prizesButton.OnClick, () => CupPrizes.Show(Context.Game, Model.ClanRewards));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        View.prizesButton.Node.Active = Model.ClanRewards.Count > 0;
        ModelObserver.Observe(
            Model,
            () =>
            {
                View.Show(Model);
                // New points don't take anybody away from what he reads.
                var readsOn = View.anchor.IsReadOn(this);
                View.clans.Setup(
                    new TkUniformListAdapter<CupClanModel>(CupClanElement.Row, Model.Clans).WithAction(row =>
                        ((CupClanElement)row).Clicked = clan =>
                            Context.Game.EventSink.Invoke("Event_ClanInfoOpened", clan.Clan.ClanId)
                    )
                );
                if (!readsOn && Model.MyClan is { } mine)
                    View.anchor.OpenAt(Model.Clans.ToList().IndexOf(mine), this);
            }
        );
    }
}

/// <inheritdoc cref="CupClansController"/>
public sealed class CupClansView : BaseView<CupModel>
{
    /// <summary>How many of them get into the ladder, and until when.</summary>
    public required Label goOn;
    public required TimerTextCanvas goOnUntil;
    public required ViewContainer clans;
    public required ViewContainerAnchor anchor;
    public required TkButton prizesButton;

    public void Show(CupModel cup)
    {
        goOn.Node.Active = goOnUntil.Node.Active = cup.Ladder.Count > 0 && !cup.LadderBegins.IsFinished;
        goOn.Text = Phrasel.GetPhrasel("cups.goOn", cup.Ladder.Count);
        goOnUntil.Setup(cup.LadderBegins);
    }

    public static readonly Template<CupClansView> Page = new(
        "cups/clans",
        ui =>
        {
            ui.EventPage();
            var sheet = ui.Panel(Fill.Inset(-30, -12, -30, 0), Skin.Sheet);
            var clans = sheet.List(Fill.Inset(30, 74, 30, 12), Flow.Down(2));
            var until = sheet.Put(Countdowns.Text, Spot(1, 1, 220, 40).Inset(0, 20, 110, 0));
            until.TextComponent!.Tint = Skin.OnPaper;
            return new()
            {
                goOn = sheet.Text(Top(44).Inset(40, 18, 340, 0), Skin.Text.Value.In(Skin.OnPaper)),
                goOnUntil = until,
                clans = clans,
                anchor = clans.Node.Add(new ViewContainerAnchor { Container = clans }),
                prizesButton = sheet.RoundButton(Spot(1, 1, 64, 64).Inset(0, 12, 22, 0), "gift"),
            };
        }
    );
}

/// <summary>A clan with its place. A press on it opens what is known of the clan.</summary>
public sealed class CupClanElement : BaseElement<CupClanModel>
{
    public required TkButton button;
    public required RankingPlaceElement place;
    public required CupClanView clan;
    public required Label matches;
    public required Label score;

    /// <summary>Below the last one that goes on.</summary>
    public required Node border;

    public Action<CupClanModel>? Clicked { get; set; }

    public static readonly Template<CupClanElement> Row = new(
        "cups/clan-row",
        ui =>
        {
            ui.Place(Centre(1320, 92));
            var plate = ui.Child(Fill, "Line");
            plate.Box(Bottom(2).Inset(20, 0, 20, 0), Skin.OnPaper with { A = .14f }).CatchesPointer = false;
            return new()
            {
                button = plate.Button(Fill, Colour.White with { A = 0 }),
                place = plate.Put(RankingPlaceElement.Template, Left(64).High(64).Along(20)),
                clan = plate.Put(CupClanView.Element, Left(640).High(64).Along(110)),
                matches = plate.Text(Right(300).Along(-240), Skin.Text.Value.Sized(30).In(Skin.OnPaper).ToRight),
                score = plate.Text(Right(200).Along(-30), Skin.Text.Value.Sized(36).In(Skin.OnPaper).ToRight),
                border = ui.Rope(Bottom(14).Up(-8)).Node,
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model));
    }

    protected override void OnModelChanged(CupClanModel? oldModel, CupClanModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        place.Setup(new(LiveContent.CupSettings.PlaceToShow(newModel.Place)));
        clan.Setup(new(newModel.Clan, newModel.IsMine));
        matches.Text = Phrasel.GetPhrasel("cups.record", newModel.Wins, newModel.Losses);
        score.Text = $"{newModel.Score:N0}";
        border.Active = newModel.IsLastInLadder;
    }
}
