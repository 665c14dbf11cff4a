import { firstValueFrom, forkJoin, map } from 'rxjs';
import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import type { Check } from '@/change/checks';
import { priceNow } from '@/change/priceNow';
import type { End } from '@/change/tellEnd';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { customAssets } from '@/futures/account/futuresAccount';
import { DEFAULT_FEE_RATE, feeRateQuestion } from '@/futures/pair/feeRates';
import { queryFuturesIndexOnce } from '@/futures/pair/futuresIndexOnce';
import { queryPrice } from '@/futures/pair/queryPrice';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queries } from '@/network/query/queries';
import { withinTime } from '@/network/withinTime';
import { tradeError } from '@/order/errors/tradeErrors';
import { reverseRequests, reverseWithRequest } from './reverseByHand';

/** Milliseconds that a position waits for its fees. */
const patience = 3000;

/** For lists of positions: the orders that turn one round, to be shown first, and the way to send them. */
export const useFuturesReverseParams = () => {
  const { createOrderVerify } = useCreateOrderCheck();
  return {
    queryReverseRequest: async (position: FuturesPosition) => {
      const symbol = SymbolDataProvider.getSymbol(position.symbol);
      const asset = customAssets.read();
      if (!symbol || !asset) throw tradeError('TRADE_ACCOUNT_NOT_READY');
      const fees = withinTime(queries.fetch(feeRateQuestion(symbol.symbol)), patience);
      const [{ taker: feeRate }, [markPrice, latestPrice]] = await Promise.all([
        fees.catch(() => DEFAULT_FEE_RATE),
        firstValueFrom(
          forkJoin([
            priceNow(queryFuturesIndexOnce(symbol.symbol).pipe(map((index) => index.markPrice))),
            priceNow(queryPrice(symbol)),
          ]),
        ),
      ]);
      const requests = reverseRequests({ position, symbol, asset, latestPrice, markPrice, feeRate });
      return { requests, latestPrice };
    },
    reverseWithRequest: (
      { position_id }: FuturesPosition,
      requests: ReturnType<typeof reverseRequests>,
      tell: (end: End) => void,
      check: Check,
    ) => reverseWithRequest(position_id, requests, createOrderVerify, tell, check),
  };
};
