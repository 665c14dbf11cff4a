import { navigate } from '@/base/route/navigation';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { CustomOrderSide } from '@/order/terms';

/** Opens the quick-trade page of a meme coin. */
export const openMemeTrade = ({ symbol }: ExchangeSymbol, side: CustomOrderSide = 'BUY') =>
  navigate('SnarlowMainPage', { screen: 'MEME_TRADE', symbol, side });
