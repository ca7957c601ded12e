using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>Popups with a content of their own.</summary>
static class QuestionElements
{
    public static void Build(Node sheet)
    {
        var alert = AccountAlertModel.Create(31, "Silver Otter", 12, "Marlow", false);
        var accounts = new StandaloneAccountLinkModel([
            new(0, 1, StandaloneAccountPlatform.Mobile, "Silver Otter", 31, 1250),
            new(1, 2, StandaloneAccountPlatform.Standalone, "Marlow", 12, 310),
        ]);
        var season = new EndOfDuelSeasonMessage
        {
            place = 3,
            baseTrophies = 1240,
            finalTrophies = 800,
            baseLegendaryTrophies = 12,
            finalLegendaryTrophies = 452,
        };
        BasePopupModel[] popups =
        [
            BasePopupModel.CreateLeaveClanPopupModel("The Deep <Ones>", static () => { }),
            BasePopupModel.CreateDeleteAccountConfirmationPopupModel(static (_, _) => { }),
            BasePopupModel.CreateAccountAlertPopupModel(alert),
            BasePopupModel.CreateStandaloneAccountLinkPopupModel(accounts),
            BasePopupModel.CreateBingoJokerPopupModel(static () => { }),
            BasePopupModel.CreateEndOfDuelSeasonPopupModel(new(season)),
        ];
        for (int i = 0; i < popups.Length; i++)
            sheet.ShowPopup(i, popups[i]);
    }

    /// <summary>One of six side by side.</summary>
    public static void ShowPopup(this Node sheet, int i, BasePopupModel model)
    {
        var place = sheet.Child(Spot(0, 1, 960, 800).Turn(0, 1).Along(i % 3 * 514).Up(-i / 3 * 450));
        place.Scale = new(.52f);
        var popup = place.Put(SimplePopups.Popup, Fill);
        popup.Setup(
            new()
            {
                Title = model.Title,
                Description = model.Description,
                PopupType = model.Type,
                ShowCloseButton = model.ShowCloseButton,
                HasDynamicContent = model.DynamicContent is not null,
                FooterModel = new()
                {
                    ButtonsAdapter = model.Buttons is { } buttons
                        ? new ButtonAdapter(
                            buttons.ToDictionary(
                                b => b.Id,
                                b => popup.FooterView.ButtonPrefabForType((PopupButtonType)b.Id)!
                            ),
                            buttons,
                            null
                        )
                        : null,
                },
            }
        );
        if (
            model.DynamicContent is { } content
            && popup.GetDynamicContentPrefab(content.contentType)?.Make(popup.GetDynamicContentRoot())
                is IDynamicSimplePopupElement element
        )
            element.SetupElement(content.contentModel);
    }
}
