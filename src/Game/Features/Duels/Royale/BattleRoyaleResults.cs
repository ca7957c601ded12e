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
    >,
        IBattleRoyaleState;

/// <inheritdoc cref="BattleRoyalPlayersResultsWindowState"/>
public sealed class BattleRoyalPlayersResultsController
    : BaseMainController<BattleRoyalPlayersResultsWindow, BattleRoyaleModel, DuelsContext>
{
    readonly List<PlayerAvatarController> faces = [];

    protected override void SetupControllers()
    {
        base.SetupControllers();
        RoyaleBoatElement.Fit(View.boats, Model.PlayerResults.Count);
        foreach (var (result, card) in BattleRoyalPlayersResultsWindow.Sorted(Model).Zip(View.boats))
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
    /// <summary>Left of the player's own boat those who still fish, right of it those who row home.</summary>
    static readonly RoyaleBoatElement.Mooring own = new(70, -300, 1.4f);
    static readonly RoyaleBoatElement.Mooring[] aside =
    [
        new(-600, 150, .74f),
        new(-240, 140, .74f),
        new(-740, -72, .84f),
        new(-370, -92, .88f),
        new(-770, -344, .96f),
        new(-400, -372, .96f),
        new(-860, 210, .6f),
        new(-110, 220, .6f),
        new(-400, 220, .6f),
    ];

    public required GroundFace water;
    public required List<RoyaleBoatElement> boats;
    public required Label stillText;
    public required Label homeText;

    /// <summary>The player's own first.</summary>
    internal static IEnumerable<BattleRoyalePlayerResultModel> Sorted(BattleRoyaleModel match) =>
        match.PlayerResults.OrderByDescending(result => result.IsMe).ThenBy(result => result.Place);

    protected override void OnModelChanged(BattleRoyaleModel? oldModel, BattleRoyaleModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        water.Show(newModel.CurrentRound?.Fishery.SmallIcon);
        var results = Sorted(newModel).ToList();
        // Whoever is still there lies where one begins to read.
        float ahead = Node.IsMirrored ? -1 : 1;
        int left = 0,
            right = 0;
        foreach (var (index, boat) in boats.Index())
        {
            boat.Node.Active = index < results.Count;
            if (!boat.Node.Active)
                continue;
            var result = results[index];
            var who = result.Card.Profile!;
            var isStillThere = result.IsAliveLongerThenMe;
            boat.Show(
                who,
                result.IsMe ? Phrasel.GetPhrasel("royale.place", result.Place, results.Count)
                    : isStillThere ? Label.Escape(who.Name)
                    : $"{result.Place}. {Label.Escape(who.Name)}",
                result.IsMe,
                LiveContent.BattleRoyaleSettings.ShowPlayerLevelOnSummary
            );
            // His place comes first, whatever his name is written in.
            boat.nameText.RightToLeft = Layouts.RightToLeft;
            boat.crown.Active = result is { Place: 1, IsAliveLongerThenMe: false };
            boat.group.Alpha = result.IsMe || isStillThere || boat.crown.Active ? 1 : .6f;
            // So many lie as they have come.
            if (results.Count > RoyaleBoatElement.Round.Count)
                continue;
            if (result.IsMe)
            {
                boat.Moor(own with { X = ahead * own.X });
                boat.nameText.Node.Scale = new(1.2f);
                continue;
            }
            var at = aside[(isStillThere ? left++ : right++) % aside.Length];
            boat.Moor(at with { X = (isStillThere ? ahead : -ahead) * at.X });
        }
        stillText.Text = results.Find(result => result.IsAliveLongerThenMe) is { } other
            ? Phrasel.GetPhrasel("royale.still", other.NextRoundNumber)
            : "";
        homeText.Text = right > 0 ? Phrasel.GetPhrasel("royale.home") : "";
    }

    [Window(typeof(BattleRoyalPlayersResultsWindowState))]
    public static readonly Template<BattleRoyalPlayersResultsWindow> Window = new(
        "duels/royale-results",
        ui =>
        {
            var window = ui.FullWindow("royale.results", Ground.Water);
            window.Ground.Line = .24f;
            var text = Skin.Text.Value.Sized(38).Edged();
            return new()
            {
                closeButton = window.Close,
                water = window.Ground,
                boats = RoyaleBoatElement.BuildAll(window.Stage),
                stillText = window.Stage.Text(Top(50).Wide(620).Along(-450).Up(-128), text.In(Skin.Sun)),
                homeText = window.Stage.Text(Top(50).Wide(620).Along(450).Up(-128), text),
            };
        }
    )
    {
        Open = Examples.Window<BattleRoyalPlayersResultsWindowState, BattleRoyaleModel>(MatchExamples.RoyaleResult),
    };
}
