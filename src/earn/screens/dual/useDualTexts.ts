import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useNumberFormatter } from '@/component/text/numberTexts';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import type { DualOrderRecord } from '@/earn/dual/orders/orderTerms';
import { parseDualOrderTitle } from '@/earn/dual/orders/orderTitle';
import { getRemainingDays, ratePercent } from '@/earn/dual/products/annualized';
import { strategies } from '@/earn/dual/strategies/strategies';
import { DualCoinType, type DualProductRecord } from '@/earn/dual/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { balanceFormat } from '@/network/number/moneyFormat';
import type { Numeric } from '@/network/number/SafeDecimal';

type Pair = Pick<DualProductRecord, 'base' | 'currency' | 'dual_type'>;

/** Texts and formatters for dual investments. */
export const useDualTexts = () => {
  const st = useStr();
  const num = useNum();
  const formatPrice = useNumberFormatter();
  const { year_minute: date, month_minute: shortDate } = useDateFormatter();
  const nameOf = SymbolDataProvider.getCoinDisplay;
  const title = ({ base, dual_type, strike }: Pick<DualOrderRecord, 'base' | 'dual_type' | 'strike'>) => {
    const params = { coin: nameOf(base), price: num(strike) };
    if (dual_type === 'unknown') return `${params.coin} ${params.price}`;
    return st(dual_type === DualCoinType.base ? 'dual_sell_at' : 'dual_buy_at', params);
  };
  return {
    st,
    num,
    date,
    /** Formats a date without the year. */
    shortDate,
    nameOf,
    /** Formats any amount but balances, with up to `precision` decimals. */
    amountText: (value: Numeric | undefined, coin: string, precision = 8) =>
      num(value ?? Number.NaN, { precision, coin: nameOf(coin) }),
    /** Formats the user's balance of a coin. */
    balanceText: (available: Numeric | undefined, coin: string) =>
      num(available ?? Number.NaN, { ...balanceFormat(available, coin), coin: nameOf(coin) }),
    /** Formats a yearly rate: 0.123 reads "+12.30%". */
    rate: ratePercent,
    /** Formats a market price with all decimals that it was sent with. */
    priceText: (price: string | undefined) => (price ? formatPrice(price) : '--'),
    title,
    /** Title and description of an order in lists. */
    orderHeader: (order: DualOrderRecord, time: string) => {
      const { invest_tag, dual_type, base, currency } = order;
      // Some orders are named by their purpose, such as "BTC-USDT take profit", the others only by their price.
      const purpose = parseDualOrderTitle(invest_tag, dual_type, nameOf(base), nameOf(currency), st);
      return purpose
        ? { title: purpose, description: `${title(order)} · ${time}` }
        : { title: title(order), description: time };
    },
    /** Title and description of a bot in lists. Without the formatted `time`, the description is the name of its strategy. */
    botHeader: (bot: DualAutoBotOrder, time?: string) => {
      const { invest_tag, origin_dual_type: side = DualCoinType.currency, base, currency } = bot;
      const { sub_order_type: kind } = bot;
      const name = st('dual_bot_title', { coin: nameOf(base) });
      const purpose = parseDualOrderTitle(invest_tag, side, nameOf(base), nameOf(currency), st, kind);
      const description = time ?? st(strategies[kind].title[side]);
      return purpose
        ? { title: purpose, description: `${name} · ${description}` }
        : { title: name, description };
    },
    /** Explains how the investment works. */
    description: ({ base, currency, dual_type }: Pair) =>
      dual_type === DualCoinType.base
        ? st('dual_sell_text', { coin: nameOf(base) })
        : st('dual_buy_text', { coin: nameOf(base), currency: nameOf(currency) }),
    daysLeft: (expireTime: number) => {
      const number = getRemainingDays(expireTime);
      return number
        ? st('dual_v2_coin_fm_details_day', { number })
        : st('dual_v2_coin_fm_details_current_day');
    },
  };
};
