/*
 * Lets the user edit a price range and level count without keeping state of its own: each edit
 * goes to `onChange` as a whole range, and the parent passes the new one back. The recommended
 * count takes the same path, but replaces `row` alone, so prices already typed stay. The range's
 * error text sits between the fields and that button.
 */
import { useStr } from '@/base/texts/translate';
import type { SpotGridSuggestion } from '@/bot/grid/suggestions';
import { RangeFields, type TypedRange } from '@/bot/screens/components/RangeFields';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { ParamsList } from '@/component/row/ParamsList';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric } from '@/network/number/SafeDecimal';
import { RecommendedCount } from './RecommendedCount';

interface Props {
  symbol: ExchangeSymbol;
  range: TypedRange;
  onChange: (range: TypedRange) => void;
  problem?: string;
  /** Start price of the bot. */
  price: Numeric;
  /** Maximum of `range.row`, the number of price levels. */
  maxCount: number;
  suggestions: readonly SpotGridSuggestion[];
  /** Formatted profit per grid. */
  profit?: string;
}

/** Custom price range and number of price levels. */
export const OwnRange = ({ range, onChange, problem, profit, ...countProps }: Props) => {
  const st = useStr();
  // `symbol` is read from the rest props, not destructured above, so that it also stays in the
  // spread for `RecommendedCount`.
  const { symbol } = countProps;
  return (
    <>
      <RangeFields {...{ range, onChange }} precision={symbol.precision} coin={symbol.quoteDisplay} />
      <FieldProblem text={problem} />
      <RecommendedCount {...countProps} range={range} onChoose={(row) => onChange({ ...range, row })} />
      <ParamsList
        data={[
          { title: st('grid_create_profit'), value: profit, explanation: st('grid_create_profit_text') },
        ]}
      />
    </>
  );
};
