import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { useAvailableLeverage } from '@/bot/screens/create/components/useAvailableLeverage';
import { dedupeKeyOfSuggestion, findSuggestion } from '@/bot/screens/create/futuresGrid/suggestionNames';
import { useShape } from '@/bot/screens/create/futuresGrid/useShape';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Hedge, HedgeLeg, LegChoices } from './hedgeRequest';

export interface LegContext {
  side: HedgeSide;
  /** The whole bot, including this grid if it exists already. */
  hedge: Hedge;
  /** Settings for a new grid, which the user has chosen for another pair. */
  choices?: LegChoices;
  symbol: ExchangeSymbol;
  /** The grid is added to a running bot, and has to use the leverage of the other one. */
  isAppended?: boolean;
}

/** Values that the user enters. Without a range, the suggested one applies. */
type LegDraft = Omit<HedgeLeg, 'range'> & Partial<Pick<HedgeLeg, 'range'>>;

const emptyLeg = (tab: HedgeSide): LegDraft => ({
  tab,
  isCustom: false,
  gridType: 'arithmetic',
  leverage: 2,
  invest: '',
});

/**
 * State of the sheet for one grid ("leg") of a hedge bot, which has a long and a short grid for the same pair. It comes in three
 * steps:
 * - `entered`: the values as entered
 * - `draft`: the same, with a lower leverage if the pair doesn't offer the entered one
 * - `leg`: the settings to send. Their range and leverage are those of `draft`, or of the selected suggestion.
 */
export const useLeg = ({ side, hedge, choices, symbol, isAppended = false }: LegContext) => {
  const st = useStr();
  const otherSide = side === 'long' ? 'short' : 'long';
  const fixedLeverage = isAppended ? hedge[otherSide]?.leverage : undefined;
  const [entered, setEntered] = useState<LegDraft>({
    ...(hedge[side] ?? { ...emptyLeg(side), ...choices }),
    ...(fixedLeverage && { leverage: fixedLeverage }),
  });
  const draft = { ...entered, leverage: useAvailableLeverage(entered.leverage, symbol.symbol) };
  const { isWaiting, ...shapeState } = useShape(draft, {
    // The range is suggested as for a single grid, not as for the whole hedge.
    botType: ExchangeOrderType.gridV4Futures,
    symbol,
    fixedLeverage,
  });
  const { suggestion, suggestions } = shapeState;
  const leg: HedgeLeg = {
    ...draft,
    ...shapeState.shape,
    tab: side,
    risk: suggestion && dedupeKeyOfSuggestion(suggestion, suggestions),
  };

  /** Leverage that will apply after a change. Each suggestion has its own. */
  const leverageAfter = (changes: Partial<HedgeLeg>): number => {
    const next = { ...draft, ...changes };
    const nextSuggestion = next.isCustom ? undefined : findSuggestion(suggestions, next.suggestion);
    return (nextSuggestion ?? next).leverage;
  };
  const change = (changes: Partial<HedgeLeg>) => {
    if (!leg.invest || leverageAfter(changes) === leg.leverage) {
      setEntered((last) => ({ ...last, ...changes }));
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
    )).subscribe(() => setEntered((last) => ({ ...last, ...changes, invest: '' })));
  };

  return {
    leg,
    /** Changes the user's input. Asks first if that would clear the investment. */
    change,
    /** Properties of the fields for the range and the leverage. */
    shapeProps: { ...shapeState, draft },
    /** The suggestion is loading or missing. */
    isWaiting,
    enteredLeverage: entered.leverage,
    /** The other grid determines the leverage. */
    isLeverageFixed: Boolean(fixedLeverage),
  };
};
