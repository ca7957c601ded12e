/*
 * Declares how the settings records, the trial options and the quality levels are taken from the
 * content message and converted into models. Each private field pairs a number and a name with one
 * function that selects the message part and one that builds the model; the public properties then
 * hand out the converted value. Fields made through Record replace an absent part with an empty
 * message and log a warning, while those made with new deal with absence themselves. The
 * GetAbOption overloads read the option table as text and parse it on each call.
 */
using System.Globalization;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

// Settings of the game and of single features, and the trials that change them.
public static partial class LiveContent
{
    /// <summary>
    /// Values stay raw text here. The type is chosen by the caller through the overload of
    /// GetAbOption, so one option can be read as text in one place and as a number in another.
    /// </summary>
    static readonly ContentTable<string, AbOptionProto, string> abOptions = new(
        6,
        "abOptions",
        c => c.abOptions,
        r => r.id,
        r => r.value
    );

    /// <summary>
    /// An empty message that replaces a missing one goes through the same constructor as a real
    /// one, so the checks for required parts in SettingsContentModel apply to it too.
    /// </summary>
    static readonly ContentRecord<SettingsProto, SettingsContentModel> settings = Record(
        7,
        "settings",
        c => c.settings,
        r => new SettingsContentModel(r)
    );

    /// <summary>
    /// Selects the whole content message because the model needs two parts of it, the clan settings
    /// and the chest table. The replacement for missing clan settings fills in both lengths, since
    /// ClanSettingsContentModel throws without them; a plain empty message from Record would not
    /// do. No warning is logged on this path.
    /// </summary>
    static readonly ContentRecord<GameModelProto, ClanSettingsContentModel> clanSettings = new(
        36,
        "clanSettings",
        c => c,
        c => new(c!.clanSettings ?? new() { clanNameLength = new(), clanDescriptionLength = new() }, c.clanChestTable)
    );

    /// <summary>
    /// Keyed by id, but GetQualityLevel does not use the key: it compares the QualityLevel of the
    /// entries.
    /// </summary>
    static readonly ContentTable<string, QualityLevelProto, QualityLevelContentModel> qualityLevels = new(
        43,
        "qualityLevels",
        c => c.qualityLevelTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentRecord<BattleRoyaleSettingsProto, BattleRoyaleSettingsContentModel> battleRoyaleSettings =
        Record(81, "battleRoyaleSettings", c => c.battleRoyaleSettings, r => new BattleRoyaleSettingsContentModel(r));

    static readonly ContentRecord<
        SurvivalSkirmishSettingsProto,
        SurvivalSkirmishSettingsContentModel
    > survivalSkirmishSettings = Record(
        84,
        "survivalSkirmishSettings",
        c => c.survivalSkirmishSettings,
        r => new SurvivalSkirmishSettingsContentModel(r)
    );

    /// <summary>
    /// With an empty message there is no helpMessage, so the model reports the help message as off
    /// and its days as null.
    /// </summary>
    static readonly ContentRecord<ChatSettingsProto, ChatSettingsContentModel> chatSettings = Record(
        85,
        "chatSettings",
        c => c.chatSettings,
        r => new ChatSettingsContentModel(r)
    );

    static readonly ContentRecord<
        MagicItemExchangeSettingsProto,
        MagicItemExchangeSettingsContentModel
    > magicItemExchangeSettings = Record(
        86,
        "magicItemExchangeSettings",
        c => c.magicItemExchangeSettings,
        r => new MagicItemExchangeSettingsContentModel(r)
    );

    static readonly ContentRecord<StarMeterSettingsProto, StarMeterSettingsContentModel> starMeterSettings = Record(
        87,
        "starMeterSettings",
        c => c.starMeterSettings,
        r => new StarMeterSettingsContentModel(r)
    );

    static readonly ContentRecord<AlbumSettingsProto, AlbumSettingsContentModel> albumSettings = Record(
        91,
        "albumSettings",
        c => c.albumSettings,
        r => new AlbumSettingsContentModel(r)
    );

    static readonly ContentRecord<NewRodsWindowSettingsProto, NewRodWindowSettingsContentModel> newRodsWindowSettings =
        Record(92, "newRodsWindowSettings", c => c.newRodsWindowSettings, r => new NewRodWindowSettingsContentModel(r));

    /// <summary>
    /// The name given here is what the warning shows, whereas the data comes from idfaSettings and
    /// the public property is TrackingSettings. Look for all three when tracing a value.
    /// </summary>
    static readonly ContentRecord<IdfaSettingsProto, TrackingSettingsContentModel> trackingPopupSettings = Record(
        93,
        "trackingPopupSettings",
        c => c.idfaSettings,
        r => new TrackingSettingsContentModel(r)
    );

    static readonly ContentRecord<FtueSettingsProto, FtueSettingsContentModel> ftueSettings = Record(
        101,
        "ftueSettings",
        c => c.ftueSettings,
        r => new FtueSettingsContentModel(r)
    );

    /// <summary>
    /// Made without Record, so an absent part reaches the model's constructor as null, with neither
    /// a warning nor an empty message in between. Switching to Record would change what the
    /// constructor receives.
    /// </summary>
    static readonly ContentRecord<LoadingScreenSettingsProto, LoadingScreenSettingsContentModel> loadingScreenSettings =
        new(110, "loadingScreenSettings", c => c.loadingScreenSettings, r => new(r));

    static readonly ContentRecord<OptimizationSettingsProto, OptimizationSettingsContentModel> optimizationSettings =
        new(111, "optimizationSettings", c => c.optimizationSettings, r => new(r));

    static readonly ContentRecord<CustomIconSettingsProto, CustomIconSettingsContentModel> customIconSettings = Record(
        112,
        "customIconSettings",
        c => c.customIconSettings,
        r => new CustomIconSettingsContentModel(r)
    );

    static readonly ContentRecord<
        LureMultiUpgradeSettingsProto,
        LureMultiUpgradeSettingsContentModel
    > lureMultiUpgradeSettings = Record(
        134,
        "lureMultiUpgradeSettings",
        c => c.lureMultiUpgradeSettings,
        r => new LureMultiUpgradeSettingsContentModel(r)
    );

    /// <summary>
    /// Read through ValueOrNone by PhraselSettings, so its users have to handle null.
    /// </summary>
    static readonly ContentRecord<PhraselSettingsProto, PhraselSettingsContentModel> phraselSettings = new(
        140,
        "phraselSettings",
        c => c.phraselSettings,
        r => new(r)
    );

    static readonly ContentRecord<
        BoosterSummaryWindowSettingsProto,
        BoosterSummaryWindowSettingsContentModel
    > boosterSummaryWindowSettings = Record(
        163,
        "boosterSummaryWindowSettings",
        c => c.boosterSummaryWindowSettings,
        r => new BoosterSummaryWindowSettingsContentModel(r)
    );

    static readonly ContentRecord<MultiFishingSettingsProto, MultiFishingSettingsContentModel> multiFishingSettings =
        Record(170, "multiFishingSettings", c => c.multiFishingSettings, r => new MultiFishingSettingsContentModel(r));

    static readonly ContentRecord<
        ClanAutoInviteSettingsProto,
        ClanAutoInviteSettingsContentModel
    > clanAutoInviteSettings = Record(
        172,
        "clanAutoInviteSettings",
        c => c.clanAutoInviteSettings,
        r => new ClanAutoInviteSettingsContentModel(r)
    );

    /// <summary>
    /// The type argument PlayerNameChangeSettings is the message type. The property of the same
    /// name further down returns the converted model instead.
    /// </summary>
    static readonly ContentRecord<
        PlayerNameChangeSettings,
        PlayerNameChangeSettingsContentModel
    > playerNameChangeSettings = Record(
        180,
        "playerNameChangeSettings",
        c => c.playerNameChangeSettings,
        r => new PlayerNameChangeSettingsContentModel(r)
    );

    /// <summary>
    /// A further record takes a field like this one and a property below. Record needs a message
    /// type that is a class with a parameterless constructor, because Empty creates it with new().
    /// </summary>
    static readonly ContentRecord<LureUpgradeSettingsProto, LureUpgradeSettingsContentModel> lureUpgradeSettings =
        Record(213, "lureUpgradeSettings", c => c.lureUpgradeSettings, r => new LureUpgradeSettingsContentModel(r));

    public static SettingsContentModel Settings => settings.Value;
    public static ClanSettingsContentModel ClanSettings => clanSettings.Value;
    public static BattleRoyaleSettingsContentModel BattleRoyaleSettings => battleRoyaleSettings.Value;
    public static SurvivalSkirmishSettingsContentModel SurvivalSkirmishSettings => survivalSkirmishSettings.Value;
    public static ChatSettingsContentModel ChatSettings => chatSettings.Value;
    public static MagicItemExchangeSettingsContentModel MagicItemExchangeSettings => magicItemExchangeSettings.Value;
    public static StarMeterSettingsContentModel StarMeterSettings => starMeterSettings.Value;
    public static AlbumSettingsContentModel AlbumSettings => albumSettings.Value;
    public static NewRodWindowSettingsContentModel NewRodsWindowSettings => newRodsWindowSettings.Value;
    public static TrackingSettingsContentModel TrackingSettings => trackingPopupSettings.Value;
    public static FtueSettingsContentModel FtueSettings => ftueSettings.Value;
    public static LoadingScreenSettingsContentModel LoadingScreenSettings => loadingScreenSettings.Value;
    public static OptimizationSettingsContentModel OptimizationSettings => optimizationSettings.Value;
    public static CustomIconSettingsContentModel CustomIconSettings => customIconSettings.Value;
    public static LureMultiUpgradeSettingsContentModel LureMultiUpgradeSettings => lureMultiUpgradeSettings.Value;
    public static BoosterSummaryWindowSettingsContentModel BoosterSummaryWindowSettings =>
        boosterSummaryWindowSettings.Value;
    public static MultiFishingSettingsContentModel MultiFishingSettings => multiFishingSettings.Value;
    public static ClanAutoInviteSettingsContentModel ClanAutoInviteSettings => clanAutoInviteSettings.Value;
    public static PlayerNameChangeSettingsContentModel PlayerNameChangeSettings => playerNameChangeSettings.Value;
    public static LureUpgradeSettingsContentModel LureUpgradeSettings => lureUpgradeSettings.Value;

    /// <summary>None until there is content: texts are looked up before.</summary>
    public static PhraselSettingsContentModel? PhraselSettings => phraselSettings.ValueOrNone;

    /// <summary>
    /// GetQualityLevel searches this same collection for the smallest numeric distance. If only
    /// levels 0 and 2 exist and 1 is asked for, both are 1 away and MinBy keeps whichever comes
    /// first, so the table's order settles ties.
    /// </summary>
    public static IReadOnlyCollection<QualityLevelContentModel> AllQualityLevels => qualityLevels.All;

    /// <summary>The nearest one where the design data does not have it.</summary>
    /// <exception cref="ContentLookupException">It has none at all.</exception>
    public static QualityLevelContentModel GetQualityLevel(QualityLevel qualityLevel) =>
        qualityLevels.All.MinBy(level => Math.Abs(level.QualityLevel - qualityLevel))
        ?? throw new ContentLookupException($"Value {qualityLevel} not found in {qualityLevels.Name}");

    /// <summary>What the player's trial says, or the default.</summary>
    public static string GetAbOption(string key, string defaultValue) =>
        abOptions.Get(key, canBeNull: true) ?? defaultValue;

    /// <summary>
    /// Passing "" selects the string overload, which avoids calling itself, and turns a missing
    /// option into text that fails to parse. Missing and unreadable values thus both end at the
    /// default: "True" gives true, while "1" gives defaultValue.
    /// </summary>
    public static bool GetAbOption(string key, bool defaultValue) =>
        bool.TryParse(GetAbOption(key, ""), out var value) ? value : defaultValue;

    /// <summary>
    /// The invariant culture keeps the result independent of the device's language. Only whole
    /// numbers within the range of int count: "12" gives 12, while "1.5" and "99999999999" give the
    /// default.
    /// </summary>
    public static int GetAbOption(string key, int defaultValue) =>
        int.TryParse(GetAbOption(key, ""), CultureInfo.InvariantCulture, out var value) ? value : defaultValue;

    /// <summary>
    /// The default's type picks the overload, so pass 1f and not 1, or "1.5" is parsed as an int
    /// and lost. The decimal sign is a point on every device: "0.5" gives 0.5, but in "0,5" the
    /// comma counts as a group separator and the result is 5.
    /// </summary>
    public static float GetAbOption(string key, float defaultValue) =>
        float.TryParse(GetAbOption(key, ""), CultureInfo.InvariantCulture, out var value) ? value : defaultValue;

    /// <summary>A design that says nothing of a feature has the feature with nothing set.</summary>
    static ContentRecord<TRecord, TModel> Record<TRecord, TModel>(
        int number,
        string name,
        Func<GameModelProto, TRecord?> record,
        Func<TRecord, TModel> create
    )
        where TRecord : class, new()
        where TModel : class => new(number, name, record, r => create(r ?? Empty<TRecord>(name)));

    /// <summary>
    /// Runs inside the conversion function that Record builds, and only when the selected part is
    /// null. The name is that of the record, not of the message type.
    /// </summary>
    static TRecord Empty<TRecord>(string name)
        where TRecord : new()
    {
        Log.Warning($"The content has no {name}", LogTags.LIVE_CONTENT_TAG);
        // A new instance for each call, so two models never share one empty message.
        return new();
    }
}
