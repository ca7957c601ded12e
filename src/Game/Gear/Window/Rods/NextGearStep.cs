using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>What brings more fish at a water next, and the way there.</summary>
public sealed record NextGearStep(string Text, ILoadEntry? Icon, Action Take) : IModel
{
    /// <summary>In two words, where it needs any.</summary>
    public string Why { get; init; } = "";
}

/// <summary>Finds it: first what is free, then what the player can pay, and when nothing is left to do, fishing.</summary>
public sealed class NextGearSteps(GearContext context, RodPanelModel panel)
{
    readonly Game game = context.Game;

    /// <summary>Fishes all lures with a better rod.</summary>
    public required Action<RodModel> UseRod { get; init; }

    /// <summary>Makes one rod out of several.</summary>
    public required Action Merge { get; init; }
    public required Func<bool> CanMerge { get; init; }

    FisheryModel Fishery => panel.Fishery;

    public NextGearStep? Find() => FindRod() ?? FindPerk() ?? FindSkill() ?? FindLure() ?? FindMerge() ?? GoFishing();

    static bool IsOpen(LockFeatureType feature) => !LockFeature.GetLockModel(feature).Locked;

    static NextGearStep Step(string key, string name, ILoadEntry? icon, Action take) =>
        new(Phrasel.GetPhrasel(key, name), icon, take);

    NextGearStep? FindRod() =>
        RodComparison.FindBetter(panel.Rods(), [.. Fishery.AvailableLures]) is { } better
            ? Step(
                better.IsInUse ? "gear.next.forAll"
                    : better.HasSameName ? "gear.next.sameRod"
                    : "gear.next.rod",
                better.Name,
                better.Rod.Icon?.ToDefaultEntry(),
                () => UseRod(better.Rod)
            ) with
            {
                // The name stands in its place.
                Why =
                    better.IsInUse || Fishery.AvailableLures.Count() < 2
                        ? better.Why
                        : Phrasel.GetPhrasel("gear.next.whyForAll", better.Why),
            }
            : null;

    NextGearStep? FindPerk() =>
        IsOpen(LockFeatureType.LICENCE_LOCK)
        && Fishery.ExtendedGearModel?.PerkSlots.Find(slot => slot.State == ExtendedGearPerkSlotState.EMPTY) is { } place
        && place.ExtendedGear.ContentItem.PerksShuffle.Shuffles.Any(way => ExtendedGearManager.IsFree(place, way))
            ? Step(
                "gear.next.perk",
                "",
                LoadEntry.CreateFromResource("icons/medal"),
                () => MainThread.Forget(DrawPerk(place))
            ) with
            {
                Why = GearWindowPerkBaseModel.Of(place, game)?.Lender ?? "",
            }
            : null;

    async Task DrawPerk(ExtendedGearPerkSlotModel place)
    {
        await game.ExtendedGearManager.DrawAvailablePerks(place);
        game.GameStateMachine.ChangeState<ExtendedGearWindowConfirmPopupState, ExtendedGearPerkSlotModel>(place);
    }

    NextGearStep? FindSkill() =>
        IsOpen(LockFeatureType.SKILL_TREE_LOCK)
        && game.SkillTreeManager.GetSkillTreeForFishery(Fishery.Id)
            is { CurrentStatus: SkillTreeModel.Status.Active } tree
        && tree.AllSkills.FirstOrDefault(skill => skill.CanGrow) is { } next
            ? Step(
                "gear.next.skill",
                Phrasel.GetPhrasel(next.Name),
                next.Icon?.ToDefaultEntry(),
                () =>
                {
                    tree.Select(next);
                    panel.OpenPage(GearPanelType.SKILL_TREE);
                }
            )
            : null;

    /// <summary>The one on the line, or else the rarest.</summary>
    NextGearStep? FindLure() =>
        Fishery
            .AvailableLures.Where(game.LureManager.CanUpgrade)
            .OrderByDescending(lure => lure.IsEquipped)
            .ThenByDescending(lure => lure.Rarity)
            .FirstOrDefault()
            is { } lure
            ? Step(
                "gear.next.lure",
                lure.NameText,
                lure.LargeIcon?.ToDefaultEntry(),
                () =>
                    game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(
                        new(lure, CheckFreeUpgrade: true)
                    )
            )
            : null;

    NextGearStep? FindMerge() =>
        CanMerge() ? Step("gear.next.merge", "", LoadEntry.CreateFromResource("icons/rod"), Merge) : null;

    NextGearStep? GoFishing()
    {
        var onLine = game.PlayerManager.Player.Equipment.LureModel;
        var lure = onLine?.Fishery?.Id == Fishery.Id ? onLine : Fishery.AvailableLures.MaxBy(each => each.Rarity);
        return lure is null
            ? null
            : Step(
                "gear.next.fish",
                "",
                LoadEntry.CreateFromResource("icons/cast"),
                () => game.LureManager.GoFishing(lure)
            );
    }
}

/// <summary>The answer to the question with which everybody opens this window.</summary>
public sealed class NextGearStepElement : BaseElement<NextGearStep>
{
    public required LoadableImage icon;
    public required Label stepText;
    public required Label whyText;
    public required TkButton button;

    static readonly At room = Fill.Inset(100, 0, 70, 4);

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Model.Take());
    }

    protected override void OnModelChanged(NextGearStep? oldModel, NextGearStep newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Icon);
        if (stepText.Text != newModel.Text)
            button.BeginAnew();
        stepText.Text = newModel.Text;
        whyText.Text = newModel.Why;
        stepText.Node.Place(newModel.Why.Length == 0 ? room : room.Inset(100, 4, 70, 34));
    }

    public static readonly Template<NextGearStepElement> Strip = new(
        "gear/next-step",
        ui =>
        {
            ui.Place(Centre(680, 84));
            var button = ui.Button(Fill, Skin.Green).AsMain();
            button.Icon(Right(42).High(42).Along(-18), "right");
            return new()
            {
                button = button,
                icon = button.Image(Left(72).High(72).Along(18).Up(2)),
                stepText = button.Text(room, Skin.Text.Button.Sized(36).Edged(Skin.Green.Deep)),
                whyText = button.Text(
                    Bottom(32).Inset(100, 0, 70, 0).Up(10),
                    Skin.Text.Small.Sized(26).Edged(Skin.Green.Deep)
                ),
            };
        }
    )
    {
        Example = view =>
            view.Setup(
                new("Next: use Coral Queen", LoadEntry.CreateFromResource("icons/rod"), () => { })
                {
                    Why = "Heavier fish",
                }
            ),
    };
}
