import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { displayCoinsOf } from './displayCoinsOf';
import { marketKindOf } from './marketKinds';
import { PairName } from './PairName';
import { SymbolTags } from './SymbolTags';

interface Props {
  symbol: ExchangeSymbol;
  /** Omits the tag, as all pairs of the list have the same one. */
  isKindKnown?: boolean;
  /** Additional tags. */
  children?: ReactNode;
}

/** Name of a pair with tags. Perpetuals have a tag that distinguishes them from spot pairs. */
export const SymbolName = ({ symbol, isKindKnown = false, children }: Props) => {
  const name = <PairName {...displayCoinsOf(symbol)} />;
  // Without a wrapper if possible, as lists render hundreds of names while scrolling.
  if (!children && marketKindOf(symbol) === 'spot') return name;
  return (
    <View style={styles.row}>
      {name}
      {!isKindKnown && <SymbolTags symbolInfo={symbol} />}
      {children}
    </View>
  );
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 4 },
});
