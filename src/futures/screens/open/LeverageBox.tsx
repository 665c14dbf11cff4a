/*
 * Shows the leverage in a `TermBox` and opens a menu to change it. It keeps no choice of its own:
 * a selected option goes to `onSelect`, and the text changes once the parent passes a new
 * `leverage`.
 */
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DropDownSelector, type SelectorOption } from '@/component/choice/DropDownSelector';
import { TermBox } from './TermBox';

interface Props {
  /** Undefined while loading. */
  leverage?: number;
  options: readonly SelectorOption[];
  onSelect: (option: SelectorOption) => void;
}

export const LeverageBox = ({ leverage, options, onSelect }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Also part of the label, so screen readers get the value together with its name.
  const shown = leverage === undefined ? '--' : `${leverage}x`;
  return (
    <TermBox>
      <DropDownSelector label={`${st('futures_leverage')}: ${shown}`} options={options} onSelect={onSelect}>
        <Text style={style.text}>{shown}</Text>
      </DropDownSelector>
    </TermBox>
  );
};

const styles = createStyles((t) => ({
  text: { ...font.label, fontWeight: '600', color: t.accent },
}));
