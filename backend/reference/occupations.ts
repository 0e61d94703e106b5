/**
 * Post categories on three levels, with what goes with a trade: usual monthly pay in thousands and its skills.
 *   # field
 *   trade | pay | post、post、… | skill、skill、…
 * A code is made of an entry's place, and is stored: add at the end of a line or of a field.
 */
const TABLE = `
# 互联网/技术
后端开发 | 9-22 | Java、PHP、Python、C++、C#、Golang、Node.js、全栈工程师、架构师、技术经理 | Spring Boot、MySQL、Redis、微服务、Linux、消息队列、Docker
前端/移动开发 | 8-20 | 前端开发工程师、Android、iOS、小程序开发、Flutter、H5开发、UE4开发 | JavaScript、TypeScript、Vue、React、微信小程序、CSS3、工程化
测试/运维 | 7-16 | 测试工程师、自动化测试、运维工程师、网络工程师、系统工程师、DBA、网络安全 | Linux、Shell、接口测试、性能测试、Nginx、网络布线、Python
数据/人工智能 | 10-26 | 数据分析师、数据开发、算法工程师、机器学习、图像算法、数据标注、爬虫工程师 | Python、SQL、数据可视化、Hive、深度学习、Excel
技术支持 | 5-10 | 技术支持工程师、实施工程师、IT桌面支持、弱电工程师、售前工程师 | 项目实施、系统集成、客户培训、网络维护
# 产品/项目
产品经理 | 9-20 | 产品经理、产品专员、产品助理、数据产品经理、硬件产品经理、产品总监 | 原型设计、需求分析、Axure、用户调研、竞品分析
项目管理 | 8-18 | 项目经理、项目专员、项目助理、项目总监、PMO专员 | 进度管理、PMP、跨部门沟通、风险管理
# 设计
视觉/交互设计 | 6-13 | 平面设计、UI设计师、网页设计、美工、视觉设计师、交互设计师、包装设计 | Photoshop、Illustrator、Figma、排版、品牌设计
工业/空间设计 | 6-14 | 室内设计、家具设计、工业设计、展览设计、软装设计、橱窗设计、服装设计 | AutoCAD、3ds Max、SketchUp、效果图、量房
影像/动画 | 6-13 | 视频剪辑、摄影师、动画设计、3D设计师、插画师、修图师 | Premiere、After Effects、剪映、C4D、布光
# 运营/客服
内容/用户运营 | 5-11 | 新媒体运营、用户运营、内容运营、社群运营、活动运营、数据运营、视频运营 | 文案撰写、短视频、公众号、数据分析、活动策划
电商运营 | 6-13 | 淘宝运营、抖音运营、直播运营、跨境电商运营、商品运营、店铺店长、电商助理 | 店铺装修、直通车、选品、数据分析、直播带货
客服 | 4-7 | 在线客服、电话客服、售前客服、售后客服、客服主管、网络客服、客服专员 | 普通话标准、打字快、耐心细致、售后处理、情绪稳定
编辑/审核 | 4-8 | 文案编辑、网站编辑、内容审核、小说编辑、校对录入 | 文字功底、细心、选题策划、夜班可选
# 市场/广告
市场/营销 | 6-13 | 市场营销、市场推广、市场策划、品牌专员、地推专员、活动执行、市场经理 | 活动策划、渠道拓展、沟通能力、市场调研
广告/会展 | 5-11 | 广告设计、广告投放、媒介专员、会展策划、广告安装、文案策划 | 投放优化、创意策划、媒介资源、PPT
公关 | 6-12 | 公关专员、公关经理、媒体关系 | 新闻稿、危机公关、媒体沟通
# 销售
销售 | 6-15 | 销售专员、销售代表、大客户代表、渠道销售、区域销售、销售经理、销售助理、网络销售 | 客户开发、商务谈判、底薪加提成、抗压能力
电话/网络销售 | 5-12 | 电话销售、网络推广销售、邀约专员、续费顾问 | 话术培训、普通话标准、提供客户资源、提成高
门店销售 | 4-9 | 导购、店长、家居导购、手机销售、服装导购、珠宝销售、化妆品导购 | 亲和力、库存管理、陈列、会员维护
行业销售 | 7-18 | 汽车销售、医疗器械销售、课程顾问、房产销售、建材销售、软件销售、保险顾问 | 行业资源、客户维护、方案讲解、驾照
外贸销售 | 6-14 | 外贸业务员、外贸经理、外贸跟单 | 英语流利、阿里国际站、展会、单证
# 人事/行政/法务
人力资源 | 5-11 | 人事专员、招聘专员、人事主管、培训专员、薪酬绩效、人力资源经理、猎头顾问 | 招聘渠道、社保办理、考勤统计、劳动法
行政 | 4-8 | 行政专员、前台、行政助理、文员、总经理助理、后勤、行政经理、档案管理 | Office、公文写作、会议安排、形象好、双休
法务 | 6-14 | 法务专员、法务经理、律师助理、合规专员、知识产权专员 | 合同审核、法律职业资格、纠纷处理
# 财务/审计/税务
会计 | 4-10 | 会计、出纳、总账会计、成本会计、税务会计、往来会计、会计助理 | 用友、金蝶、纳税申报、初级会计证、开票
财务管理 | 9-20 | 财务主管、财务经理、财务总监、审计专员、财务分析 | 预算管理、财务报表、内部控制、中级会计师
# 高级管理
高级管理 | 15-40 | 总经理、副总经理、分公司总经理、厂长、运营总监、区域负责人 | 团队管理、战略规划、经营分析
# 生产制造
普工/技工 | 5-9 | 普工、操作工、包装工、组装工、电工、焊工、叉车工、钳工、车工、学徒工、打磨工 | 包吃住、两班倒、长白班、免费培训、当月发薪、设备操作、安全生产、量具使用
数控/模具 | 6-12 | 数控操作、CNC编程、模具工、铣床、注塑工、冲压工 | 看图纸、UG、FANUC系统、夜班补贴
机械/自动化 | 7-15 | 机械工程师、自动化工程师、设备维护、工艺工程师、机械设计、设备工程师、机械制图 | AutoCAD、SolidWorks、PLC、设备保养、工装夹具
质量/安全 | 5-10 | 质检员、质量工程师、体系工程师、安全员、化验员、品控主管 | ISO9001、量具使用、质量分析、安全员证
生产管理 | 7-14 | 生产主管、车间主任、生产计划员、班组长、生产文员、物料员 | 现场管理、精益生产、排产、ERP
# 电子/电气/通信
电子/硬件 | 8-18 | 硬件工程师、嵌入式开发、电子工程师、PCB工程师、单片机开发 | C语言、STM32、Altium Designer、示波器
电气/通信 | 7-14 | 电气工程师、通信工程师、电气设计、光纤熔接、通信施工 | 电工证、电气图纸、综合布线、登高证
# 采购/贸易
采购 | 5-11 | 采购专员、采购主管、采购助理、供应商管理、采购经理、买手 | 供应商开发、议价、合同管理、ERP
贸易/报关 | 5-10 | 单证员、报关员、贸易跟单、进出口专员 | 单证制作、英语、报关流程
# 物流/仓储/司机
仓储 | 5-8 | 仓库管理员、理货员、分拣员、搬运工、仓库主管、仓库文员、打包员 | 盘点、叉车证、包吃住、WMS系统
物流/配送 | 6-11 | 快递员、外卖骑手、配送员、物流专员、调度员、物流经理、同城跑腿 | 多劳多得、自带车优先、熟悉路况、车辆补贴
司机 | 6-12 | 货车司机、商务司机、网约车司机、客车司机、代驾、铲车司机、挖掘机司机 | C1驾照、B2驾照、三年以上驾龄、无重大事故
# 餐饮/酒店/旅游
餐饮 | 4-9 | 服务员、厨师、后厨、配菜打荷、收银员、咖啡师、面点师、奶茶店员、餐饮店长、传菜员、洗碗工 | 包吃住、健康证、排班灵活、月休四天
酒店 | 4-8 | 酒店前台、客房服务员、酒店经理、礼宾、宴会服务、布草房 | 礼仪、轮班、包食宿、英语基础
旅游 | 5-10 | 导游、计调、旅游顾问、签证专员、研学导师 | 导游证、线路设计、带团经验
# 零售/生活服务
零售 | 4-7 | 营业员、理货员、超市收银、便利店店员、促销员、防损员、连锁店长 | 早晚班、商品陈列、员工折扣
美容/健身 | 5-12 | 美容师、发型师、美甲师、健身教练、瑜伽教练、足疗师、宠物美容、游泳教练 | 免费培训、手法专业、客户维护、提成高
家政/维修 | 5-10 | 保洁、月嫂、育婴师、家电维修、水电维修、护工、钟点工、管道疏通 | 有责任心、健康证、上门服务、接单自由
安保 | 4-6 | 保安、保安队长、消防员、消防监控、巡逻员 | 消防证、包吃住、退伍军人优先
# 房地产/建筑
房产经纪 | 6-15 | 房产经纪人、置业顾问、房产店长、租赁顾问 | 新房二手房、无责底薪、带看、提成高
工程施工 | 7-15 | 施工员、项目经理、资料员、测量员、预算员、土建工程师、监理工程师、材料员 | 二建证书、识图、CAD、现场协调、广联达
装修/安装 | 6-12 | 装修工长、木工、油漆工、水电工、瓦工、安装工、幕墙安装 | 自带工具、经验丰富、按工结算
物业 | 4-9 | 物业管家、物业经理、工程维修、绿化工、物业客服、电梯维保 | 沟通协调、电工证、客户服务
# 教育培训
教师 | 5-12 | 幼儿园教师、小学教师、英语教师、数学教师、语文教师、美术教师、音乐教师、体育教师、家教 | 教师资格证、普通话二甲、有耐心、寒暑假
教务/咨询 | 4-9 | 教务管理、课程顾问、班主任、托管老师、园长、招生顾问 | 排课、家校沟通、亲和力
职业培训 | 6-13 | 培训讲师、驾校教练、编程老师、拓展培训 | 授课、课件制作、演讲能力
# 医疗健康
护理/医生 | 5-13 | 护士、全科医生、中医、口腔医生、康复治疗师、护士长、导诊 | 执业证书、静脉穿刺、夜班补贴、责任心
药店/医药 | 4-9 | 药店店员、执业药师、医药代表、药品检验、药店店长 | 药师证、GSP、会员服务
生物/器械 | 6-13 | 生物制药、临床研究、医疗器械研发、器械注册专员、实验室技术员 | GMP、实验记录、英文文献
# 金融
银行/证券 | 6-14 | 柜员、客户经理、理财顾问、证券经纪人、信贷专员、大堂经理 | 从业资格证、客户资源、风险意识
保险 | 5-13 | 保险代理人、理赔专员、保险内勤、车险专员 | 培训体系、时间自由、查勘定损
# 影视/直播
直播 | 6-16 | 主播、直播助理、带货主播、直播场控、中控、主播经纪人 | 镜头感、表达能力、形象好、提成高
影视制作 | 6-14 | 编导、摄像师、后期制作、化妆师、录音师、短视频编导 | 脚本撰写、分镜、灯光、剪映
# 农林/环保
农林牧渔 | 4-9 | 农艺师、园艺工、饲养员、兽医、农业技术员、大棚管理 | 吃苦耐劳、包吃住、种植技术
环保/能源 | 5-11 | 环保工程师、污水处理工、光伏安装、环境检测员、充电桩运维 | 环评、采样、登高证、设备巡检
`;

/**
 * One shape for all three levels: a field's subList holds trades, a trade's holds posts, and a
 * post's is null. The id is the code as text.
 */
export interface Occupation {
  id: string;
  code: number;
  name: string;
  remark: null;
  subList: Occupation[] | null;
}

/**
 * A trade with what the tree has no room for: pay, skills and the name of its field. Pay is the
 * low and high end in thousands a month.
 */
export interface Trade {
  code: number;
  name: string;
  field: string;
  pay: readonly [number, number];
  posts: readonly Occupation[];
  skills: readonly string[];
}

const node = (code: number, name: string, subList: Occupation[] | null): Occupation => ({
  id: String(code),
  code,
  name,
  remark: null,
  subList,
});

/**
 * Filled by the loop below and then exported as occupations: the same array, only typed as
 * read-only.
 */
const fields: Occupation[] = [];
export const trades: Trade[] = [];

// Lines are read from top to bottom, and a trade belongs to the last field line above it. Moving a
// trade below another field line therefore changes its code and the codes of its posts.
for (const line of TABLE.trim().split("\n")) {
  // Only the start of a line counts, so the "C#" among the posts doesn't make a field.
  if (line.startsWith("# ")) {
    // The number is taken before the push, so the first field gets 10000 and the second 20000. Its
    // list starts empty and is filled by the trade lines that follow.
    fields.push(node((fields.length + 1) * 10000, line.slice(2), []));
    continue;
  }
  // Holds because the table begins with a field line; a trade line before it would end the start
  // with an error.
  const field = fields.at(-1)!;
  // The separator includes its spaces, and the four columns are told apart by order alone.
  const [name = "", pay = "", posts = "", skills = ""] = line.split(" | ");
  // Counts the trades already in the field, so it must run before the push below: 后端开发 finds none
  // and gets 10100, 前端/移动开发 finds one and gets 10200.
  const code = field.code + (field.subList!.length + 1) * 100;
  // Posts count from 1 above the trade's code: Java is 10101, PHP 10102. More than 99 in a line
  // would run into the next trade's codes. The same name in two trades makes two posts: 理货员 is
  // 130102 under 仓储 and 150102 under 零售.
  const leaves = posts.split("、").map((post, place) => node(code + place + 1, post, null));
  const [low = 0, high = 0] = pay.split("-").map(Number);
  field.subList!.push(node(code, name, leaves));
  // The trade shares its leaves with the tree: both hold the same post objects, so a change to one
  // would show in the other.
  trades.push({ code, name, field: field.name, pay: [low, high], posts: leaves, skills: skills.split("、") });
}

/** The whole tree, fields first. */
export const occupations: readonly Occupation[] = fields;
/**
 * All posts in the order of the table, without fields or trades.
 */
export const posts: readonly Occupation[] = trades.flatMap((trade) => trade.posts);

/**
 * Has posts only: postOf gives undefined for the code of a trade or field, such as 10100 or 10000.
 */
const postsByCode = new Map(posts.map((post) => [post.code, post]));
const tradesByCode = new Map(trades.map((trade) => [trade.code, trade]));

export const postOf = (code: number) => postsByCode.get(code);
/**
 * Takes the code of a post or of the trade itself: 10102 and 10100 both lead to 后端开发. A field's
 * code finds nothing, as its trades start 100 above it.
 */
export const tradeOf = (code: number) => tradesByCode.get(Math.floor(code / 100) * 100);

/** How near two post categories are: 3 the same post, 2 the same trade, 1 the same field, 0 strangers. */
export function kinship(a: number, b: number): number {
  // Goes from the narrowest match to the widest, since equal codes would pass the later tests too.
  if (a === b) return 3;
  // Dropping two digits leaves the trade, dropping four leaves the field. So 10101 and 10102 give
  // 2, 10101 and 10203 give 1, and 10101 and 20101 give 0. Names play no part: the two posts
  // called 理货员 give 0, because they stand in different fields.
  if (Math.floor(a / 100) === Math.floor(b / 100)) return 2;
  return Math.floor(a / 10000) === Math.floor(b / 10000) ? 1 : 0;
}

/** Whether whoever looks for one post also looks at another: they belong to one trade. */
export const isKin = (a: number, b: number) => kinship(a, b) > 1;
