import { useStr } from '@/base/texts/translate';
import { useSymbol } from '@/market/catalogue/useSymbols';
import type { PendingSymbol } from '@/market/listing/listingRequests';
import { useLastingTime } from './useLastingTime';

/**
 * State of an announced pair, updated while `focused`. `left`: text of the countdown, undefined without one. `ended`: the listing
 * time has passed. `listed`: the pair's record, once it is in the catalogue.
 */
export const useListing = ({ base, quote, online_at }: PendingSymbol, focused: boolean) => {
  const st = useStr();
  const { lastingDate, ended } = useLastingTime(online_at, focused);
  const canBeListed = ended || Number.isNaN(online_at);
  // The pair can appear in the catalogue slightly after the listing time.
  const symbol = useSymbol(base, quote, focused && canBeListed);
  // The days must be a number, because the text omits 0 days.
  const left =
    !ended && lastingDate
      ? st('market_pending_in', { ...lastingDate, day: Number(lastingDate.day) })
      : undefined;
  return { left, ended, listed: canBeListed ? symbol : undefined };
};
