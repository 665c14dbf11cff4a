import { _convertToBitfinexCertificateOrderInfo } from '@/bot/read/financialRecord';
import type { Data } from '@/network/answer/fields';
import { type Kind, usual } from './Kind';

/** Dual investments that go on by themselves. */
export const dual = {
  ...usual,
  name: 'bot_kind_dual',
  // The area of earn products reads their data itself.
  records: { exchangeFinancialOrder: (data: Data) => data },
  isFinancial: true,
} as const satisfies Kind;

/** A loan to others at an outside exchange. */
export const certificate = {
  ...dual,
  name: 'bot_kind_lending',
  records: { exchangeBitfinexCertificateOrder: _convertToBitfinexCertificateOrderInfo },
  isFinancial: false,
} satisfies Kind;
