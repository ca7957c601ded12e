using Tarnhook.Content;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;
using ClaimStatus = Tarnhook.Protocol.ReferralCodeClaimedNotification.OperationStatus;

namespace Tarnhook.Features.Profile;

/// <summary>The player's code for others, and room for the one that he has been given.</summary>
public sealed class ViralityPopupState
    : BaseWindowState<ViralityPopupState, ViralityPopupController, ViralityPopup, ViralityModel, ProfileContext>;

/// <inheritdoc cref="ViralityPopupState"/>
public sealed class ViralityPopupController : BaseMainController<ViralityPopup, ViralityModel, ProfileContext>
{
    readonly RewardListController reward = new();

    ViralityManager Virality => Context.Game.ViralityManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (LiveContent.ViralitySettings.Reward is { } brings)
            SetupChild(reward, View.reward, RewardListModel.CreateFromRewardContentModel(brings));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.copyButton.OnClick, Copy);
        Dispatcher.RegisterEvent(View.shareButton.OnClick, Virality.Share);
        Dispatcher.RegisterEvent(View.claimButton.OnClick, SendCode);
        Dispatcher.RegisterEvent<ClaimStatus>(Virality.ReferralCodeClaimed, OnClaimed);
    }

    /// <summary>Once: a second one would be told that the code is used up.</summary>
    void SendCode()
    {
        View.claimButton.Interactable = false;
        Virality.AcceptInvitation(View.input.Text);
    }

    void Copy()
    {
        Desktop.Clipboard = Model.ReferralCode;
        View.ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(View.copyButton, "friends.codeCopied", true),
            nonBlocking: true
        );
    }

    void OnClaimed(ClaimStatus status)
    {
        if (status == ClaimStatus.FRIEND_ADDED_SUCCESSFULLY)
            return;
        View.claimButton.Interactable = true;
        View.wrongCode.Play();
        Context.Game.ToastManager.ShowTextToast(
            status == ClaimStatus.FRIEND_ALREADY_ADDED ? "friends.codeUsed"
            : Model.ReferralCode.Equals(View.input.Text.Trim(), StringComparison.OrdinalIgnoreCase) ? "friends.ownCode"
            : "friends.codeWrong"
        );
    }
}

/// <inheritdoc cref="ViralityPopupState"/>
public sealed class ViralityPopup : TkMainUpdatableView<ViralityModel>
{
    const int MostLetters = 40;

    public required Label referralCodeLabel;
    public required TkButton copyButton;
    public required TkButton shareButton;
    public required TextField input;
    public required TkButton claimButton;
    public required RewardListView reward;

    /// <summary>The code shakes its head.</summary>
    public required Sequence wrongCode;

    [States("on", "off")]
    public required TarnhookStateSwitch claimedStateSwitch;

    /// <summary>The server has not given the player his code yet.</summary>
    [States("on", "off")]
    public required TarnhookStateSwitch acquiringCodeStateSwitch;

    [Window(typeof(ViralityPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<ViralityPopup> Window = new(
        "friends/invite",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1260, 800), "friends.invite", face: Ground.Water);
            // The player's own, on a note as it hangs at the harbour.
            var note = popup.Panel(Spot(0, 1, 540, 360).Inset(60, 130, 0, 0), Skin.Sheet);
            note.Held(By.Pin, -2);
            var yours = note.Phrase(Top(80).Inset(30, 34, 30, 0), Skin.Text.OnPaper.Sized(30), "friends.yourCode");
            var coming = note.Phrase(Fill.Inset(40, 40, 40, 110), Skin.Text.OnPaper.Sized(36), "friends.codeComing");
            var copy = note.Button(Top(110).Inset(30, 118, 30, 0), Colour.White with { A = 0 });
            var code = copy.Text(Fill, Skin.Text.Title.Sized(76).In(Skin.OnPaper));
            note.Phrase(Bottom(90).Inset(34, 0, 34, 0).Up(16), Skin.Text.OnPaper.Sized(25), "friends.noteHangs");

            var claim = popup.Child(Spot(1, 1, 540, 470).Inset(0, 120, 60, 0), "Claim");
            claim.Phrase(Top(80), Skin.Text.Heading.Sized(36).Edged() with { Wrap = true }, "friends.theirCode");
            var well = claim.Panel(Top(92).Inset(0, 92, 0, 0), Skin.Well);
            var typed = well.Child(Fill.Inset(30, 0, 30, 0), "Code");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.Value.Sized(50) });
            var rewards = claim.Rewards(Bottom(270), 1.1f);
            var place = well.Node.AnchoredPosition;
            var done = popup.Phrase(
                Spot(1, 1, 500, 240).Inset(0, 200, 80, 0),
                Skin.Text.Heading.Edged() with
                {
                    Wrap = true,
                },
                "friends.claimed"
            );
            return new()
            {
                closeButton = popup.Close,
                referralCodeLabel = code,
                copyButton = copy,
                input = typed.Add(new TextField { Kind = TypeKind.Code, Limit = MostLetters }),
                reward = rewards,
                shareButton = popup.Button(
                    Spot(0, 0, 420, 92).Inset(120, 0, 0, 40),
                    Skin.Blue,
                    "friends.share",
                    "share"
                ),
                claimButton = popup.Button(Spot(1, 0, 420, 92).Inset(0, 0, 120, 40), Skin.Gold, "friends.redeem"),
                wrongCode = ui.Sequence(
                    Step.Anchored(well, place + new System.Numerics.Vector2(16, 0), .06f),
                    Step.Anchored(well, place - new System.Numerics.Vector2(16, 0), .08f),
                    Step.Anchored(well, place + new System.Numerics.Vector2(8, 0), .08f),
                    Step.Anchored(well, place, .08f)
                ),
                claimedStateSwitch = ui.Switch("on", "off").Show(claim, "off").Show(done, "on"),
                acquiringCodeStateSwitch = note.Node.Switch("on", "off").Show(coming, "on").Show(yours, "off"),
            };
        }
    )
    {
        Open = Examples.In(game => game.ViralityManager.OpenViralityPopup()),
    };

    protected override void WhenCreated()
    {
        base.WhenCreated();
        input.Changed += CheckClaimButtonState;
        input.Submitted += _ => claimButton.Press();
    }

    void CheckClaimButtonState(string code) => claimButton.Interactable = !string.IsNullOrWhiteSpace(code);

    protected override void OnModelChanged(ViralityModel? oldModel, ViralityModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        input.Text = newModel.InvitingReferralCode;
        input.Placeholder = Localization.Phrasel.GetPhrasel("friends.code");
        CheckClaimButtonState(input.Text);
    }

    public override void OnModelUpdated()
    {
        referralCodeLabel.Text = Model.ReferralCode;
        copyButton.Interactable = shareButton.Interactable = Model.HasReferralCode;
        acquiringCodeStateSwitch.Show(!Model.HasReferralCode);
        claimedStateSwitch.Show(Model.IsReferralClaimed);
        claimButton.Node.Active = !Model.IsReferralClaimed;
    }
}
