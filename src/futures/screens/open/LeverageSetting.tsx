/*
 * Shows the leverage as a drop-down in the style shared by the order settings. The parent owns the
 * value: a selection is only reported through `onSelect`, and the text follows the `leverage` that
 * is passed in.
 */
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DropDownSelector, type SelectorOption } from '@/component/choice/DropDownSelector';
import { useOrderSettingStyle } from './useOrderSettingStyle';

interface Props {
  /** Undefined while loading. */
  leverage?: number;
  options: readonly SelectorOption[];
  onSelect: (option: SelectorOption) => void;
}

export const LeverageSetting = ({ leverage, options, onSelect }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Compared with undefined, not tested for truth, so only a missing value gives "--"; 10 gives
  // "10x".
  const leverageLabel = leverage === undefined ? '--' : `${leverage}x`;
  return (
    <DropDownSelector
      label={`${st('futures_leverage')}: ${leverageLabel}`}
      options={options}
      onSelect={onSelect}
      style={useOrderSettingStyle()}
    >
      <Text style={style.text}>{leverageLabel}</Text>
    </DropDownSelector>
  );
};

const styles = createStyles((t) => ({
  text: { ...font.label, fontWeight: '600', color: t.accent },
}));
