using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Covers what is not open yet, and says when it will be.</summary>
public sealed class LockFeatureBlende : BaseElement<ILockFeatureModel>
{
    /// <summary>With <c>CUSTOM</c>, whoever owns it sets it up.</summary>
    public LockFeatureType type;

    [States("on", "off")]
    public required StateSwitchPro stateSwitch;
    public required Label hintText;

    public static readonly Template<LockFeatureBlende> Cover = new(
        "shared/feature-cover",
        ui =>
        {
            var cover = ui.Box(Fill, Skin.Locked);
            cover.Radius = 26;
            cover.Icon(Centre(110, 110).Up(44), "lock");
            return new()
            {
                type = LockFeatureType.CUSTOM,
                stateSwitch = ui.Switch("on", "off").Show(cover, "on"),
                hintText = cover.Text(Centre(560, 120).Up(-70), Skin.Text.Body.Edged()),
            };
        }
    );

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (type != LockFeatureType.CUSTOM)
            Setup(LockFeature.GetLockModel(type));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        type = Model.Type;
        stateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.Locked));
        hintText.Text = Phrasel.GetPhrasel(Model.Hint, Model.UnlockValue);
    }
}
