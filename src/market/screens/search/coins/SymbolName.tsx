/*
 * Renders the name of a pair on one line: the coin in bold, the quote coin smaller, then the tags.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/catalogue/SymbolUtils';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { shownCoins } from './shownCoins';
import { SymbolTag } from './SymbolTag';

interface Props {
  symbol: ExchangeSymbol;
  /** Further tags. */
  children?: ReactNode;
}

/** The name of a pair. A perpetual is told from the spot pair of the same coins by its tag. */
export const SymbolName = ({ symbol, children }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Take the coins from here, not from the symbol, as they may be swapped: a coin-margined pair
  // with base USDT and quote BTC reads BTC / USDT.
  const { coin, quote } = shownCoins(symbol);
  const isPerpetual = symbol.symbolType === ExchangeSymbolType.future_perpetual;
  // Chosen for spot pairs too, but used only if `isPerpetual` holds.
  const kind = SymbolUtils.isFuturesCMSymbol(symbol) ? 'symbol.perp.coin.display' : 'futures_perpetual_short';
  // The quote is nested in the coin's text, so both are cut as one line. `flexShrink` lets a long
  // name shrink to leave room for the tags.
  return (
    <View style={style.row}>
      <Text numberOfLines={1} style={style.coin}>
        {coin}
        <Text style={style.quote}>{` / ${quote}`}</Text>
      </Text>
      {isPerpetual && <SymbolTag text={st(kind)} />}
      {children}
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  coin: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: 'bold', color: t.accent },
  quote: { fontSize: 11, fontWeight: 'normal', color: t.secondary },
}));
