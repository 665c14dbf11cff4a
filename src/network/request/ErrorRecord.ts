import type { AccountTradeType } from '@/network/edition/edition';

/** What every failure of a request is turned into. */
export interface ErrorRecord {
  /** The server's code, an HTTP status, the transport's code, or -1. */
  code: number | string;
  message: string;
  data: unknown;
  /** What was asked for may have been done all the same: there was no readable "no". */
  isUnknown?: boolean;
  /** Whose money was asked for, where that isn't the spot account's. */
  account?: AccountTradeType;
  /** Milliseconds for which the server wants to be left alone. */
  retryAfter?: number;
}
