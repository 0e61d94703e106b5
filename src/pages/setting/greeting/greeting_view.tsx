/*
 * Draws the greeting page: the current greeting with its switch on top, the list to choose from
 * below, and the button that saves. Tapping a row or the switch changes the logic and nothing on
 * the server; that waits for the button. The current text follows the choice at once, as it is
 * derived from it.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { Row } from "@/widgets/row";
import { SwitchRow } from "@/widgets/switch_row";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { GreetingLogic } from "./greeting_logic";

export const GreetingPage = observer(() => {
  const logic = useLogic(GreetingLogic);
  const { greetings, isUsed, save } = logic;
  // Until the setting has loaded, the header with the switch is left out and the button is off, so
  // neither can act on an unknown state.
  const isKnown = isUsed !== null;
  return (
    <Page
      title="打招呼语"
      isGrey
      scrolls={false}
      footer={<VelmoraLongButton title="保存并使用" enabled={isKnown} onPressed={save.run} />}
    >
      <PagedListView list={greetings} header={isKnown && <Current />}>
        {(greeting) => (
          <Row
            onTap={() => logic.choose(greeting)}
            aria-pressed={greeting.id === logic.chosenId}
            margin={0}
            className="min-h-56 gap-12 bg-white px-24 py-12 text-14 leading-21"
          >
            <span className="flex-1">{greeting.content ?? "你好!"}</span>
            <span className="size-24 shrink-0">
              {greeting.id === logic.chosenId && (
                <VelmoraImage source="assets/images/selected_check.svg" width={24} height={24} />
              )}
            </span>
          </Row>
        )}
      </PagedListView>
    </Page>
  );
});

/**
 * Takes the logic itself and observes on its own, so a new choice or a turned switch reaches it
 * without props from the page.
 */
const Current = observer(() => {
  const { text, isUsed, turn } = useLogic(GreetingLogic);
  return (
    <header className="pt-8">
      <h2 className="mb-10 px-24 text-14 text-ink-soft">当前打招呼语</h2>
      <div className="bg-white px-24 *:border-b-0">
        <SwitchRow title={text} isOn={isUsed === true} onSwitch={turn} />
      </div>
      <h2 className="mt-20 mb-10 px-24 text-14 text-ink-soft">平台推荐语</h2>
    </header>
  );
});

export const GreetingBinding = binding(GreetingPage, GreetingLogic);
