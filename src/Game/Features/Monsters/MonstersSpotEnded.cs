/*
 * Shows the player how his ended hunts went and then gives him what he won. The message brings one
 * model with all the waters and opens the popup only when there is at least one. The controller
 * makes a page for each water, with a summary in front when there are several, and keeps the
 * picture and the place line in step with the selected page. The close button, the back button and
 * the release of the state all lead to ClaimReward, which does its work once, shows the rewards
 * and then goes back.
 */
using Tarnhook.Content;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Monsters;

/// <summary>How a hunt has ended for the player in one water.</summary>
/// <param name="Reward">For his place; none for the others.</param>
public sealed record MonstersSpotEndedModel(string FisheryId, MonsterRankingModel Ranking, ClaimableRewardModel? Reward)
    : IModel;

public sealed record MonstersManySpotsEndedModel(IReadOnlyList<MonstersSpotEndedModel> Spots) : IModel
{
    /// <summary>
    /// Decides whether the summary page is made: one water gives one page, two waters give three.
    /// </summary>
    public bool HasManySpots => Spots.Count > 1;
    /// <summary>
    /// The list is built anew at each read, in the order of Spots. OfType drops the nulls, so three
    /// waters with a reward in the first and third give a list of two.
    /// </summary>
    public IReadOnlyList<ClaimableRewardModel> Rewards =>
        [.. Spots.Select(spot => spot.Reward).OfType<ClaimableRewardModel>()];
}

/// <summary>Waits until the player is back on the main screen.</summary>
public sealed class MonstersSpotEndedMessage(MonstersManySpotsEndedModel model)
    : AsynchronousPopupMessage<MonstersSpotEndedState, MonstersManySpotsEndedModel>(model)
{
    public override AsynchronousMessageType Type => AsynchronousMessageType.MONSTERS_SPOT_ENDED;

    public override void ShowMessage(Game game)
    {
        // Without waters the window would have no page to show, so the message ends itself and
        // never opens it.
        if (StateModel.Spots.Count > 0)
            base.ShowMessage(game);
        else
            End();
    }
}

/// <summary>The places at the end of a hunt, a page for each water; then what they have won.</summary>
public sealed class MonstersSpotEndedState
    : BaseWindowState<
        MonstersSpotEndedState,
        MonstersSpotEndedController,
        MonstersSpotEndedView,
        MonstersManySpotsEndedModel,
        TarnhookContext
    >
{
    /// <summary>
    /// The same way out as the close button, so the rewards are not skipped. The override returns
    /// nothing, so the task is handed to Forget.
    /// </summary>
    public override void OnNativeBackButtonClicked() => MainThread.Forget(Controller.ClaimReward());
}

/// <inheritdoc cref="MonstersSpotEndedState"/>
public sealed class MonstersSpotEndedController
    : BaseController<MonstersSpotEndedView, MonstersManySpotsEndedModel, TarnhookContext>
{
    /// <summary>
    /// Shares its space with the fishery ids, since both name pages. ShowPlace receives it too and
    /// must cope with an id that belongs to no water.
    /// </summary>
    const string SUMMARY_TAB = "summary";

    /// <summary>
    /// Set by the first call of ClaimReward and never cleared, so a controller can be left only
    /// once.
    /// </summary>
    bool isLeaving;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // The summary comes first, then the waters in the order of the model. Each page of a water
        // has the fishery id as its name, which ShowPlace relies on to find the spot again. The
        // fishery has to be in the content, as its name is read without a null check.
        View.pages.Setup(
            this,
            [
                .. Model.HasManySpots
                    ?
                    [
                        TabPage.Of(
                            SUMMARY_TAB,
                            "monsters.summary",
                            MonsterSpotsEndedSummaryView.Page,
                            new MonsterSpotsEndedSummaryController(),
                            Model
                        ),
                    ]
                    : Array.Empty<TabPage>(),
                .. Model.Spots.Select(spot =>
                    TabPage.Of(
                        spot.FisheryId,
                        LiveContent.GetFishery(spot.FisheryId)!.NoNumberTranslationId,
                        MonsterRankingDisplayView.Display,
                        new MonsterRankingDisplayController(),
                        spot.Ranking
                    )
                ),
            ]
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseButtonClicked, ClaimReward);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(View.pages.Selected, ShowPlace);
    }

    void ShowPlace(string page)
    {
        // The summary is no fishery, hence canBeNull; Show is then given null.
        View.water.Show(LiveContent.GetFishery(page, canBeNull: true)?.SmallIcon);
        // The line stays empty on the summary, which matches no spot, and for a player who has no
        // entry or whose place is 0. Place 3 with 12500 points passes 3 and, in English number
        // format, "12,500" to the phrase.
        View.place.Text = Model.Spots.FirstOrDefault(spot => spot.FisheryId == page)
            is { Ranking.PlayerEntry: { Place: > 0 } own }
            ? Phrasel.GetPhrasel("monsters.place", own.Place, $"{own.Points:N0}")
            : "";
    }

    /// <summary>However it is left, the player has his prizes then.</summary>
    public async Task ClaimReward()
    {
        if (isLeaving)
            return;
        // Set before the await, so that a second press, or a release while the rewards are
        // showing, returns at once.
        isLeaving = true;
        try
        {
            await Context.Game.ClaimableRewardManager.ShowRewardsAsync(Model.Rewards, autoClaim: false, groupUp: false);
        }
        finally
        {
            // Stands in finally so that the player leaves the window even when showing the rewards
            // fails; the exception still goes on to the caller.
            Context.GoBackToPreviousState();
        }
    }

    /// <summary>Players are shown here, and from them it goes on to other places.</summary>
    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        // Catches the ways out that did not pass through ClaimReward, such as going on to another
        // player. After a normal close isLeaving is already set and the call does nothing. When
        // the whole state machine is released, no rewards are shown.
        if (!Context.Game.GameStateMachine.IsReleased)
            MainThread.Forget(ClaimReward());
    }
}

/// <inheritdoc cref="MonstersSpotEndedState"/>
public sealed class MonstersSpotEndedView : TkMainView<MonstersManySpotsEndedModel>
{
    public required GroundFace water;
    public required TabPages pages;
    public required Label place;

    [Window(typeof(MonstersSpotEndedState), Size = WindowSize.POPUP)]
    public static readonly Template<MonstersSpotEndedView> Window = new(
        "monsters/ended",
        ui =>
        {
            var popup = ui.PopupWindow(
                Centre(960, 964),
                "monsters_spot_ended_title",
                head: Ground.CutWater,
                thing: "monster"
            );
            popup.Phrase(Bottom(44).Inset(60, 0, 60, 0).Up(142), Skin.Text.Value.Sized(30), "monsters.over.next");
            // Presses the close button instead of having a listener of its own, so both run
            // through the one event that the controller registers.
            popup.FootButton(Skin.Gold, "hunt.on").AsMain().OnClick.AddListener(popup.Close.Press);
            return new()
            {
                closeButton = popup.Close,
                water = popup.Head!,
                place = popup.Text(Top(56).Inset(60, 0, 60, 0).Up(-64), Skin.Text.Heading.In(Skin.Sun).Edged()),
                pages = popup.TabPages(Fill.Inset(60, 128, 60, 190)),
            };
        }
    )
    {
        Open = MonsterExamples.Ended(),
    };
}

/// <summary>When several waters end together: how the player has done in each.</summary>
public sealed class MonsterSpotsEndedSummaryController
    : BaseController<MonsterSpotsEndedSummaryView, MonstersManySpotsEndedModel, TarnhookContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Gives each spot an entry controller and view of its own, in the order of the model.
        View.container.Setup(
            new TkUniformListAdapter<
                MonsterSpotEndedSummaryEntryController,
                MonsterSpotEndedSummaryEntryView,
                MonstersSpotEndedModel,
                TarnhookContext
            >(this, MonsterSpotEndedSummaryEntryView.Entry, Model.Spots)
        );
    }
}

/// <inheritdoc cref="MonsterSpotsEndedSummaryController"/>
public sealed class MonsterSpotsEndedSummaryView : BaseView<MonstersManySpotsEndedModel>
{
    public required ViewContainer container;

    public static readonly Template<MonsterSpotsEndedSummaryView> Page = new(
        "monsters/ended-summary",
        ui =>
        {
            ui.Place(Centre(840, 560));
            return new() { container = ui.List(Fill, Flow.Down(18)) };
        }
    );
}

/// <summary>One of these waters.</summary>
public sealed class MonsterSpotEndedSummaryEntryController
    : BaseController<MonsterSpotEndedSummaryEntryView, MonstersSpotEndedModel, TarnhookContext>
{
    readonly RankingRowController own = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Without an entry the row is never set up. Unlike ShowPlace, this does not look at the
        // place, so an entry with place 0 still gets its row.
        if (Model.Ranking.PlayerEntry is { } entry)
            SetupChild(own, View.playerProfileRankingEntry, MonsterRankingDisplayController.Row(Model.Ranking, entry));
    }
}

/// <inheritdoc cref="MonsterSpotEndedSummaryEntryController"/>
public sealed class MonsterSpotEndedSummaryEntryView : BaseView<MonstersSpotEndedModel>
{
    public required LoadableImage fisheryBackground;
    public required PhraselText fisheryName;
    public required RankingRowView playerProfileRankingEntry;

    protected override void OnModelChanged(MonstersSpotEndedModel? oldModel, MonstersSpotEndedModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // The picture and the name depend on the fishery id alone, so the view sets them itself
        // and leaves only the ranking row to the controller. The id must be known to the content.
        var water = LiveContent.GetFishery(newModel.FisheryId)!;
        fisheryBackground.Setup(water.FeaturedIcon.ToDefaultEntry());
        fisheryName.Setup(water.NoNumberTranslationId);
    }

    public static readonly Template<MonsterSpotEndedSummaryEntryView> Entry = new(
        "monsters/ended-summary-entry",
        ui =>
        {
            // The height holds the strip of 124 at the top and the row of 100 at the bottom, with
            // 12 to spare. The name starts at 214, which is 24 past the picture of 190; change
            // these numbers together.
            ui.Place(Centre(820, 236));
            return new()
            {
                fisheryBackground = ui.Image(Spot(0, 1, 190, 124)),
                fisheryName = ui.Phrase(Top(124).Inset(214, 0, 0, 0), Skin.Text.Heading.ToLeft),
                playerProfileRankingEntry = ui.Put(RankingRowView.StrongRow, Bottom(100).Wide(820)),
            };
        }
    );
}
