import type { AccountTradeType } from '@/network/edition/edition';

/** All failed requests end with this error. */
export interface ErrorRecord {
  /** Code of the server or of the transport, or HTTP status. -1 if there is none. */
  code: number | string;
  message: string;
  data: unknown;
  /** The server may have processed the request, as it didn't clearly reject it. */
  isUnknown?: boolean;
  /** The account that lacks money, if it isn't the spot account. */
  account?: AccountTradeType;
  /** Milliseconds to wait before the next request, if the server asks for it. */
  retryAfter?: number;
}
