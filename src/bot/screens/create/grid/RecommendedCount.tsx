import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isGridRange } from '@/base/trade/gridLines';
import { recommendedGridCount } from '@/bot/grid/count';
import { useFeeRate } from '@/bot/grid/feeRate';
import type { SpotGridSuggestion } from '@/bot/grid/suggestions';
import type { TypedRange } from '@/bot/screens/components/RangeFields';
import { VButton } from '@/component/button/VButton';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric } from '@/network/number/SafeDecimal';

/** Target profit per grid, as a fraction of the price. */
const targetProfit = 0.01;

interface Props {
  symbol: ExchangeSymbol;
  range: TypedRange;
  /** Start price of the bot; empty while loading. */
  price: Numeric;
  /** Maximum number of price levels. */
  maxCount: number;
  /** If a suggestion has the same range, its tested number of levels is recommended. */
  suggestions: readonly SpotGridSuggestion[];
  onChoose: (count: string) => void;
}

/** Button with the recommended number of price levels. Renders nothing if it is already set, or can't be calculated. */
export const RecommendedCount = ({ symbol, range, price, maxCount, suggestions, onChoose }: Props) => {
  // `row` is the entered number of levels.
  const { top, bottom, row } = range;
  const st = useStr();
  const style = useStyle(styles);
  const fee = useFeeRate(symbol, 'taker');
  // Only the prices are checked, so any valid number and type will do.
  if (!fee || maxCount < 2 || !isGridRange({ top, bottom, count: 2, gridType: '' })) return null;
  const sameRange = suggestions.find(
    (suggestion) =>
      Number(suggestion.top) === Number(top) &&
      Number(suggestion.bottom) === Number(bottom) &&
      // The maximum depends on the user's fees and the spacing of the levels.
      Number(suggestion.count) <= maxCount,
  );
  const count =
    sameRange?.count ??
    recommendedGridCount({
      topDisplay: top,
      bottomDisplay: bottom,
      price,
      profitRate: targetProfit,
      takerFeeRate: fee,
      minGrids: 2,
      maxGrids: maxCount,
    });
  if (!count || count === row) return null;
  return (
    <VButton
      text={st('grid_create_recommended_count', { count })}
      onPress={() => onChoose(count)}
      style={style.button}
      textStyle={style.text}
    />
  );
};

const styles = createStyles(() => ({
  button: { minHeight: 40 },
  text: { fontSize: 13 },
}));
