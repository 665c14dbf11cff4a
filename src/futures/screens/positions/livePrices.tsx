import { Text } from 'react-native';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { useValueText } from '@/base/currency/shownValue';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { calculatePositionAt } from '@/futures/account/calculatePositionAt';
import { type FuturesPosition, isVirtualSymbol, isWebSocketPosition } from '@/futures/account/customAsset';
import { isNearLiquidation } from '@/futures/oneClick/figures';
import { ProfitColumn } from '@/futures/screens/components/ProfitColumn';
import { useLiquidationText } from '@/futures/screens/liquidation/useLiquidationText';
import { openingMarginOf } from '@/futures/share/positionPoster';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { priceFormat } from '@/market/pair/priceFormat';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useTicker } from '@/market/ticker/useTicker';
import { isDollar } from '@/network/edition/dollarCoins';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

// Values that depend on the mark price, as components of their own: a price update renders only these, not the whole card.

interface Props {
  position: FuturesPosition;
  /** Whether the position is on screen. Prices are updated only then. */
  isActive: boolean;
}

const useMarkPrice = ({ position, isActive }: Props) => {
  const symbol = useSymbolWithDefault(position.symbol);
  const latestMark = useFuturesIndex({ base: symbol.base, quote: symbol.quote, isActive })?.mark_price;
  // A price of 0 means unknown.
  return { symbol, markPrice: latestMark || undefined };
};

export const MarkPrice = (props: Props) => {
  const num = useNum();
  const style = useStyle(styles);
  const { symbol, markPrice } = useMarkPrice(props);
  return (
    <Text style={style.value}>
      {markPrice === undefined ? '--' : `${num(markPrice, priceFormat(symbol))} ${symbol.quoteDisplay}`}
    </Text>
  );
};

/** The liquidation price, in a warning colour when it is near. */
export const Liquidation = (props: Props) => {
  const style = useStyle(styles);
  const { symbol, markPrice } = useMarkPrice(props);
  const { position } = props;
  // WebSocket updates omit the price. It is unknown until the next response.
  const price = isWebSocketPosition(position) ? undefined : position.maint_price;
  const isNear = isNearLiquidation({ ...position, maint_price: price }, markPrice);
  const liquidationText = useLiquidationText(symbol);
  return (
    <Text style={[style.value, isNear && style.near]}>
      {liquidationText({
        price,
        latestPrice: markPrice,
        // Rounded towards the market price, so that it never looks safer than it is.
        rounding: position.position_side === 'LONG' ? 'up' : 'floor',
        coin: symbol.quoteDisplay,
      })}
    </Text>
  );
};

/** Value of the position at the displayed mark price, or as last reported by the server. */
export const PositionValue = ({ precision, ...props }: Props & { precision: number }) => {
  const num = useNum();
  const style = useStyle(styles);
  const { symbol, markPrice } = useMarkPrice(props);
  const { position } = props;
  const atMark = markPrice && calculatePositionAt(position, markPrice).positionValue;
  const value = atMark && atMark !== 'NaN' ? atMark : position.positionValue;
  return <Text style={style.value}>{num(value, { precision, pad: true, coin: symbol.quoteDisplay })}</Text>;
};

/** The unrealized profit in the user's display currency. */
const FiatProfit = ({ profit, position, isActive }: Props & { profit: string }) => {
  const style = useStyle(styles);
  const valueText = useValueText();
  const { currency } = useExchangeRate();
  const { base, quote } = useSymbolWithDefault(position.symbol);
  const ticker = useTicker({ base, quote, isActive });
  // Would repeat the same amount in dollars.
  if (currency === 'USD' && isDollar(quote)) return null;
  if (!ticker?.latest || !ticker.fiat || !Number(profit)) return null;
  // Converts the quote coin to dollars: both are prices of the base coin, `fiat` in dollars and `latest` in the quote coin.
  const value = new SafeDecimal(profit).times(ticker.fiat).div(ticker.latest);
  const text = valueText(value);
  // Amounts below a cent read "<$0.01" and need no "≈".
  return <Text style={style.caption}>{text.includes('<') ? text : `≈ ${text}`}</Text>;
};

/**
 * Margin at the opening, of which the return is a percentage. Only returned if the user has added margin since, to display it as in
 * "5% of 100 USDT": the margin on the card is larger then, and the user would calculate with that.
 */
const rateBaseOf = ({ isolated_mode, isolatedMargin, ...position }: FuturesPosition) => {
  const openingMargin = openingMarginOf(position.positionQuantity, position.avgPrice, position.leverage);
  // Without additions, the margin is at most the opening margin: fees reduce it. Cross positions have no margin of their own.
  const wasMarginAdded = isolated_mode !== 'CROSS' && openingMargin?.lessThan(orNaN(isolatedMargin));
  return wasMarginAdded ? openingMargin : undefined;
};

/** Unrealized P&L and its share of the margin. */
export const UnrealizedProfit = (props: Props) => {
  const st = useStr();
  const { symbol, markPrice } = useMarkPrice(props);
  const { position } = props;
  const { unrealizedPnl: profit, unrealizedPnlRate } =
    markPrice === undefined ? position : calculatePositionAt(position, markPrice);
  // Profits in the demo currency ("virtual" pairs) have no value in the display currency.
  return (
    <ProfitColumn
      caption={st('position_open_pnl')}
      pair={symbol}
      profit={profit}
      // The rate can't be calculated without the leverage.
      rate={position.leverage === undefined ? undefined : unrealizedPnlRate}
      rateBase={rateBaseOf(position)}
    >
      {profit !== undefined && !isVirtualSymbol(position.symbol) && <FiatProfit profit={profit} {...props} />}
    </ProfitColumn>
  );
};

const styles = createStyles((t) => ({
  value: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  near: { color: t.colorWarning },
  caption: { ...font.tag, color: t.secondary },
}));
