import { accountInfo } from '@/account/state/accountInfo';
import { localeData } from '@/base/texts/localeData';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { coinName, num } from '@/bot/card/figureTexts';
import { formatNumber } from '@/network/number/formatNumber';
import type { SafeDecimal } from '@/network/number/SafeDecimal';
import { inviteLink } from '@/share/links';
import type { PosterData, PosterRow } from '@/share/poster';
import type { DualAutoBotOrder } from '../dual/auto/autoTerms';
import { shareOf, sideOf, unknown, yearlyOf } from '../dual/figures';
import { gainOf, outcomeOf } from '../dual/orders/comesBack';
import { getDualOrderInvestInfo } from '../dual/orders/orderInfo';
import { DualCoinType, type DualOrderRecord, DualSettlementStatus } from '../dual/terms';

const { SETTLED, PAID } = DualSettlementStatus;

const figureOf = (label: string, fraction: SafeDecimal | undefined): PosterData['main'] => ({
  label,
  value: fraction
    ? formatNumber(fraction, localeData.read().locale, { style: 'percent', precision: 2, sign: 'always' })
    : unknown,
  tone: !fraction || fraction.isZero() ? 'plain' : fraction.isNegative() ? 'fall' : 'rise',
});

const amountRow = (title: PlainMessageId, value: string | undefined, coin: string): PosterRow => ({
  title: $st(title),
  value: value === undefined ? unknown : num(value, { precision: 8, coin: coinName(coin) }),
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
      price: num(order.strike),
    }),
    coin: order.base,
    tags: [$st('dual_poster_kind')],
    main: back
      ? figureOf($st('dual_poster_return'), shareOf(gainOf(order), invested.value))
      : figureOf($st('dual_poster_rate'), yearlyOf(shareOf(paid, 1), create_time, expire_time)),
    rows: [
      amountRow('dual_order_invested', invested.value, invested.coin),
      ...(back ? [amountRow('dual_order_received', back.amount, back.coin)] : []),
    ],
    link: inviteLink(accountInfo.read().referralCode),
    // Before, nobody knows how it went.
    canBePosted: settlement_state === SETTLED || settlement_state === PAID,
  };
};

/** What a bot has earned with one dual investment after the other. */
export const dualBotPoster = (bot: DualAutoBotOrder): PosterData => {
  const { base, auto_static: sums, origin_dual_type } = bot;
  const { coin } = sideOf(bot, origin_dual_type);
  return {
    title: $st('dual_bot_title', { coin: coinName(base) }),
    coin: base,
    tags: [$st('dual_poster_kind')],
    main: figureOf($st('dual_poster_return'), shareOf(sums?.income, sums?.investment)),
    rows: [
      amountRow('dual_order_invested', sums?.investment, coin),
      amountRow('dual_bot_profit', sums?.income, coin),
    ],
    link: inviteLink(accountInfo.read().referralCode),
  };
};
