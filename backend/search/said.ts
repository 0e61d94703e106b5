/*
 * What people say when they look for work or for somebody, and what it is worth beside other words.
 */

/** Lines may tell what theirs have in common: "where: 里、里面、外面、门口、家门口、附近、周边". */
function listed(words: string): ReadonlySet<string> {
  return new Set(
    words
      .trim()
      .replace(/^[a-z, ]+: /gm, "")
      .split(/[、\n]/),
  );
}

/** Said around what is looked for, and looked for itself where nothing else is said. */
export const AROUND = listed(`
who asks, and for whom: 我、俺、咱、您、你、你们、他、她、本人、家、我家、家里、家有、家里人、老家、俩、娃、孩子、老公、老婆、媳妇、爱人、对象、妈、爸、我妈、我爸、妈妈、爸爸、父母、爸妈、儿子、女儿、闺女、朋友、夫妻、夫妻俩、两口子、宝妈、男、女、男士、女士、男的、女的、男人、女人、男生、女生、小姑娘、小伙子、中年、中年人、老年人、退休、白领、小学生、中学生、高中生、年龄、年纪、岁、多岁、大龄、年龄大、身体、身份证、毕业、师傅
that they look for it: 找、找个、找份、找工作、找活、想找、求职、应聘、想、我想、想要、需要、要、希望、期望、请、请个、请问、帮忙、介绍、换、换个、有没有、有、没有、哪里、哪儿、哪家、谁、什么、啥、怎么样、多少、多少钱、信息、电话、地址、联系方式、赚钱、挣钱、来钱
that somebody is needed: 招聘、招工、招人、招、聘、急聘、急招、诚聘、诚招、直招、招不招、要人、缺人、缺、急、大量、长期、人才、人、人员、员工、工人、个人、名、若干、数名、一名、两名、几名、随时、马上、立刻、当天、到岗、上岗
work as such: 工作、活、活儿、工、岗位、职位、岗、班、上班、班上、打工、干活、从事、做、干、当、干什么、干点、能干、能、会、懂、可以、适合、学、带过、经验、证、本、事、事儿、相关、类、方面
where: 里、里面、外面、门口、家门口、附近、就近、离、周边、近、近点、离家、离家近、这边、本地、当地、本地人、区、市区、地方、中心、公司、有限公司、单位、企业、集团、厂、厂家、车间、店、在、去、到、从、在家附近、在家门口、在家旁边
when: 工作日、以后、饭点、中午、今年、刚、完、过、过来、先、小时、下班、太晚、早点上班、早点下班、早点回家、带孩子一起、带着孩子
for how much, and how hard it is: 月薪、时薪、日薪、工资、工资高、高薪、高、提成、底薪、无责、无责底薪、压工资、待遇、钱、以上、以下、以内、左右、轻松、轻省、轻快、轻巧、省力、稳定、随便、简单、好、不好、靠谱、站着、坐着、站、坐、脏活、累活、重活、轻活、动脑、动脑子、用脑
all else: 一个、一份、个、份、一点、多、少、限、不限、不用、不要、不想、不会、不、还、吗、没、无、的、了、呢、吧、么、嘛、啊、呀、哈、哈哈、和、或、或者、以及、与、及、也、又、才、太、很、最、都、都行、行、就、加、着、给、让、跟、把、是、但、但是、因为、所以、最好、这、那、那种、这样、那样、别的
`);

/** Ranks and the like, which many have in common: alone they mean everybody, beside another kind of work nobody. */
export const COMMON = listed(`
ranks: 经理、主管、专员、助理、总监、组长、领班、顾问、老板、董事长、总裁、高级、中级、初级、资深、普通、部门、部
crafts: 工程师、软件工程师、技术员、技师、教师、家教、操作员、操作工、操作、店员、营业员、阿姨、小工、临时工、女工、男工、坐班、开发、设计、管理、服务、辅导、推销
learners: 学徒、学徒工、实习、实习生、学生、暑假、寒假、暑假工、寒假工
what mothers have to be home for: 接孩子、接娃、接送孩子、接送上下学
`);

/** Beside a kind of work these only tell where it is done: 食品厂 and 装修公司. */
export const WORKPLACE = /(?:厂|厂里|厂子|店|院|馆|所|园|中心|场|站|吧|廊|面包房|健身房|药房|公司|学校|工地|超市)$/;

/** What follows is not looked for, nor what stands before the others. */
export const NOT = listed("不、别、没、没有、无、不是、不要、不想、不做、不干、不会、不懂、不用、不需要、无需、除了");
export const BETWEEN = listed("在、再、做、干、当、去、搞、想、用、要、上、值、倒");
export const REFUSED = listed("算了、就算、除外、勿扰、免谈、不考虑、不去、慢");

/** Ages, years, hours and pay. */
export const NUMBER = /^[\d一二三四五六七八九十百千]+(?:多?岁.*|年|元|块|点)?$/;
