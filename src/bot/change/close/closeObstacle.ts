/*
 * Looks up whether the coins or the state of a bot prevent closing it, and words the result for
 * the user. `closeObstacle` chooses one of three lookups by the type of the bot. Each emits either
 * an obstacle or undefined, which means that closing can go ahead.
 */
import { catchError, map, type Observable, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType, OrderInnerStatus } from '@/base/trade/orderTypes';
import { coinName } from '@/bot/card/figureTexts';
import { SymbolStatus } from '@/trade_api/botTerms';
import {
  queryCoinTransferInfo,
  querySymbolsStatus,
  querySymbolStatus,
} from '@/trade_api/markets/marketQueries';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { heldCoins } from '@/trade_api/orders/heldCoins';

/**
 * With `isFinal: false`, the text is only a warning, and the user can still go on.
 */
export interface Obstacle {
  text: string;
  /** The bot can't be closed now. */
  isFinal: boolean;
}

const pairText = ({ base, quote }: Pick<ExchangeOrder, 'base' | 'quote'>) =>
  `${coinName(base)}/${coinName(quote)}`;
/**
 * Final by default. `ofBasket` reuses the text but overrides `isFinal`.
 */
const forbidden = (pair: Pick<ExchangeOrder, 'base' | 'quote'>): Obstacle => ({
  text: $st('bot_cancel_error_50', { symbol: pairText(pair) }),
  isFinal: true,
});

const { MaintainedAndForbidden, MaintainedWithoutForbidden } = SymbolStatus;

const ofPair = (bot: ExchangeOrder): Observable<Obstacle | undefined> =>
  querySymbolStatus(bot).pipe(
    map(({ status }) => {
      if (status === MaintainedAndForbidden) return forbidden(bot);
      // Any status besides the two maintenance ones counts as no obstacle. Here the pair is under
      // maintenance but closing isn't forbidden, so the user only gets a warning.
      if (status !== MaintainedWithoutForbidden) return undefined;
      const pair = { base: coinName(bot.base), quote: coinName(bot.quote) };
      const isHedge = bot.orderType === ExchangeOrderType.gridV4FuturesHedgeGrid;
      const text = isHedge
        ? 'hedge_grid_order_cancel_double_check_content'
        : 'grid_pro_order_cancel_double_check_content';
      return { text: $st(text, pair), isFinal: false };
    }),
  );

/** The other coins of a basket can still be sold: the user is told, and decides. */
const ofBasket = ({ quote, exchangeSROrder }: ExchangeOrder): Observable<Obstacle | undefined> =>
  querySymbolsStatus().pipe(
    map((states) => {
      // Finds just the first affected coin in the order of `heldCoins`: if the second and third
      // coins are stopped, the text names the second. A coin without an entry in `states` counts
      // as sellable.
      const stopped = heldCoins(exchangeSROrder).find(({ base }) =>
        states.some((state) => state.base === base && state.quote === quote && state.status !== 0),
      );
      return stopped && { ...forbidden({ base: stopped.base, quote }), isFinal: false };
    }),
  );

/** A coin-margined arbitrage also needs the way between its two accounts. */
const ofArbitrage = (bot: ExchangeOrder): Observable<Obstacle | undefined> =>
  queryCoinTransferInfo().pipe(
    map(({ spotCoins, futureCoins }) => {
      // The three checks run in order, and only the first that applies is told: the spot pair,
      // then the transfer, then the state of the bot.
      const isStopped = spotCoins.some(({ base, quote }) => base === bot.base && quote === bot.quote);
      if (isStopped) return { text: $st('fsa_cancel_error_50', { symbol: pairText(bot) }), isFinal: true };
      // If the quote coin isn't listed, `way` is undefined and the check passes.
      const way = futureCoins.find(({ coin }) => coin === bot.quote);
      if (way?.futureUsdtStatus === 'disabled')
        return { text: $st('fsa_transfer_status_disabled_error'), isFinal: true };
      // Both conditions must hold. A bot that is submitted but not running inside can't be closed
      // yet.
      return bot.state === 'submitted' && bot.innerStatus === OrderInnerStatus.running
        ? undefined
        : { text: $st('bot_close_not_running'), isFinal: true };
    }),
  );

/** What stands in the way of closing a bot now. When nobody can tell, nothing does: the servers decide. */
export const closeObstacle = (bot: ExchangeOrder): Observable<Obstacle | undefined> => {
  const kinds = { [ExchangeOrderType.cm_fsa]: ofArbitrage, [ExchangeOrderType.SR]: ofBasket };
  // The cast hides that most types have no entry in `kinds`. For those the result is undefined at
  // runtime, and `ofPair` takes over.
  const look = kinds[bot.orderType as keyof typeof kinds] ?? ofPair;
  return look(bot).pipe(catchError(() => of(undefined)));
};
