/*
 * Supplies two paged wallet histories, conversions and red packets, through the shared
 * `useTokenPages` hook. Each passes it a key, a request for a page and a reader for a single
 * record. A separate lookup turns the type of a conversion record into its text.
 */
import type { Translate } from '@/base/texts/translate';
import { AuthType } from '@/network/request/AuthType';
import { type Data, numberOf, textOf } from '@/trade_api/orders/fields';
import { hosts, question } from '@/trade_api/requests';
import { type ConversionRecord, conversionRecords, toConversionRecord } from '../swap/conversion';
import { type TokenPage, useTokenPages } from './useTokenPages';

export const useConvertRecord = () =>
  useTokenPages({
    key: ['wallet', 'records', 'conversion'],
    ask: conversionRecords,
    read: toConversionRecord,
  });

const kinds = {
  EXCHANGE_COIN: 'conver.record.status.exchange',
  DESTROY_COIN: 'conver.record.status.destroy',
  SPLIT_COIN: 'conver.record.status.split',
  MERGE_COIN: 'conver.record.status.merge',
  AIRDROP_COIN: 'conver.record.status.airdrop',
} as const;

/** What has become of a coin; nothing for a kind that this version doesn't know. */
export const calcStatus = ({ type }: Pick<ConversionRecord, 'type'>, st: Translate): string => {
  // Comparing the object's own entries means that an inherited name such as `toString` can't
  // match, as it could with `kinds[type]`. `SPLIT_COIN` gives the split text.
  const kind = Object.entries(kinds).find(([name]) => name === type)?.[1];
  return kind ? st(kind) : '';
};

/**
 * Just the exact type `send` counts as sent; a record with another type, or none, gets `isSent:
 * false`.
 */
const toRedPacket = (record: Data) => ({
  id: String(record.id),
  isSent: record.type === 'send',
  coin: textOf(record.coin) ?? '',
  amount: textOf(record.amount) ?? '0',
  time: numberOf(record.time),
});

export const useRedPacketHistory = () =>
  useTokenPages({
    key: ['wallet', 'records', 'redPacket'],
    ask: (page_token: string) =>
      question<TokenPage>(
        `${hosts().walletApiHost}/red_packet/records`,
        { page_token },
        { authType: AuthType.AccessAndSpot },
      ),
    read: toRedPacket,
  });
