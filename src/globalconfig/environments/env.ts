/**
 * The deployment's values. Each can be set when the app is built; the defaults lead to the local back end. That learns here
 * which town it serves: by its own build or, when it runs without one, from its process.
 */
const settings = import.meta.env ?? process.env;
const setting = (name: string, otherwise: string): string => settings[`VITE_${name}`] || otherwise;

const origin = typeof location === "undefined" ? "http://localhost" : location.origin;
const webHost = setting("WEB_HOST", origin);

const agreements: [title: string, path: string][] = [
  ["用户服务协议", "/static/fwxy.html"],
  ["用户隐私协议", "/static/ysxy.html"],
  ["营业执照", "/static/yyzz.html"],
  ["人力资源许可证", "/static/rlzy.html"],
  ["增值服务协议", "/static/zzfw.html"],
  ["注销协议", "/static/zxxy.html"],
  ["第三方共享清单", "/static/gxqd.html"],
  ["汐岚职选招聘平台规范", "/static/zpptgf.html"],
];

/** "turn:example.com:3478 name password": a comma may also stand in a password. */
function iceServer(text: string): RTCIceServer {
  const [urls = "", username, ...credential] = text.split(" ");
  return username ? { urls, username, credential: credential.join(" ") } : { urls };
}

/** Two numbers, whatever stands between them and whichever comes first: in China a latitude is always the smaller one. */
export function placeOf(text: string) {
  const [latitude = 0, longitude = 0] = (text.match(/[\d.]+/g) ?? []).map(Number).sort((a, b) => a - b);
  return { latitude, longitude };
}

export class Env {
  readonly apiHost = setting("API_HOST", `${origin}/vl-api`);
  readonly ossHost = setting("OSS_HOST", `${origin}/storage`);
  readonly imHost = setting("IM_HOST", `${origin.replace(/^http/, "ws")}/im`);
  readonly webHost = webHost;
  /**
   * Servers that help two phones find each other for a call, joined by ","; one that passes the sound on has a name and a
   * password behind its address. In one network none is needed.
   */
  readonly iceServers = setting("ICE_SERVERS", "")
    .split(/,\s*(?=(?:stun|turn)s?:)/)
    .filter(Boolean)
    .map(iceServer);
  readonly agoraAppId = setting("AGORA_APP_ID", "00000000000000000000000000000000");
  readonly wechatMiniUploadPath = "/subpackPage/index/appUpload/index";
  readonly wechatUniversalLink = setting("WECHAT_UNIVERSAL_LINK", `${origin}/app/`);
  /** Metres within which an interview sign-in counts as on site. */
  readonly defaultDistance = 500;
  /**
   * The service area, whose towns the city picker offers, and the city it lies in. The numbers are the server's; the local
   * one takes any.
   */
  readonly defaultCity = {
    id: Number(setting("DEFAULT_CITY_ID", "30854")),
    name: setting("DEFAULT_CITY_NAME", "廊坊市"),
  };
  readonly defaultDistrict = {
    id: Number(setting("DEFAULT_DISTRICT_ID", "30890")),
    name: setting("DEFAULT_DISTRICT_NAME", "三河市"),
  };
  /** Where the map opens while nothing better is known, in the Chinese grid. */
  readonly defaultPlace = placeOf(setting("DEFAULT_PLACE", "39.982933,117.078269"));
  /**
   * The towns and streets of a service area other than the sample's, a line each or joined by "|":
   * "玉山镇 31.3852,120.9537: 亭林社区、玉龙社区". Villages may be left out. Later ones come last: each has its number by its
   * place.
   */
  readonly townStreets = setting("TOWN_STREETS", "");
  /** The only one that has sample people, and a map with buildings; whoever names its real streets wants neither. */
  readonly isSampleTown = this.defaultDistrict.name === "三河市" && !this.townStreets;
  /** Address pattern of map tiles ("https://…/{z}/{x}/{y}.png"); without one only the sample town's map has streets. */
  readonly mapTiles = setting("MAP_TILES", "");
  readonly hasStreetMap = this.mapTiles !== "" || this.isSampleTown;
  readonly mapPrivacyUrl = setting("MAP_PRIVACY_URL", `${webHost}/static/dtys.html`);
  readonly faceAgreementUrl = setting("FACE_AGREEMENT_URL", `${webHost}/static/rlyz.html`);
  /** What the law has the operator say of itself at the foot of the app, a line each; the lines are joined by "|". */
  readonly legalNotices = setting(
    "LEGAL_NOTICES",
    `汐岚职选（示例）网络科技有限公司 版权所有|联系地址：${this.defaultCity.name}${this.defaultDistrict.name}（示例）|人力资源服务许可证编号：本地演示环境不展示|网站备案号：本地演示环境不展示`,
  ).split("|");
  /**
   * The operator's bank account, into which a new company pays a small sum to prove its own: the holder, the number and the bank,
   * joined by "|". Without it nobody is asked for that.
   */
  readonly bankAccount = setting("BANK_ACCOUNT", "");
  readonly agreementTitles = agreements.map(([title]) => title);
  readonly agreementUrls = agreements.map(([, path]) => webHost + path);
  /** Where the pictures lie that the operator gives out. */
  readonly baseImageUrl = `${this.ossHost}/resource/wechat/baseimages/`;
  readonly defaultAvatars = [1, 2, 3, 4].map((n) => `${this.baseImageUrl}avatar${n}.png`);

  // The back end's app configuration replaces these six while the app runs.
  imAppKey = setting("IM_APP_KEY", "0000000000000000#velmora-local");
  wechatAppId = setting("WECHAT_APP_ID", "wx0000000000000000");
  aMapIOSKey = setting("AMAP_IOS_KEY", "");
  aMapAndroidKey = setting("AMAP_ANDROID_KEY", "");
  wechatMiniName = setting("WECHAT_MINI_NAME", "gh_000000000000");
  /** The customer service's number; empty where real people would call nobody's. */
  servicePhone = setting("SERVICE_PHONE", setting("DEFAULT_DISTRICT_NAME", "") ? "" : "400-000-0000");
}
