import { useStr } from '@/base/texts/translate';
import { useSymbol } from '@/market/catalogue/useSymbols';
import type { PendingSymbol } from '@/market/listing/listingRequests';
import { useLastingTime } from './useLastingTime';

/** State of an announced pair: the remaining time, and the pair once it is listed. Doesn't update while not focused. */
export const useListing = ({ base, quote, online_at }: PendingSymbol, focused: boolean) => {
  const st = useStr();
  const { lastingDate, ended } = useLastingTime(online_at, focused);
  const isTimeUnknown = Number.isNaN(online_at);
  // The pair can appear in the catalogue slightly after the listing time.
  const symbol = useSymbol(base, quote, focused && (ended || isTimeUnknown));
  // The days must be a number, because the text omits 0 days.
  const left =
    !ended && lastingDate
      ? st('market_pending_in', { ...lastingDate, day: Number(lastingDate.day) })
      : undefined;
  return { left, ended, listed: ended || isTimeUnknown ? symbol : undefined };
};
