import { type Data, toOptionalText, toTimestamp } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';

export const conversionAuth = { authType: AuthType.AccessAndSpot };
/** Base URL of the conversion service. */
export const conversionUrl = () => `${hosts().balanceApiHostV2}/convert`;

/** Reloads what a conversion has changed. */
export const refreshAfterConversion = () => {
  RefreshBalancesFull();
  void queries.refresh(['wallet', 'swap', 'small']);
  void queries.refresh(['wallet', 'records', 'conversion']);
};

/** Parses a record. "From" is what the user has paid, whether the pair was bought or sold. */
export const readConversion = (record: Data) => {
  const base = [toOptionalText(record.base_coin) ?? '', toOptionalText(record.base_amount)] as const;
  const quote = [toOptionalText(record.quote_coin) ?? '', toOptionalText(record.quote_amount)] as const;
  const [paid, received] = record.side === 'sell' ? [base, quote] : [quote, base];
  return {
    id: String(record.id),
    requestId: toOptionalText(record.client_order_id),
    type: toOptionalText(record.type),
    time: toTimestamp(record.time),
    fromCoin: paid[0],
    fromAmount: paid[1],
    toCoin: received[0],
    toAmount: received[1],
  };
};

export const conversionRecords = (page_token = '') =>
  sendQuery(`${conversionUrl()}/records`, { page_token }, conversionAuth);
