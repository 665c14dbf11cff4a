import { convertGrid, convertLongGrid, convertShortGrid } from '@/bot/read/spotGridRecord';
import {
  _convertGridV3ToInnerOrderInfo,
  _convertGridV4ToInnerOrderInfo,
  _convertGridV5ToInnerOrderInfo,
} from '@/bot/read/spotGridVersions';
import { defaultKind, type Kind } from './Kind';
import { newerService, olderService } from './Service';

// A spot grid is a bot that buys and sells a coin at fixed price levels. It exists in several types, as the exchange has replaced
// it several times. This file describes how the records of each type are read, and how its requests are sent. There are two
// services for bots: `newerOperations` lists what the newer one handles for a type, and the older one handles the rest. Types
// without `service` use the older one for everything.

const spotGrid = {
  ...defaultKind,
  name: 'word_spot_grid',
  // The bot can start at a trigger price.
  canWaitForPrice: true,
} as const satisfies Omit<Kind, 'records'>;

/** Current type of grid. Older versions, from `gridV4` to `grid`, can no longer be created, but still run. */
export const gridV5 = {
  ...spotGrid,
  records: { exchangeGridV5Order: _convertGridV5ToInnerOrderInfo },
  service: {
    ...newerService,
    newerOperations: [
      ...newerService.newerOperations,
      'cancel',
      'transferPages',
      'triggerPrices',
      'nameAndNote',
      'pausing',
      'gridSettings',
      'ordersAndTrades',
      'completedOrders',
      'profitChart',
    ],
    // Creating a bot requires the permission to trade on the spot market.
    creationPermission: 'spot',
    // The request that closes the bot contains its id, and what to do with its coins.
    closingFormat: 'idAndCoinChoice',
    // Counts and delays are sent as numbers, not as texts.
    takesNumbers: true,
    // Funds are added by changing the grid's settings, not by a transfer.
    addsFundsBy: 'adjustment',
  },
  // Field with the total profit in the points of the profit chart.
  totalProfitField: 'total_profit',
  // Users can combine several bots in a group. A closed grid no longer counts there while others run.
  leavesGroupWhenClosed: true,
  // The profits of all bots in this batch can be withdrawn together.
  profitWithdrawalBatch: 'SPOT_GRID',
  // Public links contain "/a/" before the id.
  sharedUnder: 'a',
} satisfies Kind;
export const gridV4 = {
  ...spotGrid,
  records: { exchangeGridV4Order: _convertGridV4ToInnerOrderInfo },
  service: {
    ...olderService,
    newerOperations: ['ordersAndTrades', 'completedOrders', 'profitChart'],
    addsFundsBy: 'adjustment',
  },
  totalProfitField: 'total_profit',
  profitWithdrawalBatch: 'SPOT_GRID',
} satisfies Kind;
export const gridV3 = {
  ...spotGrid,
  records: { exchangeGridV3Order: _convertGridV3ToInnerOrderInfo },
  service: { ...olderService, addsFundsBy: 'adjustment' },
  // The record contains the funds needed for buy orders. For other types, they are calculated from the open orders.
  hasRequiredFunds: true,
  profitWithdrawalBatch: 'SPOT_GRID',
} satisfies Kind;
/** The oldest types don't support trigger prices. */
const oldestGrid = { ...spotGrid, canWaitForPrice: false } satisfies Omit<Kind, 'name' | 'records'>;
export const gridPro = { ...oldestGrid, records: { exchangeGridProOrder: convertGrid } } satisfies Kind;
export const gridClassic = {
  ...oldestGrid,
  records: { exchangeGridClassicOrder: convertGrid },
} satisfies Kind;
export const grid = {
  ...oldestGrid,
  records: { exchangeGridOrder: convertGrid },
  // Closing requests have the same path for all bots, so the id is only in their body.
  service: { ...olderService, closingFormat: 'idOnlyInBody' },
  // Where the server sends the numbers of the bot's orders.
  orderCountsIn: 'hm_order_data',
} satisfies Kind;

/** Has no upper price limit. */
export const infinityGrid = {
  ...spotGrid,
  name: 'bot_kind_infinity_grid',
  records: { exchangeIGOrder: convertLongGrid },
  orderCountsIn: 'hm_order_data',
} satisfies Kind;
/** Counts its return in the base coin. */
export const reverseGrid = {
  ...spotGrid,
  name: 'bot_kind_reverse_grid',
  records: { exchangeShortGridOrder: convertShortGrid },
} satisfies Kind;
/** Trades only with borrowed funds. Those of the user are the collateral. */
export const loanGrid = {
  ...spotGrid,
  name: 'word_loan_grid',
  records: { exchangeLoanGridOrder: convertGrid },
} satisfies Kind;
/** Trades with the user's funds and a loan. */
export const leverageGrid = {
  ...spotGrid,
  name: 'word_leverage_grid',
  records: { exchangeLeverageGridOrder: convertLongGrid },
} satisfies Kind;
export const leverageShortGrid = {
  ...leverageGrid,
  records: { exchangeLeverageShortGridOrder: convertShortGrid },
} satisfies Kind;
/** Predecessor of the current futures grid, with the record of a spot grid. */
export const olderFuturesGrid = {
  ...oldestGrid,
  name: 'word_futures_grid',
  records: { exchangeFutureGridOrder: convertGrid },
  unknownRejection: 'lib_ui_future_create_unknown_error',
} satisfies Kind;
