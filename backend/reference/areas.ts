/**
 * Places by name: every province with its cities, and the home region down to villages. Addresses and wishes are stored by their ids:
 * each keeps its own, and a new one gets one that is free.
 */
import { Env, placeOf } from "../../src/globalconfig/environments/env.ts";
import { initialOf } from "../../src/shared/initial_of.ts";
import { bySound } from "../../src/shared/sound_of.ts";
import { QUARTERS, STREETS } from "./sample_town.ts";

/**
 * One line for each province, "id name: id name、id name", which `entries` takes apart at ": " and
 * "、"; other separators would merge names. A city's id is its province's times 100 plus a number,
 * as in 1003 and 100301. The home city is found here by its name, and the id beside it gives way
 * to `HOME_CITY`.
 */
const PROVINCES = `
1001 北京市: 100101 北京市
1002 天津市: 100201 天津市
1003 河北省: 100301 石家庄市、100302 唐山市、100303 秦皇岛市、100304 邯郸市、100305 邢台市、100306 保定市、100307 张家口市、100308 承德市、100309 沧州市、100310 廊坊市、100311 衡水市
1004 山西省: 100401 太原市、100402 大同市、100403 阳泉市、100404 长治市、100405 晋城市、100406 朔州市、100407 晋中市、100408 运城市、100409 忻州市、100410 临汾市、100411 吕梁市
1005 内蒙古自治区: 100501 呼和浩特市、100502 包头市、100503 乌海市、100504 赤峰市、100505 通辽市、100506 鄂尔多斯市、100507 呼伦贝尔市、100508 巴彦淖尔市、100509 乌兰察布市、100510 兴安盟、100511 锡林郭勒盟、100512 阿拉善盟
1006 辽宁省: 100601 沈阳市、100602 大连市、100603 鞍山市、100604 抚顺市、100605 本溪市、100606 丹东市、100607 锦州市、100608 营口市、100609 阜新市、100610 辽阳市、100611 盘锦市、100612 铁岭市、100613 朝阳市、100614 葫芦岛市
1007 吉林省: 100701 长春市、100702 吉林市、100703 四平市、100704 辽源市、100705 通化市、100706 白山市、100707 松原市、100708 白城市、100709 延边朝鲜族自治州
1008 黑龙江省: 100801 哈尔滨市、100802 齐齐哈尔市、100803 鸡西市、100804 鹤岗市、100805 双鸭山市、100806 大庆市、100807 伊春市、100808 佳木斯市、100809 七台河市、100810 牡丹江市、100811 黑河市、100812 绥化市、100813 大兴安岭地区
1009 上海市: 100901 上海市
1010 江苏省: 101001 南京市、101002 无锡市、101003 徐州市、101004 常州市、101005 苏州市、101006 南通市、101007 连云港市、101008 淮安市、101009 盐城市、101010 扬州市、101011 镇江市、101012 泰州市、101013 宿迁市
1011 浙江省: 101101 杭州市、101102 宁波市、101103 温州市、101104 嘉兴市、101105 湖州市、101106 绍兴市、101107 金华市、101108 衢州市、101109 舟山市、101110 台州市、101111 丽水市
1012 安徽省: 101201 合肥市、101202 芜湖市、101203 蚌埠市、101204 淮南市、101205 马鞍山市、101206 淮北市、101207 铜陵市、101208 安庆市、101209 黄山市、101210 滁州市、101211 阜阳市、101212 宿州市、101213 六安市、101214 亳州市、101215 池州市、101216 宣城市
1013 福建省: 101301 福州市、101302 厦门市、101303 莆田市、101304 三明市、101305 泉州市、101306 漳州市、101307 南平市、101308 龙岩市、101309 宁德市
1014 江西省: 101401 南昌市、101402 景德镇市、101403 萍乡市、101404 九江市、101405 新余市、101406 鹰潭市、101407 赣州市、101408 吉安市、101409 宜春市、101410 抚州市、101411 上饶市
1015 山东省: 101501 济南市、101502 青岛市、101503 淄博市、101504 枣庄市、101505 东营市、101506 烟台市、101507 潍坊市、101508 济宁市、101509 泰安市、101510 威海市、101511 日照市、101512 临沂市、101513 德州市、101514 聊城市、101515 滨州市、101516 菏泽市
1016 河南省: 101601 郑州市、101602 开封市、101603 洛阳市、101604 平顶山市、101605 安阳市、101606 鹤壁市、101607 新乡市、101608 焦作市、101609 濮阳市、101610 许昌市、101611 漯河市、101612 三门峡市、101613 南阳市、101614 商丘市、101615 信阳市、101616 周口市、101617 驻马店市、101618 济源市
1017 湖北省: 101701 武汉市、101702 黄石市、101703 十堰市、101704 宜昌市、101705 襄阳市、101706 鄂州市、101707 荆门市、101708 孝感市、101709 荆州市、101710 黄冈市、101711 咸宁市、101712 随州市、101713 恩施土家族苗族自治州
1018 湖南省: 101801 长沙市、101802 株洲市、101803 湘潭市、101804 衡阳市、101805 邵阳市、101806 岳阳市、101807 常德市、101808 张家界市、101809 益阳市、101810 郴州市、101811 永州市、101812 怀化市、101813 娄底市、101814 湘西土家族苗族自治州
1019 广东省: 101901 广州市、101902 韶关市、101903 深圳市、101904 珠海市、101905 汕头市、101906 佛山市、101907 江门市、101908 湛江市、101909 茂名市、101910 肇庆市、101911 惠州市、101912 梅州市、101913 汕尾市、101914 河源市、101915 阳江市、101916 清远市、101917 东莞市、101918 中山市、101919 潮州市、101920 揭阳市、101921 云浮市
1020 广西壮族自治区: 102001 南宁市、102002 柳州市、102003 桂林市、102004 梧州市、102005 北海市、102006 防城港市、102007 钦州市、102008 贵港市、102009 玉林市、102010 百色市、102011 贺州市、102012 河池市、102013 来宾市、102014 崇左市
1021 海南省: 102101 海口市、102102 三亚市、102103 三沙市、102104 儋州市
1022 重庆市: 102201 重庆市
1023 四川省: 102301 成都市、102302 自贡市、102303 攀枝花市、102304 泸州市、102305 德阳市、102306 绵阳市、102307 广元市、102308 遂宁市、102309 内江市、102310 乐山市、102311 南充市、102312 眉山市、102313 宜宾市、102314 广安市、102315 达州市、102316 雅安市、102317 巴中市、102318 资阳市、102319 阿坝藏族羌族自治州、102320 甘孜藏族自治州、102321 凉山彝族自治州
1024 贵州省: 102401 贵阳市、102402 六盘水市、102403 遵义市、102404 安顺市、102405 毕节市、102406 铜仁市、102407 黔西南布依族苗族自治州、102408 黔东南苗族侗族自治州、102409 黔南布依族苗族自治州
1025 云南省: 102501 昆明市、102502 曲靖市、102503 玉溪市、102504 保山市、102505 昭通市、102506 丽江市、102507 普洱市、102508 临沧市、102509 楚雄彝族自治州、102510 红河哈尼族彝族自治州、102511 文山壮族苗族自治州、102512 西双版纳傣族自治州、102513 大理白族自治州、102514 德宏傣族景颇族自治州、102515 怒江傈僳族自治州、102516 迪庆藏族自治州
1026 西藏自治区: 102601 拉萨市、102602 日喀则市、102603 昌都市、102604 林芝市、102605 山南市、102606 那曲市、102607 阿里地区
1027 陕西省: 102701 西安市、102702 铜川市、102703 宝鸡市、102704 咸阳市、102705 渭南市、102706 延安市、102707 汉中市、102708 榆林市、102709 安康市、102710 商洛市
1028 甘肃省: 102801 兰州市、102802 嘉峪关市、102803 金昌市、102804 白银市、102805 天水市、102806 武威市、102807 张掖市、102808 平凉市、102809 酒泉市、102810 庆阳市、102811 定西市、102812 陇南市、102813 临夏回族自治州、102814 甘南藏族自治州
1029 青海省: 102901 西宁市、102902 海东市、102903 海北藏族自治州、102904 黄南藏族自治州、102905 海南藏族自治州、102906 果洛藏族自治州、102907 玉树藏族自治州、102908 海西蒙古族藏族自治州
1030 宁夏回族自治区: 103001 银川市、103002 石嘴山市、103003 吴忠市、103004 固原市、103005 中卫市
1031 新疆维吾尔自治区: 103101 乌鲁木齐市、103102 克拉玛依市、103103 吐鲁番市、103104 哈密市、103105 昌吉回族自治州、103106 博尔塔拉蒙古自治州、103107 巴音郭楞蒙古自治州、103108 阿克苏地区、103109 克孜勒苏柯尔克孜自治州、103110 喀什地区、103111 和田地区、103112 伊犁哈萨克自治州、103113 塔城地区、103114 阿勒泰地区
1032 台湾省: 103201 台北市、103202 高雄市、103203 台中市、103204 台南市、103205 新北市、103206 桃园市
1033 香港特别行政区: 103301 香港特别行政区
1034 澳门特别行政区: 103401 澳门特别行政区
`;

/** Districts of the cities that people of the region also look to; every other city has its "市区". */
const DISTRICTS = `
北京市: 10010101 东城区、10010102 西城区、10010103 朝阳区、10010104 丰台区、10010105 石景山区、10010106 海淀区、10010107 门头沟区、10010108 房山区、10010109 通州区、10010110 顺义区、10010111 昌平区、10010112 大兴区、10010113 怀柔区、10010114 平谷区、10010115 密云区、10010116 延庆区
天津市: 10020101 和平区、10020102 河东区、10020103 河西区、10020104 南开区、10020105 河北区、10020106 红桥区、10020107 东丽区、10020108 西青区、10020109 津南区、10020110 北辰区、10020111 武清区、10020112 宝坻区、10020113 滨海新区、10020114 宁河区、10020115 静海区、10020116 蓟州区
上海市: 10090101 黄浦区、10090102 徐汇区、10090103 长宁区、10090104 静安区、10090105 普陀区、10090106 虹口区、10090107 杨浦区、10090108 闵行区、10090109 宝山区、10090110 嘉定区、10090111 浦东新区、10090112 金山区、10090113 松江区、10090114 青浦区、10090115 奉贤区、10090116 崇明区
重庆市: 10220101 渝中区、10220102 江北区、10220103 南岸区、10220104 沙坪坝区、10220105 九龙坡区、10220106 大渡口区、10220107 渝北区、10220108 巴南区、10220109 北碚区、10220110 万州区、10220111 涪陵区
石家庄市: 10030101 长安区、10030102 桥西区、10030103 新华区、10030104 裕华区、10030105 藁城区、10030106 鹿泉区、10030107 栾城区、10030108 正定县、10030109 晋州市、10030110 新乐市
唐山市: 10030201 路南区、10030202 路北区、10030203 古冶区、10030204 开平区、10030205 丰润区、10030206 丰南区、10030207 曹妃甸区、10030208 玉田县、10030209 遵化市、10030210 迁安市
保定市: 10030601 竞秀区、10030602 莲池区、10030603 满城区、10030604 清苑区、10030605 徐水区、10030606 涿州市、10030607 高碑店市、10030608 定兴县、10030609 涞水县
沧州市: 10030901 新华区、10030902 运河区、10030903 任丘市、10030904 黄骅市、10030905 河间市、10030906 泊头市、10030907 青县
广州市: 10190101 越秀区、10190102 海珠区、10190103 荔湾区、10190104 天河区、10190105 白云区、10190106 黄埔区、10190107 番禺区、10190108 花都区、10190109 南沙区、10190110 增城区、10190111 从化区
深圳市: 10190301 福田区、10190302 罗湖区、10190303 南山区、10190304 盐田区、10190305 宝安区、10190306 龙岗区、10190307 龙华区、10190308 坪山区、10190309 光明区
杭州市: 10110101 上城区、10110102 拱墅区、10110103 西湖区、10110104 滨江区、10110105 萧山区、10110106 余杭区、10110107 临平区、10110108 钱塘区、10110109 富阳区
成都市: 10230101 锦江区、10230102 青羊区、10230103 金牛区、10230104 武侯区、10230105 成华区、10230106 龙泉驿区、10230107 双流区、10230108 温江区、10230109 郫都区
`;

/** The home city of the sample town: "# district", and below it "street: villages". */
const HOME = `
# 30855 广阳区
30856 银河北路街道: 3085601 银河社区、3085602 管道局社区、3085603 新世纪社区、3085604 康庄社区、3085605 文化里社区
30857 爱民东道街道: 3085701 爱民社区、3085702 永兴社区、3085703 圣陶花园社区、3085704 锦绣家园社区、3085705 群安社区
30858 解放道街道: 3085801 解放道社区、3085802 金桥社区、3085803 和平里社区、3085804 廊清社区
30859 新开路街道: 3085901 新开路社区、3085902 裕华社区、3085903 北大街社区、3085904 花园道社区
30860 新源道街道: 3086001 新源社区、3086002 尚都社区、3086003 孔雀城社区、3086004 馨语社区
30861 南尖塔镇: 3086101 南尖塔村、3086102 北尖塔村、3086103 大官地村、3086104 小官地村、3086105 薛营村、3086106 艾家务村
30862 万庄镇: 3086201 万庄村、3086202 稽查王村、3086203 辛其营村、3086204 大伍龙村、3086205 石桥村
30863 九州镇: 3086301 九州村、3086302 北旺村、3086303 炊庄村、3086304 白家务村
30864 北旺镇: 3086401 北旺村、3086402 东户屯村、3086403 小枣林村、3086404 相士屯村、3086405 麻营村
# 30870 安次区
30871 银河南路街道: 3087101 银河南社区、3087102 龙河社区、3087103 建南社区、3087104 东方花园社区
30872 光明西道街道: 3087201 光明社区、3087202 富康社区、3087203 惠民社区、3087204 金色家园社区
30873 永华道街道: 3087301 永华社区、3087302 华夏社区、3087303 常青社区、3087304 阳光社区
30874 落垡镇: 3087401 落垡村、3087402 东张务村、3087403 大王务村
30875 码头镇: 3087501 码头村、3087502 祁营村、3087503 西安庄村
30876 葛渔城镇: 3087601 葛渔城村、3087602 东丝窝村、3087603 西务村
30877 杨税务镇: 3087701 杨税务村、3087702 于常甫村、3087703 孟村
30878 仇庄镇: 3087801 仇庄村、3087802 景村、3087803 古县村
30879 北史家务镇: 3087901 北史家务村、3087902 麦洼村、3087903 祖各庄村
30880 龙河高新技术产业开发区: 3088001 龙河社区、3088002 富饶道社区
# 30882 廊坊开发区
30883 云鹏道街道: 3088301 云鹏社区、3088302 大学城社区、3088303 翡翠社区、3088304 华祥社区
30884 耀华道街道: 3088401 耀华社区、3088402 友谊社区、3088403 百合社区、3088404 祥云社区
# 30890 三河市
${STREETS}
# 30910 香河县
30911 淑阳镇: 3091101 淑阳社区、3091102 五一社区、3091103 新华社区
30912 蒋辛屯镇: 3091201 蒋辛屯村、3091202 北李庄村
30913 安平镇: 3091301 安平村、3091302 大香仪村
30914 刘宋镇: 3091401 刘宋村、3091402 河北屯村
# 30925 固安县
30926 固安镇: 3092601 新中街社区、3092602 育才社区、3092603 大卫城社区
30927 牛驼镇: 3092701 牛驼村、3092702 林城村
30928 宫村镇: 3092801 宫村、3092802 北马村
30929 渠沟镇: 3092901 渠沟村、3092902 北落店村
# 30940 霸州市
30941 裕华街道: 3094101 裕华社区、3094102 益津社区
30942 胜芳镇: 3094201 胜芳社区、3094202 中亭社区、3094203 石沟村
30943 霸州镇: 3094301 城关社区、3094302 栲栳圈村
30944 堂二里镇: 3094401 堂二里村、3094402 十间房村
# 30955 永清县
30956 永清镇: 3095601 益昌社区、3095602 武隆社区
30957 韩村镇: 3095701 韩村、3095702 陈各庄村
30958 里澜城镇: 3095801 里澜城村、3095802 惠元庄村
# 30970 大厂回族自治县
30971 大厂镇: 3097101 大厂社区、3097102 大马庄村
30972 夏垫镇: 3097201 夏垫村、3097202 北坞村
30973 祁各庄镇: 3097301 祁各庄村、3097302 冯兰庄村
# 30985 文安县
30986 文安镇: 3098601 城内社区、3098602 丰利社区
30987 左各庄镇: 3098701 左各庄村、3098702 安里屯村
# 31000 大城县
31001 平舒镇: 3100101 平舒社区、3100102 津保社区
31002 留各庄镇: 3100201 留各庄村、3100202 完城村
`;

/** Streets lie in a district, or in one of its quarters. */
export type Level = "PROVINCE" | "CITY" | "DISTRICT" | "QUARTER" | "STREET" | "VILLAGE";

/**
 * A node of the tree, which is held together by ids alone.
 */
export interface Area {
  id: number;
  name: string;
  level: Level;
  /**
   * The id of the area above; 0 for provinces. No area of the tables has that id, so a climb
   * through the parents ends there.
   */
  parent: number;
  /** The middle of a street, as far as it is known. */
  middle?: ReturnType<typeof placeOf>;
}

/** The development server needs the settings of ".env.local" before its tools read that file, in their own way. */
function settingsInDevelopment(): Env {
  // The names set before the file is loaded. `loadEnvFile` leaves variables alone that exist
  // already, so whatever is missing here afterwards came from the file.
  const names = new Set(Object.keys(process.env));
  try {
    process.loadEnvFile(".env.local");
  } catch {
    // There is none.
  }
  // Has to be built between loading the file and removing its variables again, while they can be
  // read.
  const settings = new Env();
  // Takes out just what the file brought in. What was set from outside stays, and the tools find
  // the environment as it was.
  for (const name of Object.keys(process.env)) if (!names.has(name)) delete process.env[name];
  return settings;
}
/**
 * Vite provides `import.meta.env` in the code that it processes. Where plain Node runs this module
 * it is undefined, and the settings file is read by hand.
 */
const settings = import.meta.env ? new Env() : settingsInDevelopment();
const { defaultCity: home, defaultDistrict: served, defaultPlace, townStreets } = settings;

/**
 * Comes from the settings and not from `PROVINCES`, so the home city may have another id than its
 * line there says.
 */
export const HOME_CITY = home.id;
/** The district that the app serves: its market lies here. */
export const SERVICE_AREA = served.id;
export const TOWN = served.name;
export const TOWN_MIDDLE = defaultPlace;
/** The customer service's number, as it was set: `servicePhone` tells what people may call. */
export const SERVICE_PHONE = settings.servicePhone;
/** The operator's bank account, if they have named one. */
export const BANK_ACCOUNT = settings.bankAccount;
/**
 * Decides where streets come from: the tables `HOME` and `QUARTERS` for the sample town, or the
 * setting `townStreets` for any other.
 */
export const { isSampleTown } = settings;

/**
 * Both maps are filled by `add` while the module loads, and the functions below only read them.
 */
const areas = new Map<number, Area>();
/**
 * By the id of the parent, in the order in which areas were added; provinces are under 0.
 */
const children = new Map<number, Area[]>();
/** Whose ids others have had. */
const twice: Area[] = [];

/**
 * Enters an area in both maps and returns its id, so that the caller can hand it on as the parent
 * of the next level. The parent itself needn't be there yet: quarters are added before their
 * district.
 */
function add([id, name]: Numbered, level: Level, parent: number, middle?: Area["middle"]): number {
  const area = { id, name, level, parent, middle };
  if (areas.has(id)) twice.push(area);
  // With an id that is taken, the later area replaces the earlier one here, while `children` lists
  // both. That is why `twice` remembers it.
  areas.set(id, area);
  const siblings = children.get(parent);
  if (siblings) siblings.push(area);
  else children.set(parent, [area]);
  return id;
}

type Numbered = [id: number, name: string];
/**
 * Splits at the first space only: the group in the pattern keeps the rest whole. "30856 银河北路街道"
 * gives 30856 and the name, and a name followed by a place stays one text, which the loop over the
 * streets splits once more.
 */
const numbered = (entry: string): Numbered => {
  const [id, name = ""] = entry.split(/ (.*)/);
  return [Number(id), name];
};
/** Of lines "title: id name、id name、…". */
const entries = (table: string) =>
  table
    .trim()
    .split(/\n+/)
    .map((line): [string, Numbered[]] => {
      // A line without ": ", such as "# 30855 广阳区", is all title and has no items.
      const [title = "", items] = line.split(": ");
      return [title, items?.split("、").map(numbered) ?? []];
    });

/** The same of a setting, where each has its id by its place. */
const entriesIn = (setting: string) =>
  setting
    .trim()
    .split(/\s*[|\n]\s*/)
    .map((line, place): [string, Numbered[]] => {
      // The colon may be the ASCII or the full-width one, as people type both.
      const [street = "", villages = ""] = line.split(/[:：]\s*/);
      // Ids follow from the order in the setting. If the town is 30890, its third street gets
      // 30893 and the second village there 3089302. New streets and villages therefore belong at
      // the end: one put in between would shift the ids after it, by which addresses are stored.
      const id = SERVICE_AREA + place + 1;
      const names = villages.split("、").filter(Boolean);
      return [`${id} ${street}`, names.map((name, nth) => [id * 100 + nth + 1, name])];
    });

const provinces = entries(PROVINCES);
// A home city that the table doesn't know gets a province of its own name, with an id after the
// last: there are 34, from 1001 on, so it is 1035. Without it the home city would be missing from
// the tree, and climbing from its districts would end at nothing.
if (!provinces.some(([, cities]) => cities.some(([, name]) => name === home.name)))
  provinces.push([`${1001 + provinces.length} ${home.name}`, [[HOME_CITY, home.name]]]);
/**
 * By the city's name, as the titles of this table carry no id.
 */
const districts = new Map(entries(DISTRICTS));
for (const [title, cities] of provinces) {
  const province = add(numbered(title), "PROVINCE", 0);
  for (const [id, name] of cities) {
    const isHome = name === home.name;
    // Its id also makes those of the districts below, so it has to be settled first.
    const city = add([isHome ? HOME_CITY : id, name], "CITY", province);
    // A city without listed districts gets a single one, as 100303 gets 10030301, so that there is
    // something to choose on this level. The home city gets none here, since its districts are
    // added further down.
    const below: Numbered[] = districts.get(name) ?? (isHome ? [] : [[city * 100 + 1, "市区"]]);
    // If the table lists the served town among the districts of the home city, it is left out
    // here; otherwise it would appear twice, under two ids.
    for (const one of below) if (!isHome || one[1] !== served.name) add(one, "DISTRICT", city); // the town itself follows below
  }
}

/**
 * From a street's name to its quarter's id. It has to be complete before streets are added, as
 * they look up their parent in it. The name alone counts, whatever the district, so a street
 * listed in a quarter needs a name that no other has.
 */
const quarterOf = new Map<string, number>();
for (const line of isSampleTown ? QUARTERS.trim().split("\n") : []) {
  const [title = "", streets = ""] = line.split(": ");
  const quarter = add(numbered(title), "QUARTER", SERVICE_AREA);
  for (const street of streets.split("、")) quarterOf.set(street, quarter);
}

/**
 * The district whose "# " line came last; the streets after it belong there. So each table has to
 * begin with such a line.
 */
let district = 0;
/**
 * Brings the settings of another town into the form of `HOME`: a "# " line, then its streets. If
 * it names no streets, one street with the town's name stands for all of it, so that addresses
 * still have a street.
 */
const ownTown = () => [...entries(`# ${SERVICE_AREA} ${served.name}`), ...entriesIn(townStreets || served.name)];
for (const [title, villages] of isSampleTown ? entries(HOME) : ownTown()) {
  if (title.startsWith("# ")) {
    const [id, name] = numbered(title.slice(2));
    // The served town takes its id from the settings even where the table gives another, since
    // `SERVICE_AREA` is what the rest asks for.
    district = add([name === served.name ? SERVICE_AREA : id, name], "DISTRICT", HOME_CITY);
  } else {
    const [id, text] = numbered(title);
    // After the street's name there may be another space and its place, which becomes `middle`.
    const [name = "", middle] = text.split(/ (.*)/);
    // A street in a quarter hangs below that and not directly below the district. Whoever looks
    // for the streets of a district has to go through both, as `areasBelow` does.
    const street = add([id, name], "STREET", quarterOf.get(name) ?? district, middle ? placeOf(middle) : undefined);
    for (const village of villages) add(village, "VILLAGE", street);
  }
}

// The numbers of another town come from its settings, and can't be helped.
const [again] = isSampleTown ? twice : [];
// Thrown while the module loads, so nothing that imports it starts with two places under one id.
// It names the first clash only; others show up once that is settled.
if (again) {
  // Counts up from the id in question to the next gap: if 7 and 8 are taken, a second 7 is told 9.
  let free = again.id;
  while (areas.has(free)) free++;
  throw new Error(
    `backend/reference/areas.ts or sample_town.ts: ${again.name} has the id ${again.id}, and so has another place. Give ${free}, which is free, to the new one; the other keeps its own.`,
  );
}

/**
 * Undefined for an id that no area has.
 */
export const areaOf = (id: number) => areas.get(id);

/** Of a town that names its streets, those of which it doesn't say where they are. */
export const lostStreets: readonly string[] = (townStreets ? areasBelow(SERVICE_AREA, "STREET") : [])
  .filter(({ middle }) => !middle)
  .map(({ name }) => name);

/** The areas of one level below an area, however far down. */
export function areasBelow(id: number, level: Level): Area[] {
  // Goes down until it meets the level and no further, and leaves out the area itself. So the
  // cities below a city are none, and so are those of an unknown id.
  return (children.get(id) ?? []).flatMap((child) => (child.level === level ? [child] : areasBelow(child.id, level)));
}

/** The area of a level in which another lies, or which it is. */
export function areaAbove(id: number, level: Level): Area | undefined {
  // Climbs from the area itself: from village 3085601 over street 30856 and district 30855 to the
  // home city. A level that isn't on the way, such as the quarter of a street directly in its
  // district, leads past the province to undefined.
  let area = areas.get(id);
  while (area && area.level !== level) area = areas.get(area.parent);
  return area;
}

/** Whether an area is another one, or lies in it. An address known by its street alone may lie in any village there. */
export function liesIn(id: number, other: number): boolean {
  const asked = areas.get(other);
  // This makes the relation run both ways between a street and its villages: 30856 lies in
  // 3085601, and the other way round. `areasIn` of a village therefore contains its street too,
  // but not the other villages there.
  if (asked?.level === "VILLAGE" && asked.parent === id) return true;
  let area = areas.get(id);
  // Begins with the area itself, so each known area lies in itself. An unknown id on either side
  // gives false.
  while (area && area.id !== other) area = areas.get(area.parent);
  return area !== undefined;
}

/** All areas that lie in one. */
export const areasIn = (other: number): number[] => [...areas.keys()].filter((id) => liesIn(id, other));

/**
 * One heading of a picker: `py` holds the initial under which the areas of `subList` stand.
 */
export interface AreaGroup {
  py: string;
  subList: { id: number; name: string }[];
}

/** Areas as the pickers list them: by sound, under their initial letters. */
export function grouped(list: readonly Area[]): AreaGroup[] {
  const groups = new Map<string, AreaGroup["subList"]>();
  // Sorting before grouping puts each `subList` in order without another sort. `toSorted` makes a
  // copy, so the caller's list keeps its order.
  for (const { id, name } of list.toSorted((a, b) => bySound.compare(a.name, b.name))) {
    const initial = initialOf(name);
    const group = groups.get(initial);
    if (group) group.push({ id, name });
    else groups.set(initial, [{ id, name }]);
  }
  // The groups were made in the order of their first names, so the headings are sorted on their
  // own. As keys of a map they are all different, and the comparison needs no case for equal ones.
  return [...groups].sort(([a], [b]) => (a < b ? -1 : 1)).map(([py, subList]) => ({ py, subList }));
}
