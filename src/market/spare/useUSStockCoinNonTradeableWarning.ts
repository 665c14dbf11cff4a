// Spare: belongs to the interface of this area, but no page uses it at present.

import { useSyncExternalStore } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useUSStockTokenInfoByLang } from '@/market/tags/useUSStockTokenInfo';
import { type TradeInfo, USStocksTokenTradeMode } from '@/market/tags/usStockTokenInfo';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { TimeConverter } from './tradeTime';

/** Rounded, so that the view renders only once a minute. */
const thisMinute = () => Math.floor(now() / minute) * minute;
const subscribeToClock = (listener: () => void) => {
  const timer = setInterval(listener, 5000);
  return () => clearInterval(timer);
};
const noSubscription = () => () => {};

const isClosed = ({ trade_mode, trade_time }: TradeInfo, time: number): boolean => {
  if (!trade_mode || trade_mode === USStocksTokenTradeMode.SEVEN_DAYS_A_WEEK) return false;
  if (trade_mode === USStocksTokenTradeMode.FIVE_DAYS_A_WEEK)
    return TimeConverter.outsideOfGMTMinus5WeekDays(time);
  // Tokens with other modes have their own trading hours.
  const weeks = trade_time?.weeks;
  return weeks !== undefined && TimeConverter.outsideOfGMTMinus5ParticularTime({ weeks }, time);
};

interface Options {
  isUSStockToken: boolean;
  locale: string;
  symbolInfo?: Pick<ExchangeSymbol, 'baseDisplay'>;
}

/** `status` is true while a US stock token can't be traded. `crmKey`: text id of the explanation. */
export const useUSStockCoinNonTradeableWarning = ({ isUSStockToken, locale, symbolInfo }: Options) => {
  const { tokenInfoMap } = useUSStockTokenInfoByLang({ locale, isActive: isUSStockToken });
  const time = useSyncExternalStore(isUSStockToken ? subscribeToClock : noSubscription, thisMinute);
  const info =
    isUSStockToken && symbolInfo ? tokenInfoMap.get(symbolInfo.baseDisplay)?.trade_info : undefined;
  return {
    status: info !== undefined && isClosed(info, time),
    crmKey: info?.trade_time?.crmKey ?? 'snarlow_ame_coin_trade_time_warning',
  };
};
