using Tarnhook.Features.Duels;
using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A league of duels: its badge, and what it is called. A press on it opens all of them.</summary>
public sealed class LeagueElement : BaseElement<LeagueContentModel?>
{
    public required Label leagueName;
    public required LoadableImage leagueIcon;
    public TkButton? infoButton;

    public OrderedDelegate<LeagueContentModel> InfoClicked { get; } = new();

    public static readonly Template<LeagueElement> Element = new(
        "profile/league",
        ui =>
        {
            ui.Place(Centre(320, 84));
            return new()
            {
                infoButton = ui.Button(Fill, Colour.White with { A = 0 }),
                leagueIcon = ui.Image(Left(84)),
                leagueName = ui.Text(Fill.Inset(96, 0, 0, 0), Skin.Text.Value.Sized(30).ToLeft.Edged()),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(infoButton.Live?.OnClick, OnInfo);
    }

    protected override void OnModelChanged(LeagueContentModel? oldModel, LeagueContentModel? newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // Who has never won a duel has none.
        Node.Active = newModel is not null;
        if (newModel is null)
            return;
        leagueIcon.Setup(newModel.LargeIcon?.ToDefaultEntry());
        leagueName.Text = $"{newModel.Number}. {Phrasel.GetPhrasel(newModel.TranslationId)}";
    }

    void OnInfo()
    {
        if (Model is not { } league)
            return;
        InfoClicked.Invoke(league);
        Game.Instance.EventSink.Invoke("Event_LeagueTaped", league);
    }
}
