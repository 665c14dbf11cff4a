import { type ReactNode, useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useLastingTime } from '@/market/screens/listing/useLastingTime';
import { now } from '@/network/clock/now';
import { CountdownCoinDetail } from './CountdownCoinDetail';

interface Props {
  symbol: ExchangeSymbol;
  /** In milliseconds; a pair without one has long been listed. */
  listingTime?: number;
  children: ReactNode;
}

/** What there is of a pair once it is traded, and until then how long that takes. */
export const WhenListed = ({ symbol, listingTime = 0, children }: Props) => {
  const [wasAhead] = useState(() => listingTime > now());
  const { ended } = useLastingTime(listingTime, wasAhead);
  return wasAhead && !ended ? <CountdownCoinDetail symbol={symbol} listingTime={listingTime} /> : children;
};
