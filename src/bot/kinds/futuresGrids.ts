import { convertSingleGrid } from '@/bot/read/futuresGridRecord';
import { convertHedgeGrid } from '@/bot/read/hedgeGridRecord';
import { defaultKind, type Kind } from './Kind';
import { newerService } from './Service';

// Describes the two types of futures grids: how their records are read, and how their requests are sent. There are two services for
// bots. `newerOperations` lists what the newer one handles for a type, and the older one handles the rest. The types `Kind` and
// `Service` explain all other properties.

export const futuresGrid = {
  ...defaultKind,
  name: 'word_futures_grid',
  records: { exchangeGridV4FuturesOrder: convertSingleGrid },
  service: {
    ...newerService,
    newerOperations: [
      ...newerService.newerOperations,
      'cancel',
      'transferPages',
      'trigger_price',
      'names',
      'pauses',
      'openOrders',
      'history_chart',
      'adjustPages',
    ],
    // Creating a bot requires the permission to trade futures.
    creationPermission: 'futures',
    // The closing request has the bot's id only in its path.
    closing: 'unnamed',
    // Counts and delays are sent as numbers, not as texts.
    takesNumbers: true,
    usesFuturesGridFormat: true,
    hasCopyLimits: true,
  },
  canWaitForPrice: true,
  totalProfitField: 'total_profit',
  leavesGroup: true,
  profitBatch: 'FUTURE_GRID',
  hasOwnGroups: true,
} as const satisfies Kind;

/** A long and a short futures grid with shared margin. */
export const hedgeGrid = {
  ...futuresGrid,
  name: 'bot_kind_hedge_grid',
  records: { exchangeGridV4FuturesHedgeGridOrder: convertHedgeGrid },
  // Replaces the service of `futuresGrid`, whose other settings don't apply to hedges.
  service: {
    ...newerService,
    newerOperations: [
      ...newerService.newerOperations,
      'cancel',
      'transferPages',
      'names',
      'openOrders',
      'history_chart',
      'adjustRecords',
      'adjustPages',
    ],
    closing: 'unnamed',
  },
  canWaitForPrice: false,
  orderCounts: 'data',
  leavesGroup: false,
  hasOwnGroups: false,
  profitBatch: undefined,
} satisfies Kind;
