import { type ReactNode, useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useLastingTime } from '@/market/screens/listing/useLastingTime';
import { now } from '@/network/clock/now';
import { CountdownCoinDetail } from './CountdownCoinDetail';

interface Props {
  symbol: ExchangeSymbol;
  /** Milliseconds. Undefined for pairs that have been listed for long. */
  listingTime?: number;
  children: ReactNode;
}

/** Shows a countdown until a pair is traded, then `children`. */
export const ListingCountdown = ({ symbol, listingTime = 0, children }: Props) => {
  // Determined only once, so callers need a `key` for each pair.
  const [wasPending] = useState(() => listingTime > now());
  const { ended } = useLastingTime(listingTime, wasPending);
  return wasPending && !ended ? <CountdownCoinDetail symbol={symbol} listingTime={listingTime} /> : children;
};
