/*
 * Draws the editor for one text: a large box for a long one, or a single line with suggestions
 * below it. The field that belongs to the page's type decides the layout. Each change goes to
 * setText, which stores the text and may start a search, and the page closes through confirm or
 * with a tapped suggestion.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { withoutEmoji } from "@/texts/text_utils";
import { FailedList, NoDataType, NoDataWidget } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { Hits, NamesFound } from "@/widgets/search_hits";
import { TextBox, TextLine } from "@/widgets/text_box";
import { BarButton } from "@/widgets/velmora_app_bar";
import { TextEditorLogic } from "./text_editor_logic";

export const TextEditorPage = observer(() => {
  const { page, field, text, setText, hits, isWaiting, failure, confirm } = useLogic(TextEditorLogic);
  const { title, isLong, isChosen } = field;
  const shared = {
    placeholder: field.hint,
    "aria-label": title,
    maxLength: field.maxLength,
    value: text,
    onChange: setText,
  };
  // A field with isChosen has no button, and its enter key searches again instead of confirming,
  // since a typed name is not accepted there. The list is keyed by the text, so each change mounts
  // it anew and it starts at the top.
  return (
    <Page
      title={title}
      appBar={{ actions: !isChosen && <BarButton title={isLong ? "保存" : "确定"} onTap={confirm.run} /> }}
      scrolls={false}
      className="px-24"
    >
      {isLong ? (
        <TextBox {...shared} autoFocus className="my-12 h-393" filter={withoutEmoji} isQuiet />
      ) : (
        <>
          <TextLine {...shared} enterKeyHint="done" onSubmitted={isChosen ? setText : confirm.run} />
          <div key={text} className="-mx-24 min-h-0 flex-1 scrolls-y px-24">
            {!hits && failure !== null && <FailedList message={failure} onRetry={() => setText(text)} />}
            <Hits areOld={isWaiting}>{hits && <NamesFound hits={hits} onTap={({ item }) => page.close(item)} />}</Hits>
            {isChosen && hits?.length === 0 && <NoDataWidget title="暂无数据" type={NoDataType.NO_SEAERCH_DATA} />}
          </div>
        </>
      )}
    </Page>
  );
});

export const EditShortTextViewBinding = binding(TextEditorPage, TextEditorLogic);

export const EditTextViewBinding = binding(TextEditorPage, TextEditorLogic);
