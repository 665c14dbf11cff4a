import { firstValueFrom } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { calculatePositionAt } from '@/futures/account/calculatePositionAt';
import type { FuturesPosition } from '@/futures/account/customAsset';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { withTimeout } from '@/network/withTimeout';
import type { PosterData } from '@/share/poster';
import { modeText } from './modeText';
import { copyOrderParams } from './orderPoster';
import { openingMarginOf, positionPoster } from './positionPoster';

/** Milliseconds to wait for the mark price. After that, the last known values are used. */
const waitLimit = 2000;

const markPriceOf = ({ base, quote }: ExchangeSymbol) =>
  withTimeout(
    firstValueFrom(
      getGlobalQuotationSocketMgr()
        .getFIndexWebSocket()
        .getFIndexObservableByPair(getDefaultExchange(), base, quote),
    ),
    waitLimit,
  ).then(
    (index) => index.mark_price,
    () => undefined,
  );

/** Poster for an open position at the current mark price. Don't call it while the position's side is unknown. */
export const openPositionPoster = async (
  position: FuturesPosition,
  symbol: ExchangeSymbol,
): Promise<PosterData> => {
  const price = await markPriceOf(symbol);
  const { unrealizedPnl: profit } = price ? calculatePositionAt(position, price) : position;
  const poster = positionPoster(
    {
      isLong: position.position_side === 'LONG',
      mode: modeText(position),
      profit,
      // Without the result of parts that were closed before.
      profitTitle: 'position_open_pnl',
      entryPrice: position.avgPrice,
      price,
      priceTitle: 'future_mark_price',
      quantity: position.positionQuantity,
      margin: openingMarginOf(position.positionQuantity, position.avgPrice, position.leverage),
      openedAt: position.created_time,
    },
    symbol,
  );
  // Shared as text, the position is described as an order that opens the same one.
  const text = copyOrderParams(
    {
      symbol,
      side: position.position_side === 'LONG' ? 'BUY' : 'SELL',
      amount: new SafeDecimal(position.positionQuantity).abs().toFixed(),
      price: new SafeDecimal(position.avgPrice).toFixed(symbol.precision),
    },
    accountInfo.read().referralCode,
  );
  return { ...poster, text };
};
