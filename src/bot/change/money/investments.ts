import { defer, map, of } from 'rxjs';
import { botData } from '@/bot/card/botState';
import { purchasesByCoin } from '@/bot/change/adjust/recurringPlan';
import { requireLatestPrice } from '@/bot/change/requestPrices';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { queryFeeRate } from '@/bot/grid/feeRate';
import { gridMinAddPosition } from '@/bot/grid/gridQueries';
import { rangeFormOf, runningGridOf } from '@/bot/grid/runningGrid';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { gridCoinOf } from '@/bot/read/gridOf';
import { isFuturesCopy } from '@/bot/read/smartCopyRecord';
import { CopyBotOrderFollowType } from '@/bot/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { coinName } from '@/market/pair/coinName';
import { maxWithdrawable, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { hosts, queryWithBody } from '@/network/request/requests';
import { fetchIdleFunds } from './fetchIdleFunds';
import type { TransferableFunds } from './TransferableFunds';

// Users can add money to a running bot, and withdraw it, in a sheet. These functions return which funds the sheet moves, by type of
// bot. For arbitrages and portfolios, see `arbitrageFunds` and `rebalanceFunds`.

/** Maximum margin that can be withdrawn from a futures martingale. Spot martingales and smart trades use `fetchIdleFunds`. */
const fetchFreeMargin = ({ id, orderType }: ExchangeOrder) =>
  queryWithBody(
    `${hosts().tradingBotApiHost}/${orderType}/${id}/margin_transfer_check/`,
    // The amount is required, but doesn't matter here: only the maximum is read.
    { type: 'out', extra_margin: '0' },
    { authType: AuthType.Access },
  ).pipe(map((response) => maxWithdrawable.read(toRecordOrEmpty(response).max_amount)));

/** Minimum amount that can be added to a spot grid. */
const fetchMinAddition = async (bot: ExchangeOrder) => {
  const grid = runningGridOf(bot);
  const symbol = SymbolDataProvider.getSymbol(bot.base, bot.quote);
  // The leader of a copied grid can hide its range.
  if (!grid || !symbol || Number.isNaN(Number(grid.low))) return undefined;
  const fee = await queries.fetch(queryFeeRate(bot));
  const range = {
    top: numberFieldValue(grid.high),
    bottom: numberFieldValue(grid.low),
    row: numberFieldValue(grid.number),
  };
  const form = rangeFormOf(bot, grid, symbol, range, requireLatestPrice(bot), fee);
  // The server also requires the initial amounts and the stops of the running grid.
  const initialTerms = {
    base_total_investment: numberFieldValue(grid.initBaseAmount),
    quote_total_investment: numberFieldValue(grid.initQuoteAmount),
    loss_stop: numberFieldValue(grid.stop),
    profit_stop: numberFieldValue(grid.trailing),
    condition: numberFieldValue(grid.condition),
    condition_direction: grid.conditionDirection ?? '',
  };
  return queries.fetch(gridMinAddPosition(bot.id, form, initialTerms, fee));
};

export const martingaleFunds = (bot: BotOf<'martingale'>): TransferableFunds => ({
  type: 'investment',
  invested: bot.exchangeMTGOrder.totalInvest,
  requestMax: () => fetchIdleFunds(bot),
});

export const futuresMartingaleFunds = (bot: ExchangeOrder): TransferableFunds => ({
  type: 'margin',
  requestMax: () => fetchFreeMargin(bot),
});

/** Margin of a futures smart trade. */
export const positionFunds = (bot: ExchangeOrder): TransferableFunds => ({
  type: 'margin',
  requestMax: () => fetchIdleFunds(bot),
});

/** Margin of copied signals. Undefined for signals on the spot market, which need none. */
export const signalFunds = (bot: BotOf<'smart_copy'>): TransferableFunds | undefined =>
  isFuturesCopy(bot.exchangeSCOrder) ? { type: 'margin', requestMax: () => fetchIdleFunds(bot) } : undefined;

/** The investment of a running grid can only be increased. */
export const gridFunds = (bot: ExchangeOrder): TransferableFunds => {
  const grid = runningGridOf(bot);
  return {
    type: 'investment',
    // Older grids can count their investment in the base coin.
    invested: grid && gridCoinOf(bot, grid) === bot.quote ? grid.totalCost : undefined,
    requestMin: () => defer(() => fetchMinAddition(bot)),
    // The sheet opens for additions, and can't be switched to withdrawals.
    hasFixedDirection: true,
  };
};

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

/**
 * A copy bot runs the same strategies as the trader whom the user follows. With `FIX_RATIO`, the running strategies share all money
 * of the copy. With `FIX_AMOUNT`, each has a fixed amount, and the rest waits for the next one.
 */
const isFullyInvested = (bot: BotOf<'copy_bot'>): boolean =>
  isFollow(bot) &&
  bot.exchangeCopyBotOrder.running_order_quote_investment > 0 &&
  botData(bot).follow_type === CopyBotOrderFollowType.FIX_RATIO;

/** Investment in a copy bot, as on its card. If the record lacks it, the money in running strategies, plus the money that waits. */
const investmentOfCopy = (bot: BotOf<'copy_bot'>) => {
  const {
    group_info: group,
    running_order_quote_investment: runningInvestment,
    usable_quote_amount: unusedFunds,
  } = bot.exchangeCopyBotOrder;
  if (group.quote_type_investment && group.quote_type === bot.quote) return group.quote_type_investment;
  return isFullyInvested(bot)
    ? runningInvestment
    : new SafeDecimal(runningInvestment).plus(unusedFunds).toFixed();
};

export const copyFunds = (bot: BotOf<'copy_bot'>): TransferableFunds => ({
  // The service of copy bots has this name for the investment.
  type: 'invest',
  invested: investmentOfCopy(bot),
  // A withdrawal from a fully invested copy takes money out of its running strategies. The app doesn't know their maximum, so the
  // user can try any amount.
  requestMax: isFullyInvested(bot)
    ? undefined
    : () => of(maxWithdrawable.read(bot.exchangeCopyBotOrder.usable_quote_amount)),
});
