import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { PairName } from '../../../views/pair/PairName';

interface Props {
  base: string;
  quote?: string;
  /** Without the quote coin. */
  isCoinMode?: boolean;
  /** Behind the name. */
  suffix?: ReactNode;
  tradeMode?: ReactNode;
}

/** The name of a pair that is in no catalogue yet. */
export const SymbolView = ({ base, quote, isCoinMode = false, suffix, tradeMode }: Props) => (
  <View style={styles.row}>
    <PairName coin={base} quote={isCoinMode ? undefined : quote} />
    {suffix}
    {tradeMode}
  </View>
);

const styles = StyleSheet.create({
  row: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
});
