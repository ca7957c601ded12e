using Tarnhook.Features.Vip;
using Tarnhook.Localization;

namespace Tarnhook.Ui.Shared;

/// <summary>What a price shows at the moment.</summary>
public sealed class PriceViewModel : UpdatableModel
{
    public UpdatableModel<string?> Amount { get; } = new(null);
    public UpdatableModel<ILoadEntry?> Icon { get; } = new(null);

    /// <summary>The resource whose icon is shown.</summary>
    public UpdatableModel<string?> Id { get; } = new(null);

    /// <summary>"on" while the player can pay.</summary>
    public UpdatableModel<string> EnoughResourcesState { get; } = new(TarnhookStateSwitch.On);
    public UpdatableModel<bool> IsInApp { get; } = new(false);

    /// <summary>What paying brings a guest of honour.</summary>
    public UpdatableModel<int> VipPoints { get; } = new(0);
    public UpdatableModel<bool> IsFree { get; } = new(false);
}

/// <summary>An amount with the icon of its resource. It turns red when the player has less.</summary>
public sealed class PriceView : BaseUpdatableView<PriceViewModel>
{
    public required Label amountText;

    /// <summary>1500 is shown as 1.5K.</summary>
    public bool roundAmount = true;
    public required LoadableImage icon;
    public Sequence? pulseAnimation;

    /// <summary>Only prices in money have them.</summary>
    public VipPointsElement? vipPoints;

    [States("on", "off")]
    public TarnhookStateSwitch? enoughResourcesStateSwitch;

    [States("on", "off")]
    public TarnhookStateSwitch? forFreeStateSwitch;

    PhraselText? word;

    public bool RoundAmount => roundAmount;

    /// <summary>Says before the amount what it is paid for: <c>button.Put(Prices.OnButton, Fill).For("shop.buy")</c>.</summary>
    public PriceView For(string key)
    {
        word = this.Phrase(At.Fill, amountText.Style, key);
        word.Node.SiblingIndex = 0;
        return this;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Amount, text => amountText.Text = text ?? "");
        ModelObserver.Observe(Model.Icon, icon.Setup);
        ModelObserver.Observe(Model.IsInApp, _ => ShowIcon());
        if (vipPoints.Live is { } element)
            ModelObserver.Observe(
                Model.VipPoints,
                points =>
                {
                    element.Node.Parent!.Active = points > 0;
                    element.SetText($"+{points}");
                }
            );
        ModelObserver.Observe(
            Model.IsFree,
            free =>
            {
                ShowIcon();
                forFreeStateSwitch.Live?.ChangeState(TarnhookStateSwitch.Get(free));
                Prices.PulseIfFree(pulseAnimation, free);
            }
        );
        if (enoughResourcesStateSwitch.Live is { } enough)
            ModelObserver.Observe(Model.EnoughResourcesState, enough.ChangeState);
    }

    void ShowIcon()
    {
        icon.Node.Active = !Model.IsInApp.Value && !Model.IsFree.Value;
        word?.Node.Active = !Model.IsFree.Value;
    }
}
