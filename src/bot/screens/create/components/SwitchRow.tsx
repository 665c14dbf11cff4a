import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { FormRow } from './FormRow';

interface Props {
  title: string;
  /** Explanation, shown when the label is tapped. */
  text?: string;
  value: boolean;
  onChange: (isOn: boolean) => void;
}

/** Labelled switch of a form. */
export const SwitchRow = ({ title, text, value, onChange }: Props) => (
  <FormRow
    label={title}
    tipContent={text}
    rightLabelNode={<VelkorSwitch aria-label={title} value={value} onValueChange={onChange} />}
  />
);
