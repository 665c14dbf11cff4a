import { DCAutoApi } from '@/earn/dual/bot/autoRequests';
import { DCAutoOrderType, type DCAutoSubOrderType, OrderReinvestState } from '@/earn/dual/bot/autoTerms';
import { server_ver } from '@/earn/dual/orders/investDual';
import { DualCoinType, type DualInvestTag, type DualYield, type DualProduct } from '@/earn/dual/terms';
import type { Inputs } from './fields';
import { strategies } from './strategies';

// Requests that create dual investment bots. A dual investment pays back the invested coin with interest, or converts it into the
// other coin of the pair if the market price reaches the strike price. A bot repeats such investments.
//
// There are three kinds of bots, each with its own function: bots that sell the base coin at a higher price, bots that buy it at a
// lower price, and cycle bots, which do both in turns. `createDualBot` selects the right function.
//
// By `requestId`, the server recognizes a repeated request.

export interface DualBotChoice {
  kind: DCAutoSubOrderType;
  /** Product of the first investment. */
  product: DualProduct;
  /** In the coin that the product invests: its base coin or its quote coin. */
  amount: string;
  inputs: Inputs;
  /** Whether the bot reinvests until the coins are converted. Cycle bots always do. */
  reinvests: boolean;
  /** The user has kept the proposed inputs and product, which follow the market. */
  isProposed?: boolean;
  /** Id of the copied bot. */
  copyFrom?: string;
}
/** Whether the user can turn off `reinvests`, so that the bot stops after one investment. The other kinds always reinvest. */
export const canInvestOnce = (kind: DCAutoSubOrderType): boolean =>
  kind === 'price_limit' || kind === 'price_limit_market_bound';
/** `latestYield`: replaces that of the product, if the server has rejected it as outdated. */
type Create = (
  choice: DualBotChoice,
  requestId: string,
  latestYield?: DualYield,
) => ReturnType<typeof DCAutoApi.invest>;

/**
 * Parameters of the new bot. For a target price (`price_limit`), sends the strike price of the first product instead of the entered
 * price, as the bot only converts at that strike price.
 */
export const inputsFor = ({
  kind,
  inputs,
  product,
}: Pick<DualBotChoice, 'kind' | 'inputs' | 'product'>): Inputs =>
  kind === 'price_limit' ? { ...inputs, price: product.strike } : inputs;

/**
 * `invest_tag`: the server's name for the kind of bot.
 * - "takeProfitAuto": sells first, and reinvests
 * - "dualCoinAuto": buys first, and reinvests
 * - "autoManualBuytheDip": buys only once
 */
const botRequestOf = (choice: DualBotChoice, invest_tag: DualInvestTag, latestYield?: DualYield) => {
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
      base_profit: latestYield?.base_profit ?? base_profit,
      // The original ratio: the server adds the boost of an activity itself.
      profit_cos_ratio: latestYield?.profit_cos_ratio ?? origin_profit_cos_ratio,
      [invest_tag === 'takeProfitAuto' ? 'base_amount' : 'currency_amount']: amount,
      server_ver,
    },
  };
};

/** Selling bots always reinvest: a sale without reinvestment is a single investment instead of a bot (see `startDualBot`). */
export const createOrderV2: Create = (choice, requestId, latestYield) =>
  DCAutoApi.invest(botRequestOf(choice, 'takeProfitAuto', latestYield), requestId);

/** Buying bots can stop after one investment, so their requests contain `auto_state`. */
export const createOrderV3: Create = (choice, requestId, latestYield) => {
  const { open, close } = OrderReinvestState;
  const bot = botRequestOf(choice, choice.reinvests ? 'dualCoinAuto' : 'autoManualBuytheDip', latestYield);
  return DCAutoApi.invest({ ...bot, auto_state: choice.reinvests ? open : close }, requestId);
};

/** Creates a cycle bot, which buys and sells in turns. Its first investment always buys. */
export const createBuyAndSellBotOrder: Create = (choice, requestId, latestYield) =>
  DCAutoApi.invest(botRequestOf(choice, 'dualCoinAuto', latestYield), requestId);

/** Creates the kind of bot that fits the strategy and the side of the first product. */
export const createDualBot: Create = (choice, requestId, latestYield) => {
  const { kind, product } = choice;
  if (strategies[kind].isCycle) return createBuyAndSellBotOrder(choice, requestId, latestYield);
  const create = product.dual_type === DualCoinType.base ? createOrderV2 : createOrderV3;
  return create(choice, requestId, latestYield);
};
