/*
 * Shows the title of the current option in a row and lets the user pick another in a sheet. The
 * answer of the sheet goes straight to `onChange`; the row keeps no state, so the parent must pass
 * the new `value` back.
 */
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { Options } from '@/component/choice/Options';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ChoiceRow } from './ChoiceRow';

/**
 * `value` also serves as the key in the list, so it must be unique among the options.
 */
interface Option {
  value: string;
  title: string;
  text?: string;
}

interface Props {
  title: string;
  options: readonly Option[];
  value: string;
  onChange: (value: string) => void;
}

/** Row that opens a sheet with a few options. */
export const OptionRow = ({ title, options, value, onChange }: Props) => {
  const openOptions = () =>
    showQuestion<string>(presentInSheet(), ({ answer }) => (
      <SheetFrame title={title}>
        <Options
          options={options.map((option) => ({ ...option, key: option.value }))}
          chosen={value}
          onChoose={answer}
        />
      </SheetFrame>
    )).subscribe(onChange);
  // If no option has the current `value`, the row gets `undefined` instead of a title.
  return (
    <ChoiceRow
      title={title}
      value={options.find((option) => option.value === value)?.title}
      onPress={openOptions}
    />
  );
};
