import { firstValueFrom, forkJoin, map } from 'rxjs';
import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import type { Check } from '@/change/checks';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { requireLivePrice } from '@/change/requireLivePrice';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { customAssets } from '@/futures/account/futuresAccount';
import type { LeverageTiers } from '@/futures/pair/allLeverageTiers';
import { DEFAULT_FEE_RATE, feeRateQuery } from '@/futures/pair/feeRates';
import { queryFuturesIndexOnce } from '@/futures/pair/futuresIndexOnce';
import { leverageTiersOf, tierOfLeverage } from '@/futures/pair/leverageTiers';
import { queryPrice } from '@/futures/pair/queryPrice';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queries } from '@/network/query/queries';
import { withTimeout } from '@/network/withTimeout';
import { tradeError } from '@/order/errors/tradeErrors';
import { reverseWithRequest } from './reverseManual';
import { reverseRequests } from './reverseRequests';

/** Milliseconds to wait for the fee rate before the default is used, and for the leverage tiers. */
const waitLimit = 3000;

/**
 * Maximum position value that the exchange allows at a leverage. Undefined if it isn't known: the reversal is then tried without
 * a maximum, and the exchange may reject it.
 */
const maxNotionalAt = (leverage: string | undefined, tiers: LeverageTiers | undefined) => {
  if (!tiers || !(Number(leverage) > 0)) return undefined;
  // 0 if the exchange has lowered the maximum leverage since the position was opened, and no longer allows this one.
  return tierOfLeverage(tiers.rows, leverage)?.maxNotional ?? 0;
};

/**
 * Creates the two orders that reverse a manual position, so that they can be displayed first, and sends them. The first order
 * closes the position, the second one opens the opposite one.
 */
export const useFuturesReverseParams = () => {
  const { createOrderVerify } = useCreateOrderCheck();
  return {
    queryReverseRequest: async (position: FuturesPosition) => {
      const symbol = SymbolDataProvider.getSymbol(position.symbol);
      const asset = customAssets.read();
      if (!symbol || !asset) throw tradeError('TRADE_ACCOUNT_NOT_READY');
      const fees = withTimeout(queries.fetch(feeRateQuery(symbol.symbol)), waitLimit);
      const [{ taker: feeRate }, tiers, [markPrice, latestPrice]] = await Promise.all([
        fees.catch(() => DEFAULT_FEE_RATE),
        withTimeout(queries.fetch(leverageTiersOf(symbol.symbol)), waitLimit).catch(() => undefined),
        firstValueFrom(
          forkJoin([
            requireLivePrice(queryFuturesIndexOnce(symbol.symbol).pipe(map((index) => index.markPrice))),
            requireLivePrice(queryPrice(symbol)),
          ]),
        ),
      ]);
      const requests = reverseRequests({
        position,
        symbol,
        asset,
        latestPrice,
        markPrice,
        feeRate,
        maxNotional: maxNotionalAt(position.leverage, tiers),
      });
      return { requests, latestPrice };
    },
    reverseWithRequest: (
      { position_id }: FuturesPosition,
      requests: ReturnType<typeof reverseRequests>,
      // `finish` opens the new position, if only the old one was closed.
      onOutcome: (outcome: ChangeOutcome, finish?: () => void) => void,
      // Runs before each of the two orders.
      check: Check,
    ) => reverseWithRequest(position_id, requests, createOrderVerify, onOutcome, check),
  };
};
