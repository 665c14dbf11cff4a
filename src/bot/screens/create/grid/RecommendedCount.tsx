import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isGridRange } from '@/base/trade/gridLines';
import { recommendedGridCount } from '@/bot/grid/count';
import type { GridProposal } from '@/bot/grid/proposals';
import { useFeeRate } from '@/bot/grid/questions';
import type { TypedRange } from '@/bot/screens/components/RangeFields';
import { VButton } from '@/component/button/VButton';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric } from '@/network/number/SafeDecimal';

/** What each turn should earn, as a part of the price. */
const wantedProfit = 0.01;

interface Props {
  symbol: ExchangeSymbol;
  range: TypedRange;
  /** At which the bot will start; empty while it isn't known. */
  price: Numeric;
  most: number;
  /** One of these between the same prices knows better: it was tried on the past. */
  proposals: readonly GridProposal[];
  onChoose: (count: string) => void;
}

/** Offers the number of grids that suits a range; nothing where it stands there already, or can't be told. */
export const RecommendedCount = ({ symbol, range, price, most, proposals, onChoose }: Props) => {
  const { top, bottom, row } = range;
  const st = useStr();
  const style = useStyle(styles);
  const fee = useFeeRate(symbol, 'taker');
  if (!fee || most < 2 || !isGridRange({ top, bottom, count: 2, gridType: '' })) return null;
  const alike = proposals.find(
    (proposal) => Number(proposal.top) === Number(top) && Number(proposal.bottom) === Number(bottom),
  );
  const count =
    alike?.count ??
    recommendedGridCount({
      topDisplay: top,
      bottomDisplay: bottom,
      price,
      profitRate: wantedProfit,
      takerFeeRate: fee,
      minGrids: 2,
      maxGrids: most,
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
