import { map } from 'rxjs';
import { botData } from '@/bot/card/botState';
import { purchasesByCoin } from '@/bot/change/adjust/recurringPlan';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFuturesCopy } from '@/bot/read/smartCopyRecord';
import { coinName } from '@/market/pair/coinName';
import { maxWithdrawable, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { hosts, queryWithBody } from '@/network/request/requests';
import { fetchIdleFunds } from './fetchIdleFunds';
import type { TransferableFunds } from './TransferableFunds';

// Users can add money to a running bot, and withdraw it, in a sheet. These functions return which funds the sheet moves, by type of
// bot. Grids, copy bots, arbitrages and portfolios have files of their own, such as `gridFunds`.

/** Maximum margin that can be withdrawn from a futures martingale. Other bots have a common request for it: `fetchIdleFunds`. */
const fetchMartingaleMargin = ({ id, orderType }: ExchangeOrder) =>
  queryWithBody(
    `${hosts().tradingBotApiHost}/${orderType}/${id}/margin_transfer_check/`,
    // The amount is required, but doesn't matter here: only the maximum is read.
    { type: 'out', extra_margin: '0' },
    { authType: AuthType.Access },
  ).pipe(map((response) => maxWithdrawable.read(toRecordOrEmpty(response).max_amount)));

export const martingaleFunds = (bot: BotOf<'martingale'>): TransferableFunds => ({
  type: 'investment',
  invested: bot.exchangeMTGOrder.totalInvest,
  requestMax: () => fetchIdleFunds(bot),
});

export const futuresMartingaleFunds = (bot: ExchangeOrder): TransferableFunds => ({
  type: 'margin',
  requestMax: () => fetchMartingaleMargin(bot),
});

/** Margin of a futures smart trade. */
export const positionFunds = (bot: ExchangeOrder): TransferableFunds => ({
  type: 'margin',
  requestMax: () => fetchIdleFunds(bot),
});

/** Margin of copied signals. Undefined for signals on the spot market, which need none. */
export const signalFunds = (bot: BotOf<'smart_copy'>): TransferableFunds | undefined =>
  isFuturesCopy(bot.exchangeSCOrder) ? { type: 'margin', requestMax: () => fetchIdleFunds(bot) } : undefined;

/** An extra purchase is distributed like the plan's regular purchases. */
const sharesOfPlan = (bot: ExchangeOrder) => {
  const purchases = [...purchasesByCoin(bot)];
  const totalAmount = purchases.reduce((sum, [, { amount }]) => sum + Number(amount), 0);
  return totalAmount
    ? purchases.map(([base, { amount }]) => ({ name: coinName(base), share: Number(amount) / totalAmount }))
    : [];
};

/** Recurring plans take additions only, for an extra purchase. */
export const planFunds = (bot: ExchangeOrder): TransferableFunds => ({
  type: 'investment',
  shares: sharesOfPlan(bot),
  invested: toOptionalText(botData(bot).total_invest),
  hasFixedDirection: true,
  // For the sheet's text: the extra purchase is made immediately, not at the next regular time.
  areSpentAtOnce: true,
});
