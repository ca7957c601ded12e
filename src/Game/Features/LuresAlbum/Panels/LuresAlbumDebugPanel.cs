using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Framework.Common;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>What the buttons for developers change.</summary>
/// <param name="Lures">All of the water that is shown.</param>
public sealed record LuresAlbumDebugPanelModel(LuresAlbumCurrentSelectionModel Selection, Func<List<LureModel>> Lures)
    : IModel
{
    public static bool Active => Config.DebugButtonsShown;
}

/// <summary>Buttons for developers: more copies, free upgrades, the last level, and what only seasons bring.</summary>
public sealed class LuresAlbumDebugPanelController
    : BaseController<LuresAlbumDebugPanelView, LuresAlbumDebugPanelModel, LuresAlbumContext>
{
    /// <summary>What the water has is other now.</summary>
    public OrderedDelegate RefreshWindow { get; } = new();
    public OrderedDelegate GetBackToPreviousState { get; } = new();

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.DebugOnUnlockSeasonalClicked, UnlockSeasonal);
        Dispatcher.RegisterEvent(View.DebugShowAllMysteriousFishClicked, ShowAllMysteriousFish);
        Dispatcher.RegisterEvent<int>(View.OnAddLureButtonClicked, amount => Add(Chosen, amount));
        Dispatcher.RegisterEvent<int>(View.OnAddAllLuresButtonClicked, amount => Add(Model.Lures(), amount));
        Dispatcher.RegisterEvent(
            View.OnDebugUpgradeLureButtonClicked,
            () => Context.Game.LureManager.DebugUpgradeLuresForFree(Chosen)
        );
        Dispatcher.RegisterEvent(
            View.OnDebugUpgradeAllLuresButtonClicked,
            () => Context.Game.LureManager.DebugUpgradeLuresForFree(Model.Lures())
        );
        Dispatcher.RegisterEvent(
            View.DebugOnMaxLureClicked,
            () => Chosen.ForEach(lure => MainThread.Forget(Context.Game.LureManager.DebugMaxLure(Fishery, lure.Id)))
        );
        Dispatcher.RegisterEvent(
            View.DebugOnMaxAllLuresClicked,
            () => Context.Game.LureManager.DebugMaxAllLures(Fishery)
        );
    }

    string Fishery => Model.Selection.SelectedFishery?.Id ?? "";
    List<LureModel> Chosen => Model.Selection.SelectedLure is { } lure ? [lure] : [];

    /// <summary>The water that is shown, or one that is not even listed yet.</summary>
    void UnlockSeasonal()
    {
        var waters = Context
            .Game.FisheryManager.AllFisheries.Where(each => each is { Type: FisheryType.SEASONAL, IsUnlocked: false })
            .ToList();
        if ((waters.Find(each => each.Id == Fishery) ?? waters.FirstOrDefault()) is { } water)
            Context.Game.FisheryManager.DebugUnlockSeasonalFishery(water.Id, RefreshWindow.Invoke);
    }

    /// <summary>The album closes: it lists them only when it opens.</summary>
    void ShowAllMysteriousFish()
    {
        var missing = Context
            .Game.PlayerManager.Player.Backpack.Lures.Where(lure =>
                lure is { Rarity: LureRarity.MYSTERIOUS, Level: < 1, Amount: < 1 } && lure.Fishery?.Id == Fishery
            )
            .ToList();
        if (missing.Count == 0)
            return;
        Add(missing, 1);
        GetBackToPreviousState.Invoke();
    }

    void Add(List<LureModel> lures, int amount) =>
        lures.ForEach(lure => MainThread.Forget(Context.Game.LureManager.DebugAddLure(lure.Id, amount)));
}

/// <inheritdoc cref="LuresAlbumDebugPanelController"/>
public sealed class LuresAlbumDebugPanelView : BaseView<LuresAlbumDebugPanelModel>
{
    public OrderedDelegate<int> OnAddLureButtonClicked { get; } = new();
    public OrderedDelegate<int> OnAddAllLuresButtonClicked { get; } = new();
    public OrderedDelegate OnDebugUpgradeLureButtonClicked { get; } = new();
    public OrderedDelegate OnDebugUpgradeAllLuresButtonClicked { get; } = new();
    public OrderedDelegate DebugOnMaxLureClicked { get; } = new();
    public OrderedDelegate DebugOnMaxAllLuresClicked { get; } = new();
    public OrderedDelegate DebugOnUnlockSeasonalClicked { get; } = new();
    public OrderedDelegate DebugShowAllMysteriousFishClicked { get; } = new();

    /// <summary>Two columns: the chosen lure, and all of the water.</summary>
    public static LuresAlbumDebugPanelView Build(Node place)
    {
        var view = new LuresAlbumDebugPanelView();
        Row(
            place,
            0,
            "+1",
            () => view.OnAddLureButtonClicked.Invoke(1),
            () => view.OnAddAllLuresButtonClicked.Invoke(1)
        );
        Row(
            place,
            1,
            "+100",
            () => view.OnAddLureButtonClicked.Invoke(100),
            () => view.OnAddAllLuresButtonClicked.Invoke(100)
        );
        Row(
            place,
            2,
            "Level",
            view.OnDebugUpgradeLureButtonClicked.Invoke,
            view.OnDebugUpgradeAllLuresButtonClicked.Invoke
        );
        Row(place, 3, "Max", view.DebugOnMaxLureClicked.Invoke, view.DebugOnMaxAllLuresClicked.Invoke);
        Row(
            place,
            4,
            "Season",
            view.DebugOnUnlockSeasonalClicked.Invoke,
            view.DebugShowAllMysteriousFishClicked.Invoke,
            "Mysteries"
        );
        place.Active = LuresAlbumDebugPanelModel.Active;
        return place.Add(view);
    }

    static void Row(Node place, int number, string text, Action one, Action all, string? second = null)
    {
        var at = Spot(0, 1, 150, 50).Up(number * -58);
        Button(at, text, one);
        Button(at.Along(160), second ?? text + " all", all);

        // What developers read is in no other language, so it has no keys.
        void Button(At where, string caption, Action press)
        {
            var button = place.Button(where, Skin.Grey);
            button.Text(Fill.Inset(10, 0, 10, 4), Skin.Text.Button.Sized(30).Edged(Skin.Grey.Deep), caption);
            button.OnClick.AddListener(press);
        }
    }
}
