using System.Numerics;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Monsters;

/// <summary>Sets of monsters. A full one brings its reward once.</summary>
public sealed class MonsterContractsController
    : BaseController<MonsterContractsTabView, MonsterSpotAllContractsModel, MonstersContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateViewModel);
    }

    void UpdateViewModel() =>
        View.contractsViewContainer.Setup(MonsterContractElementController.List(this, Model.Contracts));

    /// <summary>Who has looked has seen them.</summary>
    protected override void OnPauseState()
    {
        foreach (var contract in Model.Contracts)
        {
            contract.UpdateAnimationState(false);
            if (contract.IsNew)
                Context.Game.MonstersManager.MarkContractAsSeen(contract);
        }
        base.OnPauseState();
    }
}

/// <inheritdoc cref="MonsterContractsController"/>
public sealed class MonsterContractsTabView : BaseView<MonsterSpotAllContractsModel>
{
    public required ViewContainer contractsViewContainer;

    public static readonly Template<MonsterContractsTabView> Page = new(
        "monsters/sets",
        ui =>
        {
            ui.Place(Centre(848, 784));
            return new() { contractsViewContainer = ui.List(Fill, Flow.Down(22)) };
        }
    );
}

/// <summary>One set. A press takes its reward, or shows it closely.</summary>
public sealed class MonsterContractElementController
    : BaseController<MonsterContractElementView, MonsterSpotContractModel, MonstersContext>
{
    public static Adapter List(IController window, IEnumerable<MonsterSpotContractModel> contracts) =>
        new TkUniformListAdapter<
            MonsterContractElementController,
            MonsterContractElementView,
            MonsterSpotContractModel,
            MonstersContext
        >(window, MonsterContractElementView.Element, contracts);

    readonly RewardListController rewards = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(rewards, View.rewards, SetRewards.List(View.rewards, [.. Model.Things, .. Model.ClanThings]));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, () => View.Show(Model));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.contractButton.OnClick, OnContractClicked);
        Dispatcher.RegisterEvent(View.claimButton.OnClick, () => Context.Claim(Model));
    }

    /// <summary>A full one is taken, wherever it is pressed.</summary>
    Task OnContractClicked()
    {
        if (Model.CanBeClaimed)
            return Context.Claim(Model);
        if (Model.IsNew)
            Context.Game.MonstersManager.MarkContractAsSeen(Model);
        Context.OpenContractDetailsView.Invoke(Model);
        return Task.CompletedTask;
    }
}

/// <inheritdoc cref="MonsterContractElementController"/>
public sealed class MonsterContractElementView : BaseView<MonsterSpotContractModel>
{
    const int Most = 4;
    static readonly At title = Spot(0, 1, 590, 60).Inset(28, 20, 0, 0);

    public required TkButton contractButton;

    /// <summary>Before the name, where a design has one.</summary>
    public required LoadableImage contractIcon;
    public required PhraselText contractName;
    public required IReadOnlyList<LoadableImage> monsters;
    public required Bar contractProgressBar;
    public required Label contractProgressText;
    public required RewardListView rewards;
    public required TkButton claimButton;

    [States("inProgress", "readyToClaim", "claimed")]
    public required TarnhookStateSwitch contractStatusStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch isNewStateSwitch;

    public void Show(MonsterSpotContractModel contract)
    {
        var icon = contract.Content.ContractsIcon;
        contractIcon.Setup(icon.ToDefaultEntry());
        contractName.Node.Place(icon.IsValid ? title.Wide(514).Along(76) : title);
        contractName.Setup(contract.Content.ContractNamePhraselId);
        foreach (var (i, picture) in monsters.Index())
        {
            picture.Node.Active = i < contract.MonstersInContract.Count;
            if (picture.Node.Active)
                picture.Setup(contract.MonstersInContract.GetAt(i).Value.FishModel);
        }
        var all = contract.MonstersInContract.Count;
        contractProgressText.Text = Phrasel.GetPhrasel("monsters.of", contract.CurrentContractProgress, all);
        if (contract.NeedProgressAnimation)
            Sequence.Run(
                Node,
                Step.Value(
                    contractProgressBar.Value,
                    contract.ProgressPercentage,
                    .7f,
                    share => contractProgressBar.Value = share,
                    Curve.EaseOut
                )
            );
        else
            contractProgressBar.Value = contract.ProgressPercentage;
        if (contract.IsClaimed)
            rewards.moreRewardsButton?.Node.Active = false;
        contractStatusStateSwitch.ChangeState(
            contract.IsClaimed ? "claimed"
            : contract.IsCompleted ? "readyToClaim"
            : "inProgress"
        );
        isNewStateSwitch.Show(contract.IsNew);
    }

    public static readonly Template<MonsterContractElementView> Element = new(
        "monsters/set",
        ui =>
        {
            ui.Place(Centre(840, 300));
            var tile = ui.Tile(Fill, Skin.Paper with { Radius = 20 });
            var row = ui.Child(Spot(0, 0, 600, 130).Inset(22, 0, 0, 72), "Monsters");
            row.Add(new HorizontalGroup { Spacing = 8, Align = new(0, .5f) });
            var bar = ui.Bar(Spot(0, 0, 580, 38).Inset(26, 0, 0, 22), Skin.Gold, isOnPaper: true);
            var rewards = ui.Put(SetRewards.Element, Spot(1, 1, 180, 200).Along(-16).Up(-4));
            rewards.maxRewardsSize = SetRewards.Places;
            var claim = ui.Button(Spot(1, 0, 200, 76).Inset(0, 0, 10, 12), Skin.Gold, "claim");
            var tick = ui.Icon(Spot(1, 0, 70, 70).Inset(0, 0, 74, 14), "check");
            var open = ui.Child(Fill, "Open");
            var isNew = open.Chip(Spot(1, 0, 120, 40).Inset(0, 0, 48, 28), Skin.Green, "monsters.new").Node.Parent!;
            return new()
            {
                contractButton = tile,
                contractIcon = ui.Image(Spot(0, 1, 64, 64).Inset(28, 18, 0, 0)),
                contractName = ui.Phrase(title, Skin.Text.Heading.Sized(42).ToLeft.In(Skin.OnPaper)),
                monsters = [.. Enumerable.Range(0, Most).Select(_ => row.Image(Centre(138, 124)))],
                contractProgressBar = bar,
                contractProgressText = bar.Text(Fill, Skin.Text.Value.Sized(28).Edged()),
                rewards = rewards,
                claimButton = claim,
                contractStatusStateSwitch = ui.Switch("inProgress", "readyToClaim", "claimed")
                    .Show(open, "inProgress")
                    .Show(claim, "readyToClaim")
                    .Show(tick, "claimed"),
                isNewStateSwitch = ui.Child().Switch("on", "off").Show(isNew, "on"),
            };
        }
    );
}

/// <summary>What a set brings: one thing has the whole place, several share it.</summary>
static class SetRewards
{
    /// <summary>In a row of the list; one more, and the last place says how many there are.</summary>
    public const int Places = 4;

    static readonly Vector2 size = RewardElements.SizeOf(isNamed: false);

    public static readonly Template<RewardListView> Element = new(
        "monsters/set-rewards",
        ui =>
        {
            ui.Place(Centre(size.X, size.Y));
            var things = ui.Child(Centre(size.X, size.Y), "Things");
            things.Add(new GridGroup { CellSize = size });
            var more = ui.Button(Spot(1, 0, size.X / 2, size.Y / 2), Colour.White with { A = 0 });
            more.Node.Active = false;
            return new()
            {
                rewardElement = RewardElements.Bare,
                rewardsContainer = things.Add(new LayoutGroupViewContainer()),
                moreRewardsButton = more,
                moreRewardsButtonText = more.Text(Fill, Skin.Text.Value.Sized(40).In(Skin.OnPaper)),
            };
        }
    );

    /// <summary>Makes room for as many as the list is to show.</summary>
    public static RewardListModel List(RewardListView list, IReadOnlyList<IPackElementModel> things)
    {
        int seen = list.maxRewardsSize < 0 ? things.Count : Math.Min(things.Count, list.maxRewardsSize),
            columns = Math.Max(1, (int)MathF.Ceiling(MathF.Sqrt(seen)));
        list.RewardElement = columns > 1 ? RewardElements.Shared : RewardElements.Bare;
        var grid = list.rewardsContainer.Node;
        grid.Get<GridGroup>()!.Columns = columns;
        grid.SetSize(size.X * columns, size.Y * ((seen + columns - 1) / columns));
        grid.Scale = new(1f / columns);
        return new(things);
    }
}

/// <summary>A set closely: its monsters, and all that it brings, also to the clan.</summary>
public sealed class MonsterContractDetailsController
    : BaseController<MonsterContractDetailsView, MonsterSpotContractModel, MonstersContext>
{
    readonly RewardListController rewards = new(),
        clanRewards = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        var forClan = Model.ClanThings;
        SetupChild(rewards, View.rewards, SetRewards.List(View.rewards, Model.Things));
        SetupChild(clanRewards, View.clanRewards, SetRewards.List(View.clanRewards, forClan));
        View.clan.Active = forClan.Count > 0;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.backButton.OnClick, Context.CloseDetailsView.Invoke);
    }

    void Show()
    {
        View.contractTitleText.Setup(Model.Content.ContractNamePhraselId);
        View.contractProgressText.Text = Phrasel.GetPhrasel(
            "monsters.of",
            Model.CurrentContractProgress,
            Model.MonstersInContract.Count
        );
        View.contractProgressBar.Value = Model.ProgressPercentage;
        View.claimed.Active = Model.IsClaimed;
        View.monsterTilesViewContainer.Setup(
            new TkUniformListAdapter<MonsterTileController, MonsterTileView, MonsterModel, MonstersContext>(
                this,
                MonsterTileView.Tile,
                Model.MonstersInContract.Values
            )
        );
    }
}

/// <inheritdoc cref="MonsterContractDetailsController"/>
public sealed class MonsterContractDetailsView : BaseView<MonsterSpotContractModel>, ILiesAbove
{
    public required TkButton backButton;
    public required PhraselText contractTitleText;
    public required Label contractProgressText;
    public required Bar contractProgressBar;
    public required ViewContainer monsterTilesViewContainer;
    public required RewardListView rewards;
    public required RewardListView clanRewards;
    public required Node clan;

    /// <summary>Lies on what it has brought already.</summary>
    public required Node claimed;

    void ILiesAbove.PutAway() => backButton.OnClick.Invoke();

    public static readonly Template<MonsterContractDetailsView> Page = new(
        "monsters/set-details",
        ui =>
        {
            ui.Place(Centre(848, 784));
            var bar = ui.Bar(Spot(0, 0, 330, 40).Inset(20, 0, 0, 50), Skin.Gold, isOnPaper: true);
            var clan = ui.Child(Spot(1, 0, 220, 146), "Clan");
            clan.Phrase(Bottom(34), Skin.Text.Small.Sized(26).In(Skin.OnPaper), "monsters.forClan");
            var clanRewards = clan.Put(SetRewards.Element, Spot(.5f, 1, 180, 200).Turn(.5f, 1).Up(10));
            var rewards = ui.Put(SetRewards.Element, Spot(.5f, 0, 180, 200).Turn(.5f, 0).Along(40).Up(-14));
            clanRewards.Node.Scale = new(.62f);
            rewards.Node.Scale = new(.8f);
            return new()
            {
                backButton = ui.RoundButton(Spot(0, 1, 70, 70), "back"),
                contractTitleText = ui.Phrase(Top(66).Inset(90, 0, 90, 0), Skin.Text.Title.Sized(52).In(Skin.OnPaper)),
                contractProgressBar = bar,
                contractProgressText = bar.Text(Fill, Skin.Text.Value.Sized(28).Edged()),
                monsterTilesViewContainer = MonsterTileView.Chart(ui, Fill.Inset(0, 84, 0, 150), 268, 6),
                rewards = rewards,
                clan = clan,
                clanRewards = clanRewards,
                claimed = ui.Icon(Spot(.5f, 0, 64, 64).Along(104).Up(4), "check").Node,
            };
        }
    );
}
