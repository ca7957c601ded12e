using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>What makes fish heavier, for those who ask beside a small one.</summary>
public sealed class HowToGetBiggerFishWindowState
    : BaseWindowState<
        HowToGetBiggerFishWindowState,
        HowToGetBiggerFishController,
        HowToGetBiggerFishWindow,
        HowToGetBiggerFishModel,
        TarnhookContext
    >;

public sealed record HowToGetBiggerFishModel : IModel;

/// <inheritdoc cref="HowToGetBiggerFishWindowState"/>
public sealed class HowToGetBiggerFishController
    : BaseMainController<HowToGetBiggerFishWindow, HowToGetBiggerFishModel, TarnhookContext>;

/// <inheritdoc cref="HowToGetBiggerFishWindowState"/>
public sealed class HowToGetBiggerFishWindow : TkMainView<HowToGetBiggerFishModel>
{
    const float LineHeight = 122;

    /// <summary>Only for those who can have it.</summary>
    public required Node scent;

    [Window(typeof(HowToGetBiggerFishWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<HowToGetBiggerFishWindow> Window = new(
        "fight/advice",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1060, 558), "fight.advice", thing: "weight");
            Advise(popup, 0, "up", "fight.advice.lure");
            Advise(popup, 1, "rod", "fight.advice.rod");
            return new()
            {
                closeButton = popup.Close.AsMain(),
                scent = Advise(popup, 2, "weight", "fight.advice.scent"),
            };
        }
    )
    {
        Open = Examples.Window<HowToGetBiggerFishWindowState, HowToGetBiggerFishModel>(_ => new()),
    };

    static Node Advise(PopupPanel popup, int line, string icon, string key)
    {
        var well = popup.Panel(Top(LineHeight - 12).Inset(44, 114 + line * LineHeight, 44, 0), Skin.Well);
        well.Icon(Left(72).High(72).Along(24), icon);
        well.Says(Fill.Inset(126, 6, 24, 6), Skin.Text.Body.Sized(32).ToLeft, key);
        return well;
    }

    protected override void OnModelChanged(HowToGetBiggerFishModel? oldModel, HowToGetBiggerFishModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        scent.Active = !LockFeature.GetLockModel(LockFeatureType.BUFF_WEIGHT).Locked;
    }
}
