using Tarnhook.Assets;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>Texts that stand in for others, and the fonts that some languages need.</summary>
public sealed class PhraselSettingsContentModel(PhraselSettingsProto? proto)
{
    /// <summary>A key that is found here is looked up by the value in its place.</summary>
    public IReadOnlyDictionary<string, string> TranslationsOverrides { get; } =
        (proto?.overrideTranslations ?? []).ToDictionarySafe(
            entry => entry.oldTranslationId,
            entry => entry.newTranslationId
        );
    public List<DynamicFontContentModel> DynamicFonts { get; } =
        (proto?.dynamicFonts ?? []).ConvertAll(font => new DynamicFontContentModel(font));

    public DynamicFontContentModel? GetDynamicFontFor(string code) =>
        DynamicFonts.Find(font => font.Matches(code)) ?? GetDefaultDynamicFont();

    public DynamicFontContentModel? GetDefaultDynamicFont() => DynamicFonts.Find(font => font.IsDefault);
}

/// <summary>The fonts of some languages, by their codes.</summary>
public sealed class DynamicFontContentModel(PhraselDynamicFontProto proto)
{
    public List<string> Codes => proto.codes;
    public bool IsDefault => proto.isDefault;
    public List<AssetBundleEntryModel> FontAssetBundles { get; } =
        proto.fontAssets.ConvertAll(AssetBundleEntryModel.Create);

    public bool Matches(string language) => Codes.Contains(language);
}

/// <summary>A picture that takes the place of the usual loading screen for a time. It is chosen once.</summary>
public sealed class LoadingScreenSettingsContentModel(LoadingScreenSettingsProto? proto, DateTime now)
{
    readonly CustomLoadingScreenProto? customLoadingScreen = proto?.customLoadingScreens.Find(screen =>
        screen.loadingScreen is not null
        && now.IsBetweenInclusive(screen.startTime.ToDateTime(), screen.endTime.ToDateTime())
    );

    public LoadingScreenSettingsContentModel(LoadingScreenSettingsProto? proto)
        : this(proto, DateTime.UtcNow) { }

    public bool IsAvailable => customLoadingScreen is not null;
    public bool IsAnimated => customLoadingScreen?.isAnimated ?? false;
    public AssetBundleEntryModel? Bundle =>
        customLoadingScreen is null ? null : AssetBundleEntryModel.Create(customLoadingScreen.loadingScreen);
}

/// <summary>The question whether the player may be recognised elsewhere.</summary>
public sealed class TrackingSettingsContentModel(IdfaSettingsProto message)
{
    const string TRACKING_POPUP_DEFAULT_HEADER = "allowTrackingTitle";
    const string TRACKING_POPUP_DEFAULT_DESCRIPTION = "allowTrackingInfo";

    public enum BackgroundType
    {
        A = 1,
        B = 2,
        C = 3,
    }

    public enum ButtonType
    {
        BLUE = 1,
        GREEN = 2,
        ORANGE = 3,
        REWARD = 4,
    }

    public int FishingCountToFirstShowPopup => (int)message.fishingCountToFirstShowPopup;
    public string Header => message.idfaPopupPhraselId is { Length: > 0 } id ? id : TRACKING_POPUP_DEFAULT_HEADER;
    public string Description => TRACKING_POPUP_DEFAULT_DESCRIPTION;
    public bool Enabled => message.enableIdfa;
    public bool LocalWindowEnabled => message.enableLocalWindow;
    public RewardContentModel? Reward => LiveContent.GetReward(message.rewardId);
    public BackgroundType Background => (BackgroundType)message.background;
    public ButtonType Button => (ButtonType)message.button;
    public bool WaitForATTUserAuthorizationEnabled => WaitForATTUserAuthorizationTimeoutInterval > 0;
    public int WaitForATTUserAuthorizationTimeoutInterval => (int)message.waitForATTUserAuthorizationTimeoutInterval;
}
