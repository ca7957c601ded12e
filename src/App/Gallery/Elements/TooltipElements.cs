using Tarnhook.Engine;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Mvc;
using Tarnhook.Framework.Root;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class TooltipElements
{
    public static void Build(Node sheet)
    {
        var positions = Enum.GetValues<TooltipPosition>();
        for (int i = 0; i < positions.Length; i++)
        {
            // Targets stand where the tooltip that is asked for has room.
            float x = i < 6 ? .5f : 7 - i,
                y = i < 3 ? 0
                : i < 6 ? 1
                : .5f;
            var own = sheet.Child(Spot(i % 3 / 2f, 1, 500, 290).Up(-i / 3 * 310));
            var target = own.RoundButton(Spot(x, y, 76, 76), "info");
            var model = TooltipModel.CreateWithTitleAndText(
                target,
                "album.inPacks",
                true,
                positions[i].ToString(),
                false,
                positions[i]
            );
            model.PreferredWidth = 220;
            own.Put(Tooltips.Tooltip, Fill).Setup(model).ShowTooltip(true);
        }
        var feature = new NotYet();
        for (int i = 0; i < 2; i++)
        {
            var button = sheet.Put(Buttons.Text, Spot(1, 0, 300, 92).Up(i * 124));
            button.Setup(new ButtonModel { Title = Phrasel.GetPhrasel(i == 0 ? "claim" : "ok") });
            if (i == 0)
                button.Put(Tooltips.FeatureLock, Fill).Setup(feature);
            else
                button.ButtonClick.Add(_ => feature.Turn());
        }
    }

    /// <summary>The upper button opens what the lower one is for, and closes it again.</summary>
    sealed class NotYet : UpdatableModel, ILockFeatureModel
    {
        public LockFeatureType Type => LockFeatureType.SHOP;
        public bool Locked { get; private set; } = true;
        public bool HideWhenLocked => false;
        public string Hint => "goToShopDescription";
        public string Id => "shop";

        public void Turn()
        {
            Locked = !Locked;
            NotifyChanged();
        }
    }
}
