import { kinds as arbitrage } from './arbitrage/kind';
import { kinds as bonus } from './bonus/kind';
import { kinds as futuresGrid } from './futuresGrid/kind';
import { kinds as futuresMartingale } from './futuresMartingale/kind';
import { kinds as grid } from './grid/kind';
import { kinds as hedgeGrid } from './hedgeGrid/kind';
import { kinds as martingale } from './martingale/kind';
import { kinds as orders } from './orders/kind';
import { kinds as rebalance } from './rebalance/kind';
import { kinds as recurring } from './recurring/kind';
import type { BotKind } from '@/bot/create/BotKind';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';

const families = {
  grid,
  futuresGrid: [...futuresGrid, ...bonus],
  hedgeGrid,
  martingale,
  futuresMartingale,
  rebalance,
  arbitrage,
  orders,
  recurring,
} satisfies Record<string, readonly BotKind[]>;
type Family = keyof typeof families;
const isFamily = (name: string): name is Family => name in families;

/** Every kind of bot that can be created. A new one is added in the folder of its family. */
export const botKinds: readonly BotKind[] = Object.values(families).flat();

/** Kinds that work alike. */
export const familyOf = (kind: BotKind): Family =>
  Object.keys(families)
    .filter(isFamily)
    .find((name) => families[name].includes(kind)) ?? 'orders';

/** Older names, under which links and other pages know a kind. */
const otherNames: Partial<Record<string, string>> = {
  grid: 'grid_v5',
  gridClassic: 'grid_v5',
  gridPro: 'grid_v5',
  gridV3: 'grid_v5',
  gridV4: 'grid_v5',
  gridLeverageShort: 'gridLeverage',
  martingale: 'martingale_single',
  smart_rebalance: 'smart_rebalance_multi_coins',
};

export const findBotKind = (key?: string): BotKind | undefined => {
  const name = key === undefined ? undefined : (otherNames[key] ?? key);
  return botKinds.find((kind) => kind.key === name);
};

/** The kind with which a bot is created again: the most special one that it is of. */
export const kindOfOrder = (order: ExchangeOrder): BotKind | undefined => {
  const sameType = botKinds.filter(({ type }) => type === order.orderType);
  return (
    sameType.find(({ isKindOf }) => isKindOf?.(order)) ??
    sameType.find(({ isKindOf }) => !isKindOf) ??
    findBotKind(order.orderType)
  );
};
