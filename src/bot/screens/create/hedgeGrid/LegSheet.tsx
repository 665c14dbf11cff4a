import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { type HedgeSide, hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { isPositive } from '@/bot/isPositive';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { InvestField } from '@/bot/screens/create/components/InvestField';
import { ReplacedChoice } from '@/bot/screens/create/components/ReplacedChoice';
import { useAvailableLeverage } from '@/bot/screens/create/components/useAvailableLeverage';
import { moneyProblem, shapeProblem } from '@/bot/screens/create/futuresGrid/futuresGridProblem';
import { ShapeFields } from '@/bot/screens/create/futuresGrid/ShapeFields';
import { ShapeRange } from '@/bot/screens/create/futuresGrid/ShapeRange';
import { findSuggestion, riskNameOf } from '@/bot/screens/create/futuresGrid/suggestionNames';
import { useGridEstimates } from '@/bot/screens/create/futuresGrid/useGridEstimates';
import { useShape } from '@/bot/screens/create/futuresGrid/useShape';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { latestPrice } from '@/market/ticker/latestPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type Hedge, type HedgeLeg, hedgeRequest, type LegChoices, remainingLimitFor } from './hedgeRequest';
import { useHedgeInfo } from './useHedgeInfo';

interface Props {
  side: HedgeSide;
  /** The whole bot, including this grid if it exists already. */
  hedge: Hedge;
  /** Settings for a new grid, which the user has chosen for another pair. */
  choices?: LegChoices;
  /** Server type of the whole bot. */
  type: string;
  symbol: ExchangeSymbol;
  /** Balance that is left for this grid, after the other one and the extra margin. Undefined while loading. */
  available?: string;
  /** The grid is added to a running bot, and has to use the leverage of the other one. */
  isAppended?: boolean;
  onSet: (leg: HedgeLeg) => void;
  onClose: () => void;
}

/** Values of the sheet. Without a range, the suggested one applies. */
type LegDraft = Omit<HedgeLeg, 'range'> & Partial<Pick<HedgeLeg, 'range'>>;

const emptyLeg = (tab: HedgeSide): LegDraft => ({
  tab,
  isCustom: false,
  gridType: 'arithmetic',
  leverage: 2,
  invest: '',
});

/**
 * Sheet to add or edit one grid ("leg") of a hedge bot, which has a long and a short grid for the same pair. Leaving the sheet
 * discards the changes.
 *
 * The grid exists in three versions: `entered` has the user's input, `draft` the same with a leverage that the pair offers, and
 * `leg` also has the range and leverage of the selected suggestion. Only `leg` is checked and returned.
 */
export const LegSheet = (props: Props) => {
  const { side, hedge, choices, type, symbol, available, isAppended = false, onSet, onClose } = props;
  const st = useStr();
  const num = useNum();
  const initial = hedge[side];
  const otherSide = side === 'long' ? 'short' : 'long';
  const fixedLeverage = isAppended ? hedge[otherSide]?.leverage : undefined;
  const [entered, setDraft] = useState<LegDraft>({
    ...(initial ?? { ...emptyLeg(side), ...choices }),
    ...(fixedLeverage && { leverage: fixedLeverage }),
  });
  // The pair may not offer the entered leverage.
  const draft = { ...entered, leverage: useAvailableLeverage(entered.leverage, symbol.symbol) };
  const [isSubmitted, setSubmitted] = useState(false);
  // Range, leverage and suggestions, which are those of a single grid. `type` in the props is only for requests of the whole bot.
  const { isWaiting, ...shapeState } = useShape(draft, {
    type: ExchangeOrderType.gridV4Futures,
    symbol,
    fixedLeverage,
  });
  const change = (changes: Partial<HedgeLeg>) => {
    const next = { ...draft, ...changes };
    // Each suggestion has its own leverage.
    const nextSuggestion = next.isCustom
      ? undefined
      : findSuggestion(shapeState.suggestions, next.suggestion);
    const nextLeverage = (nextSuggestion ?? next).leverage;
    const isLeverageSame = nextLeverage === shapeState.shape.leverage;
    if (isLeverageSame || !draft.invest) {
      setDraft((last) => ({ ...last, ...changes }));
      return;
    }
    // The minimum investment depends on the leverage: if the user confirms the new one, the entered investment is cleared.
    showQuestion<true>(presentInSheet(), ({ answerWith, close }) => (
      <SheetContentWrap
        title={st('hedge_grid_leverage_change_title')}
        content={st('hedge_grid_leverage_change_content', { trend: side })}
        cancelButton={st('button_cancel')}
        onCancel={close}
        confirmButton={st('trade_enter')}
        onConfirm={answerWith(true)}
      />
    )).subscribe(() => setDraft((last) => ({ ...last, ...changes, invest: '' })));
  };
  /** The grid as it will be created. Its range and leverage are the suggested ones, unless the user has set them. */
  const leg: HedgeLeg = {
    ...draft,
    ...shapeState.shape,
    tab: side,
    risk: shapeState.suggestion && riskNameOf(shapeState.suggestion, shapeState.suggestions),
  };
  // These limits are for this grid alone, `maxOfBothGrids` below is for the sum of both. The extra margin belongs to the whole bot,
  // and hedges have no trigger price. The displayed pair is the traded one, as hedges don't support coin-margined pairs.
  const { fee, profit, minInvestment, maxInvestment } = useGridEstimates(
    { ...leg, extraMargin: '', trigger: '' },
    symbol,
    symbol,
  );
  const isRangeComplete = Object.values(leg.range).every(isPositive);
  // Limit for both grids together. It doesn't depend on the investment: leaving it out avoids requests while the user types.
  const { maxInvestment: maxOfBothGrids } = useHedgeInfo(
    isRangeComplete
      ? hedgeRequest(
          type,
          { long: hedge.long, short: hedge.short, extraMargin: '', [side]: { ...leg, invest: '' } },
          symbol,
        )
      : undefined,
    symbol,
  );
  const investmentLimits = { symbol, available, minInvestment, maxInvestment };
  const moneyFields = { tab: side, invest: draft.invest, extraMargin: '' };
  const amountFormat = { precision: moneyDecimals(symbol), coin: symbol.quoteDisplay };
  // What the other grid leaves of the limit for both.
  const remainingLimit = remainingLimitFor(side, hedge, maxOfBothGrids);
  const displayedMax =
    remainingLimit && isPositive(maxInvestment)
      ? SafeDecimal.min(remainingLimit, maxInvestment)
      : maxInvestment;
  const limitProblem = () => {
    const amount = num(maxOfBothGrids, { ...amountFormat, rounding: 'floor' });
    const hasOtherGrid = hedge[otherSide] !== undefined;
    // The other grid leaves too little for the minimum investment of this one.
    if (hasOtherGrid && isPositive(minInvestment) && remainingLimit?.lessThan(minInvestment))
      return st('hedge_grid_add_bot_max_invest_tips_v2', { max: amount, first: otherSide });
    if (!remainingLimit?.lessThan(draft.invest)) return undefined;
    // A single grid has a lower limit, which the second one raises. The text only says "both grids" if there are two.
    return st(hasOtherGrid ? 'hedge_grid_too_much' : 'running_amount_most', { amount });
  };
  const submit = () => {
    setSubmitted(true);
    const problem =
      // Only here, the range is also compared with the current price.
      shapeProblem(leg, { symbol, fee, price: latestPrice(symbol) }) ??
      limitProblem() ??
      moneyProblem(moneyFields, { ...investmentLimits, isSubmitted: true });
    if (problem === undefined) onSet(leg);
  };
  return (
    <SheetFrame
      title={st(hedgeSideNames[side])}
      onClose={onClose}
      actions={[
        {
          text: st(initial ? 'hedge_grid_leg_change' : 'hedge_grid_leg_add'),
          onPress: submit,
          disabled: isWaiting,
        },
      ]}
    >
      <VerticalStack>
        <ShapeRange {...{ symbol }} displayedPair={symbol} shape={leg} isTyped={leg.isCustom} />
        <ShapeFields
          {...shapeState}
          {...{ draft, change, symbol }}
          displayedPair={symbol}
          fixedLeverageText={fixedLeverage ? st('hedge_grid_leverage_fixed') : undefined}
          problem={
            draft.isCustom && (isRangeComplete || isSubmitted)
              ? shapeProblem(leg, { symbol, fee })
              : undefined
          }
        />
        {draft.isCustom && <ReplacedChoice chosen={`${entered.leverage}x`} applied={`${draft.leverage}x`} />}
        <InvestField
          value={draft.invest}
          onChange={(invest) => change({ invest })}
          coin={symbol.quoteDisplay}
          precision={moneyDecimals(symbol)}
          available={available}
          min={minInvestment}
          max={displayedMax}
          problem={limitProblem() ?? moneyProblem(moneyFields, { ...investmentLimits, isSubmitted })}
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
