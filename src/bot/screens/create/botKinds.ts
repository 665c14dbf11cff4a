import { byKind } from '@/bot/byKind';
import type { BotKind } from '@/bot/create/BotKind';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isTraderCopy } from '@/bot/read/smartCopyRecord';
import { kinds as arbitrage } from './arbitrage/kind';
import { kinds as futuresGrid } from './futuresGrid/kind';
import { kinds as futuresMartingale } from './futuresMartingale/kind';
import { kinds as grid } from './grid/kind';
import { kinds as hedgeGrid } from './hedgeGrid/kind';
import { kinds as martingale } from './martingale/kind';
import { kinds as orders } from './orders/kind';
import { kinds as presetKinds } from './readyMade/kind';
import { kinds as rebalance } from './rebalance/kind';
import { kinds as recurring } from './recurring/kind';

const kinds = [
  ...grid,
  ...futuresGrid,
  ...presetKinds,
  ...hedgeGrid,
  ...martingale,
  ...futuresMartingale,
  ...rebalance,
  ...arbitrage,
  ...orders,
  ...recurring,
] as const;

/**
 * All kinds of bots that can be created. New ones are defined in the folder of their family. Each kind has its own form, which
 * `key` identifies. `type` is the server's type of the created bot, which several kinds can share.
 */
export const botKinds: readonly BotKind[] = kinds;

export type FormKey = (typeof kinds)[number]['key'];

/**
 * Form for each type of bot, as links and other pages refer to bots by type. Old types open the form of their successor, short
 * leverage grids that of long ones. Types without a form are undefined. `byKind` requires an entry for every type.
 */
const formKeys = byKind<FormKey | undefined>({
  grid: 'grid_v5',
  gridClassic: 'grid_v5',
  gridPro: 'grid_v5',
  gridV3: 'grid_v5',
  gridV4: 'grid_v5',
  grid_v5: 'grid_v5',
  ig: 'ig',
  gridShort: 'gridShort',
  gridLoan: 'gridLoan',
  gridLeverage: 'gridLeverage',
  gridLeverageShort: 'gridLeverage',
  gridFuture: undefined,
  future_grid_v4: 'future_grid_v4',
  future_hedge_grid: 'future_hedge_grid',
  martingale: 'martingale_single',
  futures_martingale: 'futures_martingale',
  smart_rebalance: 'smart_rebalance_multi_coins',
  smart_copy: 'smart_copy',
  aip: 'aip',
  enhanced_aip: 'enhanced_aip',
  twap: 'twap',
  stopLimit: 'stopLimit',
  stop_limit_pro: undefined,
  trailingStop: 'trailingStop',
  trailingBuy: 'trailingBuy',
  trailingSell: 'trailingSell',
  smartTrade: 'smartTrade',
  futures_smart_trade: undefined,
  futures_lite: undefined,
  fsa: 'fsa',
  cm_fsa: 'cm_fsa',
  reverse_fsa: undefined,
  copy_bot: undefined,
  order_group: undefined,
  dual_auto: undefined,
  bitfinex_certificate: undefined,
});

/** Finds a kind by its own key, or by the type of a bot. */
export const findBotKind = (key?: string): BotKind | undefined => {
  const formKey = formKeys(key) ?? key;
  return botKinds.find((kind) => kind.key === formKey);
};

/** Returns the most specific kind that matches a bot, to create it again. Undefined if there is no form for such bots. */
export const kindOfOrder = (order: ExchangeOrder): BotKind | undefined => {
  // Smart copies follow a trader or a signal, but the form only creates those that follow a signal.
  if (isTraderCopy(order.exchangeSCOrder)) return undefined;
  const sameType = botKinds.filter(({ type }) => type === order.orderType);
  return (
    sameType.find(({ isKindOf }) => isKindOf?.(order)) ??
    // The kind without `isKindOf` has all other bots of its type.
    sameType.find(({ isKindOf }) => !isKindOf) ??
    // Old types without a kind of their own: use their successor.
    findBotKind(order.orderType)
  );
};
