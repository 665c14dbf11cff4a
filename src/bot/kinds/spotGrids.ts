import {
  _convertGridV3ToInnerOrderInfo,
  _convertGridV4ToInnerOrderInfo,
  _convertGridV5ToInnerOrderInfo,
  convertGrid,
  convertLongGrid,
  convertShortGrid,
} from '@/bot/read/spotGridRecord';
import { defaultKind, type Kind } from './Kind';
import { classic, newerService, olderService } from './Service';

// `Kind` and `Service` explain the properties.

const spotGrid = {
  ...defaultKind,
  name: 'word_spot_grid',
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
      'trigger_price',
      'names',
      'pauses',
      'gridSettings',
      'openOrders',
      'closed_exchange_orders',
      'history_chart',
    ],
    startedWith: 'spot',
    closing: 'sellModel',
    takesNumbers: true,
    takesMoneyAs: 'adjustment',
  },
  totalProfitField: 'total_profit',
  leavesGroup: true,
  profitBatch: 'SPOT_GRID',
  // Public links contain "/a/" before the id.
  sharedUnder: 'a',
} satisfies Kind;
export const gridV4 = {
  ...spotGrid,
  records: { exchangeGridV4Order: _convertGridV4ToInnerOrderInfo },
  service: {
    ...olderService,
    newerOperations: ['openOrders', 'closed_exchange_orders', 'history_chart'],
    takesMoneyAs: 'adjustment',
  },
  totalProfitField: 'total_profit',
  profitBatch: 'SPOT_GRID',
} satisfies Kind;
export const gridV3 = {
  ...spotGrid,
  records: { exchangeGridV3Order: _convertGridV3ToInnerOrderInfo },
  service: { ...olderService, takesMoneyAs: 'adjustment' },
  hasRequiredFunds: true,
  profitBatch: 'SPOT_GRID',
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
  service: classic,
  orderCounts: 'data',
} satisfies Kind;

export const infinityGrid = {
  ...spotGrid,
  name: 'bot_kind_infinity_grid',
  records: { exchangeIGOrder: convertLongGrid },
  orderCounts: 'data',
} satisfies Kind;
export const reverseGrid = {
  ...spotGrid,
  name: 'bot_kind_reverse_grid',
  records: { exchangeShortGridOrder: convertShortGrid },
} satisfies Kind;
export const loanGrid = {
  ...spotGrid,
  name: 'word_loan_grid',
  records: { exchangeLoanGridOrder: convertGrid },
} satisfies Kind;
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
