using Tarnhook.Content;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Monsters;

/// <summary>The first of its kind: its name, its trophy for the boat, and the sets that it belongs to.</summary>
public sealed class MonsterCaughtWindowState
    : BaseWindowState<
        MonsterCaughtWindowState,
        MonsterCaughtWindowController,
        MonsterCaughtWindow,
        MonstersMinigameModel,
        MonstersContext
    >;

/// <inheritdoc cref="MonsterCaughtWindowState"/>
public sealed class MonsterCaughtWindowController
    : BaseMainController<MonsterCaughtWindow, MonstersMinigameModel, MonstersContext>
{
    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        MainThread.Forget(ShowContracts());
    }

    /// <summary>The window is there at once; the sets come when the server has told how they stand now.</summary>
    async Task ShowContracts()
    {
        var manager = Context.Game.MonstersManager;
        await manager.Refresh(Model.FisheryId);
        if (Status != Status.Destroyed && manager.GetSpotModelForFishery(Model.FisheryId) is { } spot)
            View.contracts.Setup(
                new TkUniformListAdapter<CaughtSetController, CaughtSetView, MonsterSpotContractModel, MonstersContext>(
                    this,
                    CaughtSetView.Element,
                    spot.AllContractsModel.GetContractsForMonster(Model.MonsterId)
                )
            );
    }
}

/// <inheritdoc cref="MonsterCaughtWindowState"/>
public sealed class MonsterCaughtWindow : TkMainView<MonstersMinigameModel>
{
    public required PhraselText monsterName;
    public required PhraselText description;
    public required GroundFace water;
    public required ModelDisplay fishModel;
    public required LoadableImage trophy;
    public required ViewContainer contracts;

    [States("on", "off")]
    public required TarnhookStateSwitch trophyStateSwitch;

    protected override void OnModelChanged(MonstersMinigameModel? oldModel, MonstersMinigameModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        monsterName.Setup(newModel.Monster.FishNamePhraselId);
        description.Setup(newModel.Monster.DescriptionPhraselId);
        water.ShowHomeOf(newModel.Monster);
        fishModel.Show(newModel.Monster, newModel.Monster.FishAsset.ToDefaultEntry());
        var won = LiveContent.GetVanityItem(VanityItemType.BoatMonsterTrophy, newModel.NewTrophy);
        trophyStateSwitch.Show(won is not null);
        trophy.Setup(won?.Icon?.ToDefaultEntry());
    }

    [Window(typeof(MonsterCaughtWindowState), Size = WindowSize.POPUP, Toasts = ToastMode.BLOCK)]
    public static readonly Template<MonsterCaughtWindow> Window = new(
        "monsters/new",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1240, 940), "monsters.new.title", face: Ground.CutWater);
            popup.Rays(Centre(900, 900).Up(150));
            var monster = popup.Child(Centre(900, 480).Up(150), "Monster").Add(new ModelDisplay());
            var trophy = popup.Child(Spot(0, 0, 260, 250).Inset(40, 0, 0, 116), "Trophy");
            trophy.Phrase(Bottom(60), Skin.Text.Small.Sized(28), "monsters.trophy");
            var ok = popup.FootButton(Skin.Gold, "hunt.on").AsMain();
            ok.OnClick.AddListener(popup.Close.Press);
            return new()
            {
                closeButton = popup.Close,
                water = popup.Face!,
                fishModel = monster,
                monsterName = popup.Phrase(
                    Bottom(90).Inset(320, 0, 60, 0).Up(290),
                    Skin.Text.Title.Sized(68).ToLeft.Edged()
                ),
                description = popup.Phrase(Bottom(60).Inset(324, 0, 60, 0).Up(236), Skin.Text.Body.ToLeft),
                trophy = trophy.Image(Top(180).Wide(180)),
                trophyStateSwitch = ui.Switch("on", "off").Show(trophy, "on"),
                contracts = Sets(popup),
            };
        }
    )
    {
        Open = MonsterExamples.Caught(),
    };

    /// <summary>Two have room, and of a third one there is enough in sight to scroll to it.</summary>
    static ViewContainer Sets(PopupPanel popup)
    {
        var sets = popup.List(Bottom(116).Inset(304, 0, 36, 0).Up(116), Flow.Right(20, new(20, 0, 20, 0)));
        sets.Animations.Show = ViewContainerPerElementAnimation.Grow();
        return sets;
    }
}

/// <inheritdoc cref="CaughtSetView"/>
public sealed class CaughtSetController : BaseController<CaughtSetView, MonsterSpotContractModel, MonstersContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, () => View.Show(Model));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.claim.OnClick, () => Context.Claim(Model));
    }
}

/// <summary>How far a set is with the new one. A full one can be taken at once.</summary>
public sealed class CaughtSetView : BaseView<MonsterSpotContractModel>
{
    public required PhraselText contractName;
    public required Bar progress;
    public required Label progressText;
    public required TkButton claim;

    public void Show(MonsterSpotContractModel set)
    {
        contractName.Setup(set.Content.ContractNamePhraselId);
        progress.Value = set.ProgressPercentage;
        progressText.Text = Phrasel.GetPhrasel(
            "monsters.of",
            set.CurrentContractProgress,
            set.MonstersInContract.Count
        );
        claim.Node.Active = set.CanBeClaimed;
        progress.Node.Active = !set.CanBeClaimed;
    }

    public static readonly Template<CaughtSetView> Element = new(
        "monsters/new-set",
        ui =>
        {
            ui.Place(Centre(400, 116));
            var bar = ui.Bar(Bottom(36).Up(26), Skin.Gold);
            return new()
            {
                contractName = ui.Phrase(Top(44), Skin.Text.Value.Sized(30).ToLeft),
                progress = bar,
                progressText = bar.Text(Fill, Skin.Text.Value.Sized(26).Edged()),
                claim = ui.Button(Spot(0, 0, 260, 64).Up(4), Skin.Gold, "claim"),
            };
        }
    );
}
