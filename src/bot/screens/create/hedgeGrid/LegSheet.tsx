import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { isPositive } from '@/bot/isPositive';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { InvestField } from '@/bot/screens/create/components/InvestField';
import { ReplacedChoice } from '@/bot/screens/create/components/ReplacedChoice';
import { moneyProblem, shapeProblem } from '@/bot/screens/create/futuresGrid/futuresGridProblem';
import { ShapeFields } from '@/bot/screens/create/futuresGrid/ShapeFields';
import { ShapeRange } from '@/bot/screens/create/futuresGrid/ShapeRange';
import { useGridEstimates } from '@/bot/screens/create/futuresGrid/useGridEstimates';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { latestPrice } from '@/market/ticker/latestPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type HedgeLeg, hedgeRequest, remainingLimitFor } from './hedgeRequest';
import { useHedgeInfo } from './useHedgeInfo';
import { type LegContext, useLeg } from './useLeg';

interface Props extends LegContext {
  /** Server type of the whole bot. */
  type: string;
  /** Balance that is left for this grid, after the other one and the extra margin. Undefined while loading. */
  available?: string;
  onSet: (leg: HedgeLeg) => void;
  onClose: () => void;
}

const isRangeComplete = ({ range }: HedgeLeg) => Object.values(range).every(isPositive);

/** Estimates for a grid, and limits for its investment: one for this grid alone, and one that both grids share. */
const useLegEstimates = (leg: HedgeLeg, { side, hedge, type, symbol }: Props) => {
  const st = useStr();
  const num = useNum();
  const {
    fee,
    profit,
    minInvestment,
    maxInvestment: gridLimit,
  } = useGridEstimates(
    // The extra margin belongs to the whole bot, and this form has no trigger price.
    { ...leg, extraMargin: '', trigger: '' },
    symbol,
    // The displayed pair is the traded one, as hedges don't support coin-margined pairs.
    symbol,
  );
  const { maxInvestment: sharedLimit } = useHedgeInfo(
    isRangeComplete(leg)
      ? hedgeRequest(
          type,
          // The limit doesn't depend on the investment: leaving it out avoids requests while the user types.
          { long: hedge.long, short: hedge.short, extraMargin: '', [side]: { ...leg, invest: '' } },
          symbol,
        )
      : undefined,
    symbol,
  );
  /** What the other grid leaves of the shared limit. */
  const remainingLimit = remainingLimitFor(side, hedge, sharedLimit);

  const checkSharedLimit = (): string | undefined => {
    const amount = num(sharedLimit, {
      precision: moneyDecimals(symbol),
      coin: symbol.quoteDisplay,
      rounding: 'floor',
    });
    const otherSide = side === 'long' ? 'short' : 'long';
    const hasOtherGrid = hedge[otherSide] !== undefined;
    // The other grid leaves too little for the minimum investment of this one.
    if (hasOtherGrid && isPositive(minInvestment) && remainingLimit?.lessThan(minInvestment))
      return st('hedge_grid_add_bot_max_invest_tips_v2', { max: amount, first: otherSide });
    if (!remainingLimit?.lessThan(leg.invest)) return undefined;
    // A single grid has a lower limit, which the second one raises. The text only says "both grids" if there are two.
    return st(hasOtherGrid ? 'hedge_grid_too_much' : 'running_amount_most', { amount });
  };
  return {
    fee,
    profit,
    minInvestment,
    /** Limit for this grid alone. */
    gridLimit,
    /** The limit for this grid, or what is left of the shared one if that is lower. */
    effectiveLimit:
      remainingLimit && isPositive(gridLimit) ? SafeDecimal.min(remainingLimit, gridLimit) : gridLimit,
    /** Error text if both grids together exceed their limit. */
    sharedLimitProblem: checkSharedLimit(),
  };
};

/**
 * Sheet to add or edit one grid ("leg") of a hedge bot, which has a long and a short grid for the same pair. Leaving the sheet
 * discards the changes.
 */
export const LegSheet = (props: Props) => {
  const { side, hedge, symbol, available, onSet, onClose } = props;
  const st = useStr();
  const { leg, change, shapeProps, isWaiting, enteredLeverage, isLeverageFixed } = useLeg(props);
  const [isSubmitted, setSubmitted] = useState(false);
  const { fee, profit, minInvestment, gridLimit, effectiveLimit, sharedLimitProblem } = useLegEstimates(
    leg,
    props,
  );
  const investmentProblem = (options: { isSubmitted: boolean }) =>
    sharedLimitProblem ??
    moneyProblem(
      { tab: side, invest: leg.invest, extraMargin: '' },
      { symbol, available, minInvestment, maxInvestment: gridLimit, ...options },
    );
  const submit = () => {
    setSubmitted(true);
    const problem =
      // Only here, the range is also compared with the current price.
      shapeProblem(leg, { symbol, fee, price: latestPrice(symbol) }) ??
      investmentProblem({ isSubmitted: true });
    if (problem === undefined) onSet(leg);
  };
  return (
    <SheetFrame
      title={st(hedgeSideNames[side])}
      onClose={onClose}
      actions={[
        {
          text: st(hedge[side] ? 'hedge_grid_leg_change' : 'hedge_grid_leg_add'),
          onPress: submit,
          disabled: isWaiting,
        },
      ]}
    >
      <VerticalStack>
        <ShapeRange {...{ symbol }} displayedPair={symbol} shape={leg} isTyped={leg.isCustom} />
        <ShapeFields
          {...shapeProps}
          {...{ change, symbol }}
          displayedPair={symbol}
          fixedLeverageText={isLeverageFixed ? st('hedge_grid_leverage_fixed') : undefined}
          problem={
            leg.isCustom && (isRangeComplete(leg) || isSubmitted)
              ? shapeProblem(leg, { symbol, fee })
              : undefined
          }
        />
        {
          // The pair may not offer the entered leverage.
          leg.isCustom && <ReplacedChoice chosen={`${enteredLeverage}x`} applied={`${leg.leverage}x`} />
        }
        <InvestField
          value={leg.invest}
          onChange={(invest) => change({ invest })}
          coin={symbol.quoteDisplay}
          precision={moneyDecimals(symbol)}
          available={available}
          min={minInvestment}
          max={effectiveLimit}
          problem={investmentProblem({ isSubmitted })}
        />
        <ParamsList
          data={[
            { title: st('grid_create_profit'), value: profit, explanation: st('grid_create_profit_text') },
          ]}
        />
      </VerticalStack>
    </SheetFrame>
  );
};
