using Tarnhook.Features.Consent;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Account;

public enum AcquisitionState
{
    ACQUIRE = 0,
    CONFIRM = 1,
    COMPLETED = 2,
}

public sealed class AcquireEmailPopupModel(AcquisitionState state) : IModel
{
    public UpdatableModel<AcquisitionState> CurrentAcquisitionState { get; } = new(state);

    /// <summary>The server has taken what was typed last.</summary>
    public UpdatableModel<bool> IsInputValid { get; } = new(true);
}

/// <summary>First the address, then the word that was sent there.</summary>
public sealed class AcquireEmailPopupState
    : BaseWindowState<
        AcquireEmailPopupState,
        AcquireEmailPopupController,
        AcquireEmailPopupView,
        AcquireEmailPopupModel,
        TarnhookContext
    >;

/// <inheritdoc cref="AcquireEmailPopupState"/>
public sealed class AcquireEmailPopupController
    : BaseMainController<AcquireEmailPopupView, AcquireEmailPopupModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.applyButton.OnClick, () => Apply(View.inputField.Text));
        Dispatcher.RegisterEvent(View.privacyPolicyButton.OnClick, PublishedPage.Privacy.Open);
        View.privacyPolicyButton.Node.Active = PublishedPage.Privacy.IsThere;
    }

    async Task Apply(string input)
    {
        if (!View.applyButton.Interactable)
            return;
        if (Model.CurrentAcquisitionState.Value == AcquisitionState.COMPLETED)
        {
            Context.GoBackToPreviousState();
            return;
        }
        var email = Context.Game.EmailAcquisitionManager;
        View.applyButton.Interactable = false;
        try
        {
            var isAddress = Model.CurrentAcquisitionState.Value == AcquisitionState.ACQUIRE;
            var isValid = isAddress ? await email.SendEmail(input) : await email.SendVerifyCode(input);
            if (isValid)
                Model.CurrentAcquisitionState.Value = isAddress ? AcquisitionState.CONFIRM : AcquisitionState.COMPLETED;
            Model.IsInputValid.Value = isValid;
        }
        finally
        {
            if (Status != Status.Destroyed)
                View.applyButton.Interactable = true;
        }
    }
}

/// <inheritdoc cref="AcquireEmailPopupState"/>
public sealed class AcquireEmailPopupView : TkMainView<AcquireEmailPopupModel>
{
    public required TextField inputField;
    public required PhraselText description;
    public required PhraselText errorText;
    public required PhraselText applyButtonText;
    public required TkButton applyButton;
    public required TkButton privacyPolicyButton;

    [States("ACQUIRE", "CONFIRM", "COMPLETED")]
    public required TarnhookStateSwitch acquisitionStateStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch inputInvalidStateSwitch;

    [Window(typeof(AcquireEmailPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<AcquireEmailPopupView> Window = new(
        "account/email",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(900, 540), "email_acquisition_new_title", thing: "inbox");
            var well = popup.Panel(Top(92).Inset(90, 210, 90, 0), Skin.Well);
            var typed = well.Child(Fill.Inset(30, 0, 30, 0), "Typed");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.Value.Sized(42) });
            var error = popup.Phrase(Top(44).Inset(90, 312, 90, 0), Skin.Text.Label.In(Skin.Red.Light));
            var apply = popup.FootButton(Skin.Green).AsMain();
            var policy = popup.Button(Bottom(48).Inset(90, 0, 90, 0).Up(92), Colour.White with { A = 0 });
            policy.Phrase(Fill, Skin.Text.Label, "readAdo");
            return new()
            {
                closeButton = popup.Close,
                inputField = typed.Add(new TextField { Kind = TypeKind.Code }),
                description = popup.Phrase(Top(110).Inset(60, 84, 60, 0), Skin.Text.Body with { Wrap = true }),
                errorText = error,
                applyButton = apply,
                privacyPolicyButton = policy,
                applyButtonText = apply.Phrase(Fill.Inset(14, 0, 14, 6), Skin.Text.Button.Edged(Skin.Green.Deep)),
                acquisitionStateStateSwitch = ui.Switch("ACQUIRE", "CONFIRM", "COMPLETED")
                    .Show(well, "ACQUIRE", "CONFIRM"),
                inputInvalidStateSwitch = ui.Child(Fill, "Error").Switch("on", "off").Show(error, "on"),
            };
        }
    )
    {
        Open = Examples.Window<AcquireEmailPopupState, AcquireEmailPopupModel>(_ => new(AcquisitionState.ACQUIRE)),
    };

    protected override void WhenCreated()
    {
        base.WhenCreated();
        inputField.Submitted += _ => applyButton.Press();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.CurrentAcquisitionState, Show);
        ModelObserver.Observe(Model.IsInputValid, isValid => inputInvalidStateSwitch.Show(!isValid));
    }

    void Show(AcquisitionState state)
    {
        inputField.Text = "";
        acquisitionStateStateSwitch.ChangeState(state.ToString());
        var (about, button, error) = state switch
        {
            AcquisitionState.ACQUIRE => ("email_acquisition_new_subtitle", "send", "email_acquisition_wrong_email"),
            AcquisitionState.CONFIRM => (
                "email_acquisition_new_confirm",
                "confirmText",
                "email_acquisition_wrong_code"
            ),
            _ => ("email_acquisition_completed_title", "GREAT", "email_acquisition_wrong_code"),
        };
        description.Setup(about);
        applyButtonText.Setup(button);
        errorText.Setup(error);
        inputField.Placeholder = Phrasel.GetPhrasel(
            state == AcquisitionState.ACQUIRE ? "email_acquisition_type_email" : "enter_code"
        );
    }
}
