import { useStr } from '@/base/texts/translate';
import { useSymbol } from '@/market/catalogue/useSymbols';
import type { PendingSymbol } from '@/market/listing/listingRequests';
import { useLastingTime } from './useLastingTime';

/** How an announced pair stands: the time that is left, and then the pair itself. It stands still while it can't be seen. */
export const useListing = ({ base, quote, online_at }: PendingSymbol, focused: boolean) => {
  const st = useStr();
  const { lastingDate, ended } = useLastingTime(online_at, focused);
  const isUntold = Number.isNaN(online_at);
  // The market's list can be a little late.
  const symbol = useSymbol(base, quote, focused && (ended || isUntold));
  const left =
    !ended && lastingDate
      ? st('market_pending_in', { ...lastingDate, day: Number(lastingDate.day) })
      : undefined;
  return { left, ended, listed: ended || isUntold ? symbol : undefined };
};
