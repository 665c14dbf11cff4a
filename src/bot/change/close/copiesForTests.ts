import type { BotType } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { formatMoney } from '../../../../sandbox/exchange/money';
import type { JsonObject } from '../../../../sandbox/market/wire';
import { closingSheetOf } from './closingSheet';
import { amountsIn, openExchange, perpetual, ratesFor } from './payoutsForTests';

/** Opens an exchange, where user 2 leads a bot with a profit share of 10%. User 1 can copy it with `copyRequest`. */
export const openLeaderBot = (type: BotType, request: JsonObject) => {
  const sandbox = openExchange();
  const { exchange, priceOf } = sandbox;
  const leaderBot = exchange.holdings.create('2', type, request);
  leaderBot.share = { id: 'shared', settings: { nickname: 'Leader', share_ratio: '0.1' } };
  return {
    ...sandbox,
    leaderBot,
    copyRequest: { ...request, copy_from: leaderBot.id, copy_type: 'copy_trade' },
    /** Balance of user 1 outside of bots. */
    availableBalance: (coin = 'USDT') => Number(formatMoney(exchange.ledger.balance('1/spot', coin))),
    /** Payout in the sheet in which the user confirms the closing, in one or several coins. */
    promisedPayout: (bot: ExchangeOrder, pair = perpetual) => {
      const { rows, options } = closingSheetOf(bot, ratesFor(priceOf, pair));
      const allRows = [...rows, ...(options[0]?.rows ?? [])];
      return amountsIn(allRows.find(({ about }) => about === 'returned')?.value ?? '');
    },
  };
};
