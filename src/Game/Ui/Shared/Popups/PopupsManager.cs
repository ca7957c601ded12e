using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public PopupsManager PopupsManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Ui.Shared
{
    /// <summary>
    /// Opens the popups that all features share: <c>OpenOkPopup("title.key", "text.key")</c>. Texts are keys. A feature
    /// adds the popups of its own in a file of its own.
    /// </summary>
    public partial class PopupsManager : AbstractGameManager
    {
        public SimplePopupState OpenOkPopup(
            string titleId,
            string descriptionId,
            ChangeStateFlag changeStateFlag = ChangeStateFlag.Add,
            PopupType type = PopupType.Info,
            string buttonId = "ok"
        ) =>
            OpenPopup(
                BasePopupModel.CreateOkPopupModel(Text(titleId), Text(descriptionId), type, buttonId),
                changeStateFlag
            );

        /// <summary>The action runs when the popup has closed, however that came about.</summary>
        public void OpenOkPopup(string title, string description, Action? okButtonClicked) =>
            OpenOkPopup(title, description).WaitForResultAsync(_ => okButtonClicked?.Invoke());

        /// <summary>Over everything else.</summary>
        public SimpleCriticalPopupState OpenCriticalOkPopup(
            string titleId,
            string descriptionId,
            ChangeStateFlag changeStateFlag = ChangeStateFlag.Add,
            PopupType type = PopupType.Info,
            string buttonId = "ok"
        ) =>
            OpenCritical(
                BasePopupModel.CreateOkPopupModel(Text(titleId), Text(descriptionId), type, buttonId),
                changeStateFlag
            );

        public SimplePopupState OpenOkCancelPopup(
            string titleId,
            string descriptionId,
            Action? onOkButtonClicked = null,
            Action? onCancelButtonClicked = null,
            ChangeStateFlag changeStateFlag = ChangeStateFlag.Add
        ) =>
            OpenPopup(
                BasePopupModel.CreateOkCancelPopupModel(
                    Text(titleId),
                    Text(descriptionId),
                    onOkButtonClicked,
                    onCancelButtonClicked
                ),
                changeStateFlag
            );

        /// <summary>Tells true for OK, and false for everything else that closes the popup.</summary>
        public void OpenOkCancelPopup(string title, string description, Action<bool>? onButtonClicked) =>
            OpenOkCancelPopup(title, description)
                .WaitForResultAsync(result => onButtonClicked?.Invoke(result == PopupButtonType.Ok));

        /// <inheritdoc cref="BasePopupModel.CreateLossPopupModel"/>
        public SimplePopupState OpenLossPopup(
            string titleId,
            string descriptionId,
            Action? onYes = null,
            string yesId = "ok",
            string noId = "cancel"
        ) => OpenPopup(BasePopupModel.CreateLossPopupModel(Text(titleId), Text(descriptionId), onYes, yesId, noId));

        /// <summary>Closes a question that has become pointless, as if the player had said no.</summary>
        public void Withdraw(SimplePopupState? question)
        {
            if (question is not null && Game.GameStateMachine.CurrentState == question)
                Game.GameStateMachine.CloseAllPopupStates();
        }

        /// <summary>Its button pays, or leads to where the player can get what is missing.</summary>
        public SimplePopupState OpenPricePopup(
            string titleId,
            string descriptionId,
            PriceContentModel model,
            bool useAlternativePrice,
            ChangeStateFlag changeStateFlag = ChangeStateFlag.Add,
            Action? onClickOverride = null
        ) =>
            OpenPopup(
                BasePopupModel.CreateSimplePricePopupModel(
                    Text(titleId),
                    Text(descriptionId),
                    model,
                    useAlternativePrice,
                    onClickOverride
                ),
                changeStateFlag
            );

        /// <summary>For texts that are made for the occasion.</summary>
        public SimplePopupState OpenPopup(
            BasePopupModel model,
            ChangeStateFlag changeStateFlag = ChangeStateFlag.Add
        ) => Game.GameStateMachine.ChangeState<SimplePopupState, BasePopupModel>(model, changeStateFlag);

        SimpleCriticalPopupState OpenCritical(BasePopupModel model, ChangeStateFlag flag) =>
            Game.GameStateMachine.ChangeState<SimpleCriticalPopupState, BasePopupModel>(model, flag);

        static string Text(string key) => Phrasel.GetPhrasel(key);
    }
}
