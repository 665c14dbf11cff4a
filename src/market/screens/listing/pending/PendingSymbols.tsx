/*
 * Lists announced pairs under a heading, one `PendingRow` each. `focused` goes both to the query
 * and to the rows, so a single flag controls loading and countdowns.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useSymbolPendingList } from '@/market/listing/pendingPairs';
import { PendingRow } from './PendingRow';

/** Announced pairs with countdowns, which are updated only while focused. */
export const PendingSymbols = ({ focused }: { focused: boolean }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { data } = useSymbolPendingList(focused);
  // Covers missing data as well as an empty list. The whole block disappears, so the heading never
  // stands without rows.
  if (!data?.length) return null;
  return (
    <View style={style.block}>
      <Text role="heading" style={style.title}>
        {st('market_pending_title')}
      </Text>
      {data.map((pending) => (
        <PendingRow key={`${pending.base}/${pending.quote}`} pending={pending} focused={focused} />
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  block: { paddingBottom: 12 },
  title: { paddingHorizontal: 16, paddingTop: 8, ...font.label, color: t.secondary },
}));
