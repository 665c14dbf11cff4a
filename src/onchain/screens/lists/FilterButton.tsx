/*
 * Connects the filter definitions of a list with the sheet that edits them. The button resolves
 * the current options through `selectedOptionOf`, hands translated sections to `openFilterSheet`,
 * and passes the confirmed options on to `onChoose`. It stores nothing, so the parent has to keep
 * the new selection and pass it back as `chosen`.
 */
import ListFilterIcon from 'lucide-react-native/icons/list-filter';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useWalletColors } from '@/onchain/views/brand';
import { hasActiveFilter, type ListFilter, type SelectedFilters, selectedOptionOf } from './listFilters';
import { openFilterSheet } from './openFilterSheet';

export interface FilterProps {
  filters: readonly ListFilter[];
  chosen: SelectedFilters;
  onChoose: (selectedFilters: SelectedFilters) => void;
}

/** Opens the filters of a list. Highlighted while any filter differs from its default. */
export const FilterButton = ({ filters, chosen, onChoose }: FilterProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { amber } = useWalletColors();
  // An unknown option counts as the default one here, so a `side` of "steal" leaves the button in
  // the secondary color.
  const color = hasActiveFilter(filters, chosen) ? amber : secondary;
  // The sections are built on each press, from the selection of the latest render. The confirmed
  // record has one entry per filter passed here; keys in `chosen` that belong to other filters are
  // not carried over.
  const open = () =>
    openFilterSheet({
      sections: filters.map((filter) => ({
        key: filter.key,
        title: st(filter.title),
        choices: filter.choices.map(({ key, title }) => ({ key, title: st(title) })),
        chosen: selectedOptionOf(filter, chosen),
      })),
      onConfirm: onChoose,
    });
  return (
    <TouchableOpacity onPress={open} style={style.button}>
      <ListFilterIcon size={16} color={color} />
      <Text style={[style.text, { color }]}>{st('title_filter')}</Text>
    </TouchableOpacity>
  );
};

const styles = createStyles(() => ({
  button: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { ...font.label },
}));
