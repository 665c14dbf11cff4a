/*
 * Shows the latest price of a pair and, below it, the dollar value if the displayed quote coin
 * isn't a stablecoin. The ticker passes through `parseTickerForFuturesMode` before either figure
 * is read, so both lines come from the same converted ticker.
 */
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { StableCoin } from '@/market/ticker/trade/StableCoin';
import { useTicker } from '@/market/ticker/useTicker';
import { parseTickerForFuturesMode } from '../../../views/mode/parseTickerForFuturesMode';
import { shownCoins } from '../../../views/pair/shownCoins';
import { dollarDecimals } from '../../../views/pair/dollarDecimals';

/** The price of a pair, and what that is in dollars where it is counted in another coin. */
export const PriceText = ({ symbol, isLive }: { symbol: ExchangeSymbol; isLive: boolean }) => {
  const style = useStyle(styles);
  const { $num, $st } = useTranslators();
  const { base, quote, options, precision } = symbol;
  const ticker = parseTickerForFuturesMode({
    ticker: useTicker({ base, quote, isActive: isLive }),
    mode: options?.futuresMode,
  });
  // A missing ticker, NaN or infinity shows "--" and also hides the dollar line. SOL/BTC with a
  // `latest` of 0.002 and a `fiat` of 200 gets both lines. The decimals of the second depend on
  // the dollar amount, as `precision` belongs to the price in the quote coin.
  const isKnown = ticker !== undefined && Number.isFinite(ticker.latest);
  const isInDollars = StableCoin.includes(shownCoins(symbol).quote);
  return (
    <View style={style.column}>
      <Text numberOfLines={1} style={style.price}>
        {isKnown ? $num(ticker.latest, { precision, pad: true, subscriptZeros: true }) : '--'}
      </Text>
      {isKnown && !isInDollars && Number.isFinite(ticker.fiat) && (
        <Text numberOfLines={1} style={style.dollars}>
          {$st('market_in_dollars', {
            price: $num(ticker.fiat, { precision: dollarDecimals(ticker.fiat), subscriptZeros: true }),
          })}
        </Text>
      )}
    </View>
  );
};

/**
 * Digits of equal width keep the figures from shifting sideways when a live price changes.
 */
const styles = createStyles((t) => ({
  column: { alignItems: 'flex-end', gap: 2 },
  price: { fontSize: 14, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'], color: t.accent },
  dollars: { fontSize: 11, lineHeight: 14, fontVariant: ['tabular-nums'], color: t.secondary },
}));
