using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>A lure whose cards the player can ask for.</summary>
/// <param name="Capacity">So many come for one request.</param>
public sealed record LureChoiceModel(LureModel Lure, int Capacity) : IModel;

/// <summary>The same for all waters that have some: those that lack cards first, and of these the rarest.</summary>
public sealed record SelectCardModel(IReadOnlyList<(FisheryModel Water, IReadOnlyList<LureChoiceModel> Lures)> Waters)
    : IModel
{
    /// <summary>What a league allows stands in its design. Who has never fought a duel is in the lowest.</summary>
    public static SelectCardModel Of(Game game)
    {
        var league = game.PlayerManager.Player.Profile.League ?? LiveContent.Leagues.First();
        return new([
            // Those that he has come to last are where he fishes most.
            .. from water in game.FisheryManager.ActiveFisheries.Reverse()
            let lures = water
                .PlayerLures.Where(lure =>
                    lure.IsActive
                    && SelectCardToRequestWindowState.CanLureBeRequested(lure)
                    && league.CanRequestLure(lure.Rarity)
                )
                .OrderByDescending(LacksCards)
                .ThenByDescending(lure => lure.Rarity)
                .Select(lure => new LureChoiceModel(lure, league.GetRequestLimit(lure.Rarity).RequestAmount))
                .ToList()
            where lures.Count > 0
            // What he fishes with now comes first, if it lacks any.
            orderby LacksCards(lures[0].Lure) descending, water == game.FisheryManager.CurrentFisheryModel descending
            select (water, (IReadOnlyList<LureChoiceModel>)lures),
        ]);
    }

    /// <summary>For its next level.</summary>
    static bool LacksCards(LureModel lure) => lure is { HasNextUpgrade: true, HasEnoughAmountForUpgrade: false };
}

/// <summary>For which lure the clan shall give cards: that is the window's result.</summary>
public sealed class SelectCardToRequestWindowState
    : BaseWindowState<
        SelectCardToRequestWindowState,
        SelectCardToRequestController,
        SelectCardToRequestWindow,
        SelectCardModel,
        TarnhookContext
    >
{
    public static bool CanLureBeRequested(LureModel lure) =>
        lure.IsMysteriousLure
            ? lure.IsUncovered || (!LiveContent.Settings.UncoverMysteriousBeforeRequesting && lure.Amount > 0)
            : lure.Amount > 0;
}

/// <inheritdoc cref="SelectCardToRequestWindowState"/>
public sealed class SelectCardToRequestController
    : BaseMainController<SelectCardToRequestWindow, SelectCardModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.LureSelected, Choose);
    }

    void Choose(LureModel lure)
    {
        Result = lure;
        Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="SelectCardToRequestWindowState"/>
public sealed class SelectCardToRequestWindow : TkMainView<SelectCardModel>
{
    public required ViewContainer lures;

    public OrderedDelegate<LureModel> LureSelected { get; } = new();

    protected override void OnModelChanged(SelectCardModel? oldModel, SelectCardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        lures.Setup(
            CompoundAdapter.Concatenate([
                .. newModel.Waters.SelectMany(water =>
                    new Adapter[]
                    {
                        ClanListTitleElement.Above(water.Water.FisheryTranslatedNameWithoutNumber ?? ""),
                        new TkUniformListAdapter<LureChoiceModel>(LureChoiceElement.Element, water.Lures).WithAction(
                            element => ((LureChoiceElement)element).Clicked = LureSelected.Invoke
                        ),
                    }
                ),
            ])
        );
    }

    [Window(typeof(SelectCardToRequestWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<SelectCardToRequestWindow> Window = new(
        "clans/choose-lure",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1300, 900), "clan.which", thing: "album");
            popup.Phrase(Top(50).Inset(60, 74, 60, 0), Skin.Text.Label, "clan.which.text");
            return new() { closeButton = popup.Close, lures = popup.List(Fill.Inset(44, 136, 30, 30), Flow.Wrap()) };
        }
    )
    {
        Open = Examples.Window<SelectCardToRequestWindowState, SelectCardModel>(SelectCardModel.Of),
    };
}

/// <summary>A lure that can be pressed, with the cards that come for it.</summary>
public sealed class LureChoiceElement : BaseElement<LureChoiceModel>
{
    public required TkButton button;
    public required LureCardPreviewProxyElement lure;
    public required Label amount;

    public Action<LureModel>? Clicked { get; set; }

    public static readonly Template<LureChoiceElement> Element = new(
        "clans/lure",
        ui =>
        {
            ui.Place(Centre(236, 330));
            var lure = ui.Put(LureCardPreviewProxyElement.Card, Centre(CardParts.Width, CardParts.Height).Up(14));
            lure.Node.Scale = new(.74f);
            return new()
            {
                lure = lure,
                button = ui.Button(Fill, Colour.White with { A = 0 }),
                amount = ui.Text(Bottom(40), Skin.Text.Value.Sized(32).In(Skin.Sun).Edged()),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model.Lure));
    }

    protected override void OnModelChanged(LureChoiceModel? oldModel, LureChoiceModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        lure.Setup(newModel.Lure);
        amount.Text = Phrasel.GetPhrasel("clanRequestCapacity", newModel.Capacity);
    }
}
