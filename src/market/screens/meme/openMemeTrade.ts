import { navigate } from '@/base/route/navigation';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { CustomOrderSide } from '@/order/terms';

/** Opens the quick-trade form of a meme coin: a tab of `SnarlowMainPage`, the page for meme coins. */
export const openMemeTrade = ({ symbol }: ExchangeSymbol, side: CustomOrderSide = 'BUY') =>
  navigate('SnarlowMainPage', { screen: 'MEME_TRADE', symbol, side });
