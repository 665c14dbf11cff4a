/*
 * Renders the captions above a list of balances. `getHeaderTip`, imported here as
 * `columnTitlesOf`, picks the titles for the group, translates them through `st` and adds the
 * display currency where the group asks for it.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useSyncCurrency } from '@/wallet/worth/accountCurrency';
import { getHeaderTip as columnTitlesOf } from './columnsOfGroup';

/** Titles of the two columns in a list of balances. `group`: key of its section, such as "spot" or "trading_bot". */
export const ColumnTitles = ({ group }: { group: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { syncCurrency } = useSyncCurrency();
  // With "spot" and USD, `right` is the value title followed by "(USD)", a slash and the title of
  // the change.
  const { left, right } = columnTitlesOf(group, st, syncCurrency);
  // Each text is also the React key, so the two titles of a group must differ.
  return (
    <View style={style.captions}>
      {[left, right].map((text) => (
        <Text key={text} numberOfLines={1} style={style.caption}>
          {text}
        </Text>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  captions: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    gap: 8,
    paddingHorizontal: 16,
    paddingBottom: 4,
  },
  caption: { flexShrink: 1, ...font.tag, color: t.secondary },
}));
