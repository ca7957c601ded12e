using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Mvc;
using Tarnhook.Framework.Root;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class PopupElements
{
    public static void Build(Node area)
    {
        string title = Phrasel.GetPhrasel("goToShopTitle"),
            text = Phrasel.GetPhrasel("session.superseded.description");
        BasePopupModel[] popups =
        [
            BasePopupModel.CreateOkPopupModel(title, text, PopupType.Info, "ok"),
            BasePopupModel.CreateOkCancelPopupModel(title, text, useRedCancelButton: true),
            BasePopupModel.CreateOkPopupModel(title, text, PopupType.Critical, "session.superseded.restart"),
            BasePopupModel.CreateSimplePricePopupModel(
                title,
                text,
                new PriceContentModel(new SinglePriceContentModel(ResourceType.HARD_CURRENCY, 40, "p")),
                false
            ),
        ];
        for (int i = 0; i < popups.Length; i++)
        {
            var place = area.Child(Spot(i % 2, 1 - i / 2, 960, 600).Turn(i % 2, 1 - i / 2));
            place.Scale = new(.78f);
            Show(place, popups[i]);
        }
    }

    static void Show(Node place, BasePopupModel model)
    {
        var popup = place.Put(SimplePopups.Popup, Fill);
        popup.Setup(
            new()
            {
                Title = model.Title,
                Description = model.Description,
                PopupType = model.Type,
                ShowCloseButton = model.ShowCloseButton,
                FooterModel = new()
                {
                    ButtonsAdapter = new ButtonAdapter(
                        model.Buttons!.ToDictionary(
                            b => b.Id,
                            b => popup.FooterView.ButtonPrefabForType((PopupButtonType)b.Id)!
                        ),
                        model.Buttons!,
                        null
                    ),
                },
            }
        );
    }

    public static void BuildTooltips(Node area)
    {
        var positions = Enum.GetValues<TooltipPosition>();
        for (int i = 0; i < positions.Length; i++)
        {
            // Targets stand where the tooltip that is asked for has room.
            float x = i < 6 ? .5f : 7 - i,
                y = i < 3 ? 0
                : i < 6 ? 1
                : .5f;
            var own = area.Child(Spot(i % 3 / 2f, 1, 500, 290).Up(-i / 3 * 310));
            var target = own.RoundButton(Spot(x, y, 76, 76), "info");
            var model = TooltipModel.CreateWithTitleAndText(
                target,
                "event_currency_default_popup_desc",
                true,
                positions[i].ToString(),
                false,
                positions[i]
            );
            model.PreferredWidth = 300;
            own.Put(Tooltips.Tooltip, Fill).Setup(model).ShowTooltip(true);
        }
        var locked = area.Put(Buttons.Text, Spot(1, 0, 300, 92));
        locked.Setup(new ButtonModel { Title = Phrasel.GetPhrasel("claim") });
        locked.Put(Tooltips.FeatureLock, Fill).Setup(new NotYet());
    }

    sealed class NotYet : UpdatableModel, ILockFeatureModel
    {
        public LockFeatureType Type => LockFeatureType.SHOP;
        public bool Locked => true;
        public bool HideWhenLocked => false;
        public string Hint => "goToShopDescription";
        public string Id => "shop";
    }
}
