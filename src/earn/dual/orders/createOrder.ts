import { type Observable, throwError } from 'rxjs';
import type { AccountApiKey } from '@/account/state/accountInfo';
import { now } from '@/network/clock/now';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Fields } from '@/trade_api/requests';
import { DCAutoApi } from '../auto/autoRequests';
import {
  DCAutoOrderType,
  DCAutoSubOrderType,
  type DualAutoConf,
  OrderReinvestState,
} from '../auto/autoTerms';
import { DCMV2 } from '../DCMV2';
import type { DualInvestTag, DualProduct } from '../terms';

// Turns a product and an amount into an investment, or into a bot that goes on investing. `once` is the id of the request.

const day = 86_400_000;

/** Which field says how much, by what the investment is for. */
const investmentKeys: Partial<Record<DualInvestTag, 'currency_amount' | 'base_amount'>> = {
  dualCoin: 'currency_amount',
  buyTheDip: 'currency_amount',
  dualCoinAuto: 'currency_amount',
  autoManualBuytheDip: 'currency_amount',
  takeProfit: 'base_amount',
  takeProfitAuto: 'base_amount',
  autoManualTakeProfit: 'base_amount',
};
const autoTags: ReadonlySet<string> = new Set<DualInvestTag>(['dualCoinAuto', 'takeProfitAuto']);

type Chosen = Pick<DualProduct, 'base' | 'product_id' | 'base_profit' | 'profit_cos_ratio'> & {
  origin_profit_cos_ratio?: string;
};
type Product = Chosen & Pick<DualProduct, 'strike' | 'expire_time'>;

interface Input {
  apiKey: AccountApiKey | undefined;
  investment: Numeric;
  /** Percent a year, below which nothing is invested. */
  lowestAnnualized: Numeric;
  product: Product;
  invest_tag: DualInvestTag;
}
interface InputV2 extends Input {
  /** Days. */
  longestPeriod?: number | string;
  subOrderConfig?: { type: DCAutoSubOrderType; limit: Numeric; maxLimit?: string };
}

const asFraction = (percent: Numeric) => new SafeDecimal(percent).div(100).toFixed();
/** The server's version from which an investment can be part of a bot. */
const server_ver = '2022093000';

/** What an activity adds to the ratio is for show: the service knows its own. */
const firstInvest = (invest_tag: DualInvestTag, product: Chosen, amount: Fields) => ({
  invest_tag,
  base: product.base,
  product_id: product.product_id,
  base_profit: product.base_profit,
  profit_cos_ratio: product.origin_profit_cos_ratio ?? product.profit_cos_ratio,
  ...amount,
});

/** Whole days until a product ends, one that has begun among them. */
export const getProductPeriod = (expire_time: number): number =>
  Math.max(1, Math.ceil((expire_time - now()) / day));

const botOf = (
  { invest_tag, product }: Input,
  sub_order_type: DCAutoSubOrderType,
  conf: DualAutoConf,
  first_invest: Fields,
) => ({
  invest_tag,
  base: product.base,
  hm_order_type: DCAutoOrderType.dual_auto,
  sub_order_type,
  conf,
  first_invest,
});

const confOf = ({ subOrderConfig, product, lowestAnnualized }: InputV2, longest_period: number) => {
  const target_min = asFraction(lowestAnnualized);
  if (!subOrderConfig) return { price_limit: product.strike, target_min, longest_period };
  const { limit, maxLimit } = subOrderConfig;
  return {
    bound_min: asFraction(limit),
    target_min,
    longest_period,
    ...(maxLimit ? { price_limit: maxLimit } : {}),
  };
};

const refuse = (reason: string) => throwError(() => reason);

/** Refuses what can't be sent; otherwise lets `send` have the investment. */
const create = (
  { apiKey, invest_tag, product, investment }: Input,
  send: (first: Fields) => Observable<unknown>,
  version: Fields = {},
): Observable<unknown> => {
  if (!apiKey) return refuse('no apiKey');
  const key = investmentKeys[invest_tag];
  if (!key) return refuse(`invalid invest tag: ${invest_tag}`);
  const amount = new SafeDecimal(investment).toFixed();
  return send({ ...firstInvest(invest_tag, product, { [key]: amount }), ...version });
};

export const createOrder = (input: Input, once?: string) =>
  create(input, (first) => {
    if (!autoTags.has(input.invest_tag)) return DCMV2.invest(first, once);
    const conf = confOf(input, getProductPeriod(input.product.expire_time));
    return DCAutoApi.invest(botOf(input, DCAutoSubOrderType.price_limit, conf, first), once);
  });

const createBot = (input: InputV2, first: Fields, state: Fields, once?: string) => {
  const { longestPeriod, subOrderConfig } = input;
  const days = Number(longestPeriod === '' ? undefined : longestPeriod);
  if (Number.isNaN(days) || longestPeriod === 0) return refuse(`invalid longest period: ${longestPeriod}`);
  const type = subOrderConfig?.type ?? DCAutoSubOrderType.price_limit;
  return DCAutoApi.invest({ ...botOf(input, type, confOf(input, days), first), ...state }, once);
};

export const createOrderV2 = (input: InputV2, once?: string) =>
  create(
    input,
    (first) =>
      autoTags.has(input.invest_tag) ? createBot(input, first, {}, once) : DCMV2.invest(first, once),
    { server_ver },
  );

/** Always a bot; whether it goes on after its first investment is up to the tag. */
export const createOrderV3 = (input: InputV2, once?: string) => {
  const { open, close } = OrderReinvestState;
  const auto_state = autoTags.has(input.invest_tag) ? open : close;
  return create(input, (first) => createBot(input, first, { auto_state }, once), { server_ver });
};

interface CycleBot {
  apiKey: AccountApiKey | undefined;
  /** Prices for `cycle_buy`, percentages for all others. */
  buyTarget: Numeric;
  sellTarget?: Numeric;
  investment: Numeric;
  lowestAnnualized?: Numeric;
  longestPeriod?: Numeric;
  product: Chosen;
  subOrderType: DCAutoSubOrderType;
}
const isGiven = (value: Numeric | undefined): value is Numeric => value !== undefined && value !== '';

/** A bot that buys at a lower price and sells at a higher one, in cycles. */
export const createBuyAndSellBotOrder = (bot: CycleBot, once?: string): Observable<unknown> => {
  const { apiKey, buyTarget, sellTarget, investment, lowestAnnualized, longestPeriod } = bot;
  const { product, subOrderType } = bot;
  if (!apiKey) return refuse('no apiKey');
  const targets =
    subOrderType === DCAutoSubOrderType.cycle_buy
      ? { buy_price: buyTarget, sell_price: sellTarget }
      : {
          buy_bound_min: asFraction(buyTarget),
          ...(isGiven(sellTarget) && { change_bound_min: asFraction(sellTarget) }),
        };
  const invest_tag = 'dualCoinAuto';
  return DCAutoApi.invest(
    {
      invest_tag,
      base: product.base,
      hm_order_type: DCAutoOrderType.dual_auto,
      sub_order_type: subOrderType,
      conf: {
        ...targets,
        ...(isGiven(longestPeriod) && { longest_period: Number(longestPeriod) }),
        ...(isGiven(lowestAnnualized) && { target_min: asFraction(lowestAnnualized) }),
      },
      first_invest: {
        ...firstInvest(invest_tag, product, { currency_amount: new SafeDecimal(investment).toFixed() }),
        server_ver,
      },
    },
    once,
  );
};
