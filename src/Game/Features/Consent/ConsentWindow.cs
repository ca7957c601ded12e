using Tarnhook.Loading;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Consent;

public sealed class GDPRModel : IModel;

public sealed class GDPRContext : TarnhookContext;

/// <summary>The terms of the server: read them, and play.</summary>
public sealed class GDPRState : BaseWindowState<GDPRState, GDPRController, GDPRView, GDPRModel, GDPRContext>
{
    protected override bool CloseOnNativeBackButtonClicked => false;
}

public sealed class GDPRView : BaseMainView<GDPRModel>
{
    public required TkButton privacyPolicyButton;
    public required TkButton termsButton;
    public required TkButton playButton;

    [Window(typeof(GDPRState), Size = WindowSize.POPUP)]
    static readonly Template<GDPRView> Window = new(
        "consent/window",
        ui =>
        {
            ui.Place(Fill);
            var above = LoadingScreenLayout.Ground(ui);
            var popup = above.Popup(Centre(960, 560), "consent.title");
            popup.Close.Node.Active = false;
            popup.Phrase(Fill.Inset(70, 80, 70, 260), Skin.Text.Body.Sized(36), "consent.text");
            return new()
            {
                privacyPolicyButton = popup.Button(Spot(0, 0, 390, 76).Inset(70, 0, 0, 160), Skin.Blue, "readAdo"),
                termsButton = popup.Button(Spot(1, 0, 390, 76).Inset(0, 0, 70, 160), Skin.Blue, "readTermsofUse"),
                playButton = popup.FootButton(Skin.Blue, "consent.play"),
            };
        }
    )
    {
        Open = Examples.Window<GDPRState, GDPRModel>(_ => new()),
    };
}

public sealed class GDPRController : BaseMainController<GDPRView, GDPRModel, GDPRContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.playButton.OnClick, Agree);
        Dispatcher.RegisterEvent(View.privacyPolicyButton.OnClick, PublishedPage.Privacy.Open);
        Dispatcher.RegisterEvent(View.termsButton.OnClick, PublishedPage.Terms.Open);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Context.Game.SplashScreenManager.RemoveSplashScreen();
        View.privacyPolicyButton.Node.Active = PublishedPage.Privacy.IsThere;
        View.termsButton.Node.Active = PublishedPage.Terms.IsThere;
    }

    async Task Agree()
    {
        await Context.Game.RodoManager.ClaimRodo();
        Context.Game.GameStateMachine.BackToMainscreen();
    }
}
