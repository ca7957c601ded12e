using Tarnhook.Features.Clans;
using Tarnhook.Features.Events;
using Tarnhook.Features.Messages;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Cups;

/// <summary>A cup is over.</summary>
/// <param name="Place">The player's among all anglers.</param>
public sealed record CupEndedModel(CupModel Cup, int Place) : IModel
{
    public CupSideModel? Winner => Cup.Rounds.LastOrDefault()?.Matches.FirstOrDefault()?.Winner;

    /// <summary>How far the player's clan has come.</summary>
    public string OwnWay =>
        Winner is { IsMine: true } ? ""
        : Cup.Rounds.LastOrDefault(round => round is { IsPlayoff: true, Mine: not null }) is { } last
            ? Phrasel.GetPhrasel("cups.over.lastMatch", last.Content.Title)
        : Cup.MyClan is { } clan ? Phrasel.GetPhrasel("cups.over.place", clan.Place)
        : "";
}

/// <inheritdoc cref="CupEndedModel"/>
public sealed class CupEndedMessage(CupEndedModel over)
    : AsynchronousPopupMessage<CupEndedWindowState, CupEndedModel>(over)
{
    public override AsynchronousMessageType Type => AsynchronousMessageType.CUP_ENDED;
    public override bool ComesFirst => true;

    public override void ShowMessage(Game game)
    {
        // Where the player has won nothing, his place is all that there is to say, and it is said here.
        game.MessagesManager.DequeueMessage(each =>
            each is FlashEventRankRewardMessage { StateModel: { RankingReward: null } other }
            && other.EventName == StateModel.Cup.Title
        );
        base.ShowMessage(game);
    }
}

/// <summary>Who has won the cup, and how far the player and his clan have come. What it has brought comes afterwards.</summary>
public sealed class CupEndedWindowState
    : BaseWindowState<CupEndedWindowState, CupEndedController, CupEndedWindow, CupEndedModel, TarnhookContext>;

/// <inheritdoc cref="CupEndedWindowState"/>
public sealed class CupEndedController : BaseMainController<CupEndedWindow, CupEndedModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.button.OnClick, Context.GoBackToPreviousState);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        View.arrival.Play();
    }
}

/// <inheritdoc cref="CupEndedWindowState"/>
public sealed class CupEndedWindow : TkMainView<CupEndedModel>
{
    public required Label whose;
    public required ClanAvatarView crest;
    public required Label winner;
    public required Label own;
    public required TkButton button;

    /// <summary>The trophy comes down to its winner.</summary>
    public required Sequence arrival;

    protected override void OnModelChanged(CupEndedModel? oldModel, CupEndedModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (newModel.Winner is not { } first)
            return;
        whose.Text = Phrasel.GetPhrasel(first.IsMine ? "cups.over.ours" : "cups.over.goesTo");
        crest.Setup(new(first.Clan));
        winner.Text = Label.Escape(first.Clan.Name);
        winner.Tint = first.IsMine ? Skin.Sun : Colour.White;
        var place = newModel.Place > 0 ? Phrasel.GetPhrasel("cups.over.you", newModel.Place) : "";
        own.Text = $"{newModel.OwnWay}\n{place}".Trim();
    }

    [Window(typeof(CupEndedWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<CupEndedWindow> Window = new(
        "cups/ended",
        ui =>
        {
            const float Crest = 300;
            var popup = ui.PopupWindow(Centre(1000, 900), "cups.over", face: Ground.Water);
            popup.Rays(Centre(820, 820).Up(90));
            var crest = popup.Put(ClanAvatarView.Element, Top(64).Wide(64).Up(-170 - (Crest - 64) / 2));
            crest.Node.Scale = new(Crest / 64);
            var trophy = popup.Icon(Top(190).Wide(190).Up(-310).Along(150), "trophy").Node;
            return new()
            {
                closeButton = popup.Close,
                whose = popup.Text(Top(56).Inset(60, 104, 60, 0), Skin.Text.Heading.Sized(42).Edged()),
                crest = crest,
                winner = popup.Text(Top(84).Inset(60, 500, 60, 0), Skin.Text.Title.Sized(66).Edged()),
                own = popup.Text(
                    Top(120).Inset(60, 610, 60, 0),
                    Skin.Text.Value.Sized(34).Edged() with
                    {
                        Wrap = true,
                    }
                ),
                button = popup.FootButton(Skin.Gold, "great").AsMain(),
                arrival = trophy.Sequence(
                    Step.Scale(trophy, 2.4f, 0),
                    Step.Fade(trophy, 0, 0),
                    Step.Wait(.5f),
                    Step.Fade(trophy, 1, .2f),
                    Step.Join(Step.Scale(trophy, 1, .5f, Curve.OutBack))
                ),
            };
        }
    )
    {
        Open = Examples.Window<CupEndedWindowState, CupEndedModel>(_ => new(CupExample.Over, 3)),
    };
}
