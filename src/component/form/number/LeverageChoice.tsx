import { LeverageSlider } from '@/component/slider/sliders';
import { LeverageSelectInput } from './LeverageSelectInput';

interface Props {
  label: string;
  /** As it is typed. */
  value: string;
  onChange: (leverage: string) => void;
  max: number;
  /** Why this leverage can't be used. */
  error?: string;
}

/** A leverage, typed, stepped to or drawn. */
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
