using Tarnhook.Features.Events;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The day's match beside the wall: both signs, the points, and the time that is left.</summary>
public sealed class ClanEventElement : BaseElement<ClanEventModel>
{
    public required TkButton button;
    public required Label title;
    public required ClanAvatarView ownBadge;
    public required ClanAvatarView rivalBadge;
    public required Label ownPoints;
    public required Label rivalPoints;
    public required TimerTextCanvas timer;
    public required NotificationElement notificationElement;

    public OrderedDelegate<ClanEventModel> Clicked { get; } = new();

    public static readonly Template<ClanEventElement> Tile = new(
        "clans/match-tile",
        ui =>
        {
            ui.Place(Centre(514, 132));
            var tile = ui.Tile(Fill.Inset(2, 2, 2, 2), Skin.Tile);
            tile.Text(Centre(30, 50).Up(-2), Skin.Text.Heading).Text = ":";
            return new()
            {
                button = tile,
                title = tile.Text(Top(34).Inset(100, 10, 100, 0), Skin.Text.Small),
                ownBadge = tile.Put(ClanAvatarView.Element, Left(84).High(84).Along(14)),
                rivalBadge = tile.Put(ClanAvatarView.Element, Right(84).High(84).Along(-14)),
                ownPoints = tile.Text(Centre(130, 50).Along(-80).Up(-2), Skin.Text.Heading.Sized(38).ToRight),
                rivalPoints = tile.Text(Centre(130, 50).Along(80).Up(-2), Skin.Text.Heading.Sized(38).ToLeft),
                timer = tile.Put(Countdowns.Text, Bottom(32).Wide(170).Up(10)),
                notificationElement = tile.Put(TabButtons.Badge, Spot(1, 1, 40, 40).Up(6).Along(6)),
            };
        }
    );

    /// <summary>The same straight on wood.</summary>
    public static readonly Template<ClanEventElement> OnWood = new(
        "clans/match-on-wood",
        ui =>
        {
            ui.Place(Centre(600, 212));
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            return new()
            {
                button = button,
                title = button.Text(Top(50).Inset(20, 0, 20, 0), Skin.Text.Value.Sized(38).Edged()),
                ownBadge = button.Put(ClanAvatarView.Element, Left(152).High(152).Along(4).Up(-14)),
                rivalBadge = button.Put(ClanAvatarView.Element, Right(132).High(132).Along(-8).Up(-14)),
                ownPoints = button.Text(
                    Left(134).High(70).Along(162).Up(-14),
                    Skin.Text.Title.Sized(50).ToLeft.In(Skin.Sun).Edged()
                ),
                rivalPoints = button.Text(
                    Right(134).High(70).Along(-146).Up(-14),
                    Skin.Text.Title.Sized(50).ToRight.Edged()
                ),
                timer = button.Put(Countdowns.Edged, Bottom(40).Wide(190)),
                notificationElement = button.Put(TabButtons.Badge, Spot(0, 1, 40, 40).Along(130).Up(-20)),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked.Invoke(Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
        notificationElement.Setup(Model);
    }

    void UpdateElement()
    {
        Show(Model.MyClanInRanking, ownBadge, ownPoints);
        Show(Model.Rival, rivalBadge, rivalPoints);
        title.Text = Model.Status.State == EventState.Approaching ? Phrasel.GetPhrasel("events.beginsIn") : Model.Title;
        timer.Node.Active = Model.Until is not null;
        if (Model.Until is { } until)
            timer.Setup(until);
    }

    static void Show(ClanEventRankingEntryModel? clan, ClanAvatarView badge, Label points)
    {
        badge.Node.Active = clan is not null;
        if (clan is not null)
            badge.Setup(clan.Clan.CreateBadge());
        points.Text = $"{(int)(clan?.Score ?? 0):N0}";
    }
}
