import type { Data } from '../orders/fields';
import { _convertToBitfinexCertificateOrderInfo } from '../orders/kinds/financialBots';
import type { Kind } from './Kind';
import { older } from './Service';

/** Dual investments that go on by themselves. */
export const dual = {
  name: 'bot_kind_dual',
  // The area of earn products reads their data itself.
  records: { exchangeFinancialOrder: (data: Data) => data },
  service: older,
  trades: 'pair',
  isFinancial: true,
  waits: false,
  unknownRefusal: undefined,
  curve: 'profit',
  orderCounts: 'record',
  tellsNeeds: false,
  endReasons: undefined,
  leavesGroup: false,
  profitBatch: undefined,
  hasOwnGroups: false,
  isApart: false,
  sharedUnder: 's',
} as const satisfies Kind;

/** A loan to others at an outside exchange. */
export const certificate = {
  ...dual,
  name: 'bot_kind_lending',
  records: { exchangeBitfinexCertificateOrder: _convertToBitfinexCertificateOrderInfo },
  isFinancial: false,
} satisfies Kind;
