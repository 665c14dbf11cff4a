import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import type { BotFormProps } from '@/bot/create/BotKind';
import { enteredAmountOf } from '@/bot/create/seed';
import { type HedgeSide, hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { AlertOb } from '@/component/alert/AlertOb';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { useChoice } from '@/component/form/FormScope';
import {
  choicesOf,
  type Hedge,
  hedgeDraftFrom,
  type HedgeLeg,
  type LegChoices,
  legsOf,
} from './hedgeRequest';
import { LegSheetWithBalance } from './LegSheetWithBalance';

/**
 * Settings of a new hedge bot, and the dialogs that change its grids. A hedge has a long and a short grid, called legs, or only one
 * of them.
 */
export const useHedgeDraft = ({ kind, symbol, seed, params }: BotFormProps) => {
  const st = useStr();
  const [hedge, setHedge] = useState(() =>
    hedgeDraftFrom(seed?.order, enteredAmountOf(seed, symbol.quote), investmentDecimals(symbol)),
  );
  // If the user selects another pair, `hedge` is discarded, but these settings of its grids stay, such as the leverage.
  const [legChoices, setLegChoices] = useChoice<Partial<Record<HedgeSide, LegChoices>>>('legs', {
    long: choicesOf(hedge.long),
    short: choicesOf(hedge.short),
  });
  const updateHedge = (changes: Partial<Hedge>) => setHedge((last) => ({ ...last, ...changes }));
  // If the hedge is created within the bot of a lead trader, that bot pays for it. The page calls that bot `copyBot`.
  const leadBotId = params.copyBot?.id;

  /** Opens the sheet that adds or edits a grid. */
  const editLeg = (side: HedgeSide) => {
    showQuestion<HedgeLeg>(presentInSheet(), ({ answer, close }) => (
      <LegSheetWithBalance
        {...{ side, symbol, hedge, leadBotId }}
        choices={legChoices[side]}
        type={kind.type}
        onSet={answer}
        onClose={close}
      />
    )).subscribe((leg) => {
      updateHedge({ [side]: leg });
      setLegChoices((last) => ({ ...last, [side]: choicesOf(leg) }));
    });
  };

  const removeLeg = (side: HedgeSide) => {
    const order = st(hedgeSideNames[side]);
    AlertOb({
      title: st('hedge_grid_trend_delete_title'),
      content: st('hedge_grid_trend_delete_content', { order }),
      okText: st('hedge_grid_leg_remove'),
    }).subscribe((isConfirmed) => {
      if (!isConfirmed) return;
      // The form hides the extra margin and the stops without a grid, so they are removed together with the last one.
      if (legsOf(hedge).length === 1) setHedge({ extraMargin: '' });
      else updateHedge({ [side]: undefined });
    });
  };

  return { hedge, updateHedge, editLeg, removeLeg };
};
