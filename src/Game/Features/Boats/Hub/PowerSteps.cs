using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Boats;

/// <summary>What a step of power brings, as rewards are shown.</summary>
static class FisheryPowerRewards
{
    public static IEnumerable<IPackElementModel> Of(FisheryPowerLevelModel level) =>
        level.Rewards.Select(Of).OfType<IPackElementModel>();

    static IPackElementModel? Of(FisheryPowerLevelRewardModel reward) =>
        reward.RewardType switch
        {
            FisheryPowerLevelRewardType.SimpleReward => First(LiveContent.GetReward(reward.RewardId)),
            FisheryPowerLevelRewardType.LicenceSlotUnlock => FixedRewardModel.LicenceSlotUnlock(),
            FisheryPowerLevelRewardType.SkillLevelUnlock => reward.SkillLevel == 1
                ? FixedRewardModel.BoatSkillLevelUnlock()
                : FixedRewardModel.BoatSkillLevelUpgrade(),
            FisheryPowerLevelRewardType.ClanWallReward => ForClan(
                First(LiveContent.GetClanWallReward(reward.RewardId)?.Reward)
            ),
            _ => FixedRewardModel.InstantCatchCapIncrease(),
        };

    static IPackElementModel? First(RewardContentModel? reward) =>
        reward is null ? null : ModelHandlers.PackModelHandlerInstance.Convert(reward).FirstOrDefault();

    static IPackElementModel? ForClan(IPackElementModel? gift)
    {
        gift?.SetClanReward(true);
        return gift;
    }
}

/// <summary>All steps on a rope, with what the next ones bring. A press tells the rest.</summary>
public sealed class PowerStepsElement : BaseElement<FisheryPowerModel>
{
    public const int Most = 10;
    const float Distance = 108,
        Length = 1090;

    public required TkButton button;
    public required IReadOnlyList<PowerStep> steps;
    public required Box reached;

    public sealed record PowerStep(Picture Ahead, Picture Reached, Label Number, IconElementCanvas Present);

    public static readonly Template<PowerStepsElement> Rope = new(
        "boats/steps",
        ui =>
        {
            ui.Place(Centre(Length, 130));
            ui.Rope(Top(11).Inset(0, 32, 0, 0));
            var reached = ui.Box(Spot(0, 1, 10, 7).Turn(0, .5f).Inset(0, 34, 0, 0), Skin.Green.Light);
            List<PowerStep> steps = [];
            for (int i = 0; i < Most; i++)
            {
                var place = ui.Child(Spot(0, 1, 76, 76).Inset(22 + i * Distance, 0, 0, 0), "Step");
                steps.Add(
                    new(
                        place.Picture(Fill, "ui/step-float"),
                        place.Picture(Fill, "ui/step-float-reached"),
                        place.Text(Bottom(44).Up(4), Skin.Text.Value.Sized(28).In(Skin.OnPaper)),
                        place.IconElement(Bottom(54).Inset(11, 0, 11, 0).Up(-56))
                    )
                );
            }
            return new()
            {
                steps = steps,
                reached = reached,
                button = ui.Button(Fill, Colour.White with { A = 0 }),
            };
        }
    );

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Status, Show);
    }

    void Show()
    {
        var levels = Model.Levels;
        // How many are reached: their numbers may begin or go on as they like.
        int now = levels.GetNextLevelIndex(false),
            // Of a longer rope the part around the player.
            first = Math.Clamp(now - Most / 2, 0, Math.Max(0, levels.Levels.Count - Most));
        foreach (var (i, step) in steps.Index())
        {
            var level = levels.Levels.ElementAtOrDefault(first + i);
            step.Number.Node.Parent!.Active = level is not null;
            if (level is null)
                continue;
            int number = first + i + 1;
            step.Reached.Node.Active = number <= now;
            step.Ahead.Node.Active = step.Present.Node.Active = number > now;
            step.Number.Text = $"{level.Level}";
            step.Number.Node.Parent.Scale = new(number == now ? 1.25f : 1);
            if (number > now)
                step.Present.Setup(FisheryPowerRewards.Of(level).FirstOrDefault()?.IconModel);
        }
        float way = now - first - 1 + levels.GetProgress(Model.Status.CurrentScore);
        // Who has reached the last one has the whole rope.
        reached.Node.SetSize(Math.Clamp(60 + Distance * way, 0, Length), null);
    }
}

/// <summary>All steps of power in a water, with their presents.</summary>
public sealed class FisheryPowerThresholdsWindowState
    : BaseWindowState<
        FisheryPowerThresholdsWindowState,
        FisheryPowerThresholdsWindowController,
        FisheryPowerThresholdsWindowView,
        FisheryPowerModel,
        TarnhookContext
    >;

/// <inheritdoc cref="FisheryPowerThresholdsWindowState"/>
public sealed class FisheryPowerThresholdsWindowController
    : BaseMainController<FisheryPowerThresholdsWindowView, FisheryPowerModel, TarnhookContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        Context.Game.BoatManager.Model.TryGetForFishery(Model.FisheryId, out var boat);
        LiveContent.TryGetBoatForFishery(Model.FisheryId, out var content);
        List<FisheryPowerThresholdModel> steps =
        [
            .. FisheryPowerThresholdModel
                .Of(Model.Levels)
                .Select(step =>
                    step with
                    {
                        Parts = Parts(
                            content?.Levels.Values.FirstOrDefault(level =>
                                level.RequiredFisheryPower == step.LevelModel.Level
                            ),
                            boat
                        ),
                    }
                ),
        ];
        View.thresholds.Setup(
            new TkUniformListAdapter<FisheryPowerThresholdModel>(
                FisheryPowerThresholdView.Element,
                steps.SkipLast(1)
            ).WithAction(element => ((FisheryPowerThresholdView)element).RewardClicked = Explain)
        );
        View.anchor.MoveToElementImmediately(Math.Max(0, Model.Levels.GetNextLevelIndex(true) - 1));
        // However many there are, what waits at the end is always in sight.
        View.lastThreshold.Node.Parent!.Active = steps.Count > 0;
        View.lastThreshold.RewardClicked = Explain;
        if (steps.Count > 0)
            View.lastThreshold.Setup(steps[^1]);
    }

    /// <summary>Those to choose from, and afterwards the one that was built.</summary>
    static IReadOnlyList<BoatPartContentModel> Parts(BoatLevelContentModel? level, BoatModel? boat) =>
        level is null ? []
        : level.Parts.FirstOrDefault(part => boat?.Parts.Contains(part.Id) == true) is { } built ? [built]
        : level.Parts;

    void Explain(RewardData reward) => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess);
}

/// <inheritdoc cref="FisheryPowerThresholdsWindowState"/>
public sealed class FisheryPowerThresholdsWindowView : TkMainView<FisheryPowerModel>
{
    public required ViewContainer thresholds;
    public required ViewContainerAnchor anchor;

    /// <summary>The grand prize.</summary>
    public required FisheryPowerThresholdView lastThreshold;

    [Window(typeof(FisheryPowerThresholdsWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<FisheryPowerThresholdsWindowView> Window = new(
        "boats/thresholds",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1740, 790), "boats.steps", closesOutside: true, face: Ground.Water);
            const float End = 230;
            var end = popup.Child(Right(End).Inset(0, 150, 24, 90), "End");
            end.Rays(Centre(430, 430).Up(100));
            end.Rope(Bottom(14).Inset(-14, 0, 60, 0).Up(187));
            var list = popup.List(Fill.Inset(30, 150, 24 + End, 90), Flow.Right(0).InMiddle());
            var last = end.Put(
                FisheryPowerThresholdView.Element,
                Bottom(FisheryPowerThresholdView.Height).Wide(182).Up(5)
            );
            popup.Says(Bottom(40).Inset(40, 0, 40, 0).Up(38), Skin.Text.Body.Edged(), "boats.steps.parts");
            foreach (var reward in last.rewards.Take(1))
                reward.Node.Scale = new(1.2f);
            return new()
            {
                closeButton = popup.Close,
                thresholds = list,
                lastThreshold = last,
                anchor = list.Node.Add(new ViewContainerAnchor { Container = list }),
            };
        }
    )
    {
        Open = Examples.Window<FisheryPowerThresholdsWindowState, FisheryPowerModel>(game =>
            game.FisheryPowerManager.Model.GetFisheryPower("lake")!
        ),
    };
}

/// <param name="Way">So far the player has come from the step before it, from 0 to 1.</param>
public sealed record FisheryPowerThresholdModel(FisheryPowerLevelModel LevelModel, bool IsFirst, float Way) : IModel
{
    /// <summary>What it brings for the boat.</summary>
    public IReadOnlyList<BoatPartContentModel> Parts { get; init; } = [];

    public bool IsCompleted => Way >= 1;

    public static IEnumerable<FisheryPowerThresholdModel> Of(FisheryPowerLevelsModel levels)
    {
        long before = 0;
        foreach (var (i, level) in levels.LevelsWithReward.Index())
        {
            long length = level.Threshold - before;
            yield return new(
                level,
                i == 0,
                levels.HighestScore >= level.Threshold ? 1
                    : length > 0 ? Math.Max(0, (levels.HighestScore - before) / (float)length)
                    : 0
            );
            before = level.Threshold;
        }
    }
}

/// <summary>A step with its presents; each tells what it is.</summary>
public sealed class FisheryPowerThresholdView : BaseElement<FisheryPowerThresholdModel>
{
    /// <summary>Between two floats.</summary>
    const float RopeLength = 92;

    /// <summary>Below the rope hang the parts of the boat.</summary>
    const float PartsHeight = 110;
    public const float Height = 430 + PartsHeight;

    public required IReadOnlyList<CompositeRewardElement> rewards;
    public required PanelFace partsSheet;
    public required IReadOnlyList<LoadableImage> parts;
    public required Label levelText;
    public required Label pointsText;

    /// <summary>On the rope, from the float before it to its own.</summary>
    public required Box way;

    [States("on", "off")]
    public required TarnhookStateSwitch isCompletedStateSwitch;

    /// <summary>Where a step also brings something to the player's clan.</summary>
    [States("on", "off")]
    public required TarnhookStateSwitch showClanWallLabelStateSwitch;

    public Action<RewardData>? RewardClicked { get; set; }

    public static readonly Template<FisheryPowerThresholdView> Element = new(
        "boats/threshold",
        ui =>
        {
            ui.Place(Centre(182, Height));
            var step = ui.Child(Fill.Inset(0, 0, 0, PartsHeight), "Step");
            step.Rope(Bottom(14).Inset(-8, 0, -8, 0).Up(72));
            var sheet = ui.Panel(Bottom(90).Inset(6, 0, 6, 0).Up(4), Skin.Sheet with { Radius = 18 });
            var way = step.Box(Spot(0, 0, RopeLength, 8).Turn(0, .5f).Up(79), Skin.Green.Light);
            way.CatchesPointer = false;
            var ahead = step.Picture(Spot(.5f, 0, 92, 92).Up(34), "ui/step-float");
            var reached = step.Picture(Spot(.5f, 0, 92, 92).Up(34), "ui/step-float-reached");
            ahead.CatchesPointer = reached.CatchesPointer = false;
            CompositeRewardElement[] rewards =
            [
                step.Put(RewardElements.Bare, Spot(.5f, 0, 180, 200).Up(132)),
                step.Put(RewardElements.Bare, Spot(.5f, 0, 180, 200).Up(262)),
                step.Put(RewardElements.Bare, Spot(.5f, 0, 180, 200).Up(262)),
            ];
            var tick = step.Icon(Spot(1, 0, 54, 54).Along(-14).Up(280), "check");
            var clan = step.Says(Bottom(30).Inset(4, 0, 4, 0).Up(398), Skin.Text.Small.Edged(), "boats.forClan");
            return new()
            {
                rewards = rewards,
                partsSheet = sheet,
                parts = [.. Enumerable.Range(0, 2).Select(_ => sheet.Image(Centre(74, 74)))],
                way = way,
                levelText = step.Text(Spot(.5f, 0, 80, 50).Up(45), Skin.Text.Value.Sized(32).In(Skin.OnPaper)),
                pointsText = step.Text(Bottom(30).Inset(4, 0, 4, 0), Skin.Text.Small.Edged()),
                isCompletedStateSwitch = ui.Switch("on", "off").Show(tick, "on").Show(reached, "on").Show(ahead, "off"),
                showClanWallLabelStateSwitch = ui.Child(Fill, "Clan").Switch("on", "off").Show(clan, "on"),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        foreach (var reward in rewards)
            Listen(reward.RewardClicked, () => RewardClicked?.Invoke(new(reward.Node, reward.Model)));
    }

    protected override void OnModelChanged(FisheryPowerThresholdModel? oldModel, FisheryPowerThresholdModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var level = newModel.LevelModel;
        var brings = FisheryPowerRewards.Of(level).ToList();
        foreach (var (i, element) in rewards.Index())
        {
            element.Node.Active = i < brings.Count;
            if (i < brings.Count)
                element.Setup(brings[i]);
        }
        // Two more share the place above the first one.
        var isFull = brings.Count > 2;
        foreach (var (i, element) in rewards.Skip(1).Index())
        {
            element.Node.Scale = new(isFull ? .48f : .7f);
            element.Node.AnchoredPosition = element.Node.AnchoredPosition with { X = isFull ? 90 * i - 45 : 0 };
        }
        partsSheet.Node.Active = newModel.Parts.Count > 0;
        foreach (var (i, part) in parts.Index())
        {
            part.Node.Active = i < newModel.Parts.Count;
            if (part.Node.Active)
                part.Setup(newModel.Parts[i].Icon?.ToDefaultEntry());
            part.Node.AnchoredPosition = part.Node.AnchoredPosition with
            {
                X = newModel.Parts.Count > 1 ? 80 * i - 40 : 0,
            };
        }
        levelText.Text = $"{level.Level}";
        pointsText.Text = Localization.Phrasel.GetPhrasel("boats.points", $"{level.Threshold:N0}");
        // The first float has half a rope before it.
        var length = newModel.IsFirst ? RopeLength / 2 : RopeLength;
        way.Node.SetSize(length * newModel.Way, null);
        way.Node.Onward = RopeLength / 2 - length;
        isCompletedStateSwitch.Show(newModel.IsCompleted);
        showClanWallLabelStateSwitch.Show(level.HasClanRewards);
    }
}
