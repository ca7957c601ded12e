using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fight;

/// <summary>A big button to hold; the whole water, or the space bar, does the same.</summary>
public sealed class MinigameReelTensionButtonPanel : MinigameReelTensionPanel
{
    static readonly Tone dream = new("#C9A0FF", "#8A4CE8", "#3E1A7A");

    public required TkButton button;
    public required ReelFace face;
    public required TkButton water;
    public required Label buttonText;

    /// <summary>Calls for the strike until the first press.</summary>
    public required CallingRings calling;

    string hookText = "";
    string reelText = "";
    bool spacePressed;
    HandOrder word;

    /// <summary>It glows for a fish that a charged rod has let grow.</summary>
    internal static Tone ToneFor(MinigameModel fight) =>
        fight is { DreamFishingTriggered: true, IsBossFish: false } ? dream : Skin.Red;

    public override void OnWaitForActionStarted()
    {
        buttonText.Text = hookText;
        word = default;
        calling.On = true;
        // Who has held it since the cast has not struck.
        spacePressed = Model.IsHeldSinceCast != false && Keyboard.Held(KeyCode.Space);
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        hookText = Text(newModel.Content.FishingButtonHookText, "tap.hook");
        reelText = Text(newModel.Content.FishingButtonReelText, "tap.reelin");
        buttonText.Text = hookText;
        face.Tone = ToneFor(newModel);
        calling.On = false;
    }

    protected override void RegisterEvents()
    {
        foreach (var place in (TkButton[])[button, water])
        {
            Listen(place.Pressed, Press);
            Listen(place.Released, Release);
        }
    }

    protected override void UnregisterEvents()
    {
        spacePressed = false;
        Release();
    }

    protected override void EachFrame()
    {
        if (Game.Instance is { FishingManager.IsAsking: true })
            return;
        // Struck as the window came: a key that is still held reels on.
        if (calling.On && Model.Status == MinigameStatus.FIGHTING)
        {
            ShowStruck();
            spacePressed = false;
        }
        ShowAsked();
        // A quick tap may be over before the frame that sees it.
        var held = Keyboard.Held(KeyCode.Space) || Keyboard.Down(KeyCode.Space);
        if (held == spacePressed)
            return;
        spacePressed = held;
        button.isPointerDown = held;
        button.EvaluateAndTransitionToSelectionState();
        if (held)
            Press();
        else
            Release();
    }

    void ShowStruck()
    {
        calling.On = false;
        buttonText.Text = reelText;
    }

    /// <summary>It can be obeyed at once, while the ring still closes.</summary>
    void ShowAsked()
    {
        if (Model.Status != MinigameStatus.FIGHTING || Model.Moment.Word == word)
            return;
        word = Model.Moment.Word;
        buttonText.Text = word switch
        {
            HandOrder.LetGo => Phrasel.GetPhrasel("fight.button.run"),
            HandOrder.Hold => Phrasel.GetPhrasel("fight.button.dive"),
            HandOrder.HandsOff => Phrasel.GetPhrasel("fight.button.leap"),
            HandOrder.OnePull => Phrasel.GetPhrasel("fight.button.turn"),
            _ => reelText,
        };
    }

    void Press()
    {
        if (calling.On)
            ShowStruck();
        ReelTension = new(1, ReelTension.Y);
    }

    void Release() => ReelTension = new(0, ReelTension.Y);

    static string Text(string key, string or) => Phrasel.GetPhrasel(key.Length > 0 ? key : or).ToUpperInvariant();
}
