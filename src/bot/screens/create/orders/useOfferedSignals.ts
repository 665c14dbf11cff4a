import { type CopySignal, copySignals } from '@/bot/orders/copySignals';
import { signalOfBot } from '@/bot/orders/signalOfBot';
import { signalShare } from '@/bot/orders/signalShare';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useQuery } from '@/network/query/useQuery';

/**
 * Trading signals that a new bot can follow: those listed for the pair and, if the user copies a bot (`copiedBot`) whose signal
 * isn't listed, that one first. `signals` is undefined until all needed queries have succeeded.
 */
export const useOfferedSignals = (pair: ExchangeSymbol, copiedBot?: ExchangeOrder) => {
  const listQuery = useQuery(copySignals(pair));
  const listedSignals = listQuery.data;
  const copiedSignal = copiedBot && signalOfBot(copiedBot);
  /** Undefined while loading. */
  const isListed = listedSignals?.some(({ id }) => id === copiedSignal?.id);
  const unlistedSignal = isListed === false ? copiedSignal : undefined;
  // The bot's record lacks the expert's profit share. Without the signal's id, it can't be requested.
  const isShareNeeded = Boolean(unlistedSignal?.id);
  const shareQuery = useQuery({ ...signalShare(pair, copiedSignal?.id ?? ''), enabled: isShareNeeded });
  const neededQueries = isShareNeeded ? [listQuery, shareQuery] : [listQuery];
  const failedQuery = neededQueries.find(({ data, error }) => !data && error);

  const getSignals = (): CopySignal[] | undefined => {
    if (!listedSignals || (isShareNeeded && !shareQuery.data)) return undefined;
    return unlistedSignal ? [{ ...unlistedSignal, ...shareQuery.data }, ...listedSignals] : listedSignals;
  };
  return { signals: getSignals(), failedQuery };
};
