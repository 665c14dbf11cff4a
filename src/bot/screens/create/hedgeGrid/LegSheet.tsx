import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { InvestField } from '@/bot/screens/create/components/InvestField';
import { ReplacedChoice } from '@/bot/screens/create/components/ReplacedChoice';
import { moneyProblem, shapeProblem } from '@/bot/screens/create/futuresGrid/futuresGridProblem';
import { ShapeFields } from '@/bot/screens/create/futuresGrid/ShapeFields';
import { ShapeRange } from '@/bot/screens/create/futuresGrid/ShapeRange';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { latestPrice } from '@/market/ticker/latestPrice';
import type { HedgeLeg } from './hedgeRequest';
import { type LegContext, useLeg } from './useLeg';
import { isRangeComplete, useLegEstimates } from './useLegEstimates';

interface Props extends LegContext {
  /** Server type of the whole bot. */
  type: string;
  /** Balance that is left for this grid, after the other one and the extra margin. Undefined while loading. */
  available?: string;
  onSet: (leg: HedgeLeg) => void;
  onClose: () => void;
}

/**
 * Sheet to add or edit one grid ("leg") of a hedge bot, which has a long and a short grid for the same pair. Leaving the sheet
 * discards the changes.
 */
export const LegSheet = (props: Props) => {
  const { side, hedge, symbol, available, onSet, onClose } = props;
  const st = useStr();
  const { leg, change, shapeProps, isWaiting, enteredLeverage, isLeverageFixed } = useLeg(props);
  const [isSubmitted, setSubmitted] = useState(false);
  const { fee, profit, minInvestment, maxInvestment, sharedLimitProblem } = useLegEstimates(leg, props);
  const investmentProblem = (options: { isSubmitted: boolean }) =>
    sharedLimitProblem ??
    moneyProblem(
      { tab: side, invest: leg.invest, extraMargin: '' },
      { symbol, available, minInvestment, maxInvestment, ...options },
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
          precision={investmentDecimals(symbol)}
          available={available}
          min={minInvestment}
          max={maxInvestment}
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
