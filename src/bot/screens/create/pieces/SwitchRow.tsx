import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { FormRow } from './FormRow';

interface Props {
  title: string;
  /** What it means: it opens with a tap. */
  text?: string;
  value: boolean;
  onChange: (isOn: boolean) => void;
}

/** Something that a bot does or leaves. */
export const SwitchRow = ({ title, text, value, onChange }: Props) => (
  <FormRow
    label={title}
    tipContent={text}
    rightLabelNode={<VelkorSwitch aria-label={title} value={value} onValueChange={onChange} />}
  />
);
