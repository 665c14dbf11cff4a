/*
 * Translates the type strings of bots and earn products into message ids, which callers still have
 * to turn into text. Several types share an id, so a type can't be recovered from its id.
 */
import type { PlainMessageId } from '@/base/texts/translate';

/** What each kind of bot and earn product is called, by the name that the servers give it. */
const names: Partial<Record<string, PlainMessageId>> = {
  grid: 'bot_kind_grid',
  gridClassic: 'bot_kind_grid',
  gridPro: 'bot_kind_grid',
  gridV3: 'bot_kind_grid',
  gridV4: 'bot_kind_grid',
  grid_v5: 'bot_kind_grid',
  future_grid_v4: 'bot_kind_futures_grid',
  future_hedge_grid: 'bot_kind_hedge_grid',
  martingale: 'bot_kind_martingale',
  futures_martingale: 'bot_kind_futures_martingale',
  smart_rebalance: 'bot_kind_rebalance',
  aip: 'bot_kind_recurring',
  enhanced_aip: 'bot_kind_recurring',
  twap: 'bot_kind_twap',
  stop_limit_pro: 'bot_kind_conditional',
  smartTrade: 'bot_kind_smart_trade',
  futures_smart_trade: 'bot_kind_futures_smart_trade',
  futures_lite: 'bot_kind_futures_lite',
  fsa: 'bot_kind_arbitrage',
  cm_fsa: 'bot_kind_arbitrage',
  reverse_fsa: 'bot_kind_arbitrage',
  copy_bot: 'bot_kind_copy',
  smart_copy: 'bot_kind_copy',
  flexible_deposit: 'bot_kind_deposit',
};

/**
 * `String` turns a missing type into the key "undefined", which isn't listed and so gives
 * `bot_kind_other`, as does an unlisted version such as "gridV9".
 */
export const botKindName = (type: unknown): PlainMessageId => names[String(type)] ?? 'bot_kind_other';
