/*
 * Renders a futures grid form whose shape and investment come from its props, so the user reads
 * figures and taps one button. Shape and investment are merged into one grid object, from which
 * the terms, the warning and the request are all derived, so these can't disagree about the
 * settings. A tap builds the bot, attaches the step that collects a bonus if there is one, and
 * passes it to `start`.
 */
import type { ReactNode } from 'react';
import { map, type Observable } from 'rxjs';
import type { BotFormProps } from '@/bot/create/BotKind';
import { bonusKey } from '@/futures/trialFund/bonuses';
import { queries } from '@/network/query/queries';
import type { OrderRequest } from '@/trade_api/bots/createOrder';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { useTranslators } from '@/base/texts/numbers';
import { Figures } from '../../pieces/Figures';
import { Notes } from '../../pieces/Notes';
import { futuresGridBot } from '../futuresGrid/futuresGridBot';
import { moneyProblem } from '../futuresGrid/futuresGridProblem';
import { type GridShape, modeOf } from '../futuresGrid/futuresGridRequest';
import { ShapeRange } from '../futuresGrid/ShapeRange';
import { useGridTerms } from '../futuresGrid/useGridTerms';
import { FormFrame } from '../pieces/FormFrame';

interface Props extends Pick<BotFormProps, 'kind' | 'symbol' | 'funds' | 'start'> {
  shape: GridShape;
  invest: string;
  /** The bonus that pays for it; without one the user does. */
  bonusId?: string;
  /** Brings the bonus once the user wants the grid. False stops there. */
  collect?: () => Observable<string | false>;
  copied: Pick<OrderRequest, 'copyType' | 'copyFrom'>;
  isWaiting?: boolean;
  /** What there is to choose, or to read. */
  children: ReactNode;
}

/** A futures grid whose investment is given: it takes one tap. */
export const GivenGrid = (props: Props) => {
  const { kind, symbol, funds, start, shape, invest, bonusId, collect, copied, isWaiting, children } = props;
  const { $st, $num } = useTranslators();
  const shown = useSymbolForFuturesMode(symbol, modeOf(symbol));
  const grid = { ...shape, invest, extraMargin: '', trigger: '', bonusId };
  const { isLoading, profit, leastGiven, ...others } = useGridTerms(grid, symbol, shown);
  // `leastGiven` comes after the spread, so it replaces any `least` in the other terms. The
  // warning and the request both get this minimum.
  const terms = { ...others, least: leastGiven };
  const isPaid = bonusId !== undefined || collect !== undefined;
  // With a bonus the user's own balance doesn't matter: an investment of 50 counts as 50
  // available, even if the account is empty. Without one, this stays undefined until `funds` is
  // there.
  const available = isPaid ? invest : funds?.quote;
  const problem = moneyProblem(grid, { ...terms, symbol, available });
  const create = async () => {
    const bot = futuresGridBot(grid, { kind, symbol, shown, available, terms, copied });
    // Without `collect` this is undefined. With it, the bonus is only collected when the offer is
    // called: an id of "b1" is added to the chosen values as `bonusId`, while false is passed on
    // unchanged.
    const offer: typeof bot.offer =
      collect && ((chosen) => collect().pipe(map((id) => id !== false && { ...chosen, bonusId: id })));
    // `offer` has to follow the spread, or the one from `futuresGridBot` would win. If `start`
    // rejects, the refresh below is skipped.
    await start({ ...bot, offer });
    // A bonus is used once.
    if (isPaid) void queries.refresh(bonusKey);
  };
  return (
    <FormFrame onPress={create} isWaiting={isWaiting}>
      <ShapeRange {...{ symbol, shown, shape }} />
      {children}
      <Figures
        rows={[
          {
            title: $st(isPaid ? 'bonus_grid_amount' : 'bot_grid_confirm_invest'),
            value: $num(invest, { precision: 2, coin: symbol.quoteDisplay }),
          },
          { title: $st('grid_create_profit'), value: profit, explanation: $st('grid_create_profit_text') },
          {
            title: $st('futures_grid_liquidation'),
            value: terms.liquidation,
            explanation: $st('running_liquidation_text'),
            isLoading,
          },
        ]}
      />
      <Notes
        notes={[
          problem !== undefined && { text: problem, isWarning: true },
          isPaid && { text: $st('bonus_grid_risk') },
        ]}
      />
    </FormFrame>
  );
};
