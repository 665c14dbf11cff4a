import { _convertToBitfinexCertificateOrderInfo } from '@/bot/read/financialRecord';
import type { Data } from '@/network/answer/fields';
import { defaultKind, type Kind } from './Kind';

/** Repeated dual investments. */
export const dual = {
  ...defaultKind,
  name: 'bot_kind_dual',
  // Converted by the area for earn products.
  records: { exchangeFinancialOrder: (data: Data) => data },
  // The bot's id and state are in `hm_order_data`, not in the record around it.
  isDualInvestment: true,
} as const satisfies Kind;

/** Lends funds at an external exchange. */
export const certificate = {
  ...dual,
  name: 'bot_kind_lending',
  records: { exchangeBitfinexCertificateOrder: _convertToBitfinexCertificateOrderInfo },
  // Unlike those of `dual`, the id and state are in the record itself, as for bots that trade.
  isDualInvestment: false,
} satisfies Kind;
