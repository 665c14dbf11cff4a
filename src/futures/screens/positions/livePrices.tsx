import { Text } from 'react-native';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { useValueText } from '@/base/currency/shownValue';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { type FuturesPosition, isVirtualSymbol, isWebSocketPosition } from '@/futures/account/customAsset';
import { positionAt } from '@/futures/account/positionAt';
import { isNearLiquidation } from '@/futures/oneClick/figures';
import { GainColumn } from '@/futures/screens/components/GainColumn';
import { useLiquidationText } from '@/futures/screens/liquidation/useLiquidationText';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { priceFormat } from '@/market/pair/priceFormat';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useTicker } from '@/market/ticker/useTicker';
import { isDollar } from '@/network/edition/dollarCoins';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// What moves with the mark price. Nothing else of a card is drawn again for a new one.

interface Props {
  position: FuturesPosition;
  isActive: boolean;
}

const useMarkPrice = ({ position, isActive }: Props) => {
  const symbol = useSymbolWithDefault(position.symbol);
  const told = useFuturesIndex({ base: symbol.base, quote: symbol.quote, isActive })?.mark_price;
  return { symbol, markPrice: told || undefined };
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

/** Where the exchange would close it. The colour warns once the price has come near. */
export const Liquidation = (props: Props) => {
  const style = useStyle(styles);
  const { symbol, markPrice } = useMarkPrice(props);
  const { position } = props;
  // After a push, it follows with the next answer.
  const price = isWebSocketPosition(position) ? undefined : position.maint_price;
  const isNear = isNearLiquidation({ ...position, maint_price: price }, markPrice);
  const liquidationText = useLiquidationText(symbol);
  return (
    <Text style={[style.value, isNear && style.near]}>
      {liquidationText({
        price,
        latestPrice: markPrice,
        // Never shown as farther away than it is.
        rounding: position.position_side === 'LONG' ? 'up' : 'floor',
        coin: symbol.quoteDisplay,
      })}
    </Text>
  );
};

/** At the mark price that stands beside it, or else as the account has told it. */
export const PositionWorth = ({ precision, ...props }: Props & { precision: number }) => {
  const num = useNum();
  const style = useStyle(styles);
  const { symbol, markPrice } = useMarkPrice(props);
  const { position } = props;
  const atMark = markPrice && positionAt(position, markPrice).positionValue;
  const worth = atMark && atMark !== 'NaN' ? atMark : position.positionValue;
  return <Text style={style.value}>{num(worth, { precision, pad: true, coin: symbol.quoteDisplay })}</Text>;
};

/** A gain in the currency in which the user counts. */
const FiatProfit = ({ gain, position, isActive }: Props & { gain: string }) => {
  const style = useStyle(styles);
  const valueText = useValueText();
  const { currency } = useExchangeRate();
  const { base, quote } = useSymbolWithDefault(position.symbol);
  const ticker = useTicker({ base, quote, isActive });
  // It would repeat the gain above.
  if (currency === 'USD' && isDollar(quote)) return null;
  if (!ticker?.latest || !ticker.fiat || !Number(gain)) return null;
  const value = new SafeDecimal(gain).times(ticker.fiat).div(ticker.latest);
  const text = valueText(value);
  // Less than a cent reads "<$0.01": that needs no "≈".
  return <Text style={style.caption}>{text.includes('<') ? text : `≈ ${text}`}</Text>;
};

/** What closing now would bring, and what that is of the margin. */
export const OpenGain = (props: Props) => {
  const st = useStr();
  const { symbol, markPrice } = useMarkPrice(props);
  const { position } = props;
  const { unrealizedPnl: gain, unrealizedPnlRate } =
    markPrice === undefined ? position : positionAt(position, markPrice);
  return (
    <GainColumn
      caption={st('position_open_pnl')}
      pair={symbol}
      gain={gain}
      // Without its leverage a position's rate is not known.
      rate={position.leverage === undefined ? undefined : unrealizedPnlRate}
    >
      {gain !== undefined && !isVirtualSymbol(position.symbol) && <FiatProfit gain={gain} {...props} />}
    </GainColumn>
  );
};

const styles = createStyles((t) => ({
  value: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  near: { color: t.colorWarning },
  caption: { ...font.tag, color: t.secondary },
}));
