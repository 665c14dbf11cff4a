import { firstValueFrom } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { coinName } from '@/bot/card/figureTexts';
import { getOrderLastingTimeShortVersion } from '@/bot/card/lastingTime';
import { DCAutoStrategyState, type DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { totalOfBot } from '@/earn/dual/bot/cardFigures';
import { shareOf, unknown, yearlyOf } from '@/earn/dual/figures';
import { getDualOrderInvestInfo } from '@/earn/dual/orders/orderInfo';
import { gainOf, outcomeOf } from '@/earn/dual/orders/settlementPayouts';
import { getAppropriateQuote } from '@/earn/dual/products/productRules';
import { DualCoinType, type DualOrderRecord, DualSettlementStatus } from '@/earn/dual/terms';
import { SFIndexMgr } from '@/market/quotation/SFIndexMgr';
import { inPatience } from '@/share/inPatience';
import type { PosterData, PosterRow } from '@/share/poster';
import { returnFigure } from '@/share/returnFigure';

const { SETTLED, PAID } = DualSettlementStatus;

const amountRow = (title: PlainMessageId, value: string | undefined, coin: string): PosterRow => ({
  title: $st(title),
  value: value === undefined ? unknown : $num(value, { precision: 8, coin: coinName(coin) }),
  isAmount: true,
});

/** What a dual investment has brought, counted at the market's price; while it runs, what it pays a year. */
export const dualOrderPoster = (order: DualOrderRecord): PosterData => {
  const { dual_type, base_settle_ratio, currency_settle_ratio, create_time, expire_time } = order;
  const { settlement_state } = order;
  const paid = dual_type === DualCoinType.base ? base_settle_ratio : currency_settle_ratio;
  const invested = getDualOrderInvestInfo(order);
  const back = outcomeOf(order);
  return {
    title: $st(dual_type === DualCoinType.base ? 'dual_sell_at' : 'dual_buy_at', {
      coin: coinName(order.base),
      price: $num(order.strike),
    }),
    coin: order.base,
    tags: [$st('dual_poster_kind')],
    main: back
      ? returnFigure($st('dual_poster_return'), shareOf(gainOf(order), invested.value))
      : returnFigure($st('dual_poster_rate'), yearlyOf(shareOf(paid, 1), create_time, expire_time)),
    rows: [
      amountRow('dual_order_invested', invested.value, invested.coin),
      ...(back ? [amountRow('dual_order_received', back.amount, back.coin)] : []),
    ],
    // Before, nobody knows how it went.
    canBePosted: settlement_state === SETTLED || settlement_state === PAID,
  };
};

/** At which a bot's coins count. */
const priceFor = async ({ base, currency, quote = currency, strategy_state }: DualAutoBotOrder) => {
  if (strategy_state === DCAutoStrategyState.closed) return undefined;
  const prices = SFIndexMgr.instance.observerCoins([`${base}_${getAppropriateQuote(quote)}`]);
  const [price] = (await inPatience(firstValueFrom(prices))) ?? [];
  return price && String(price.index);
};

/** What a bot has brought with one dual investment after the other, as its own page tells it. */
export const dualBotPoster = async (bot: DualAutoBotOrder): Promise<PosterData> => {
  const { base, copy_from, copy_bot_name, strategy_state, create_time, close_time } = bot;
  const isRunning = strategy_state !== DCAutoStrategyState.closed;
  const { title, value, unit = '', percent, tone = 'plain' } = totalOfBot(bot, await priceFor(bot));
  const life = getOrderLastingTimeShortVersion({
    isRunning,
    startTime: create_time,
    endTime: close_time,
    label: '',
    isRough: true,
  });
  return {
    title: (copy_from && copy_bot_name) || $st('dual_bot_title', { coin: coinName(base) }),
    coin: base,
    tags: [$st('dual_poster_kind')],
    main: { label: title, value: percent ?? unknown, tone: percent ? tone : 'plain' },
    rows: [
      { title: $st(isRunning ? 'lasting' : 'bot_poster_ran'), value: life.trim() },
      { title, value: `${value} ${unit}`.trim(), isAmount: true },
    ],
    canBePosted: true,
  };
};
