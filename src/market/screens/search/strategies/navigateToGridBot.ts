import { navigateTo } from '@/base/route/navigation';
import { changeExchangeSymbolInfo } from '@/market/selection/changeExchangeSymbolInfo';
import { changeFutureSymbolInfo } from '@/market/selection/changeFutureSymbolInfo';
import { ExchangeOrderType } from '@/trade_api/orderTypes';
import type { GridBotType } from './aiStrategies';

/** Tells the creation page that it was not opened from the bot pages. */
const botCreateSource = 'APP_OTHER';

/** Opens the creation of a grid bot for a pair, which becomes the selected one. */
export const navigateToGridBot = (base: string, quote: string, type: GridBotType) => {
  const isSpot = type === 'spot';
  if (isSpot) changeExchangeSymbolInfo({ base, quote });
  else changeFutureSymbolInfo(`${base}/${quote}`);
  const botType = isSpot ? ExchangeOrderType.gridV5 : ExchangeOrderType.gridV4Futures;
  navigateTo('CreateBotDetails', { botType, botCreateSource });
};
