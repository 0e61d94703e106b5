/*
 * Shows a single field of the company as a list of choices and saves the picked one. The logic
 * supplies the heading, the options and the current choice, so the view itself knows no particular
 * field. A tapped row goes to choose, and nothing is sent until the bar button runs the save task.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { ChoiceRows } from "@/widgets/choice_rows";
import { Heading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { BarButton } from "@/widgets/velmora_app_bar";
import { CompanyCodeLogic } from "./company_code_logic";

export const CompanyCodeView = observer(() => {
  const { field, options, chosen, choose, save } = useLogic(CompanyCodeLogic);
  return (
    <Page appBar={{ actions: <BarButton title="保存" onTap={save.run} /> }} className="px-24 pb-24">
      <Heading title={field.title} note={field.note} />
      <ChoiceRows label={field.title} rows={options} chosen={chosen} onChoose={choose}>
        {({ name }) => name}
      </ChoiceRows>
    </Page>
  );
});

export const CompanyCodeBinding = binding(CompanyCodeView, CompanyCodeLogic);
