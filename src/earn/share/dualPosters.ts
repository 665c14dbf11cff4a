import { firstValueFrom } from 'rxjs';
import { getOrderLastingTimeShortVersion } from '@/base/texts/lastingTime';
import { $num } from '@/base/texts/numbers';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { totalProfitOfBot } from '@/earn/dual/bot/cardFigures';
import { DCAutoStrategyState } from '@/earn/dual/bot/stateFields';
import { shareOf, unknownText, yearlyOf } from '@/earn/dual/figures';
import { getDualOrderInvestInfo } from '@/earn/dual/orders/orderInfo';
import { isPaidOut, phaseOf } from '@/earn/dual/orders/orderPhase';
import { type DualOrderRecord, DualSettlementStatus } from '@/earn/dual/orders/orderTerms';
import { payoutOfOrder, profitOfOrder } from '@/earn/dual/orders/payouts';
import { getAppropriateQuote } from '@/earn/dual/products/productRules';
import { DualCoinType } from '@/earn/dual/terms';
import { coinName } from '@/market/pair/coinName';
import { SFIndexMgr } from '@/market/quotation/SFIndexMgr';
import type { PosterData, PosterRow } from '@/share/poster';
import { returnFigure } from '@/share/returnFigure';
import { withPosterTimeout } from '@/share/withPosterTimeout';

const { SETTLED, PAID } = DualSettlementStatus;

const amountRow = (title: PlainMessageId, value: string | undefined, coin: string): PosterRow => ({
  title: $st(title),
  value: value === undefined ? unknownText : $num(value, { precision: 8, coin: coinName(coin) }),
  isAmount: true,
});

/**
 * Image with which users share a dual investment: an offer to buy or sell a coin at a set price, which earns interest. Shows its
 * return at the settlement price, or its yearly rate while it is running.
 */
export const dualOrderPoster = (order: DualOrderRecord): PosterData => {
  const { dual_type, base_settle_ratio, currency_settle_ratio, create_time, expire_time } = order;
  const { settlement_state } = order;
  const interestRatio = dual_type === DualCoinType.base ? base_settle_ratio : currency_settle_ratio;
  /** Interest for the whole term, as a fraction of the investment. Undefined if unknown. */
  const termInterest = shareOf(interestRatio, 1);
  const invested = getDualOrderInvestInfo(order);
  const payout = payoutOfOrder(order);
  return {
    title: $st(dual_type === DualCoinType.base ? 'dual_sell_at' : 'dual_buy_at', {
      coin: coinName(order.base),
      price: $num(order.strike),
    }),
    coin: order.base,
    tags: [$st('dual_poster_kind')],
    main: payout
      ? returnFigure($st('dual_poster_return'), shareOf(profitOfOrder(order), invested.value))
      : returnFigure($st('dual_poster_rate'), yearlyOf(termInterest, create_time, expire_time)),
    rows: [
      amountRow('dual_order_invested', invested.value, invested.coin),
      ...(payout
        ? [
            amountRow(
              isPaidOut(phaseOf(order)) ? 'dual_order_received' : 'dual_order_pays',
              payout.amount,
              payout.coin,
            ),
          ]
        : []),
    ],
    // Running investments have no result that could be posted.
    canBePosted: settlement_state === SETTLED || settlement_state === PAID,
  };
};

/** Price at which the bot's coins are valued. Undefined for closed bots, whose record contains it. */
const priceFor = async ({ base, currency, quote = currency, strategy_state }: DualAutoBotOrder) => {
  if (strategy_state === DCAutoStrategyState.closed) return undefined;
  const prices = SFIndexMgr.instance.observerCoins([`${base}_${getAppropriateQuote(quote)}`]);
  const [price] = (await withPosterTimeout(firstValueFrom(prices))) ?? [];
  return price && String(price.index);
};

/** Poster for the total profit of a dual investment bot, as shown on its page. */
export const dualBotPoster = async (bot: DualAutoBotOrder): Promise<PosterData> => {
  const { base, copy_from, copy_bot_name, strategy_state, create_time, close_time } = bot;
  const isRunning = strategy_state !== DCAutoStrategyState.closed;
  const { title, value, unit = '', percent, tone = 'plain' } = totalProfitOfBot(bot, await priceFor(bot));
  const runningTime = getOrderLastingTimeShortVersion({
    isRunning,
    startTime: create_time,
    endTime: close_time,
    // The row below has its own title.
    label: '',
    isRough: true,
  });
  return {
    // Copies are named after the bot that they copy.
    title: (copy_from && copy_bot_name) || $st('dual_bot_title', { coin: coinName(base) }),
    coin: base,
    tags: [$st('dual_poster_kind')],
    main: { label: title, value: percent ?? unknownText, tone: percent ? tone : 'plain' },
    rows: [
      { title: $st(isRunning ? 'lasting' : 'bot_poster_ran'), value: runningTime.trim() },
      { title, value: `${value} ${unit}`.trim(), isAmount: true },
    ],
    canBePosted: true,
  };
};
