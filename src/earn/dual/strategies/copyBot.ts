import type { DCAutoSubOrderType, DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import type { DualProductRecord } from '@/earn/dual/terms';
import type { Inputs } from './fields';
import { strategies } from './strategies';

/**
 * Initial values of the form for a new bot, which makes one dual investment after another: it buys or sells the coin `base` for
 * `currency`, at a price in `quote`. `dual_type` is the coin that it invests first: `DUAL_BASE` or `DUAL_CURRENCY`.
 */
export interface DualBotDraft extends Pick<DualProductRecord, 'base' | 'quote' | 'currency' | 'dual_type'> {
  kind: DCAutoSubOrderType;
  inputs: Inputs;
  /** Highest price of the copied bot, if the market is above it. The new bot has no limit until the user sets one. */
  passedPrice?: string;
  reinvests: boolean;
}

/**
 * Initial values for copying a bot, or for creating it again. `price` is the market price, if known. Callers import this function
 * as `draftFromBot`.
 */
export const parseToACCreateParams = (bot: DualAutoBotOrder, price?: string): DualBotDraft => {
  const { sub_order_type: kind, base, currency, invest_tag } = bot;
  // The server can omit the currency of the price. It is BTC for bots of the type `auto_cycle_bb`, and US dollars for all others,
  // which the server calls "USDXO".
  const quote =
    bot.quote || bot.current_invest?.quote || (bot.cate_type === 'auto_cycle_bb' ? 'BTC' : 'USDXO');
  const inputs = strategies[kind].inputsOf(bot.hm_order_conf ?? {});
  const { highestPrice, ...inputsWithoutLimit } = inputs;
  // The limit is outdated if the market has risen above it.
  const isPassed = highestPrice !== undefined && Number(price) > Number(highestPrice);
  return {
    kind,
    base,
    quote,
    currency,
    // Bots that buy and sell in turns always start by buying the base coin, and thus invest `currency`.
    dual_type: strategies[kind].isCycle ? 'DUAL_CURRENCY' : (bot.origin_dual_type ?? 'DUAL_CURRENCY'),
    inputs: isPassed ? inputsWithoutLimit : inputs,
    passedPrice: isPassed ? highestPrice : undefined,
    // Only bots with this tag don't reinvest: they buy once.
    reinvests: invest_tag !== 'autoManualBuytheDip',
  };
};
