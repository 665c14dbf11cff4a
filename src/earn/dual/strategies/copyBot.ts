import type { DCAutoSubOrderType, DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import type { DualProductRecord } from '@/earn/dual/terms';
import type { Inputs } from './fields';
import { strategies } from './strategies';

/** With what a form begins. */
export interface DualBotDraft extends Pick<DualProductRecord, 'base' | 'quote' | 'currency' | 'dual_type'> {
  kind: DCAutoSubOrderType;
  inputs: Inputs;
  /** A highest price that the market has left behind: the new bot has none until its user sets one. */
  passedPrice?: string;
  reinvests: boolean;
}

/** Fills the form as a bot was made, to copy it or to create it again. `price` is that of the market, where it is known. */
export const parseToACCreateParams = (bot: DualAutoBotOrder, price?: string): DualBotDraft => {
  const { sub_order_type: kind, base, currency, invest_tag } = bot;
  const quote =
    bot.quote || bot.current_invest?.quote || (bot.cate_type === 'auto_cycle_bb' ? 'BTC' : 'USDXO');
  const inputs = strategies[kind].inputsOf(bot.hm_order_conf ?? {});
  const { highestPrice, ...others } = inputs;
  // A limit that the market has left behind would only stand in the way.
  const isPassed = highestPrice !== undefined && Number(price) > Number(highestPrice);
  return {
    kind,
    base,
    quote,
    currency,
    dual_type: strategies[kind].isCycle ? 'DUAL_CURRENCY' : (bot.origin_dual_type ?? 'DUAL_CURRENCY'),
    inputs: isPassed ? others : inputs,
    passedPrice: isPassed ? highestPrice : undefined,
    reinvests: invest_tag !== 'autoManualBuytheDip',
  };
};
