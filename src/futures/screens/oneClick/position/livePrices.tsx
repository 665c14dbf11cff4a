import ChartCandlestick from 'lucide-react-native/icons/chart-candlestick';
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { isNearLiquidation } from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { netProfitOf, returnRateOf } from '@/futures/oneClick/profits';
import { ProfitColumn } from '@/futures/screens/components/ProfitColumn';
import { useLiquidationText } from '@/futures/screens/liquidation/useLiquidationText';
import { rateBaseOf } from '@/futures/screens/oneClick/rateBaseOf';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { priceFormat } from '@/market/pair/priceFormat';
import { useTicker } from '@/market/ticker/useTicker';
import { openPair } from '@/market/views/pair/openPair';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// Live values on the card of a one-click position. They are separate components, so that a price update renders only these, not
// the whole card.

interface Props {
  order: OneClickOrder;
  /** Whether the card is visible. */
  isActive: boolean;
}

/** Price of the traded pair; undefined while unknown. For the price to display, see `useDisplayedPrice`. */
const useTradedPrice = ({ order: { base, quote }, isActive }: Props) =>
  useTicker({ base, quote, isActive })?.latest || undefined;

/**
 * The traded and the displayed pair, with the latest price of the displayed one. They differ for coin-margined perpetuals, whose
 * displayed price is inverted.
 */
const useDisplayedPrice = (props: Props) => {
  const tradedPrice = useTradedPrice(props);
  const { symbolMode } = props.order;
  const { pair, displayedPair } = useOneClickPair(props.order);
  return {
    pair,
    displayedPair,
    displayedPrice:
      tradedPrice && parsePriceForMode(new SafeDecimal(tradedPrice).toFixed(), displayedPair, symbolMode),
  };
};

/** The current price. A tap opens the page of the pair. */
export const LatestPrice = (props: Props) => {
  const num = useNum();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { pair, displayedPair, displayedPrice } = useDisplayedPrice(props);
  return (
    <TouchableOpacity role="link" hitSlop={12} onPress={() => openPair(pair)} style={style.link}>
      <Text style={style.value}>
        {displayedPrice ? num(displayedPrice, priceFormat(displayedPair)) : '--'}
      </Text>
      <ChartCandlestick size={12} color={secondary} />
    </TouchableOpacity>
  );
};

/** The liquidation price, in a warning colour when it is near. */
export const Liquidation = (props: Props) => {
  const style = useStyle(styles);
  const { displayedPair, displayedPrice } = useDisplayedPrice(props);
  const liquidationText = useLiquidationText(displayedPair);
  // Both compared prices are those of the traded pair. The text shows those of the displayed pair.
  const isNear = isNearLiquidation(props.order, useTradedPrice(props));
  return (
    <Text style={[style.value, isNear && style.near]}>
      {liquidationText({
        price: props.order.maint_price_for_ui,
        latestPrice: displayedPrice || undefined,
      })}
    </Text>
  );
};

/**
 * Profit if the position were closed now, before the closing fee. For a copied position, without the share that the user owes to
 * the lead trader. Also shown relative to the investment.
 */
export const LiveProfit = (props: Props) => {
  const st = useStr();
  const { order } = props;
  // Profits are in the quote coin of the traded pair, also if another one is displayed.
  const { pair } = useOneClickPair(order);
  const price = useTradedPrice(props);
  const profit = price === undefined ? undefined : netProfitOf(order, price);
  return (
    <ProfitColumn
      caption={st('futures_poster_pnl')}
      pair={pair}
      profit={profit}
      rate={returnRateOf(order, profit)}
      rateBase={rateBaseOf(order)}
    />
  );
};

const styles = createStyles((t) => ({
  link: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  value: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  near: { color: t.colorWarning },
}));
