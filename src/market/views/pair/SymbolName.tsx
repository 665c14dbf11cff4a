import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { marketKindOf } from './marketKinds';
import { PairName } from './PairName';
import { shownCoins } from './shownCoins';
import { SymbolTags } from './SymbolTags';

interface Props {
  symbol: ExchangeSymbol;
  /** Further tags. */
  children?: ReactNode;
}

/** The name of a pair. A perpetual is told from the spot pair of the same coins by its tag. */
export const SymbolName = ({ symbol, children }: Props) => {
  const name = <PairName {...shownCoins(symbol)} />;
  // Lists draw hundreds of names while they scroll: most need no view around them.
  if (!children && marketKindOf(symbol) === 'spot') return name;
  return (
    <View style={styles.row}>
      {name}
      <SymbolTags symbolInfo={symbol} />
      {children}
    </View>
  );
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 4 },
});
