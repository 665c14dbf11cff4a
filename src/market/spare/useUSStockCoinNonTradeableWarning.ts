import { useSyncExternalStore } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useUSStockTokenInfoByLang } from '@/market/tags/useUSStockTokenInfo';
import { type TradeInfo, USStocksTokenTradeMode } from '@/market/tags/usStockTokenInfo';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { TimeConverter } from './tradeTime';

// Spare: no page warns in this way today.

const thisMinute = () => Math.floor(now() / minute) * minute;
const followClock = (listener: () => void) => {
  const timer = setInterval(listener, 5000);
  return () => clearInterval(timer);
};
const followNothing = () => () => {};

const isClosed = ({ trade_mode, trade_time }: TradeInfo, time: number): boolean => {
  if (!trade_mode || trade_mode === USStocksTokenTradeMode.SEVEN_DAYS_A_WEEK) return false;
  if (trade_mode === USStocksTokenTradeMode.FIVE_DAYS_A_WEEK)
    return TimeConverter.outsideOfGMTMinus5WeekDays(time);
  const weeks = trade_time?.weeks;
  return weeks !== undefined && TimeConverter.outsideOfGMTMinus5ParticularTime({ weeks }, time);
};

interface Question {
  isUSStockToken: boolean;
  locale: string;
  symbolInfo?: Pick<ExchangeSymbol, 'baseDisplay'>;
}

/** Whether a US-stock token can't be traded at this minute, and the text id of what to say then. */
export const useUSStockCoinNonTradeableWarning = ({ isUSStockToken, locale, symbolInfo }: Question) => {
  const { tokenInfoMap } = useUSStockTokenInfoByLang({ locale, isActive: isUSStockToken });
  const time = useSyncExternalStore(isUSStockToken ? followClock : followNothing, thisMinute);
  const info =
    isUSStockToken && symbolInfo ? tokenInfoMap.get(symbolInfo.baseDisplay)?.trade_info : undefined;
  return {
    status: info !== undefined && isClosed(info, time),
    crmKey: info?.trade_time?.crmKey ?? 'snarlow_ame_coin_trade_time_warning',
  };
};
