/**
 * Places by name: every province with its cities, and the home region down to villages.
 * Ids of the home region are fixed, since the app and saved accounts hold them.
 */
import { Env, placeOf } from "../../src/globalconfig/environments/env.ts";
import { initialOf } from "../../src/shared/initial_of.ts";
import { ours } from "../../src/shared/sentence.ts";
import { bySound } from "../../src/shared/sound_of.ts";
import { QUARTERS, STREETS } from "./sample_town.ts";

const PROVINCES = `
北京市: 北京市
天津市: 天津市
河北省: 石家庄市、唐山市、秦皇岛市、邯郸市、邢台市、保定市、张家口市、承德市、沧州市、廊坊市、衡水市
山西省: 太原市、大同市、阳泉市、长治市、晋城市、朔州市、晋中市、运城市、忻州市、临汾市、吕梁市
内蒙古自治区: 呼和浩特市、包头市、乌海市、赤峰市、通辽市、鄂尔多斯市、呼伦贝尔市、巴彦淖尔市、乌兰察布市、兴安盟、锡林郭勒盟、阿拉善盟
辽宁省: 沈阳市、大连市、鞍山市、抚顺市、本溪市、丹东市、锦州市、营口市、阜新市、辽阳市、盘锦市、铁岭市、朝阳市、葫芦岛市
吉林省: 长春市、吉林市、四平市、辽源市、通化市、白山市、松原市、白城市、延边朝鲜族自治州
黑龙江省: 哈尔滨市、齐齐哈尔市、鸡西市、鹤岗市、双鸭山市、大庆市、伊春市、佳木斯市、七台河市、牡丹江市、黑河市、绥化市、大兴安岭地区
上海市: 上海市
江苏省: 南京市、无锡市、徐州市、常州市、苏州市、南通市、连云港市、淮安市、盐城市、扬州市、镇江市、泰州市、宿迁市
浙江省: 杭州市、宁波市、温州市、嘉兴市、湖州市、绍兴市、金华市、衢州市、舟山市、台州市、丽水市
安徽省: 合肥市、芜湖市、蚌埠市、淮南市、马鞍山市、淮北市、铜陵市、安庆市、黄山市、滁州市、阜阳市、宿州市、六安市、亳州市、池州市、宣城市
福建省: 福州市、厦门市、莆田市、三明市、泉州市、漳州市、南平市、龙岩市、宁德市
江西省: 南昌市、景德镇市、萍乡市、九江市、新余市、鹰潭市、赣州市、吉安市、宜春市、抚州市、上饶市
山东省: 济南市、青岛市、淄博市、枣庄市、东营市、烟台市、潍坊市、济宁市、泰安市、威海市、日照市、临沂市、德州市、聊城市、滨州市、菏泽市
河南省: 郑州市、开封市、洛阳市、平顶山市、安阳市、鹤壁市、新乡市、焦作市、濮阳市、许昌市、漯河市、三门峡市、南阳市、商丘市、信阳市、周口市、驻马店市、济源市
湖北省: 武汉市、黄石市、十堰市、宜昌市、襄阳市、鄂州市、荆门市、孝感市、荆州市、黄冈市、咸宁市、随州市、恩施土家族苗族自治州
湖南省: 长沙市、株洲市、湘潭市、衡阳市、邵阳市、岳阳市、常德市、张家界市、益阳市、郴州市、永州市、怀化市、娄底市、湘西土家族苗族自治州
广东省: 广州市、韶关市、深圳市、珠海市、汕头市、佛山市、江门市、湛江市、茂名市、肇庆市、惠州市、梅州市、汕尾市、河源市、阳江市、清远市、东莞市、中山市、潮州市、揭阳市、云浮市
广西壮族自治区: 南宁市、柳州市、桂林市、梧州市、北海市、防城港市、钦州市、贵港市、玉林市、百色市、贺州市、河池市、来宾市、崇左市
海南省: 海口市、三亚市、三沙市、儋州市
重庆市: 重庆市
四川省: 成都市、自贡市、攀枝花市、泸州市、德阳市、绵阳市、广元市、遂宁市、内江市、乐山市、南充市、眉山市、宜宾市、广安市、达州市、雅安市、巴中市、资阳市、阿坝藏族羌族自治州、甘孜藏族自治州、凉山彝族自治州
贵州省: 贵阳市、六盘水市、遵义市、安顺市、毕节市、铜仁市、黔西南布依族苗族自治州、黔东南苗族侗族自治州、黔南布依族苗族自治州
云南省: 昆明市、曲靖市、玉溪市、保山市、昭通市、丽江市、普洱市、临沧市、楚雄彝族自治州、红河哈尼族彝族自治州、文山壮族苗族自治州、西双版纳傣族自治州、大理白族自治州、德宏傣族景颇族自治州、怒江傈僳族自治州、迪庆藏族自治州
西藏自治区: 拉萨市、日喀则市、昌都市、林芝市、山南市、那曲市、阿里地区
陕西省: 西安市、铜川市、宝鸡市、咸阳市、渭南市、延安市、汉中市、榆林市、安康市、商洛市
甘肃省: 兰州市、嘉峪关市、金昌市、白银市、天水市、武威市、张掖市、平凉市、酒泉市、庆阳市、定西市、陇南市、临夏回族自治州、甘南藏族自治州
青海省: 西宁市、海东市、海北藏族自治州、黄南藏族自治州、海南藏族自治州、果洛藏族自治州、玉树藏族自治州、海西蒙古族藏族自治州
宁夏回族自治区: 银川市、石嘴山市、吴忠市、固原市、中卫市
新疆维吾尔自治区: 乌鲁木齐市、克拉玛依市、吐鲁番市、哈密市、昌吉回族自治州、博尔塔拉蒙古自治州、巴音郭楞蒙古自治州、阿克苏地区、克孜勒苏柯尔克孜自治州、喀什地区、和田地区、伊犁哈萨克自治州、塔城地区、阿勒泰地区
台湾省: 台北市、高雄市、台中市、台南市、新北市、桃园市
香港特别行政区: 香港特别行政区
澳门特别行政区: 澳门特别行政区
`;

/** Districts of the cities that people of the region also look to; every other city has its "市区". */
const DISTRICTS = `
北京市: 东城区、西城区、朝阳区、丰台区、石景山区、海淀区、门头沟区、房山区、通州区、顺义区、昌平区、大兴区、怀柔区、平谷区、密云区、延庆区
天津市: 和平区、河东区、河西区、南开区、河北区、红桥区、东丽区、西青区、津南区、北辰区、武清区、宝坻区、滨海新区、宁河区、静海区、蓟州区
上海市: 黄浦区、徐汇区、长宁区、静安区、普陀区、虹口区、杨浦区、闵行区、宝山区、嘉定区、浦东新区、金山区、松江区、青浦区、奉贤区、崇明区
重庆市: 渝中区、江北区、南岸区、沙坪坝区、九龙坡区、大渡口区、渝北区、巴南区、北碚区、万州区、涪陵区
石家庄市: 长安区、桥西区、新华区、裕华区、藁城区、鹿泉区、栾城区、正定县、晋州市、新乐市
唐山市: 路南区、路北区、古冶区、开平区、丰润区、丰南区、曹妃甸区、玉田县、遵化市、迁安市
保定市: 竞秀区、莲池区、满城区、清苑区、徐水区、涿州市、高碑店市、定兴县、涞水县
沧州市: 新华区、运河区、任丘市、黄骅市、河间市、泊头市、青县
广州市: 越秀区、海珠区、荔湾区、天河区、白云区、黄埔区、番禺区、花都区、南沙区、增城区、从化区
深圳市: 福田区、罗湖区、南山区、盐田区、宝安区、龙岗区、龙华区、坪山区、光明区
杭州市: 上城区、拱墅区、西湖区、滨江区、萧山区、余杭区、临平区、钱塘区、富阳区
成都市: 锦江区、青羊区、金牛区、武侯区、成华区、龙泉驿区、双流区、温江区、郫都区
`;

/** The home city of the sample town: "district id" and below it "street: villages". */
const HOME = `
# 广阳区 30855
银河北路街道: 银河社区、管道局社区、新世纪社区、康庄社区、文化里社区
爱民东道街道: 爱民社区、永兴社区、圣陶花园社区、锦绣家园社区、群安社区
解放道街道: 解放道社区、金桥社区、和平里社区、廊清社区
新开路街道: 新开路社区、裕华社区、北大街社区、花园道社区
新源道街道: 新源社区、尚都社区、孔雀城社区、馨语社区
南尖塔镇: 南尖塔村、北尖塔村、大官地村、小官地村、薛营村、艾家务村
万庄镇: 万庄村、稽查王村、辛其营村、大伍龙村、石桥村
九州镇: 九州村、北旺村、炊庄村、白家务村
北旺镇: 北旺村、东户屯村、小枣林村、相士屯村、麻营村
# 安次区 30870
银河南路街道: 银河南社区、龙河社区、建南社区、东方花园社区
光明西道街道: 光明社区、富康社区、惠民社区、金色家园社区
永华道街道: 永华社区、华夏社区、常青社区、阳光社区
落垡镇: 落垡村、东张务村、大王务村
码头镇: 码头村、祁营村、西安庄村
葛渔城镇: 葛渔城村、东丝窝村、西务村
杨税务镇: 杨税务村、于常甫村、孟村
仇庄镇: 仇庄村、景村、古县村
北史家务镇: 北史家务村、麦洼村、祖各庄村
龙河高新技术产业开发区: 龙河社区、富饶道社区
# 廊坊开发区 30882
云鹏道街道: 云鹏社区、大学城社区、翡翠社区、华祥社区
耀华道街道: 耀华社区、友谊社区、百合社区、祥云社区
# 三河市 30890
${STREETS}
# 香河县 30910
淑阳镇: 淑阳社区、五一社区、新华社区
蒋辛屯镇: 蒋辛屯村、北李庄村
安平镇: 安平村、大香仪村
刘宋镇: 刘宋村、河北屯村
# 固安县 30925
固安镇: 新中街社区、育才社区、大卫城社区
牛驼镇: 牛驼村、林城村
宫村镇: 宫村、北马村
渠沟镇: 渠沟村、北落店村
# 霸州市 30940
裕华街道: 裕华社区、益津社区
胜芳镇: 胜芳社区、中亭社区、石沟村
霸州镇: 城关社区、栲栳圈村
堂二里镇: 堂二里村、十间房村
# 永清县 30955
永清镇: 益昌社区、武隆社区
韩村镇: 韩村、陈各庄村
里澜城镇: 里澜城村、惠元庄村
# 大厂回族自治县 30970
大厂镇: 大厂社区、大马庄村
夏垫镇: 夏垫村、北坞村
祁各庄镇: 祁各庄村、冯兰庄村
# 文安县 30985
文安镇: 城内社区、丰利社区
左各庄镇: 左各庄村、安里屯村
# 大城县 31000
平舒镇: 平舒社区、津保社区
留各庄镇: 留各庄村、完城村
`;

/** Streets lie in a district, or in one of its quarters. */
export type Level = "PROVINCE" | "CITY" | "DISTRICT" | "QUARTER" | "STREET" | "VILLAGE";

export interface Area {
  id: number;
  name: string;
  level: Level;
  parent: number;
  /** The middle of a street, as far as it is known. */
  middle?: ReturnType<typeof placeOf>;
}

/** The development server needs the settings of ".env.local" before its tools read that file, in their own way. */
function settingsInDevelopment(): Env {
  const names = new Set(Object.keys(process.env));
  try {
    process.loadEnvFile(".env.local");
  } catch {
    // There is none.
  }
  const settings = new Env();
  for (const name of Object.keys(process.env)) if (!names.has(name)) delete process.env[name];
  return settings;
}
const settings = import.meta.env ? new Env() : settingsInDevelopment();
const { defaultCity: home, defaultDistrict: served, defaultPlace, townStreets } = settings;

export const HOME_CITY = home.id;
/** The district that the app serves: its market lies here. */
export const SERVICE_AREA = served.id;
export const TOWN = served.name;
/** The customer service's number. */
export const SERVICE_PHONE = ours(settings.servicePhone);
/** The only one that has sample people, and a map with buildings; whoever names its real streets wants neither. */
export const isSampleTown = served.name === "三河市" && !townStreets;

const areas = new Map<number, Area>();
const children = new Map<number, Area[]>();

function add(id: number, name: string, level: Level, parent: number, middle?: Area["middle"]): number {
  const area = { id, name, level, parent, middle };
  areas.set(id, area);
  const siblings = children.get(parent);
  if (siblings) siblings.push(area);
  else children.set(parent, [area]);
  return id;
}

const entries = (table: string) =>
  table
    .trim()
    .split(/\s*[|\n]\s*/)
    .map((line): [string, string[]] => {
      const [name = "", items = ""] = line.split(/[:：]\s*/);
      return [name, items.split("、").filter(Boolean)];
    });

const provinces = entries(PROVINCES);
if (!provinces.some(([, cities]) => cities.includes(home.name))) provinces.push([home.name, [home.name]]);
const districts = new Map(entries(DISTRICTS));
for (const [place, [provinceName, cities]] of provinces.entries()) {
  const province = add(1001 + place, provinceName, "PROVINCE", 0);
  for (const [nth, cityName] of cities.entries()) {
    const isHome = cityName === home.name;
    const city = add(isHome ? HOME_CITY : province * 100 + nth + 1, cityName, "CITY", province);
    const names = isHome ? [] : (districts.get(cityName) ?? ["市区"]);
    for (const [index, name] of names.entries()) add(city * 100 + index + 1, name, "DISTRICT", city);
  }
}

const quarterOf = new Map<string, number>();
for (const [place, [name, streets]] of (isSampleTown ? entries(QUARTERS) : []).entries()) {
  const quarter = add(SERVICE_AREA * 100 + place + 1, name, "QUARTER", SERVICE_AREA);
  for (const street of streets) quarterOf.set(street, quarter);
}

let district = 0;
let street = 0;
for (const [title, villages] of entries(isSampleTown ? HOME : `# ${served.name}\n${townStreets || served.name}`)) {
  const [name = "", detail] = title.replace("# ", "").split(/ (.*)/);
  if (title.startsWith("# ")) {
    district = add(name === served.name ? SERVICE_AREA : Number(detail), name, "DISTRICT", HOME_CITY);
    street = district;
  } else {
    add(++street, name, "STREET", quarterOf.get(name) ?? district, detail ? placeOf(detail) : defaultPlace);
    for (const [index, village] of villages.entries()) add(street * 100 + index + 1, village, "VILLAGE", street);
  }
}

export const areaOf = (id: number) => areas.get(id);

/** The areas of one level below an area, however far down. */
export function areasBelow(id: number, level: Level): Area[] {
  return (children.get(id) ?? []).flatMap((child) => (child.level === level ? [child] : areasBelow(child.id, level)));
}

/** The area of a level in which another lies, or which it is. */
export function areaAbove(id: number, level: Level): Area | undefined {
  let area = areas.get(id);
  while (area && area.level !== level) area = areas.get(area.parent);
  return area;
}

/** Whether an area is another one, or lies in it. An address known by its street alone may lie in any village there. */
export function liesIn(id: number, other: number): boolean {
  const asked = areas.get(other);
  if (asked?.level === "VILLAGE" && asked.parent === id) return true;
  let area = areas.get(id);
  while (area && area.id !== other) area = areas.get(area.parent);
  return area !== undefined;
}

/** All areas that lie in one. */
export const areasIn = (other: number): number[] => [...areas.keys()].filter((id) => liesIn(id, other));

export interface AreaGroup {
  py: string;
  subList: { id: number; name: string }[];
}

/** Areas as the pickers list them: by sound, under their initial letters. */
export function grouped(list: readonly Area[]): AreaGroup[] {
  const groups = new Map<string, AreaGroup["subList"]>();
  for (const { id, name } of list.toSorted((a, b) => bySound.compare(a.name, b.name))) {
    const initial = initialOf(name);
    const group = groups.get(initial);
    if (group) group.push({ id, name });
    else groups.set(initial, [{ id, name }]);
  }
  return [...groups].sort(([a], [b]) => (a < b ? -1 : 1)).map(([py, subList]) => ({ py, subList }));
}
