import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { isClosing } from '@/bot/card/botState';
import {
  queryCoinTransferInfo,
  querySymbolsStatus as queryAllPairStates,
  querySymbolStatus as queryPairState,
} from '@/bot/create/checks/marketQueries';
import { displayedPairAndTrend, displayedPairText } from '@/bot/read/displayedPair';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import { SymbolStatus } from '@/bot/terms';
import { coinName, pairText } from '@/market/pair/coinName';

export interface CloseProblem {
  text: string;
  /** If true, the bot can't be closed now. Otherwise the user can continue after the warning. */
  isFinal: boolean;
}

/** Finds a reason not to close a bot now, or to warn the user first. `closings.ts` assigns one check to each type of bot. */
export type CloseCheck<Bot = ExchangeOrder> = (bot: Bot) => Observable<CloseProblem | undefined>;

/** Bots can be closed while their pair is under maintenance, unless its status forbids it. */
const pairCheckWith =
  (
    warning: 'grid_pro_order_cancel_double_check_content' | 'hedge_grid_order_cancel_double_check_content',
  ): CloseCheck =>
  (bot) =>
    queryPairState(bot).pipe(
      map(({ status }) => {
        if (status === SymbolStatus.MaintainedAndForbidden)
          return { text: $st('bot_cancel_error_50', { symbol: displayedPairText(bot) }), isFinal: true };
        if (status !== SymbolStatus.MaintainedWithoutForbidden) return undefined;
        const { base, quote } = displayedPairAndTrend(bot.base, bot.quote);
        return { text: $st(warning, { base: coinName(base), quote: coinName(quote) }), isFinal: false };
      }),
    );
export const pairCloseProblem = pairCheckWith('grid_pro_order_cancel_double_check_content');
export const hedgeCloseProblem = pairCheckWith('hedge_grid_order_cancel_double_check_content');

/** Warns if one coin can't be sold now. The others still can. */
export const basketCloseProblem: CloseCheck<BotOf<'smart_rebalance'>> = ({ quote, exchangeSROrder }) =>
  queryAllPairStates().pipe(
    map((states) => {
      // A status of 0 means that the pair is traded normally.
      const unavailableCoin = heldCoins(exchangeSROrder).find(({ base }) =>
        states.some((state) => state.base === base && state.quote === quote && state.status !== 0),
      );
      if (!unavailableCoin) return undefined;
      const pair = { base: coinName(unavailableCoin.base), quote: coinName(quote) };
      return { text: $st('grid_pro_order_cancel_double_check_content', pair), isFinal: false };
    }),
  );

/** Text for a bot that has closed or is closing, as another device or the exchange can close it while its menu is open. */
const closedText = (bot: ExchangeOrder): string | undefined => {
  if (!bot.isRunning) return $st('bot_order_cancel_fail_by_order_canceled_already');
  return isClosing(bot) ? $st('order_cancel_success') : undefined;
};

/** A coin-margined arbitrage also needs transfers between the spot and futures accounts. */
export const coinArbitrageCloseProblem: CloseCheck = (bot) =>
  queryCoinTransferInfo().pipe(
    map(({ spotCoins, futureCoins }) => {
      const text = closedText(bot);
      if (text !== undefined) return { text, isFinal: true };
      // The response lists only pairs whose trading is suspended.
      const isStopped = spotCoins.some(({ base, quote }) => base === bot.base && quote === bot.quote);
      if (isStopped) return { text: $st('fsa_cancel_error_50', { symbol: pairText(bot) }), isFinal: true };
      const transferStatus = futureCoins.find(({ coin }) => coin === bot.quote);
      if (transferStatus?.futureUsdtStatus === 'disabled')
        return { text: $st('fsa_transfer_status_disabled_error'), isFinal: true };
      return bot.innerStatus === OrderInnerStatus.running
        ? undefined
        : { text: $st('bot_close_not_running'), isFinal: true };
    }),
  );
