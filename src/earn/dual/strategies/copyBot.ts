import type { DCAutoSubOrderType, DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import type { DualProductRecord } from '@/earn/dual/terms';
import type { Inputs } from './fields';
import { strategies } from './strategies';

/** Initial values of the form for a new bot. */
export interface DualBotDraft extends Pick<DualProductRecord, 'base' | 'quote' | 'currency' | 'dual_type'> {
  kind: DCAutoSubOrderType;
  inputs: Inputs;
  /** Highest price of the copied bot, if the market is above it. The new bot has no limit until the user sets one. */
  passedPrice?: string;
  reinvests: boolean;
}

/** Initial values for copying a bot, or for creating it again. `price` is the market price, if known. */
export const parseToACCreateParams = (bot: DualAutoBotOrder, price?: string): DualBotDraft => {
  const { sub_order_type: kind, base, currency, invest_tag } = bot;
  // `auto_cycle_bb` bots trade a coin for BTC, all others for dollars: "USDXO" is the currency of their index price.
  const quote =
    bot.quote || bot.current_invest?.quote || (bot.cate_type === 'auto_cycle_bb' ? 'BTC' : 'USDXO');
  const inputs = strategies[kind].inputsOf(bot.hm_order_conf ?? {});
  const { highestPrice, ...inputsWithoutLimit } = inputs;
  // With a limit below the market price, the new bot could never buy.
  const isPassed = highestPrice !== undefined && Number(price) > Number(highestPrice);
  return {
    kind,
    base,
    quote,
    currency,
    // The invested coin. A new cycle always starts with the quote coin.
    dual_type: strategies[kind].isCycle ? 'DUAL_CURRENCY' : (bot.origin_dual_type ?? 'DUAL_CURRENCY'),
    inputs: isPassed ? inputsWithoutLimit : inputs,
    passedPrice: isPassed ? highestPrice : undefined,
    // Bots with this tag close after one round.
    reinvests: invest_tag !== 'autoManualBuytheDip',
  };
};
