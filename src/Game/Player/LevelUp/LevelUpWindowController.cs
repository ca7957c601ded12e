using System.Globalization;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Player;

/// <inheritdoc cref="LevelUpWindowState"/>
public sealed class LevelUpWindowController
    : BaseMainController<LevelUpWindowView, LevelUpModel, LevelUpWindowViewModel, LevelUpWindowContext>
{
    RewardListController rewardListController = null!;
    RewardHandOver? handOver;

    /// <summary>Once; the window closes when everything is the player's.</summary>
    public void Claim() => handOver?.Begin(View.rewardListView.PlayClaimAnimation, View.FadeOut);

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        rewardListController = new();
    }

    protected override LevelUpWindowViewModel CreateViewModel()
    {
        var features = Context.Game.LockFeatureManager.GetUnLockedFeaturesByPlayerLevel(Model.Level).ToList();
        // The water that has just opened, or the one that the player is heading for.
        var water = Context.Game.FisheryManager.FisheryModels.Find(each => each.MinimalLevel >= Model.Level);
        var isOpen = water?.MinimalLevel == Model.Level;
        var isWater = water is not null && (isOpen || features.Count == 0);
        return new()
        {
            LevelText = Model.Level.ToString(CultureInfo.CurrentCulture),
            HeroName =
                isWater && isOpen ? water!.ContentItem.Name ?? ""
                : isWater || features.Count == 0 ? Phrasel.GetPhrasel("levelUp.title")
                : Phrasel.GetPhrasel(LevelUpFeatureElement.NameOf(features[0])),
            Hero =
                isWater ? water!.SmallIcon?.ToDefaultEntry()
                : features.Count > 0
                    ? LoadEntry.CreateFromResource($"icons/{LevelUpFeatureElement.IconOf(features[0].Type)}")
                : LoadEntry.CreateFromResource("icons/star"),
            IsHeroPale = isWater && !isOpen,
            NextWater =
                water is null ? ""
                : isOpen ? Phrasel.GetPhrasel("levelUp.water", water.ContentItem.Name)
                : Phrasel.GetPhrasel("levelUp.next", water.ContentItem.Name, water.MinimalLevel),
            Features = isWater ? features : [.. features.Skip(1)],
        };
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        handOver = new(
            Context.Game.RewardManager,
            Model.Reward,
            () => Status == Status.Active,
            Context.GoBackToPreviousState
        );
        Winnings.Fit(View.rewardListView, Model.Reward?.Summary.Items.Count ?? 0);
        SetupChild(
            rewardListController,
            View.rewardListView,
            Model.Reward is { } reward
                ? RewardListModel.CreateFromClaimableRewardModel(reward)
                : RewardListModel.EMPTY_REWARD_LIST
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Claimed, Claim);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.PlaySoundEffect(SoundName.LEVEL_UP);
        Winnings.Appear(View.rewardListView, after: .6f);
    }

    protected override void OnReleaseState()
    {
        handOver?.End();
        base.OnReleaseState();
    }
}

/// <inheritdoc cref="LevelUpWindowState"/>
public sealed class LevelUpWindowView : BaseMainView<LevelUpWindowViewModel>
{
    public required Label Title { get; init; }
    public required LoadableImage Hero { get; init; }
    public required Label levelText;
    public required Label nextWaterText;
    public required ViewContainer featuresContainer;
    public required RewardListView rewardListView;
    public required TkButton claimButton;
    public required Node Everything { get; init; }

    public OrderedDelegate Claimed { get; } = new();

    /// <summary>Makes room for the packs.</summary>
    public void FadeOut() => Sequence.Run(Everything, Step.Fade(Everything, 0, .2f));

    protected override void OnModelChanged(LevelUpWindowViewModel? oldModel, LevelUpWindowViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Title.Text = newModel.HeroName;
        Hero.Setup(newModel.Hero);
        Hero.Component!.Tint = Colour.White with { A = newModel.IsHeroPale ? .5f : 1 };
        levelText.Text = newModel.LevelText;
        nextWaterText.Text = newModel.NextWater;
        featuresContainer.Setup(
            new TkUniformListAdapter<LockFeatureModel>(LevelUpFeatureElement.Row, newModel.Features)
        );
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, Claimed.Invoke);
    }
}
