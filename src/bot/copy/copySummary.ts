import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { termsOfLoan } from '@/bot/card/presentations/earn';
import { changeablePurchasesOf } from '@/bot/change/adjust/recurringPlan';
import type { Summary } from '@/bot/create/summary';
import { isPositive } from '@/bot/isPositive';
import { listingOf } from '@/bot/list/listings';
import { nameOfSignal } from '@/bot/orders/strategyFields';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { coinName } from '@/market/pair/coinName';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { leaderShareNotes } from './agreedShare';
import { copiedRange } from './copiedGrid';
import { copiedPurchases, isRecurringPurchase } from './copiedPlan';
import { copiedRisk, type CopyStart } from './copiedRisk';
import type { CopyChoice, CopyOrder } from './copyRequest';

// What users read before they confirm a copy. They can copy a single bot of another user (the "leader"), a bot that follows
// signals, or a lead trader: then the copy repeats each strategy that the trader starts.

type Rows = Summary['rows'];
type FormatAmount = (amount: string) => string | undefined;

const stopRows = (texts: { takeProfit?: string; stopLoss?: string }): Rows => [
  { title: $st('copy_bot_trade_follow_params_tp'), value: texts.takeProfit },
  { title: $st('copy_bot_trade_follow_params_sl'), value: texts.stopLoss },
];

/** First purchase of a copied plan, followed by its recurring purchases. */
const planRows = (bot: PublishedBot, amount: string, formatAmount: FormatAmount): Rows => {
  const amountText = formatAmount(amount);
  const purchases = [...changeablePurchasesOf(bot.order).values()];
  const intervals = new Set(purchases.map(({ interval }) => interval));
  // The plan buys immediately, unless the leader has set a price limit: nothing is bought while the price is above it.
  const hasPriceLimit = purchases.some(({ priceLimit }) => isPositive(priceLimit));
  const buysNow = amountText !== undefined && !hasPriceLimit;
  return [
    {
      title: $st('recurring_first'),
      value: buysNow ? $st('recurring_first_now', { amount: amountText }) : undefined,
    },
    // A total is meaningful only if all coins are bought at the same time.
    { title: $st('recurring_each'), value: intervals.size > 1 ? undefined : amountText },
    ...copiedPurchases(bot, amount),
  ];
};

/** Settings for copying a lead trader. */
const followRows = (
  { leaderShare }: PublishedBot,
  { once_amount: amountPerStrategy }: Partial<CopyOrder>,
  formatAmount: FormatAmount,
): Rows => [
  {
    title: $st('copy_bot_trade_follow_params_mode'),
    value: $st(
      amountPerStrategy === undefined
        ? 'copy_bot_trade_follow_params_mode_ratio'
        : 'copy_bot_trade_follow_once_fixed_amount',
    ),
  },
  {
    title: $st('copy_bot_trade_follow_params_mode_once_amount'),
    // Such as "300 USDT/strategy".
    value:
      amountPerStrategy === undefined
        ? undefined
        : `${formatAmount(String(amountPerStrategy))}/${$st('asset_margin_mode_single_s')}`,
  },
  { title: $st('grid_position_share_ratio_percent'), value: $num(leaderShare, { style: 'percent' }) },
  {
    title: $st('copy_bot_trade_follow_params_coin'),
    value: $st('copy_bot_trade_follow_params_follow'),
  },
  { title: $st('future_position_leverage'), value: $st('copy_bot_trade_follow_params_follow') },
];

/** Whether running strategies are copied immediately, or only future ones. */
const syncText = ({ sub_order_ids: ids }: Partial<CopyOrder>): string | undefined => {
  // The leader has no running strategies.
  if (!Array.isArray(ids)) return undefined;
  return ids.length
    ? $st('copy_bot_sync_strategy_count', { count: ids.length })
    : $st('copy_bot_not_sync_strategy');
};

const percent = (percentage: string) =>
  isPositive(percentage) ? $num(new SafeDecimal(percentage).div(100), { style: 'percent' }) : undefined;

/** The investment, or for a recurring plan its purchases. */
const investmentRows = (
  bot: PublishedBot,
  amount: string,
  orderCount: number,
  formatAmount: FormatAmount,
): Rows => {
  if (isRecurringPurchase(bot)) return planRows(bot, amount, formatAmount);
  return [
    {
      // The success message repeats the value of the row about "invested". With several new bots, some can fail, so the total could
      // be wrong.
      about: orderCount > 1 ? undefined : 'invested',
      title: $st('bot_grid_confirm_invest'),
      value: formatAmount(amount),
    },
  ];
};

/** One row for each of several new bots. */
const partRows = (orders: readonly CopyOrder[], formatAmount: FormatAmount): Rows => {
  if (orders.length < 2) return [];
  return orders.map(({ base, amount, signal_param }) => ({
    title: [`· ${coinName(String(base))}`, nameOfSignal(signal_param)].filter(Boolean).join(' · '),
    value: formatAmount(amount),
  }));
};

/**
 * The leader, and the settings that the user has chosen. Only copies of traders and signals have any. All orders have the same
 * settings, so `order` is the first one.
 */
const settingsRows = (
  bot: PublishedBot,
  { takeProfit, stopLoss, isCompounding }: CopyChoice,
  order: Partial<CopyOrder>,
  formatAmount: FormatAmount,
): Rows => {
  /** What the copy follows, see `Listing`. */
  const copySource = listingOf(bot.type)?.copySource;
  if (copySource === 'trader')
    return [
      { title: $st('copy_bot_trade_follow_params_kol'), value: bot.leader, face: { avatar: bot.avatar } },
      ...followRows(bot, order, formatAmount),
      ...stopRows({ takeProfit: formatAmount(takeProfit), stopLoss: formatAmount(stopLoss) }),
      { title: $st('copy_bot_running_strategy'), value: syncText(order) },
    ];
  const leaderRow = { title: $st('copy_from'), value: bot.leader };
  if (copySource !== 'signals') return [leaderRow];
  return [
    leaderRow,
    {
      title: $st('future_position_leverage'),
      value: order.leverage === undefined ? undefined : `${String(order.leverage)}x`,
    },
    { title: $st('copy_compound'), value: isCompounding ? $st('copy_compound_yes') : undefined },
    ...stopRows({ takeProfit: percent(takeProfit), stopLoss: percent(stopLoss) }),
  ];
};

/** Contents of the confirmation sheet, in which rows without a value are hidden. */
export const copySummary = (
  bot: PublishedBot,
  choice: CopyChoice & CopyStart,
  orders: readonly CopyOrder[],
): Summary => {
  const formatAmount = (amount: string) =>
    isPositive(amount) ? $num(amount, { precision: bot.precision, coin: coinName(bot.coin) }) : undefined;
  const futuresRisk = copiedRisk(bot, choice);
  // The bot lends the money at another exchange, whose terms the user has to accept.
  const isLent = bot.order.exchangeBitfinexCertificateOrder !== undefined;
  return {
    rows: [
      ...investmentRows(bot, choice.amount, orders.length, formatAmount),
      ...copiedRange(bot),
      ...futuresRisk.rows,
      ...(isLent ? termsOfLoan(bot.order).map(({ title, value }) => ({ title, value })) : []),
      ...partRows(orders, formatAmount),
      ...settingsRows(bot, choice, orders[0] ?? {}, formatAmount),
    ],
    isLent,
    startPrice: futuresRisk.startPrice,
    risk: futuresRisk.risk,
    notes: [
      ...futuresRisk.notes,
      ...leaderShareNotes(bot),
      // The warnings about a liquidation already say that the user can lose money.
      ...(futuresRisk.risk || futuresRisk.notes.length ? [] : [$st('bot_loss_possible')]),
    ],
  };
};
