using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>How everybody has done.</summary>
public sealed class BattleRoyalPlayersResultsWindowState
    : BaseWindowState<
        BattleRoyalPlayersResultsWindowState,
        BattleRoyalPlayersResultsController,
        BattleRoyalPlayersResultsWindow,
        BattleRoyaleModel,
        DuelsContext
    >;

/// <inheritdoc cref="BattleRoyalPlayersResultsWindowState"/>
public sealed class BattleRoyalPlayersResultsController
    : BaseMainController<BattleRoyalPlayersResultsWindow, BattleRoyaleModel, DuelsContext>
{
    readonly List<PlayerAvatarController> faces = [];

    protected override void SetupControllers()
    {
        base.SetupControllers();
        foreach (var (result, card) in View.Sorted(Model).Zip(View.cards))
        {
            var face = new PlayerAvatarController();
            faces.Add(face);
            SetupChild(face, card.avatar, result.Card.Profile!);
        }
    }
}

/// <inheritdoc cref="BattleRoyalPlayersResultsWindowState"/>
public sealed class BattleRoyalPlayersResultsWindow : TkMainView<BattleRoyaleModel>
{
    public required IReadOnlyList<BattleRoyalePlayerCardElement> cards;

    internal IEnumerable<BattleRoyalePlayerResultModel> Sorted(BattleRoyaleModel match) =>
        match.PlayerResults.OrderBy(result => result.Place);

    protected override void OnModelChanged(BattleRoyaleModel? oldModel, BattleRoyaleModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        BattleRoyaleShowPlayersWindow.Arrange(cards, newModel.PlayerResults.Count, -30);
        foreach (var (result, card) in Sorted(newModel).Zip(cards))
            card.Show(
                result.Card.Profile!,
                result is { Place: 1, IsAliveLongerThenMe: false } ? "WINNER"
                    : result.IsMe ? "ME"
                    : "BASIC",
                "",
                result.IsAliveLongerThenMe
                    ? Phrasel
                        .GetPhrasel("battle-royale-player-result-round")
                        .Replace("{X}", $"{result.NextRoundNumber}")
                    : Phrasel.GetPhrasel("battle-royale-player-result-place").Replace("{X}", $"{result.Place}")
            );
    }

    [Window(typeof(BattleRoyalPlayersResultsWindowState))]
    public static readonly Template<BattleRoyalPlayersResultsWindow> Window = new(
        "duels/royale-results",
        ui =>
        {
            var window = ui.FullWindow("royale.results", Ground.Water);
            return new() { closeButton = window.Close, cards = BattleRoyaleShowPlayersWindow.Cards(window.Stage) };
        }
    )
    {
        Open = Examples.Window<BattleRoyalPlayersResultsWindowState, BattleRoyaleModel>(MatchExamples.RoyaleResult),
    };
}
