/*
 * Shows a tag for each filter that narrows the list, beside the button that opens the sheet. Both
 * read the same props, so a confirmed change updates the tags and the button together once the
 * parent passes the new selection.
 */
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TagView } from '@/component/text/TagView';
import { FilterButton, type FilterProps } from '@/onchain/screens/lists/FilterButton';
import { all, selectedOptionOf } from '@/onchain/screens/lists/listFilters';

/** Active filters of a list, with a button to change them. */
export const MarketFilterHeader = (filterProps: FilterProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { filters, chosen: selectedFilters } = filterProps;
  return (
    <View style={style.line}>
      <View style={style.tags}>
        {filters.map((filter) => {
          // Tags depend on the value "all", not on the default. A sort order whose default is
          // another key keeps its tag even at the default, while the button is not highlighted.
          // With side "sell" and cost "all", only the tag for "sell" appears.
          const value = selectedOptionOf(filter, selectedFilters);
          const choice = filter.choices.find(({ key }) => key === value);
          return (
            choice &&
            value !== all && (
              <TagView key={filter.key} style={style.tag}>
                {st(choice.title)}
              </TagView>
            )
          );
        })}
      </View>
      <FilterButton {...filterProps} />
    </View>
  );
};

const styles = createStyles(() => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  tags: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', gap: 4, paddingVertical: 8 },
  tag: { paddingHorizontal: 8, paddingVertical: 2, fontWeight: '400' },
}));
