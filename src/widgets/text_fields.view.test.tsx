import { useState } from "react";
import { expect, test, vi } from "vitest";
import { cdp, page, userEvent } from "vitest/browser";
import { latin } from "@/shared/latin";
import { draw, still } from "@/testing/phone";
import { FieldRow } from "./info_row";
import { TextBox, TextLine } from "./text_box";
import { digits, forEmail, phoneDigits, TextInput, verifyCodeField } from "./velmora_text_field";
import { VerifyCodeSendButton } from "./verify_code_send_button";

const compose = (text: string) =>
  cdp().send("Input.imeSetComposition", { text, selectionStart: text.length, selectionEnd: text.length });
const insert = (text: string) => cdp().send("Input.insertText", { text });

test("composed characters are told, and cut where they were entered, once they stand; Enter waits as well", async () => {
  const submitted = vi.fn();
  const told = vi.fn();
  const Field = () => {
    const [value, setValue] = useState("前端工程师");
    told(value);
    return <TextInput aria-label="职位" value={value} onChange={setValue} maxLength={6} onSubmitted={submitted} />;
  };
  draw(<Field />);
  const field = page.getByLabelText("职位");
  await field.click();
  const input = field.element() as HTMLInputElement;
  input.setSelectionRange(2, 2);

  await compose("gao ji");
  expect(input.value).toBe("前端gao ji工程师");
  input.dispatchEvent(new KeyboardEvent("keydown", { key: "Enter", isComposing: true, bubbles: true }));
  expect(submitted).not.toHaveBeenCalled();
  await insert("高级");
  expect(input.value).toBe("前端高工程师");
  expect(told.mock.calls).toEqual([["前端工程师"], ["前端高工程师"]]);
  expect(input.selectionStart).toBe(3);
  await userEvent.keyboard("{Enter}");
  expect(submitted).toHaveBeenCalledExactlyOnceWith("前端高工程师");
});

test.each([
  ["+86 135 0013 8101", "13500138101", phoneDigits],
  ["0086-135-0013-8101", "13500138101", phoneDigits],
  ["8613500138101", "13500138101", phoneDigits],
  ["１３５００１３８１０１", "13500138101", phoneDigits],
  ["18613500138", "18613500138", phoneDigits],
  ["li.lei@qq.com ", "li.lei@qq.com", latin],
  ["ｌｉ＿ｌｅｉ＠ｑｑ．ｃｏｍ", "li_lei@qq.com", latin],
  ["\u200bwx_-12\u00a0", "wx_-12", latin],
  ["１２３４ ５６", "123456", digits],
])("%s out of a phone's contacts or keyboard stands as %s", async (given, text, filter) => {
  const Field = () => {
    const [value, setValue] = useState("");
    return <TextInput aria-label="文字" value={value} onChange={setValue} maxLength={13} filter={filter} />;
  };
  draw(<Field />);
  const field = page.getByLabelText("文字");
  await field.click();
  await insert(given);
  expect((field.element() as HTMLInputElement).value).toBe(text);
});

test("an email is typed on a Chinese keyboard, also in its middle", async () => {
  const Field = () => {
    const [value, setValue] = useState("li@com");
    return <FieldRow {...forEmail} title="邮箱" hint="请输入邮箱" value={value} onChange={setValue} />;
  };
  draw(<Field />);
  const field = page.getByLabelText("邮箱");
  await field.click();
  const input = field.element() as HTMLTextAreaElement;
  input.setSelectionRange(3, 3);
  await compose("q q");
  expect(input.value).toBe("li@q qcom");
  await insert("qq");
  for (const key of ["。", " "]) await insert(key);
  expect([input.value, input.selectionStart]).toEqual(["li@qq.com", 6]);
});

test("a long name can be read whole in a form's row, also where fields don't grow by themselves", async () => {
  const name = "三河市汐岚网络科技有限公司北京第二分公司（筹备组）";
  draw(<FieldRow title="公司名称" hint="请输入" value={name} onChange={() => {}} />);
  await still();
  const field = document.querySelector("textarea")!;
  field.style.cssText = "field-sizing: fixed; height: 0";
  expect(field.clientHeight).toBeGreaterThan(30);
  expect(field.scrollHeight).toBe(field.clientHeight);
});

test("a text box counts what stands, keeps line breaks, or is one paragraph that Enter submits", async () => {
  const submitted = vi.fn();
  const Box = ({ onSubmitted }: { onSubmitted?: (text: string) => void }) => {
    const [value, setValue] = useState("");
    return <TextBox aria-label="简介" maxLength={8} value={value} onChange={setValue} onSubmitted={onSubmitted} />;
  };
  const box = page.getByLabelText("简介");
  const shown = () => [
    (box.element() as HTMLTextAreaElement).value,
    document.querySelector("label > span")!.textContent,
  ];

  draw(<Box />);
  await box.click();
  await insert("你好😀");
  await userEvent.keyboard("{Enter}");
  await compose("shi jie");
  expect(shown()).toEqual(["你好😀\nshi jie", "4/8"]);
  await insert("世界和平啊");
  expect(shown()[1]).toBe("8/8");

  draw(<Box onSubmitted={submitted} />);
  await box.click();
  await insert("一行\n共300\n12家");
  await userEvent.keyboard("{Enter}");
  expect(submitted).toHaveBeenCalledExactlyOnceWith("一行共300 1");
});

test("a text from Word has line breaks and bullets that everybody sees, and what stands behind it stays", async () => {
  const Fields = () => {
    const [texts, setTexts] = useState({ 简介: "o\t完", 标题: "完" });
    const field = (name: keyof typeof texts) => ({
      "aria-label": name,
      value: texts[name],
      onChange: (text: string) => setTexts({ ...texts, [name]: text }),
    });
    return (
      <>
        <TextBox {...field("简介")} maxLength={50} />
        <TextLine {...field("标题")} autoFocus={false} />
      </>
    );
  };
  draw(<Fields />);
  const enter = async (name: string) => {
    await page.getByLabelText(name).click();
    const field = page.getByLabelText(name).element() as HTMLTextAreaElement;
    field.setSelectionRange(0, 0);
    await insert("要求：\v\uf0b7\t会Java\vo\t能出差G");
    return [field.value, field.value.slice(field.selectionStart)];
  };
  expect(await enter("简介")).toEqual(["要求：\n•\t会Java\n○\t能出差Go\t完", "o\t完"]);
  expect(await enter("标题")).toEqual(["要求： •\t会Java ○\t能出差G完", "完"]);
});

test.each([
  ["line", TextLine],
  ["box", TextBox],
])("a text that has its page to itself goes on where it ends: a %s", async (_, Field) => {
  const told = vi.fn();
  draw(<Field autoFocus aria-label="简介" maxLength={50} value="十年经验" onChange={told} />);
  await expect.element(page.getByLabelText("简介")).toHaveFocus();
  await insert("。");
  expect(told).toHaveBeenCalledExactlyOnceWith("十年经验。");
});

test("the code field drops what is no digit and leaves the caret where it was", async () => {
  const Field = () => {
    const [value, setValue] = useState("1234");
    return verifyCodeField({ value, onChange: setValue });
  };
  draw(<Field />);
  const field = page.getByPlaceholder("请输入手机验证码");
  await field.click();
  const input = field.element() as HTMLInputElement;
  input.setSelectionRange(1, 1);
  await insert("x");
  expect([input.value, input.selectionStart]).toEqual(["1234", 1]);
  await insert("a5b67");
  expect([input.value, input.selectionStart]).toEqual(["156234", 3]);
});

test("a code is asked for once at a time, and counted down only after it was sent", async () => {
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval", "Date"] });
  try {
    const answers: ((wasSent: boolean) => void)[] = [];
    const ask = vi.fn(() => new Promise<boolean>((resolve) => answers.push(resolve)));
    draw(<VerifyCodeSendButton onTap={ask} />);
    const button = page.getByRole("button");
    await button.click();
    await expect.element(button).toBeDisabled();
    await button.click({ force: true });
    expect(ask).toHaveBeenCalledOnce();
    answers[0]!(false);
    await expect.element(button).toBeEnabled();
    await expect.element(button).toHaveTextContent("获取验证码");

    await button.click();
    answers[1]!(true);
    await expect.element(button).toHaveTextContent("还剩60s");
    vi.advanceTimersByTime(59_000);
    await expect.element(button).toHaveTextContent("还剩1s");
    vi.advanceTimersByTime(1_000);
    await expect.element(button).toHaveTextContent("重新发送");
    expect(vi.getTimerCount()).toBe(0);
  } finally {
    vi.useRealTimers();
  }
});
