using Tarnhook.Features.Rewards;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A rod with its name and water, where there is room for a whole card.</summary>
public sealed class RodCardPreviewElement : BasePreviewElement<RodModel>
{
    public required RodCardElement rodCardElement;
    public required TkButton button;
    public bool forceShowRodName;

    public static readonly Template<RodCardPreviewElement> Card = new(
        "shared/rod-card-preview",
        ui =>
        {
            ui.Place(Centre(260, 310));
            var card = ui.Put(RodCards.Normal, Fill);
            var press = ui.Button(Fill, Colour.White with { A = 0 });
            return new() { rodCardElement = card, button = press };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => PreviewClicked.Invoke(Model));
    }

    protected override void OnModelChanged(RodModel? oldModel, RodModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (forceShowRodName)
            rodCardElement.EnableRodName(true);
        rodCardElement.Setup(newModel);
    }
}

/// <summary>Shows rods as cards.</summary>
public sealed class RodCardPreviewHandler : BasePreviewHandler<RodCardPreviewElement, RodModel>
{
    public override bool Check(IPackElementModel reward) => reward is { IsRod: true, Rod: not null };

    protected override RodModel GetModel(IPackElementModel reward) => reward.Rod!;
}

/// <summary>Shows lures as cards.</summary>
public sealed class LureCardPreviewHandler : BasePreviewHandler<LureCardPreviewProxyElement, LureModel>
{
    public override bool Check(IPackElementModel reward) => reward.Lure is not null;

    protected override LureModel GetModel(IPackElementModel reward) => reward.Lure!;
}
