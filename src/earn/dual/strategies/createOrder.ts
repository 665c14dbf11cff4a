import { DCAutoApi } from '@/earn/dual/bot/autoRequests';
import { DCAutoOrderType, type DCAutoSubOrderType, OrderReinvestState } from '@/earn/dual/bot/autoTerms';
import { server_ver } from '@/earn/dual/orders/investDual';
import { DualCoinType, type DualInvestTag, type DualPrice, type DualProduct } from '@/earn/dual/terms';
import type { Inputs } from './fields';
import { strategies } from './strategies';

// Makes bots that go on investing after a first investment. `once` is the id of the request.

export interface DualBotChoice {
  kind: DCAutoSubOrderType;
  /** Of its first investment. */
  product: DualProduct;
  /** In the coin that the product takes. */
  amount: string;
  inputs: Inputs;
  /** Whether it invests again until coins change hands. Cycles always do. */
  reinvests: boolean;
  /** The bot that it copies. */
  copyFrom?: string;
}
/** Its product may pay something else by now: then at the price that its user has agreed to. */
type Create = (choice: DualBotChoice, once: string, price?: DualPrice) => ReturnType<typeof DCAutoApi.invest>;

/** What a bot goes by. A price is that of its first product: it can't buy or sell at another one. */
export const inputsFor = ({
  kind,
  inputs,
  product,
}: Pick<DualBotChoice, 'kind' | 'inputs' | 'product'>): Inputs =>
  kind === 'price_limit' ? { ...inputs, price: product.strike } : inputs;

const botOf = (choice: DualBotChoice, invest_tag: DualInvestTag, price?: DualPrice) => {
  const { kind, product, amount, copyFrom } = choice;
  const { base, product_id, base_profit, origin_profit_cos_ratio } = product;
  return {
    invest_tag,
    base,
    hm_order_type: DCAutoOrderType.dual_auto,
    sub_order_type: kind,
    conf: strategies[kind].confOf(inputsFor(choice)),
    ...(copyFrom && { copy_from: copyFrom }),
    first_invest: {
      invest_tag,
      base,
      product_id,
      base_profit: price?.base_profit ?? base_profit,
      // What an activity adds to the ratio is for show: the service knows its own.
      profit_cos_ratio: price?.profit_cos_ratio ?? origin_profit_cos_ratio,
      [invest_tag === 'takeProfitAuto' ? 'base_amount' : 'currency_amount']: amount,
      server_ver,
    },
  };
};

/** A bot that sells at a gain. */
export const createOrderV2: Create = (choice, once, price) =>
  DCAutoApi.invest(botOf(choice, 'takeProfitAuto', price), once);

/** A bot that buys a dip, perhaps with its first investment alone. */
export const createOrderV3: Create = (choice, once, price) => {
  const { open, close } = OrderReinvestState;
  const bot = botOf(choice, choice.reinvests ? 'dualCoinAuto' : 'autoManualBuytheDip', price);
  return DCAutoApi.invest({ ...bot, auto_state: choice.reinvests ? open : close }, once);
};

/** A bot that buys at a lower price and sells at a higher one, in turns. */
export const createBuyAndSellBotOrder: Create = (choice, once, price) =>
  DCAutoApi.invest(botOf(choice, 'dualCoinAuto', price), once);

/** The bot that was chosen: its kind and its first investment say which of these that is. */
export const createDualBot: Create = (choice, once, price) => {
  const { kind, product } = choice;
  if (strategies[kind].isCycle) return createBuyAndSellBotOrder(choice, once, price);
  const create = product.dual_type === DualCoinType.base ? createOrderV2 : createOrderV3;
  return create(choice, once, price);
};
