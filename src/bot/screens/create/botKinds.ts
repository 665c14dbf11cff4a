import { byBotType } from '@/bot/byBotType';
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

// A kind is a form for new bots, identified by its `key`. Its `type` is the server's name for the created bots. Several kinds can
// have the same type: the bots of "martingale_single" and "martingale_multi" are both of the type "martingale". If a type has a
// single form, key and type are usually the same, such as "fsa".

/** All kinds of bots that can be created. New ones are defined in the folder of their family. */
export const botKinds: readonly BotKind[] = kinds;

export type FormKey = (typeof kinds)[number]['key'];

/**
 * Key of the form that opens for a type of bot. Old types open the form of their successor, short leverage grids that of long
 * ones. Undefined for types that can't be created.
 */
const keyOfType = byBotType<FormKey | undefined>({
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

/** Finds the kind that creates bots of a type. */
const kindOfType = (type: string): BotKind | undefined => {
  const formKey = keyOfType(type);
  return botKinds.find(({ key }) => key === formKey);
};

/** Finds a kind by its key, or by the type of its bots: links and other pages contain either of them. */
export const findBotKind = (keyOrType = ''): BotKind | undefined =>
  kindOfType(keyOrType) ?? botKinds.find(({ key }) => key === keyOrType);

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
    kindOfType(order.orderType)
  );
};
