using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Shows a thing better than its icon does.</summary>
public abstract class BasePreviewElement<TModel> : BaseElement<TModel>
{
    public OrderedDelegate<TModel> PreviewClicked { get; } = new();
}

/// <summary>Decides whether a reward has a preview, and shows it.</summary>
public abstract class BasePreviewHandler : Component
{
    /// <summary>The slot keeps its ground behind the preview.</summary>
    public bool ShowBackground { get; init; } = true;

    /// <summary>The look of the slot while the preview is shown.</summary>
    public string StateName { get; init; } = "Regular";

    /// <summary>The preview was tapped.</summary>
    public OrderedDelegate PreviewClicked { get; } = new();

    public abstract bool Check(IPackElementModel reward);

    /// <summary>False, and nothing has changed, for a reward that this one does not show.</summary>
    public abstract bool TrySetup(IPackElementModel reward, Action? onSetup = null);
    public abstract void Reset();
}

/// <inheritdoc/>
public abstract class BasePreviewHandler<TElement, TModel> : BasePreviewHandler
    where TElement : BasePreviewElement<TModel>
{
    public required TElement previewElement;
    public bool disablePreviewElementOnReset = true;

    public override bool TrySetup(IPackElementModel reward, Action? onSetup = null)
    {
        if (!Check(reward))
            return false;
        previewElement.Node.Active = true;
        previewElement.Setup(GetModel(reward));
        previewElement.PreviewClicked.Add(OnPreviewClick);
        onSetup?.Invoke();
        return true;
    }

    public override void Reset()
    {
        if (disablePreviewElementOnReset)
            previewElement.Node.Active = false;
        previewElement.PreviewClicked.Remove(OnPreviewClick);
    }

    protected abstract TModel GetModel(IPackElementModel reward);

    protected virtual void OnPreviewClick(TModel model) => PreviewClicked.Invoke();
}

/// <summary>Shows rewards whose kind has a picture of its own, each made when a slot first needs it.</summary>
public sealed class RewardKindPreviewHandler : BasePreviewHandler
{
    readonly Dictionary<ITemplate, BasePreviewElement<IPackElementModel>> made = [];
    BasePreviewElement<IPackElementModel>? shown;

    public override bool Check(IPackElementModel reward) => PictureOf(reward) is not null;

    public override bool TrySetup(IPackElementModel reward, Action? onSetup = null)
    {
        if (PictureOf(reward) is not { } template)
            return false;
        if (!made.TryGetValue(template, out shown))
            made[template] = shown = (BasePreviewElement<IPackElementModel>)template.Make(this);
        shown.Node.Active = true;
        shown.Setup(reward);
        shown.PreviewClicked.Add(OnClick);
        onSetup?.Invoke();
        return true;
    }

    public override void Reset()
    {
        if (shown is null)
            return;
        shown.Node.Active = false;
        shown.PreviewClicked.Remove(OnClick);
    }

    static ITemplate? PictureOf(IPackElementModel reward) =>
        TextEmotePreviewElement.EmoteOf(reward) is not null
            ? TextEmotePreviewElement.Slot
            : LiveContent.GetRewardKind(reward.PackElement?.Type)?.Picture;

    void OnClick(IPackElementModel reward) => PreviewClicked.Invoke();
}

/// <summary>A lure before the colours of its rarity.</summary>
public sealed class LurePreviewElement : BasePreviewElement<LureModel>
{
    public required Box ground;
    public required LoadableImage lure;

    /// <summary>In place of a lure that nobody has seen yet; few ever need it.</summary>
    Label? secret;

    protected override void OnModelChanged(LureModel? oldModel, LureModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        ground.Ramp = Ground(Skin.Rarity(newModel.Content).Tone);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowLure);
    }

    void ShowLure()
    {
        lure.Node.Active = Model.IsUncovered;
        lure.Setup(Model.IsUncovered ? Model.LargeIcon?.ToDefaultEntry() : null);
        if (!Model.IsUncovered)
            secret ??= Node.Text(Fill, Skin.Text.Hero.Sized(110), "?");
        secret.Live?.Node.Active = !Model.IsUncovered;
    }

    /// <summary>Light from above.</summary>
    internal static Ramp Ground(Tone tone) => new((0, tone.Deep), (.45f, tone.Body), (1, tone.Light));
}

/// <summary>Shows lures; one in the dark stays there.</summary>
public sealed class LurePreviewHandler : BasePreviewHandler<LurePreviewElement, LureModel>
{
    public override bool Check(IPackElementModel reward) => reward is { IsLure: true, Lure: not null };

    protected override LureModel GetModel(IPackElementModel reward) => reward.Lure!;
}

/// <summary>A rod before the colour of the fish that it is made for.</summary>
public sealed class RodPreviewElement : BasePreviewElement<RodModel>
{
    public required Box backgroundGradient;
    public required Label starAmount;
    public required LoadableImage rodIcon;

    protected override void OnModelChanged(RodModel? oldModel, RodModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        backgroundGradient.Ramp = LurePreviewElement.Ground(Skin.Rarity(newModel).Tone);
        starAmount.Text = $"{newModel.Level}";
        rodIcon.Setup(newModel.Icon?.ToDefaultEntry());
    }
}

/// <summary>Shows rods that are known already.</summary>
public sealed class RodPreviewHandler : BasePreviewHandler<RodPreviewElement, RodModel>
{
    public override bool Check(IPackElementModel reward) => reward.Rod is not null;

    protected override RodModel GetModel(IPackElementModel reward) => reward.Rod!;
}
