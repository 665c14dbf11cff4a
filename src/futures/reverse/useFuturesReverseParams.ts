import { firstValueFrom, forkJoin } from 'rxjs';
import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import type { End } from '@/component/change/tellEnd';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { tradeError } from '@/trade_api/errorText/tradeErrors';
import type { FuturesPosition } from '../account/customAsset';
import { customAssets } from '../account/futuresAccount';
import { queryPrice } from '../open/stillAsSeen';
import { queryFuturesIndexOnce } from '../pair/futuresIndexOnce';
import { reverseRequests, reverseWithRequest } from './reverseByHand';

/** For lists of positions: the orders that turn one round, to be shown first, and the way to send them. */
export const useFuturesReverseParams = () => {
  const { createOrderVerify } = useCreateOrderCheck();
  return {
    queryReverseRequest: async (position: FuturesPosition) => {
      const symbol = SymbolDataProvider.getSymbol(position.symbol);
      const asset = customAssets.read();
      if (!symbol || !asset) throw tradeError('TRADE_ACCOUNT_NOT_READY');
      const [{ markPrice }, latestPrice] = await firstValueFrom(
        forkJoin([queryFuturesIndexOnce(position.symbol), queryPrice(symbol)]),
      );
      return reverseRequests({ position, symbol, asset, latestPrice: latestPrice ?? markPrice, markPrice });
    },
    reverseWithRequest: (
      { position_id }: FuturesPosition,
      requests: ReturnType<typeof reverseRequests>,
      tell?: (end: End) => void,
    ) => reverseWithRequest(position_id, requests, createOrderVerify, tell),
  };
};
