using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>The card of a lure: its picture, level, rarity, copies towards the next level, and what holds it back.</summary>
public sealed class LureCardMainView : BaseUpdatableView<LureCardViewModel>
{
    const float AmountSeconds = 0.75f;

    public required CardParts Card { get; init; }
    public required LoadableImage FishIcon { get; init; }
    public required TkButton button;

    /// <summary>"Covered" hides the lure, "Hidden" darkens it.</summary>
    [States("Covered", "ReadyToUncover", "Hidden", "ReadyToFuse", "AllStars", "Basic")]
    public required TarnhookStateSwitch cardStatusStateSwitch;

    [States("None", "Equipped", "New")]
    public required TarnhookStateSwitch labelStateSwitch;

    [States("Locked", "Unlocked")]
    public required TarnhookStateSwitch lockedStateSwitch;

    /// <summary>Only the legends wear it.</summary>
    public required Node LegendaryElement { get; init; }

    /// <summary>What the player still needs for it.</summary>
    public required Label LockReasons { get; init; }

    /// <summary>Until it opens by itself.</summary>
    public required TimerTextCanvas LockTime { get; init; }

    /// <summary>Around a lure for something in the dark.</summary>
    public required Node Mystery { get; init; }

    /// <summary>Until when, and how often, the lure can be used.</summary>
    public required Node Limit { get; init; }
    public required Label LimitTitle { get; init; }
    public required TimerTextCanvas LimitTime { get; init; }
    public required Label LimitUses { get; init; }
    public required Sequence FuseEffect { get; init; }

    bool notifyOnEnable;
    Sequence? amountChange;

    public OrderedDelegate OnLureClick { get; } = new();

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        ForceRefresh();
    }

    /// <summary>Draws the card anew.</summary>
    public void ForceRefresh()
    {
        if (Model?.LureModel is not { } lure)
            return;
        Card.Show(Skin.Rarity(lure.Content));
        LegendaryElement.Active = lure.Rarity == LureRarity.LEGENDARY;
        Card.Title.Text = lure.IsUncovered ? lure.NameText : Phrasel.GetPhrasel("card.secret");
        Card.Level.Text = lure.ShowLevel.ToString(CultureInfo.CurrentCulture);
        Card.Level.Node.Parent!.Active = lure.ShowLevel > 0;
        FishIcon.Setup(lure.FishIcon?.ToDefaultEntry());
        ShowAmount(lure);
        ShowLabel();
        ShowStatus();
        var isPreview = Model.PreviewModeEnabled.Value;
        lockedStateSwitch.ChangeState(lure.IsActive || isPreview ? "Unlocked" : "Locked");
        LockReasons.Text = string.Join(
            '\n',
            lure.LureLock?.Locks.Select(each => each.Reason).Where(text => text.Length > 0) ?? []
        );
        var opens = lure.LureLock?.Locks.Find(each => each.End is not null)?.End;
        LockTime.Node.Active = opens is not null;
        if (opens is not null)
            LockTime.Setup(opens);
        Mystery.Active = lure.IsMysteriousLure;
        ShowLimit(lure, isPreview);
    }

    public void SetIsClickable(bool isClickable) => button.On = isClickable;

    /// <summary>The card is drawn anew when it is next seen.</summary>
    public void NotifyOnEnable() => notifyOnEnable = Model is not null;

    /// <summary>Shows another number of copies than the lure has.</summary>
    public void ForceProgressAmount(int amount)
    {
        if (Model is not { Goal: > 0 })
            return;
        ShowStatus(amount);
        ShowCopies(Model.FixedAmount(amount));
    }

    /// <summary>The same, as the bar runs there. A second one goes on from where the first is; both end.</summary>
    public async Task ForceProgressAmountWithAnimation(int amount)
    {
        // A fish from the dark has no next level: its cards are casts.
        var counted = Model?.LureModel
            is { IsMysteriousLure: true, IsUncovered: true, Limit.HasUseAmountLimit: true } own
            ? own
            : null;
        if (Model is not { Goal: > 0 } && counted is null)
            return;
        ShowStatus(amount);
        amountChange.Live?.Kill();
        var change = new Sequence(
            counted is { Limit.UseAmount: var uses }
                ? Step.Value(uses, uses + counted.GetUses(amount - counted.Amount), AmountSeconds, ShowUses)
                : Step.Value(Card.Copies.Value * Model!.Goal, Model.FixedAmount(amount), AmountSeconds, ShowCopies)
        );
        amountChange = Node.Add(change);
        await change.PlayAsync();
        if (!IsDestroyed && !change.IsDestroyed)
            Node.Remove(change);
    }

    public async Task PlayFuseAnimation()
    {
        Sound.PlaySoundEffect(SoundName.FUSION);
        await FuseEffect.PlayAsync();
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, OnLureClick.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.ForceActive, _ => ShowStatus());
        ModelObserver.Observe(Model.IsInShop, _ => ShowStatus());
        ModelObserver.Observe(Model.ShowAsNew, _ => ShowLabel());
        ModelObserver.Observe(Model.LureWindowContext, _ => ShowLabel());
        ModelObserver.Observe(Model.PreviewModeEnabled, _ => ShowLabel());
    }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        if (notifyOnEnable)
            ForceRefresh();
        notifyOnEnable = false;
    }

    protected override void WhenDisabled()
    {
        amountChange.Live?.Complete();
        FuseEffect.Complete();
        base.WhenDisabled();
    }

    void ShowAmount(LureModel lure)
    {
        var amount = Model.ProgressBarCardAmount;
        if (Model.Goal == 0)
        {
            Card.Copies.Value = 1;
            Card.Copies.Tone = Skin.Gold;
            Card.CopiesText.Text =
                lure.IsMysteriousLure || amount == 0 ? "" : amount.ToString(CultureInfo.CurrentCulture);
            return;
        }
        ShowCopies(amount);
    }

    void ShowCopies(float amount)
    {
        Card.Copies.Value = amount / Model.Goal;
        Card.CopiesText.Text = $"{(int)MathF.Round(amount)}/{Model.Goal}";
    }

    void ShowLabel()
    {
        var context = Model.LureWindowContext.Value;
        labelStateSwitch.ChangeState(
            !Model.PreviewModeEnabled.Value && context is LureWindowContext.OPEN_BOOSTER or LureWindowContext.BONANZA
                ? "None"
            : !Model.PreviewModeEnabled.Value && Model.LureModel is { IsEquipped: true } ? "Equipped"
            : Model.ShowAsNew.Value ? "New"
            : "None"
        );
    }

    void ShowStatus() => ShowStatus(Model.LureModel?.Amount ?? 0);

    /// <param name="copies">With which it may rise.</param>
    void ShowStatus(int copies)
    {
        if (Model.LureModel is not { } lure)
            return;
        var canRise = lure.GetUpgradeableStatus(copies) == UpgradeableStatus.UPGRADEABLE;
        if (Model.Goal > 0)
            Card.Copies.Tone = canRise ? Skin.Green : Skin.Blue;
        var isUsable = lure.IsAvailable || Model.IsInShop.Value || Model.ForceActive.Value;
        cardStatusStateSwitch.ChangeState(
            !lure.IsUncovered && canRise ? "ReadyToUncover"
            : !lure.IsUncovered ? "Covered"
            : !isUsable || !(lure.Limit.Usable || Model.ForceActive.Value) ? "Hidden"
            : canRise && CanPay(lure) ? "ReadyToFuse"
            : lure.Level == lure.MaxLevel ? "AllStars"
            : "Basic"
        );
    }

    /// <summary>An arrow at what he can't pay would tell nothing: in the long run all cards would wear it.</summary>
    static bool CanPay(LureModel lure) =>
        Game.Instance is not { } game
        || game.LureManager.GetUpgradePrice(lure) is not { } price
        || game.ShopManager.HasResources(price);

    void ShowLimit(LureModel lure, bool isPreview)
    {
        var limit = lure.Limit;
        // Under the cover it is only known for how long.
        Limit.Active = (lure.IsUncovered ? lure.IsLimited : limit.HasTimeLimit) && !isPreview;
        if (!Limit.Active)
            return;
        LimitTitle.Text = Phrasel.GetPhrasel(
            limit switch
            {
                { HasTimeLimit: true, UsabilityDisabledBecauseOfTimeLimit: false } => "lure_limit_time_usable",
                { HasTimeLimit: true, TimeToChangeUsability: not null } => "lure_limit_time_will_be_usable",
                { HasTimeLimit: true } => "lure_limit_time_will_was_usable",
                { UseAmount: > 0 } => "lure_limit_amount_full",
                _ => "lure_limit_amount_empty",
            }
        );
        LimitTime.Node.Active = limit is { HasTimeLimit: true, TimeToChangeUsability: not null };
        if (limit.TimeToChangeUsability is { } change)
            LimitTime.Setup(change);
        LimitUses.Node.Active = limit.HasUseAmountLimit && lure.IsUncovered;
        ShowUses(limit.UseAmount);
    }

    void ShowUses(float uses) => LimitUses.Text = Phrasel.Values.MultiplyConverter.Convert((int)MathF.Round(uses));
}
