import { navigate } from '@/base/route/navigation';
import type { CustomOrderSide } from '@/order/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** Shows the quick trade of a meme coin. */
export const openMemeTrade = ({ symbol }: ExchangeSymbol, side: CustomOrderSide = 'BUY') =>
  navigate('SnarlowMainPage', { screen: 'MEME_TRADE', symbol, side });
