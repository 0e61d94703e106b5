/** The texts that several screens share. Most texts stand in the screens themselves. */
export class S {
  /**
   * The one shared instance, made when the module loads. The texts are fields of the instance, so
   * they are read through `current`, not from the class.
   */
  static current = new S();

  readonly add_job_expect = "添加求职期望";
  readonly add_job_expect_tips = "求职期望的不同，推荐的职位也会不同";
  readonly agree = "同意";
  readonly app_name = "汐岚职选";
  readonly bind_phone = "绑定手机号码";
  readonly bind_phone_tips = "请输入手机号码与当前所选微信进行绑定";
  readonly business_scale = "公司规模";
  readonly clear = "清除";
  readonly confirm = "确定";
  readonly educational = "学历";
  /**
   * The text means experience, while in expect_salary the same word stands for what is wished for.
   */
  readonly expect = "经验";
  readonly expect_salary = "期望薪资";
  readonly filter = "筛选";
  readonly financing = "融资";
  readonly get_verify_code = "获取验证码";
  readonly job_area = "行业/领域";
  readonly job_search = "职位搜索";
  readonly job_sort = "职位分类";
  /**
   * Only the start of a phrase: what is left has to be put after it.
   */
  readonly leave_some_times = "还剩";
  readonly login_and = "与";
  readonly login_error1 = "请输入正确手机号";
  /**
   * For an empty field; login_error1 is for a number that is not correct.
   */
  readonly login_error3 = "手机号不为空";
  readonly login_error4 = "验证码不为空";
  readonly login_read1 = "已阅读并同意";
  /**
   * The title marks belong to the text here and in login_read3, so a screen that adds its own
   * would double them.
   */
  readonly login_read2 = "《汐岚职选用户协议》";
  readonly login_read3 = "《汐岚职选隐私协议》";
  readonly pls_input_phone_number = "请输入手机号";
  readonly pls_input_verify_code = "请输入手机验证码";
  readonly refuse = "拒绝";
  readonly resend_verify_code = "重新发送";
  readonly save = "保存";
  readonly say_more = "查看更多";
  readonly search_job = "搜索职位";
  readonly search_job_company = "搜索职位/公司";
  readonly tab_home = "首页";
  readonly tab_map = "地图";
  readonly tab_me = "我的";
  readonly tab_message = "消息";
  readonly unlimited = "不限";
  readonly wechat_login = "微信登录";
}
