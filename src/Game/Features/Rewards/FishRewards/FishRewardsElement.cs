using System.Globalization;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Switches;
using Tarnhook.Ui.Toolkit;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Rewards;

/// <summary>Something that a fish brings besides its price: picture, name and number.</summary>
public sealed class FishRewardElement : BaseElement<FishRewardModel>
{
    public required IconElementCanvas icon;
    public required Label nameText;
    public required Label amountText;

    /// <summary>How many of a limited one have been given, out of all.</summary>
    public required Label limitText;

    /// <summary>Dark until a catch has brought it.</summary>
    public required ToggleStateSwitch activeTrigger;

    public static readonly Template<FishRewardElement> Element = new(
        "rewards/of-fish",
        ui =>
        {
            ui.Place(Centre(330, 104));
            var dim = ui.Add(new CanvasGroup { BlocksPointer = false });
            return new()
            {
                icon = ui.IconElement(Left(96).High(96)),
                nameText = ui.Text(Top(40).Inset(108, 10, 0, 0), Skin.Text.Label.Sized(28).ToLeft),
                amountText = ui.Text(Top(50).Inset(108, 46, 0, 0), Skin.Text.Heading.Sized(42).ToLeft),
                limitText = ui.Text(Spot(0, 0, 96, 36), Skin.Text.Value.Sized(28).Edged()),
                activeTrigger = ui.Add(new ToggleStateSwitch())
                    .Set(dim, d => d.Alpha, (d, alpha) => d.Alpha = alpha, null, .5f, (Toggle.ON, 1)),
            };
        }
    );

    protected override void OnModelChanged(FishRewardModel? oldModel, FishRewardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var thing = ModelHandlers.PackModelHandlerInstance.Convert(newModel.PackElement);
        icon.Setup(thing.IconModel);
        nameText.Text = Phrasel.GetPhrasel(newModel.TooltipPhrasel);
        // Where that only tells how the fish has come by it. A single thing speaks for itself then.
        var what = thing.TranslationId is { } id && id != newModel.TooltipPhrasel ? Phrasel.GetPhrasel(id) : "";
        var amount = newModel.PackElement.TotalAmount * Math.Max(1, newModel.CountGiven);
        var times =
            what.Length == 0 && thing.Lure is not null ? Phrasel.GetPhrasel("packs.count.lures", amount)
            : amount > (what.Length > 0 ? 1 : 0)
                ? Phrasel.Values.AmountConverter.Convert(amount.ToString("N0", CultureInfo.CurrentCulture))
            : "";
        amountText.Text = $"{what} {times}".Trim();
        limitText.Text = newModel.Limit is { } limit ? $"{limit - newModel.Left}/{limit}" : "";
        activeTrigger.Switch(newModel.CountGiven > 0);
    }
}

/// <summary>All of them side by side.</summary>
public sealed class FishRewardsElement : BaseElement<FishRewardsModel>
{
    readonly List<FishRewardElement> elements = [];

    protected override void OnModelChanged(FishRewardsModel? oldModel, FishRewardsModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var rewards = newModel.ToList();
        elements.EnsureElementsCount(FishRewardElement.Element, Node, rewards.Count);
        for (var i = 0; i < rewards.Count; i++)
            elements[i].Setup(rewards[i]);
    }
}
