import type { InvestmentFrom } from '@/futures/terms/oneClick';
import type { FutureOrderMarginType } from '@/order/terms';
import type { Side, TestExchange, TestPosition } from './exchangeForTests';
import { manualPosition } from './manualPositionForTests';
import { copiedPosition, fundedPosition, ownPosition } from './oneClickPositionsForTests';

const request = { base: 'BTC.PERP', quote: 'USDT', leverage: '2', quote_invest: '1000' };
const coinMargined = { ...request, base: 'USDT.PERP', quote: 'BTC', quote_invest: '0.02' };

/**
 * Opens a position of each kind. `CROSS` and `ISOLATED` are manual positions, the others one-click positions: paid by the user,
 * copied from another user, or paid by the exchange. A missing kind does not compile.
 */
export const openPositionOfKind: Record<
  | FutureOrderMarginType
  | InvestmentFrom
  | 'oneClick'
  | 'oneClickCoinMargined'
  | 'copied'
  | 'copiedCoinMargined'
  | 'bonus',
  (opened: TestExchange, side: Side) => TestPosition
> = {
  CROSS: manualPosition('BTC.PERP/USDT', '0.02', 'CROSS'),
  ISOLATED: manualPosition('ETH.PERP/USDT', '0.2', 'ISOLATED'),
  oneClick: ownPosition(request),
  oneClickCoinMargined: ownPosition(coinMargined),
  copied: copiedPosition(request),
  copiedCoinMargined: copiedPosition(coinMargined),
  bonus: fundedPosition({ ...request, is_bonus: true }, { isProfitForExchange: false }),
  FUTURES_LITE_PROP_TRADING_VIRTUAL: fundedPosition(
    { ...request, quote: 'VAVERU', investment_from: 'FUTURES_LITE_PROP_TRADING_VIRTUAL' },
    { isProfitForExchange: true },
  ),
  FUTURES_LITE_PROP_TRADING_REAL: fundedPosition(
    { ...request, investment_from: 'FUTURES_LITE_PROP_TRADING_REAL' },
    { isProfitForExchange: true },
  ),
};
