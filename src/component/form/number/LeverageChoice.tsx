import { LeverageSlider } from '@/component/slider/sliders';
import { LeverageSelectInput } from './LeverageSelectInput';

interface Props {
  label: string;
  /** The typed text. */
  value: string;
  onChange: (leverage: string) => void;
  max: number;
  /** Error text. */
  error?: string;
}

/** Selects a leverage with a field, buttons and a slider. */
export const LeverageChoice = ({ label, value, onChange, max, error }: Props) => (
  <>
    <LeverageSelectInput {...{ label, value, max, error }} onTextChanged={onChange} />
    <LeverageSlider
      label={label}
      value={Number(value) || 1}
      maxValue={max}
      markSuffix="x"
      onValueChange={(leverage) => onChange(String(leverage))}
    />
  </>
);
