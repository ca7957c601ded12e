/*
 * Lets the player stake vouchers on one wanted monster and starts the fight for it. The model
 * pairs the monster side of the minigame with the general side that holds the fishery, and turns
 * the bets into labelled steps for the price control. The controller joins those steps to the
 * player's voucher resource, brings back the stake kept by the StandaloneMonsterMinigameManager
 * and writes changes back to it. Play goes on only when the stake is available: the fight is
 * explained first, then the manager runs it. The view shows the target, its water and the stake.
 */
using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Monsters;

/// <summary>The monster that is looked for, and where.</summary>
public sealed record StandaloneMonsterMinigameBetModel(
    MonsterStandaloneMinigameContentModel MonsterMinigameContent,
    StandaloneMinigameContentModel MinigameContent
) : IModel
{
    /// <summary>
    /// Looked up by id whenever it is read, not stored, so the view's name, water and model all
    /// follow from TargetMonsterId.
    /// </summary>
    public MonsterContentModel Target => LiveContent.GetMonster(MonsterMinigameContent.TargetMonsterId);

    /// <summary>By vouchers, how likely it is that it comes.</summary>
    public IEnumerable<KeyValuePair<int, string>> Bets =>
        MonsterMinigameContent.Bets.Select(bet =>
            KeyValuePair.Create(
                bet.VoucherAmount,
                Phrasel.GetPhrasel(
                    "monsters.seek.chance",
                    (bet.DrawChance * 100).ToString("0", CultureInfo.InvariantCulture)
                )
            )
        );
}

/// <summary>Leads to one monster. The more tickets, the surer it is that one which bites.</summary>
public sealed class StandaloneMonsterMinigameBetWindowState
    : BaseWindowState<
        StandaloneMonsterMinigameBetWindowState,
        StandaloneMonsterMinigameBetController,
        StandaloneMonsterMinigameBetView,
        StandaloneMonsterMinigameBetModel,
        MonstersContext
    >,
        // So the fight takes its place.
        IFightWindowState;

/// <inheritdoc cref="StandaloneMonsterMinigameBetWindowState"/>
public sealed class StandaloneMonsterMinigameBetController
    : BaseMainController<StandaloneMonsterMinigameBetView, StandaloneMonsterMinigameBetModel, MonstersContext>
{
    readonly SelectableCurrencyPanelController currencyPanelController = new(new(null));
    readonly GenericPriceManipulatorController priceManipulationController = new();
    /// <summary>
    /// Set in SetupControllers together with betCurrency. The observer and the play handler use
    /// them without a null check, so SetupControllers has to run before either.
    /// </summary>
    GenericPriceManipulatorModel bet = null!;
    ResourceModel betCurrency = null!;

    StandaloneMonsterMinigameManager Searches => Context.Game.StandaloneMonsterMinigameManager;
    string Id => Model.MinigameContent.Id;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        betCurrency = Context.Game.PlayerManager.Player.Resources.GetOrCreateResource(
            Model.MonsterMinigameContent.VoucherResource
        );
        // Each bet arrives as a pair of voucher amount and chance text. The chance is a fraction,
        // multiplied by 100 and rounded to a whole number: 5 vouchers at 0.256 give the key 5 and
        // a text with 26.
        bet = new(Model.Bets, betCurrency, shortcut: null);
        // Restored before the price control is set up with this model, so that it starts from the
        // last stake. With nothing saved for this id, the model keeps the value that it was built
        // with.
        if (Searches.TryGetBetMultiplier(Id, out var last))
            bet.RestoreMultiplier(last);
        SetupChild(currencyPanelController, View.currencyPanelView, new([betCurrency], []));
        SetupChild(priceManipulationController, View.priceManipulatorView, bet);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        // Saved under the minigame's id, so that one minigame does not overwrite the stake of
        // another.
        ModelObserver.Observe(bet.PriceMultiplier, amount => Searches.SaveMultiplier(Id, amount));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.playButton.OnClick, OnPlayClicked);
    }

    async Task OnPlayClicked()
    {
        // A stake that is not available ends here with the voucher's id, before anything is
        // explained or started.
        if (!bet.IsAvailable)
        {
            Context.OpenMissing(betCurrency.Id);
            return;
        }
        // If the fishery has no monster spot, the lookup gives null and the first of all spots
        // serves for the explanation; with no spots at all, null is passed on. The fight itself
        // still takes place in the minigame's own fishery.
        var place = Model.MinigameContent;
        // There need not be a hunt in that water.
        await Context.ExplainFight(
            LiveContent.GetMonsterSpot(place.FisheryId, allowNoExisting: true)
                ?? LiveContent.AllMonsterSpots.FirstOrDefault()
        );
        // Reached only once the explanation has been awaited; if that throws, no fight starts.
        Searches.StartMinigame(
            Id,
            new(place.FisheryId, place.FisheryAssetsId, betCurrency.Id, bet.PriceMultiplier.Value)
        );
    }
}

/// <inheritdoc cref="StandaloneMonsterMinigameBetWindowState"/>
public sealed class StandaloneMonsterMinigameBetView : TkMainView<StandaloneMonsterMinigameBetModel>
{
    public required GroundFace water;
    public required ModelDisplay fishModel;
    public required PhraselText fishNameText;
    public required TkButton playButton;
    public required CurrencyPanelView currencyPanelView;
    public required GenericPriceManipulatorView priceManipulatorView;

    protected override void OnModelChanged(
        StandaloneMonsterMinigameBetModel? oldModel,
        StandaloneMonsterMinigameBetModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        fishNameText.Setup(newModel.Target.FishNamePhraselId);
        water.ShowHomeOf(newModel.Target);
        fishModel.Show(newModel.Target, newModel.Target.FishAsset.ToDefaultEntry());
    }

    [Window(typeof(StandaloneMonsterMinigameBetWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<StandaloneMonsterMinigameBetView> Window = new(
        "monsters/seek",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1040, 940), "monsters.seek", face: Ground.CutWater);
            popup.Rays(Centre(820, 820).Up(80), Colour.Hex("#BDEBF5") with { A = .22f });
            var monster = popup.Child(Centre(820, 470).Up(110), "Monster").Add(new ModelDisplay());
            // Button and stake control come from a builder that belongs to MonsterHunterTabView,
            // so a change there changes this window too.
            var (hunt, stake) = MonsterHunterTabView.Stake(popup.Child(Bottom(230).Up(24), "Bet"), "monsters.hunt");
            return new()
            {
                closeButton = popup.Close,
                water = popup.Face!,
                fishModel = monster,
                fishNameText = popup.Phrase(Bottom(90).Inset(60, 0, 60, 0).Up(262), Skin.Text.Title.Sized(68).Edged()),
                playButton = hunt,
                priceManipulatorView = stake,
                currencyPanelView = popup.Put(
                    SelectableWalletElementView.Panel,
                    Spot(0, 1, 230, 64).Inset(30, 36, 0, 0)
                ),
            };
        }
    )
    {
        Open = MonsterExamples.Seek,
    };
}
