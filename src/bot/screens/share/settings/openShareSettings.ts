import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { shareTextsOf } from './shareTexts';

/** Current versions of the futures and the spot grid. */
const isCurrentGrid = (type: string) =>
  type === ExchangeOrderType.gridV4Futures || type === ExchangeOrderType.gridV5;

/** Text id of the page title. */
export const shareTitleOf = (type: string) =>
  isCurrentGrid(type) ? 'grid_futures_share_ratio' : shareTextsOf(type).title;

/** Opens the sharing settings of a bot. They offer a QR code of the link (`qrVisible`), except for coin-margined futures grids. */
export const openShareSettings = ({
  id,
  orderType,
  copyType,
  exchangeGridV4FuturesOrder: futures,
}: ExchangeOrder) =>
  navigate('GridOrderShareSettings', {
    orderId: id,
    orderType,
    copyType,
    qrVisible: futures?.mode !== GridFuturesMode.coin_m,
    pageTitle: $st(shareTitleOf(orderType)),
  });
